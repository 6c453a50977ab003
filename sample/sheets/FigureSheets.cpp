/*
 * Draws sheets of the figures and writes a table of their sizes. `figureSheets` makes one
 * `FigureSheets`, whose methods share the content folder and the studio that takes the results.
 * They look up or walk through `figures::units()` and `figures::speakers()`, read the pack of
 * each, and place it through `figure` at a given motion and time. The numbers around those calls
 * are the layout: x is the middle of a cell, y a little above its bottom.
 */
#include "sample/sheets/FigureSheets.h"

#include "sample/content/figures/Portrait.h"
#include "sample/content/figures/Story.h"
#include "sample/sheets/Studio.h"
#include "stage/base/Retired.h"
#include "stage/display/Image.h"

#include <fmt/format.h>

#include <filesystem>
#include <fstream>

namespace sample {

namespace {

using namespace stage;
namespace fs = std::filesystem;

class FigureSheets final {
public:
    FigureSheets(std::string content, const std::string& out) : _content(std::move(content)), _studio(out) {}

    void motions(const figures::Unit& unit);
    void cast();
    void battle(const std::string& name, const std::string& background, const std::vector<int>& left,
                const std::vector<int>& right);
    void speakers();
    void sizes(); // what the master data says of each unit

private:
    static std::shared_ptr<Armature> figure(Container& parent, const SkeletalPack& pack, const std::string& motion,
                                            double seconds, double x, double y, double scale) {
        return pose(parent, pack, "", motion, seconds, x, y, scale);
    }

    [[nodiscard]] SkeletalPack pack(const figures::Unit& unit) const {
        return SkeletalPack(readFile(_content + "/unit/" + figures::fileId(unit) + ".skel"));
    }
    // Throws for an unknown id, which ends the run at a wrong number in the battle lists. The
    // reference points into the list, so `figures::units()` must hand out one that outlives this
    // call.
    [[nodiscard]] static const figures::Unit& unit(int id) {
        for (const figures::Unit& it : figures::units())
            if (it.id == id) return it;
        throw std::runtime_error("no such unit");
    }

