// A unit's rarity and charisma, each as a small icon with its number, for light boards.
#pragma once

#include <memory>

class SpriteWrapper;

[[nodiscard]] std::shared_ptr<SpriteWrapper> rarityMark(int rarity);
[[nodiscard]] std::shared_ptr<SpriteWrapper> charismaMark(int charisma);
