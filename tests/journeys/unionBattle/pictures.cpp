// Every screen of the union battle, to be looked at.
#include "client/server/data/UnionDefenseDeckData.h"
#include "tests/journeys/unionBattle/Defense.h"

namespace {

// Hides the base's picture() behind one that waits first, so the tests below get settled screens
// under the same name. For moments in motion they call pictureNow() instead, because the wait
// would let those moments pass.
class FrontPictures : public FrontOf<PicturedJourney> {
protected:
    void picture(const std::string& name) {
        rest();
        seconds(1); // thumbnails come one after another
        PicturedJourney::picture(name);
    }
};
AT_BOTH_WIDTHS(FrontPictures);

TEST_P(FrontPictures, TheBoardAndItsDialogs) {
    arriveAtBoard();
    picture("front-open");
    taps({"開催時間"});
    picture("front-times");
    taps({"OK", "union-card-1"});
    picture("front-support");
    // Both taps are counted from the middle of the width under test: at a width of 1000 they fall
    // on x = 399 and x = 602. The sign of x also chooses the picture's name.
    for (const double x : {-101, 102}) {
        hand.tap({GetParam() / 2.0 + x, 480});
        hand.until([] { return showsPart("アップ"); }, "the animation");
        hand.frames(25);
        pictureNow(x < 0 ? "front-yell" : "front-prayer");
        // Lets the animation end; otherwise the wait for アップ in the second round could be met by
        // the text of the first.
        hand.frames(150);
    }
    back();
    taps({"union-card-2"});
    picture("front-accompany");
    hand.tap({640, 180});
    picture("front-party");
    back();
    back();
    UserStatusData::instance().setUnionCP(5);
    taps({"union-card-2"});
    picture("front-warning");
    taps({"OK"});

    TacticalSituationPanel& board = showBoard(statusWith({}, "ながいなまえ隊"));
    rest();
    // Each update carries one attack alone, a second after the one before, so the marches have
    // come unequally far when the picture is taken.
    for (const Value& attack :
         {attackOf(12, 7, 23), attackOf(7, 19, 46), attackOf(19, 30, 96), attackOf(30, 12, 110)}) {
        board.update(GetUnionBattleStatusAPI::situationIn(statusWith({attack}, "ながいなまえ隊")));
        seconds(1);
    }
    pictureNow("front-marching");
    Value::List supports{supportOf(1, 12)};
    // Makes 23 supports in all: the one above, then eleven pairs, whose second half goes to 19
    // five times and to 30 six times.
    for (int i = 0; i < 11; ++i) supports.insert(supports.end(), {supportOf(2, 7), supportOf(1, i < 5 ? 19 : 30)});
    board.update(GetUnionBattleStatusAPI::situationIn(statusWith(supports, "ながいなまえ隊")));
    hand.frames(20);
    pictureNow("front-replays");
}

TEST_P(FrontPictures, AnAttack) {
    arriveAtBoard();
    chooseAttack(3);
    tap("進軍する");
    hand.until([&] { return hand.shows("command 0"); }, "the first command");
    pictureNow("front-battle");
    hand.tap("autoBattleButton");
    hand.until([&] { return hand.shows("result-board"); }, "the result", 600);
    seconds(4);
    pictureNow("front-result");
}

TEST_P(FrontPictures, ClosedAndUnmatched) {
    // The hour is set before the arrival, so the board is opened at that time and not overtaken by
    // it.
    setTime(17, 55);
    arriveAtBoard();
    picture("front-closed");
    taps({"union-card-1"});
    picture("front-closed-alert");
    onServer([](sample::Realm& realm, std::int64_t now) {
        for (const int id : {168, 169, 170, 171}) leave(realm, id, now);
        realm.players.change(3).defense_1 = 0;
        realm.shelf<sample::Front>().erase(7);
    });
    // The change above touches the server's players only; the client's copy of the first position
    // has to be emptied as well.
    UnionDefenseDeckData::instance().position1UnitId = 0;
    taps({"OK"});
    seconds(31);
    picture("front-unmatched");
    taps({"ユニオン防衛パーティ"});
    picture("defense-empty");
    taps({"派兵一覧"});
    picture("defense-pool-empty");
    back();
    taps({"編成"});
    picture("defense-edit-empty");
}

TEST_P(FrontPictures, TheDefense) {
    // Changed before the login, so the client starts out with this second position.
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.defense_2 = 2; });
    arrive("otori");
    taps({"ユニオン防衛パーティ"});
    picture("defense");
    hand.tap(changeButton(2));
    picture("defense-dispatch");
    hand.tap(middleOf(*listed(0, 0)));
    picture("defense-withdraw");
    back();
    back();
    taps({"編成"});
    picture("defense-edit");
    taps({"defense-2"});
    picture("defense-pool");
    hand.tap(middleOf(*listed(171, 1)));
    picture("defense-confirm");
}

} // namespace
