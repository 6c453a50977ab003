// The show of a draw: an orb waits for a touch, flashes by the best rarity, and lets out a soul for each unit; another
// touch skips that. It stays under the result until that is closed, and ends without a word when the page goes.
//
//     LayerViewBase::open<GachaAnimationBase>(GachaAnimationBase::GACHA_TYPE_RARE, drawn, ended);
#pragma once

#include "client/server/api/shop/shop.h"
#include "client/ui/page/gacha/ResultGachaUnitData.h"
#include "client/ui/shell/LayerViewBase.h"
#include "stage/loop/Tween.h"

class GachaResultBase;
class GachaSoulAppearanceAnimation;

class GachaAnimationBase : public LayerViewBase {
public:
    enum Type { GACHA_TYPE_NORMAL, GACHA_TYPE_RARE };

    // The units are stored already. Throws when there are none.
    GachaAnimationBase(Type type, DrawnUnits drawn, Callback ended = nullptr);
    void dispose() override;

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;

private:
    using Figure = std::shared_ptr<SkeletalAnimation>;

    [[nodiscard]] Figure addFigure(std::string_view armature, stage::Point place);
    void makeSouls();
    void fadeBars(double alpha);
    void after(double milliseconds, Callback step); // unless the show has been skipped by then

    void startOverallDisplay();
    void keepWaiting();
    void touchBeganSymbolHandler();
    void releaseSoul(std::size_t index);
    void blackOut();
    void makeGachaResult();
    void hideThisContents();

    const Type _type;
    const DrawnUnits _drawn;
    Callback _ended;
    std::vector<ResultGachaUnitData> _resultGachaUnitDataArray;
    int _maxRarity = 0;
    bool _wasTouched = false;
    Figure _orb, _caption;
    std::shared_ptr<stage::DisplayObject> _background, _prompt;
    std::vector<Figure> _spouts; // by their type
    std::vector<std::shared_ptr<GachaSoulAppearanceAnimation>> _souls;
    std::vector<stage::Tween> _barFades;
    std::shared_ptr<GachaResultBase> _result;
};
