// What guided screens lay over the page, the header and the footer: three dims, a picture, two cursors and two fades,
// all on layer 60. Show the dim first, then the scene or the lit control, then the cursor.
//
// They outlive a page change, so a page that shows any calls `hideAll` in its dispose. Only a fade is left for the next
// page to end. The title ends it without its callback.
#pragma once

#include "client/base/Run.h"
#include "client/ui/widgets/wrappers.h"

class SkeletalAnimation;
class SkeletalAssetManager;

class TutorialCommonImage final : public SpriteWrapper, public Singleton<TutorialCommonImage> {
public:
    using Callback = std::function<void()>;

    ~TutorialCommonImage() override;

    // Dims and the picture catch touches.
    void showBlackBG() { show(_blackBackground, true); }
    void hideBlackBG() { show(_blackBackground, false); }
    void showGrayBG() { show(_grayBackground, true); }
    void hideGrayBG() { show(_grayBackground, false); }
    void showRedBG() { show(_redBackground, true); }
    void hideRedBG() { show(_redBackground, false); }
    void setCommonBgVisible(bool isVisible) { show(_background, isVisible); }

    // Named after where their target is. One that is asked for before its pack has loaded appears when it has.
    void showCursorTapBelow(int posX, int posY); // x on the screen: the caller adds the padding
    void showCursorTapAbove(int posX, int posY); // x on the central 960 points
    void hideCursorTapBelow() { showCursor(_cursorTapBelow, std::nullopt); }
    void hideCursorTapAbove() { showCursor(_cursorTapAbove, std::nullopt); }

    static void hideAll(); // but the fades

    // A fade catches touches from the beginning of `on` to the end of `off`. Without any `on` before it, `off` does
    // nothing and never calls back.
    void onBlackOutAnimation(Callback callBackFunction);
    void offBlackOutAnimation(Callback callBackFunction);
    void onWhiteOutAnimation(Callback callBackFunction, double time = 2);
    void offWhiteOutAnimation(Callback callBackFunction, double time = 5);

private:
    friend Singleton;
    using Cover = std::shared_ptr<QuadWrapper>;
    struct Cursor {
        const char* armature;
        const char* name;
        std::shared_ptr<SkeletalAnimation> animation = nullptr; // none until the pack has loaded
        std::optional<stage::Point> place = std::nullopt;       // none while it is hidden
    };

    TutorialCommonImage();
    void initialize();
    void fitToViewPort();
    void loadCursors();
    void putOnTop(const std::shared_ptr<stage::DisplayObject>& element) const;
    void show(const std::shared_ptr<stage::DisplayObject>& element, bool isVisible) const;
    void showCursor(Cursor& cursor, std::optional<stage::Point> place);

    Cover _blackBackground, _grayBackground, _redBackground;
    Cover _blackBackgroundAnimation, _whiteBackgroundAnimation;
    std::shared_ptr<ImageWrapper> _background;
    Cursor _cursorTapBelow{"cursorTap_below", "cursorTapBelow"}, _cursorTapAbove{"cursorTap_above", "cursorTapAbove"};
    std::shared_ptr<SkeletalAssetManager> _cursorPack; // while it loads
};
