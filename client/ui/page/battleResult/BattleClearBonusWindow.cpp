/*
 * Shows the rewards of a clear as closed boxes that fade out while their contents fade in.
 * createContents() builds the board and notes each box with its item in _boxes;
 * startOpenAnimation() waits for that, fades the boxes and starts a timer, after which
 * showContents() puts the items in their places. The caller hears back as the items begin to
 * appear, not when they have finished.
 */
#include "client/ui/page/battleResult/BattleClearBonusWindow.h"

#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/items.h"
#include "client/ui/units/unitMarks.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"
#include "client/utils/SimpleTimer.h"
#include "stage/loop/Tween.h"

namespace {

// The contents start after 0.2 seconds, while the boxes still have 0.13 seconds of fading left, so
// the two overlap.
constexpr double FADE_SECONDS = 0.33, CONTENTS_DELAY = 200; // the latter in milliseconds

std::shared_ptr<stage::DisplayObject> createBonusContent(ClearResult::Item item, double x, double y) {
    if (item.type == ItemType::UNIT) {
        const auto soul = soulOf(item.id);
        // A soul is placed by its middle, hence the half size, and other pictures by their top
        // left corner. Both fill the same square.
        soul->setPosition(x + RESULT_ITEM_SIZE / 2, y + RESULT_ITEM_SIZE / 2);
        return soul;
    }
    auto picture = itemPicture(item.type, item.id, RESULT_ITEM_SIZE);
    picture->setPosition(x, y);
    return picture;
}

} // namespace

BattleClearBonusWindow::BattleClearBonusWindow(ClearResult result)
    : ResultWindowBase(RESULT_BOARD_WIDTH, RESULT_BOARD_HEIGHT, "sound/se/questSE_15.mp3"), _result(std::move(result)) {
}

void BattleClearBonusWindow::createContents() {
    _board->addChild(resultHeading(getString("クリアボーナス"), 36));
    // Three items take two pitches and one item's size. The count becomes a double before 1 is
    // taken off, since an unsigned 0 would wrap round to a huge number.
    const double rowWidth = RESULT_ITEM_PITCH * (static_cast<double>(_result.clearItems.size()) - 1) + RESULT_ITEM_SIZE;
    double left = (RESULT_BOARD_WIDTH - rowWidth) / 2;
    for (const ClearResult::Item item : _result.clearItems) {
        addBox(item, left, 108);
        left += RESULT_ITEM_PITCH;
    }

    _board->addChild(resultHeading(getString("カリスマボーナス"), 224));
    // Without a leader only the icon and the charisma mark are left out. The player's name still
    // appears.
    if (const auto leader = leaderOfPrimaryDeck()) {
        const auto icon = _board->addChild(stage::make<UnitIcon>(*leader));
        icon->setBottomLabelType("level");
        icon->setPosition(168, 296);
        _board->addChild(charismaMark(leader->charisma))->setPosition(308, 364);
    }
    _board->addChild(brownLine(UserStatusData::instance().name(), {308, 312, 288, 36}, TextFieldUtil::TEXT_SIZE_ML));
    // There is room for one box, so only the first charisma item is shown.
    if (!_result.charismaItems.empty()) addBox(_result.charismaItems.front(), 616, 316);
    ResultWindowBase::createContents();
}

// Image and item are kept together, so that the item can later take the place of its box.
void BattleClearBonusWindow::addBox(ClearResult::Item item, double x, double y) {
    _boxes.push_back({_board->addChild(commonImage("iconItm_treasureBox")), item});
    _boxes.back().image->setPosition(x, y);
}

void BattleClearBonusWindow::startOpenAnimation(Callback completeCallback) {
    // The boxes exist only once createContents() has run, so an early call has to wait for it.
    whenBuilt([this, opened = std::move(completeCallback)] {
        for (const Box& box : _boxes) stage::Tween::start(*box.image, FADE_SECONDS, "easeOut").alpha(0);
        // With nothing to open there is no sound, but the timer still runs and the callback still
        // comes.
        if (!_boxes.empty()) playWindowSound();
        SimpleTimer(
            [this, opened] {
                showContents();
                opened();
            },
            CONTENTS_DELAY, life());
    });
}

void BattleClearBonusWindow::showContents() {
    for (const Box& box : _boxes) {
        // The box stays on the board, faded to nothing, and still tells the position.
        const auto picture = _board->addChild(createBonusContent(box.item, box.image->x(), box.image->y()));
        // Starts out transparent, or the item would flash up before its fade.
        picture->setAlpha(0);
        stage::Tween::start(*picture, FADE_SECONDS, "easeIn").alpha(1);
    }
}
