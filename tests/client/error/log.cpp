/*
 * Checks how a GameError describes itself with its causes, and how ErrorLogger stores errors and
 * hands them to a sender. The fixture puts its own sender in place, which keeps the reported text
 * in sent and the two answers in succeed and fail, so a test decides when and how a report ends.
 * Errors go in through log, time passes with hand.frames, and errorLog shows what is still
 * waiting. Tests that leave entries behind call forgetErrors at their end.
 */
#include "client/error/ErrorLogger.h"
#include "tests/support/GameTest.h"

namespace {

TEST(GameErrorTest, TellsItsWholeChain) {
    const GameError inner("none", GameErrorCode::DL_CANT_RETRY,
                          std::make_exception_ptr(std::runtime_error("lost (7)")));
    const GameError outer("full", GameErrorCode::DL_INSUFFICIENT_SPACE, std::make_exception_ptr(inner),
                          {"a/b.png", "2"});
    EXPECT_EQ(outer.toString(), "GameError 0xfacebeef : full\na/b.png\n2");
    // The chain runs from the outermost error to the first cause, and a cause that is no GameError
    // gives just its message.
    EXPECT_EQ(outer.chain(), outer.toString() + "\n-- CAUSED BY \nGameError 0x2331 : none\n-- CAUSED BY \nlost (7)");
    // The wrapping error takes over the date of the one inside, so the chain keeps the time of the
    // first failure.
    EXPECT_EQ(outer.date(), inner.date());
    const GameError first("alone", 1);
    // An error without a cause is followed by a line that begins with "at " in place of a cause.
    EXPECT_TRUE(first.chain().starts_with("GameError 0x1 : alone\nat ")) << first.chain();
}

class ErrorLogTest : public GameTest {
protected:
    ErrorLogTest() {
        ErrorLogger::setSender(
            [this](const std::string& entries, std::function<void()> success, std::function<void()> failed) {
                sent.push_back(entries);
                succeed = std::move(success);
                fail = std::move(failed);
            });
    }
    // Apart from the words the arguments are the same each time, so two calls with equal words are
    // the same error to the logger.
    static void log(const std::string& words) {
        ErrorLogger::logError({std::make_exception_ptr(0), words, "", stage::Delivery::Frame});
    }
    // The last line of each entry.
    [[nodiscard]] static std::string words(const std::string& entries) {
        std::string words;
        for (std::size_t at = 0; at < entries.size();) {
            // Entries are parted by an empty line. The last one has none after it, so find gives
            // npos and the minimum cuts it at the end of the text.
            const std::size_t end = std::min(entries.find("\n\n", at), entries.size());
            const std::string entry = entries.substr(at, end - at);
            EXPECT_TRUE(entry.starts_with("1002.001\n20")) << entry;
            words += entry.substr(entry.rfind('\n') + 1) + " ";
            at = end + 2;
        }
        return words;
    }

    std::vector<std::string> sent;
    // Hold the answers to the latest report; a new report overwrites them.
    std::function<void()> succeed, fail;
};

TEST_F(ErrorLogTest, EntriesStayUntilTheServerHasThem) {
    log("first");
    ASSERT_EQ(sent.size(), 1U);
    EXPECT_EQ(words(sent[0]), "first ");
    for (int i = 0; i < 3; ++i) log("second"); // as from every frame
    for (int i = 0; i < 3; ++i) log("first");
    EXPECT_EQ(sent.size(), 1U) << "one at a time";
    // While the first report is open, the six further calls add one entry: "second" is stored once
    // and "first" is already there.
    EXPECT_EQ(words(errorLog()), "first second ");

    fail();
    hand.frames(1, 2);
    EXPECT_EQ(sent.size(), 1U) << "waits for the next error";
    // After a failure, time alone starts no new report. The next error does, and it takes the kept
    // entries along.
    log("third");
    ASSERT_EQ(sent.size(), 2U);
    EXPECT_EQ(words(sent[1]), "first second third ");

    log("fourth");
    // Removes just the entries that were in the report. "fourth" came while it was under way and
    // has to stay.
    succeed();
    EXPECT_EQ(words(errorLog()), "fourth ");
    // After a success the rest follows by itself, but not within the first second: 0.9 seconds are
    // too few, 1.1 are enough.
    hand.frames(1, 0.9);
    EXPECT_EQ(sent.size(), 2U);
    hand.frames(1, 0.2);
    ASSERT_EQ(sent.size(), 3U);
    EXPECT_EQ(words(sent[2]), "fourth ");
    succeed();
    hand.frames(1, 2);
    EXPECT_EQ(errorLog(), "");
    EXPECT_EQ(sent.size(), 3U);
}

// The server hears that it lasts, but not thirty times a second, whether it takes the reports or not.
TEST_F(ErrorLogTest, AnErrorInEveryFrameIsReportedOnceASecond) {
    for (const bool isTaken : {true, false}) {
        sent.clear();
        std::size_t answered = 0;
        for (int frame = 0; frame < 150; ++frame) {
            log("again");
            // Answers a report once, in the frame in which it was sent. The count in answered
            // keeps later frames from answering it again.
            if (answered < sent.size()) (isTaken ? succeed : fail)();
            answered = sent.size();
            hand.frames(1);
        }
        // At thirty frames a second, 150 frames last five seconds, which allows for about five
        // reports, with one more or less at the edges.
        EXPECT_GE(sent.size(), 4U);
        EXPECT_LE(sent.size(), 6U);
        EXPECT_EQ(words(sent.back()), "again ");
    }
    forgetErrors();
}

TEST_F(ErrorLogTest, NeverFails) {
    ErrorLogger::setSender([this](auto&&...) {
        sent.emplace_back();
        // Neither answer is ever called here. The logger has to keep the exception to itself and
        // treat the report as failed, or "second" would wait for ever behind "first".
        throw std::runtime_error("the store is broken");
    });
    log("first");
    hand.frames(1, 2);
    log("second");
    EXPECT_EQ(sent.size(), 2U) << "tries again with the next one";
    EXPECT_EQ(words(errorLog()), "first second ");
    forgetErrors();
}

TEST_F(ErrorLogTest, FileHasABound) {
    // A hundred different entries of over 10'000 characters would make about a million. The log
    // stops taking new ones between 200'000 and 300'000.
    for (int i = 0; i < 100; ++i) log(std::to_string(i) + std::string(10'000, 'x'));
    EXPECT_GT(errorLog().size(), 200'000U);
    EXPECT_LT(errorLog().size(), 300'000U);

    // An error that found no room gets it when it comes again.
    const std::string late = "99" + std::string(10'000, 'x');
    fail();
    hand.frames(1, 2);
    // The failure has left the log full, so this call starts a report but finds no room for its
    // own entry. The success then empties the log, and the next call can store it.
    log(late);
    succeed();
    log(late);
    hand.frames(1, 2);
    EXPECT_TRUE(sent.back().ends_with(late));
    succeed();
    hand.frames(1, 2);

    write("errlog.dat", stage::Bytes(1'000'000, 'x')); // as a pack may bring it
    // The foreign content is larger than the bound and holds no entries. It must neither block the
    // new error nor be sent along with it.
    log("own");
    EXPECT_EQ(words(sent.back()), "own ");
    forgetErrors();
}

} // namespace
