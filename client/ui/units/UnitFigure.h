// A unit as it stands before the player: facing right, in its own size and proportions, waiting. Its origin is between
// its feet.
//
//     UnitFigure::enqueue(packs, unit);
//     … // once they are loaded
//     const auto figure = addChild(stage::make<UnitFigure>(packs, unit, UnitFigure::LARGE));
//     figure->setPosition(262 + figure->baseOffsetX(), 464);
#pragma once

#include "client/ui/widgets/SkeletalAnimation.h"

class SkeletalAssetManager;
struct MUnitModelData;

class UnitFigure final : public SkeletalAnimation {
public:
    static constexpr double LARGE = 1.85; // times its size in a battle, where a unit is shown for its own sake

    static void enqueue(SkeletalAssetManager& packs, const MUnitModelData& unit);
    // Without its pack it shows nothing; without a row of client data it is as it was drawn.
    UnitFigure(const SkeletalAssetManager& packs, const MUnitModelData& unit, double scale = 1);

    // A taller figure is drawn smaller, so that its head stays in sight.
    void keepWithin(double height);
    // The boxes of all that is seen of it, or of the bones whose names end so, where its parent has it. Its own bounds
    // would count its glow and the transparent pictures of its attacks too.
    [[nodiscard]] std::vector<stage::Rect> parts(std::string_view bone = {}) const;

    // How far to the right of a place it must stand to look centred there.
    [[nodiscard]] int baseOffsetX() const { return _baseOffsetX; }

private:
    int _baseOffsetX = 0;
};
