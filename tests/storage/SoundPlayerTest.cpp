/*
 * Plays generated tones through the SoundPlayer and checks ports, volumes, jingles and the list of
 * playing sounds. The fixture packs a short and a long recording, and FramesUntil moves the time
 * on in frames, updating the jingle in each, until a condition holds. Most tests switch to a
 * virtual clock first, so 300 milliseconds of sound are measured without waiting for them. The
 * last one uses the real clock.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "host/threads/Clock.h"
#include "storage/ResourceManager.h"
#include "storage/Sandbox.h"
#include "storage/SoundOGG.h"
#include "storage/SoundPlayer.h"

namespace sorel {
namespace {

// A tone as a recording: 8,000 samples a second, 16 bits, one channel.
std::string Tone(float seconds) {
    const int count = static_cast<int>(seconds * 8000);
    std::string samples;
    // Writes a number with its lowest byte first, as WAV files need it: 8000 in two bytes becomes
    // 0x40, 0x1F.
    const auto add = [&](int value, int bytes) {
        for (int i = 0; i < bytes; i++) samples += static_cast<char>(value >> (8 * i));
    };
    samples = "RIFF....WAVEfmt ";
    // The format block: its length of 16, PCM, one channel, 8000 samples and 16000 bytes a second,
    // 2 bytes a sample, 16 bits. Rate, bytes a second and sample size have to agree, as 8000 * 2 =
    // 16000.
    for (const auto& [value, bytes] : {std::pair(16, 4), {1, 2}, {1, 2}, {8000, 4}, {16000, 4}, {2, 2}, {16, 2}}) {
        add(value, bytes);
    }
    samples += "data";
    // Two bytes for each sample: 0.3 seconds are 2400 samples and 4800 bytes.
    add(count * 2, 4);
    // A step of 0.35 radians a sample gives a tone of about 446 Hz, at a quarter of the full
    // 16-bit range.
    for (int i = 0; i < count; i++) add(static_cast<int>(8000 * std::sin(static_cast<float>(i) * 0.35F)), 2);
    return samples;
}

class SoundPlayerTest : public testing::Test {
protected:
    void SetUp() override {
        // The sources are .wav files, but once packed they are loaded under the same name with
        // .ogg.
        sandbox.Source("Data/short.wav", Tone(0.3F));
        sandbox.Source("Data/long.wav", Tone(2));
        sandbox.Pack();
    }
    // Frames of 20 milliseconds until it holds; how long that took.
    template <class Predicate>
    int64_t FramesUntil(Predicate holds) {
        // Gives up after 10 seconds of the clock in use, so a condition that never holds shows as
        // a time far out of range and not as a hang.
        const int64_t start = host::Clock::Millis();
        while (!holds() && host::Clock::Millis() - start < 10000) {
            host::Clock::Sleep(20);
            player.UpdateJingle();
        }
        return host::Clock::Millis() - start;
    }
    Ref<SoundBase> Load(const char* name, int type, int loop) {
        const Ref<SoundBase> sound = SoundOGG::Load(name);
        sound->SetSoundType(type);
        sound->SetLoop(loop);
        return sound;
    }

    const Sandbox sandbox;
    SoundPlayer& player = SoundPlayer::GetInstance();
};

TEST_F(SoundPlayerTest, AFifthEffectFindsAPortOnceOneHasEnded) {
    host::Clock::UseVirtual();
    std::vector<Ref<SoundBase>> effects;
    for (int i = 0; i < 5; i++) effects.push_back(SoundOGG::Load("Data/short.ogg"));
    for (const Ref<SoundBase>& effect : effects) player.Play(*effect);
    // Four effects take all the ports; the fifth isn't queued but stays paused until it is played
    // again.
    for (int i = 0; i < 5; i++) EXPECT_EQ(effects[i]->GetState(), i < 4 ? SoundBase::PLAYING : SoundBase::PAUSED);

    const int64_t time = FramesUntil([&] { return effects[0]->GetState() != SoundBase::PLAYING; });
    // The recording lasts 300 milliseconds; the 60 allow for three frames of 20.
    EXPECT_NEAR(time, 300, 60);
    player.Play(*effects[4]);
    EXPECT_EQ(effects[4]->GetState(), SoundBase::PLAYING);

    effects.pop_back();  // a sound that goes away gives its port back
    for (const Ref<SoundBase>& effect : effects) player.Play(*effect);
    // The fourth effect gets a port only if the sound removed above has given up its own.
    EXPECT_EQ(effects[3]->GetState(), SoundBase::PLAYING);
}

TEST_F(SoundPlayerTest, MusicIsSilentDuringAJingleAndGoesOnWhereItWas) {
    host::Clock::UseVirtual();
    const Ref<SoundBase> music = Load("Data/long.ogg", SoundPlayer::TYPE_BGM, SoundPlayer::LOOP_INFINITY);
    const Ref<SoundBase> jingle = SoundOGG::Load("Data/short.ogg");
    player.SetVolume(SoundPlayer::TYPE_BGM, 200);
    player.Play(*music);
    // Moves the music away from its start, so that going on can be told from starting again.
    FramesUntil([&] { return music->GetTime() >= 0.5F; });
    const float before = music->GetTime();

    player.PlayJingle(jingle, 400);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 0);
    EXPECT_EQ(jingle->GetState(), SoundBase::PLAYING);
    // The jingle passes through two stages: End once its 300 milliseconds of sound are over, then
    // None after the further 400 given to PlayJingle. The music stays silent through both.
    EXPECT_NEAR(FramesUntil([&] { return player.GetJingleState() == SoundPlayer::JingleState::End; }), 300, 60);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 0);
    EXPECT_NEAR(FramesUntil([&] { return player.GetJingleState() == SoundPlayer::JingleState::None; }), 400, 40);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 200);
    EXPECT_EQ(music->GetState(), SoundBase::PLAYING);
    // Had the music run on unheard, it would now be about 0.7 seconds further, near 1.2 instead of
    // 0.5.
    EXPECT_NEAR(music->GetTime(), before, 0.05F);
}

TEST_F(SoundPlayerTest, OnlyLoopingSoundsStayInThePlayingList) {
    host::Clock::UseVirtual();
    const Ref<SoundBase> music = Load("Data/long.ogg", SoundPlayer::TYPE_BGM, SoundPlayer::LOOP_INFINITY);
    const Ref<SoundBase> effect = SoundOGG::Load("Data/short.ogg");
    player.Play(*music);
    player.Play(*music);
    player.Play(*effect);
    // Playing the music twice lists it once, and the effect, which doesn't loop, isn't listed at
    // all.
    EXPECT_EQ(player.GetPlayingList().size(), 1U);
    FramesUntil([&] { return effect->GetState() != SoundBase::PLAYING; });
    EXPECT_EQ(music->GetState(), SoundBase::PLAYING);

    player.SetMute(SoundPlayer::TYPE_SE, true);
    player.Play(*effect);
    // An effect counts as TYPE_SE without being told so, and with that type muted Play leaves it
    // paused.
    EXPECT_EQ(effect->GetState(), SoundBase::PAUSED);
    // Once the music no longer loops, StopAll takes it out of the list as well as pausing it.
    music->SetLoop(SoundPlayer::LOOP_NONE);
    player.StopAll();
    EXPECT_TRUE(player.GetPlayingList().empty());
    EXPECT_EQ(music->GetState(), SoundBase::PAUSED);
}

TEST_F(SoundPlayerTest, AFolderOfSoundsIsAPackage) {
    host::Clock::UseVirtual();
    sandbox.Source("Data/sound/jump.wav", Tone(0.3F));
    // The number in snd.txt is the index in the sound array, so jump.ogg is found at 2.
    sandbox.Source("Data/sound/snd.txt", "2\tjump.ogg");
    sandbox.Pack();
    ResourceManager package;
    package.Load("sound");
    player.Play(*package.sound[2]);
    EXPECT_EQ(package.sound[2]->GetState(), SoundBase::PLAYING);
    package.Dispose();
    // Disposing of the package while its sound plays must free the port, so that port 0 is on
    // offer again.
    EXPECT_EQ(player.GetPort(SoundBase::NORM_PRIORITY), 0);
}

// On the real clock, with the device that the machine has, or none.
TEST_F(SoundPlayerTest, AClipEndsWithoutADeviceToo) {
    const Ref<SoundBase> effect = SoundOGG::Load("Data/short.ogg");
    // A file that doesn't exist gives a sound object in the state NO_DATA, neither null nor an
    // exception.
    EXPECT_EQ(SoundOGG::Load("Data/nothing.ogg")->GetState(), SoundBase::NO_DATA);
    player.Play(*effect);
    EXPECT_EQ(effect->GetState(), SoundBase::PLAYING);
    // The sound has to end by itself within real time; 1500 leaves room for a slow machine, and
    // the limit in FramesUntil is well above it.
    EXPECT_LT(FramesUntil([&] { return effect->GetState() != SoundBase::PLAYING; }), 1500);
    player.Play(*effect);
    EXPECT_EQ(effect->GetState(), SoundBase::PLAYING);
}

}  // namespace
}  // namespace sorel
