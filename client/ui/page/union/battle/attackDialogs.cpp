/*
 * Leads from a chosen union to the battle. openUnionAttack() picks the first dialog, the accompany
 * dialog hands the chosen helper on to the deck dialog, and that one's start() sends the request
 * and opens the battle from the answer. A UnionAttack is copied along the way, so the later steps
 * need not ask the board again. A missing leader is caught twice, once when there is no deck at
 * all and once when the chosen deck's first unit is not found.
 */
#include "client/ui/page/union/battle/attackDialogs.h"

#include "client/base/ApplicationConfig.h"
#include "client/battleSystem/data/QuestData.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/union/unionBattle.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/quest/questControls.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/lines.h"
#include "client/utils/TextUtil.h"

using stage::HAlign;
using stage::Value;

namespace {

constexpr const char* DIFFICULTIES[] = {"ノーマル", "ハード", "エキスパート"}; // from BATTLE_DIFFICULTY_NORMAL on
constexpr double PANELS_Y = 464, SUPPORT_X = 16, DIFFICULTY_X = 396;

// Only 3 and 2 have a choice of their own; every other index, 0 included, gets the first
// background.
int backgroundRow(int bgIndex) {
    const ApplicationConfig& config = ApplicationConfig::instance();
    return bgIndex == 3 ? config.unionBattleBgId_3 : bgIndex == 2 ? config.unionBattleBgId_2 : config.unionBattleBgId_1;
}

// Fills in what the player chose before the request on top of the quest read from the answer.
// Without a helper, both friend fields stay as questIn() left them.
std::shared_ptr<QuestData> setUpAttack(const UnionAttack& attack, int difficulty,
                                       const std::optional<TUserFriendListModelData>& helper, const Value& answer) {
    auto quest = StartUnionAttackAPI::questIn(answer, backgroundRow(attack.bgIndex));
    quest->unionBattleBgId = attack.bgIndex;
    quest->battleDifficulty = difficulty;
    if (helper) {
        quest->friendUnitData = QuestUnitData::createAccompanyUnit(*helper, false, QuestRows::stored());
        // The quest gets its own copy, as the helper passed in belongs to the caller.
        quest->friendApplyData = std::make_shared<TUserFriendListModelData>(*helper);
    }
    return quest;
}

// The panel is 2 * (42 + 128) + 12 = 352 wide, with its numbers at x 42 and 182. The second ends
// at 310, which leaves the same 42 on the right. Placed at SUPPORT_X, the panel ends at 368, short
// of the difficulty panel at 396.
std::shared_ptr<SpriteWrapper> supportPanel(const UnionAttack& attack) {
    constexpr double LEFT = 42, WIDTH = 128, GAP = 12;
    const auto panel = stage::make<SpriteWrapper>();
    panel->addChild(stage::make<CommonButtonSBasePanel>(2 * (LEFT + WIDTH) + GAP));
    const auto addNumber = [&](const char* caption, const std::string& number, double x) {
        panel->addChild(whiteLine(getString(caption), {x, 8, WIDTH, 22}, TextFieldUtil::TEXT_SIZE_S, HAlign::Center));
        addAt(*panel, stage::make<CommonTextSpaceBasePanel>(WIDTH), {x, 30});
        panel->addChild(whiteLine(number, {x, 30, WIDTH, 32}, TextFieldUtil::TEXT_SIZE_MS, HAlign::Center));
    };
    addNumber("エール", "+" + TacticalSituationUtil::percentText(attack.bonuses.yellCorrection) + "%", LEFT);
    addNumber("コンボ", std::to_string(attack.bonuses.comboNum), LEFT + WIDTH + GAP);
    return panel;
}

void tellOfMissingLeader() {
    DialogController::addDialog<CommonAlertDialog>({.body = getString("ユニオンバトルリーダー不在文言")});
}

} // namespace

void openUnionAttack(const Candidates& lent, const UnionAttack& attack) {
    // The retry question may still be closing.
    DialogController::afterChange([candidates = attributeSort(lent), attack] {
        if (!TUserDeckModel::findone()) {
            tellOfMissingLeader();
        } else if (candidates.empty()) {
            // With nobody to take along, the choice of a helper is skipped and the deck dialog
            // gets none.
            DialogController::addDialog<UnionSelectAttackDeckDialog>({std::nullopt, attack});
        } else {
            DialogController::addDialog<UnionBattleAccompanyDialog>({candidates, attack});
        }
    });
}

// Having exactly the required points is enough. Callers need not open a warning of their own, and
// should stop when this returns false.
bool checkUnionCP(int required) {
    const int owned = UserStatusData::instance().unionCP();
    if (owned < required) DialogController::addDialog<UnionCPWarningDialog>({required, owned});
    return owned >= required;
}

void UnionBattleAccompanyDialog::choose(const TUserFriendListModelData& candidate) {
    DialogController::addDialog<UnionSelectAttackDeckDialog>({candidate, _attack});
}

void UnionSelectAttackDeckDialog::addPanels() {
    put(supportPanel(_attack), {SUPPORT_X, PANELS_Y});
    const auto panel = put(stage::make<DifficultySelectPanel>(), {DIFFICULTY_X, PANELS_Y});
    // The first label belongs to the initial _difficulty of 1; the two must change together.
    panel->setDifficultyType(getString(DIFFICULTIES[0]));
    // The handler holds a raw pointer to the panel, since a shared one stored in the panel's own
    // listener would keep it alive for good.
    panel->on<stage::Triggered>([this, it = panel.get()] {
        // Steps round the three difficulties: 1 becomes 2, 2 becomes 3, and 3 % 3 + 1 is 1 again.
        // The labels are counted from 0, hence the - 1 below.
        _difficulty = _difficulty % QuestData::BATTLE_DIFFICULTY_EXPERT + 1;
        it->setDifficultyType(getString(DIFFICULTIES[_difficulty - 1]));
    });
}

void UnionSelectAttackDeckDialog::start(const TUserDeckModelData& deck) {
    // The unit in the first position leads the party. It is looked up before the deck is made
    // primary or anything is sent.
    if (!TUserUnitModel::findone({{"user_unit_id", deck.position_1}})) return tellOfMissingLeader();
    makePrimary();
    // Everything the answer needs is copied, and this is not captured, so the handler does not
    // depend on the dialog still being there.
    const auto started = [attack = _attack, difficulty = _difficulty, helper = _accompanyData,
                          deckId = deck.user_deck_id](const Value& answer) {
        TUserDeckModel::setPrimaryFlagById(deckId); // a retry may have come with fresh data
        openBattle(setUpAttack(attack, difficulty, helper, answer), TacticalSituationUtil::getUnionBattleEndTime());
    };
    // Without a helper, the three ids sent are those of a default-made model.
    const TUserFriendListModelData lent = _accompanyData.value_or(TUserFriendListModelData());
    send<StartUnionAttackAPI>(started, _difficulty, _attack.unionId, deck.user_deck_id, lent.user_id, lent.user_unit_id,
                              lent.user_position_id);
}

// The text takes the required points first and the owned ones second, both brought to three
// digits.
UnionCPWarningDialog::UnionCPWarningDialog(const std::shared_ptr<const Parameter>& parameter)
    : CommonPopupDialog({.body = getString("CP不足文言", TextUtil::fixDigit(parameter->required, 3, "  "),
                                           TextUtil::fixDigit(parameter->owned, 3, "  ")),
                         .title = getString("CP制限"),
                         .buttonLabels = {getString("OK")},
                         .callback = [](int) { DialogController::closeDialog(-1); },
                         .backKeyButton = 0}) {}
