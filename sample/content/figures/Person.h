// People: how they are built, dressed and armed.
#pragma once

#include "sample/content/figures/Face.h"
#include "sample/content/figures/Puppet.h"

namespace sample::figures {

// Heights above the ground and half widths, in points.
struct Frame {
    double head, neck, shoulder, waist, hip, knee, ankle;
    double chest, seat; // half widths
    double upperArm, lowerArm, arm, leg;
    double size = 1; // of the head
};
inline constexpr Frame small{101, 72, 66, 49, 41, 25, 9, 14.5, 13, 12.5, 11.5, 11, 14};
inline constexpr Frame slim{141, 111, 105, 78, 67, 38, 10, 14, 12.5, 18, 16, 10, 12.5, 0.98};
inline constexpr Frame standard{137, 107, 101, 74, 62, 36, 10, 17, 14, 17, 15.5, 12, 15};
inline constexpr Frame large{158, 129, 122, 86, 72, 41, 11, 25, 20, 21, 18.5, 15.5, 19};

struct Person;
using Wear = void (*)(Puppet&, const Person&);
void humanHead(Puppet&, const Person&);

struct Person {
    const Frame* frame = &standard;
    Color skin, hair;
    Features face;
    Color cloth, under, trim; // the color they are known by; trousers, linings; metal, hems
    std::vector<Wear> wears;  // hair, clothes, arms, and whatever else they carry
    int grade = 0;            // each grade that they grow into adds to clothes and arms
    Wear head = humanHead;
};

[[nodiscard]] Puppet buildPerson(const Person& person);

// Heads of those who are no people.
void moleHead(Puppet&, const Person&);
void lilyHelmet(Puppet&, const Person&);
void emptyHelmet(Puppet&, const Person&);

// Hair and hats.
void spikyHair(Puppet&, const Person&);
void singedHair(Puppet&, const Person&);
void braids(Puppet&, const Person&);
void shortHair(Puppet&, const Person&);
void sideTail(Puppet&, const Person&);
void elfHair(Puppet&, const Person&);
void sunHair(Puppet&, const Person&);
void veilHair(Puppet&, const Person&);
void curls(Puppet&, const Person&);
void iceHair(Puppet&, const Person&);
void lilyBonnet(Puppet&, const Person&);
void strawHat(Puppet&, const Person&);
void hood(Puppet&, const Person&);
void nightcap(Puppet&, const Person&);
void courierCap(Puppet&, const Person&);

// Clothes.
void apron(Puppet&, const Person&);
void bellDress(Puppet&, const Person&);
void boatJacket(Puppet&, const Person&);
void nightCoat(Puppet&, const Person&);
void plate(Puppet&, const Person&);
void squireCoat(Puppet&, const Person&);
void leafTunic(Puppet&, const Person&);
void pilgrimRobe(Puppet&, const Person&);
void tunerCoat(Puppet&, const Person&);
void courierJacket(Puppet&, const Person&);
void tailcoat(Puppet&, const Person&);
void petalArmour(Puppet&, const Person&);
void guardArmour(Puppet&, const Person&);

// Arms.
void hammer(Puppet&, const Person&);
void sickle(Puppet&, const Person&);
void oar(Puppet&, const Person&);
void lanternPole(Puppet&, const Person&);
void clappers(Puppet&, const Person&);
void swordAndShield(Puppet&, const Person&);
void greatSword(Puppet&, const Person&);
void spear(Puppet&, const Person&);
void bow(Puppet&, const Person&);
void mallet(Puppet&, const Person&);
void tuningForks(Puppet&, const Person&);
void postHorn(Puppet&, const Person&);
void baton(Puppet&, const Person&);
void pick(Puppet&, const Person&);
void halberd(Puppet&, const Person&);
void lilyFists(Puppet&, const Person&);

// Beasts that go along.
void emberFriend(Puppet&, const Person&);
void waterFriend(Puppet&, const Person&);
void leafFriend(Puppet&, const Person&);

} // namespace sample::figures
