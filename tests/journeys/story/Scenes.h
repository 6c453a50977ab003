// Talk scenes, opened over the home page as their owners do: on layer 60, above a dim that catches stray touches.
#pragma once

#include "client/database/model/device.h"
#include "client/database/model/scenarios.h"
#include "client/ui/scenario/ScenarioBase.h"
#include "client/ui/scenario/ScenarioCharacter.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/scenario/TutorialScenarioBase.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "tests/support/Journey.h"

#include <gmock/gmock.h>

// Each scene is made with the callback from countEnd() and put on the layer by open(), which also
// makes it the current one. next(), playThrough() and the lookups below work on that latest scene,
// even while older ones are still on the layer.
class Scenes : public Journey {
protected:
    using Options = TutorialScenarioOptions;
    static constexpr int OWN = 9000; // the target of the rows that a test writes

    explicit Scenes(int width = 0) : Journey(width) {
        goHome("kayoi");
        rest();
        if (hand.shows("閉じる")) tap("閉じる"); // the news
        rest();
        MTutorialScenarioModel::insertDefaultData();
        MUnionTutorialScenarioModel::insertDefaultData();
        TutorialCommonImage::instance().showBlackBG();
        rest();
    }

    [[nodiscard]] static SpriteWrapper& layer() {
        return MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH);
    }
    std::shared_ptr<ScenarioBase> story(int questId, int type = MScenarioModel::TYPE_NORMAL_QUEST) {
        return open(create<ScenarioBase>(questId, type, countEnd()));
    }
    template <class Player = TutorialScenarioBase> std::shared_ptr<Player> talk(int targetId, Options options = {}) {
        return open(create<Player>(targetId, countEnd(), std::move(options)));
    }
    template <class Player> std::shared_ptr<Player> open(std::shared_ptr<Player> player) {
        // The count starts again for each scene. scene is set before the player joins the layer,
        // because the callback from countEnd() reads it.
        ends = 0;
        scene = player;
        return layer().addChild(std::move(player));
    }

    // The same rows for the story and for the tutorial, numbered in their order unless they say otherwise.
    static void write(const ScenarioRows& rows) {
        // Rows of an earlier call go first, so a test can write several times without mixing its
        // scenes.
        MScenarioModel::del({{"target_id", OWN}});
        MTutorialScenarioModel::del({{"target_id", OWN}});
        int order = 0;
        for (ScenarioStep row : rows) {
            // Counts rows with a number of their own as well: orders 7 and 0 become 7 and 2. The
            // loop works on copies, so the caller's rows stay as they are.
            ++order;
            if (row.display_order == 0) row.display_order = order;
            MScenarioModel::insert({row, 0, MScenarioModel::TYPE_NORMAL_QUEST, OWN});
            MTutorialScenarioModel::insert({row, 0, OWN});
        }
    }
    // One line, spoken from the left.
    [[nodiscard]] static ScenarioStep says(std::string text, int figure = 0, int voice = 0) {
        ScenarioStep row;
        row.fist_line_text = std::move(text);
        row.first_chara_id = figure;
        row.voice_id = voice;
        return row;
    }

    void awaitRow() {
        hand.until([this] { return scene->isWaitingForTap(); }, "a row");
    }
    void next() {
        awaitRow();
        hand.tap(ScenarioPlayer::TOUCH_AREA_NAME);
    }
    void skip() { hand.tap(ScenarioPlayer::SKIP_BUTTON_NAME); }
    void awaitEnd() {
        hand.until([this] { return ends > 0; }, "the end");
        // Twenty more frames give a second, wrong call the time to show up in the count.
        hand.frames(20);
        EXPECT_EQ(ends, 1);
    }
    // Taps to the end, and answers how many rows have waited for it.
    int playThrough(const std::function<void()>& atEachRow = nullptr) {
        // The end is looked at before the row, since a scene that has ended has none to check or
        // tap. With two rows the loop taps at 0 and 1 and returns 2; a scene that does not play
        // returns 0. atEachRow runs while the row is still shown.
        for (int rows = 0;; ++rows) {
            hand.until([this] { return ends > 0 || scene->isWaitingForTap(); }, "a row or the end");
            if (ends > 0) return rows;
            if (atEachRow) atEachRow();
            next();
        }
    }

    template <class Kind> [[nodiscard]] static std::vector<Kind*> childrenOf(const stage::Container& container) {
        std::vector<Kind*> found;
        for (const auto& child : container.children()) {
            if (auto* const it = dynamic_cast<Kind*>(child.get())) found.push_back(it);
        }
        return found;
    }
    // Needs a scene that has built its text, so call it after awaitRow(). The pointers last only
    // as long as the scene keeps its lines.
    [[nodiscard]] std::vector<stage::TextField*> lines() const {
        return childrenOf<stage::TextField>(*scene->scenarioMessageContents);
    }
    // Those that can be seen, from left to right.
    [[nodiscard]] std::vector<ScenarioCharacter*> figures() const {
        auto all = childrenOf<ScenarioCharacter>(*scene);
        // Only an alpha of exactly 0 hides a figure, so one that is fading in counts from its
        // first visible frame.
        std::erase_if(all, [](const ScenarioCharacter* it) { return it->getChara()->alpha() == 0; });
        std::ranges::sort(all, {}, &ScenarioCharacter::x);
        return all;
    }

    std::shared_ptr<ScenarioPlayer> scene; // the latest
    int ends = 0;
    bool wasGoneAtItsEnd = false;

private:
    // Looks at the scene in the very moment of the call, to tell whether it had left the layer and
    // been disposed before its owner heard of the end. scene must still be set then.
    [[nodiscard]] std::function<void()> countEnd() {
        return [this] {
            ++ends;
            wasGoneAtItsEnd = !scene->parent() && scene->isDisposed();
        };
    }
};
