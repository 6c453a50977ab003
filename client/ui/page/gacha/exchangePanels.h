// One offer of the medal exchange: a picture, what there is to say, the end of its time, and the button that leads
// through the exchange. The button's name is "offer-" and the row's id.
#pragma once

#include "client/database/data/shop.h"
#include "client/database/data/units.h"
#include "client/ui/widgets/wrappers.h"

class ExchangeMedalForItemPanel;
class SkeletalAssetManager;

class ExchangeItemPanelBase : public SpriteWrapper {
protected:
    ExchangeItemPanelBase(MMedalShopItemModelData row, ExchangeMedalForItemPanel& basePanel);

    [[nodiscard]] virtual std::string getItemName() const = 0;
    [[nodiscard]] static std::string getTimeString(const std::string& time);

private:
    void triggeredExchangeButtonHandler();
    void triggeredYesButtonCallback();

    const MMedalShopItemModelData _mMedalShopItemModelData;
    ExchangeMedalForItemPanel& _basePanel;
};

// A long touch on the figure or the icon shows the unit as it would arrive.
class ExchangeUnitPanel final : public ExchangeItemPanelBase {
public:
    ExchangeUnitPanel(const MMedalShopItemModelData& row, ExchangeMedalForItemPanel& basePanel, MUnitModelData unit);

    void loadFigure();
    void dispose() override;

private:
    [[nodiscard]] std::string getItemName() const override { return _unit.name; }
    void addFacts();
    void showPreview() const;

    const MUnitModelData _unit;
    std::shared_ptr<SkeletalAssetManager> _packs;
    std::shared_ptr<SpriteWrapper> _figureArea;
};

class ExchangeOtherItemPanel final : public ExchangeItemPanelBase {
public:
    ExchangeOtherItemPanel(const MMedalShopItemModelData& row, ExchangeMedalForItemPanel& basePanel);

private:
    [[nodiscard]] std::string getItemName() const override { return _itemName; }

    const std::string _itemName;
};
