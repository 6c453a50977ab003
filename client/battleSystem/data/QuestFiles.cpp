/*
 * Collects the ids and file names that a battle needs from the units that can still appear in it.
 * The constructor gathers these units once; each list then walks over them, and most of them turn
 * ids into names through QuestRows::fileName. The object keeps references to the quest and the
 * rows, so both must outlive it. Units that enter the quest after construction are not seen.
 */
#include "client/battleSystem/data/QuestFiles.h"

#include "client/battleSystem/data/QuestRows.h"
#include "client/battleSystem/data/columns.h"

#include <algorithm>

using Names = QuestFiles::Names;

namespace {

// T() is an empty text or zero, which is how unset ids and names unknown to the catalogue drop
// out. The ids 5, 0, 5, 7 give 5, 7. The search is linear and keeps the order of first meeting.
template <class T> void add(std::vector<T>& list, const T& item) {
    if (item != T() && std::ranges::find(list, item) == list.end()) list.push_back(item);
}

using Units = std::vector<std::shared_ptr<QuestUnitData>>;

// The units must not be null, which holds for _units. A skill that two units share is visited
// twice; add() drops the repetition.
template <class Visit> void eachSkill(const Units& units, Visit visit) {
    for (const auto& unit : units) {
        if (unit->activeSkillData1) visit(*unit->activeSkillData1);
        if (unit->activeSkillData2) visit(*unit->activeSkillData2);
    }
}

// Tested apart from the skills themselves, since a skill can have its row and lack the one with
// client data.
template <class Visit> void eachSkillClientData(const Units& units, Visit visit) {
    for (const auto& unit : units) {
        if (unit->activeSkillClientData1) visit(*unit->activeSkillClientData1);
        if (unit->activeSkillClientData2) visit(*unit->activeSkillClientData2);
    }
}

} // namespace

QuestFiles::QuestFiles(const QuestData& quest, int currentBattleIndex, const QuestRows& rows)
    : _quest(quest), _rows(rows) {
    const auto take = [&](const QuestParty& party) {
        for (const auto& unit : party.units())
            if (unit) _units.push_back(unit);
    };
    take(quest);
    if (quest.friendUnitData) _units.push_back(quest.friendUnitData);
    // Waves already beaten are left out: index 1 of three waves takes the second and the third. An
    // index past the end takes none, and so does a negative one, which the cast makes huge.
    for (auto wave = static_cast<std::size_t>(currentBattleIndex); wave < quest.battleDataList.size(); ++wave)
        take(*quest.battleDataList[wave]);
}

// These are file ids, not unit ids, so units that share a file give one entry.
Names QuestFiles::getUniqueMasterUnitIdList() const {
    Names names;
    for (const auto& unit : _units) add(names, unit->masterUnitData.mst_unit_file_id);
    return names;
}

// Read from the unit's own row, so an id is listed even when the skill has no row.
std::vector<int> QuestFiles::getUniqueSkillIdList() const {
    std::vector<int> ids;
    for (const auto& unit : _units) {
        add(ids, unit->masterUnitData.def_active_skill_1);
        add(ids, unit->masterUnitData.def_active_skill_2);
    }
    return ids;
}

Names QuestFiles::getUniqueBulletNameList() const {
    Names names;
    for (const auto& unit : _units) add(names, _rows.fileName(unit->masterUnitClientData.bullet_id));
    return names;
}

Names QuestFiles::getUniqueInvokeEffectNameList() const {
    Names names;
    eachSkill(_units, [&](const auto& skill) { add(names, _rows.fileName(skill.invoke_effect_id)); });
    return names;
}

Names QuestFiles::getUniqueSkillEffectNameList() const {
    // Stands first whatever the units are; a skill that names the same effect does not add it
    // again.
    Names names = {"skillEffect_64"}; // also heals between waves
    eachSkill(_units, [&](const auto& skill) { add(names, _rows.fileName(skill.skill_effect_id)); });
    return names;
}

Names QuestFiles::getUniqueSkillBGAnimationNameList() const {
    Names names;
    eachSkillClientData(_units, [&](const auto& skill) { add(names, _rows.fileName(skill.bg_animation_id)); });
    return names;
}

Names QuestFiles::getUniqueSkillSpecialAnimationNameList() const {
    Names names;
    eachSkillClientData(_units, [&](const auto& skill) { add(names, _rows.fileName(skill.special_animation_id)); });
    return names;
}

Names QuestFiles::getUniqueSoundEffectNameList() const {
    Names names;
    for (const auto& unit : _units) {
        add(names, _rows.fileName(unit->masterUnitClientData.normal_attack_sound_id));
        // Called with a list of one unit, so that its skill sounds follow its attack sound before
        // the next unit's turn.
        eachSkillClientData({unit}, [&](const auto& skill) {
            const stage::Value sounds = columnJson(skill.skill_sound_data);
            for (const char* moment : {"invoke", "explode", "bullet", "shower", "emit"})
                add(names, _rows.fileName(sounds[moment].toInt32()));
        });
    }
    // Only one of the two rows belongs to a quest, and a union attack has neither, so both are
    // tested for null.
    const bool hasBoss = (_quest.questMasterData && _quest.questMasterData->boss_unit_id > 0) ||
                         (_quest.eventQuestMasterData && _quest.eventQuestMasterData->boss_unit_id > 0);
    // The type is named because a literal would not be deduced as std::string.
    if (hasBoss) add<std::string>(names, "questSE_11");
    for (const int number : {1, 2, 3, 4, 5, 6, 9, 10, 12, 13, 14, 15, 16})
        add(names, "questSE_" + std::to_string(number));
    return names;
}

Names QuestFiles::getUniqueUnitVoiceNameList() const {
    Names names;
    // The file ids are already unique, so their names are too and need no search. Each gives
    // eight, from "_2" to "_9".
    for (const std::string& unit : getUniqueMasterUnitIdList())
        for (int voice = 2; voice <= 9; ++voice) names.push_back(unit + "_" + std::to_string(voice));
    return names;
}
