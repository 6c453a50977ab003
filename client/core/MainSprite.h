// The overlay above everything else: the splash picture, the field into which players type, and plain words while there
// are no pictures yet to draw a dialog with. Its coordinates are points, from the top left of the visible stage.
#pragma once

#include "client/core/Run.h"
#include "client/ui/core/wrappers.h"

class MainSprite final : public SpriteWrapper, public Singleton<MainSprite> {
public:
    void showSplashImage();
    void hideSplashImage();
    void setViewPort(); // as ViewPort has it now

    // Covers all that lies below until its button is tapped.
    void showNotice(const std::string& text, const std::string& button, std::function<void()> triggered);
    [[nodiscard]] bool isNoticeShown() const { return notice_ != nullptr; }

private:
    friend Singleton;
    MainSprite();

    std::shared_ptr<ImageWrapper> splashImage_;
    std::shared_ptr<SpriteWrapper> notice_;
};
