/*
 * Plays a generated tone through SoundSource and checks its position, end, pitch, loop and volume,
 * and that damaged data is refused. MakeTone writes a WAV by hand and has the packer turn it into
 * an OGG for SoundClip to decode, so the tests depend on the converter too. Tests on the fixture
 * use the virtual clock, where a sleep moves the playback on by the same time; RealSound does
 * without the fixture to stay on the real one.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "host/sound/SoundClip.h"
#include "host/sound/SoundDevice.h"
#include "host/sound/SoundSource.h"
#include "host/threads/Clock.h"
#include "packer/Converter.h"

namespace sorel::host {
namespace {

// Adds the lowest bytes of the value, lowest first, as WAV stores its numbers: 16 in four bytes
// becomes 16, 0, 0, 0. A negative sample comes in as two's complement, so its lower two bytes are
// right as they are.
void Append(Bytes& data, uint32_t value, int size) {
    for (int i = 0; i < size; i++) {
        data.Resize(data.Length() + 1);
        data[data.Length() - 1] = static_cast<uint8_t>(value >> (8 * i));
    }
}

// A tone as loud as can be, made the way the game's sounds are.
Bytes MakeTone(float seconds) {
    constexpr int RATE = 22050;
    const auto count = static_cast<uint32_t>(seconds * RATE);
    Bytes wav = {'R', 'I', 'F', 'F'};
    // The RIFF size leaves out the first eight bytes: 36 for the rest of the header, then two for
    // each sample.
    Append(wav, 36 + count * 2, 4);
    for (const char c : std::string("WAVEfmt ")) Append(wav, static_cast<uint32_t>(c), 1);
    Append(wav, 16, 4);
    Append(wav, 1, 2);
    Append(wav, 1, 2);
    Append(wav, RATE, 4);
    Append(wav, RATE * 2, 4);
    Append(wav, 2, 2);
    Append(wav, 16, 2);
    for (const char c : std::string("data")) Append(wav, static_cast<uint32_t>(c), 1);
    Append(wav, count * 2, 4);
    for (uint32_t i = 0; i < count; i++) {
        const double wave = std::sin(i * 2 * std::numbers::pi * 440 / RATE);
        Append(wav, static_cast<uint32_t>(static_cast<int>(wave * 32000)), 2);
    }
    packer::FileMap files = packer::Converter::Run({"tone.wav", "tone.wav", wav}, nullptr);
    return files.at("tone.ogg");
}

struct Sound : testing::Test {
    Sound() {
        Clock::UseVirtual();
        source = MakeOwn<SoundSource>();
        source->SetClip(SoundClip::Decode(MakeTone(1.5f)));
    }
    Own<SoundSource> source;
};

TEST_F(Sound, AClipPlaysAndEndsByTheClock) {
    EXPECT_NEAR(source->Clip()->Seconds(), 1.5, 0.001);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    Clock::Sleep(500);
    EXPECT_NEAR(source->Position(), 0.5, 0.01);
    // 1450 ms is still short of the clip's 1500, and the 1550 reached next is past it.
    Clock::Sleep(950);
    EXPECT_TRUE(source->IsPlaying());
    Clock::Sleep(100);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(source->Position(), 0);
}

TEST(RealSound, EndsByTheRealClock) {
    SoundSource source;
    source.SetClip(SoundClip::Decode(MakeTone(0.2f)));
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    // Gives up after five seconds, so a sound that goes on forever fails the test instead of
    // hanging it.
    for (int i = 0; i < 100 && source.IsPlaying(); i++) Clock::Sleep(50);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(Sound, PositionPitchAndLoopAreTheClips) {
    source->SetPosition(1);
    source->SetPitch(0.5f);
    source->Play();
    Clock::Sleep(800);
    // At half pitch 800 ms cover 0.4 s of the clip, from 1 to 1.4. The next 400 ms add 0.2, and
    // 1.6 wraps at 1.5 to 0.1.
    EXPECT_NEAR(source->Position(), 1.4, 0.01);
    source->SetLoop(true);
    Clock::Sleep(400);
    EXPECT_NEAR(source->Position(), 0.1, 0.01);
    source->SetPosition(0.7f);
    EXPECT_NEAR(source->Position(), 0.7, 0.01);
    Clock::Sleep(3'600'000);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sound, VolumeIsHeard) {
    SoundDevice& device = SoundDevice::GetInstance();
    source->Play();
    // The five sleeps add up to one second, so the clip of 1.5 s hasn't ended yet when silence is
    // measured.
    Clock::Sleep(200);
    const float full = device.TakePeak();
    EXPECT_GT(full, 0.5f);
    source->SetVolume(0.25f);
    Clock::Sleep(200);
    device.TakePeak();  // the change itself is smoothed
    Clock::Sleep(200);
    EXPECT_NEAR(device.TakePeak() / full, 0.25, 0.02);
    source->SetVolume(0);
    Clock::Sleep(200);
    device.TakePeak();
    Clock::Sleep(200);
    EXPECT_LT(device.TakePeak(), 0.001f);
}

TEST_F(Sound, DamagedOnesAreRefused) {
    EXPECT_THROW(SoundClip::Decode({}), FormatException);
    EXPECT_THROW(SoundClip::Decode({1, 2, 3}), FormatException);
    Bytes tone = MakeTone(0.2f);
    tone.Resize(100);
    EXPECT_THROW(SoundClip::Decode(tone), FormatException);
    // A missing sound gives null, while a damaged one throws.
    EXPECT_EQ(SoundClip::Load("no/such/sound"), nullptr);
}

}  // namespace
}  // namespace sorel::host
