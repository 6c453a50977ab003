// One figure of a scene: it loads itself, fades in, moves and fades out, and reports each when it is done. What has
// nothing to do reports inside the call; a fade that a newer one cuts short never reports.
//
//     _hero = addChild(create<TutorialScenarioCharacter>(21, 0, 331, "", [this](int id) { … }));
#pragma once

#include "client/ui/scenario/ScenarioStyle.h"
#include "client/ui/widgets/wrappers.h"
#include "stage/loop/Tween.h"

class ScenarioPacks;
class SkeletalAnimation;

class ScenarioCharacter : public SpriteWrapper {
public:
    using Callback = std::function<void()>;
    using Loaded = std::function<void(int characterId)>;

    ScenarioCharacter(int characterId, int adjustX, int adjustY, std::string animationName, Loaded loadCompleteCallback,
                      const ScenarioStyle& style = ScenarioStyle::STORY);
    void begin(); // loads; reports inside the call when the pack is there already
    void dispose() override;
    static void disposeShared(); // the packs of all story characters; a load that somebody waits for goes on

    // With an empty or unknown animation the running one goes on.
    void setNormalAlphaDisplayAnimation(Callback animationEndCallback, int adjustX, int adjustY,
                                        const std::string& animationName, int directionFlag);
    void setCoordinatesAnimation(Callback animationEndCallback, int targetX, int targetY,
                                 const std::string& animationName);
    void setAlphaHideAnimation(Callback animationEndCallback);

    // The figure and the sprite round it; none until it has loaded.
    [[nodiscard]] const std::shared_ptr<SkeletalAnimation>& getChara() const { return _animation; }
    [[nodiscard]] const std::shared_ptr<SpriteWrapper>& getCharaAndName() const { return _container; }
    void move(int posX); // that sprite

private:
    void build(std::shared_ptr<SkeletalAnimation> animation, const ScenarioFigure& figure);
    [[nodiscard]] bool canAnimate(const Callback& otherwise) const;
    void play(const std::string& animationName);
    void fadeTo(double alpha, double seconds, Callback done);

    const ScenarioStyle& _style;
    int _characterId, _adjustX, _adjustY;
    std::string _animationName;
    Loaded _loadCompleteCallback;
    std::shared_ptr<ScenarioPacks> _packs; // while it waits for its own
    std::shared_ptr<SpriteWrapper> _container;
    std::shared_ptr<SkeletalAnimation> _animation;
    double _loadedScaleX = 1;
    stage::Tween _fade;
};

// Also knows the three companions, the units 21, 24 and 27. It always begins with "wait".
class TutorialScenarioCharacter final : public ScenarioCharacter {
public:
    TutorialScenarioCharacter(int characterId, int adjustX, int adjustY, const std::string& /*animationName*/,
                              Loaded loadCompleteCallback)
        : ScenarioCharacter(characterId, adjustX, adjustY, "", std::move(loadCompleteCallback),
                            ScenarioStyle::TUTORIAL) {}
    static void disposeShared();
};
