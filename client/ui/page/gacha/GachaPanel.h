// One category of draws: its banner, what the player has to pay with, and one or two buttons. It leads from the
// question through the request to the show.
#pragma once

#include "client/database/data/shop.h"
#include "client/ui/widgets/wrappers.h"

#include <array>

class TextFieldMountedButton;
class VantorAssetManager;

namespace stage {
class Value;
}

void alertIfUnitBoxOver();

class GachaPanel final : public SpriteWrapper {
public:
    // For orbs, unless the first category is 0. The asset manager is the page's, and has the banner.
    GachaPanel(VantorAssetManager& assetManager, std::function<void(bool isRareGacha)> completeGachaAPICallback,
               int rareGachaCategoryId, int friendGachaCategoryId = 0);

    [[nodiscard]] static std::string bannerName(int categoryId);
    void updateGachaPanelLayout(); // to the balance as it is now
    void dispose() override;

private:
    struct Button {
        std::shared_ptr<TextFieldMountedButton> view;
        int count = 0; // of units
    };

    [[nodiscard]] int balance() const;
    void addContents(int categoryId);
    void triggeredGachaExecuteButtonHandler(std::size_t index);
    void execute(const MGachaModelData& row, int num);
    void completeExecuteGachaAPICallback(const stage::Value& answer);
    void completeAnimationCallback();

    const bool _isRareGacha;
    VantorAssetManager& _assetManager;
    std::function<void(bool)> _completeGachaAPICallback;
    std::vector<MGachaModelData> _gachaMasterData;
    std::shared_ptr<TextFieldWrapper> _haveItemCountTextField;
    std::array<Button, 2> _buttons;
};
