/*
 * Runs a client against the test server and checks transfers that span several requests or much
 * time: data handed to support and fetched back, the migration check and the timed backup. Each
 * test sets the server's answers, calls the client and then reads the requests the server
 * recorded. The clock is virtual, so the backup test can pass through hours of one-second frames
 * without waiting for them.
 */
#include "Swallowed.h"
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/value/Progress.h"
#include "online/TestClient.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "server/scripts/Transfers.h"
#include "storage/PlayerPrefs.h"

namespace sorel {
namespace {

using server::Reply;
using server::Support;

struct ClientTransfer : ClientTest {
    // Frames of one second. Gives the seconds, counted from now, in which uploads came.
    std::vector<int> UploadsWithin(int seconds) {
        std::vector<int> uploads;
        // The count starts at zero, so uploads.size() can stand for the requests already seen. A
        // second upload in one frame would be booked to the next frame.
        server.ForgetRequests();
        for (int second = 0; second < seconds; second++) {
            client.Update();
            JThread::Sleep(1000);
            if (server.Requests("savedata.php").size() > uploads.size()) uploads.push_back(second);
        }
        return uploads;
    }
};

TEST_F(ClientTransfer, DataGoesToSupportInPartsAndComesBackByItsCode) {
    LogIn();
    // This failure must come before SpOut: the info sent to support is expected to name it as
    // "error=time,98".
    server.AnswerOnce("time.php", Reply::Error(98, "no"));
    EXPECT_ANY_THROW(client.ConnectTime());
    Bytes data((1 << 20) + 5, 7);
    // The first byte past 1 MiB differs from the rest, so parts joined in the wrong order would
    // not equal the data again.
    data[1 << 20] = 9;
    Progress progress;
    VarnuBase::SpOut(&progress, data, " Isle\b\t", "hello", std::make_exception_ptr(IOException("broken")));
    EXPECT_EQ(progress.Value(), 100);
    const std::vector<server::Request> parts = server.Requests("save.php");
    ASSERT_EQ(parts.size(), 3);
    EXPECT_EQ(parts[2]["file"] + parts[2]["index"] + parts[2]["err"], "save11");
    // The name gets a time in front and loses its trailing control characters, as in
    // "(2024.01.01_09.00.00) Isle".
    EXPECT_TRUE(testing::internal::RE::FullMatch(parts[0]["name"],
                                                 R"(\([0-9]{4}(\.[0-9]{2}){2}_[0-9]{2}(\.[0-9]{2}){2}\) Isle)"))
        << parts[0]["name"];
    const std::string& info = server.State<Support>().info;
    EXPECT_NE(info.find("\nuserid=100001\nlocale="), std::string::npos) << info;
    EXPECT_NE(info.find("\nhello\nerror=time,98\nIOException: broken"), std::string::npos) << info;

    EXPECT_EQ(VarnuBase::SpIn("TEST01"), data);
    EXPECT_EQ(VarnuBase::SpIn("TEST01"), Bytes()) << "it is fetched only once";
}

TEST_F(ClientTransfer, AWrongAnswerOfSupportIsAFailureAndDeletesNothing) {
    LogIn();
    // Each is given for the size, and again for the chunk.
    for (const char* reply : {"-1", "2000000000", "many", "NG\n-1\nclosed", "NG", "12"}) {
        server.Answer("save.php", Reply::Raw(reply));
        EXPECT_THROW(VarnuBase::SpIn("A"), Exception) << reply;
        // The last request must not ask for deletion, so that data which could not be read stays
        // on the server.
        EXPECT_FALSE(server.Requests().back().Has("delete"));
    }
}

TEST_F(ClientTransfer, OnlyWhatShrinksIsPacked) {
    const Bytes plain(500, 'a');
    const Bytes packed = VarnuBase::Compress(plain, true);
    EXPECT_EQ(std::string(packed.begin(), packed.begin() + 3), "ZIP");
    EXPECT_EQ(VarnuBase::Expand(packed), plain);
    // These come back as they are: nothing, a bare "ZIP" that only looks like a packed header, and
    // a text too short to gain. Expand must leave them alone as well.
    for (const Bytes& same : {Bytes(), ToUtf8("ZIP"), ToUtf8("abcd")}) {
        EXPECT_EQ(VarnuBase::Compress(same, true), same);
        EXPECT_EQ(VarnuBase::Expand(same), same);
    }
}

TEST_F(ClientTransfer, AMigrationsCheckTakesOnlyPositiveNumbers) {
    LogIn();
    for (const auto& [reply, number] : {std::pair{"12", 12}, {"0", -1}, {"none", -1}}) {
        server.AnswerOnce("migration.php", Reply::Ok(reply));
        EXPECT_EQ(client.ConnectMigrationCheck("A", 5), number);
    }
    EXPECT_EQ(server.Requests("migration.php").at(0)["back_userid"], "5");
}

TEST_F(ClientTransfer, ABackupFallsDueAndPausesLongerAfterEachFailure) {
    Init(client);
    client.Start();
    client.SetBackupMethod([] { return Bytes(500, 'a'); }, 300'000);
    EXPECT_EQ(VarnuBase::GetLastBackupTime(), 0);
    // The interval is 300 seconds, so 310 frames hold one upload and no second one.
    EXPECT_EQ(UploadsWithin(310), std::vector{301});
    EXPECT_TRUE(server.Requests("savedata.php").at(0).body->starts_with("ZIP"));
    // The upload came in frame 301, and the frames 301 to 309 slept nine seconds after it.
    EXPECT_NEAR(VarnuBase::GetLastBackupTime(), ClockTime::GetTime() - 9000, 2000);
    EXPECT_FALSE(PlayerPrefs::HasKey("BACKUP_INTERVAL"));

    VarnuBase::SetAutoBackup(false);
    // 400 seconds exceed the interval, so the silence is due to the switch.
    EXPECT_EQ(UploadsWithin(400), std::vector<int>());
    ExpectSwallowed("The backup");
    server.Answer("savedata.php", Reply::Status(500));
    VarnuBase::BackupUploadReserve();
    std::vector<int> minutes = UploadsWithin(110 * 60);
    for (int& time : minutes) time /= 60;
    // A reserved upload goes out at once though automatic backups are off. The pauses after the
    // failures are then 5, 10, 30 and 60 minutes, rounded down by the division above.
    EXPECT_EQ(minutes, (std::vector{0, 5, 15, 45, 105}));
    JThread::Abort();
    host::Clock::Sleep(1);
}

}  // namespace
}  // namespace sorel
