// Leads the player through one real page: a dim over all of it, a talk, then a copy of the one control that goes on,
// lit above the dim and pointed at.
//
//     class TutorialShopPage final : public GuidedPage<ShopPage> {
//         void guide() override {
//             _guide.talk({.scene = 16, .step = 19}, [this] {
//                 _guide.lightButton(stage::make<CommonButtonM>(…), place, cursor, [] { … });
//             });
//         }
//     };
#pragma once

#include "client/ui/shell/LockedBars.h"
#include "client/ui/widgets/wrappers.h"

class UnitIcon;

class TutorialGuide final {
public:
    using Callback = std::function<void()>;
    struct Talk {
        int scene, step;
        bool canSkip = false;
    };

    void begin(); // dims
    void talk(const Talk& which, Callback ended);
    // Each control works once. `place` is on the screen, `cursor` counts from there: above the control, it points down.
    // A button acts on its tap, when the guide has ended; an icon on the press, and the guide goes on.
    void lightButton(const std::shared_ptr<stage::DisplayObject>& button, stage::Point place, stage::Point cursor,
                     Callback tapped);
    void lightUnit(int userUnitId, stage::Point place, stage::Point cursor, std::function<void(UnitIcon&)> pressed,
                   bool isInParty = false);
    void end(); // takes away all that it has shown; may be repeated

    // The controls that both walkthroughs have.
    void lightUnitTab(Callback tapped);
    void lightEmptySlot(stage::Point place, stage::Point cursor, Callback tapped);

private:
    void light(const std::shared_ptr<stage::DisplayObject>& control, stage::Point place, stage::Point cursor);

    std::shared_ptr<SpriteWrapper> _lit; // on layer 60, above the dim
};

// Nothing of the real page, the header or the footer takes a touch, also while the dim is away.
template <class RealPage> class GuidedPage : public RealPage {
public:
    using RealPage::RealPage;

    [[nodiscard]] stage::DisplayObject* hit(stage::Point) override { return nullptr; }
    void dispose() override {
        _guide.end();
        _lockedBars.release();
        RealPage::dispose();
    }

protected:
    virtual void guide() = 0;
    void creationCompleteHandler() override {
        RealPage::creationCompleteHandler();
        _guide.begin();
        guide();
    }

    TutorialGuide _guide;

private:
    LockedBars _lockedBars;
};
