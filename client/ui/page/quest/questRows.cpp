/*
 * Builds the rows for quests and events and stacks them in a scrolling list. The shared base draws
 * the button pictures, the title on its plate and the mark; the derived constructors then add
 * number, cost and orbs for a quest, or time and campaign for an event. All values come ready in
 * ListedQuest and ListedEvent and are read once, so a row does not follow later changes. Finished
 * rows go to questRowList, which sets their places and delays.
 */
#include "client/ui/page/quest/questRows.h"

#include "client/database/model/quests.h"
#include "client/language/getString.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"

using stage::HAlign;

namespace {

constexpr double HEADING_X = 80, HEADING_Y = 6, HEADING_HEIGHT = 28; // beside the mark
constexpr double COLUMN_X = 388, COLUMN_WIDTH = 108;                 // at the right, for cost and reward

struct CampaignLook {
    int type;
    const char* text;
    int color;
};
// {0} takes the campaign's scale_str. The AP text has no such place, so the scale handed to it
// does not show.
constexpr CampaignLook CAMPAIGN_LOOKS[] = {
    {MQuestCampaignModel::TYPE_DROP, "ドロップ{0}倍", Color::GREEN},
    {MQuestCampaignModel::TYPE_AP, "AP半分", Color::RED},
    {MQuestCampaignModel::TYPE_GOLD, "ゴルド{0}倍", Color::GREEN},
    {MQuestCampaignModel::TYPE_EXP, "経験値{0}倍", Color::GREEN},
};

std::shared_ptr<TextFieldWrapper> outlined(const std::string& text, stage::Rect place, double size, HAlign align) {
    return coloredLine(text, place, size, align, Color::BROWN, TextFieldUtil::DECORATION_TYPE_OUTLINE_WHITE);
}

} // namespace

// The plate goes in before the title and the mark comes last, so that each lies over the one
// before. The title starts 20 points inside the plate and is 40 narrower: a plate of 376 leaves it
// 336, with 20 free on either side.
QuestRowBase::QuestRowBase(const std::string& title, double plateWidth, QuestMark mark,
                           std::string_view disabledPicture)
    : ButtonWrapper({.upState = commonTexture("questMenuPanel_usual"),
                     .downState = commonTexture("questMenuPanel_over"),
                     .disableState = commonTexture(disabledPicture)}) {
    addChild(stage::make<CommonTextSpaceLBasePanel>(plateWidth))->setPosition(8, 34);
    addChild(whiteLine(title, {28, 36, plateWidth - 40, 44}, TextFieldUtil::TEXT_SIZE_ML));
    // None gets no picture: it stands for a quest that is begun but not cleared, or for an event
    // without quests.
    if (mark == QuestMark::None) return;
    addChild(commonImage(mark == QuestMark::New ? "iconCdt_new" : "iconCdt_clear"))->setPosition(2, -3);
}

// The pressed picture also serves as the disabled one, so a row that gets disabled looks as it
// does under a finger.
QuestListDialogItem::QuestListDialogItem(const ListedQuest& listed)
    : QuestRowBase(listed.quest.row().name, 376, listed.mark, "questMenuPanel_over") {
    const AnyQuest& quest = listed.quest.row();
    setName("quest-" + std::to_string(listed.quest.id()));
    addChild(outlined("Quest " + std::to_string(quest.quest_no), {HEADING_X, HEADING_Y, 200, HEADING_HEIGHT},
                      TextFieldUtil::TEXT_SIZE_MS, HAlign::Left));
    const auto divider = addChild(commonImage("dividerHorizontal"));
    divider->setWidth(132);
    divider->setPosition(COLUMN_X - 12, 12);
    addChild(brownLine(getString("消費AP"), {COLUMN_X, 10, 64, 30}, TextFieldUtil::TEXT_SIZE_S));
    // The label takes 64 of the column's 108 points and leaves 44 for the number, which is set
    // against the right edge at 496.
    addChild(outlined(std::to_string(quest.stamina_cost), {COLUMN_X + 64, 10, COLUMN_WIDTH - 64, 30},
                      TextFieldUtil::TEXT_SIZE_M, HAlign::Right));
    if (listed.orbs > 0) addReward(listed.orbs);
}

