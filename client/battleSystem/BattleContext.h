// The world of one battle, which every action and effect is handed. The battle page owns it; when it is disposed,
// everything of the battle ends. What may come late hangs on its life:
//
//     SimpleTimer([cutIn] { cutIn->removeFromParent(true); }, 1000, _context.life());
//
// The picture decides nothing. It takes the steps of rules/Battle.h and never draws from the battle's `random`.
#pragma once

#include "client/battleSystem/BattleManner.h"
#include "client/battleSystem/QuestKind.h"
#include "client/battleSystem/rules/Battle.h"
#include "client/battleSystem/unit/BattleUnit.h"

class BattleContext;
class BattlePageAssetManager;
class BattlePageContainer;
class BattlePageUIMenu;
class BattleScript;
class BattleSoundUtil;
class CameraManager;
class QuestManager;
class TargetMarkAnimation;
class TimeScaleManager;

// What only the page can do for its battle.
struct BattleHost {
    std::function<void()> filesLoaded;
    std::function<void(std::function<void()> closed)> openOrbShop; // over the battle, while no dialog is open
    std::function<void(bool isClear)> leave;                       // the server knows the end
};

struct BattleSetup {
    BattleStart start;
    std::uint64_t seed = 0;
    QuestKind kind; // with the rules
    BattleManner manner;
    std::function<std::shared_ptr<BattleScript>(BattleContext&)> makeScript; // none: the ordinary battle
    BattleHost host;
};

class BattleContext final : public stage::Disposable {
public:
    struct Drop {
        std::shared_ptr<SkeletalAnimation> animation;
        int type = 0; // DropItemType
    };

    explicit BattleContext(BattleSetup setup);
    ~BattleContext() override;
    void dispose() override;

    const QuestKind kind;
    const BattleManner manner;
    const BattleHost host;
    const double width;        // visible, when the page was made
    const stage::Point center; // of that

    SeededRandom random;
    const std::unique_ptr<BattleUnits> units;
    Battle battle;

    const std::shared_ptr<BattlePageAssetManager> assets;
    const std::shared_ptr<BattlePageContainer> container;
    std::shared_ptr<BattlePageUIMenu> menu; // from the end of the loading on
    const std::unique_ptr<BattleSoundUtil> sound;
    const std::unique_ptr<TimeScaleManager> time;
    const std::unique_ptr<CameraManager> camera;
    const std::shared_ptr<BattleScript> script;
    const std::shared_ptr<QuestManager> manager;

    std::vector<Drop> dropItemAnimations;                             // since the last collection
    std::vector<std::shared_ptr<TargetMarkAnimation>> targettingMark; // while the player chooses

    // --- Figures. What is missing is logged and shows nothing; it never stops a battle. ---
    // Never none, but without an armature when the pack has no such one. Without a name: the first of the pack.
    [[nodiscard]] std::shared_ptr<SkeletalAnimation> buildAnimation(std::string_view pack,
                                                                    std::string_view armature = {}) const;
    // The same from the pack that an id of the catalogue names.
    [[nodiscard]] std::shared_ptr<SkeletalAnimation> getEffectAnimationData(int fileId,
                                                                            std::string_view armature = {}) const;
    // A soul or an evolution item, by its DropItemType; none for gold and other kinds.
    [[nodiscard]] static std::shared_ptr<SkeletalAnimation> getDropItemAnimation(int dropItemType);
    static bool play(const SkeletalAnimation& animation, std::string_view motion); // false: nothing will tell its end
    [[nodiscard]] static bool isComplete(const SkeletalAnimation& animation);      // also when nothing could play
    static void logFault(const std::string& what);

    // --- Units ---
    // In its proportions and on no layer yet; that alone serves a boss that is only announced.
    [[nodiscard]] std::shared_ptr<BattleUnit> makeUnit(const QuestUnitData& record) const;
    BattleUnit& addUnit(const UnitState& state); // in front of the others, shown if it lives, not yet at its place
    [[nodiscard]] BattleUnit& pictureOf(const UnitState& state) const;
    [[nodiscard]] stage::Point muzzleOf(const UnitState& state) const; // where its shots start, on the effect layer

    void hideAndSetBackgroundColor(std::uint32_t color) const; // the container shows its backgrounds again
};
