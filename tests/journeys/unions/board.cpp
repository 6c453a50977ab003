/*
 * Follows a message from the server's board through the poller into the tab store and on to the
 * balloons on the screen. The first test feeds the store by hand; the others run the client
 * against the sample server and mostly compare balloons(), the place of each message by its id,
 * before and after something happens. The store belongs to a single poller and adds each answer to
 * what it holds, so a test that needs a known board must clear it first. BoardMaster does this and
 * can let a post arrive at a chosen moment, even under a resting finger.
 */
#include "client/ui/page/union/bbs/UnionBBS.h"
#include "client/ui/page/union/common/UnionTutorial.h"
#include "client/ui/shell/UnionChatBar.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "tests/journeys/unions/Unions.h"
#include "tests/journeys/unions/boards.h"

#include <random>

namespace {

std::vector<std::string> idsOf(BBSTabDataManager& store, int tab) {
    std::vector<std::string> ids;
    for (const auto& message : store.getTabData(tab).balloonDataList) ids.push_back(message->chatId);
    return ids;
}

// Which message stands where on the screen.
std::map<std::string, double> balloons() {
    // Keyed by message and not by panel, since a panel may be given another message while the list
    // scrolls. The height is taken on the main sprite and rounded, so two maps can be compared as
    // equal.
    std::map<std::string, double> places;
    for (const BBSBalloonPanel* const panel : seen<BBSBalloonPanel>())
        places[panel->unionBalloonData()->chatId] = std::round(panel->convert({0, 0}, *MainGpuSprite::instance()).y);
    return places;
}

TEST(BoardStore, OrdersByNumberHoldsEachOnceAndKeepsWhatWasTaken) {
    // The ids come as strings and as numbers on purpose: "9" and 9 are one message, and 10 must
    // stand before 9, which an order by text would turn around. 13 is named as deleted in its own
    // answer and never shows, while 11 stays although tab 4 names it.
    const Value answer = stage::parseJson(R"({"data": {
        "1": {"chats": [{"chat_id": "9"}, {"chat_id": 10}, {"chat_id": 9}, {"chat_id": 13}], "deleted": ["13"]},
        "4": {"chats": [{"chat_id": 11, "type": 10}, {"chat_id": 12, "type": 10}], "deleted": [11]}}})");
    BBSTabDataManager store;
    store.generateTabData(answer);
    // 12 is marked as received between two deliveries of the same answer. The second must neither
    // double a message nor undo the mark, which puts 12 behind 11 in tab 4; tab 5 goes by number
    // alone.
    store.updateReceiveFlag("12", 1);
    store.generateTabData(answer);
    EXPECT_THAT(idsOf(store, 1), testing::ElementsAre("10", "9"));
    EXPECT_THAT(idsOf(store, 4), testing::ElementsAre("11", "12"));
    EXPECT_THAT(idsOf(store, 5), testing::ElementsAre("12", "11", "10", "9"));
    EXPECT_EQ(store.lastChatId(), "12");

    // Tab 5 now holds 12, 10 and 9, since 11 is taken out and the unknown id changes nothing. Next
    // leads to older messages and previous to newer ones; past either end, or from an unknown id,
    // there is nothing.
    BBSTabData& all = store.getTabData(5);
    all.deleteBalloonData("11");
    all.deleteBalloonData("none");
    EXPECT_EQ(all.getNextUnionBalloonData("12")->chatId, "10");
    EXPECT_EQ(all.getPrevUnionBalloonData("10")->chatId, "12");
    for (const char* const id : {"9", "none"}) EXPECT_FALSE(all.getNextUnionBalloonData(id)) << id;
    for (const char* const id : {"12", "none"}) EXPECT_FALSE(all.getPrevUnionBalloonData(id)) << id;
}

// The same tree, with some members replaced by what does not belong there.
Value spoiled(const Value& whole, std::mt19937& random) {
    const Value strangers[] = {{}, "", "x", -1, 1e300, true, Value::list({1, Value()}), Value::map()};
    // Every value has about one chance in twelve of being replaced by one of the eight strangers,
    // the root included, so a whole answer can turn into a number or an empty text. What is spared
    // has its own parts tried in the same way.
    if (random() % 12 == 0) return strangers[random() % std::size(strangers)];
    // A list is built up anew from its spoiled items. A map starts as a copy whose members are
    // then overwritten, and a plain value is returned unchanged.
    Value result = whole.isList() ? Value::list() : whole;
    if (whole.isList())
        for (const Value& item : whole.items()) result.add(spoiled(item, random));
    for (const auto& [name, member] : whole.members()) result.set(name, spoiled(member, random));
    return result;
}

