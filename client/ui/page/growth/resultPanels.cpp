/*
 * Plays the growth of level and skill chance on bars, from the values before a strengthening to
 * those after it. A frame-driven counter feeds percentages to a panel, which draws them; the panel
 * asks for a full run per level gained and then for a last run to the final value. The pause after
 * a full run leads back into the panel's own start or run method, so the state reached so far
 * decides the next step. Skipping disposes the counter, which breaks that chain, and then draws
 * the end.
 */
#include "client/ui/page/growth/resultPanels.h"

#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/data/UnitCalculationUtil.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/loop/Tween.h"

#include <algorithm>
#include <cmath>

namespace {

using Callback = std::function<void()>;

constexpr double FULL = 100; // percent

// A unit at its last level counts as full whatever its experience, so a strengthening that ends
// there runs the bar to the top.
int ratioOf(const TUserUnitModelData& unit, const MUnitModelData& master) {
    return unit.level >= master.max_level ? 100 : UnitLevelProgressSetPanel::levelRatio(master, unit.level, unit.exp);
}

} // namespace

// Runs a bar, in percent: to the top for each level gained, with a pause after it, and slowing down to where it ends.
// It shows nothing itself. Once it is disposed it does nothing any more, which is how a bar is skipped.
class CountUp final : public SpriteWrapper {
public:
    explicit CountUp(std::function<void(double percent)> show) : _show(std::move(show)) {}

    // Adds 2 percent a frame. From 40 it shows 42 to 98 and on the 30th frame, instead of 100,
    // falls to 0, reports the level and waits 10 frames before `paused` may start the next run.
    void fill(double from, Callback filled, Callback paused) {
        everyFrame(from, [this, filled = std::move(filled), paused = std::move(paused)] {
            _value += _speed;
            if (_value < FULL) return _show(_value);
            // The handler goes first, so that the bar stands still at 0 during the pause and the
            // next run does not add a second one.
            off<stage::FrameEvent>();
            _show(0);
            filled();
            // The wait is bound to this counter's life, so disposing it during the pause also
            // cancels the next run.
            DelayFrameUtil::call(PAUSE_FRAMES, paused, life());
        });
    }

    // Keeps its speed until less than 10 percent remains, then loses 0.2 a frame but never drops
    // below 0.2, so it does arrive. From 0 to a goal of 40 it brakes from 32 on: 33.8, 35.4, 36.8
    // and so on. The last step may pass the goal, hence the exact value is shown on the frame
    // after it. A start at or beyond the goal arrives on the first frame.
    void approach(double from, double to, Callback arrived) {
        everyFrame(from, [this, goal = std::min(to, FULL), arrived = std::move(arrived)] {
            if (_value >= goal) {
                off<stage::FrameEvent>();
                _show(goal);
                return arrived();
            }
            if (goal - _value < SLOW_STRETCH) _speed = std::max(_speed - BRAKE, BRAKE);
            _show(_value += _speed);
        });
    }

private:
    static constexpr int PAUSE_FRAMES = 10;
    static constexpr double SLOW_STRETCH = 10, BRAKE = 0.2;

    void everyFrame(double from, Callback step) {
        _value = std::clamp(from, 0.0, FULL);
        on<stage::FrameEvent>(std::move(step));
    }

    const std::function<void(double)> _show;
    double _value = 0, _speed = 2;
};

// A burst over a bar, and words that rise from it and fade.
class RisingEffect final : public SpriteWrapper {
public:
    RisingEffect(std::shared_ptr<SkeletalAnimation> burst, const std::string& words)
        : _burst(addChild(std::move(burst))),
          _text(addChild(TextFieldUtil::create(words, {.hAlign = stage::HAlign::Center,
                                                       .autoSize = stage::AutoSize::Vertical,
                                                       .width = 366,
                                                       .size = TextFieldUtil::TEXT_SIZE_L,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN}))) {
        _burst->setPosition(-56, -7);
        // The burst itself is kept visible, because from here on the whole effect is shown and
        // hidden as one.
        _burst->setVisible(true);
        setVisible(false);
    }

    // Resets height and opacity, since the same effect is played again for each level. `ended`
    // waits until the motion is over; `stop` does not call it.
    void play(Callback ended = nullptr) {
        _ended = std::move(ended);
        _text->setY(TEXT_Y);
        _text->setAlpha(1);
        setVisible(true);
        _burst->playAll("start");
        on(this, &RisingEffect::rise);
    }

