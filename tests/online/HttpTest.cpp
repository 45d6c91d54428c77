/*
 * Checks Http::Connect against a local server: how replies are cut into chunks, what is remembered
 * of a failure, which addresses are refused, and how timeouts, retries and threads behave. Nearly
 * all of it goes through Outcome, which turns chunks or failure into one string that a test can
 * compare. Configuration, host settings and the last error live outside the fixture, so the
 * constructor sets what the tests build on.
 */
#include "online/http/Http.h"

#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "host/Settings.h"
#include "host/threads/Clock.h"
#include "host/threads/UiTasks.h"
#include "host/threads/UiThread.h"
#include "host/web/WebRequest.h"
#include "online/http/Utf8.h"
#include "server/TestServer.h"

namespace sorel {
namespace {

using namespace std::string_literals;
using server::Reply;

struct HttpTest : testing::Test {
    HttpTest() {
        Config::DEBUG = Config::PRINT = false;
        Config::LANGUAGE = 1;
        server.Use();
    }

    // The chunks as "[a][b]", or the failure as "code message".
    static std::string Outcome(const std::string& url, bool check = true, bool split = false) {
        try {
            std::string text;
            for (const Bytes& chunk : Http::Connect(url, std::nullopt, check, split)) {
                text += "[" + std::string(chunk.begin(), chunk.end()) + "]";
            }
            return text;
        } catch (const std::exception& error) {
            // The code is not part of the exception. It is read on the thread that made the
            // request, because each thread has its own.
            return std::to_string(Http::GetErrorCode()) + " " + error.what();
        }
    }
    std::string Outcome(const Reply& reply, bool check = true, bool split = false) {
        // The reply holds for one request only. A retry then gets the standing answer for "/a",
        // which the retry test relies on.
        server.AnswerOnce("/a", reply);
        return Outcome(server.Url("/a"), check, split);
    }

