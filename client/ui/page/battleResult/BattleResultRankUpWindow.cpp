/*
 * Builds the board for a new rank: a bar showing how far the experience has come between two
 * ranks, and a message with the limits that have grown. Both read the player's present status from
 * UserStatusData, which must therefore hold the new rank before the contents are created. Just the
 * old limits come in through the constructor, to be compared with the present ones.
 */
#include "client/ui/page/battleResult/BattleResultRankUpWindow.h"

#include "client/database/model/information.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/amounts.h"

#include <algorithm>

using stage::HAlign;

BattleResultRankUpWindow::BattleResultRankUpWindow(ClearResult::RankUp before)
    : ResultWindowBase(704, 441, "sound/jingle/Jingle7.mp3"), _before(before) {}

void BattleResultRankUpWindow::createContents() {
    _board->addChild(commonImage("rankup_catch"))->setPosition(128, 40);
    addProgress();
    addMessage();
    ResultWindowBase::createContents();
}

void BattleResultRankUpWindow::addProgress() {
    constexpr double LEFT = 168, TOP = 144, WIDTH = 368, CAP = 24, PLATE_WIDTH = 72;
    const UserStatusData& player = UserStatusData::instance();
    const auto current = MRankModel::findone({{"rank", player.rank()}});
    const auto next = MRankModel::findone({{"rank", player.rank() + 1}});
    // If the row of either rank is not found, span is 0, and with it progress and ratio: the bar
    // stays empty and the rest reads 0. With ranks that begin at 1000 and 1500 and a player at
    // 1200, span is 500, progress 200 and ratio 0.4.
    const int span = current && next ? boundedRest(next->required_exp, current->required_exp) : 0;
    const int progress = span > 0 ? boundedRest(player.exp(), current->required_exp) : 0;
    const double ratio = span > 0 ? std::clamp(static_cast<double>(progress) / span, 0.0, 1.0) : 0;

    _board->addChild(stage::make<CommonPanel<Scale3Image, "unitLevelProgressBar_frame_3pts", 24, 88>>(WIDTH))
        ->setPosition(LEFT, TOP);
    const auto fill = _board->addChild(commonImage("unitLevelProgressBar"));
    fill->setPosition(LEFT + CAP, TOP + 8);
    // The frame's caps take 24 at each end, which leaves 320 for a full bar; a ratio of 0.4 fills
    // 128 of it.
    fill->setWidth((WIDTH - 2 * CAP) * ratio);
    const auto addRank = [this](int rank, double left) {
        _board->addChild(commonImage("rankup_space"))->setPosition(left, TOP - 4);
        _board->addChild(
            whiteLine(std::to_string(rank), {left + 4, TOP - 2, 64, 36}, TextFieldUtil::TEXT_SIZE_ML, HAlign::Center));
    };
    // The plates stand 4 outside the bar: the left one starts at 168 - 72 - 4 = 92, the right one
    // at 168 + 368 + 4 = 540.
    addRank(player.rank(), LEFT - PLATE_WIDTH - 4);
    addRank(player.rank() + 1, LEFT + WIDTH + 4);

    constexpr stage::Rect REMAINING{LEFT + CAP, 194, WIDTH - 2 * CAP, 36};
    _board->addChild(brownLine(getString("次のランクまで："), REMAINING, TextFieldUtil::TEXT_SIZE_M));
    _board->addChild(brownLine(std::to_string(span - progress), REMAINING, TextFieldUtil::TEXT_SIZE_M, HAlign::Right));
}

void BattleResultRankUpWindow::addMessage() {
    constexpr stage::Rect PANEL{128, 260, 448, 128};
    const UserStatusData& player = UserStatusData::instance();
    // A limit that has not grown leaves a blank line, not a missing one, so the message keeps its
    // four lines.
    const auto lineOf = [](const char* key, int rise) { return (rise > 0 ? getString(key, rise) : "") + "\n"; };
    const std::string message = getString("ランクが{0}になりました", player.rank()) + "\n" +
                                lineOf("AP上限{0}up", player.maxStamina() - _before.maxStamina) +
                                lineOf("フレンド上限{0}up", player.maxFriendCount() - _before.maxFriendCount) +
                                getString("APが全回復しました");
    _board->addChild(stage::make<CommonTextSpaceLScale9BasePanel>(PANEL.width, PANEL.height))
        ->setPosition(PANEL.x, PANEL.y);
    _board->addChild(TextFieldUtil::create(message, {.place = PANEL,
                                                     .hAlign = HAlign::Center,
                                                     .vAlign = stage::VAlign::Center,
                                                     .size = TextFieldUtil::TEXT_SIZE_M,
                                                     .leading = -2}));
}

void BattleResultRankUpWindow::creationCompleteHandler() {
    ResultWindowBase::creationCompleteHandler();
    // Nothing on this board waits to be revealed, so the sound comes as soon as it is built.
    playWindowSound();
}