    void stop() {
        off(this, &RisingEffect::rise);
        setVisible(false);
    }

private:
    static constexpr double TEXT_Y = 5, FADES_ABOVE = -5;

    // The words rise a point a frame from 5 and lose a tenth of their opacity each frame once they
    // are above -5. With a figure the end of the burst counts, however far the words have faded.
    void rise(stage::FrameEvent&) {
        _text->setY(_text->y() - 1);
        if (_text->y() < FADES_ABOVE) _text->setAlpha(_text->alpha() - 0.1);
        // Without a figure there is no motion that could end.
        if (_burst->armature() ? !_burst->armature()->isComplete() : _text->alpha() > 0) return;
        stop();
        // Emptied before the call, so that a callback that plays the effect again does not lose
        // its own `ended`.
        if (const Callback ended = std::exchange(_ended, nullptr)) ended();
    }

    const std::shared_ptr<SkeletalAnimation> _burst;
    const std::shared_ptr<TextFieldWrapper> _text;
    Callback _ended;
};

// The base is built with the unit as it will be, so the body sets the bar back to the old ratio.
UnitStrengthenResultLevelProgressSetPanel::UnitStrengthenResultLevelProgressSetPanel(
    const TUserUnitModelData& before, const TUserUnitModelData& after, const MUnitModelData& master,
    std::shared_ptr<SkeletalAnimation> levelUpSkeletalAnimation, std::shared_ptr<VantorAssetManager> assetManager,
    std::shared_ptr<UnitIcon> unitIcon)
    : UnitLevelProgressSetPanel(after, 0, master), _assetManager(std::move(assetManager)),
      _unitIcon(std::move(unitIcon)), _afterLevel(after.level), _lastRatio(ratioOf(after, master)),
      _wasAtLastLevel(before.level >= master.max_level), _currentLevel(before.level),
      _currentRatio(ratioOf(before, master)),
      _countUp(addChild(stage::make<CountUp>([this](double percent) { showRatio(percent); }))),
      _levelUp(addChild(stage::make<RisingEffect>(std::move(levelUpSkeletalAnimation), "LevelUP!!"))) {
    levelProgressBar->differentRatioFrontImage->setVisible(false);
    showRatio(_currentRatio);
}

// Also remembers the ratio, which is where the next run starts: 0 after a full one. The width is
// cut to whole points.
void UnitStrengthenResultLevelProgressSetPanel::showRatio(double percent) {
    _currentRatio = std::clamp(percent, 0.0, FULL);
    Scale3Image& layer = *levelProgressBar->normalRatioFrontImage;
    layer.setVisible(_currentRatio > 0);
    layer.setStretchedWidth(std::trunc(levelProgressBar->frontImageMaxWidth * _currentRatio / FULL));
}

// One call makes one run. From level 3 at 40 percent to level 5 at 25, the bar fills from 40 and
// the icon shows 4, it fills from 0 and the icon shows 5, then it approaches 25 and calls back.
void UnitStrengthenResultLevelProgressSetPanel::startAnimation(const Callback& completeAnimationCallback) {
    if (_countUp->isDisposed()) return;
    // Nothing is left to run for a unit that was already at its last level: the callback comes
    // within this call.
    if (_wasAtLastLevel) {
        skip();
        return completeAnimationCallback();
    }
    if (_currentLevel >= _afterLevel) return _countUp->approach(_currentRatio, _lastRatio, completeAnimationCallback);
    const auto levelUp = [this] {
        _assetManager->playSE("compositionSE_6");
        _levelUp->play();
        _unitIcon->showLevel(++_currentLevel);
    };
    _countUp->fill(_currentRatio, levelUp,
                   [this, completeAnimationCallback] { startAnimation(completeAnimationCallback); });
}

// A disposed counter also makes a later `startAnimation` return without a callback, so a skip
// before the start holds.
void UnitStrengthenResultLevelProgressSetPanel::skip() {
    if (isDisposed()) return;
    _countUp->dispose();
    _levelUp->stop();
    showRatio(_lastRatio);
    _unitIcon->showLevel(_afterLevel);
}

