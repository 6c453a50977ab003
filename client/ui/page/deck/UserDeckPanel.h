// One deck as a page of the pager: its four slots, and the skill of its leader. Slots count from 0, the leader's.
#pragma once

#include "client/database/data/player.h"
#include "client/ui/widgets/wrappers.h"

#include <array>
#include <optional>

class UserDeckPanel final : public SpriteWrapper {
public:
    static constexpr int SLOTS = 4;

    // None for an empty slot, and for one that names no unit of the player.
    [[nodiscard]] static std::optional<TUserUnitModelData> getUserUnitData(const TUserDeckModelData& deck, int slot);
    [[nodiscard]] static stage::Point slotPlace(int slot); // on the screen

    UserDeckPanel(const TUserDeckModelData& deck, int partyNumber);

    // The unit's icon of each slot, or the picture of an empty one.
    [[nodiscard]] const auto& getThumbnailInstanceArray() const { return _thumbnails; }

private:
    template <class Child> std::shared_ptr<Child> put(std::shared_ptr<Child> child, stage::Point place);
    void addSlot(int slot, const std::optional<TUserUnitModelData>& unit);
    void addLeaderSkill(const TUserUnitModelData& leader);

    std::vector<std::shared_ptr<stage::DisplayObject>> _thumbnails;
};
