/*
 * Draws one picture at a time on a stage without a window and writes it as a PNG. Callers fill the
 * root of the stage, for which pose() adds a figure stopped at a moment of its motion.
 */
#include "sample/sheets/Studio.h"

#include "stage/Stage.h"
#include "stage/base/Retired.h"
#include "stage/pack/writer.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace sample {

using namespace stage;

Studio::Studio(std::string folder) : _folder(std::move(folder)) {
    std::filesystem::create_directories(_folder);
    // The last 0 keeps a driver already set in the environment. SDL must find this before a stage
    // starts its video.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
}

void Studio::show(const std::string& name, int width, int height, const std::function<void(Container&)>& fill,
                  std::uint32_t color) const {
    Settings settings;
    settings.width = width, settings.height = height, settings.byHand = true;
    Stage stage(settings);
    stage.start([] { return make<Container>(); }, [] {});
    stage.turn();
    stage.setColor(color);
    fill(*stage.root());
    // The root has to be filled before this frame, as the picture is taken right after it.
    stage.frame(0);
    const Bytes png = pack::writePng(stage.picture());
    std::ofstream(_folder + "/" + name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
}

Bytes readFile(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

std::shared_ptr<Armature> pose(Container& parent, const SkeletalPack& pack, const std::string& armature,
                               const std::string& motion, double seconds, double x, double y, double scale) {
    const std::shared_ptr<Armature> posed = pack.build(armature);
    for (Armature::Slot& slot : posed->slots())
        if (slot.name().starts_with("fl_")) slot.setBlend(Blend::Add);
    posed->play(motion);
    posed->advance(seconds);
    posed->setPosition(x, y);
    // A negative scale mirrors the figure sideways: -0.5 gives -0.5 across but 0.5 down, so it
    // stays upright.
    posed->setScaleX(scale), posed->setScaleY(std::abs(scale));
    return parent.addChild(posed);
}

} // namespace sample
