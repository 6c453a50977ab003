// Taps count at once, but a second one at the same spot, or a finger that taps on and on, spends and loses nothing.
#include "client/battleSystem/data/QuestData.h"
#include "client/server/core/codes.h"
#include "client/ui/units/UnitIcon.h"
#include "tests/journeys/quests/Road.h"

#include <mutex>

namespace {

constexpr const char* ANY_UNIT = "any unit that can be chosen";

// Each costs, removes or sends something once it is answered with "はい".
constexpr struct Question {
    const char *page, *before, *control; // `before` is tapped at leisure, the control at the pace in question
    double scrolled = 0;                 // so far that the control lies where the answer will
} QUESTIONS[] = {
    {"GachaPage", nullptr, "draw-1-1"},
    {"GachaPage", nullptr, "draw-1-1", 30},
    {"GachaPage", "gacha_icon_nomal", "10連でガチャる"},
    {"GachaPage", "union_exchanger_icon", "offer-10"},
    {"ShopPage", nullptr, "ユニットBOX拡張"},
    {"FriendRequestPage", nullptr, "承認"},
    {"FriendRequestPage", nullptr, "削除"},
    {"UnitEvolutionItemPage", nullptr, "craft-4"},
    {"UnitSellPage", ANY_UNIT, "sell"},
    {"UnitEvolutionAndContractBaseSelectPage", ANY_UNIT, "start-recipe"},
};

class Fingers : public Road {
protected:
    Fingers() {
        world.intercept([this](const std::string& endpoint, const sample::Fields&) {
            const std::lock_guard lock(_mutex);
            if (endpoint.starts_with("get_")) return sample::Trouble();
            _asked += endpoint + " ";
            return _isRefusing ? sample::Trouble{.error_no = ErrorCode::NG_WORD_INPUT, .message = "いまはだめです。"}
                               : sample::Trouble();
        });
    }
    std::string asked() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_asked, "");
    }
    void refuseAll() {
        const std::lock_guard lock(_mutex);
        _isRefusing = true;
    }
    void pass(int frames) {
        for (int i = 0; i < frames; ++i) hand.untilIdle(), stage.frame();
    }
    // By its name or its label.
    [[nodiscard]] static const stage::DisplayObject* find(std::string_view control) {
        for (auto* const it : seen<stage::DisplayObject>())
            if (it->name() == control) return it;
        for (auto* const it : seen<stage::TextField>())
            if (it->shown() == control) return it->parent();
        return nullptr;
    }
    [[nodiscard]] int orbs() { return playerOnServer().status.orb + playerOnServer().status.gift_orb; }

    // Opens its page. Answers where the control is.
    stage::Rect reach(const Question& question) {
        DialogController::closeAll();
        rest();
        PageController::openAlone(question.page);
        if (question.before == ANY_UNIT) {
            rest();
            const std::vector<UnitIcon*> icons = seen<UnitIcon>();
            tap((*std::ranges::find(icons, false, &UnitIcon::unselectableColorFlag))->name());
        } else if (question.before) {
            tap(question.before);
        }
        hand.until([&] { return find(question.control) != nullptr; }, question.control);
        rest();
        if (question.scrolled > 0) hand.drag({568, 450}, {568, 450 - question.scrolled}, 10), rest();
        asked();
        return find(question.control)->bounds(MainGpuSprite::instance());
    }

private:
    std::mutex _mutex;
    std::string _asked;
    bool _isRefusing = false;
};

// Who reads a little faster or slower, 0.35 to 0.9 seconds from tap to tap.
TEST_F(Fingers, LoseNoTapAtANaturalPace) {
    arrive("otori");
    refuseAll();
    for (const Question& it : QUESTIONS) {
        if (it.scrolled > 0) continue;
        for (int gap = 11; gap <= 27; ++gap) {
            reach(it);
            hand.tap(middleOf(*find(it.control)));
            pass(gap);
            ASSERT_TRUE(find("はい"));
            hand.tap(middleOf(*find("はい")));
            rest();
            EXPECT_NE(asked(), "") << it.control << " after " << gap << " frames";
        }
    }
}

// However often they tap, from every 0.3 to every 0.6 seconds, and also where the answer lies under them.
TEST_F(Fingers, AreAnsweredWithinASecond) {
    constexpr int LONGEST = 27 + 1; // frames, from the moment at which the answer can be seen
    arrive("otori");
    refuseAll();
    for (const Question& it : QUESTIONS) {
        for (int pause = 9; pause <= 18; ++pause) {
            reach(it);
            hand.tap(middleOf(*find(it.control)));
            while (!find("はい")) pass(1);
            int frames = 0;
            for (std::string told; told.empty() && frames < 100; told = asked()) {
                pass(1);
                if (++frames % pause == 0) hand.tap(middleOf(*find("はい")));
                hand.untilIdle();
            }
            EXPECT_LE(frames, LONGEST) << it.control << " every " << pause << " frames";
        }
    }
}

TEST_F(Fingers, SpendAndLoseNothingByADoubleTap) {
    arrive("otori");
    for (const Question& it : QUESTIONS) {
        for (const int gap : {3, 6, 12, 18, 24}) {
            for (const double part : {0.1, 0.5, 0.75, 0.9}) {
                const stage::Rect box = reach(it);
                const stage::Point place{box.x + box.width * part, box.y + box.height / 2};
                hand.tap(place);
                pass(gap);
                hand.tap(place);
                rest();
                EXPECT_EQ(asked(), "") << it.control << " at " << part << " after " << gap << " frames";
            }
        }
    }
}

// Nor does what is on its way out let a touch through.
TEST_F(Fingers, OpenNothingBehindTheNews) {
    goHome("otori");
    rest();
    hand.tap("閉じる");
    pass(3);
    const stage::DisplayObject* const quests = find("myPage_icon_quest");
    ASSERT_TRUE(quests && hand.shows("お知らせ"));
    hand.tap(middleOf(*quests));
    rest();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
}

TEST_F(Fingers, GiveUpNoQuestAtTheTitle) {
    constexpr stage::Point NO{668, 436};
    start();
    become("kayoi");
    QuestData quest;
    quest.battleDataList = {std::make_shared<QuestBattleData>(), std::make_shared<QuestBattleData>()};
    TUserQuestResumeDataModel::save(writeQuest(quest), 1, 0, 0, "");
    for (const int gap : {3, 6, 12, 18, 24}) {
        rest();
        hand.tap(NO);
        pass(gap);
        hand.tap(NO);
        waitFor("いいえ");
        rest();
        EXPECT_TRUE(TUserQuestResumeDataModel::load()) << "after " << gap << " frames";
        PageController::reset();
    }
    rest();
    hand.tap(NO);
    waitFor("いいえ");
    rest();
    hand.tap(NO);
    EXPECT_FALSE(TUserQuestResumeDataModel::load());
}

TEST_F(Fingers, NeverPayForAContinue) {
    constexpr stage::Point FIELD{468, 448}; // where "はい" will be
    arrive("kayoi");
    openQuest(1, 11);
    chooseHelper(false);
    tap("next-deck");
    tap("進軍する");
    fight(false);
    const int before = orbs();
    int seen = 0;
    for (int frames = 0; frames < 6000 && seen < 90; ++frames) {
        pass(1);
        if (hand.shows("コンティニュー？")) ++seen;
        if (frames % 6 == 0) hand.tap(FIELD); // five times a second
    }
    EXPECT_EQ(seen, 90);
    EXPECT_EQ(orbs(), before);
    tap("はい");
    rest();
    EXPECT_EQ(orbs(), before - 1);
}

} // namespace
