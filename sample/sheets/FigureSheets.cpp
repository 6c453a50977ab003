#include "sample/sheets/FigureSheets.h"

#include "sample/content/figures/Portrait.h"
#include "sample/content/figures/Story.h"
#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/display/Image.h"
#include "stage/pack/writer.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

#include <fmt/format.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace sample {

namespace {

using namespace stage;
namespace fs = std::filesystem;

Bytes read(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

class FigureSheets final {
public:
    FigureSheets(std::string content, std::string out) : content_(std::move(content)), out_(std::move(out)) {
        fs::create_directories(out_);
    }

    void motions(const figures::Unit& unit);
    void cast();
    void battle(const std::string& name, const std::string& background, const std::vector<int>& left,
                const std::vector<int>& right);
    void speakers();
    void sizes(); // what the master data says of each unit

private:
    // A stage of this size, for one picture.
    void show(const std::string& name, int width, int height, const std::function<void(Container&)>& fill) {
        Settings settings;
        settings.width = width, settings.height = height, settings.byHand = true;
        Stage stage(settings);
        stage.start([] { return make<Container>(); }, [] {});
        stage.turn();
        stage.setColour(0x9FBFA8);
        fill(*stage.root());
        stage.frame(0);
        const Bytes png = pack::writePng(stage.picture());
        std::ofstream(out_ + "/" + name + ".png", std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    }

    // Posed at that moment of a motion, with its glowing slots as the game lights them.
    static std::shared_ptr<Armature> figure(Container& parent, const SkeletalPack& pack, const std::string& motion,
                                            double seconds, double x, double y, double scale) {
        const std::shared_ptr<Armature> armature = pack.build();
        for (Armature::Slot& slot : armature->slots())
            if (slot.name().starts_with("fl_")) slot.setBlend(Blend::Add);
        armature->play(motion);
        armature->advance(seconds);
        armature->setPosition(x, y);
        armature->setScaleX(scale), armature->setScaleY(std::abs(scale));
        return parent.addChild(armature);
    }

    [[nodiscard]] SkeletalPack pack(const figures::Unit& unit) const {
        return SkeletalPack(read(content_ + "/unit/" + figures::fileId(unit) + ".skel"));
    }
    [[nodiscard]] static const figures::Unit& unit(int id) {
        for (const figures::Unit& it : figures::units())
            if (it.id == id) return it;
        throw std::runtime_error("no such unit");
    }

    std::string content_, out_;
};

void FigureSheets::motions(const figures::Unit& unit) {
    constexpr int columns = 10;
    const bool colossus = unit.rarity == 99;
    const double scale = colossus ? 0.3 : 0.55, width = 130, height = 140;
    const SkeletalPack pack = this->pack(unit);
    show(figures::fileId(unit), static_cast<int>(width * columns),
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
    show("all-units", static_cast<int>(width * columns), static_cast<int>(height * 6), [&](Container& root) {
        int place = 0;
        for (const figures::Unit& unit : figures::units()) {
            figure(root, pack(unit), "wait", 0, width * (place % columns + 0.5), height * (place / columns + 1) - 10,
                   unit.rarity == 99 ? 0.36 : 0.72);
            ++place;
        }
    });
}

void FigureSheets::battle(const std::string& name, const std::string& background, const std::vector<int>& left,
                          const std::vector<int>& right) {
    show(name, 1136, 640, [&](Container& root) {
        for (int layer = 1; layer <= 4; ++layer) {
            const std::string file = fmt::format("{}/bg/{}_{}.atf", content_, background, layer);
            if (!fs::exists(file)) continue;
            const auto strip = root.addChild(make<Image>(Texture::fromPicture(read(file))));
            strip->setPosition(1136 - strip->width(), 640 - strip->height());
        }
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
        const SkeletalPack pack(read(content_ + "/scenario/" + name + ".skel"));
        const figures::Puppet puppet = speaker.build();
        show(name, 1900, 1400, [&](Container& root) {
            for (std::size_t row = 0; row < 4; ++row)
                for (int column = 0; column < 8; ++column) {
                    const figures::Script& script = speaker.motions[row];
                    const auto armature = figure(root, pack, script.name, script.seconds * column / 8 + 0.05,
                                                 240 * column + 110, 350 * static_cast<double>(row + 1) - 8, 0.46);
                    for (const figures::Joint& joint : puppet.joints) // as the client does
                        armature->bone(joint.name)->setOffsetScale(joint.shown.x, joint.shown.y);
                }
        });
    }
}

void FigureSheets::sizes() {
    std::ofstream out(out_ + "/units.tsv");
    out << "mst_unit_id\tmst_unit_file_id\troot_unit_id\thas_picture\twidth\theight\n";
    for (const figures::Unit& unit : figures::units()) {
        const Rect body = figures::bodyOf(unit);
        out << fmt::format("{}\t{}\t{}\t{}\t{:.0f}\t{:.0f}\n", unit.id, figures::fileId(unit), unit.family,
                           unit.hasPicture ? 1 : 0, body.width, -body.y);
    }
}

} // namespace

void figureSheets(const std::string& content, const std::string& out) {
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    FigureSheets sheets(content, out + "/figures");
    sheets.cast();
    sheets.battle("battle-forest", "bg_quest_012", {21, 24, 27, 44}, {121, 123, 125, 93});
    sheets.battle("battle-boss", "bg_quest_023", {54, 26, 34, 71}, {120});
    sheets.speakers();
    sheets.sizes();
    for (const figures::Unit& unit : figures::units()) sheets.motions(unit);
}

} // namespace sample
