// A strip of rows behind a window, moved with one finger. It follows the finger softly, gives way a little at its ends,
// and comes to rest where it is let go: it does not run on.
//
//     const auto list = put(create<VerticalScrollView>(524, 384), {72, 120});
//     for (…) list->addContent(row, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, 0.04 * i);
//
// The caller positions the rows. Those that take taps are buttons, or stand in a CustomVerticalScrollView.
#pragma once

#include "client/ui/widgets/AnimatedContainer.h"

class Scale3Image;

class VerticalScrollBar final : public SpriteWrapper {
public:
    explicit VerticalScrollBar(double clipHeight);
    void show(double contentHeight, double position); // 0 at the top, 1 at the bottom

private:
    double _clipHeight;
    std::shared_ptr<Scale3Image> _slider;
};

class VerticalScrollView : public AnimatedContainer {
public:
    VerticalScrollView(double clipWidth, double clipHeight);

    [[nodiscard]] int numContents() const;
    template <class Content> std::shared_ptr<Content> addContent(std::shared_ptr<Content> content) {
        _container->addChild(content);
        startMoving();
        return content;
    }
    template <class Content>
    std::shared_ptr<Content> addContent(std::shared_ptr<Content> content, UIAnimationData::Type animationType,
                                        double delay) {
        addContentAndSetDisplayAnimation(std::make_shared<UIAnimationData>(content, animationType, delay));
        return content;
    }
    std::shared_ptr<stage::DisplayObject>
    addContentAndSetDisplayAnimation(std::shared_ptr<UIAnimationData> animationData);
    std::shared_ptr<stage::DisplayObject> removeContent(stage::DisplayObject& content, bool dispose = false);
    void removeContents(int beginIndex = 0, int endIndex = -1, bool dispose = false);
    void updateContentsBounds(); // after rows have moved or grown; the list stays where it is

    // 0 at the top, 1 at the bottom
    [[nodiscard]] double currentPosition() const;
    void setCurrentPosition(double value);
    // The same in points, 0 at the top and negative below; it may lie beyond the ends.
    [[nodiscard]] double currentScrollContainerPosition() const { return _container->y(); }
    void setCurrentScrollContainerPosition(double value);
    void scrollTo(double targetY); // softly; also beyond the ends
    void adjustScroll();           // softly back into its range, if it stands outside
    void shift(double way);        // at once, and a movement that is under way goes on

    // Animates the rows and the scroll bar in. The first time it starts by itself, once the list is on the stage.
    void startDisplayAnimation(Callback callback = nullptr) override;
    void startHideAnimation(Callback callback = nullptr) override;
    void dispose() override;

protected:
    static constexpr double SCROLL_EASING_FACTOR = 4;     // a frame covers a quarter of the remaining way
    static constexpr double EXCESSIVE_SCROLL_HEIGHT = 50; // beyond the ends, while the finger is down

    VerticalScrollView(double clipWidth, double clipHeight, double touchMoveScale);

    void touchHandler(stage::TouchEvent& event) override;
    virtual void enterFrameHandler(stage::FrameEvent& event); // only while the list moves
    void completeAnimationHandler() override;
    [[nodiscard]] virtual double contentHeight() const;
    void startMoving(); // also brings the bar up to date: adding a row does not measure all the others

    std::shared_ptr<SpriteWrapper> _container;
    std::shared_ptr<VerticalScrollBar> _verticalScrollBar;

private:
    void showAtFirst(stage::FrameEvent& event);
    void updateBar();
    [[nodiscard]] double minScrollY() const;
    void letGo();

    double _clipHeight, _touchMoveScale;
    double _scrollTargetY = 0;
    bool _isTouching = false;
};

// Every list skips the rows outside its window, so the long lists of friends and members need no class of their own.
using UnionVerticalScrollView = VerticalScrollView;
