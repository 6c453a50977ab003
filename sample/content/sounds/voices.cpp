/*
 * Gathers the lines to be voiced, each with the speaker who says it, under the path of its sound
 * without extension. Three sources fill one map: the fixed lines of said, nine calls for each
 * unit, and the scenes from the tutorial's text file and the scenario table. The units leave
 * existing entries alone, while the scenes overwrite them, so the order of the steps in voices
 * decides which line wins. A missing family or tutorial file ends the work with an exception.
 */
#include "sample/content/sounds/voices.h"

#include "client/database/data/scenarios.h"
#include "sample/world/Names.h"
#include "sample/world/Tables.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace sample::sound {

namespace {

const Speaker linde{&glockenspiel, 77, 0.1}, bronzo{&bassClarinet, 48, 0.12}, soldina{&mutedViolin, 62, 0.13},
    corie{&postHorn, 67, 0.085}, ferma{&cello, 52, 0.12}, horn{&bassoon, 57, 0.09};
// Indexed by the number of a figure in the scenes, so the order is fixed and 0 stands for nobody.
const Speaker* const figures[] = {nullptr, &linde, &bronzo, &soldina, &corie, &ferma, &horn};

// --- Units: a family keeps its voice while it grows ------------------------------------------------------------------

enum Manner { bold, gentle, beast, bell };

// Greeting, first skill twice, second skill twice, attack, critical hit, hurt, won.
const std::array<const char*, 9> calls[] = {
    {"{}だ！ よろしくな！", "いくぞ！", "くらえーっ！", "まだまだ！", "これでどうだ！", "はっ！", "そこだーっ！",
     "うわっ！", "やったな、みんな！"},
    {"{}です。どうぞよろしく。", "いきます！", "届いて……！", "お願い、鳴って！", "これなら、どうですか？", "えい！",
     "見えました！", "きゃっ……！", "ほっとしました。"},
    {"{}？ {}！", "くるるる……", "がおーん！", "ぐるる、るる？", "ぴいーっ！", "がう！", "がおがおーっ！", "きゅう……",
     "るんるる、るん！"},
    {"{}、{}。", "ごーん……", "かーん！", "りん、りん、りん。", "がらーん！", "こん！", "ごーん、かーん！", "かたん……",
     "りんりん、りーん！"},
};

// The manner picks the row of calls, so Manner must list its values in the order of those rows.
struct Family {
    Speaker speaker;
    Manner manner;
};
// Keyed by the root_unit_id that a unit shares with its family. Each such id needs an entry here,
// as addUnits looks it up with at, which throws otherwise.
const std::map<int, Family> families = {
    {1, {{&clarinet, 67, 0.09}, bold}},        {2, {{&flute, 76, 0.1}, gentle}},
    {3, {{&accordion, 60, 0.1}, bold}},        {4, {{&ocarina, 72, 0.09}, gentle}},
    {5, {{&bassClarinet, 53, 0.14}, gentle}},  {21, {{&horns, 58, 0.09}, bold}},
    {24, {{&fiddle, 67, 0.1}, gentle}},        {27, {{&flute, 69, 0.12}, gentle}},
    {30, {{&clarinet, 70, 0.1}, bold}},        {33, {{&cello, 57, 0.12}, gentle}},
    {44, {{&handBell, 84, 0.09}, beast}},      {70, {corie, bold}},
    {81, {{&organ, 50, 0.14}, gentle}},        {91, {{&marimba, 55, 0.12}, bell}},
    {93, {{&ocarina, 58, 0.13}, beast}},       {95, {{&bassoon, 43, 0.13}, beast}},
    {97, {{&toyTrumpet, 64, 0.1}, beast}},     {99, {{&glass, 76, 0.11}, beast}},
    {101, {{&lowBrass, 46, 0.15}, gentle}},    {103, {{&bassClarinet, 58, 0.09}, bold}},
    {105, {{&mutedViolin, 69, 0.12}, gentle}}, {107, {{&flute, 62, 0.16}, gentle}},
    {109, {{&fiddle, 72, 0.1}, gentle}},       {111, {{&mandolin, 60, 0.08}, bold}},
    {113, {{&lowBrass, 41, 0.14}, bell}},      {118, {{&crackedBell, 70, 0.13}, bell}},
    {121, {{&toyTrumpet, 74, 0.08}, beast}},   {123, {{&whistling, 79, 0.1}, beast}},
    {125, {{&ocarina, 77, 0.11}, beast}},      {129, {{&musicBox, 84, 0.1}, beast}},
    {130, {{&musicBox, 79, 0.1}, beast}},      {131, {{&marimba, 77, 0.09}, beast}},
    {132, {{&harp, 74, 0.1}, beast}},          {133, {{&glass, 81, 0.1}, beast}},
    {136, {{&marimba, 50, 0.15}, beast}},      {140, {{&handBell, 76, 0.11}, bell}},
    {141, {{&handBell, 81, 0.08}, bell}},      {142, {{&handBell, 71, 0.12}, bell}},
    {143, {{&glockenspiel, 84, 0.07}, bell}},  {145, {{&glockenspiel, 79, 0.09}, bell}},
};

void addUnits(std::map<std::string, Voice>& all) {
    for (const auto& [id, unit] : units()) {
        const Family& family = families.at(unit.root_unit_id);
        Speaker speaker = family.speaker;
        // Two octaves lower and slower: a family at 67 and 0.09 speaks at 43 and 0.117.
        if (isColossus(unit)) speaker = {speaker.instrument, speaker.pitch - 24, speaker.pace * 1.3};
        for (std::size_t call = 0; call < 9; ++call) {
            std::string line = calls[family.manner][call];
            // Some greetings hold {} twice, hence the loop. The search resumes at the start of the
            // inserted name, so a name must not contain {} itself.
            for (std::size_t at = 0; (at = line.find("{}")) != line.npos;) line.replace(at, 2, nameOf(unit));
            // Keeps what is already there: the entry from said, or that of an earlier unit with
            // the same file id. Calls count from 1 in the path, so the greeting ends in _1 and the
            // last call in _9.
            all.try_emplace(fmt::format("sound/voice/{}_{}", unit.mst_unit_file_id, call + 1), Voice{speaker, line});
        }
    }
}

// --- Story scenes ----------------------------------------------------------------------------------------------------

// The one who speaks stands on the stage, named by the first figure. Where nobody does, it is the guide, but for those
// who present themselves and the dragon.
const Speaker& speaker(int scene, int figure) {
    static const std::map<int, int> unseen = {{3, 27}, {4, 21}, {5, 24}, {30, 81}};
    // A figure must not exceed 6, the last entry of figures.
    if (figure > 0) return *sound::figures[figure];
    const auto found = unseen.find(scene);
    return found == unseen.end() ? linde : families.at(found->second).speaker;
}

void addScenes(std::map<std::string, Voice>& all) {
    std::ifstream tutorial(SOURCE_FOLDER "/assets/data/tutorialScenario.txt");
    if (!tutorial) throw std::runtime_error("the tutorial's scenes are missing");
    for (std::string row; std::getline(tutorial, row);) {
        // scene|order|figure|place|mirrored|expression|row 1|row 2|row 3|number of the voice
        std::vector<std::string> parts;
        std::istringstream rest(row);
        for (std::string part; std::getline(rest, part, '|');) parts.push_back(part);
        // The size is tested first, since a blank row has no parts to look at. getline gives no
        // part after a final |, so a row with an empty voice number has nine and is skipped too.
        if (parts.size() != 10 || row[0] == '#' || parts[9] == "0") continue;
        // The breaks between the rows matter: speak hears a break after a syllable as a short
        // pause. A number that comes twice keeps its later row.
        all["tutorial/voice/" + parts[9]] = {speaker(std::stoi(parts[0]), std::stoi(parts[2])),
                                             parts[6] + "\n" + parts[7] + "\n" + parts[8]};
    }
    for (const auto& row : masterRows<MScenarioModelData>()) {
        if (row.voice_id == 0) continue;
        // The first of the three that is not 0 speaks. If all are 0, figure is 0 as well, and
        // scene 0 is not in unseen, so the guide speaks.
        const int figure = row.first_chara_id    ? row.first_chara_id
                           : row.second_chara_id ? row.second_chara_id
                                                 : row.third_chara_id;
        all[fmt::format("sound/voice/scenario/{}", row.voice_id)] = {
            speaker(0, figure), row.fist_line_text + "\n" + row.second_line_text + "\n" + row.third_line_text};
    }
}

// --- Lines that stand nowhere else -----------------------------------------------------------------------------------

const std::map<std::string, Voice> said = {
    {"sound/voice/navi_voice_1", {linde, "いらっしゃいませ！"}},
    {"sound/voice/navi_voice_2", {linde, "ゆっくり見ていってくださいね。"}},
    {"sound/voice/navi_voice_3", {linde, "それ、きれいですよね。"}},
    {"sound/voice/navi_voice_4", {linde, "お釣りの計算、任せてください！"}},
    {"sound/voice/navi_voice_5", {linde, "……あれ、合わない。"}},
    {"sound/voice/navi_voice_6", {linde, "おすすめは、ぜんぶです！"}},
    {"sound/voice/navi_voice_7", {linde, "親方には内緒ですよ。"}},
    {"sound/voice/navi_voice_8", {linde, "またどうぞ！"}},
    {"sound/voice/unit_0070_0070_04_1", {corie, "はいっ、お手紙ですか？"}},
    {"sound/voice/unit_0070_0070_04_3", {corie, "足には自信があります！"}},
    {"sound/voice/unit_0070_0070_04_4", {corie, "お昼、まだなんです。"}},
    {"sound/voice/unit_0070_0070_04_5", {corie, "その人なら知ってます！"}},
    {"sound/voice/unit_0070_0070_04_9", {corie, "行ってきまーす！"}},
    {"sound/voice/unit_0120_0118_99_2", {{&lowBrass, 34, 0.17}, "ごおおおーーーん！"}},
    {"sound/narration/narration_1", {linde, "さあ、鐘を鳴らしに行きましょう！"}},
    {"sound/narration/narration_2", {ferma, "耳をすませて。……来ますよ。"}},
    {"sound/narration/narration_3", {bronzo, "腹ごしらえは、すんだか？"}},
    {"tutorial/voice/21", {linde, "やりましたね！"}},
    {"tutorial/voice/49", {linde, "みんなの音でしたね！"}},
};

} // namespace

std::map<std::string, Voice> voices() {
    std::map<std::string, Voice> all = said; // what is said there comes before what all units say
    addUnits(all);
    // Comes last because it replaces entries: a tutorial row with voice number 21 takes the place
    // of the one in said.
    addScenes(all);
    return all;
}

} // namespace sample::sound
