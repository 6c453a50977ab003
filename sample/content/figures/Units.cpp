/*
 * Builds the list of playable figures on first use by joining rows of looks with the game's data
 * tables. The rows for people and for beasts are plain data; units() turns each into a builder
 * that runs later and a set of motions picked now from its fight or gait. Family, rarity and
 * element come from the table of units by id, so an id used here needs a row there. Guardian rows
 * yield a second, recoloured figure under the next id. One mounted figure is added apart from the
 * rows, and the list is sorted by id at the end.
 */
#include "sample/content/figures/Units.h"

#include "sample/content/figures/Beast.h"
#include "sample/content/figures/BlackBronze.h"
#include "sample/content/figures/Person.h"
#include "sample/world/Names.h"
#include "sample/world/Tables.h"

#include <set>

namespace sample::figures {

namespace {

constexpr Color fair = 0xFBDDC0, pale = 0xF8E6D8, tan = 0xE3A878, sunburnt = 0xEFC198;
constexpr Color brass = 0xD0A24A, gold = 0xE8B84A;

// Named faces are shared by all the rows of one family, so a change here shows in each of its
// grades at once. Fields left out keep the defaults of Features.
const Features brave{.iris = 0x9A5A2A, .brow = 0x7A2E1E, .slant = 1}, keen{.iris = 0x3A78C8, .brow = 0x2E4A7A},
    gentle{.iris = 0x4AA05A, .brow = 0x9A7A3A, .slant = -1}, sunny{.iris = 0xD08A2A, .brow = 0xC8B8A0},
    veiled{.iris = 0x8A5AC0, .brow = 0x3A2E50, .slant = 0.6},
    quick{.iris = 0x5A9A4A, .brow = 0xA0582A, .freckles = true};

// The builder made from a row keeps a reference to its person, so rows must stay in storage that
// lives as long as the list of units.
struct Walker {
    int id;
    Fight fight;
    Person person;
};

// Each row ends with the colors they are known by (cloth, lining, metal), what they wear, and their grade.
// clang-format off
const Walker walkers[] = {
    {1, Fight::Smash, {&small, fair, 0x7A5238, {.iris = 0x8A5A2A, .brow = 0x4A3020, .slant = 0.5},
        0xE8803A, 0x5A4A42, brass, {singedHair, apron, hammer}}},
    {2, Fight::Slash, {&small, fair, 0xA8784A, {.iris = 0x5AA07A, .brow = 0x7A5230, .slant = -1},
        0xFBFBF2, 0xF4EEDC, 0x8FD0A8, {braids, lilyBonnet, bellDress, sickle}}},
    {3, Fight::Smash, {&standard, sunburnt, 0x3A3A4A, {.iris = 0x4A6A9A, .brow = 0x2A2A38},
        0x2E4A7A, 0xF4EEDC, 0xE2BE72, {shortHair, strawHat, boatJacket, oar}}},
    {4, Fight::Wave, {&slim, pale, 0xF2DC8A, {.iris = 0xC89A3A, .brow = 0xA8843A, .slant = -2.4},
        0xF6ECCF, 0xE8D8B0, 0xF2C84A, {shortHair, hood, nightCoat, lanternPole}}},
    {5, Fight::Clap, {&large, 0xE8C0A0, 0x8A8290, {.iris = 0x7A5A8A, .brow = 0x5A5260, .slant = -1, .sleepy = 1},
        0x6A4A78, 0xB8B0C0, 0xD8C8E0, {shortHair, nightcap, nightCoat, clappers}}},

    {21, Fight::Slash, {&standard, fair, 0xB5432E, brave, 0xC8402E, 0x5A4638, brass, {spikyHair, plate, swordAndShield}}},
    {22, Fight::Slash, {&standard, fair, 0xB5432E, brave, 0xC03828, 0x5A4638, 0xD08450, {spikyHair, plate, swordAndShield}, 1}},
    {23, Fight::Smash, {&standard, fair, 0xC03A26, brave, 0xA8242A, 0x4A3230, gold, {spikyHair, plate, greatSword}, 2}},
    {51, Fight::Slash, {&standard, fair, 0xC83A22, brave, 0x98202A, 0x3A2A2E, 0xF0A04A, {spikyHair, plate, swordAndShield, emberFriend}, 3}},

    {24, Fight::Thrust, {&slim, fair, 0x4A76B8, keen, 0x3A6CB8, 0xE8E6E0, 0xC8D0D8, {sideTail, squireCoat, spear}}},
    {25, Fight::Thrust, {&slim, fair, 0x4A76B8, keen, 0x3468BC, 0xE8E6E0, 0xC8D4E0, {sideTail, squireCoat, spear}, 1}},
    {26, Fight::Thrust, {&slim, fair, 0x4A80C8, keen, 0x24469A, 0xE8F0F8, 0xF0EAF4, {sideTail, squireCoat, spear}, 2}},
    {52, Fight::Thrust, {&slim, fair, 0x5A98D8, keen, 0x2A86C8, 0xF4FAFC, 0xF4FAFF, {sideTail, squireCoat, spear, waterFriend}, 3}},

    {27, Fight::Shoot, {&slim, pale, 0xE8CE86, gentle, 0x5A9A4A, 0xE8DEC4, brass, {elfHair, leafTunic, bow}}},
    {28, Fight::Shoot, {&slim, pale, 0xE8CE86, gentle, 0x4A9248, 0xE8DEC4, 0xE8A03A, {elfHair, leafTunic, bow}, 1}},
    {29, Fight::Shoot, {&slim, pale, 0xF0DA92, gentle, 0x1E8A60, 0xF4F0DC, gold, {elfHair, leafTunic, bow}, 2}},
    {53, Fight::Shoot, {&slim, pale, 0xF0DA92, gentle, 0x6A8A3A, 0xF4F0DC, gold, {elfHair, leafTunic, bow, leafFriend}, 3}},

    {30, Fight::Smash, {&slim, tan, 0xF6F2EA, sunny, 0xFBF6EA, 0xE8D8B0, 0xF0A030, {sunHair, pilgrimRobe, mallet}}},
    {31, Fight::Smash, {&slim, tan, 0xFBF8F0, sunny, 0xFFFDF6, 0xE8D8B0, gold, {sunHair, pilgrimRobe, mallet}, 1}},
    {33, Fight::Slash, {&standard, pale, 0x4A3A66, veiled, 0x5A4486, 0x9A7ACC, 0xB8C4D4, {veilHair, tunerCoat, tuningForks}}},
    {34, Fight::Slash, {&standard, pale, 0x3A2E58, veiled, 0x2E2838, 0x9A5AD8, 0xC8C8E4, {veilHair, tunerCoat, tuningForks}, 1}},
    {70, Fight::Blare, {&slim, fair, 0xD8783A, quick, 0x4A9A4A, 0x7A5A3A, brass, {curls, courierCap, courierJacket, postHorn}}},
    {71, Fight::Blare, {&slim, fair, 0xE0803A, quick, 0x2E9050, 0x7A5A3A, gold, {curls, courierCap, courierJacket, postHorn}, 1}},

    {91, Fight::Punch, {&large, 0, 0, {}, 0xF8FAF0, 0x6A8A5A, 0x6FB070, {petalArmour, lilyFists}, 0, lilyHelmet}},
    {103, Fight::Smash, {&small, 0xF0C0A8, 0x6A5A58, {.iris = 0x3A2A2A, .brow = {0, 0}, .far = {-26, -12, 9, 13}, .near = {-2, -12, 11, 14}, .smile = 0, .whites = false},
        0xD8783A, 0x5A4A42, 0xE8A03A, {apron, pick}, 0, moleHead}},
    {109, Fight::Wave, {&slim, 0xD8ECF6, 0xB8E4F4, {.iris = 0x3A88B8, .brow = 0x6AA0C0, .slant = 2},
        0x2E3448, 0x2A2A3A, 0x7AC8E8, {iceHair, tailcoat, baton}}},
    {113, Fight::Smash, {&large, 0, 0, {}, 0x8A96AC, 0x8A5AC8, 0xB8A8D0, {guardArmour, halberd}, 0, emptyHelmet}},
};

// Matches row 31 except for the metal color, which is pink here instead of gold. It stays out of
// the walkers because it needs a mount and mounted motions.
const Person saintRider{&slim, tan, 0xFBF8F0, sunny, 0xFFFDF6, 0xE8D8B0, 0xF0A8B4, {sunHair, pilgrimRobe, mallet}, 1};

// Wings and Breath share one set of motions, as do Leap and Puff; the second of each pair only
// switches a flag on.
enum class Gait { Fours, Wings, Breath, Leap, Puff, Colossus };

// The builder is a plain function pointer, so it can carry no state: whatever sets two rows with
// the same builder apart must stand in the coat.
struct Creature {
    int id;
    Gait gait;
    Puppet (*build)(const Coat&);
    Coat coat;
};

const Creature creatures[] = {
    {44, Gait::Fours, deer, {0xFBEFD2, 0xF2B0A8, brass, 0, 0.82}},
    {45, Gait::Fours, deer, {0xFBEED0, 0xE8B04A, gold, 1, 0.98}},
    {46, Gait::Fours, deer, {0xFFFDF4, 0xE8B84A, gold, 2, 1.12}},
    {81, Gait::Breath, dragon, {0xF6EAD0, 0xD0A24A, 0x3FA098, 0, 1}},
    {82, Gait::Breath, dragon, {0xFFFDF6, 0xF0C050, 0x2FA8A8, 1, 1.1}},
    {118, Gait::Leap, splinter, {0x7A6448, 0xB08A50, 0xB06AF0, 0, 1.3}},
    {119, Gait::Colossus, colossus, {0x8A7048, 0xB8944E, 0xA864F0, 0, 0.94}},
    {120, Gait::Colossus, colossus, {0x4A4044, 0x8A6E4A, 0xFF4A2A, 1, 0.94}},
    {121, Gait::Leap, ember, {0xF2843A, 0x4A3A3A, 0, 0, 1.25}},
    {122, Gait::Leap, ember, {0xF69A3A, 0xC8842A, 0, 1, 1.3}},
    {123, Gait::Leap, puddle, {0x6FCBE0, 0xFFFFFF, 0, 0, 1.25}},
    {124, Gait::Leap, puddle, {0x62C4E4, 0xE8F4FA, 0, 1, 1.3}},
    {125, Gait::Leap, leafling, {0x9ACC4A, 0x8A5A34, 0, 0, 1.25}},
    {126, Gait::Leap, leafling, {0x62B04A, 0x8A5A34, 0xF2A0B8, 1, 1.3}},

    {93, Gait::Breath, owl, {0x9A6E44, 0xD8A848, 0, 0, 1.15}},
    {95, Gait::Puff, toad, {0xB0603A, 0, 0, 0, 1}},
    {97, Gait::Puff, crab, {0xF08A6A, 0x4A90C8, 0, 0, 1.1}},
    {99, Gait::Fours, goat, {0xA8D0EC, 0xF6FAFC, 0xC8B088, 0, 1.1}},
    {101, Gait::Puff, seal, {0x8AA4B8, 0xF2C83A, 0, 0, 1}},
    {105, Gait::Breath, moth, {0x3A3858, 0xF4E8CC, 0x9A6AC8, 0, 1.1}},
    {107, Gait::Wings, heron, {0xD8DCE8, 0x8A70B8, 0, 0, 1}},
    {111, Gait::Puff, scorpion, {0xEBC878, 0xD8A040, 0, 0, 1.1}},

    {129, Gait::Leap, soundDrop, {0xF6D24A, 0, 0, 0, 1.35}},
    {130, Gait::Leap, soundDrop, {0x9A72CC, 0, 0, 0, 1.35}},
    {131, Gait::Leap, soundDrop, {0xF0664A, 0, 0, 0, 1.35}},
    {132, Gait::Leap, soundDrop, {0x7CC45A, 0, 0, 0, 1.35}},
    {133, Gait::Leap, soundDrop, {0x52A8E4, 0, 0, 0, 1.35}},
    {136, Gait::Leap, soundDrop, {0x62B468, 0, 0, 1, 2.3}},
    {140, Gait::Leap, handBell, {0xF2D06B, 0, 0xFFF6D8, 0, 1.35}},
    {141, Gait::Leap, handBell, {0xEA6A4A, 0, 0xFFD89A, 1, 1.35}},
    {142, Gait::Leap, handBell, {0x7AB85A, 0, 0xE8F0B8, 2, 1.35}},
    {143, Gait::Leap, handBell, {0x5AA4DC, 0, 0xE0F4FF, 3, 1.35}},
    {144, Gait::Leap, handBell, {0xE8B84A, 0, 0xFFF2C0, 4, 1.9}},
    {145, Gait::Leap, handBell, {0xF6C83A, 0, 0xFFF8D0, 5, 1.35}},
    {146, Gait::Leap, handBell, {0xFFC62A, 0, 0xFFFBE0, 5, 1.95}},
};
// clang-format on

std::vector<Script> motionsOf(const Creature& it) {
    // There is no default case, so a compiler that warns about unhandled enumerators can point
    // here when a gait is added.
    switch (it.gait) {
    case Gait::Fours:
        return motionsOnFours();
    case Gait::Wings:
    case Gait::Breath:
        return motionsOnWings(it.gait == Gait::Breath);
    case Gait::Leap:
    case Gait::Puff:
        return motionsOnStubs(it.gait == Gait::Puff);
    case Gait::Colossus:
        // The grade is reduced to yes or no: 0 gives the plain set, and 1 or more the other.
        return motionsOfColossus(it.coat.grade > 0);
    }
    // Reached only by a value that is none of the named gaits; such a creature would have no
    // motions.
    return {};
}

// Guardians wait a second time on the hard road.
bool isGuardian(int id) {
    // Both ends count. The rows in this range use the odd ids 91, 93 and so on to 113, which
    // leaves the even ids 92 to 114 for the second forms. A row with an even id in between would
    // collide with one of those.
    return id >= 91 && id <= 113;
}

} // namespace

// The qualifier matters: plain units() would find the list of figures below, where at() counts
// positions and not ids.
std::string fileId(const Unit& unit) {
    return sample::units().at(unit.id).mst_unit_file_id;
}

// The static local is filled by the first call and never again, so the data tables must be loaded
// before that. Later calls return the same vector, and references into it stay valid.
const std::vector<Unit>& units() {
    static const std::vector<Unit> all = [] {
        // Gathered once up front, so that each figure needs one lookup instead of a walk through
        // all rows. Repeated rows for a unit collapse into one entry.
        std::set<int> withPicture;
        for (const auto& row : masterRows<MUnitClientDataModelData>())
            if (row.has_picture == 1) withPicture.insert(row.mst_unit_id);
        std::vector<Unit> result;
        // The values follow the order of the members of Unit, so reordering that struct means
        // reordering them here too.
        const auto add = [&](int id, const std::function<Puppet()>& build, const std::vector<Script>& motions) {
            const MUnitModelData& row = sample::units().at(id);
            result.push_back({id, row.root_unit_id, row.def_rarity, row.def_attribute, build, motions,
                              withPicture.contains(id), sample::isColossus(row)});
        };
        // Adds the figure itself and, for a guardian, its second form: row 91 gives 91 and 92,
        // while row 44 gives only 44.
        const auto addRoad = [&](int id, const std::function<Puppet()>& build, const std::vector<Script>& motions) {
            add(id, build, motions);
            if (!isGuardian(id)) return;
            // The light takes the element of the first form, whereas the element listed for the
            // second form comes from its own row, id + 1.
            const Color light = colors::element(sample::units().at(id).def_attribute).lit(0.42);
            // Copying build into the lambda is needed, because the parameter refers to a temporary
            // that is gone once addRoad returns. Each call builds a fresh puppet and then
            // recolours it.
            add(
                id + 1, [=] { return ofBlackBronze(build(), light); }, motions);
        };
        // Capturing by reference is sound here, since it names an element of the table at
        // namespace scope and not a copy made by the loop.
        for (const Walker& it : walkers)
            addRoad(
                it.id, [&it] { return buildPerson(it.person); }, motionsOnFoot(it.fight));
        // The motions are worked out now, but the puppet only when the builder is called.
        for (const Creature& it : creatures)
            addRoad(
                it.id, [&it] { return it.build(it.coat); }, motionsOf(it));
        // Goes through add and not addRoad, as the figure is no guardian and has no second form.
        add(
            54,
            [] {
                return rider(saintRider, {0xFFFDF4, 0xF2B8C0, gold, 1, 1.25});
            },
            motionsMounted(Fight::Smash));
        // Rows are grouped by family, so 51 is added before 24, and the second forms come in
        // between. The ids are all different, so it does not matter that std::sort may swap
        // equals.
        std::sort(result.begin(), result.end(), [](const Unit& a, const Unit& b) { return a.id < b.id; });
        return result;
    }();
    return all;
}

} // namespace sample::figures