    std::string _content;
    Studio _studio;
};

// One row for each motion, ten moments from its start to 0.999 of its length: 0 to 1.998 for 2
// seconds. A colossus is drawn at a smaller scale to suit the same cells.
void FigureSheets::motions(const figures::Unit& unit) {
    constexpr int columns = 10;
    const bool colossus = unit.isColossus;
    const double scale = colossus ? 0.3 : 0.55, width = 130, height = 140;
    const SkeletalPack pack = this->pack(unit);
    _studio.show(figures::fileId(unit), static_cast<int>(width * columns),
                 static_cast<int>(height * static_cast<double>(unit.motions.size())), [&](Container& root) {
                     for (std::size_t row = 0; row < unit.motions.size(); ++row)
                         for (int column = 0; column < columns; ++column)
                             figure(root, pack, unit.motions[row].name,
                                    unit.motions[row].seconds * 0.999 * column / (columns - 1), width * (column + 0.5),
                                    height * static_cast<double>(row + 1) - 16, scale);
                 });
}

void FigureSheets::cast() {
    constexpr int columns = 13;
    constexpr double width = 150, height = 200;
    // Six rows of 13 hold 78 units; any beyond that would fall below the sheet. Place 14 is the
    // second cell of the second row, at x 225 and y 390.
    _studio.show("all-units", static_cast<int>(width * columns), static_cast<int>(height * 6), [&](Container& root) {
        int place = 0;
        for (const figures::Unit& unit : figures::units()) {
            figure(root, pack(unit), "wait", 0, width * (place % columns + 0.5), height * (place / columns + 1) - 10,
                   unit.isColossus ? 0.36 : 0.72);
            ++place;
        }
    });
}

void FigureSheets::battle(const std::string& name, const std::string& background, const std::vector<int>& left,
                          const std::vector<int>& right) {
    _studio.show(name, 1136, 640, [&](Container& root) {
        for (int layer = 1; layer <= 4; ++layer) {
            const std::string file = fmt::format("{}/bg/{}_{}.atf", _content, background, layer);
            if (!fs::exists(file)) continue;
            const auto strip = root.addChild(make<Image>(Texture::fromPicture(readFile(file))));
            strip->setPosition(1136 - strip->width(), 640 - strip->height());
        }
        // Distances from the middle of the stage, used for both sides: the first place gives x 440
        // on the left and 696 on the right. The nearer row comes last and covers the other. A
        // short list leaves places empty, and a fifth id is ignored.
        const Point places[] = {{128, 400}, {320, 400}, {224, 512}, {416, 512}};
        const char* const doing[] = {"wait", "skill_0_1", "atk_normal_0_1", "wait"};
        for (std::size_t i = 0; i < 4; ++i) {
            if (i < left.size()) figure(root, pack(unit(left[i])), doing[i], 0.3, 568 - places[i].x, places[i].y, -1);
            if (i < right.size()) figure(root, pack(unit(right[i])), "wait", 0.3, 568 + places[i].x, places[i].y, 1);
        }
    });
}

void FigureSheets::speakers() {
    for (const figures::Speaker& speaker : figures::speakers()) {
        const std::string name = fmt::format("character_{:05}", speaker.id);
        const SkeletalPack pack(readFile(_content + "/scenario/" + name + ".skel"));
        const figures::Puppet puppet = speaker.build();
        const std::size_t rows = speaker.motions.size();
        _studio.show(name, 1900, 350 * static_cast<int>(rows), [&](Container& root) {
            for (std::size_t row = 0; row < rows; ++row)
                for (int column = 0; column < 8; ++column) {
                    const figures::Script& script = speaker.motions[row];
                    // Eight moments, shifted by 0.05: a motion of 2 seconds is shown from 0.05 to
                    // 1.8.
                    const auto armature = figure(root, pack, script.name, script.seconds * column / 8 + 0.05,
                                                 240 * column + 110, 350 * static_cast<double>(row + 1) - 8, 0.46);
                    // Set anew on each armature, since every cell has its own. The bone is used
                    // unchecked, so the pack must have one for each joint of the puppet.
                    for (const figures::Joint& joint : puppet.joints) // as the client does
                        armature->bone(joint.name)->setOffsetScale(joint.shown.x, joint.shown.y);
                }
        });
    }
}

void FigureSheets::sizes() {
    // A stream makes no folders, so the studio's has to exist by now.
    std::ofstream out(_studio.folder() + "/units.tsv");
    out << "mst_unit_id\tmst_unit_file_id\troot_unit_id\thas_picture\twidth\theight\n";
    for (const figures::Unit& unit : figures::units()) {
        // y grows downwards, so the height above the origin is `-body.y`: a top edge at -180 gives
        // 180. What hangs below the origin does not count.
        const Rect body = figures::bodyOf(unit);
        out << fmt::format("{}\t{}\t{}\t{}\t{:.0f}\t{:.0f}\n", unit.id, figures::fileId(unit), unit.family,
                           unit.hasPicture ? 1 : 0, body.width, -body.y);
    }
}

} // namespace

void figureSheets(const std::string& content, const std::string& out) {
    FigureSheets sheets(content, out + "/figures");
    sheets.cast();
    sheets.battle("battle-forest", "bg_quest_012", {21, 24, 27, 44}, {121, 123, 125, 93});
    sheets.battle("battle-boss", "bg_quest_023", {54, 26, 34, 71}, {120});
    sheets.battle("battle-night", "bg_quest_032", {51, 52, 53, 46}, {94, 108, 96, 106});
    sheets.speakers();
    sheets.sizes();
    for (const figures::Unit& unit : figures::units()) sheets.motions(unit);
}

} // namespace sample
