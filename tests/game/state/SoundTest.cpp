/*
 * Checks which sounds the game starts, in what order, and how the music behaves around battles and
 * jingles. The GameSound fixture puts a TellingSound in the place of each loaded sound, and these
 * write their ids to one shared string when they are started. Tests ask for effects or tunes
 * through AppData and compare that string. Time is moved with the host clock, so no test waits for
 * real. IslandMusic does without the fixture, since it needs sounds that know their playing time.
 */
#include <gtest/gtest.h>

#include "game/RunningGame.h"
#include "game/ids/Sounds.h"
#include "host/threads/Clock.h"
#include "storage/ResourceManager.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"

namespace sorel::game {
namespace {

// Shared by all telling sounds. Each start adds an id and a blank, so "10 9 " means that 10 was
// started before 9.
std::string played;

// A sound that tells when it is started, and ends when it is told to.
struct TellingSound : SoundBase {
    TellingSound(int id, int type) : SoundBase(nullptr, type, SoundPlayer::LOOP_NONE), id(id) {}
    void Play(int, bool) override { played += std::to_string(id) + " ", state = PLAYING; }
    void SetVolume(int, bool) override {}
    void Stop() override { state = PAUSED; }
    int GetState() const override { return state; }

    int id, state = READY;
};

struct GameSound : testing::Test {
    GameSound() {
        apdat.resSound_->sound.Resize(RESSOUND_SND_END);
        for (int id = 0; id < RESSOUND_SND_END; id++) {
            // An id that is found in the BGM table is music, and the rest are effects.
            const bool music = AppData::Search(AppData::BGM, id) >= 0;
            apdat.resSound_->sound[id] =
                MakeRef<TellingSound>(id, music ? SoundPlayer::TYPE_BGM : SoundPlayer::TYPE_SE);
        }
        // Plays out what the start of the game had asked for, so that it cannot show up in a
        // test's first frame.
        apdat.PlaySeFinal();
        played.clear();
    }
    // Lets the time pass, asks for the effects and closes the frame. It returns what was started
    // and empties the string for the next frame.
    std::string Frame(std::initializer_list<int> effects, int millisBefore) {
        host::Clock::Sleep(millisBefore);
        for (const int effect : effects) apdat.PlaySe(effect);
        apdat.PlaySeFinal();
        return std::exchange(played, {});
    }

    RunningGame game;
    // Refers into the game, so it must be declared after it.
    AppData& apdat = game.State();
};

TEST_F(GameSound, AFramePlaysItsLastTwoEffectsAndNoneTwiceInARow) {
    EXPECT_EQ(Frame({9, 10, 9}, 1000), "10 9 ");
    // Effect 9 was just played and is left out. Of 11, 12, 13 and 14 the last two remain.
    EXPECT_EQ(Frame({11, 12, 13, 14, 9}, 100), "13 14 ");
    // The clock goes back by an hour. Effect 9 must still be heard, while 13, from the frame
    // before, is still held back.
    host::Clock::Shift(-3600000);
    EXPECT_EQ(Frame({9, 13}, 100), "9 ");
    EXPECT_EQ(Frame({}, 1000), "");
}

TEST_F(GameSound, OneTunePlaysAtATimeAndIsNotRestarted) {
    apdat.PlayBgm(RESSND_BGM_MAIN);
    apdat.PlayBgm(RESSND_BGM_MAIN);
    apdat.PlayBgm(RESSND_BGM_BATLLE_INTRO);
    EXPECT_EQ(apdat.resSound_->sound[RESSND_BGM_MAIN]->GetState(), SoundBase::PAUSED);
    apdat.resSound_->sound[RESSND_BGM_BATLLE_INTRO]->Stop();
    apdat.ResumeBgm();
    // Two starts in all: the repeated request for the first tune adds none, and neither does the
    // resume after the second was stopped.
    EXPECT_EQ(played, "3 2 ");
}

TEST(IslandMusic, GoesOnWhereABattleStoppedIt) {
    RunningGame game;
    AppData& apdat = game.State();
    const auto secondOf = [&](int tune) {
        apdat.PlayBgm(tune);
        return apdat.resSound_->sound[tune]->GetTime();
    };
    EXPECT_NEAR(secondOf(RESSND_BGM_MAIN), 0, 0.1);
    host::Clock::Sleep(30000);
    EXPECT_NEAR(secondOf(RESSND_BGM_BATTLE_NORMAL), 0, 0.1);
    host::Clock::Sleep(9000);
    // The tune stood still during the 9 seconds of battle, so it goes on at 30 and not at 39. The
    // battle tune begins anew each time.
    EXPECT_NEAR(secondOf(RESSND_BGM_MAIN), 30, 0.1);
    EXPECT_NEAR(secondOf(RESSND_BGM_BATTLE_NORMAL), 0, 0.1);
    secondOf(RESSND_BGM_MAIN);
    SoundPlayer::GetInstance().PlayJingle(apdat.resSound_->sound[RESSND_SE_WIN]);
    secondOf(RESSND_BGM_BATTLE_NORMAL);
    EXPECT_NEAR(secondOf(RESSND_BGM_MAIN), 30, 0.1) << "The battle came during a jingle.";
    apdat.PlayBgm(RESSND_BGM_MAIN_INTORO);
    EXPECT_NEAR(secondOf(RESSND_BGM_MAIN), 0, 0.1) << "The welcome leads into the tune's beginning.";
}

TEST_F(GameSound, TheMusicComesBackTwentyOneFramesAfterAJingle) {
    const auto volume = [] { return SoundPlayer::GetInstance().GetVolume(SoundPlayer::TYPE_BGM); };
    apdat.PlayJingle(RESSND_SE_WIN);
    game.Step(30);
    apdat.resSound_->sound[RESSND_SE_WIN]->Stop();
    // The music is still silent after 20 frames and is back with the next one.
    game.Step(20);
    EXPECT_EQ(volume(), 0);
    game.Step();
    EXPECT_EQ(volume(), 153);
}

}  // namespace

}  // namespace sorel::game
