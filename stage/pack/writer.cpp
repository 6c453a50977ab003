/*
 * Packs pictures, glyphs or the parts of a skeleton onto one sheet and describes where each one
 * lies; it also checks skeletons against expectations and encodes PNG files. The packers cut
 * pictures to what used() finds, unless they must stay whole, and pass the parts to compose(),
 * which has arrange() and Skyline find the places and writes them back. Parts point into the
 * packer's own list and keep its order, so an index means the same picture throughout, and the
 * list must not change once they are made. Unusable input to a packer throws, while
 * checkSkeleton() returns its findings as text.
 */
#include "stage/pack/writer.h"

#include "stage/data/Value.h"
#include "stage/skeletal/format.h"

#include <cairo.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <limits>
#include <numeric>
#include <stdexcept>
#include <unordered_map>
#include <unordered_set>

namespace stage::pack {
namespace {

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};

// Pixels round each region: its edge repeated once, then a clear one.
constexpr int MARGIN = 2;

// Places boxes along a skyline, each where it lies lowest. None when they do not fit.
class Skyline final {
public:
    Skyline(int width, int height) : _width(width), _height(height), _steps{{0, 0, width}} {}

    bool add(Box& box) {
        std::size_t best = _steps.size();
        // One more than the last top at which the box still fits, so that only places within the
        // height count. Lowest means the smallest y, and of equally low places the leftmost wins.
        int lowest = _height - box.height + 1;
        // The test against the right edge also keeps topAbove() from running off the end of the
        // list.
        for (std::size_t i = 0; i < _steps.size() && _steps[i].x + box.width <= _width; ++i) {
            const int top = topAbove(i, box.width);
            if (top < lowest) lowest = top, best = i;
        }
        if (best == _steps.size()) return false;
        box.x = _steps[best].x, box.y = lowest;
        cover(best, {box.x, lowest + box.height, box.width});
        return true;
    }

    [[nodiscard]] int height() const {
        return std::max_element(_steps.begin(), _steps.end(), [](auto& a, auto& b) { return a.top < b.top; })->top;
    }

private:
    struct Step {
        int x, top, width;
    };

    // The box rests on the furthest step that it spans, even if that leaves a hole beside it.
    [[nodiscard]] int topAbove(std::size_t first, int width) const {
        int top = 0;
        for (std::size_t i = first; width > 0; width -= _steps[i++].width) top = std::max(top, _steps[i].top);
        return top;
    }

