// The list, its orders, and a unit's details.
#include "client/database/model/device.h"
#include "client/database/model/units.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/server/data/UnionDefenseDeckData.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/detail/detailParts.h"
#include "stage/skeletal/Armature.h"
#include "tests/journeys/units/UnitsJourney.h"
#include "tests/support/RandomPlayer.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

stage::DisplayObject& dialog() {
    // Needs an open dialog, as the pointer is followed unchecked.
    return *DialogController::currentDialog();
}

TEST_F(Units, TheListStepsThroughTenOrdersAndAllListsKeepTheLast) {
    using Unit = const TUserUnitModelData&;
    using Master = const MUnitModelData&;
    // The rows stand in the order in which the button steps through the sortings. Each function
    // gives a key that must rise along the list, so values shown from high to low are negated. The
    // day of receipt is replaced by the id modulo 7, in line with the dates given to the units
    // below.
    const std::pair<const char*, std::function<int(Unit, Master)>> orders[] = {
        {"レベル", [](Unit it, Master) { return -it.level; }},
        {"HP", [](Unit it, Master) { return -it.hp - it.bonus_hp; }},
        {"攻撃力", [](Unit it, Master) { return -it.attack - it.bonus_attack; }},
        {"防御力", [](Unit it, Master) { return -it.defense - it.bonus_defense; }},
        {"スピード", [](Unit it, Master) { return -it.speed - it.bonus_speed; }},
        {"レアリティ", [](Unit, Master it) { return -it.def_rarity; }},
        {"カリスマ", [](Unit it, Master) { return -it.charisma; }},
        {"入手順", [](Unit it, Master) { return -(it.user_unit_id % 7); }},
        {"属性", [](Unit, Master it) { return it.def_attribute; }},
        {"タイプ", [](Unit, Master it) { return it.def_unit_type; }},
    };
    world.changePlayer("otori", [](sample::Player& player, sample::GameServer&) {
        for (TUserUnitModelData& unit : player.units) {
            // Spreads the units over seven days by id. Id 17 has remainder 3, so it gets the date
            // 2015-06-03 and a bonus of 450 on each value. Remainders 0 and 1 get texts that are
            // no dates, and these units must come last in the order of receipt.
            const int day = unit.user_unit_id % 7;
            unit.created = day == 0 ? "" : day == 1 ? "long ago" : "2015-06-0" + std::to_string(day) + " 10:00:00";
            unit.bonus_hp = unit.bonus_attack = unit.bonus_defense = unit.bonus_speed = 150 * day;
        }
    });
    comeHome("otori");
    open("ユニット一覧");
    const auto keys = UnitScrollView::sortTypeKeyArray();
    for (const auto& order : orders) {
        EXPECT_TRUE(hand.shows(order.first));
        // The loop runs over references into the array, so the difference of addresses is the
        // row's index.
        EXPECT_EQ(grid().sortType(), keys.at(static_cast<std::size_t>(&order - orders)));
        std::vector<std::tuple<int, int, int>> ranks;
        for (const auto& row : grid().userUnitDataListArray()) {
            Unit unit = row.icon->userUnitData();
            // Six icons fill a row and rows are 140 apart. The eighth icon finds seven ranks
            // recorded, 7 / 6 is 1, and so its y is 151.
            EXPECT_EQ(row.icon->y(), 11 + 140 * (std::ssize(ranks) / 6));
            // Equal keys are ordered by kind and then by the unit's own id, so the expected order
            // is complete and leaves nothing to chance.
            ranks.emplace_back(order.second(unit, *row.icon->masterUnitData), unit.mst_unit_id, unit.user_unit_id);
        }
        EXPECT_EQ(ranks.size(), playerOnServer().units.size());
        EXPECT_TRUE(std::ranges::is_sorted(ranks)) << order.first;
        tap("表示順変更");
    }
    // Ten presses lead once round all the orders and back to the first.
    EXPECT_EQ(grid().sortType(), "level");
    // One more press chooses the order by hit points. The page for selling must use it too, and it
    // has to outlive a restart.
    tap("表示順変更");
    const std::vector<int> byHitPoints = listed();
    back();
    EXPECT_EQ(PageController::getStack().size(), 1U);
    tap("売却");
    rest();
    EXPECT_EQ(listed(), byHitPoints);

    killAndStartAgain();
    comeHome();
    open("ユニット一覧");
    EXPECT_EQ(listed(), byHitPoints);
    expectSameAsServer();
}

