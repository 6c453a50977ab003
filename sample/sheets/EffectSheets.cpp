#include "sample/sheets/EffectSheets.h"

#include "sample/content/effects/Effects.h"
#include "sample/sheets/Studio.h"
#include "stage/base/Retired.h"
#include "stage/display/Quad.h"

#include <algorithm>
#include <filesystem>

namespace sample {

namespace {

using namespace stage;
using effects::Effect, effects::Scene;

constexpr int columns = 12;
constexpr double width = 150, height = 118;

// Everything that the effect ever covers, seen from its origin.
Rect roomOf(const SkeletalPack& pack, const Effect& effect) {
    const auto stand = make<Container>();
    Rect room;
    for (const Scene& scene : effect.scenes)
        for (int column = 0; column < columns; ++column) {
            const auto posed = pose(*stand, pack, effect.name, scene.name, scene.seconds * column / columns, 0, 0, 1);
            for (Armature::Slot& slot : posed->slots()) {
                if (slot.display()->alpha() < 0.1) continue;
                const Rect box = slot.display()->bounds(stand.get());
                const double right = std::max(room.right(), box.right()),
                             bottom = std::max(room.bottom(), box.bottom());
                room.x = std::min(room.x, box.x), room.y = std::min(room.y, box.y);
                room.width = right - room.x, room.height = bottom - room.y;
            }
            stand->removeChild(*posed);
        }
    return room.cut({-700, -500, 1400, 1000});
}

void sheet(const Studio& studio, const SkeletalPack& pack, const std::vector<Effect>& effects,
           const std::string& name) {
    int rows = 0;
    for (const Effect& effect : effects) rows += static_cast<int>(effect.scenes.size());
    studio.show(
        name, static_cast<int>(width * columns), static_cast<int>(height * rows),
        [&](Container& root) {
            double y = 0;
            for (const Effect& effect : effects) {
                const Rect room = roomOf(pack, effect);
                const double scale = std::min({1.0, (width - 6) / room.width, (height - 6) / room.height});
                for (const Scene& scene : effect.scenes) {
                    for (int column = 0; column < columns; ++column) {
                        const auto cell = root.addChild(make<Container>());
                        cell->setPosition(width * column, y);
                        cell->setClip(Rect{1, 1, width - 2, height - 2});
                        const auto ground = cell->addChild(make<Quad>(width, height, 0x4C6A6E));
                        ground->setTouchable(false);
                        pose(*cell, pack, effect.name, scene.name, scene.seconds * 0.999 * column / (columns - 1),
                             width / 2 - (room.x + room.width / 2) * scale,
                             height / 2 - (room.y + room.height / 2) * scale, scale);
                    }
                    y += height;
                }
            }
        },
        0x202830);
}

} // namespace

void effectSheets(const std::string& content, const std::string& out, const std::string& filter) {
    const Studio studio(out + "/effects");
    for (const effects::Pack& it : effects::allPacks()) {
        if (it.path.find(filter) == std::string::npos) continue;
        sheet(studio, SkeletalPack(readFile(content + "/" + it.path)), it.effects(),
              std::filesystem::path(it.path).stem().string());
    }
}

} // namespace sample
