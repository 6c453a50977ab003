/*
 * Lists the files a battle needs and queues them batch by batch. The table BATCHES pairs a
 * function that gathers names with the kind of pack they belong to; loadBatch calls that function,
 * drops repeated names and hands the rest to the matching loader. LoadingAction walks the indices
 * from 0 to batchCount() - 1 and starts the next batch only after the callback of the last.
 */
#include "client/battleSystem/action/scene/batches.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/data/QuestFiles.h"
#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/database/model/information.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

using Names = QuestFiles::Names;

// What the gathering functions draw on. It holds references, so it must not outlive the loadBatch
// call that builds it.
struct Source {
    const BattleContext& context;
    const QuestData& quest;
    QuestFiles files;
};

Names paths(std::string_view folder, Names names, std::string_view ending) {
    // An empty name means there is no file; kept, it would turn into a path such as
    // "unit/_picture.atf". The others are wrapped: "Jingle5" becomes "sound/jingle/Jingle5.mp3".
    std::erase(names, "");
    for (std::string& name : names) name = fmt::format("{}{}{}", folder, name, ending);
    return names;
}

Names joined(Names first, const Names& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Names commonPacks(const Source& source) {
    Names names;
    for (const auto& row : MFileClientDataModel::find({{"category", "battleCommonParts"}}))
        names.push_back(row.file_name);
    // The flash is needed only if the quest lists units whose skills level up; the cut-in is
    // loaded for every battle.
    if (!source.quest.skillLevelUpUnitIds.empty()) names.emplace_back("flashAnimation");
    names.emplace_back("cutin");
    return names;
}

Names musicAndBackgrounds(const Source& source) {
    const QuestKind& kind = source.context.kind;
    // Both may name the same file; loadBatch drops the repetition.
    const Names music = {QuestRows::stored().fileName(kind.music), QuestRows::stored().fileName(kind.bossMusic)};
    return joined(paths("sound/bgm/", music, ".mp3"),
                  paths("bg/", source.context.container->backgroundNames(), ".atf"));
}

Names pictures(const Source& source) {
    Names names;
    for (const auto& unit : source.files.getAllUnitData())
        if (unit->masterUnitClientData.has_picture == 1) names.push_back(unit->masterUnitData.mst_unit_file_id);
    return paths("unit/", names, "_picture.atf");
}

Names statePacks(const Source&) {
    // Here the folder is a prefix and the ending is empty, as these are names of packs: "poison"
    // becomes "additional_effect_poison".
    return paths(
        "additional_effect_",
        {"poison", "silence", "stun", "petrified", "invincible", "attack_down", "defense_down", "speed_down", "esuna"},
        "");
}

Names skillIcons(const Source& source) {
    Names names;
    // The number is padded to four digits: id 12 gives "iconSkill_force_0012.png".
    for (const int id : source.files.getUniqueSkillIdList())
        names.push_back(fmt::format("skillIcon/iconSkill_force_{:04}.png", id));
    return names;
}

Names soundEffects(const Source& source) {
    // furtherSounds must hold complete paths, since they do not pass through paths().
    return joined(source.context.manner.furtherSounds,
                  paths("sound/se/", source.files.getUniqueSoundEffectNameList(), ".mp3"));
}

Names jingles(const Source&) {
    return paths("sound/jingle/", {"Jingle5", "Jingle6"}, ".mp3");
}

Names voices(const Source& source) {
    return paths("sound/voice/", source.files.getUniqueUnitVoiceNameList(), ".mp3");
}

Names narration(const Source& source) {
    return paths("sound/narration/", {source.quest.narrationFileName}, ".mp3");
}

// Turns a method of QuestFiles into a plain function, which is what a Batch can point to. The
// method is a template argument, so nothing has to be captured.
template <Names (QuestFiles::*List)() const> Names listed(const Source& source) {
    return (source.files.*List)();
}

struct Batch {
    Names (*names)(const Source&);
    std::string_view packs = {}; // their ResourceType; empty: the names are paths of plain files
};

// The order here is the order of loading. A new row needs no other change, as batchCount() takes
// the table's size; a row for packs must name their type, or its names are queued as plain files.
constexpr Batch BATCHES[] = {
    {commonPacks, ResourceType::BATTLE_EMBED},
    {musicAndBackgrounds},
    {listed<&QuestFiles::getUniqueMasterUnitIdList>, ResourceType::BATTLE_UNIT},
    {pictures},
    {statePacks, ResourceType::ADDITIONAL_EFFECT},
    {skillIcons},
    {listed<&QuestFiles::getUniqueBulletNameList>, ResourceType::BULLET_EFFECT},
    {listed<&QuestFiles::getUniqueInvokeEffectNameList>, ResourceType::INVOKE_EFFECT},
    {listed<&QuestFiles::getUniqueSkillEffectNameList>, ResourceType::SKILL_EFFECT},
    {listed<&QuestFiles::getUniqueSkillBGAnimationNameList>, ResourceType::SKILL_BG_ANIMATION},
    {listed<&QuestFiles::getUniqueSkillSpecialAnimationNameList>, ResourceType::SKILL_SPECIAL_ANIMATION},
    {soundEffects},
    {jingles},
    {voices},
    {narration},
};

} // namespace

std::size_t batchCount() {
    return std::size(BATCHES);
}

void loadBatch(BattleContext& context, std::size_t index, std::function<void()> loaded) {
    // The index is not checked: it must be below batchCount().
    const Batch& batch = BATCHES[index];
    const QuestData& quest = *context.battle.quest;
    const Names names = batch.names({context, quest, QuestFiles(quest, context.battle.wave, QuestRows::stored())});
    BattlePageAssetManager& assets = *context.assets;
    for (auto name = names.begin(); name != names.end(); ++name) {
        // Searches only the names before this one, so the first of equals is queued and later ones
        // are skipped: of a, b, a the third goes.
        if (std::find(names.begin(), name, *name) != name) continue;
        if (batch.packs.empty()) {
            assets.enqueue(*name);
        } else {
            assets.skelAssetManager().enqueue(batch.packs, *name);
        }
    }

    // The loaders report a share of the work, and only a share of 1 or more counts as the end.
    // whileAlive drops the report if the battle has gone by then.
    const auto progress = context.whileAlive([loaded = std::move(loaded)](double share) {
        if (share >= 1) loaded();
    });
    // The queue is started even if nothing was put in, because the callback that moves the loading
    // on comes from it.
    if (!batch.packs.empty()) {
        assets.skelAssetManager().loadQueue(progress);
    } else {
        assets.loadQueue(progress);
    }
}