    // Puts the new step in and cuts away what it hides, so that the steps stay sorted by x and
    // fill the width without gap or overlap. On a sheet 10 wide, a box of 6 x 4 leaves steps at 0
    // and 6. One of 5 x 3 then goes to 0, 4, and the step it covers shrinks to x 5, width 1.
    void cover(std::size_t at, Step step) {
        const int end = step.x + step.width;
        _steps.insert(_steps.begin() + static_cast<std::ptrdiff_t>(at), step);
        for (std::size_t i = at + 1; i < _steps.size() && _steps[i].x < end;) {
            const int hidden = end - _steps[i].x;
            if (hidden < _steps[i].width) {
                _steps[i].x += hidden, _steps[i].width -= hidden;
                break;
            }
            _steps.erase(_steps.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }

    int _width, _height;
    std::vector<Step> _steps;
};

// Gives each box its place on the smallest sheet found, and answers that sheet's size.
Box arrange(std::vector<Box>& boxes, int largest) {
    std::vector<std::size_t> order(boxes.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    // Tall boxes first, so that the lower ones can fill in beside them. The sort is stable: equal
    // boxes keep their order, and the same input gives the same sheet.
    std::stable_sort(order.begin(), order.end(), [&](std::size_t a, std::size_t b) {
        return std::pair(boxes[a].height, boxes[a].width) > std::pair(boxes[b].height, boxes[b].width);
    });
    int widest = 1;
    for (const Box& it : boxes) widest = std::max(widest, it.width);

    // Wider than allowed, which marks that nothing has been found yet, and larger than any sheet
    // an attempt can give.
    Box best{0, 0, largest + 1, largest};
    std::vector<Box> placed = boxes;
    // Area first, then width plus height: 200 x 200 beats 100 x 400. The product is taken in 64
    // bits, as it may exceed an int.
    const auto size = [](const Box& it) { return std::pair(it.width * std::int64_t{it.height}, it.width + it.height); };
    const auto attempt = [&](int width) {
        Skyline sky(width, largest);
        if (!std::all_of(order.begin(), order.end(), [&](std::size_t i) { return sky.add(placed[i]); })) return;
        // With no boxes at all the height would be 0; this way the sheet still has a pixel.
        const Box sheet{0, 0, width, std::max(1, sky.height())};
        if (size(sheet) < size(best)) best = sheet, boxes = placed;
    };
    // Widths lie 4 pixels apart at first and a 64th of the width from 320 on. The loop stops short
    // of the largest width, so that gets a try of its own. A box wider than that allows no
    // attempt, and the error follows.
    for (int width = widest; width < largest; width += std::max(4, width / 64)) attempt(width);
    if (widest <= largest) attempt(largest);
    if (best.width > largest) {
        throw std::runtime_error(
            fmt::format("{} pictures do not fit on {} x {} pixels", boxes.size(), largest, largest));
    }
    return best;
}

// The part that holds something, with one clear pixel round it where the picture has one; of an empty picture the pixel
// at its pivot.
Box used(const Pixels& pixels, double pivotX = 0, double pivotY = 0) {
    int left = pixels.width, top = pixels.height, right = -1, bottom = -1;
    for (int y = 0; y < pixels.height; ++y) {
        for (int x = 0; x < pixels.width; ++x) {
            if (pixels.at(x, y)[3] == 0) continue;
            left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), bottom = y;
        }
    }
    // A glyph may have no pixels at all; its box then has no size either, and copy() skips it. The
    // inner max() keeps the upper bound of clamp() from falling below the lower.
    if (right < 0) {
        const auto inside = [](double at, int size) {
            return static_cast<int>(std::clamp(at, 0.0, std::max(0.0, size - 1.0)));
        };
        return {inside(pivotX, pixels.width), inside(pivotY, pixels.height), std::min(1, pixels.width),
                std::min(1, pixels.height)};
    }
    // In a picture 10 wide with something at x 3 to 5, the box starts at 2 and is 5 wide.
    left = std::max(0, left - 1), top = std::max(0, top - 1);
    return {left, top, std::min(pixels.width, right + 2) - left, std::min(pixels.height, bottom + 2) - top};
}

struct Part {
    const Pixels* pixels;
    Box cut;   // of these pixels
    Box place; // on the sheet
};

// Copies a part with its edge pixels repeated once on all sides.
void copy(const Part& part, Pixels& sheet) {
    const auto [left, top, width, height] = part.cut;
    // Has to end here, as clamp() below needs an upper bound of at least 0.
    if (width == 0 || height == 0) return;
    const std::ptrdiff_t last = std::ptrdiff_t{4} * (width - 1);
    // Rows -1 and height repeat the first and the last row, and the single pixels left and right
    // of each row fill the corners too. This writes one pixel beyond the place on all sides, for
    // which MARGIN leaves room.
    for (int y = -1; y <= height; ++y) {
        const auto* const from = part.pixels->at(left, top + std::clamp(y, 0, height - 1));
        auto* const to = sheet.at(part.place.x, part.place.y + y);
        std::memcpy(to, from, static_cast<std::size_t>(width) * 4);
        std::memcpy(to - 4, from, 4);
        std::memcpy(to + last + 4, from + last, 4);
    }
}

// Lays the parts out, writes its place into each and draws the sheet. A part of 10 x 10 asks for
// 14 x 14; with its box at 0, 0 it lies at 2, 2.
Pixels compose(std::vector<Part>& parts, int largest) {
    std::vector<Box> boxes;
    for (const Part& it : parts) boxes.push_back({0, 0, it.cut.width + 2 * MARGIN, it.cut.height + 2 * MARGIN});
    const Box size = arrange(boxes, largest);
    Pixels sheet(size.width, size.height);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        parts[i].place = {boxes[i].x + MARGIN, boxes[i].y + MARGIN, parts[i].cut.width, parts[i].cut.height};
        copy(parts[i], sheet);
    }
    return sheet;
}

void checkPictures(const std::vector<Picture>& pictures) {
    std::unordered_set<std::string> names;
    for (const Picture& it : pictures) {
        if (it.name.empty() || it.pixels.width < 1 || it.pixels.height < 1) {
            throw std::runtime_error(fmt::format("the picture \"{}\" has no name or no pixels", it.name));
        }
        if (!names.insert(it.name).second) throw std::runtime_error(fmt::format("two pictures \"{}\"", it.name));
    }
}

// Such pictures are packed uncut, clear edges included, and so get no frame.
bool isSliced(const Picture& picture) {
    return picture.whole || picture.name.find("_9pt") != std::string::npos ||
           picture.name.find("_3pt") != std::string::npos;
}

} // namespace

Atlas packAtlas(std::vector<Picture> pictures, int largest) {
    checkPictures(pictures);
    std::vector<Part> parts;
    for (const Picture& it : pictures) {
        parts.push_back(
            {&it.pixels, isSliced(it) ? Box{0, 0, it.pixels.width, it.pixels.height} : used(it.pixels), {}});
    }
    Pixels sheet = compose(parts, largest);
    Value regions = Value::list();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto& [pixels, cut, place] = parts[i];
        Value region{{"name", pictures[i].name},
                     {"x", place.x},
                     {"y", place.y},
                     {"width", place.width},
                     {"height", place.height}};
        // A picture of 10 x 10, cut to 5 x 4 at 2, 3, gets the frame -2, -3, 10, 10, which keeps
        // its full size and the place of the cut in it. When the size is unchanged the cut began
        // at 0, 0, and there is nothing to tell.
        if (cut.width != pixels->width || cut.height != pixels->height) {
            region.set("frame", Value::list({-cut.x, -cut.y, pixels->width, pixels->height}));
        }
        regions.add(std::move(region));
    }
    return {std::move(sheet), writeJson(Value{{"regions", std::move(regions)}})};
}