TEST_F(Unions, SpoiledAnswersMakeABoardThatWorks) {
    arrive("otori");
    taps({"掲示板"});
    // A fixed seed gives the same spoiled answers in each run, so a failure can be repeated.
    std::mt19937 random(1);
    // Neighbouring rounds share four ids: round 0 brings 5000 to 5010 and round 1 brings 5007 to
    // 5017. Messages already held are thus delivered again, spoiled in another way.
    for (int round = 0; round < 30; ++round)
        poller().tabDataManager().generateTabData(spoiled(boardOf(11, 5000 + 7 * round), random));
    taps({"総合"});
    for (int drags = 0; drags < 60; ++drags) hand.drag({600, 530}, {600, 100}, 6);
    EXPECT_FALSE(balloons().empty());
    back();
    world.with([](auto& game) { game.complaints.clear(); }); // of the ids that it is sent back
}

TEST_F(Unions, TheReaderOfAThousandMessagesKeepsThePlace) {
    arrive("otori");
    // The ids run from -2000 to -1001 and so sort below the server's own. They are put in before
    // the board opens, which then has to start with a full list.
    poller().tabDataManager().generateTabData(boardOf(1000, -2000)); // older than all that the server has
    taps({"掲示板"});
    for (const char* tab : {"お知らせ", "戦歴", "助っ人", "総合"}) {
        taps({tab});
        EXPECT_GE(balloons().size(), 3U) << tab;
    }
    // From the middle there is room both ways, so a shift caused by posts added at the top would
    // show.
    seen<BBSScrollView>().front()->setCurrentPosition(0.5);
    rest();
    const auto before = balloons();
    const std::size_t count = messages().size();
    onServer([](auto& realm, auto now) {
        for (int post = 0; post < 3; ++post) sample::writeOnBoard(realm, 7, {168, 1, "新着", now});
    });
    pass(10);
    // At least three, since others in the union may write during these seconds too.
    EXPECT_GE(messages().size(), count + 3);
    EXPECT_EQ(balloons(), before);
    // Nothing is written between the two turns, so the tab must come back at its old place. A post
    // arriving meanwhile would reset it, as ATabOpensAtItsTop expects.
    taps({"戦歴", "総合"});
    EXPECT_EQ(balloons(), before);

    // Collects the distinct panels met on the way. Six at most for more than a thousand messages
    // means that panels are used again and not made for each message.
    std::set<const BBSBalloonPanel*> panels;
    for (int drags = 0; drags < 20; ++drags) {
        hand.drag({600, 530}, {600, 100}, 6);
        for (const auto* panel : seen<BBSBalloonPanel>()) panels.insert(panel);
    }
    EXPECT_LE(panels.size(), 6U);

    // A poll in the middle of a long touch does not take the icon away.
    taps({"メンバー"});
    hand.press("leader-" + messages().front()->chatId);
    // Asks at once, while the finger is still down, so the answer changes the list in the middle
    // of the touch.
    poller().activate();
    hand.untilIdle();
    hand.frames(20);
    hand.lift();
    waitFor("voice");
    rest();
    EXPECT_TRUE(seen<UnionBBS>().empty() && seen<UnitDetailDialog>().size() == 1);
    // A tap beside the dialog closes it, and the board, which was gone while the dialog stood, has
    // to come back.
    hand.tap(stage::Point{900, 300});
    rest();
    EXPECT_EQ(seen<UnionBBS>().size(), 1U);

    // The back key closes the board, and its question goes on working.
    const std::string newest = messages().front()->chatId;
    taps({"delete-" + newest});
    back();
    EXPECT_TRUE(seen<UnionBBS>().empty());
    taps({"はい", "OK"});
    EXPECT_NE(messages().front()->chatId, newest);
    EXPECT_TRUE(isOn("UnionJoinedTopPage") && hand.shows("unionChatBar"));
}

TEST_F(Unions, ALongTouchShowsAUnitOfAPostedParty) {
    arrive("otori");
    taps({"掲示板"});
    // Leaves only the 22 made messages in the store, two of each kind, so a posted party is among
    // them.
    poller().tabDataManager().clear();
    poller().tabDataManager().generateTabData(boardOf(22, 5000));
    taps({"総合"});
    for (int drags = 0; drags < 40 && !hand.canTap("deckUnit"); ++drags) hand.drag({600, 400}, {600, 300}, 8), rest();
    hold("deckUnit");
    waitFor("voice");
    EXPECT_EQ(seen<UnitDetailDialog>().size(), 1U);
}

