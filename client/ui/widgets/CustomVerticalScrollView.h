// A list for hundreds of icons: it runs twice as fast as the finger, and finds out by itself which one was tapped.
#pragma once

#include "client/ui/widgets/TapAreas.h"
#include "client/ui/widgets/VerticalScrollView.h"

class CustomVerticalScrollView : public VerticalScrollView {
public:
    CustomVerticalScrollView(double clipWidth, double clipHeight) : VerticalScrollView(clipWidth, clipHeight, 2) {}

    // The function is called for a tap on the content, wherever that has moved. Overlapping contents are all tapped.
    // Without a fixed size, the content's own size counts.
    template <class Content>
    std::shared_ptr<Content> addContent(std::shared_ptr<Content> content, std::function<void()> touchFunction = nullptr,
                                        bool addToUndermostLayerFlag = false, double fixedWidth = -1,
                                        double fixedHeight = -1) {
        _container->addChildAt(content, addToUndermostLayerFlag ? 0 : _container->numChildren());
        if (touchFunction) _taps.add(content, std::move(touchFunction), fixedWidth, fixedHeight);
        startMoving();
        return content;
    }

    void dispose() override {
        _taps.clear();
        VerticalScrollView::dispose();
    }

protected:
    // Measured from the top of the window, so the margin above the first row is not repeated below the last.
    [[nodiscard]] double contentHeight() const override { return _container->bounds().bottom(); }

    void touchHandler(stage::TouchEvent& event) override {
        VerticalScrollView::touchHandler(event);
        if (event.touch.phase == stage::Phase::Began) _taps.begin(event.touch);
        if (event.touch.phase == stage::Phase::Ended) _taps.end(event.touch);
    }

private:
    TapAreas _taps{{.time = 300, .distance = 20, .endsInside = true}};
};
