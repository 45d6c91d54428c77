/*
 * Checks the calls that cross from the game to the device and to other applications: results and
 * extras, launches, database rows, files, sharing, and the digests and identifiers beside them.
 * Most tests go through the Applications fixture, where Answer decides what a Java method returns
 * and records its arguments in calls. A method without an answer stands for a device that lacks
 * the feature, so several tests make the same call before and after Answer. Calls that wait for
 * another application run on a JThread while the test goes on running frames.
 */
#include <regex>

#include "app/Bundle.h"
#include "base/java/JThread.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Digest.h"
#include "codec/IntentUtil.h"
#include "codec/StreamUtil.h"
#include "codec/Uuid.h"
#include "host/java/Intent.h"
#include "host/java/JavaList.h"
#include "host/services/SharedStorage.h"
#include "online/VarnuClub.h"
#include "online/managers/LobiManager.h"
#include "platform/DeviceTest.h"
#include "platform/bridge/SqlRecord.h"
#include "platform/bridge/VarnuPlugin.h"
#include "platform/social/SNSShareUtil.h"

namespace sorel {
namespace {

using host::Files;
using varnu::native::SqlRecord;
using varnu::system::VarnuClub;

const std::string START_ACTIVITY = "android.app.Activity#startActivity";

struct Applications : DeviceTest {
    Applications() : DeviceTest(false) {
        setenv("LC_ALL", "en_US.UTF-8", 1);
        Start();
    }
    // Takes the intent from the first recorded startActivity call, so later launches in the same
    // test aren't seen here. If nothing was launched, at(0) throws and the test fails.
    Ref<host::Intent> Started() {
        return calls[START_ACTIVITY].at(0).at(1).As<Ref<host::JavaObject>>().Cast<host::Intent>();
    }
};

TEST_F(Applications, TheResultIsWrittenAsABundleReadsIt) {
    Answer(UTILITY + "setResult");
    VarnuPlugin::SetResult(7, {{"a", "say \"hi\""}, {"b", "2"}});
    const host::JavaValue extras = calls[UTILITY + "setResult"].at(0).at(1);
    EXPECT_EQ(extras.As<std::string>(), R"(a = "say \"hi\""  , b = "2" )");

    EXPECT_EQ(VarnuPlugin::GetIntentExtras(), nullptr);
    Answer(UTILITY + "hasIntent", true);
    // The text that SetResult wrote is fed back as the incoming extras, so writer and reader have
    // to agree on how quotes are escaped.
    Answer(UTILITY + "getIntentExtras", extras);
    EXPECT_EQ(VarnuPlugin::GetIntentExtras()->GetString("a"), "say \"hi\"");
}

TEST_F(Applications, AMissingOneLeadsToItsStorePage) {
    EXPECT_FALSE(VarnuPlugin::LaunchApplication("game.other", "", false));
    EXPECT_FALSE(VarnuPlugin::LaunchApplication("game.other", "", true));
    // Both launches fail, yet one page was opened: the last argument decides whether a missing
    // application leads to the store.
    EXPECT_EQ(pages, std::vector<std::string>{"market://details?id=game.other"});
}

TEST_F(Applications, FramesGoOnWhileTheCompanionAnswers) {
    EXPECT_EQ(VarnuPlugin::LaunchBonusFlow("data", 1), (VarnuPlugin::BonusAnswer{"-2", "", std::nullopt}));
    Answer("varnu.android.plugin.BonusFlow#isRunning", true);
    Answer("varnu.android.plugin.BonusFlow#getResult", host::WriteJavaList({"0", "a,b", "bonus"}));
    VarnuPlugin::BonusAnswer answer;
    // LaunchBonusFlow doesn't return while isRunning answers true. On the test's own thread it
    // would keep the frames below from running.
    JThread([&] { answer = VarnuPlugin::LaunchBonusFlow("data", 1); }).Start();
    app.Run(10);
    EXPECT_EQ(answer[0], std::nullopt);
    Answer("varnu.android.plugin.BonusFlow#isRunning", false);
    app.Run(3);
    EXPECT_EQ(answer, (VarnuPlugin::BonusAnswer{"0", "a,b", "bonus"}));
}

TEST_F(Applications, TheCommunityGetsTheScoresOrItsSiteOpens) {
    struct Community : LobiManager {
        bool global = false;
        Array<Array<int64_t>> GetScoreList() override { return {Array<int64_t>{5}, Array<int64_t>{1, 2, 3}}; }
        bool IsGlobal() override { return global; }
    } community;
    // A chat message is just the 12 bytes that come before the scores in a ranking message.
    EXPECT_EQ(community.WriteSendData(LobiManager::TYPE_CHAT, 9).Length(), 12);
    community.Open(LobiManager::TYPE_RANKING, 9);
    EXPECT_TRUE(pages.empty());
    community.global = true;
    community.Open(LobiManager::TYPE_RANKING, 9);
    EXPECT_EQ(pages, std::vector{VarnuClub::SITE_URL()});

    // With this answer the same call starts an activity; without it, the global edition fell back
    // to the site.
    Answer("java.util.List#size", 1);
    Answer(START_ACTIVITY);
    community.Open(LobiManager::TYPE_RANKING, 9);
    EXPECT_EQ(Started()->action, "game.sorel.club.RANKING");
    EXPECT_EQ(Started()->activity, VarnuClub::LOBI_CLASS_NAME());
    const Bytes data = varnu::util::IntentUtil::UnpackReceivedData(Started()->extras["data"].As<std::string>());
    // Numbers are big-endian, so the bytes checked are the lowest of each. After the 12 leading
    // bytes, which end in the 9, come the count of lists (4), then the first list's length and its
    // one score (4 + 8), then the second's length and three scores (4 + 24): 12 + 4 + 12 + 28 =
    // 56.
    ASSERT_EQ(data.Length(), 56);
    EXPECT_EQ((std::vector<int>{data[11], data[15], data[19], data[27], data[55]}), (std::vector{9, 2, 1, 5, 3}));
}

TEST_F(Applications, RecordsCrossInTheirPackedForm) {
    // A field is the key's length in four bytes, the key, a type byte and the value. For id that
    // is 2, "id", type 0 and a four-byte 5; null is type 3 and has no value after it.
    EXPECT_EQ(VarnuPlugin::PackRecords({{"id", 5}, {"name", nullptr}}),
              (Bytes{0, 0, 0, 2, 'i', 'd', 0, 0, 0, 0, 5, 0, 0, 0, 4, 'n', 'a', 'm', 'e', 3}));
    const std::vector<SqlRecord> rows = {{{"account", "ami"}, {"icon", Bytes{1, 2}}, {"none", nullptr}}, {{"n", -1}}};
    ByteArrayOutputStream list;
    for (const SqlRecord& row : rows) StreamUtil::Write(list, row.Pack(), true);
    Answer(UTILITY + "SelectSQL", list.ToByteArray());
    EXPECT_EQ(VarnuPlugin::SelectSQL("t", {}, {}), rows);

    // The rows are already there, but the account isn't given until the companion counts as
    // installed.
    EXPECT_EQ(VarnuPlugin::GetAccount(), std::nullopt);
    Answer(UTILITY + "isInstalledApplication", true);
    EXPECT_EQ(VarnuPlugin::GetAccount(), "ami");
    EXPECT_TRUE(VarnuPlugin::ExistsSQL("t", "id=5"));
    // The column to select is taken from the condition, the part before the equals sign, which is
    // why a condition without one is refused below.
    EXPECT_EQ(calls[UTILITY + "SelectSQL"].back().at(1).As<std::string>(), "id");
    EXPECT_THROW(VarnuPlugin::ExistsSQL("t", "id"), ArgumentException);
    // Five bytes that don't form a list of rows have to end in an exception, not in an empty
    // result.
    Answer(UTILITY + "SelectSQL", Bytes{0x7F, 0, 0, 0, 1});
    EXPECT_THROW(VarnuPlugin::SelectSQL("t", {}, {}), IOException);
}

TEST_F(Applications, SavedFilesAreDated) {
    // A bare extension gets the date as its whole name, {date} is replaced where it stands, and
    // other names stay as they are. The name really used comes back through save.
    for (const auto& [name, saved] : {std::pair{"png", R"(\d{8}-\d{6}\.png)"},
                                      {"a{date}.txt", R"(a\d{8}-\d{6}\.txt)"},
                                      {"plain.txt", R"(plain\.txt)"}}) {
        std::optional<std::string> save;
        ASSERT_TRUE(VarnuPlugin::SaveToSd(name, {7}, save));
        EXPECT_TRUE(std::regex_match(*save, std::regex(saved))) << *save;
        EXPECT_EQ(VarnuPlugin::ReadFile(host::SharedStorage::PathOf(*save)), Bytes{7});
    }
    // A name that leads out of the shared folder is refused by the return value, not by an
    // exception.
    EXPECT_FALSE(VarnuPlugin::SaveToSd("../out.txt", {7}));
}

TEST_F(Applications, ACopiedFolderReplacesTheOldOneButNeverItsSource) {
    Files::Write("save/deep/a", {1});
    Files::Write("save2/old", {2});
    // These are the source itself, a folder inside it, a path that resolves to it, and the folder
    // that holds it. Replacing any of them would delete what is to be copied.
    for (const char* target : {"save", "save/deep", "save/new/..", "."}) {
        EXPECT_THROW(VarnuPlugin::CopyDirectory("save", target), ArgumentException) << target;
    }
    // A target whose name merely begins with "save" is allowed. The source came through the four
    // refusals whole, and save2/old is gone because the copy replaces the folder and doesn't merge
    // into it.
    VarnuPlugin::CopyDirectory("save", "save2");
    EXPECT_EQ(Files::List("save2"), std::vector<std::string>{"deep/a"});
}

TEST_F(Applications, ASecondUserIsNotTheOwner) {
    EXPECT_TRUE(VarnuPlugin::IsOwner());
    Answer("android.os.UserManager#getSerialNumberForUser", int64_t{10});
    EXPECT_EQ(VarnuPlugin::GetSerialNumberForUser(), 10);
    EXPECT_FALSE(VarnuPlugin::IsOwner());
}

TEST_F(Applications, AScreenshotIsSharedOnceItsFileExists) {
    Answer(START_ACTIVITY);
    bool captured = false;
    // startActivity is the one method answered here, so an empty calls proves that the callback
    // ran before the share was launched.
    SNSShareUtil::ShareScreenshot2("my<br>island", "https://a.example", [&] { captured = calls.empty(); });
    app.Show(40);
    EXPECT_TRUE(captured);
    // The launched intent only wraps the one that sends; the picture and text are in its target.
    // The <br> became a line break, and a tab parts the text from the address.
    host::Intent& send = *Started()->target;
    EXPECT_EQ(send.type, "image/png");
    EXPECT_EQ(send.extras["android.intent.extra.TEXT"].As<std::string>(), "my\nisland\thttps://a.example");
    const auto uri = send.extras["android.intent.extra.STREAM"].As<Ref<host::JavaObject>>().Cast<host::JavaText>();
    EXPECT_TRUE(uri->text.starts_with("content://game.sorel.en.fileprovider/")) << uri->text;
    EXPECT_TRUE(uri->text.ends_with("_rq025_share_screenshot.png")) << uri->text;
}

TEST(Digests, AreTheStandardOnes) {
    const Bytes abc = {'a', 'b', 'c'};
    EXPECT_EQ(Digest::Sha1(abc), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Digest::Sha256(abc), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    // The fixed 4 is the version of a random UUID, and the digit from 8 to b carries its variant.
    const std::regex form("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}");
    EXPECT_TRUE(std::regex_match(Uuid::Random(), form));
    EXPECT_NE(Uuid::Random(), Uuid::Random());
}

}  // namespace
}  // namespace sorel