TEST_F(Units, AGridMarksGreysAndFillsOverSomeFrames) {
    comeHome("kayoi");
    open("ユニット一覧");
    const auto decks = TUserDeckModel::find();
    const int spare = listed().back(), leader = decks[0].position_1;
    // Leaves the second party with one member, so the marks counted below can be told from those
    // of the first party.
    TUserDeckModel::update({{"user_deck_id", decks[1].user_deck_id}},
                           {{"position_1", leader}, {"position_2", 0}, {"position_3", 0}, {"position_4", 0}});
    UnionDefenseDeckData::instance().position2UnitId = spare;
    // A unit whose kind has no master data. The grid must still build an icon for it, and must not
    // let it be picked.
    TUserUnitModel::replace(TUserUnitModelData{.user_unit_id = 7, .mst_unit_id = 9999, .level = 99});
    // An unknown order in the settings must fall back to the level.
    TUserGameSettingModel::setValue(&TUserGameSettingModelData::unit_list_sort_type, "nonsense");
    const auto shown = [](UnitScrollView::Options options) {
        return PageController::currentPage()->addChild(create<UnitScrollView>(std::move(options)));
    };
    const auto marked = [](const UnitScrollView& view) {
        return std::ranges::count_if(view.userUnitDataListArray(), &UnitScrollView::Row::deckUnitFlag);
    };

    auto view = shown({.kind = UnitScrollView::OneChoice{"外す"},
                       .unselectableFunctionArray = {UnitListUnselectableFunctionData::checkCharismaShortage(2)},
                       .userDeckId = decks[1].user_deck_id});
    EXPECT_EQ(view->sortType(), "level");
    view->setSortType("def_attribute");
    EXPECT_EQ(view->userUnitDataListArray()[0].icon, view->iconOf(0)) << "the blank cell stays first";
    EXPECT_EQ(marked(*view), 2) << "the one member of that deck, and the unit that is lent";
    // The condition asks for a charisma of 2, so exactly the icons below that are grey, whatever
    // their place.
    for (const auto& row : view->userUnitDataListArray())
        EXPECT_EQ(row.icon->unselectableColorFlag(), row.icon->userUnitData().charisma < 2);
    view->removeFromParent(true);

    view = shown({.kind = UnitScrollView::Picks{2}});
    EXPECT_TRUE(view->iconOf(7)->unselectableColorFlag() && view->iconOf(spare)->unselectableColorFlag());
    view->removeFromParent(true);

    const int kind = TUserUnitModel::findone({{"user_unit_id", spare}})->mst_unit_id;
    // Removes the existing units of this kind first, so the 1031 inserted next are all that the
    // condition can find.
    TUserUnitModel::del({{"mst_unit_id", kind}});
    {
        // One transaction for all the rows, so they are stored together at the commit.
        ARTransaction all = TUserUnitModel::begin();
        for (int i = 0; i < 1031; ++i) TUserUnitModel::insert({.user_unit_id = 1000000 + i, .mst_unit_id = kind});
        all.commit();
    }
    view = shown({.displayConditionArray = {UnitListCondition(&TUserUnitModelData::mst_unit_id, kind)}});
    std::vector<int> icons;
    // The icons are counted before each frame is run. The grid starts with 1000, adds 30 in a
    // frame and then the last one, so a long list does not hold up a single frame.
    for (int frame = 0; frame < 3; ++frame, hand.frames(1)) icons.push_back(view->numContents());
    EXPECT_THAT(icons, ElementsAre(1000, 1030, 1031));
}

TEST_F(Units, DetailsShowFigureAndPictureAndProtect) {
    comeHome("otori");
    open("ユニット一覧");
    const int id = ofKind(22).user_unit_id;
    tapUnit(id);
    waitFor("voice");
    EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 0U);
    tapTwice("voice");
    EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 1U) << "each line cuts the last one off";
    tap("figure");
    // Refers into the open dialog, so it must not be used once the dialog has been closed.
    const auto& motions = *allIn<UnitFigure>(dialog()).at(0)->armature();
    EXPECT_EQ(motions.motion(), "atk_normal_0_1");
    // The blow plays once and the figure then returns to waiting by itself.
    hand.until([&] { return motions.motion() == "wait"; }, "the end of the blow");

    const UnitFigure& figure = *allIn<UnitFigure>(dialog()).at(0);
    // Should both taps count, the figure would be visible again at the end. The later single tap
    // proves that the button still works.
    tapTwice("switch");
    rest();
    EXPECT_EQ(figure.alpha(), 0) << "the second tap came during the fade";
    tap("switch");
    rest();
    EXPECT_EQ(figure.alpha(), 1);

    tap("lock");
    waitFor("ユニットを保護しました");
    // The first step back closes the message and the second the details, each without touching
    // what lies beneath.
    back();
    EXPECT_FALSE(hand.shows("ユニットを保護しました"));
    back();
    ASSERT_FALSE(DialogController::currentDialog());
    EXPECT_TRUE(grid().iconOf(id)->getFavoriteImage());
    expectSameAsServer();
    open("売却");
    EXPECT_THAT(choosable(), Not(Contains(id)));
    scrollTo(id);
    // A tap would choose the unit for sale, so the details are opened by holding. They offer no
    // lock on this page.
    hold(icon(id));
    waitFor("voice");
    EXPECT_FALSE(hand.shows("lock"));
    back();

    open("ユニット一覧");
    scrollTo(id);
    hold(icon(id));
    // Lifting the protection twice would need a second request, which would get a 500.
    allowOneRequest("lock_unit");
    tapTwice("lock");
    waitFor("ユニット保護を解除しました");
    tap("OK");
    rest();
    hand.tap(stage::Point{900, 300});
    rest();
    EXPECT_FALSE(grid().iconOf(id)->getFavoriteImage());
    expectSameAsServer();
}