// He reads while others write.
class BoardMaster : public Unions {
protected:
    // The base's setting must come first, because it removes the union battle before anybody logs
    // in.
    void SetUp() override {
        Unions::SetUp();
        arrive("otori");
    }
    void openBoard(int posts) {
        // Puts a fresh board in place of the old one and writes exactly the wanted number of
        // posts, so that the tests can count on it.
        onServer([&](sample::Realm& realm, auto now) {
            realm.of<sample::Board>(7) = {.talked_at = now, .recruited_at = now};
            while (posts-- > 0) sample::writeOnBoard(realm, 7, {168, 1, "前から", now});
        });
        // The client's store would otherwise keep the messages of the former board beside the new
        // ones. It is cleared after the server has changed and before the board is opened.
        poller().tabDataManager().clear();
        taps({"掲示板"});
    }
    // Between two frames.
    void somebodyWrites(const std::string& text = "新着") {
        onServer([&](auto& realm, auto now) { sample::writeOnBoard(realm, 7, {168, 1, text, now}); });
        poll();
    }
    void poll() {
        // Asks now, without waiting for the poller's next turn, and lets the answer come in before
        // returning.
        poller().activate();
        hand.untilIdle();
    }
    void readAt(double position) { // from the top to the end
        // Any answer still on its way is let in first, so that it cannot move the list after the
        // position is set.
        hand.untilIdle();
        seen<BBSScrollView>().front()->setCurrentPosition(position);
        hand.frames(1); // in which the list notes its place; else an answer that comes first would bring it back
        rest();
    }
    // Returns a copy, which goes on naming the same message after a poll has shifted the list.
    static std::string idAt(std::size_t index) { return messages().at(index)->chatId; }
};

TEST_F(BoardMaster, WhatComesMovesNoBalloon) {
    openBoard(12);
    // Each case gets to its spot by itself and calls comes() at the moment when the post is to
    // arrive, in the middle of a touch if need be.
    const struct {
        const char* where;
        double position;
        std::function<void(const std::function<void()>& comes)> reads;
    } CASES[] = {
        {"at the top", 0, [](auto& comes) { comes(); }},
        {"on the way", 0.5, [](auto& comes) { comes(); }},
        {"at the end", 1, [](auto& comes) { comes(); }},
        {"dragging", 0.5,
         [&](auto& comes) {
             hand.press({600, 300});
             hand.move({600, 400});
             hand.frames(2);
             comes();
             hand.move({600, 420});
             hand.frames(2);
             hand.lift();
         }},
        {"after a flick", 0.5,
         [&](auto& comes) {
             hand.drag({600, 500}, {600, 200}, 3);
             comes();
         }},
        {"beyond the end", 1,
         [&](auto& comes) {
             // Pulls a list that already stands at its end 300 further up and holds it there, so
             // the post arrives while the list is out of its range.
             hand.press({600, 500});
             hand.move({600, 200});
             hand.frames(5);
             comes();
             hand.frames(5);
             hand.lift();
         }},
    };
    for (const auto& it : CASES) {
        readAt(it.position);
        // The first run goes through the same movement with nothing arriving and gives the places
        // to compare with. This is done anew for each case, because each leaves one more message
        // on the board.
        it.reads([] {});
        rest();
        const auto undisturbed = balloons();
        readAt(it.position);
        it.reads([&] { somebodyWrites(); });
        rest();
        // Every balloon must stand where it stood without the post. More balloons are allowed,
        // since the new one may be in view.
        EXPECT_THAT(balloons(), testing::IsSupersetOf(undisturbed)) << it.where;
    }
}