// Called only for one orb or more. A single orb is shown by its picture alone; from two on a count
// such as "x3" follows, which ends at the same right edge as the cost above it.
void QuestListDialogItem::addReward(int orbs) {
    constexpr double TOP = 45, SIZE = 40;
    addChild(brownLine(getString("報酬"), {COLUMN_X, TOP, 38, SIZE}, TextFieldUtil::TEXT_SIZE_S));
    addChild(itemPicture(ItemType::ORB, 0, SIZE))->setPosition(COLUMN_X + 36, TOP);
    if (orbs == 1) return;
    addChild(outlined("x" + std::to_string(orbs), {COLUMN_X + 74, TOP, COLUMN_WIDTH - 74, SIZE},
                      TextFieldUtil::TEXT_SIZE_M, HAlign::Right));
}

EventQuestMenuItem::EventQuestMenuItem(const ListedEvent& listed)
    : QuestRowBase(listed.event.name, 495, listed.mark, "questMenuPanel_disable") {
    setName("event-" + std::to_string(listed.event.mst_event_quest_list_id));
    // remainingSeconds runs to the end of an open event but to the start of one that is not open;
    // the text in front tells the player which is meant.
    addChild(brownLine((listed.isOpen ? "" : getString("開催まで")) + remainingTimeText(listed.remainingSeconds),
                       {HEADING_X, HEADING_Y, 240, HEADING_HEIGHT}, TextFieldUtil::TEXT_SIZE_M));
    addChild(campaignLabel(listed.campaign, {312, HEADING_Y, 184, HEADING_HEIGHT}, TextFieldUtil::TEXT_SIZE_M,
                           HAlign::Right));
}

DisableEventQuestMenuItem::DisableEventQuestMenuItem(const ListedEvent& listed) : EventQuestMenuItem(listed) {
    // The button itself stays enabled. Its disabled look is put on by hand, by dimming the
    // finished row and laying the picture over its face.
    setAlpha(0.5);
    face()->addChild(stage::make<ImageWrapper>(_states.disableState));
}

std::shared_ptr<VerticalScrollView> questRowList(const std::vector<std::shared_ptr<QuestRowBase>>& rows) {
    constexpr double PITCH = 96, DELAY = 0.04;
    auto list = create<VerticalScrollView>(524, 384);
    for (const auto& row : rows) {
        // The number of rows already in the list is the index of the new one, so it must be read
        // before addContent. Rows stand at 4, 100 and 196 and start after 0, 0.04 and 0.08
        // seconds.
        const int index = list->numContents();
        row->setPosition(8, 4 + PITCH * index);
        list->addContent(row, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, DELAY * index);
    }
    return list;
}

// The divisions round down: 3599 seconds give 59 minutes, 3600 give 1 hour and 90000 give 1 day.
// Less than a minute shows as 0 minutes.
std::string remainingTimeText(int seconds) {
    constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    if (seconds < HOUR) return getString("あと{0}分", seconds / MINUTE);
    return seconds < DAY ? getString("あと{0}時間", seconds / HOUR) : getString("あと{0}日", seconds / DAY);
}

std::shared_ptr<TextFieldWrapper> campaignLabel(const std::optional<Campaign>& campaign, stage::Rect place, double size,
                                                HAlign align) {
    // A missing campaign is looked up as type 0. This relies on the table having no entry of that
    // type, since a match would read scale_str from an empty optional.
    const auto* const look = std::ranges::find(CAMPAIGN_LOOKS, campaign ? campaign->type : 0, &CampaignLook::type);
    const bool isKnown = look != std::end(CAMPAIGN_LOOKS);
    return coloredLine(isKnown ? getString(look->text, campaign->scale_str) : "", place, size, align,
                       isKnown ? look->color : Color::WHITE, TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK);
}
