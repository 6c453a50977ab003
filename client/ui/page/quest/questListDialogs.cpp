/*
 * Builds the two popups that list the quests of an area or of an event, and leads a tap on a row
 * to the next dialog. Each createContents lays down a panel, a banner and the rows from
 * listQuests, and addList connects the rows to choose. From there control passes the stamina check
 * and the request for more players, and ends in QuestSelectAccompanyDialog. A banner must be
 * enqueued in loadAssets, because createContents asks for its texture by the name kept there.
 */
#include "client/ui/page/quest/questListDialogs.h"

#include "client/database/model/friends.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/server/api/quest/questStart.h"
#include "client/ui/page/quest/accompanyDialogs.h"
#include "client/ui/page/quest/deckDialogs.h"
#include "client/ui/page/quest/questRows.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/TextUtil.h"

namespace {

constexpr int CANDIDATE_COUNT = 10;
constexpr double BANNER_SIZE = 384, GAP = 4;

// It holds values, not the list: the question whether to retry takes that down.
void gatherCandidates(const ChosenQuest& quest) {
    const Candidates friends = TUserFriendListModel::getFriendAccompanyList();
    // Friends take their places first and the server is asked for the rest: with 3 friends it is
    // asked for 7. The cast keeps the subtraction in signed numbers.
    send<GetAccompanyListAPI>(CANDIDATE_COUNT - static_cast<int>(friends.size()),
                              [quest, friends](const stage::Value& answer) {
                                  // Friends stay in front, and the players from the answer follow
                                  // in their order.
                                  Candidates candidates = friends;
                                  for (const auto& player : GetAccompanyListAPI::playersIn(answer))
                                      candidates.push_back(player);
                                  DialogController::addAfterChange<QuestSelectAccompanyDialog>({quest, candidates});
                              });
}

} // namespace

std::string bannerFileOf(const MEventQuestListModelData& event) {
    return "quest/eventlist_banner_" + TextUtil::fixDigit(event.mst_event_quest_list_id, 3) + ".png";
}

void QuestListDialogBase::addList(const std::vector<ListedQuest>& quests, stage::Point place) {
    std::vector<std::shared_ptr<QuestRowBase>> rows;
    for (const ListedQuest& listed : quests) {
        rows.push_back(stage::make<QuestListDialogItem>(listed));
        // The quest is copied into the handler, since the vector it comes from is a temporary of
        // createContents and is gone before the first tap.
        rows.back()->on<stage::Triggered>([this, quest = listed.quest] { choose(quest); });
    }
    addPopupContent(questRowList(rows))->setPosition(place.x, place.y);
}

void QuestListDialogBase::choose(const ChosenQuest& quest) {
    // Touch goes off before the check and the request, so that a second tap cannot start another
    // request while the answer is awaited.
    setTouchable(false);
    if (checkStamina(quest)) gatherCandidates(quest);
}

void QuestListDialog::loadAssets() {
    _bannerName = _assetManager->enqueue("quest/questlist_banner_" +
                                         TextUtil::fixDigit(_parameter->area.mst_quest_list_id, 3) + ".png");
    QuestListDialogBase::loadAssets();
}

void QuestListDialog::createContents() {
    constexpr stage::Point BANNER{44, 44};
    const MQuestListModelData& area = _parameter->area;
    addPopupContent(stage::make<CommonBasePanelA>(1000, 472));
    addPopupContent(stage::make<ImageWrapper>(_assetManager->getTexture(_bannerName)))->setPosition(BANNER.x, BANNER.y);
    addPopupContent(
        TextFieldUtil::createWithHTMLText(area.description,
                                          {.place = stage::Rect{BANNER.x + 16, BANNER.y + 252, BANNER_SIZE - 32, 124},
                                           .vAlign = stage::VAlign::Center,
                                           .size = TextFieldUtil::TEXT_SIZE_MS,
                                           .leading = 4,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BROWN},
                                          true));
    // The rows begin at 44 + 384 + 4 = 432. With the list's width of 524 they end at 956, inside
    // the panel of 1000.
    addList(listQuests(area), {BANNER.x + BANNER_SIZE + GAP, BANNER.y});
    setTitleBar(area.name);
    QuestListDialogBase::createContents();
}

void EventQuestDialog::loadAssets() {
    // When the opener hands over a texture, nothing is enqueued and _bannerName stays empty.
    // createContents makes the same test, so it does not look up the empty name.
    if (!_parameter->banner) _bannerName = _assetManager->enqueue(bannerFileOf(_parameter->event));
    QuestListDialogBase::loadAssets();
}

void EventQuestDialog::createContents() {
    constexpr stage::Point BANNER{18, 18};
    const MEventQuestListModelData& event = _parameter->event;
    const stage::TexturePtr banner = _parameter->banner ? _parameter->banner : _assetManager->getTexture(_bannerName);
    addPopupContent(stage::make<CommonBasePanelB>(946, 420));
    addPopupContent(stage::make<ImageWrapper>(banner))->setPosition(BANNER.x, BANNER.y);
    addList(listQuests(event), {BANNER.x + BANNER_SIZE + GAP, BANNER.y});
    setTitleBar(event.name);
    QuestListDialogBase::createContents();
}
