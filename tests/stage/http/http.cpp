/*
 * Sends requests with http::post and ByteStream::get to a small local server and checks which
 * callbacks come, in which order and with what. No callback comes inside the starting call: a test
 * starts a request, and wait() then turns the stage by hand until a condition holds. Callbacks add
 * words to a text, so a missing, doubled or misplaced call shows in the comparison. What they
 * refer to has to live until the stage is idle, or the stream closed, or its owner disposed.
 */
#include "stage/Stage.h"
#include "stage/http/ByteStream.h"
#include "tests/support/Server.h"

#include <gtest/gtest.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>

using namespace stage;
using http::ByteStream;
using http::Failure;

namespace {

class Http : public testing::Test {
protected:
    static Settings settings() {
        // Set before the stage exists, since settings() makes its argument. A request that went by
        // this proxy would end at port 1 and fail.
        setenv("http_proxy", "http://127.0.0.1:1", 1); // must not matter here
        Settings settings;
        settings.display = Settings::Display::None;
        settings.byHand = true;
        return settings;
    }

    // Not as long as a silent line is waited for, or a connection whose end nobody notices would pass.
    template <class Done> void wait(Done done, int seconds = 10) {
        // The steady clock does not jump when the system's time is set.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds);
        while (!done() && std::chrono::steady_clock::now() < end) stage.turn(1);
        // Asked once more, so a condition met in the last turn still counts. A failure here leaves
        // only wait(), and the calling test goes on.
        ASSERT_TRUE(done()) << "nothing came";
    }

    // What became of it, in one line.
    std::string post(const http::Form& form, int seconds = 10) {
        // Both callbacks add to this local, so the request must be over before the method returns.
        // Adding instead of assigning would show a second call.
        std::string result;
        http::post(
            form, [&](const std::string& body) { result += "complete " + body; },
            [&](const Failure& failure) { result += "failed " + std::to_string(failure.number); });
        EXPECT_EQ(result, "") << "called inside the call";
        wait([&] { return stage.isIdle(); }, seconds);
        return result;
    }

    // Each event a word.
    std::shared_ptr<ByteStream> get(const std::string& address, int patience = 15) {
        return ByteStream::get(address,
                               {.started = [this] { log += "started "; },
                                .status =
                                    [this](int status, const http::Headers& headers) {
                                        // The odd spelling checks that names of headers are found
                                        // whatever their case. A missing header gives an empty
                                        // text, which leaves two spaces in a row.
                                        log +=
                                            std::to_string(status) + " " + std::string(headers["CONTENT-length"]) + " ";
                                    },
                                .progress =
                                    [this](std::uint64_t loaded, std::uint64_t total) {
                                        log += std::to_string(loaded) + "/" + std::to_string(total) + " ";
                                    },
                                .complete = [this] { log += "complete"; },
                                .failed = [this](const Failure&) { log += "failed"; }},
                               patience);
    }

    // log comes after stage and so is destroyed before it: a stream still open when the stage ends
    // must not call its events any more.
    Stage stage{settings()};
    std::string log;
};

} // namespace

TEST_F(Http, PostsAFormAndTakesAText) {
    // Declared before the server, which writes to it, so that it outlives the server.
    std::string request;
    Server server([&](const std::string& got) {
        request = got;
        // There is no length, so the end of the connection ends the text, and the two pieces must
        // arrive as one.
        return std::vector<std::string>{"HTTP/1.1 200 OK\r\n\r\n", "答", "え"};
    });
    const http::Form form{
        server.address("/api/start"), {{"file", "start"}, {"name", "炎 &=+"}}, {{"Authorization", "Basic QQ=="}}};
    // The second time shows that a form is not used up and that one request leaves nothing behind
    // to disturb the next.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(post(form), "complete 答え");
        EXPECT_TRUE(request.starts_with("POST /api/start HTTP/1.1\r\n")) << request;
        EXPECT_NE(request.find("\r\nAuthorization: Basic QQ==\r\n"), request.npos);
        EXPECT_NE(request.find("\r\nContent-Type: application/x-www-form-urlencoded\r\n"), request.npos);
        EXPECT_EQ(request.find("Accept-Encoding"), request.npos);
        // A space becomes %20, not a plus sign, and the signs & = + are escaped, since bare ones
        // would split the form or change its value.
        EXPECT_TRUE(request.ends_with("\r\n\r\nfile=start&name=%E7%82%8E%20%26%3D%2B")) << request;
    }
}

