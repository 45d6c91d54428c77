/*
 * Checks what achievements, leaderboards and the form above them send to the game centre.
 * FakeCentre takes the place of the real service through the shared instance pointer and adds a
 * word to sent for each call, so one comparison covers both content and order. SetData loads the
 * tables, whose lines have fields parted by tabs; the calls then name a row by its position, not
 * by the number it begins with.
 */
#include "host/services/GameCentre.h"

#include "platform/DeviceTest.h"
#include "platform/forms/SocialForm.h"
#include "platform/social/Achievement.h"
#include "platform/social/Leaderboard.h"

namespace sorel {
namespace {

struct FakeCentre : host::GameCentre {
    std::string sent;
    int ranking = Leaderboard::RESULT_CONNECTING;

    bool IsSignedIn() override { return true; }
    void SendScore(const std::string& key, long long) override { sent += "score:" + key + " "; }
    void StartRankingLoad(const std::string& keys) override { sent += "load:" + keys + " "; }
    int RankingState() override { return ranking; }
    void SendAchievement(const std::string& key, int percent) override {
        sent += key + ":" + std::to_string(percent) + " ";
    }
};

struct GameCentreTest : DeviceTest {
    Ref<FakeCentre> centre = MakeRef<FakeCentre>();

    // The fake is put in after the base has started the application, and a test may set the
    // pointer to null to play a player who isn't signed in.
    GameCentreTest() { host::GameCentre::instance = centre; }
    void Press(std::initializer_list<int> keys) {
        for (const int key : keys) app.Press(key);
    }
};

TEST_F(GameCentreTest, ACompletedAchievementIsSentOnce) {
    Achievement::Unlock(0, 100, true);
    Achievement::SetData({"4\t sail "});
    // Progress is held between 0 and 100, so -5 is sent as 0 and 150 as 100. The last 100 isn't
    // sent, as the achievement is already complete. With false, 50 goes out regardless.
    for (const int progress : {-5, 150, 100}) Achievement::Unlock(0, progress, true);
    Achievement::Unlock(0, 50, false);
    Achievement::Unlock(1, 100, false);
    Achievement::ResetAll();
    Achievement::Unlock(0, 70, true);
    EXPECT_EQ(centre->sent, "sail:0 sail:100 sail:50 sail:70 ");
}

TEST_F(GameCentreTest, DisabledLeaderboardsAreLeftOut) {
    EXPECT_FALSE(Leaderboard::StartRankingLoad());
    Leaderboard::SetData({"1\told\t0", "2\tweek\t1\tWeekly", "3\tall"});
    // The bad table is refused without harm to the one before: week and all are still in use
    // below.
    EXPECT_THROW(Leaderboard::SetData({"1"}), IndexOutOfRangeException);
    // Disabled rows keep their position: 0 is "old" and sends nothing, 1 is "week", and -1 and 3
    // lie outside the table.
    for (const int position : {-1, 0, 1, 3}) Leaderboard::Send(position, 5);
    EXPECT_TRUE(Leaderboard::StartRankingLoad());
    EXPECT_EQ(centre->sent, "score:week load:week|all ");
}

TEST_F(GameCentreTest, TheFormSendsAndLoadsForWhoIsSignedIn) {
    Leaderboard::SetData({"1\tweek", "2\tall"});
    const auto form = MakeRef<SocialForm>();
    app.forms.Push(form);
    app.Run(2);
    host::GameCentre::instance = nullptr;
    Press({Canvas::KEY_DOWN, Canvas::KEY_DOWN, Canvas::KEY_SELECT});
    EXPECT_EQ(app.TopId(), FormBase::FORMID_DIALOG);
    Press({Canvas::KEY_SELECT});

    host::GameCentre::instance = centre;
    // Rows are 28 high, so two of them and a half lead to the middle of the third.
    const int top = app.surfaces->view->GetGameHeight() / 2 - 110 + 24;
    app.Tap(120 + 76, top + 2 * 28 + 14);  // the right arrow of "Send Score"
    // The arrow has changed the choice from week to all. SELECT sends that score, then the row
    // above starts the load.
    Press({Canvas::KEY_SELECT, Canvas::KEY_UP, Canvas::KEY_SELECT});
    EXPECT_EQ(centre->sent, "score:all load:week|all ");
    EXPECT_EQ(app.forms.GetTopForm()->ToString(), "SocialForm:3");
    centre->ranking = Leaderboard::RESULT_ERROR_CLOSE;
    app.Run(6);
    EXPECT_EQ(app.TopId(), FormBase::FORMID_DIALOG);
    Press({Canvas::KEY_SELECT, Canvas::KEY_SOFT2});
    EXPECT_EQ(app.forms.GetTopForm(), app.ground);
}

}  // namespace
}  // namespace sorel
