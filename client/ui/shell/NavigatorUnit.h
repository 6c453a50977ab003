// The guide. Loaded once and kept for the whole run: pages place it and add it as a child of theirs.
#pragma once

#include "client/base/Run.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "stage/loop/Touch.h"

#include <functional>
#include <optional>

class SkeletalAssetManager;
class CharacterBalloon;
class UIContainerBase;

class NavigatorUnit final : public SpriteWrapper, public Singleton<NavigatorUnit> {
public:
    static constexpr const char* DEFAULT_MOTION_NAME = "wait";

    ~NavigatorUnit() override;

    [[nodiscard]] const std::shared_ptr<SkeletalAnimation>& animation() const { return _animation; } // none: loading
    [[nodiscard]] const std::optional<std::string>& motionName() const { return _motionName; }
    void setMotionName(std::optional<std::string> value); // none: it stands still

    // Puts her where all pages have her, at the left; with a comment, in a balloon before her. She takes touches
    // only with a handler, which she keeps until the page lets her go.
    using TouchHandler = std::function<void(const stage::TouchEvent&)>;
    static std::shared_ptr<CharacterBalloon> enter(UIContainerBase& page, const std::string& comment = "",
                                                   TouchHandler touched = nullptr);

    void dispose() override; // makes her as new for the next page, without anybody's listeners

private:
    friend Singleton;
    NavigatorUnit();
    void initialize();
    void createAnimation();
    void followStage();
    void move();

    std::shared_ptr<SkeletalAssetManager> _assetManager;
    std::shared_ptr<SkeletalAnimation> _animation;
    std::optional<std::string> _motionName = DEFAULT_MOTION_NAME;
};

// What it says: a balloon with a rich text.
class CharacterBalloon final : public SpriteWrapper {
public:
    CharacterBalloon();
    [[nodiscard]] const std::string& comment() const { return _comment->text(); }
    void setComment(const std::string& text) { _comment->setText(text); }

private:
    std::shared_ptr<stage::TextField> _comment;
};