TEST_F(BoardMaster, DeletesThePostThatHeMeans) {
    for (const int posts : {12, 2}) { // the second list leaves room in its window
        openBoard(posts);
        const std::string meant = idAt(1);
        const auto before = balloons();
        somebodyWrites();
        EXPECT_THAT(balloons(), testing::IsSupersetOf(before)) << posts;
        // A post arrives between press and lift. The button under the finger must still belong to
        // the message meant, and not to one that slid into its place.
        hand.press("delete-" + meant);
        somebodyWrites();
        hand.lift();
        waitFor("はい");
        // Another arrives while the question is open, so the dialog has to keep the id it was
        // opened for and not a place in the list.
        somebodyWrites("最後");
        const std::string newest = idAt(0);
        taps({"はい", "OK"});
        // Three posts came and one went: 12 becomes 14, and 2 becomes 4.
        EXPECT_EQ(messages().size(), static_cast<std::size_t>(posts + 2));
        EXPECT_FALSE(std::ranges::count(messages(), meant, &BBSBalloonData::chatId));
        EXPECT_EQ(idAt(0), newest);

        // The writer of another is faster: the finger then lies on nothing.
        readAt(0);
        hand.press("delete-" + idAt(1));
        const std::string first = idAt(0);
        const double place = balloons().at(first);
        // The id is worked out before the server is touched. Removing the chat is not enough: the
        // id also goes on the list of deleted ones, from which the client learns of it.
        onServer([id = std::stoi(idAt(1))](sample::Realm& realm, auto) {
            auto& board = realm.of<sample::Board>(7);
            std::erase_if(board.chats, [id](const auto& chat) { return chat.chat_id == id; });
            board.deleted.push_back(id);
        });
        poll();
        EXPECT_EQ(balloons().at(first), place) << "the next post to be deleted may be this one";
        hand.lift();
        rest();
        EXPECT_FALSE(DialogController::currentDialog());
        taps({"closeBoard"});
    }
}

TEST_F(BoardMaster, ATabOpensAtItsTop) {
    openBoard(0);
    // At the top means that the newest message has a balloon on the screen.
    const auto isAtTop = [] { return balloons().contains(idAt(0)); };
    EXPECT_TRUE(hand.shows("表示する情報がありません。"));
    for (int post = 0; post < 9; ++post)
        onServer([](auto& realm, auto now) { sample::writeOnBoard(realm, 7, {168, 1, "新着", now}); });
    poll();
    EXPECT_TRUE(isAtTop()) << "its first messages";
    readAt(0.5);
    EXPECT_FALSE(isAtTop());
    // The post arrives while another tab is shown, and this is what sends the member tab back to
    // its top.
    taps({"総合"});
    somebodyWrites();
    taps({"メンバー"});
    EXPECT_TRUE(isAtTop()) << "its place was reset";
    readAt(0.5);
    taps({"chatInput"});
    hand.type("　"); // a post, too
    back();
    taps({"送信"});
    EXPECT_TRUE(isAtTop() && messages().front()->body == "　") << "after an own post";
}

TEST_F(Unions, PollingSurvivesFailuresAndQuickTurns) {
    arrive("otori");
    // True if the text arrived once within ten seconds and the chat bar is still there, which
    // shows that polling goes on.
    const auto hears = [&](const std::string& text) {
        onServer([&](auto& realm, auto now) { sample::writeOnBoard(realm, 7, {168, 1, text, now}); });
        pass(10);
        return std::ranges::count(messages(), text, &BBSBalloonData::body) == 1 && hand.shows("unionChatBar");
    };
    loseNextAnswer("get_union_chat");
    poller().activate();
    // Stopped while the lost answer is still being dealt with. The retry must then end quietly,
    // with no alert for a poller that nobody needs.
    UnionChatBar::stop();
    taps({"リトライ"});
    EXPECT_FALSE(DialogController::currentDialog()) << "a failure after the stop";

    UnionChatBar::start();
    UnionChatBar::stop();
    UnionChatBar::start();
    EXPECT_TRUE(hears("一"));

    loseNextAnswer("get_union_chat");
    poller().execSyncAPI([] {});
    waitFor("リトライ");
    rest();
    // Closes the question without choosing, so this fetch never comes to an end. The poller must
    // not wait for it forever.
    DialogController::closeAll();
    rest();
    EXPECT_TRUE(hears("二")) << "after a fetch that was given up";

    // Weak pointers keep nothing alive, so any that has not expired at the end points to an object
    // that a closed board left behind.
    std::vector<std::weak_ptr<stage::DisplayObject>> made;
    for (int opening = 0; opening < 50; ++opening) {
        LayerViewBase::open<UnionBBS>();
        // Every second board gets only 2 frames before it is closed, so that closing in the midst
        // of the opening is tried as well.
        hand.frames(opening % 2 == 0 ? 20 : 2);
        hand.untilIdle();
        for (auto* const object : seen<stage::DisplayObject>(*seen<UnionBBS>().at(0)))
            made.push_back(object->weak_from_this());
        seen<UnionBBS>().at(0)->close();
        hand.frames(20);
    }
    rest();
    EXPECT_EQ(std::ranges::count_if(made, [](const auto& object) { return !object.expired(); }), 0);
    EXPECT_EQ(poller().observerCount(), 1U);
}

