#include "stage/render/Sheet.h"

#include "stage/render/picture.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>
#include <vector>

namespace stage {

Sheet::Sheet(Pixels pixels) : width_(pixels.width), height_(pixels.height), pixels_(std::move(pixels)) {}

Sheet::Sheet(Bytes file, Pixels pixels)
    : width_(pixels.width), height_(pixels.height), file_(std::move(file)), pixels_(std::move(pixels)) {}

Sheet::~Sheet() = default;

void Sheet::write(int x, int y, const Pixels& pixels) {
    const std::size_t row = static_cast<std::size_t>(pixels.width) * 4;
    for (int i = 0; i < pixels.height; ++i) std::memcpy(pixels_.at(x, y + i), pixels.at(0, i), row);
    const Rows rows{y, y + pixels.height};
    changed_ = changed_.begin == changed_.end
                   ? rows
                   : Rows{std::min(changed_.begin, rows.begin), std::max(changed_.end, rows.end)};
}

const Pixels& Sheet::pixels() {
    if (pixels_.rgba.empty()) pixels_ = decodePicture(file_);
    return pixels_;
}

Sheet::Rows Sheet::takeChanged() {
    return std::exchange(changed_, {});
}

void Sheet::uploaded() {
    changed_ = {};
    if (!file_.empty()) pixels_ = {};
}

namespace {

constexpr int SHARED_WIDTH = 2048, SHARED_HEIGHT = 1024;
constexpr int SHELF_STEP = 8; // heights of shelves are multiples, so that texts of like sizes can follow one another

// A sheet cut into shelves from top to bottom, each filled from left to right.
class SharedSheet final {
public:
    std::shared_ptr<Sheet> sheet = std::make_shared<Sheet>(Pixels(SHARED_WIDTH, SHARED_HEIGHT));

    struct Place {
        int x, y;
    };
    std::optional<Place> take(int width, int height) {
        Shelf* best = nullptr;
        for (Shelf& shelf : shelves_) {
            // An empty shelf can be cut to size; on others too much height would stay unused.
            const bool suits = shelf.height >= height && (shelf.empty() || shelf.height <= height + 2 * SHELF_STEP);
            if (suits && shelf.gapFor(width) && (!best || shelf.height < best->height)) best = &shelf;
        }
        if (!best) return std::nullopt;
        const int needed = (height + SHELF_STEP - 1) / SHELF_STEP * SHELF_STEP;
        if (best->empty() && best->height > needed) {
            const Shelf rest{best->y + needed, best->height - needed};
            best->height = needed;
            best = &*shelves_.insert(shelves_.begin() + (best - shelves_.data()) + 1, rest) - 1;
        }
        Gap& gap = *best->gapFor(width);
        const Place place{gap.x, best->y};
        gap.x += width;
        gap.width -= width;
        if (gap.width == 0) best->gaps.erase(best->gaps.begin() + (&gap - best->gaps.data()));
        return place;
    }

    void giveBack(Place place, int width) {
        const auto shelf =
            std::find_if(shelves_.begin(), shelves_.end(), [&](const Shelf& it) { return it.y == place.y; });
        auto& gaps = shelf->gaps;
        const auto next = std::find_if(gaps.begin(), gaps.end(), [&](const Gap& it) { return it.x > place.x; });
        gaps.insert(next, {place.x, width});
        for (std::size_t i = gaps.size() - 1; i > 0; --i) {
            if (gaps[i - 1].x + gaps[i - 1].width != gaps[i].x) continue;
            gaps[i - 1].width += gaps[i].width;
            gaps.erase(gaps.begin() + static_cast<std::ptrdiff_t>(i));
        }
        for (std::size_t i = shelves_.size() - 1; i > 0; --i) {
            if (!shelves_[i - 1].empty() || !shelves_[i].empty()) continue;
            shelves_[i - 1].height += shelves_[i].height;
            shelves_.erase(shelves_.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }

private:
    struct Gap {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Gap> gaps{{0, SHARED_WIDTH}};

        [[nodiscard]] bool empty() const { return gaps.size() == 1 && gaps[0].width == SHARED_WIDTH; }
        [[nodiscard]] Gap* gapFor(int width) {
            const auto found = std::find_if(gaps.begin(), gaps.end(), [&](const Gap& it) { return it.width >= width; });
            return found == gaps.end() ? nullptr : &*found;
        }
    };

    std::vector<Shelf> shelves_{{0, SHARED_HEIGHT}};
};

// Held by the textures in it; it takes the whole sheet along.
struct Room {
    std::shared_ptr<SharedSheet> on;
    SharedSheet::Place place;
    int width;
    ~Room() { on->giveBack(place, width); }
};

} // namespace

std::shared_ptr<Sheet> placeOnSharedSheet(const Pixels& pixels, int& x, int& y) {
    static auto* const all = new std::vector<std::weak_ptr<SharedSheet>>;
    if (pixels.width > SHARED_WIDTH / 2 || pixels.height > SHARED_HEIGHT / 4) {
        x = y = 0;
        return std::make_shared<Sheet>(pixels);
    }
    std::erase_if(*all, [](const auto& it) { return it.expired(); });
    std::shared_ptr<SharedSheet> on;
    std::optional<SharedSheet::Place> place;
    for (std::size_t i = 0; i < all->size() && !place; ++i) {
        on = (*all)[i].lock();
        place = on->take(pixels.width, pixels.height);
    }
    if (!place) {
        on = std::make_shared<SharedSheet>();
        all->push_back(on);
        place = on->take(pixels.width, pixels.height);
    }
    x = place->x;
    y = place->y;
    on->sheet->write(x, y, pixels);
    const auto room = std::shared_ptr<Room>(new Room{on, *place, pixels.width});
    return {room, on->sheet.get()};
}

} // namespace stage
