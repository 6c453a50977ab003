// The six who speak in the story, some 700 high and seen from close by.
#pragma once

#include "sample/content/figures/Motion.h"

namespace sample::figures {

struct Speaker {
    int id;
    Puppet (*build)();
    std::vector<Script> motions;
};

[[nodiscard]] const std::vector<Speaker>& speakers();

[[nodiscard]] Puppet linde();
[[nodiscard]] Puppet bronzo();
[[nodiscard]] Puppet soldina();
[[nodiscard]] Puppet korie();
[[nodiscard]] Puppet ferma();
[[nodiscard]] Puppet horun();

} // namespace sample::figures