TEST_F(Units, TheLockShowsWhatIsStoredAfterALostAnswer) {
    comeHome("kayoi");
    open("ユニット一覧");
    const int id = listed().front();
    tapUnit(id);
    loseNextAnswer("lock_unit");
    tap("lock");
    // The request names a state that the server has already stored, so the retry must end locked
    // and not switch it back.
    tap("リトライ");
    rest();
    EXPECT_TRUE(allIn<LockButton>(dialog()).at(0)->locked());
    expectSameAsServer();

    loseNextAnswer("lock_unit");
    // Queued behind the lost answer, so the delay applies to the retry.
    world.next("lock_unit", {.delay = 300}); // until the dialog has been built again
    tap("lock");
    tap("リトライ");
    rest();
    EXPECT_FALSE(allIn<LockButton>(dialog()).at(0)->locked());
    back();
    EXPECT_EQ(grid().alpha(), 1) << "the list is back";

    tapUnit(id);
    loseNextAnswer("lock_unit");
    tap("lock");
    waitFor("リトライ");
    // Ended before the retry, so the client learns of the lock from the data it loads at the next
    // start.
    killAndStartAgain();
    comeHome();
    EXPECT_EQ(TUserUnitModel::findone({{"user_unit_id", id}})->locked, 1);
    expectSameAsServer();
}

TEST_F(Units, FiftyDetailsLeaveNothingBehind) {
    // Static because a local class cannot use the ordinary variables of the function around it.
    // Weak pointers watch the data without keeping it alive.
    static std::vector<std::weak_ptr<const void>> loaded;
    struct Watched final : UnitDetailDialog {
        using UnitDetailDialog::UnitDetailDialog;
        void creationCompleteHandler() override {
            // Notes the voice, the sheet of the picture and the sheets of the figure's parts while
            // the dialog holds them.
            const auto master = MUnitModel::findone({{"mst_unit_id", _parameter->userUnitData.mst_unit_id}});
            loaded.emplace_back(_assetManager->sound(master->mst_unit_file_id + "_9"));
            loaded.emplace_back(_assetManager->getTexture(master->mst_unit_file_id + "_picture")->sheet());
            for (const stage::Image* part : allIn<stage::Image>(*allIn<UnitFigure>(*this).at(0)))
                if (part->texture()) loaded.emplace_back(part->texture()->sheet());
            // Proves that something alive was noted, as pointers that were empty from the start
            // would pass the last check without meaning.
            EXPECT_FALSE(loaded[loaded.size() - 1].expired());
            UnitDetailDialog::creationCompleteHandler();
        }
    };
    comeHome("otori");
    open("ユニット一覧");
    // Taken before the first dialog, so any figure that stays on the clock makes the number differ
    // at the end.
    const std::size_t figures = stage.skeletalClock().size();
    // The find is limited to 50 kinds that have a picture.
    for (const auto& look : MUnitClientDataModel::find({{"has_picture", 1}}, "", 50)) {
        DialogController::addDialog<Watched>({.userUnitData = {.mst_unit_id = look.mst_unit_id}});
        hand.until([] { return !DialogController::isExecuting(); }, "the dialog");
        waitFor("voice");
        hand.tap("voice");
        goBack();
        hand.frames(20);
    }
    rest();
    EXPECT_EQ(stage.skeletalClock().size(), figures);
    // Fifty dialogs with at least three entries each, so the check for leftovers cannot pass on a
    // short list.
    EXPECT_GE(loaded.size(), 150U);
    EXPECT_EQ(std::ranges::count_if(loaded, [](const auto& it) { return !it.expired(); }), 0);
}

TEST_F(RandomPlayer, AmongTheUnits) {
    play({.account = "kayoi",
          .visit =
              [round = 0U]() mutable {
                  constexpr const char* PAGES[] = {"UnitSellPage", "DeckEditPage", "UnitListPage",
                                                   "UnitEvolutionItemPage"};
                  // The lambda keeps its own count, so visits go through the four pages in turn,
                  // the fifth beginning again with the first. The count is unsigned and may wrap
                  // without breaking the turn.
                  PageController::addPage(PAGES[round++ % std::size(PAGES)]);
              },
          .words = {"いいえ", "戻る"},
          .moves = 20,
          .minutes = 4});
}

} // namespace
