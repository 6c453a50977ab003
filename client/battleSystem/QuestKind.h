// All that depends on whether a quest, an event quest or a union attack is fought. The battle page has the table of the
// three; nothing in the battle asks for the type itself.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>

class UIContainerBase;
struct Background;
struct BattleRules;
struct ClearResult;
namespace stage {
class Value;
}

struct QuestKind {
    using Answered = std::function<void(const stage::Value& answer)>;
    using Cleared = std::function<void(const ClearResult& result)>;

    const BattleRules* rules = nullptr;
    std::optional<int> enemySkillRate; // percent; none: the battle takes that of the quest's row
    std::shared_ptr<const Background> background;
    int questId = 0, storyType = 0; // the story after a clear is stored under these
    int music = 0, bossMusic = 0;   // of the catalogue
    int boss = 0;                   // its master id

    bool scrollsAtOpening = true;
    std::string_view emptyCounter = "0";
    std::string_view pauseText = "ポーズ中ダイアログ文言",
                     retireText = "リタイア時警告文言"; // keys of the language table
    std::string_view clearAnimation = "clearAnimation";

    std::function<void(Cleared)> clear;
    std::function<void(int battleNumber, Answered)> giveUp;
    std::function<void(int retryCount, Answered)> retry; // the count with this one
    std::function<std::shared_ptr<UIContainerBase>(const ClearResult&, std::function<void()> closed)> resultView;
    std::string_view pageAfterClear, pageAfterGiveUp;
};
