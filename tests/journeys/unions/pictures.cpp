/*
 * Takes pictures of the union pages at both widths, first as a player without a union and then as
 * the master of one. The server's names and comments are stretched before the account comes in, so
 * the pages are drawn with long texts. From there the tests walk from page to page and take a
 * picture at each stop, so a step added or left out changes what the later pictures show.
 */
#include "tests/journeys/unions/Unions.h"
#include "tests/journeys/unions/boards.h"

namespace {

class UnionPictures : public UnionsOf<PicturedJourney> {
protected:
    // Repeats one wide character, so longest(3) gives "鐘鐘鐘". A length of zero or less gives an
    // empty text.
    static std::string longest(int length) {
        std::string text;
        while (length-- > 0) text += "鐘";
        return text;
    }
};
AT_BOTH_WIDTHS(UnionPictures);

TEST_P(UnionPictures, TheEntrance) {
    onServer([](sample::Realm& realm, auto) {
        realm.unions.change(2).name = longest(21);
        realm.unions.change(1).comment = longest(100);
        realm.players.change(102).status.name = longest(12);
    });
    start();
    become("tamekomi");
    // Marks the tutorial as not yet seen on the client, so the opening scene plays for this
    // account as well.
    TUserTutorialModel::update({}, {{"unionTutorialFirstCompleted", 0}});
    goHome();
    closeNews();
    listen();
    picture("union-opening");
    tap("unionTutorialButton");
    listen([&](int row) {
        if (row == 4) picture("union-tutorial"); // the lowest entry meets the message
    });
    picture("union-entrance");
    taps({"勧誘依頼"});
    picture("union-wish");
    back();
    taps({"勧誘ユニオン一覧"});
    picture("union-nothing");
    back();
    taps({"勧誘依頼", "この条件で設定する", "OK"});
    back();
    // The first look at the invitations found none. With the wish set, ten seconds are enough for
    // some to arrive.
    pass(10);
    taps({"勧誘ユニオン一覧"});
    picture("union-invitations");
    back();
    search("");
    picture("union-found");
    taps({"detail-1"});
    picture("union-detail");
    back();
    back();
    picture("union-search");
    back();
    tap("ユニオン結成（ランク15以上）");
    fill("unionName", longest(7));
    fill("unionComment", longest(100));
    picture("union-founding");
    // The question is left unanswered, so no union is founded.
    taps({"結成する"});
    picture("union-founding-question");
}

TEST_P(UnionPictures, TheOwnUnion) {
    onServer([](sample::Realm& realm, auto now) {
        realm.unions.change(7).comment = realm.unions.change(7).memo = longest(100);
        realm.players.change(168).status.name = longest(12);
        sample::writeOnBoard(realm, 7, {3, 1, longest(100), now});
        sample::writeOnBoard(realm, 7, {168, 1, longest(100), now});
    });
    arrive("otori");
    picture("union-home");
    taps({"ユニオンステータス"});
    picture("union-status");
    taps({"設定"});
    picture("union-settings");
    back();
    taps({"マスター交代"});
    picture("union-hand-over");
    taps({"footerCommon_icon_union", "ユニオンメンバー"});
    picture("union-members");
    back();
    taps({"ユニオン加入希望者"});
    picture("union-applicants");
    back();
    reach("ユニオンメンバー勧誘");
    rest();
    picture("union-wishers");
    back();
    taps({"掲示板"});
    picture("union-board");
    // Replaces the posts from the server with a made-up board, and the tap on the tab then shows
    // it.
    poller().tabDataManager().clear();
    poller().tabDataManager().generateTabData(boardOf(22, 5000));
    taps({"総合"});
    for (int page = 0; page < 8; ++page) {
        // Eight positions spread evenly from top to end: page 0 gives 0, page 3 about 0.43 and
        // page 7 gives 1. The divisor is a floating-point number, as whole numbers would give 0
        // for all but the last.
        seen<BBSScrollView>().front()->setCurrentPosition(page / 7.0);
        picture("union-balloons-" + std::to_string(page));
    }
}

} // namespace
