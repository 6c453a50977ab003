/*
 * Lays out the defense page, with the dispatched units above and the union's party below, and the
 * separate page for editing that party. The panels draw themselves from UnionDefenseDeckData, so
 * this code just places them and links the buttons to further pages. Once the defense page is
 * complete it asks the server for the party, and the answer makes the party panel draw itself
 * again.
 */
#include "client/ui/page/union/defense/defensePages.h"

#include "client/language/getString.h"
#include "client/server/api/union/defense.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/page/union/defense/defenseChoice.h"
#include "client/ui/page/union/defense/defensePanels.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

const OpensByName<UnionDefenseDeckPage> byName;

constexpr double LEFT = 12, DISPATCH_Y = 112, PARTY_Y = 348, BUTTONS_X = 772;
constexpr int BUTTON_WIDTH = 144;

} // namespace

void UnionDefenseDeckPage::createContents() {
    put(stage::make<UnionDefenseUnitPanel>(), {LEFT, DISPATCH_Y});
    put(stage::make<CommonButtonS>("派兵一覧", BUTTON_WIDTH), {BUTTONS_X, DISPATCH_Y + 88})->on<stage::Triggered>([] {
        PageController::addPage<UnionDefenseUnitListPage>();
    });
    _deckPanel = put(stage::make<UnionDefenseDeckPanel>(), {LEFT, PARTY_Y});
    const auto edit = put(stage::make<CommonButtonS>("編成", BUTTON_WIDTH), {BUTTONS_X, PARTY_Y + 72});
    // Read once, while the page is built: a change of status while it is open does not alter the
    // button.
    edit->setEnabled(UnionStatusData::instance().status() == UnionStatusData::STATUS_MASTER);
    edit->on<stage::Triggered>([] { PageController::addPage<UnionDefenseDeckEditPage>(); });
    setTitleBar(getString("ユニオン防衛パーティ"));
    PageBase::createContents();
}

void UnionDefenseDeckPage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    const bool isAsked = send<GetDefenseUnionDeckAPI>(whileAlive([this](const stage::Value&) {
        setTouchable(true);
        // The panel drew itself in its constructor, before this answer, so without the update it
        // would go on showing the earlier party.
        _deckPanel->update();
    }));
    setTouchable(!isAsked);
}

void UnionDefenseDeckEditPage::createContents() {
    // Centred by taking half the panel's width from the middle of the view: with the middle at
    // 480, the left edge is at 480 - 389 = 91.
    addChild(stage::make<UnionDefenseDeckEditPanel>())
        ->setPosition(ViewPort::instance().centerPoint().x - UnionDefenseDeckEditPanel::WIDTH / 2, 140);
    setTitleBar(getString("ユニオン防衛パーティ編成"));
    PageBase::createContents();
}
