/*
 * Finds every sheet a place on a page and takes the place back when the sheet's room dies. Small
 * sheets share pages that are split into shelves, each with a list of free gaps; others get a page
 * to themselves. `roomOf` hands out a room, made through `makeRoom` and `Page::take`, and notes
 * new ones in `arrivals`. Returned places stay closed until `begin` has the shared pages tidied,
 * so nothing new lands on them in the middle of a picture.
 */
#include "stage/render/Pages.h"

#include "stage/render/Sheet.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace stage {
namespace {

constexpr int SHARED_SIDE = 2048;
// Larger sheets have a page of their own. They would fill the shared ones quickly, and making one more of those, in
// the middle of a battle, takes half a frame.
constexpr int WIDEST_SHARING = SHARED_SIDE / 2, HIGHEST_SHARING = 256, LARGEST_SHARING = 256 * 256;
constexpr int SHELF_STEP = 8; // heights of shelves are multiples, so that texts of like sizes can follow one another

} // namespace

Page::Page(int wide, int high, const std::shared_ptr<Names>& gone)
    : width(wide), height(high), _shelves{{0, high, {{0, wide}}}}, _gone(gone) {}

Page::~Page() {
    if (const auto gone = _gone.lock(); gone && texture) gone->push_back(texture);
}

bool Page::isEmpty(const Shelf& shelf) const {
    return shelf.gaps.size() == 1 && shelf.gaps[0].width == width;
}

// The lowest shelf that suits wins, the first among equals. A piece 20 high goes on a used shelf
// of 20 to 36; on a fresh page it cuts off a shelf of 24 and leaves the rest empty below.
std::optional<Page::Place> Page::take(int wide, int high) {
    const auto gapFor = [&](Shelf& shelf) {
        return std::find_if(shelf.gaps.begin(), shelf.gaps.end(), [&](const Gap& it) { return it.width >= wide; });
    };
    auto best = _shelves.end();
    for (auto shelf = _shelves.begin(); shelf != _shelves.end(); ++shelf) {
        // An empty shelf can be cut to size; on others too much height would stay unused.
        const bool suits = shelf->height >= high && (isEmpty(*shelf) || shelf->height <= high + 2 * SHELF_STEP);
        const bool better = best == _shelves.end() || shelf->height < best->height;
        if (suits && better && gapFor(*shelf) != shelf->gaps.end()) best = shelf;
    }
    if (best == _shelves.end()) return std::nullopt;
    const int needed = (high + SHELF_STEP - 1) / SHELF_STEP * SHELF_STEP;
    if (isEmpty(*best) && best->height > needed) {
        const Shelf rest{best->y + needed, best->height - needed, {{0, width}}};
        best->height = needed;
        // The insertion may move all shelves in memory, so `best` is found again from what it
        // returns.
        best = _shelves.insert(best + 1, rest) - 1;
    }
    const auto gap = gapFor(*best);
    const Place place{gap->x, best->y};
    gap->x += wide;
    gap->width -= wide;
    // No gap has a width of 0, so a full shelf has no gaps at all and does not count as empty.
    if (gap->width == 0) best->gaps.erase(gap);
    return place;
}

void Page::tidy() {
    for (const Returned& it : std::exchange(_returned, {})) {
        // Always found: only empty shelves are cut or merged, so one that still holds a piece
        // keeps its `y`.
        const auto shelf =
            std::find_if(_shelves.begin(), _shelves.end(), [&](const Shelf& other) { return other.y == it.place.y; });
        auto& gaps = shelf->gaps;
        const auto next = std::find_if(gaps.begin(), gaps.end(), [&](const Gap& gap) { return gap.x > it.place.x; });
        gaps.insert(next, {it.place.x, it.width});
        // Backwards, so that erasing does not disturb the indices still to come. With gaps at 0
        // (10 wide) and 30 (5 wide), returning 20 at 10 leaves one gap of 35.
        for (std::size_t i = gaps.size() - 1; i > 0; --i) {
            if (gaps[i - 1].x + gaps[i - 1].width != gaps[i].x) continue;
            gaps[i - 1].width += gaps[i].width;
            gaps.erase(gaps.begin() + static_cast<std::ptrdiff_t>(i));
        }
        for (std::size_t i = _shelves.size() - 1; i > 0; --i) {
            if (!isEmpty(_shelves[i - 1]) || !isEmpty(_shelves[i])) continue;
            _shelves[i - 1].height += _shelves[i].height;
            _shelves.erase(_shelves.begin() + static_cast<std::ptrdiff_t>(i));
        }
    }
}

Room::Room(std::uint64_t in, std::shared_ptr<Page> on, Page::Place at, int wide)
    : pages(in), page(std::move(on)), place(at), width(wide) {}

Room::~Room() {
    if (page) page->giveBack(place, width);
}

Pages::Pages(int largestSide) : _largestSide(largestSide) {
    static std::uint64_t last = 0;
    _id = ++last;
}

void Pages::begin() {
    for (const auto& page : _shared) page->tidy();
}

const Room& Pages::roomOf(const std::shared_ptr<Sheet>& sheet) {
    // A sheet placed by another `Pages` is placed anew. One that was too large keeps its room
    // without a page, so it is neither tried nor reported again.
    if (!sheet->room || sheet->room->pages != _id) {
        sheet->room = makeRoom(*sheet);
        if (sheet->room->page) arrivals.push_back(sheet);
    }
    return *sheet->room;
}

std::shared_ptr<const Room> Pages::makeRoom(const Sheet& sheet) {
    const int wide = sheet.width(), high = sheet.height();
    const auto room = [&](std::shared_ptr<Page> page, Page::Place place) {
        return std::make_shared<const Room>(_id, std::move(page), place, wide);
    };
    if (wide > _largestSide || high + Page::WHITE_ROWS > _largestSide) {
        std::fprintf(stderr, "%d x %d pixels are too many for this GPU\n", wide, high);
        return room(nullptr, {0, 0});
    }
    // At the full 1024 across, a sheet may be 64 high at most. The GPU's limit must exceed the
    // shared side, since the white rows add to the height.
    const bool shares = wide <= WIDEST_SHARING && high <= HIGHEST_SHARING && wide * high <= LARGEST_SHARING &&
                        SHARED_SIDE < _largestSide;
    if (!shares) return room(std::make_shared<Page>(wide, high, gone), {0, 0});
    for (const auto& page : _shared) {
        if (const auto place = page->take(wide, high)) return room(page, *place);
    }
    _shared.push_back(std::make_shared<Page>(SHARED_SIDE, SHARED_SIDE, gone));
    // A new page has room for whatever passed the limits above, so this needs no check.
    return room(_shared.back(), *_shared.back()->take(wide, high));
}

} // namespace stage