TEST_F(Http, WhatIsNoAnswerFails) {
    Server server([](const std::string& request) -> std::vector<std::string> {
        // A redirection is not followed; it fails with its status as the number.
        if (request.starts_with("POST /moved"))
            return {"HTTP/1.1 302 Found\r\nLocation: /\r\nContent-Length: 0\r\n\r\n"};
        if (request.starts_with("POST /busy")) return {"HTTP/1.1 503 Busy\r\nContent-Length: 2\r\n\r\nno"};
        // Nine bytes are promised and four come, so the 200 alone must not count as success.
        if (request.starts_with("POST /short")) return {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"};
        return {""};
    });
    EXPECT_EQ(post({server.address("/moved"), {}, {}}), "failed 302");
    EXPECT_EQ(post({server.address("/busy"), {}, {}}), "failed 503");
    // Only the failure counts for these, not its number. Other schemes have to fail as well, so an
    // address cannot fetch a local file.
    for (const std::string& address :
         {server.address("/short"), server.address("/silent"), std::string("file:///etc/passwd"),
          std::string("ftp://127.0.0.1/"), std::string("http://"), std::string()})
        EXPECT_TRUE(post({address, {}, {}}).starts_with("failed ")) << address;
    EXPECT_EQ(post({server.address("/busy").substr(std::size("http://") - 1), {}, {}}), "failed 3") << "malformed";
}

TEST_F(Http, AnAnswerWithoutEndIsGivenUp) {
    Server server([](const std::string&) {
        // The head takes the place of the first piece, so 69 pieces of 1 MiB follow it, without a
        // length that would announce them.
        std::vector<std::string> answer(70, std::string(1 << 20, 'x'));
        answer.front() = "HTTP/1.1 200 OK\r\n\r\n";
        return answer;
    });
    constexpr int SECONDS = 120; // 64 megabytes take long on a busy machine
    EXPECT_EQ(post({server.address(), {}, {}}, SECONDS), "failed 23") << "cannot be written";
}

TEST_F(Http, NobodyIsCalledAfterTheirEnd) {
    Server server([](const std::string&) { return std::vector<std::string>{"HTTP/1.1 200 OK\r\n\r\nx"}; });
    struct Page : Disposable {
    } page;
    bool called = false;
    // page.life() ties both callbacks to the page. It is disposed before the first turn; the
    // request may still run to its end, but neither callback may come.
    http::post(
        {server.address(), {}, {}}, [&](const std::string&) { called = true; }, [&](const Failure&) { called = true; },
        page.life());
    page.dispose();
    wait([&] { return stage.isIdle(); });
    EXPECT_FALSE(called);
}

TEST_F(Http, AStreamTellsItsProgressAndKeepsItsBytes) {
    const std::string half(50'000, 'x');
    Server server([&](const std::string&) {
        // An interim 100 comes in one piece with the real head. It must not be reported: the first
        // status in the log has to be 200, with its length.
        return std::vector<std::string>{
            "HTTP/1.1 100 Continue\r\n\r\nHTTP/1.1 200 OK\r\nContent-Length: 100000\r\n\r\n", half, half};
    });
    const auto stream = get(server.address());
    EXPECT_EQ(log, "");
    wait([&] { return log.ends_with("complete"); });
    // How many steps of progress come depends on how the bytes arrive, so only the beginning and
    // the end are fixed.
    EXPECT_TRUE(log.starts_with("started 200 100000 ")) << log;
    EXPECT_NE(log.find("100000/100000 complete"), log.npos) << log;
    // The bytes stay in the stream after its end, and the pointer kept above is there to read
    // them.
    EXPECT_EQ(stream->data().readText(100'000), half + half);
}

TEST_F(Http, AStreamReportsStatusAndLostConnections) {
    Server server([&](const std::string& request) {
        return std::vector<std::string>{request.starts_with("GET /none")
                                            ? "HTTP/1.1 404 No\r\n\r\n"
                                            : "HTTP/1.1 200 OK\r\ncontent-length: 9\r\n\r\nhalf"};
    });
    get(server.address("/none"));
    // The pointer that get() returned was dropped at once; the stream must carry on by itself
    // until its end.
    wait([&] { return stage.isIdle(); });
    // A stream takes a 404 as an answer like any other and completes, where a post would fail.
    // exchange() empties the log for the next request.
    EXPECT_EQ(std::exchange(log, ""), "started 404  complete");
    get(server.address("/short"));
    wait([&] { return stage.isIdle(); });
    // Progress tells of the 4 bytes that came before the loss is reported.
    EXPECT_EQ(std::exchange(log, ""), "started 200 9 4/9 failed");
    get("http://127.0.0.1:1/");
    wait([&] { return stage.isIdle(); });
    // Without a connection there is not even a "started".
    EXPECT_EQ(log, "failed");
}

TEST_F(Http, AStreamMayBeSlowButNoTrickle) {
    Server server([](const std::string& request) { // 5000 bytes a second, or 100
        const bool isSlow = request.starts_with("GET /slow");
        // Either way a piece goes out about every 0.03 seconds: 150 / 5000 or 3 / 100. The slow
        // answer has 99 * 150 = 14850 bytes and takes about three seconds, the trickle 99 * 3 +
        // 200 * 3 = 897 bytes and about nine.
        std::vector<std::string> pieces(isSlow ? 100 : 300, std::string(isSlow ? 150 : 3, 'x'));
        pieces.front() = "HTTP/1.1 200 OK\r\n\r\n";
        return pieces;
    });
    // The slow answer lasts longer than this one second and must still complete. The trickle is
    // never silent for a second and must still fail, so patience has to go by the rate and not by
    // pauses alone.
    constexpr int PATIENCE = 1;
    for (const auto& [path, end] : {std::pair("/slow", "complete"), std::pair("/trickle", "failed")}) {
        get(server.address(path), PATIENCE);
        wait([&] { return stage.isIdle(); });
        EXPECT_TRUE(std::exchange(log, "").ends_with(end)) << path;
    }
}

TEST_F(Http, AClosedStreamIsSilent) {
    std::vector<std::string> endless(100, "x");
    endless.front() = "HTTP/1.1 200 OK\r\n\r\n";
    Server server([&](const std::string&) { return endless; });
    // The progress event refers to this variable; it is filled in time, because events come only
    // from later turns.
    std::shared_ptr<ByteStream> stream;
    const auto held = std::make_shared<int>(0);
    stream = ByteStream::get(server.address(), {.progress =
                                                    [&, held](std::uint64_t, std::uint64_t) {
                                                        // Closing from inside an event must not destroy the
                                                        // function that is running: held, its own copy, is
                                                        // used right after.
                                                        stream->close();
                                                        ++*held; // still there
                                                    },
                                                .complete = [&] { ADD_FAILURE(); },
                                                .failed = [&](const Failure&) { ADD_FAILURE(); }});
    wait([&] { return stage.isIdle(); });
    // Exactly one progress came: closing silences all later events, the end included.
    EXPECT_EQ(*held, 1);
    EXPECT_EQ(held.use_count(), 1) << "what the events hold is let go";
    // Closing a second time does no harm.
    stream->close();
}

TEST_F(Http, AStageMayEndWhileItTalks) {
    Server server([](const std::string&) {
        return std::vector<std::string>{"HTTP/1.1 200 OK\r\n\r\n", std::string(1000, 'x'), "y", "z"};
    });
    get(server.address());
    // Waits only for the first word, so the test ends in the middle of the answer: the server goes
    // first, then the log, then the stage.
    wait([&] { return !log.empty(); });
}

TEST_F(Http, AnUnknownCertificateIsRefused) {
    // A server that vouches for itself.
    EVP_PKEY* const key = EVP_RSA_gen(2048);
    X509* const certificate = X509_new();
    // Valid from a minute ago for the next hour, so that time is no reason to refuse it.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    // The name fits the host asked for below, which leaves the unknown issuer as the reason for
    // the refusal.
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    // The issuer is the certificate's own subject, so the name has to be filled in before. Signing
    // comes last because the signature covers all that was set.
    X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(context, certificate);
    SSL_CTX_use_PrivateKey(context, key);
    {
        // The inner block ends the server before the context it uses is freed.
        Server server([](const std::string&) { return std::vector<std::string>{"HTTP/1.1 200 OK\r\n\r\nx"}; }, context);
        EXPECT_EQ(post({"https://localhost:" + std::to_string(server.port) + "/", {}, {}}),
                  "failed 60"); // the peer cannot be verified
    }
    SSL_CTX_free(context);
    X509_free(certificate);
    EVP_PKEY_free(key);
}
