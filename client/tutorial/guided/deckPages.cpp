// The second walkthrough: the recruit joins the deck. Each page opens the one above it, so read from the end.
#include "client/base/TutorialConstant.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/guided/GuidedHomePage.h"
#include "client/ui/page/deck/DeckEditConfirmPage.h"
#include "client/ui/page/deck/DeckEditPage.h"
#include "client/ui/page/deck/DeckUnitSelectPage.h"
#include "client/ui/page/deck/UserDeckPanel.h"
#include "client/ui/page/unit/UnitMenuPage.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

using Step = TutorialConstant;

// Page 3 lights this slot and hands the same number to page 4, so the two have to agree.
constexpr int SLOT = 1; // beside the leader
// The cursors, from the corner of their controls.
constexpr stage::Point OVER_ENTRY{226, -14}, UNDER_SLOT{63, 130}, UNDER_UNIT{64, 133}, UNDER_BUTTON{83, 80};

// The last page of the walkthrough. After its talk the progress moves on to the second battle, and
// the field page is opened by its name.
class TutorialDeckEditPage_6 final : public GuidedPage<DeckEditPage> {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_6";

    // The hold on the hidden bars is given up before the base ends the guide and releases its own
    // lock.
    void dispose() override {
        _hiddenBars.reset();
        GuidedPage::dispose();
    }

private:
    void guide() override {
        _guide.talk({.scene = 24, .step = Step::TUTORIAL_ID_BATTLE_DECK_EDIT_7, .canSkip = true}, [this] {
            // The dim goes before the progress is passed on. Until the next page opens, touches
            // are still kept off because hit() of a guided page returns null.
            _guide.end();
            TutorialProgress::pass(Step::TUTORIAL_ID_BATTLE_SECOND_1, whileAlive([this] {
                                       // The bars are hidden only when the step has been passed,
                                       // just before the field page opens, and the member keeps
                                       // them so until dispose().
                                       _hiddenBars.emplace();
                                       PageController::addPage("TutorialFieldPage");
                                   }));
        });
    }

    std::optional<HiddenBars> _hiddenBars;
};

class TutorialDeckEditPage_5 final : public GuidedPage<DeckEditConfirmPage> {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_5";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        _guide.lightButton(stage::make<CommonButtonM>(getString("これにする")), decideButtonPlace(), UNDER_BUTTON, [] {
            // The changed deck data is set before page 6 opens, because that is a deck page again
            // and has to find the recruit in place.
            TutorialData::setAfterDeckData();
            PageController::addPage<TutorialDeckEditPage_6>();
        });
    }
};

class TutorialDeckEditPage_4 final : public GuidedPage<DeckUnitSelectPage> {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_4";
    using GuidedPage::GuidedPage;

private:
    void guide() override {
        // The recruit must be on the list of the real page: value() throws when placeOfUnit()
        // finds no place for it.
        constexpr int UNIT = TutorialData::RECRUIT_ID;
        _guide.lightUnit(UNIT, placeOfUnit(UNIT).value(), UNDER_UNIT, [this](UnitIcon& icon) {
            _guide.end();
            PageController::addPage<TutorialDeckEditPage_5>(
                {_parameter->deck, _parameter->slotIndex, _parameter->unitInSlot, icon.userUnitData()});
        });
    }
};

// The deck page before the change; page 6 shows the same real page after it. Here the talk leads
// to an empty slot laid over the real one.
class TutorialDeckEditPage_3 final : public GuidedPage<DeckEditPage> {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_3";

private:
    void guide() override {
        _guide.talk({.scene = 23, .step = Step::TUTORIAL_ID_BATTLE_DECK_EDIT_4},
                    [this] { _guide.lightEmptySlot(UserDeckPanel::slotPlace(SLOT), UNDER_SLOT, chooseUnit); });
    }
    static void chooseUnit() {
        // A deck must exist, or value() throws. It is made the primary one before the selection
        // page opens.
        const TUserDeckModelData deck = TUserDeckModel::findone().value();
        TUserDeckModel::setPrimaryFlagById(deck.user_deck_id);
        // Page 4 receives the deck, the slot and whoever stands in it now. It passes these on
        // unchanged to page 5 and adds the unit that was pressed.
        PageController::addPage<TutorialDeckEditPage_4>({deck, 0, SLOT, UserDeckPanel::getUserUnitData(deck, SLOT)});
    }
};

class TutorialDeckEditPage_2 final : public GuidedPage<UnitMenuPage> {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_2";

private:
    void guide() override {
        // The same index goes to makeButton() and buttonPlace(), so the lit button matches the
        // real entry beneath it. There is no talk here; the button is lit at once.
        constexpr std::size_t ENTRY = 0; // 編成
        _guide.lightButton(makeButton(ENTRY), buttonPlace(ENTRY), OVER_ENTRY,
                           [] { PageController::addPage<TutorialDeckEditPage_3>(); });
    }
};

class TutorialDeckEditPage_1 final : public GuidedHomePage {
public:
    static constexpr std::string_view NAME = "TutorialDeckEditPage_1";

private:
    void guide() override {
        Header::instance().setGold(0); // spent on the fusion
        _guide.talk({.scene = 22, .step = Step::TUTORIAL_ID_BATTLE_DECK_EDIT_2, .canSkip = true},
                    [this] { _guide.lightUnitTab([] { PageController::addPage<TutorialDeckEditPage_2>(); }); });
    }
};

// Lets the last page of the strengthening walkthrough open this one by a string. The other pages
// here are opened by type and need no such entry.
const OpensByName<TutorialDeckEditPage_1> byName;

} // namespace
