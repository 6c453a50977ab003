// Beasts, spirits and materials. Their joints bear the names that people's have: forelegs and wings are arms.
#pragma once

#include "sample/content/figures/Face.h"
#include "sample/content/figures/Puppet.h"

namespace sample::figures {

struct Coat {
    Color main, second, accent;
    int grade = 0; // what they have grown into
    double size = 1;
};

// On four legs.
[[nodiscard]] Puppet deer(const Coat&);
[[nodiscard]] Puppet goat(const Coat&);
struct Person;
[[nodiscard]] Puppet rider(const Person&, const Coat& mount);

// On wings.
[[nodiscard]] Puppet dragon(const Coat&);
[[nodiscard]] Puppet owl(const Coat&);
[[nodiscard]] Puppet moth(const Coat&);
[[nodiscard]] Puppet heron(const Coat&);

// Round, on stubs.
[[nodiscard]] Puppet ember(const Coat&);
[[nodiscard]] Puppet puddle(const Coat&);
[[nodiscard]] Puppet leafling(const Coat&);
[[nodiscard]] Puppet toad(const Coat&);
[[nodiscard]] Puppet crab(const Coat&);
[[nodiscard]] Puppet seal(const Coat&);
[[nodiscard]] Puppet scorpion(const Coat&);
[[nodiscard]] Puppet splinter(const Coat&);
[[nodiscard]] Puppet soundDrop(const Coat&);
[[nodiscard]] Puppet
handBell(const Coat&); // grade 0 round, 1 pointed, 2 like a shield, 3 winged, 4 with a moustache, 5 gilded

[[nodiscard]] Puppet colossus(const Coat&);

} // namespace sample::figures
