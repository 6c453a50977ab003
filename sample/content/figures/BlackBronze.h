// The look that guardians have on the hard road.
#pragma once

#include "sample/content/figures/Puppet.h"

namespace sample::figures {

// The same figure cast in black bronze; light shines from every seam. Its eyes stay as they were.
[[nodiscard]] Puppet ofBlackBronze(Puppet puppet, const Color& light);

} // namespace sample::figures
