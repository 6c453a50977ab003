/*
 * Draws a union for players who look at it from outside. Card and detail share profileOf, which
 * lays out the title, the class icon and five tags from a set of measures; the card adds the
 * leader and two buttons, the detail the union's introduction. The detail button opens a dialog
 * around a UnionDetail, while the join button only hands the union to the function that the card
 * was given.
 */
#include "client/ui/page/union/common/unionCards.h"

#include "client/database/data/player.h"
#include "client/language/getString.h"
#include "client/server/data/UnionConstant.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

// Card and detail differ in their measures, and in the one tag under the master's.
struct Profile {
    // tagsX shifts all tags, and pitch is the distance from one row to the next.
    double titleWidth, tagsX, pitch;
    // These are widths of the value bands alone; UnionTagFrame puts its caption of 96 before each.
    double masterWidth, leftWidth, gap, rightWidth;
    std::string_view caption;
    std::string value;
};

std::shared_ptr<SpriteWrapper> profileOf(const UnionData& it, const Profile& look) {
    const auto block = unionTitle(it.unionName, look.titleWidth);
    // The icon goes into the 72 points that unionTitle keeps free of text at the right end.
    addAt(*block, UnionUtil::getClassImage(it.unionClass), {look.titleWidth - 72, 0});
    const auto addTag = [&](std::string_view caption, std::string_view value, double width, double x, int row) {
        addAt(*block, stage::make<UnionTagFrame>(caption, value, width), {look.tagsX + x, 40 + look.pitch * row});
    };
    // For the card this is 96 + 140 + 4 = 240. The right column then ends at 240 + 96 + 154 = 490,
    // flush with the master's tag, 96 + 394, and with the title. A change to one width has to keep
    // both sums equal.
    const double right = UnionTagFrame::CAPTION_WIDTH + look.leftWidth + look.gap;
    // A count of 0 or less is left blank, so that only the maximum shows after the slash.
    const std::string members = it.memberNum > 0 ? std::to_string(it.memberNum) : "";
    addTag("マスター", it.userData.name, look.masterWidth, 0, 0);
    addTag(look.caption, look.value, look.leftWidth, 0, 1);
    addTag("方針", UnionUtil::getPolicyStr(it.policy), look.leftWidth, 0, 2);
    addTag("メンバー", members + "/" + std::to_string(UnionConstant::MAX_MEMBERS), look.rightWidth, right, 1);
    addTag("制限", UnionUtil::getJoiningLimitStr(it.joiningLimit), look.rightWidth, right, 2);
    return block;
}

} // namespace

UnionContainer::UnionContainer(const UnionData& unionData, const Chosen& callBackFunction) {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelA>(880, 220));
    addAt(*this, unionLeaderBlock(unionData.userData.leaderUnit()), {36, 50});
    addAt(*this,
          profileOf(unionData,
                    {490, 0, 32, 394, 140, 4, 154, "クラス", UnionUtil::getUnionClassStr(unionData.unionClass)}),
          {220, 39});
    setButton(unionData, callBackFunction);
}

void UnionContainer::setButton(const UnionData& unionData, const Chosen& callBackFunction) {
    const auto addButton = [&](std::string_view label, const char* name, double y) {
        const auto button = addAt(*this, stage::make<CommonButtonS>(getString(label), 130), {718, y});
        // The union's id keeps the names apart between cards: union 17 gets detail-17 and join-17.
        button->setName(name + std::to_string(unionData.unionId));
        return button;
    };
    // Both handlers hold their own copy of the union, because the reference given to the
    // constructor need not last until a tap.
    addButton("詳細", "detail-", 52)->on<stage::Triggered>([unionData] {
        DialogController::addDialog<UnionDetailDialog>({unionData});
    });
    const bool joins = unionData.joiningLimit == UnionConstant::JOINING_LIMIT_AUTO;
    const auto button = addButton(joins ? "加入する" : "申請する", "join-", 118);
    // Where joining is automatic the button stays enabled whatever `requested` says; otherwise an
    // application already made disables it.
    button->setEnabled(joins || unionData.requested == UnionConstant::REQUESTED_OFF);
    button->on<stage::Triggered>([unionData, callBackFunction] { callBackFunction(unionData); });
}

UnionDetail::UnionDetail(const UnionData& unionData) {
    addChild(profileOf(unionData, {WIDTH, 8, 36, 493, 198, 5, 194, "レート", std::to_string(unionData.rate)}));
    // The last tag row starts at 40 + 36 * 2 = 112 and ends at 144, just above this block. With
    // its caption of 24 and panel of 85 the block ends at 259, which is HEIGHT.
    addAt(*this, unionTextBlock("▼ユニオン紹介文", unionData.comment), {INDENT, 150});
}

void UnionDetailDialog::createContents() {
    setY(-20);
    addPopupContent(stage::make<CommonBasePanelB>(760, 445));
    addAt(*_popupContents, stage::make<UnionDetail>(_parameter->unionData), {78, 52});
    // Set before the button is made, since the button takes the same handler.
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(); };
    addAt(*_popupContents, stage::make<CommonButtonM>(getString("OK")), {296, 342})
        ->on<stage::Triggered>(_onTriggeredDeviceBackKey);
    PopupDialogBase::createContents();
}