Font packFont(std::vector<Glyph> glyphs, double size, double lineHeight) {
    // Sorted before the parts point into the list, and so that two glyphs for one code point lie
    // side by side for the check below.
    std::stable_sort(glyphs.begin(), glyphs.end(), [](auto& a, auto& b) { return a.codePoint < b.codePoint; });
    std::vector<Part> parts;
    for (const Glyph& it : glyphs) parts.push_back({&it.pixels, used(it.pixels), {}});
    Pixels sheet = compose(parts, 2048);
    Value list = Value::list();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const Part& part = parts[i];
        if (i > 0 && glyphs[i].codePoint == glyphs[i - 1].codePoint) {
            throw std::runtime_error(fmt::format("two glyphs for U+{:04X}", glyphs[i].codePoint));
        }
        // The offsets grow by what was cut off, which keeps the glyph in its place: an offset of 1
        // with 2 columns gone becomes 3. The advance does not depend on the cut.
        list.add(Value{{"id", glyphs[i].codePoint},
                       {"x", part.place.x},
                       {"y", part.place.y},
                       {"width", part.place.width},
                       {"height", part.place.height},
                       {"offsetX", glyphs[i].offsetX + part.cut.x},
                       {"offsetY", glyphs[i].offsetY + part.cut.y},
                       {"advance", glyphs[i].advance}});
    }
    return {std::move(sheet),
            writeJson(Value{{"size", size}, {"lineHeight", lineHeight}, {"glyphs", std::move(list)}})};
}

Bytes packSkeleton(const skeletal::Pack& pack, std::vector<Picture> pictures) {
    checkPictures(pictures);
    std::unordered_set<std::string> names;
    for (const Picture& it : pictures) names.insert(it.name);
    // Tested before anything is packed, against the names at hand; all faults go into one message,
    // a line each.
    const std::vector<std::string> faults = faultsOf(pack, [&](const std::string& it) { return names.contains(it); });
    if (!faults.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(faults, "\n")));

    std::vector<Part> parts;
    for (const Picture& it : pictures) parts.push_back({&it.pixels, used(it.pixels, it.pivotX, it.pivotY), {}});
    skeletal::Sheet sheet;
    sheet.pixels = compose(parts, skeletal::LARGEST_SHEET);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        const auto& [pixels, cut, place] = parts[i];
        // The pivot counts from the cut: 8 with 3 columns gone becomes 5. It may lie outside the
        // region, as a pivot of 0 then becomes -3.
        sheet.regions.push_back({pictures[i].name, place.x, place.y, place.width, place.height,
                                 pictures[i].pivotX - cut.x, pictures[i].pivotY - cut.y});
    }
    return skeletal::write(sheet, pack);
}

