// Pages side by side behind a window, one at a time. A drag moves them with the finger; let go, they glide to the page
// that is nearest, or one on after a quick swipe.
#pragma once

#include "client/ui/widgets/TapAreas.h"

// The pages have come to rest on one.
struct SlideComplete : stage::Event {};

class HorizontalSlideView : public SpriteWrapper {
public:
    using Pages = std::vector<std::shared_ptr<SpriteWrapper>>;
    HorizontalSlideView(int clipWidth, int clipHeight, Pages pageContainerArray);

    [[nodiscard]] int currentPage() const { return _page; } // on which it rests, or will
    [[nodiscard]] int maxPage() const { return static_cast<int>(_pages.size()) - 1; }
    [[nodiscard]] bool slideMovingFlag() const { return _motion != Motion::Rest; }

    // One page on, also during a glide; nothing beyond the ends.
    void slideLeft() { slide(-1); }
    void slideRight() { slide(1); }
    void setPage(int pageNumber); // at once, without an event; ignored while it moves

    // For a child of one of the pages. It is tapped without listening for touches itself, so it can be dragged as well.
    void addTouch(const std::shared_ptr<stage::DisplayObject>& targetChild, std::function<void()> touchCallback,
                  int fixedWidth = -1, int fixedHeight = -1);

    void dispose() override;

protected:
    void touchHandler(stage::TouchEvent& event) override;

private:
    enum class Motion { Rest, Follow, Glide };

    void enterFrameHandler(stage::FrameEvent& event);
    void slide(int step);
    void glideTo(int page);
    void move(double x);
    [[nodiscard]] int pageAfterDrag(double duration) const;
    [[nodiscard]] double placeOf(int page) const { return -page * _width; }

    int _width;
    Pages _pages;
    std::shared_ptr<SpriteWrapper> _strip;
    TapAreas _taps{{.time = 200, .distance = 10}};
    Motion _motion = Motion::Rest;
    int _page = 0;
    double _target = 0;                     // of the strip, while it follows the finger
    double _pressTime = 0, _pressPlace = 0; // of the strip as well
};

// The dots under such a view, one for each page, about the bar's own origin. Its owner moves the cursor.
class PageControllBar final : public SpriteWrapper {
public:
    explicit PageControllBar(int maxPageIndex);

    [[nodiscard]] int currentPageIndex() const { return _currentPageIndex; }
    void setCurrentPageIndex(int value);
    [[nodiscard]] int maxPageIndex() const { return _maxPageIndex; }
    void setMaxPageIndex(int value);

private:
    [[nodiscard]] double placeOf(int page) const;

    std::shared_ptr<ImageWrapper> _cursor;
    int _currentPageIndex = 0, _maxPageIndex = 0;
};
