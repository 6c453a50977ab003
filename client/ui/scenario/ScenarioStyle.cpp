/*
 * Supplies the values and functions that make a scene a story or a tutorial. The scene code calls
 * through the pointers of the style it was given and need not ask which kind it plays. The
 * tutorial computes its music names instead of looking them up, fills the user's name and a rank
 * into the lines, and sizes most of its figures by the unit table. ScenarioPacks uses the
 * addresses of the two constants as keys.
 */
#include "client/ui/scenario/ScenarioStyle.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/information.h"
#include "client/database/model/units.h"
#include "client/filesystem/ResourceType.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/ScenarioUnitHeadsHighData.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/utils/TextUtil.h"

#include <algorithm>
#include <array>

namespace {

constexpr double FIGURE_SCALE = 0.8;
constexpr std::array GUIDES = {1, 2};           // speak in the tutorial as they do in the story
constexpr std::array COMPANIONS = {21, 24, 27}; // units, shown as on the home page

// An id without an entry gives none, and ScenarioPlayer::loadAssets then queues nothing for it.
std::optional<std::string> storyBgmName(int bgmId) {
    const auto file = MFileClientDataModel::findone({{"mst_file_client_data_id", bgmId}});
    return file ? std::optional(file->file_name) : std::nullopt;
}

// Needs no table: 7 gives "bgm_7", which is loaded as sound/bgm/bgm_7.mp3.
std::optional<std::string> tutorialBgmName(int bgmId) {
    return "bgm_" + std::to_string(bgmId);
}

std::string asWritten(const std::string& line) {
    return line;
}

// The name is never markup, and never pushes the rest of the message out of its box.
std::string withNameAndRank(const std::string& line) {
    constexpr int LONGEST_NAME = 22;
    // Cut first and escaped last, so the limit applies to the name as the user wrote it and cannot
    // split an escaped character.
    const std::string name =
        TextUtil::xReplace(TextUtil::getLimitedLengthText(UserStatusData::instance().name(), LONGEST_NAME), "\n", " ");
    const std::string rank = std::to_string(ApplicationConfig::instance().unionCreateRequiredRank);
    return TextUtil::xReplace(TextUtil::xReplace(line, "{userName}", HTMLTextField::escape(name)), "{rank}", rank);
}

ScenarioFigure storyFigure(int id) {
    return {ResourceType::SCENARIO_UNIT, "character_" + TextUtil::fixDigit(id, 5), FIGURE_SCALE, FIGURE_SCALE,
            ScenarioUnitHeadsHighData::headsHighData(id)};
}

// Guides keep the story's figure unchanged. Companions get another pack, and any other id keeps
// the story's pack; both then take their measures from the unit table.
ScenarioFigure tutorialFigure(int id) {
    ScenarioFigure figure = storyFigure(id);
    if (std::ranges::count(GUIDES, id) > 0) return figure;
    if (std::ranges::count(COMPANIONS, id) > 0) {
        const std::string number = TextUtil::fixDigit(id, 4);
        figure.resourceType = ResourceType::MY_PAGE_UNIT;
        figure.pack = "unit_" + number + "_" + number + "_02";
    }
    figure.headsHighData.clear();
    if (const auto unit = MUnitClientDataModel::findone({{"mst_unit_id", id}})) {
        // The minus mirrors the figure: a scale_x of 0.5 becomes -0.5, the same size facing the
        // other way. Without a unit the story's scale of 0.8 stays, unmirrored.
        figure.scaleX = -unit->scale_x;
        figure.scaleY = unit->scale_y;
        figure.headsHighData = unit->heads_high_data;
    }
    return figure;
}

} // namespace

// A negative skipY lifts the icon above the top of the strip at 482: -48 puts it at 434, the
// tutorial's -30 at 452.
const ScenarioStyle ScenarioStyle::STORY = {.voiceFolder = "sound/voice/scenario/",
                                            .bgmName = storyBgmName,
                                            .fillIn = asWritten,
                                            .figure = storyFigure,
                                            .skipY = -48,
                                            .lineWidth = 700,
                                            .markerX = 590};

const ScenarioStyle ScenarioStyle::TUTORIAL = {.voiceFolder = "tutorial/voice/",
                                               .bgmName = tutorialBgmName,
                                               .fillIn = withNameAndRank,
                                               .figure = tutorialFigure,
                                               .skipY = -30,
                                               .lineWidth = 730,
                                               .markerX = 615};