std::vector<std::string> checkSkeleton(const skeletal::Pack& pack, const std::vector<Expected>& expected) {
    // There are no pictures to compare with here, so every picture name counts as known.
    std::vector<std::string> findings = faultsOf(pack, [](const std::string&) { return true; });
    // Answers a pointer into the list itself, or null; of equal names the first wins.
    const auto find = [](const auto& list, const std::string& name) {
        const auto found = std::find_if(list.begin(), list.end(), [&](auto& it) { return it.name == name; });
        return found == list.end() ? nullptr : &*found;
    };
    const auto report = [&]<class... Args>(fmt::format_string<Args...> text, Args&&... args) {
        findings.push_back(fmt::format(text, std::forward<Args>(args)...));
    };

    for (const skeletal::Armature& armature : pack.armatures) {
        for (const skeletal::Slot& it : armature.slots) {
            if (it.displays.empty()) report("{}: the slot \"{}\" never shows anything", armature.name, it.name);
        }
        for (const skeletal::Motion& it : armature.motions) {
            if (it.plays == 0 && !it.next.empty()) {
                report("{}, {}: \"{}\" never follows, for the motion has no end", armature.name, it.name, it.next);
            }
        }
    }

    for (const Expected& want : expected) {
        const skeletal::Armature* const armature = find(pack.armatures, want.armature);
        if (!armature) {
            report("there is no armature \"{}\"", want.armature);
            continue;
        }
        for (const std::string& it : want.bones) {
            if (!find(armature->bones, it)) report("{}: there is no bone \"{}\"", want.armature, it);
        }
        for (const std::string& it : want.slots) {
            if (!find(armature->slots, it)) report("{}: there is no slot \"{}\"", want.armature, it);
        }
        // Without a motion, the expectation is only about bones and slots.
        if (want.motion.empty()) continue;
        const std::string where = want.armature + ", " + want.motion;
        const skeletal::Motion* const motion = find(armature->motions, want.motion);
        if (!motion) {
            report("{}: there is no such motion", where);
            continue;
        }
        if ((motion->plays == 0) != want.loop) report("{}: it {}", where, want.loop ? "ends" : "never ends");
        if (motion->next != want.next) {
            report("{}: \"{}\" follows in place of \"{}\"", where, motion->next, want.next);
        }
        // The wanted labels must come in this order, but others may lie between. In a motion with
        // a, b, c, the wish for a, c passes, while c, a reports a. Stepping past each hit makes a
        // label that is wanted twice need two of its name. The first miss ends the search, since
        // nothing is left to look through.
        auto label = motion->labels.begin();
        for (const std::string& it : want.labels) {
            label = std::find_if(label, motion->labels.end(), [&](auto& has) { return has.name == it; });
            if (label == motion->labels.end()) {
                report("{}: there is no label \"{}\" in its place", where, it);
                break;
            }
            ++label;
        }
    }
    return findings;
}

Bytes writePng(const Pixels& pixels) {
    // Cairo wants blue first, each pixel one number, and undoes the multiplication by alpha itself.
    std::vector<std::uint32_t> argb(pixels.rgba.size() / 4);
    for (std::size_t i = 0; i < argb.size(); ++i) {
        const std::uint8_t* const it = pixels.rgba.data() + i * 4;
        // Red at half alpha, stored as 128, 0, 0, 128, becomes 0x80800000. The bytes are widened
        // first, because a shift by 24 in an int could reach the sign.
        argb[i] = std::uint32_t{it[3]} << 24 | std::uint32_t{it[0]} << 16 | std::uint32_t{it[1]} << 8 | it[2];
    }
    // The surface works on argb itself, without a copy, so argb must live until the surface is
    // destroyed. Four bytes a pixel already make the stride that cairo demands for this format.
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(argb.data()), CAIRO_FORMAT_ARGB32,
                                            pixels.width, pixels.height, pixels.width * 4);
    Bytes file;
    const cairo_status_t status = cairo_surface_write_to_png_stream(
        surface,
        [](void* to, const unsigned char* data, unsigned length) {
            static_cast<Bytes*>(to)->insert(static_cast<Bytes*>(to)->end(), data, data + length);
            return CAIRO_STATUS_SUCCESS;
        },
        &file);
    // Destroyed before the status is looked at, so that a failure does not leak it. If the surface
    // could not be made, the write hands on that error, so one test covers both.
    cairo_surface_destroy(surface);
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(cairo_status_to_string(status));
    return file;
}

} // namespace stage::pack
