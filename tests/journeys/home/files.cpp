// A file is missing or damaged for good, or cannot be stored. Its page opens without it.
#include "stage/data/files.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "tests/support/Steps.h"

#include <optional>

using sample::Trouble;

namespace {

class LostFile : public Steps, public testing::WithParamInterface<std::optional<Trouble>> {
protected:
    void lose(const std::string& file) {
        stage::files::remove(folder.path + "/cache/contents/" + file);
        world.fail(file, GetParam());
    }
};

TEST_P(LostFile, ClosesNoPage) {
    goHome("kayoi");
    closeNews();
    if (!GetParam()) stage::files::pretendFreeSpace(0);
    for (const auto& [button, file] : {std::pair("footerCommon_icon_shop", "sound/voice/navi_voice_3.mp3"),
                                       std::pair("footerCommon_icon_gacha", "sound/bgm/bgm_26.mp3"),
                                       std::pair("footerCommon_icon_gacha", "gacha/gacha_banner_001.png"),
                                       std::pair("myPage_icon_event", "quest/eventlist_banner_001.png")}) {
        SCOPED_TRACE(file);
        lose(file);
        tap(button);
        const auto isOpen = [this] {
            return !PageController::isCurrent("MyPage") && hand.canTap("footerCommon_icon_home");
        };
        hand.until(isOpen, "the page");
        EXPECT_FALSE(DialogController::currentDialog());
        tap("footerCommon_icon_home");
        untilPage("MyPage");
    }

    const auto leader = TUserUnitModel::findone({{"user_unit_id", TUserDeckModel::primary()->position_1}});
    lose("unit/" + MUnitModel::findone({{"mst_unit_id", leader->mst_unit_id}})->mst_unit_file_id + ".skel");
    killAndStartAgain();
    goHome();
    closeNews();
    EXPECT_TRUE(PageController::isCurrent("MyPage") && !DialogController::currentDialog());
    openQuest(1, 11);
    march();
    goOnUntil([this] { return hand.canTap("command 0"); }, "a command");
    stage::files::pretendFreeSpace({});
    forgetErrors();
}
INSTANTIATE_TEST_SUITE_P(Way, LostFile,
                         testing::Values(Trouble{.status = 404}, Trouble{.status = 500},
                                         Trouble{.line = Trouble::Line::Garbled}, Trouble{.line = Trouble::Line::Cut},
                                         Trouble{.line = Trouble::Line::Dead}, std::nullopt));

} // namespace
