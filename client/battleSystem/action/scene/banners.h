// What scenes announce in the middle of the screen, on top of the effect layer.
#pragma once

#include <memory>
#include <string_view>

class BattleContext;
class SkeletalAnimation;

// An armature of the pack "battleAnimation". It stays until the caller takes it away.
[[nodiscard]] std::shared_ptr<SkeletalAnimation> playBanner(BattleContext& context, std::string_view armature,
                                                            bool isOnTop = true);
void playWipe(BattleContext& context, std::string_view armature); // removes itself, and may outlast its scene
