// One page of the party dialog: a deck and the accompanying unit, each with its leader skill. Its origin is the
// screen's, and it takes no touches.
#pragma once

#include "client/ui/widgets/wrappers.h"

class PlateCaptionBoard;
struct TUserDeckModelData;
struct TUserFriendListModelData;

class DeckListItem final : public SpriteWrapper {
public:
    // Only a union attack may have nobody who accompanies.
    DeckListItem(const TUserDeckModelData& deckData, const TUserFriendListModelData* accompanyData,
                 bool unionBattleFlag = false);

    [[nodiscard]] const std::string& deckCaptionLabel() const;
    void setDeckCaptionLabel(const std::string& text);

private:
    void addParty(const TUserDeckModelData& deck, stage::Point place);
    void addAccompany(const TUserFriendListModelData* player, bool isUnionBattle, stage::Point place);

    std::shared_ptr<PlateCaptionBoard> _caption;
};
