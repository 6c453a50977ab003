/*
 * Draws contact sheets of skeletal effects: still moments of their motions side by side.
 * `effectSheets` first makes the composed pages that the filter asks for, then one sheet for each
 * matching pack. For a pack, `roomOf` measures how far an effect reaches, and `sheet` turns that
 * into the scale and offset of its cells. Most composed pages go through `screens`, which lays out
 * stages of 1136 by 640 and hands each to a callback to fill. What is added later lies on top, so
 * the order of calls in a callback is the order of depth.
 */
#include "sample/sheets/EffectSheets.h"

#include "sample/content/effects/Effects.h"
#include "sample/sheets/Studio.h"
#include "stage/base/Retired.h"
#include "stage/display/Image.h"
#include "stage/display/Quad.h"

#include <algorithm>
#include <filesystem>

namespace sample {

namespace {

using namespace stage;
using effects::Effect, effects::Scene;

// How large a moment of an effect is shown, and how many stand in a row.
struct Grid {
    int columns;
    double width, height;
};
// Both make a sheet 1800 wide. The larger cell has nearly the proportions of the stage, so a whole
// screen fits it at a scale of about 0.264.
constexpr Grid small{12, 150, 118}, whole{6, 300, 169};

// Everything that the effect ever covers, seen from its origin.
Rect roomOf(const SkeletalPack& pack, const Effect& effect) {
    // Stands on no sheet and serves as the frame that `bounds` measures against. Posing at 0, 0
    // and scale 1 keeps the boxes in the effect's own units.
    const auto stand = make<Container>();
    Rect room;
    for (const Scene& scene : effect.scenes)
        for (int moment = 0; moment < 12; ++moment) {
            const auto posed = pose(*stand, pack, effect.name, scene.name, scene.seconds * moment / 12, 0, 0, 1);
            for (Armature::Slot& slot : posed->slots()) {
                // A slot that is nearly invisible would widen the room and so shrink the effect in
                // its cells for nothing.
                if (slot.display()->alpha() < 0.1) continue;
                const Rect box = slot.display()->bounds(stand.get());
                // The far edges are taken before x and y move, since they depend on them. A room
                // from -10 to 20 joined with a box from -30 to 5 must keep 20 and become 50 wide;
                // with x moved first, the 20 would be lost.
                const double right = std::max(room.right(), box.right()),
                             bottom = std::max(room.bottom(), box.bottom());
                room.x = std::min(room.x, box.x), room.y = std::min(room.y, box.y);
                room.width = right - room.x, room.height = bottom - room.y;
            }
            stand->removeChild(*posed);
        }
    return room;
}

// The place of a battle.
std::vector<TexturePtr> battlefield(const std::string& content) {
    std::vector<TexturePtr> strips;
    for (int layer = 1; layer <= 4; ++layer) {
        // Layers are drawn in the order they are read, so layer 1 lies at the back. One whose file
        // yields no bytes is left out, so there may be fewer than four.
        const Bytes file = readFile(content + "/bg/bg_quest_012_" + std::to_string(layer) + ".atf");
        if (!file.empty()) strips.push_back(Texture::fromPicture(file));
    }
    return strips;
}

// One row for each scene, with time running to the right. `rooms` is parallel to `effects` and
// read with the same index. The fill holds these locals by reference, so it has to run before
// `studio.show` returns.
void sheet(const Studio& studio, const std::string& content, const SkeletalPack& pack,
           const std::vector<Effect>& effects, const std::string& name) {
    std::vector<Rect> rooms;
    int rows = 0;
    double widest = 0;
    for (const Effect& effect : effects) {
        rows += static_cast<int>(effect.scenes.size());
        rooms.push_back(roomOf(pack, effect));
        widest = std::max(widest, rooms.back().width);
    }
    // Decided once for the sheet, whose rows share their columns: a single effect wider than 800
    // moves its neighbours to the large grid too.
    const bool onScreen = widest > 800;
    const Grid grid = onScreen ? whole : small;
    const int columns = grid.columns;
    const double width = grid.width, height = grid.height;
    studio.show(
        name, static_cast<int>(width * columns), static_cast<int>(height * rows),
        [&](Container& root) {
            const std::vector<TexturePtr> strips = onScreen ? battlefield(content) : std::vector<TexturePtr>();
            double y = 0;
            for (std::size_t i = 0; i < effects.size(); ++i) {
                const Effect& effect = effects[i];
                // In the large grid the measured room gives way to the whole stage with the origin
                // in its middle, so effects keep their true size relative to the screen.
                const Rect room = onScreen ? Rect{-568, -320, 1136, 640} : rooms[i];
                // The smaller ratio wins so that both sides fit, and 1 keeps small effects from
                // being blown up. A room of 200 by 236 in a cell of 150 by 118 gives 0.75 and 0.5,
                // hence 0.5.
                const double scale = std::min({1.0, width / room.width, height / room.height});
                for (const Scene& scene : effect.scenes) {
                    for (int column = 0; column < columns; ++column) {
                        const auto cell = root.addChild(make<Container>());
                        cell->setPosition(width * column, y);
                        // Keeps an effect out of the neighbouring cells and leaves a line two wide
                        // between them.
                        cell->setClip(Rect{1, 1, width - 2, height - 2});
                        cell->addChild(make<Quad>(width, height, 0x4C6A6E));
                        for (const TexturePtr& strip : strips) {
                            const auto image = cell->addChild(make<Image>(strip));
                            image->setScale(scale);
                            image->setPosition(width - image->width(), height - image->height());
                        }
                        // The last column stops just short of the end: 1.998 for a scene of 2
                        // seconds. The offsets bring the middle of the room to the middle of the
                        // cell: with x -100, y -200, 200 by 236 and a scale of 0.5, the origin
                        // lands at 75, 100.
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

// Moments of the whole screen side by side.
void screens(const Studio& studio, const std::string& name, const std::vector<double>& moments,
             const std::function<void(Container&, double seconds)>& fill) {
    // A single screen is shown at full size, more of them at half size and up to three in a row.
    // Adding 2 before the division rounds the rows up: four moments take two rows, nine take three
    // and make 1704 by 960.
    const int count = static_cast<int>(moments.size()), across = std::min(count, 3);
    const double size = across == 1 ? 1 : 0.5;
    studio.show(name, static_cast<int>(1136 * size * across), static_cast<int>(640 * size * ((count + 2) / 3)),
                [&](Container& root) {
                    for (int i = 0; i < count; ++i) {
                        const auto screen = root.addChild(make<Container>());
                        screen->setScale(size);
                        screen->setPosition(1136 * size * (i % 3), 640 * size * (i / 3));
                        screen->setClip(Rect{0, 0, 1136, 640});
                        // Passed on as it is: some callers take it as a time, others as the number
                        // of a case.
                        fill(*screen, moments[static_cast<std::size_t>(i)]);
                    }
                });
}

// A figure and its place on the stage. The lists below go by rising y, because whoever stands
// further down the screen has to be drawn later to cover those behind.
struct Guest {
    const char* unit;
    double x, y;
};

// The home page with a party, and the title over the same place.
void home(const Studio& studio, const std::string& content) {
    const SkeletalPack yard(readFile(content + "/animation/myPage/myPageAnimation.skel")),
        title(readFile(content + "/ui/page/titlePage/title.skel"));
    constexpr Guest party[] = {{"unit_0044_0044_03", 308, 465},
                               {"unit_0027_0027_02", 698, 485},
                               {"unit_0024_0024_02", 428, 485},
                               {"unit_0021_0021_02", 568, 505}};
    const auto place = [&](const char* part, Container& screen, double seconds) {
        pose(screen, yard, std::string("myPage") + part, "start", seconds, 568, 320, 1);
    };
    // `{20}` is a list of one moment, at 20 seconds, not twenty moments. The party goes in between
    // the two layers of the yard, so that `Normal_F` can cover the figures.
    screens(studio, "home", {20}, [&](Container& screen, double seconds) {
        place("Normal_B", screen, seconds);
        for (const Guest& it : party)
            pose(screen, SkeletalPack(readFile(content + "/unit/" + it.unit + ".skel")), "", "wait", 0, it.x, it.y,
                 -1.85);
        place("Normal_F", screen, seconds);
    });
    screens(studio, "home-fire", {1, 2.5, 4},
            [&](Container& screen, double seconds) { place("Fire_B", screen, seconds); });
    screens(studio, "title-whole", {7}, [&](Container& screen, double seconds) {
        place("Normal_B", screen, seconds), place("Normal_F", screen, seconds);
        pose(screen, title, "", "loop", seconds, 568, 320, 1);
    });
    screens(studio, "home-title", {0.4, 0.75, 1.25, 1.5, 2.39, 5}, [&](Container& screen, double seconds) {
        place("Normal_B", screen, seconds), place("Normal_F", screen, seconds);
        pose(screen, title, "", "start", seconds, 568, 320, 1);
    });
}

// Much of what may lie on a battlefield at once, and a strike before a skill's own place.
void battle(const Studio& studio, const std::string& content) {
    const auto pack = [&](const std::string& path) { return SkeletalPack(readFile(content + "/" + path + ".skel")); };
    const SkeletalPack marks = pack("animation/battle/targetMark"), hits = pack("animation/battle/hitEffect");
    constexpr Guest ours[] = {{"unit_0021_0021_02", 440, 400},
                              {"unit_0024_0024_02", 248, 400},
                              {"unit_0027_0027_02", 344, 512},
                              {"unit_0044_0044_03", 152, 512}};
    constexpr Guest theirs[] = {{"unit_0121_0121_02", 696, 400},
                                {"unit_0093_0093_04", 888, 400},
                                {"unit_0123_0123_02", 792, 512},
                                {"unit_0125_0125_02", 984, 512}};
    const auto stand = [&](Container& screen, const Guest& it, double side) {
        pose(screen, pack(std::string("unit/") + it.unit), "", "wait", 0, it.x, it.y, side);
    };
    screens(studio, "battle-marks", {1}, [&](Container& screen, double) {
        for (const TexturePtr& strip : battlefield(content)) {
            const auto image = screen.addChild(make<Image>(strip));
            image->setPosition(1136 - image->width(), 640 - image->height());
        }
        // The circles come before the figures and so lie under them; states and marks come after
        // and lie over them.
        pose(screen, pack("animation/battle/activeCircle"), "", "start", 0.5, ours[0].x, ours[0].y, 1);
        pose(screen, pack("animation/battle/targettingCircle"), "", "start", 0.5, theirs[3].x, theirs[3].y, 1);
        for (const Guest& it : ours) stand(screen, it, -1);
        for (const Guest& it : theirs) stand(screen, it, 1);
        constexpr const char* states[] = {"poison", "silence", "stun", "invincible"};
        for (int i = 0; i < 4; ++i)
            pose(screen, pack(std::string("material/additionalEffect/additional_effect_") + states[i]), "", "loop", 0.9,
                 ours[i].x, ours[i].y, 1);
        pose(screen, pack("material/additionalEffect/additional_effect_petrified"), "", "loop", 0.9, theirs[1].x,
             theirs[1].y, 1);
        // In whole numbers `i * 3 / 2` gives 0, 1 and 3, so the third of theirs stays unmarked.
        // The fourth also gets the `killerCircle` at the same point, over its mark.
        for (int i = 0; i < 3; ++i)
            pose(screen, marks, "targetMark_" + std::to_string(i + 1), "start", 0.3, theirs[i * 3 / 2].x,
                 theirs[i * 3 / 2].y - 130, 1);
        pose(screen, marks, "killerCircle", "start", 0.3, theirs[3].x, theirs[3].y - 130, 1);
        for (int i = 0; i < 3; ++i)
            pose(screen, pack("item/iconItm_souls"), "itemSoul_0" + std::to_string(i + 1), "stay", 0.9, 560.0 + i * 40,
                 560, 1);
    });
    // The moments are numbers of cases here; the times are fixed in the poses. The sixth is the
    // `support` case, which comes over our own side and uses the light background again.
    screens(studio, "battle-blows", {1, 2, 3, 4, 5, 6}, [&](Container& screen, double index) {
        const int i = static_cast<int>(index);
        constexpr const char* realms[] = {"fire", "tree", "water", "light", "dark", "light"};
        constexpr const char* forces[] = {"fire", "tree", "water", "light", "bell", "64"};
        pose(screen, pack(std::string("material/skillBgAnimation/skillBg_") + realms[i - 1]), "animation", "start", 1.4,
             568, 320, 1);
        const std::string invoke = std::string("material/invokeEffect/invoke_") + (i == 6 ? "support" : realms[i - 1]),
                          force = std::string("material/skillEffect/skillEffect_") + forces[i - 1];
        // The figure stands between the two parts: `invoke_0` is behind it, `invoke_1` in front.
        pose(screen, pack(invoke), "invoke_0", "start", 0.6, ours[0].x, ours[0].y, 1);
        stand(screen, ours[0], -1);
        pose(screen, pack(invoke), "invoke_1", "start", 0.6, ours[0].x, ours[0].y, 1);
        for (const Guest& it : theirs) stand(screen, it, 1);
        // The third case shows `emit` in place of a shower and ends before the hits. The cast lets
        // a lambda that returns nothing leave with the call to `pose`, which yields an armature.
        if (i == 3) return void(pose(screen, pack(force), "emit", "start", 0.7, 480, 290, 1));
        // The y is halfway between the rows at 400 and 512. The x of our side mirrors that of
        // theirs: 1136 - 792 = 344.
        pose(screen, pack(force), "shower", "start", 0.8, i == 6 ? 344 : 792, 456, 1);
        if (i == 6) return;
        for (int k = 0; k < 4; ++k)
            pose(screen, hits, "", "hit_" + std::to_string(k + 1) + "_1", 0.1, theirs[k].x, theirs[k].y - 100, 1);
    });
    screens(studio, "battle-cutins", {1, 2, 3}, [&](Container& screen, double index) {
        constexpr const char* grounds[] = {"cutin_bg_fire", "cutin_bg_wind", "cutin_bg_heal"};
        constexpr const char* units[] = {"unit_0021_0021_02", "unit_0027_0027_02", "unit_0044_0044_03"};
        const int i = static_cast<int>(index) - 1;
        const SkeletalPack cutin = pack("animation/battle/cutin");
        pose(screen, cutin, grounds[i], "Start", 0.5, 568, 320, 1);
        // Posed at 0 so that the pictures can go into the slots before the motion moves on to 0.5,
        // the moment at which the background stands.
        const auto unit = pose(screen, cutin, "cutin_unit", "Start", 0, 568, 320, 1);
        const TexturePtr picture = Texture::fromPicture(readFile(content + "/unit/" + units[i] + "_picture.atf"));
        // The two images share one texture, but each slot gets an image of its own. Slots are
        // taken by position, so the armature needs at least two.
        for (std::size_t slot = 0; slot < 2; ++slot) {
            const auto image = make<Image>(picture);
            image->setPivot(256, 256);
            unit->slots()[slot].setDisplay(image);
        }
        unit->advance(0.5);
    });
}

// The draw from the first look at the orb to the last soul, and whom one may meet.
void draws(const Studio& studio, const std::string& content) {
    const SkeletalPack draw(readFile(content + "/animation/gacha/gachaAnimation.skel")),
        souls(readFile(content + "/item/iconItm_souls.skel"));
    const auto behind = [&](Container& screen, const std::string& path) {
        screen.addChild(make<Image>(Texture::fromPicture(readFile(content + "/ui/page/" + path))));
    };
    struct Moment {
        const char* motion;
        double seconds;
    };
    // The screens count from 0 to 8 and look up their motion here, as a time alone would not tell
    // which one is meant.
    constexpr Moment moments[] = {{"start", 0.5}, {"tap", 0.5},   {"flash_1", 0.3}, {"flash_2", 0.3}, {"flash_3", 0.3},
                                  {"drop", 0.9},  {"drop", 1.46}, {"drop", 1.7},    {"drop", 3.4}};
    for (const std::string kind : {"normal", "rare"})
        screens(studio, "draw-" + kind, {0, 1, 2, 3, 4, 5, 6, 7, 8}, [&](Container& screen, double index) {
            const auto [motion, seconds] = moments[static_cast<int>(index)];
            behind(screen, "gachaPage/gacha_" + kind + "BG.png");
            if (index < 2) pose(screen, draw, "telop_" + kind, "tap", 0.6, 568, 120, 1);
            pose(screen, draw, kind, motion, seconds, 568, 320, 1);
            // Souls appear in the last case alone. The gold one follows the spout so that it lies
            // over it.
            if (index < 8) return;
            pose(screen, souls, "iconItm_soul_regularBlue", "start", 0.3, 460, 200, 1),
                pose(screen, souls, "iconItm_soul_plusRed", "start", 0.9, 640, 180, 1);
            pose(screen, draw, "atSpout_gold", "spout", 0.2, 568, 320, 1),
                pose(screen, souls, "iconItm_soul_regularGold", "start", 0.3, 560, 280, 1);
        });
    constexpr const char* guests[] = {"unit_0003_0003_01", "unit_0024_0024_02", "unit_0028_0027_03",
                                      "unit_0023_0021_04", "unit_0034_0033_05", "unit_0054_0030_06"};
    screens(studio, "arrivals", {1, 2, 3, 4, 5, 6}, [&](Container& screen, double rarity) {
        const std::string number = std::to_string(static_cast<int>(rarity));
        // The rarity is part of both the file name and the armature: 3 gives `unitGetEffect3.skel`
        // and `getNewUnit_base_3`. It counts from 1, so `guests` is read at one less.
        const auto show = [&](const char* part, const char* armature) {
            pose(screen, SkeletalPack(readFile(content + "/animation/unit/unitGet" + part + number + ".skel")),
                 armature + number, "start", 2.59, 568, 320, 1);
        };
        show("Effect", "getNewUnit_base_"), show("Logo", "getNewUnit_logo_");
        pose(screen, SkeletalPack(readFile(content + "/unit/" + guests[static_cast<int>(rarity) - 1] + ".skel")), "",
             "wait", 0, 568, 496, -1.85);
    });
    const SkeletalPack forge(readFile(content + "/animation/unit/unitStrengthenAnimation.skel"));
    // The moment is both the time and the choice of the case: 0.6 shows the source lights, 0.2 the
    // normal success, 0.4 the great one. A new time has to respect the bounds below.
    screens(studio, "strengthening", {0.6, 0.2, 0.4}, [&](Container& screen, double seconds) {
        behind(screen, "unitStrengthenPage/synthUnitBG.png");
        pose(screen, forge, "synth_magicCircles", "start", 1, 568, 320, 1);
        constexpr Guest all[] = {{"unit_0129_0129_01", 408, 376}, {"unit_0130_0130_01", 728, 376},
                                 {"unit_0021_0021_02", 568, 440}, {"unit_0131_0131_01", 272, 466},
                                 {"unit_0132_0132_01", 864, 466}, {"unit_0133_0133_01", 568, 528}};
        for (const Guest& it : all)
            pose(screen, SkeletalPack(readFile(content + "/unit/" + it.unit + ".skel")), "", "wait", 0, it.x, it.y, -1);
        // The five source lights lie 72 to 74 above the outer figures, and the one in the middle
        // gets none. If a figure moves, its light has to move too.
        if (seconds < 0.5)
            pose(screen, forge, seconds < 0.3 ? "synth_successLight_normal" : "synth_successLight_great", "start",
                 seconds, 568, 320, 1);
        else
            for (const Point p : {Point{568, 456}, {272, 392}, {408, 304}, {728, 304}, {864, 392}})
                pose(screen, forge, "synth_sourceLight", "start", seconds, p.x, p.y, 1);
    });
}

// A place, its circles, and whoever is changed there.
void changes(const Studio& studio, const std::string& content) {
    constexpr struct {
        const char *place, *pack, *circles, *unit;
    } all[] = {{"unitStrengthenPage/synthUnitBG", "Strengthen", "synth", "unit_0021_0021_02"},
               {"unitEvolutionAndContractPage/evolveUnitBG", "Evolution", "evolve", "unit_0025_0024_03"},
               {"unitEvolutionAndContractPage/contractUnitBG", "Contract", "contract", "unit_0029_0027_04"}};
    screens(studio, "changes", {0, 1, 2}, [&](Container& screen, double index) {
        // The moment is the row in `all`, so the list of moments has to grow with it.
        const auto& [place, pack, circles, unit] = all[static_cast<int>(index)];
        const auto read = [&](const std::string& path) { return readFile(content + "/" + path); };
        screen.addChild(make<Image>(Texture::fromPicture(read(std::string("ui/page/") + place + ".png"))));
        pose(screen, SkeletalPack(read(std::string("animation/unit/unit") + pack + "Animation.skel")),
             std::string(circles) + "_magicCircles", "start", 1, 568, 320, 1);
        pose(screen, SkeletalPack(read(std::string("unit/") + unit + ".skel")), "", "wait", 0, 568, 440, -1);
    });
}

// Every skill as it comes over a whole side, each in a row.
void skills(const Studio& studio, const std::string& content) {
    constexpr Guest side[] = {{"unit_0121_0121_02", 696, 400},
                              {"unit_0093_0093_04", 888, 400},
                              {"unit_0123_0123_02", 792, 512},
                              {"unit_0125_0125_02", 984, 512}};
    const std::vector<effects::Pack> packs = effects::skillPacks();
    constexpr int columns = 6;
    constexpr double size = 0.25;
    studio.show("skills", static_cast<int>(1136 * size * columns),
                static_cast<int>(640 * size * static_cast<double>(packs.size())), [&](Container& root) {
                    for (std::size_t row = 0; row < packs.size(); ++row) {
                        const SkeletalPack pack(readFile(content + "/" + packs[row].path));
                        for (int column = 0; column < columns; ++column) {
                            const auto screen = root.addChild(make<Container>());
                            screen->setScale(size);
                            screen->setPosition(1136 * size * column, 640 * size * static_cast<double>(row));
                            // Six units short of the stage, which leaves a line of 1.5 between
                            // neighbours at quarter size.
                            screen->setClip(Rect{0, 0, 1130, 634});
                            screen->addChild(make<Quad>(1136, 640, 0x18203A));
                            for (const Guest& it : side)
                                pose(*screen, SkeletalPack(readFile(content + "/unit/" + it.unit + ".skel")), "",
                                     "wait", 0, it.x, it.y, 1);
                            const double seconds = 0.2 + column * 0.24;
                            pose(*screen, pack, "shower", "start", seconds, 792, 456, 1);
                            // The columns stand at 0.2, 0.44, 0.68, 0.92, 1.16 and 1.4 seconds, so
                            // `explode` shows in the last two, at 0.21 and 0.45 of its own time,
                            // on each of the four figures.
                            if (seconds > 0.95)
                                for (const Guest& it : side)
                                    pose(*screen, pack, "explode", "start", seconds - 0.95, it.x, it.y, 1);
                        }
                    }
                });
}

} // namespace

// An empty filter makes everything. A composed page needs its exact word, and `draws` brings
// `changes` as well. The word then goes on to the packs, so `battle` also gives those with it in
// their path.
void effectSheets(const std::string& content, const std::string& out, const std::string& filter) {
    const Studio studio(out + "/effects");
    if (filter.empty() || filter == "home") home(studio, content);
    if (filter.empty() || filter == "battle") battle(studio, content);
    if (filter.empty() || filter == "draws") draws(studio, content), changes(studio, content);
    if (filter.empty() || filter == "skills") skills(studio, content);
    for (const effects::Pack& it : effects::allPacks()) {
        // Folders count too. An empty filter is found at the start of any path and skips nothing.
        if (it.path.find(filter) == std::string::npos) continue;
        // The pack is a temporary that lives until `sheet` returns. The name drops folder and
        // extension, so packs need different file names to get different sheets.
        sheet(studio, content, SkeletalPack(readFile(content + "/" + it.path)), it.effects(),
              std::filesystem::path(it.path).stem().string());
    }
}

} // namespace sample
