// The overlay above everything else: the splash picture, the field into which players type, and plain words while there
// are no pictures yet to draw a dialog with. Its coordinates are points, from the top left of the visible stage.
#pragma once

#include "client/base/Run.h"
#include "client/ui/widgets/wrappers.h"

class GameError;

class MainSprite final : public SpriteWrapper, public Singleton<MainSprite> {
public:
    void showSplashImage();
    void hideSplashImage();
    void setViewPort(); // as ViewPort has it now

    // Covers all that lies below until its button is tapped. The same words again change nothing.
    void showNotice(const std::string& words, const std::string& button, std::function<void()> triggered);
    // For a file without which there are no dialogs yet. A notice that is already shown stays: it tells of the first
    // error.
    void offerRetry(const GameError& error, std::function<void()> retry);
    [[nodiscard]] bool isNoticeShown() const { return _notice != nullptr; }

private:
    friend Singleton;
    MainSprite();

    std::shared_ptr<ImageWrapper> _splashImage;
    std::shared_ptr<SpriteWrapper> _notice;
};
