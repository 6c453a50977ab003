// A second tap at the same spot, or a finger that taps on and on, does nothing that nobody has read.
#include "tests/journeys/quests/Road.h"

#include <mutex>

namespace {

class DoubleTaps : public Road {
protected:
    DoubleTaps() {
        world.intercept([this](const std::string& endpoint, const sample::Fields&) {
            const std::lock_guard lock(_mutex);
            if (!endpoint.starts_with("get_")) _asked += endpoint + " ";
            return sample::Trouble();
        });
    }
    std::string asked() {
        const std::lock_guard lock(_mutex);
        return std::exchange(_asked, "");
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

private:
    std::mutex _mutex;
    std::string _asked;
};

TEST_F(DoubleTaps, SpendAndLoseNothing) {
    const struct {
        const char *page, *control;
        double scrolled; // so far that the control lies where the answer will
    } CASES[] = {
        {"GachaPage", "draw-1-1", 30},
        {"UnitEvolutionItemPage", "craft-4", 0},
        {"FriendRequestPage", "削除", 0},
    };
    arrive("otori");
    for (const auto& it : CASES) {
        for (const int gap : {6, 12, 18, 24}) {
            for (const double part : {0.1, 0.5, 0.75, 0.9}) {
                PageController::openAlone(it.page);
                hand.until([&] { return find(it.control) != nullptr; }, it.control);
                rest();
                if (it.scrolled > 0) hand.drag({568, 450}, {568, 450 - it.scrolled}, 10), rest();
                const stage::DisplayObject* const control = find(it.control);
                const stage::Rect box = control->bounds(MainGpuSprite::instance());
                const stage::Point place{box.x + box.width * part, box.y + box.height / 2};
                asked();
                hand.tap(place);
                pass(gap);
                hand.tap(place);
                rest();
                EXPECT_EQ(asked(), "") << it.control << " at " << part << " after " << gap << " frames";
                DialogController::closeAll();
                rest();
            }
        }
    }
}

// Nor does what is on its way out let a touch through.
TEST_F(DoubleTaps, OpenNothingBehindTheNews) {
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

TEST_F(DoubleTaps, NeverPayForAContinue) {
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
