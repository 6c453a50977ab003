/*
 * Lays a server answer over the configuration's defaults and checks, field by field, what is
 * taken, converted or left alone. The configuration is one shared instance, so values stay from
 * one parse to the next: the second and third answers build on the first, and the fixture ends the
 * run afterwards.
 */
#include "client/base/ApplicationConfig.h"
#include "client/base/Settings.h"

#include <gtest/gtest.h>

namespace {

class Configuration : public testing::Test {
protected:
    ~Configuration() override { Run::end(); }
    ApplicationConfig& config = ApplicationConfig::instance();
};

TEST_F(Configuration, AnswersLieOverTheDefaults) {
    config.parseData(stage::parseJson(R"({
        "max_friend_point": "5000", "unit_sell_price_scale": 2.9, "invitation_enabled": 1,
        "contents_url_android": "http://new/", "store_url_android": null,
        "union_create_necessary": {"rank": 20},
        "active_skill_level_up_rate_bonuses": {"0": 7},
        "active_skill_level_up_rates": {"1": 0.5, "2": "0.25"},
        "active_skill_level_diff_rarities": {"3": {"4": 50}},
        "union_battle_period": {"2": {"start_str": "01:00:00", "end_str": "02:00:00", "start": 3600}},
        "union_charisma_item": {"no_1": [{"item_type": 4, "item_id": "21", "rate": 3}, {"item_type": 2}]}
    })"));
    EXPECT_EQ(config.maxFriendPoint, 5000);
    // Cut off, not rounded: 2.9 becomes 2.
    EXPECT_EQ(config.unitSellPriceScale, 2);
    EXPECT_TRUE(config.invitationEnabled);
    EXPECT_EQ(config.contentsURLAndroid, "http://new/");
    // null counts as no answer, so the default stays.
    EXPECT_EQ(config.storeURLAndroid, Settings::instance().storeAndroid);
    EXPECT_EQ(config.unionCreateRequiredRank, 20);
    // The answer's object holds a rank but no quest, so this half keeps its default.
    EXPECT_EQ(config.unionUnlockRequiredQuestId, 34);
    EXPECT_EQ(config.activeSkillLevelUpRateBonuses, std::vector<int>({0, 0, 0, 0, 0, 3})) << "taken from lists only";
    EXPECT_EQ(config.activeSkillLevelUpRates, (std::map<int, double>{{1, 0.5}, {2, 0.25}})) << "replaced as a whole";
    EXPECT_EQ(config.activeSkillLevelDiffRarities, (std::map<int, std::map<int, int>>{{3, {{4, 50}}}}));
    ASSERT_EQ(config.unionBattlePeriod.size(), 1U);
    EXPECT_EQ(config.unionBattlePeriod[2].start_str, "01:00:00");
    // The number behind "no_" becomes the key.
    ASSERT_EQ(config.unionCharismaItem[1].size(), 2U);
    EXPECT_EQ(config.unionCharismaItem[1][0].item_id, 21);

    config.parseData({}); // changes nothing
    EXPECT_EQ(config.maxFriendPoint, 5000);
    EXPECT_TRUE(config.invitationEnabled);
    // 1 has turned it on, yet 2 turns it off: a number other than 0 is not simply true.
    config.parseData({{"invitation_enabled", 2}});
    EXPECT_FALSE(config.invitationEnabled);
}

} // namespace