    server::TestServer server;
};
using HttpThreads = HttpTest;

TEST_F(HttpTest, ReadsRepliesOfEveryForm) {
    // Split replies hold chunks of a four-byte big-endian length and that many bytes: 0 0 0 2 "ab"
    // gives "ab", and a length of zero gives an empty chunk. The suffix s keeps the zero bytes in
    // the string, and the escapes are octal because a hexadecimal one would swallow the "ab"
    // behind it. An NG without a usable number becomes -98, so these failures don't end with code
    // 0.
    const struct {
        std::string reply;
        bool check, split;
        const char* outcome;
    } cases[] = {
        {"OK", true, false, "[]"},
        {"OK", true, true, ""},
        {"OK\rtext\n", true, false, "[text\n]"},
        {"OK\n\0\0\0\2ab\0\0\0\0\0\0\0\1c"s, true, true, "[ab][][c]"},
        {"OK\n\0\0\0\3ab"s, true, true, "-98 request[3] read[2]"},
        {"OK\n\x7F\xFF\xFF\xFF"s, true, true, "-98 request[2147483647] read[0]"},
        {"OK\n\xFF\xFF\xFF\xFF"s, true, true, "-98 A reply has a chunk of -1 bytes."},
        {"O", true, false, "-98 response 1 bytes"},
        {"", true, false, "-98 response 0 bytes"},
        {"O", false, false, "[O]"},
        {"NG\n2\nx", false, false, "[NG\n2\nx]"},
        {"NG", true, false, "-98 http error"},
        {"NG\n0", true, false, "-98 http error"},
        {"NG\n 2 ", true, false, "2 http error"},
    };
    for (const auto& c : cases) EXPECT_EQ(Outcome(Reply::Raw(c.reply), c.check, c.split), c.outcome) << c.reply;
}

TEST_F(HttpTest, KeepsTheCodeAndTextOfTheLastFailure) {
    EXPECT_EQ(Http::GetErrorText(), "");
    EXPECT_EQ(Outcome(Reply::Error(98, "first|second")), "98 http error");
    EXPECT_EQ(Http::GetErrorText2(), "NG\n98\nfirst|second");
    // The pops go from address to text to code, and each still finds its own part after the one
    // before.
    EXPECT_TRUE(Http::PopErrorUrl().starts_with(server.Url("/a?_ts=")));
    // The bar separates the lines of the message.
    EXPECT_EQ(Http::PopErrorText(), "first\nsecond");
    EXPECT_EQ(Http::PopErrorCode(), 98);
    EXPECT_EQ(Http::GetErrorCode(), 0);
    // With the stored failure popped, a general text about the network stands in. It is kept, as
    // pages without any words must give the same text.
    const std::string networkText = Http::GetErrorText();
    EXPECT_TRUE(networkText.starts_with("Make sure to allow"));

    // The text is made from the page's visible words: style and script go with their content, line
    // breaks turn into blanks, a lone ">" becomes ")", and the rest is cut at 200 characters. A
    // second line that is no number belongs to the text.
    const struct {
        std::string page, text;
    } pages[] = {
        {"<!DOCTYPE html>\n<!-- a > b --><style>b {}</style><title>Busy</title>\n<b>Try\nlater</b> > "
         "<script>a<b</script>!",
         "Busy Try later ) !"},
        {"NG\nno number\n<br>at all", "no number at all"},
        {"<p>" + std::string(300, 'x'), std::string(200, 'x')},
        {"<html><body></body></html>", networkText},
        {"NG\n5\n\n", networkText},
    };
    for (const auto& [page, text] : pages) {
        EXPECT_TRUE(Outcome(Reply::Raw(page)).ends_with("http error"));
        EXPECT_EQ(Http::GetErrorText(), text) << page;
    }
    // A success also clears the code that the last page left.
    EXPECT_EQ(Outcome(Reply::Ok()), "[]");
    EXPECT_EQ(Http::GetErrorCode(), 0);
}

TEST_F(HttpTest, StampsTheAddressAndMarksTheBody) {
    host::Clock::UseVirtual();
    // The stamp is local time: the virtual clock stands at midnight UTC, which is 09:00 in Tokyo,
    // hence 20240101090000.
    setenv("TZ", "Asia/Tokyo", 1);
    Config::HOST_EDITOR = false;
    Config::HTTPS = true;
    // The first pair matches nothing; the second leads the request for old.example to the test
    // server.
    host::Settings::Set("replaced-hosts", "unused=other, old.example=" + server.Host());
    server.Answer("/a", Reply::Ok());
    const std::string large(20'000, '\0');
    Http::Connect("http://old.example/a?b=1", ToUtf8(large), true);
    // Without the mark an empty body must arrive as an empty body.
    Http::Connect(server.Url("/a"), Bytes(), true, false, {.postMark = false});
    const std::vector<server::Request> requests = server.Requests();
    EXPECT_EQ(requests.at(0).query, (server::Fields{{"b", "1"}, {"_ts", "20240101090000"}}));
    EXPECT_TRUE(requests[0].marked && requests[0].body == large);
    EXPECT_TRUE(!requests.at(1).marked && requests[1].body == "");
}

TEST_F(HttpTest, RefusesWhatMustNotBeSentOrTrusted) {
    server.Answer("", Reply::Ok());
    // Answered on the spot: the empty list of scripts below shows that none of these three calls
    // reached the server.
    EXPECT_EQ(Outcome(server.Url("/get_score.php")), "[OK\n0,0]");
    EXPECT_TRUE(Outcome(server.Url("/a?uid=NULLGWDOCOMO")).starts_with("-98"));
    // The reply check is off, so the failure can only come from the protocol.
    EXPECT_EQ(Outcome("file://" + server.Settings()["trusted-certificate"], false), "-98 Unsupported protocol");
    EXPECT_EQ(server.Scripts(), "");
    EXPECT_EQ(Outcome(Reply::Redirect("file:///etc/passwd"), false), "-98 Unsupported protocol");
    // A redirect may not leave HTTPS, not even for the same host; the next one stays within it and
    // is followed.
    EXPECT_EQ(Outcome(Reply::Redirect("http://" + server.Host())), "-98 Unsupported protocol");
    EXPECT_EQ(Outcome(Reply::Redirect(server.Url("/b"))), "[]");
    EXPECT_EQ(Outcome(Reply::Status(404)), "-98 The server answered with status 404.");

    server.ForgetRequests();
    std::string byName = server.Url("/a");
    EXPECT_NE(Outcome(byName.replace(8, 9, "localhost")).find("certificate"), std::string::npos);
    host::Settings::Set("trusted-certificate", "");
    EXPECT_NE(Outcome(server.Url("/a")).find("certificate"), std::string::npos);
    server.Use();
    Config::INTERNET = false;
    EXPECT_TRUE(Outcome(server.Url("/a")).starts_with("-98 インターネット通信は無効です"));
    // Failed handshakes and the disabled network leave no request behind.
    EXPECT_EQ(server.Scripts(), "");
}

TEST_F(HttpTest, GivesUpAfterAMinuteAndOffersARetryOnlyForWhatDidNotGetThrough) {
    host::Clock::UseVirtual();
    host::WebRequest::virtualPatienceMillis = 200;
    DeviceDialogs dialogs;
    server.Answer("/silent", Reply::Silence());
    // The change of clock comes one second into the wait. The timeout still falls at 60 seconds,
    // so it is measured by elapsed time and not by the time of day.
    JThread([] {
        JThread::Sleep(1000);
        host::Clock::Shift(-3'600'000);  // the device's clock is set back meanwhile
    }).Start();
    EXPECT_EQ(Outcome(server.Url("/silent")), "-98 timeout");
    EXPECT_EQ(host::Clock::Micros(), 60'000'000);

    host::WebRequest::virtualPatienceMillis = 30'000;
    Http::IsRetryEnable = true;
    // The server did answer here, so no dialog is shown although retries are enabled.
    EXPECT_EQ(Outcome(Reply::Error(1, "no")), "1 http error");
    EXPECT_TRUE(dialogs.shown.empty());
    dialogs.answers = {host::Dialogs::YES};
    server.Answer("/a", Reply::Ok("there"));
    // The first try gets status 500, the dialog is answered with yes, and the second try finds the
    // standing answer.
    EXPECT_EQ(Outcome(Reply::Status(500)), "[there]");
    server.Stop();
    dialogs.answers = {host::Dialogs::YES, host::Dialogs::NO};
    EXPECT_TRUE(Outcome(server.Url("/a")).starts_with("-98"));
    // One dialog for the status 500 and two for the stopped server, where the second answer ends
    // the attempts.
    EXPECT_EQ(dialogs.shown.size(), 3);
}

TEST_F(HttpThreads, EachThreadReadsItsOwnErrorAndARunningRequestCanBeInterrupted) {
    server.Answer("/a", [](const server::Request& request, server::TestServer&) {
        return Reply::Error(std::stoi(request["n"]), "no");
    });
    host::UiTasks tasks;
    UiThread::Serve(tasks);
    // Threads run in groups of five. After each fifth one this thread carries out UI tasks until
    // all have finished, so the last group has the codes 21 to 25.
    for (int n = 1; n <= 25; n++) {
        JThread([this, n] {
            EXPECT_EQ(Outcome(server.Url("/a?n=" + std::to_string(n))), std::to_string(n) + " http error");
        }).Start();
        while (n % 5 == 0 && !host::Thread::WaitForAll(1)) tasks.Execute();
    }
    UiThread::Resign(tasks);
    // The loop below waits for the first recorded request, so the earlier ones must be gone before
    // the silent one starts.
    server.ForgetRequests();
    Http::IsRetryEnable = true;
    JThread([this] { EXPECT_EQ(Outcome(Reply::Silence()), "-98 interrupted"); }).Start();
    while (server.Requests().empty()) JThread::Sleep(1);
    // This thread made no request of its own and sees the code of a finished thread, which must be
    // one of the last group.
    EXPECT_GT(Http::GetErrorCode(), 20);  // of an idle thread's request
    // The request has reached the server by now, so it is interrupted while it waits for the
    // reply.
    Http::Interrupt();
    EXPECT_TRUE(host::Thread::WaitForAll(30'000));
}

}  // namespace
}  // namespace sorel
