// Where sheets stand on the GPU. Small ones share a page, so that drawing them together stays one batch: the icons of a
// list, which come from a file each, and their captions.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace stage {

class Sheet;

// One texture of the GPU, cut into shelves from top to bottom, each filled from left to right.
class Page final {
public:
    static constexpr int WHITE_ROWS = 1; // below the pictures: plain rectangles are drawn with it

    // Names of textures wait in `gone` until the renderer next draws. When that has ended, its textures have too.
    using Names = std::vector<unsigned>;
    Page(int wide, int high, const std::shared_ptr<Names>& gone);
    ~Page();
    Page(const Page&) = delete;
    Page& operator=(const Page&) = delete;

    const int width, height; // without the white rows
    unsigned texture = 0;    // none before it is first drawn

    struct Place {
        int x, y;
    };
    [[nodiscard]] std::optional<Place> take(int wide, int high);
    // Free from the next `tidy` on: what is drawn now may still show it.
    void giveBack(Place place, int wide) { _returned.push_back({place, wide}); }
    void tidy();

private:
    struct Gap {
        int x, width;
    };
    struct Shelf {
        int y, height;
        std::vector<Gap> gaps;
    };
    struct Returned {
        Place place;
        int width;
    };
    [[nodiscard]] bool isEmpty(const Shelf& shelf) const;

    std::vector<Shelf> _shelves;
    std::vector<Returned> _returned;
    std::weak_ptr<Names> _gone;
};

// A sheet's place on a page, free again when it is let go.
struct Room {
    std::uint64_t pages;        // the context it belongs to
    std::shared_ptr<Page> page; // none: the sheet is too large for this GPU
    Page::Place place;
    int width;

    Room(std::uint64_t in, std::shared_ptr<Page> on, Page::Place at, int wide);
    ~Room();
    Room(const Room&) = delete;
    Room& operator=(const Room&) = delete;
};

class Pages final {
public:
    explicit Pages(int largestSide); // that the GPU can hold

    void begin(); // a new picture
    // The sheet's room, made if it has none here.
    [[nodiscard]] const Room& roomOf(const std::shared_ptr<Sheet>& sheet);

    std::vector<std::shared_ptr<Sheet>> arrivals; // sheets whose pixels have yet to reach their rooms
    const std::shared_ptr<Page::Names> gone = std::make_shared<Page::Names>();

private:
    [[nodiscard]] std::shared_ptr<const Room> makeRoom(const Sheet& sheet);

    std::uint64_t _id; // never the same again, unlike an address
    int _largestSide;
    std::vector<std::shared_ptr<Page>> _shared;
};

} // namespace stage
