// What the show of a draw promises by its light and its sounds.
#include "client/database/model/units.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/page/gacha/GachaAnimationBase.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "tests/journeys/shop/Shopper.h"

#include <cmath>

namespace {

constexpr int FIGHTER = MUnitModel::MATERIAL_TYPE_NORMAL, BONUS = MUnitModel::MATERIAL_TYPE_HP_BONUS,
              MATERIAL = MUnitModel::MATERIAL_TYPE_STRENGTHEN;
constexpr double FRAME = 1000.0 / 30; // milliseconds

struct Drawn {
    int materialType, rarity;
};

// Has only one of its sounds, so that what rings can only be that one.
class ShowWithOneSound final : public GachaAnimationBase {
public:
    ShowWithOneSound(DrawnUnits drawn, int sound)
        : GachaAnimationBase(GACHA_TYPE_RARE, std::move(drawn)), _sound("gachaSE_" + std::to_string(sound)) {}

    // The visible figure that plays this motion.
    [[nodiscard]] std::string whoPlays(std::string_view motion) const {
        // Names are strung together, so if two figures play the motion at once the result equals
        // neither name and the comparison fails.
        std::string names;
        for (const auto& child : children()) {
            const auto* const figure = dynamic_cast<const SkeletalAnimation*>(child.get());
            if (figure && figure->visible() && figure->armature()->motion() == motion)
                names += figure->armature()->name();
        }
        return names;
    }

private:
    void createContents() override {
        // Must happen before the base class builds the show, so that the other sounds are already
        // missing when it is put together.
        for (const std::string& name : _assetManager->soundNames())
            if (name != _sound) _assetManager->removeSound(name);
        GachaAnimationBase::createContents();
    }

    std::string _sound;
};

class Show : public Shopper {
protected:
    void SetUp() override { arrive("kayoi"); }

    // As far as the first touch.
    std::shared_ptr<ShowWithOneSound> open(const std::vector<Drawn>& drawn, int sound) {
        DrawnUnits drawnUnits;
        const std::vector<MUnitModelData> rows = MUnitModel::find();
        for (const Drawn& unit : drawn) {
            // The number of units so far is the index of the next row, so each drawn unit gets a
            // row of its own, rewritten to the type and rarity wanted.
            const int id = rows.at(drawnUnits.units.size()).mst_unit_id;
            MUnitModel::update({{"mst_unit_id", id}},
                               {{"material_type", unit.materialType}, {"def_rarity", unit.rarity}});
            drawnUnits.units.push_back({id, 0});
        }
        const auto show = LayerViewBase::open<ShowWithOneSound>(drawnUnits, sound);
        hand.until([&] { return show->isOnStage() && show->alpha() == 1; }, "the orb");
        // Whatever began to sound while the orb appeared would otherwise be taken for the sound
        // under test.
        GameSound::stopAllSEAndVoice();
        return show;
    }
    void touch() { hand.tap({480, 320}); }
    // In milliseconds.
    double untilItRings() {
        // Answers 0 if something sounds already, and gives up after 200 frames, about 6667 ms. The
        // sound is stopped at the end so that the next call measures the wait for the next ring.
        int frames = 0;
        for (; frames < 200 && GameSound::playingCount(GameSound::SE) == 0; ++frames) hand.frames(1);
        GameSound::stopAllSEAndVoice();
        return frames * FRAME;
    }
};

TEST_F(Show, TheRarestUnitChoosesFlashAndSound) {
    const struct {
        int rarest, sound;
        const char* flash;
    } cases[] = {{1, 2, "flash_1"}, {3, 2, "flash_1"}, {4, 3, "flash_2"}, {5, 4, "flash_3"}, {6, 4, "flash_3"}};
    for (const auto& it : cases) {
        SCOPED_TRACE(it.rarest);
        // The rarest unit lies in the middle, so going by the first or the last one would give the
        // wrong flash. The cases sit on the borders: 3 is still flash_1, 4 is flash_2, and from 5
        // on it is flash_3.
        const auto show = open({{FIGHTER, 1}, {FIGHTER, it.rarest}, {FIGHTER, 1}}, it.sound);
        EXPECT_FALSE(GameSound::isBGMPlaying());
        touch();
        EXPECT_EQ(untilItRings(), 0);
        EXPECT_EQ(show->whoPlays(it.flash), "rare");
        show->dispose();
    }
}

TEST_F(Show, TheOrbCallsAndThenSoundsOnTime) {
    const auto waiting = open({{FIGHTER, 1}}, 1);
    // Two rounds, because the untouched orb has to repeat its call.
    for (int call = 0; call < 2; ++call) {
        untilItRings();
        EXPECT_EQ(waiting->whoPlays("tap"), "telop_rarerare");
    }
    waiting->dispose();
    for (const auto& [sound, milliseconds] : {std::pair{7, 200}, {5, 2000}, {8, 2666}}) {
        const auto show = open({{FIGHTER, 1}}, sound);
        touch();
        // One and a half frames are 50 ms. At 30 frames a second, 200 ms are 6 frames and 2666 ms
        // are 80, so being one frame early or late is allowed.
        EXPECT_NEAR(untilItRings(), milliseconds, 1.5 * FRAME) << sound;
        show->dispose();
    }
}

TEST_F(Show, EachSoulComesWithItsOwnSpout) {
    const std::vector<Drawn> drawn{{FIGHTER, 2}, {FIGHTER, 3},  {FIGHTER, 4}, {BONUS, 4},
                                   {BONUS, 5},   {MATERIAL, 4}, {MATERIAL, 5}};
    const auto show = open(drawn, 6);
    touch();
    // Rarity alone does not choose the colour: at 4 a fighter gets gold, but a bonus or material
    // unit gets blue and needs 5 for gold.
    for (bool isFirst = true; const std::string spout : {"blue", "silver", "gold", "blue", "gold", "blue", "gold"}) {
        const double pause = untilItRings();
        // The first wait includes the opening of the show and is not judged. The later ones should
        // be 333 ms, which is 10 frames, so 9 to 11 pass.
        EXPECT_TRUE(std::exchange(isFirst, false) || std::abs(pause - 333) < 1.5 * FRAME) << pause;
        EXPECT_EQ(show->whoPlays("spout"), "atSpout_" + spout);
    }
    show->dispose();
}

} // namespace