// The bar starts at the old bonus, while the words beside it already name the new one.
UnitStrengthenResultSkillProgressSetPanel::UnitStrengthenResultSkillProgressSetPanel(
    const TUserUnitModelData& before, const TUserUnitModelData& after, const MUnitModelData& master,
    std::shared_ptr<SkeletalAnimation> skillLevelUpEffect, std::shared_ptr<SkeletalAnimation> bonusUpEffect)
    : SkillChancePanelBase(before, master, stage::HAlign::Center, {}), _before(before), _after(after), _master(master),
      _shown(before),
      _countUp(addChild(stage::make<CountUp>([this](double percent) { progressBar->showPercent(percent); }))) {
    const int bonusBefore = before.skill_level_up_bonus_rate, bonus = after.skill_level_up_bonus_rate;
    if (nextSkill(before) == 0) {
        _maxLevelContents = makeMaxLevelContents();
    } else {
        _chanceContents = addChance(getString("ボーナス{0}%", bonus), bonusBefore / FULL);
        // This layer has the old length and would stay in sight when the bar above it falls to 0.
        progressBar->addBar->setVisible(false);
    }
    _skillLevelUp = addChild(stage::make<RisingEffect>(std::move(skillLevelUpEffect), "Skill 1UP!!"));
    // The difference is played only if no level rose, so a rate that fell with a level-up, say
    // from 80 to 20, is not shown as a gain.
    _bonusUp = addChild(stage::make<RisingEffect>(
        std::move(bonusUpEffect), getString("BONUS") + " +" + std::to_string(bonus - bonusBefore) + "％!!"));
}

int UnitStrengthenResultSkillProgressSetPanel::nextSkill(const TUserUnitModelData& unit) const {
    return UnitCalculationUtil::getNextLevelUpSkillNumber(unit, _master);
}

void UnitStrengthenResultSkillProgressSetPanel::startAnimation(Callback completeAnimationCallback) {
    if (_countUp->isDisposed()) return;
    _completeAnimationCallback = std::move(completeAnimationCallback);
    if (nextSkill(_before) == 0) return complete();
    run(_before.skill_level_up_bonus_rate);
}

// The skill is chosen anew after each level from the levels reached, so the title can change to
// the other skill in mid-run. If skill 1 goes from level 2 to 3 and the bonus from 70 to 20, the
// bar fills from 70, restarts at 0 and ends at 20, provided that skill 1 can still rise.
void UnitStrengthenResultSkillProgressSetPanel::run(double from) {
    const int skill = nextSkill(_shown);
    if (skill == 0) return showMaxLevel();
    showTitle(skill);
    const auto level =
        skill == 1 ? &TUserUnitModelData::active_skill_1_level : &TUserUnitModelData::active_skill_2_level;
    if (_shown.*level >= _after.*level)
        return _countUp->approach(from, _after.skill_level_up_bonus_rate, [this] { checkBonus(); });
    const auto levelUp = [this, level] {
        ++(_shown.*level);
        _skillLevelUp->play();
    };
    _countUp->fill(from, levelUp, [this] { run(0); });
}

// The bonus effect is for a strengthening that changed the rate but no level; otherwise the end is
// reported at once.
void UnitStrengthenResultSkillProgressSetPanel::checkBonus() {
    const bool sameLevels = _before.active_skill_1_level == _after.active_skill_1_level &&
                            _before.active_skill_2_level == _after.active_skill_2_level;
    if (!sameLevels || _before.skill_level_up_bonus_rate == _after.skill_level_up_bonus_rate) return complete();
    _bonusUp->play([this] { complete(); });
}

void UnitStrengthenResultSkillProgressSetPanel::showMaxLevel() {
    constexpr double FADE = 0.25;
    // Already there if no skill could rise from the start or the fade has begun, so a skip during
    // the fade does not start a second one.
    if (_maxLevelContents) return;
    stage::Tween::start(*_chanceContents, FADE).alpha(0);
    _maxLevelContents = makeMaxLevelContents();
    _maxLevelContents->setAlpha(0);
    stage::Tween::start(*_maxLevelContents, FADE).alpha(1).then([this] { complete(); }, life());
}

void UnitStrengthenResultSkillProgressSetPanel::complete() {
    if (const Callback ended = std::exchange(_completeAnimationCallback, nullptr)) ended();
}

void UnitStrengthenResultSkillProgressSetPanel::skip() {
    if (isDisposed()) return;
    // Dropped for good, so a fade that is still running, or that starts below, ends in silence.
    _completeAnimationCallback = nullptr;
    _countUp->dispose();
    _skillLevelUp->stop();
    _bonusUp->stop();
    // There is no bar if no skill could rise before the strengthening.
    if (progressBar) progressBar->showPercent(_after.skill_level_up_bonus_rate);
    if (nextSkill(_after) == 0) showMaxLevel();
}