// What is written, and how what is shown of it begins.
std::vector<std::pair<std::string, std::string>> hostileTexts() {
    // Markup and entities must appear letter by letter. The hundred line breaks and the 5000
    // letters may be cut, so only their beginning is compared. The last text ends in two bytes of
    // a three-byte UTF-8 character, and what stands before them must survive.
    return {{"<font size = '512' '>大", "<font size = '512' '>大"},
            {"<br>", "<br>"},
            {"&lt;", "&lt;"},
            {"上" + std::string(100, '\n'), "上"},
            {std::string(5000, 'W'), std::string(20, 'W')},
            {"壊\xE3\x81", "壊"}};
}

TEST_F(Unions, WhatOthersWriteShowsAsTheyWroteIt) {
    arrive("otori");
    for (const auto& [written, shown] : hostileTexts()) {
        SCOPED_TRACE(shown);
        const std::string text = written;
        onServer([&](sample::Realm& realm, auto now) {
            // Name and post get the same text, which is why two fields of the panel have to begin
            // with it below.
            realm.players.change(168).status.name = text;
            sample::writeOnBoard(realm, 7, {168, 1, text, now});
        });
        taps({"掲示板"});
        hand.drag({600, 150}, {600, 550}, 3);
        rest();
        const auto panels = seen<BBSBalloonPanel>();
        // Three bytes are enough to tell the texts apart, and they are just one character of 上 or
        // 壊, so the broken end of the last text plays no part.
        const auto panel = std::ranges::find(panels, text.substr(0, 3),
                                             [](auto* it) { return it->unionBalloonData()->body.substr(0, 3); });
        ASSERT_NE(panel, panels.end());
        EXPECT_EQ(std::ranges::count_if(seen<stage::TextField>(**panel),
                                        [start = shown](auto* it) { return it->shown().starts_with(start); }),
                  2);
        EXPECT_LT((*panel)->width(), 800);
        taps({"closeBoard"});
        EXPECT_TRUE(showsPart(shown)) << "the chat bar";
        taps({"ユニオンメンバー"});
        EXPECT_THAT(hand.flaws(), testing::IsEmpty());
        taps({"除名-168"});
        EXPECT_TRUE(seen<stage::TextField>(*DialogController::currentDialog()).at(1)->shown().starts_with(shown));
        EXPECT_THAT(hand.flaws(), testing::IsEmpty());
        // Declined, so that the writer is still a member in the next round.
        tap("いいえ");
        back();
    }
}

TEST_F(Unions, SoDoesTheOwnNameInAScene) {
    arrive("kayoi");
    for (const auto& [written, shown] : hostileTexts()) {
        SCOPED_TRACE(shown);
        UserStatusData::instance().setName(written);
        const auto tutorial = stage::make<UnionTutorial>();
        // The callback refers to the local tutorial, so the scene has to be heard to its end
        // before this round is over.
        tutorial->play(UnionTutorial::OPENING, [&] { tutorial->dispose(); });
        listen([&, start = shown](int row) {
            // The name is looked for in row 1 only, but no row may have its text cut.
            EXPECT_TRUE(row != 1 || showsPart(start));
            EXPECT_THAT(hand.cutTexts(), testing::IsEmpty());
        });
    }
}

TEST_F(Unions, SoDoTheNamesOfUnions) {
    arrive("kayoi");
    for (const auto& [written, shown] : hostileTexts()) {
        SCOPED_TRACE(shown);
        onServer([text = written](sample::Realm& realm, auto) {
            realm.unions.change(1).name = realm.players.change(101).status.name = text;
        });
        search("");
        EXPECT_TRUE(showsPart(shown));
        taps({"join-1"});
        EXPECT_TRUE(seen<stage::TextField>(*DialogController::currentDialog()).at(1)->shown().starts_with(shown));
        EXPECT_THAT(hand.flaws(), testing::IsEmpty());
        // Declining keeps her without a union, so the search works again in the next round.
        taps({"いいえ", "footerCommon_icon_union"});
    }
}

} // namespace
