/*
 * Takes the player from the deck on show into a battle. The start button locks the dialog and
 * calls start, which for a quest checks the stamina, makes the deck primary and sends the request.
 * The answer is turned into a quest, the helper's unit is added, and openBattle stores it before
 * it asks for the battle page.
 */
#include "client/ui/page/quest/deckDialogs.h"

#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/quest/questStart.h"
#include "client/server/data/UnionConstant.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/battle/BattlePage.h"
#include "client/ui/page/quest/DeckListItem.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/units/DeckPager.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

std::shared_ptr<QuestData> setUpQuest(const ChosenQuest& chosen, const TUserFriendListModelData& helper,
                                      const stage::Value& answer) {
    auto quest = StartQuestAPI::questIn(answer, chosen);
    quest->friendUnitData = QuestUnitData::createAccompanyUnit(helper, isFriend(helper), QuestRows::stored());
    // Set just for a helper who is not a friend; for a friend the field stays as questIn left it.
    if (!isFriend(helper)) quest->friendApplyData = std::make_shared<TUserFriendListModelData>(helper);
    return quest;
}

} // namespace

bool checkStamina(const ChosenQuest& quest) {
    const int cost = quest.row().stamina_cost;
    // Stamina equal to the cost is enough: 10 pays for a quest of 10.
    if (UserStatusData::instance().stamina() >= cost) return true;
    DialogController::addDialog<CommonShortageAlertDialog>(
        {.type = CommonShortageAlertDialog::TYPE_STAMINA_SHORTAGE, .required = cost}, {.stackFlag = false});
    return false;
}

void openBattle(const std::shared_ptr<QuestData>& quest, const std::string& limitTime) {
    // Checked before anything is stored, so a quest that cannot be fought is not left behind for a
    // resumption.
    if (!quest->canStart()) {
        RequestScreen::showError(getString("エラーが発生しました。アプリを再起動して下さい。"), {});
        return;
    }
    TUserQuestResumeDataModel::save(writeQuest(*quest), 0, 0, 0, limitTime);
    // The handler shares ownership of the quest, which keeps it alive until the page change has
    // run and the battle page can take it.
    PageController::afterChange([quest] { PageController::openAlone<BattlePage>({.start = {quest}}); });
}

SelectDeckDialogBase::SelectDeckDialogBase(std::optional<TUserFriendListModelData> accompanyData, bool isUnionBattle)
    : _accompanyData(std::move(accompanyData)), _isUnionBattle(isUnionBattle) {}

void SelectDeckDialogBase::createContents() {
    const auto makePage = [this](const TUserDeckModelData& deck, int index) {
        // An empty optional becomes a null pointer. Otherwise the pointer is to the dialog's own
        // constant member, so it stays valid while the dialog lives.
        auto page = stage::make<DeckListItem>(deck, _accompanyData ? &*_accompanyData : nullptr, _isUnionBattle);
        page->setDeckCaptionLabel("PARTY " + std::to_string(index + 1));
        return page;
    };
    _pager = DeckPager::enter(*this, makePage, {.dotsY = _isUnionBattle ? 450.0 : 500.0});
    addPanels();
    // Without a deck there is no button, because its handler dereferences the current deck
    // unchecked. The pager must therefore be made first.
    if (_pager->currentDeck()) addStartButton();
    setTitleBar(getString("パーティ確認"));
    setInformationBar(_isUnionBattle ? getString("ユニオンバトル用進軍文言", UnionConstant::CP_USE_BATTLE)
                                     : getString("進軍するパーティを選択して進軍するボタンを選択してください。"));
    PopupDialogBase::createContents();
}

void SelectDeckDialogBase::addStartButton() {
    const auto button = put(stage::make<CommonButtonM>(getString("進軍する")), {764, 468},
                            UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    const auto march = [this] {
        // Comes before start, so a second touch cannot send a second request.
        setTouchable(false);
        start(*_pager->currentDeck());
    };
    if (_isUnionBattle) {
        button->on<stage::Triggered>(march);
        return;
    }
    onPress(*button, march);
}

void SelectDeckDialogBase::makePrimary() {
    _pager->choose(_pager->currentPage());
}

void QuestSelectDeckDialog::start(const TUserDeckModelData& deck) {
    // The order matters: when stamina is short, neither the primary deck changes nor a request
    // goes out.
    if (!checkStamina(_quest)) return;
    makePrimary();
    // The helper is dereferenced without a check, which holds because this dialog's constructor
    // always passes one on. The deck's id is copied too, as the deck itself may be replaced before
    // the answer comes.
    send<StartQuestAPI>(_quest, _accompanyData->user_id, deck.user_deck_id,
                        [quest = _quest, helper = *_accompanyData, id = deck.user_deck_id](const stage::Value& answer) {
                            TUserDeckModel::setPrimaryFlagById(id); // a retry may have come with fresh data
                            openBattle(setUpQuest(quest, helper, answer));
                        });
}
