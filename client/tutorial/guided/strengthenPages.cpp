// The first walkthrough: the companion is strengthened. Each page opens the one above it, so read from the end.
#include "client/base/TutorialConstant.h"
#include "client/language/getString.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/guided/GuidedHomePage.h"
#include "client/ui/page/growth/UnitStrengthenBaseUnitSelectPage.h"
#include "client/ui/page/growth/UnitStrengthenMaterialSelectPage.h"
#include "client/ui/page/growth/UnitStrengthenPage.h"
#include "client/ui/page/growth/UnitStrengthenResultPage.h"
#include "client/ui/page/unit/UnitMenuPage.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

using Step = TutorialConstant;

// The cursors, from the corner of their controls.
constexpr stage::Point OVER_ENTRY{234, -14}, UNDER_BASE{64, 133}, UNDER_SLOT{61, 134}, UNDER_MATERIAL{58, 134};
// A negative y puts the cursor above its control and a positive one beneath it, as
// TutorialGuide::light() reads the sign.
constexpr stage::Point UNDER_OK_BUTTON{82, 81}, OVER_START_BUTTON{73, -15};

// The last page of this walkthrough. Its talk leads over to the deck walkthrough, whose first page
// is opened by name.
class TutorialUnitStrengthenPage_7 final : public GuidedPage<UnitStrengthenResultPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_7";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.talk({.scene = 21, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_7}, [this] {
            // The guide is ended before the step is passed, so the follow-up is bound to the page;
            // a callback bound to the lit sprite would already be dead.
            _guide.end();
            TutorialProgress::pass(Step::TUTORIAL_ID_BATTLE_DECK_EDIT_1,
                                   whileAlive([] { PageController::addPage("TutorialDeckEditPage_1"); }),
                                   TutorialData::delMaterials);
        });
    }
    // The real page's handler for its skip button is replaced by nothing, so the result can be
    // left only through the talk.
    void triggeredSkipButtonHandler() override {}
};

// The same real page as page 4, now with the materials chosen. The lit start button stands in for
// the real one and runs the canned fusion below.
class TutorialUnitStrengthenPage_6 final : public GuidedPage<UnitStrengthenPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_6";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.talk({.scene = 20, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_6}, [this] {
            _guide.lightButton(stage::make<CommonButtonS>(getString("合成開始"), BUTTON_WIDTH), startButtonPlace(),
                               OVER_START_BUTTON, [this] { executeAnimation(); });
        });
    }
    // No request to the server starts here: the unit data is changed locally and the answer comes
    // from TutorialData. By the time this runs, the tap has already ended the guide, so the
    // animation plays without the dim.
    void executeAnimation() {
        Header::instance().setGold(0); // only the display
        TutorialData::updateUserUnitData();
        const stage::Value answer = TutorialData::getStrengthenAPIDummyData();
        // The result is worked out while the callback is being made, before the animation starts.
        // The callback thus needs neither this page nor its parameter when it opens page 7.
        playFusion(answer, [result = UnitStrengthenResultPage::resultOf(_parameter->base, answer)] {
            PageController::addPage<TutorialUnitStrengthenPage_7>(result);
        });
    }
};

// Has the player press the materials one by one in the fixed order of MATERIAL_IDS. The real list
// lies out of reach under the dim, so no other unit can get into the selection.
class TutorialUnitStrengthenPage_5 final : public GuidedPage<UnitStrengthenMaterialSelectPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_5";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.talk({.scene = 19, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_5}, [this] { lightNext(); });
    }
    // Each material, then "OK".
    void lightNext() {
        // The number of chosen materials is also the index of the next one. With none chosen,
        // MATERIAL_IDS[0] is lit; after the first press the size is 1 and MATERIAL_IDS[1] follows;
        // when the size equals that of the list, the button is lit instead.
        if (_materials.size() == TutorialData::MATERIAL_IDS.size()) {
            _guide.lightButton(
                stage::make<CommonCustomizableButtonM>(getString("OK")), decideButtonPlace(), UNDER_OK_BUTTON, [this] {
                    PageController::addPage<TutorialUnitStrengthenPage_6>({_parameter->base, _materials});
                });
            return;
        }
        const int id = TutorialData::MATERIAL_IDS[_materials.size()];
        // The guide does not end between presses, so icons already pressed stay lit with their
        // numbers. Each works once, so pressing one again cannot add it twice.
        _guide.lightUnit(id, placeOfUnit(id).value(), UNDER_MATERIAL, [this](UnitIcon& icon) {
            // The unit is added before the number is shown, so the first icon gets 1 and not 0.
            // lightNext() comes last, as it counts what has been added.
            _materials.push_back(icon.userUnitData());
            icon.displaySelectingImage(static_cast<int>(_materials.size()));
            showNumbers(_materials);
            lightNext();
        });
    }

    // In the order of pressing. Handed to page 6 together with the base unit.
    Materials _materials;
};

// The base unit is set and no material yet. Tapping the first slot opens the list, and the base
// travels on in the parameter.
class TutorialUnitStrengthenPage_4 final : public GuidedPage<UnitStrengthenPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_4";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.talk({.scene = 18, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_4}, [this] {
            _guide.lightEmptySlot(slotPlace(0), UNDER_SLOT, [this] {
                PageController::addPage<TutorialUnitStrengthenPage_5>({_parameter->base});
            });
        });
    }
};

class TutorialUnitStrengthenPage_3 final : public GuidedPage<UnitStrengthenBaseUnitSelectPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_3";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.talk({.scene = 17, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_3}, [this] {
            // The companion must be on the real page's list, or value() throws.
            const int id = TutorialData::companionId();
            const auto chosen = [this](UnitIcon& icon) {
                _guide.end();
                PageController::addPage<TutorialUnitStrengthenPage_4>({icon.userUnitData()});
            };
            // The last argument adds the party mark to the lit icon; the materials and the recruit
            // are lit without it.
            _guide.lightUnit(id, placeOfUnit(id).value(), UNDER_BASE, chosen, true);
        });
    }
};

class TutorialUnitStrengthenPage_2 final : public GuidedPage<UnitMenuPage> {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_2";

private:
    void guide() override {
        _guide.talk({.scene = 16, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_2, .canSkip = true}, [this] {
            // Used for both the look and the place of the button, so the two cannot drift apart.
            constexpr std::size_t ENTRY = 1; // 強化合成
            _guide.lightButton(makeButton(ENTRY), buttonPlace(ENTRY), OVER_ENTRY,
                               [] { PageController::addPage<TutorialUnitStrengthenPage_3>(); });
        });
    }
};

class TutorialUnitStrengthenPage_1 final : public GuidedHomePage {
public:
    static constexpr std::string_view NAME = "TutorialUnitStrengthenPage_1";

private:
    void guide() override {
        _guide.talk({.scene = 15, .step = Step::TUTORIAL_ID_BATTLE_UNIT_STRENGTHEN_1, .canSkip = true},
                    [this] { _guide.lightUnitTab([] { PageController::addPage<TutorialUnitStrengthenPage_2>(); }); });
    }
};

// Page 1 can be opened by a string through this entry; the later pages follow by type.
const OpensByName<TutorialUnitStrengthenPage_1> byName;

} // namespace
