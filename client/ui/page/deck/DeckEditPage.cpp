/*
 * Shows the decks in a pager and turns a tap on a slot into a choice of unit for it. The pager
 * makes one panel for a deck, and the panels are kept so that their slots can be armed one frame
 * after the page has been completed. Editing a slot hands the deck and its present unit to the
 * selection page. A reset goes through a confirmation, and its answer opens this page anew, so
 * that the panels are built from the changed decks.
 */
#include "client/ui/page/deck/DeckEditPage.h"

#include "client/language/getString.h"
#include "client/server/api/units/units.h"
#include "client/ui/page/deck/DeckUnitSelectPage.h"
#include "client/ui/page/deck/UserDeckPanel.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/DeckPager.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

const OpensByName<DeckEditPage> byName;

} // namespace

void DeckEditPage::createContents() {
    _pager = DeckPager::enter(*this,
                              [this](const TUserDeckModelData& deck, int index) {
                                  // armSlots() takes a panel's place in this list for the index of
                                  // its deck, so panels must be added in the order of the decks.
                                  // Only the party number shown to the player counts from 1.
                                  return _panels.emplace_back(stage::make<UserDeckPanel>(deck, index + 1));
                              },
                              {.dotsY = 108, .arrowsActOnPress = true, .opensOnFirstPrimary = true});
    _resetButton =
        put(stage::make<CommonButtonM>("リセット"), {780, 44}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    _resetButton->setVisible(!_panels.empty());
    onPress(*_resetButton, [this] { askReset(); });
    setInformationBar(getString("編成枠をタップしてパーティに加えるユニットを選んでください。"));
    setTitleBar(getString("編成"));
    PageBase::createContents();
}

void DeckEditPage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    DelayFrameUtil::call(
        1, [this] { armSlots(); }, life());
}

void DeckEditPage::armSlots() {
    for (int deck = 0; deck < std::ssize(_panels); ++deck) {
        int slot = 0;
        for (const auto& thumbnail : _panels[static_cast<std::size_t>(deck)]->getThumbnailInstanceArray()) {
            // The touches go through the pager, which also has to tell a tap from a slide. Deck
            // and slot are captured by value, since both counters move on.
            _pager->addTouch(
                thumbnail, [this, deck, slot] { editSlot(deck, slot); }, UnitIcon::UNIT_ICON_WIDTH,
                UnitIcon::UNIT_ICON_HEIHGT);
            ++slot;
        }
    }
}

// Primary first, so that this page opens on the same deck when the player comes back.
void DeckEditPage::editSlot(int deckIndex, int slot) {
    _pager->choose(deckIndex);
    const TUserDeckModelData& deck = _pager->decks()[static_cast<std::size_t>(deckIndex)];
    PageController::addPage<DeckUnitSelectPage>({deck, deckIndex, slot, UserDeckPanel::getUserUnitData(deck, slot)});
}

void DeckEditPage::askReset() {
    // While the decks slide, it is not settled which one the player means.
    if (_pager->slideMovingFlag()) return;
    const APIBase::Callback changed =
        whileAlive([](const stage::Value&) { PageController::openAlone<DeckEditPage>(); });
    // The deck is copied when the question is put, so the answer applies to the deck that was then
    // on the screen.
    const auto reset = [deck = *_pager->currentDeck(), changed] {
        // Only the leader is kept: {11, 12, 13, 0} is sent as {11, 0, 0, 0}.
        if (deck.position_1 != 0) send<ChangeDeckAPI>(deck.user_deck_id, std::array{deck.position_1, 0, 0, 0}, changed);
    };
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = getString("リーダー以外のユニットの設定がリセットされます。\n宜しいですか？"),
         .yesCallback = whileAlive([this, reset] {
             // Locked before the dialog closes, so that a second press cannot ask again while the
             // request is under way.
             _resetButton->setTouchable(false);
             DialogController::closeDialog(0, reset);
         })});
}

void DeckEditPage::touchTitleBarHandler() {
    PageController::openAlone("UnitMenuPage");
}
