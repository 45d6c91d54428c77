/*
 * Plays music through the virtual sound device and measures the packaged sound files. The first
 * test moves the clock, which drives the device, and watches the peaks and the position; the
 * second decodes each file into a Wave and compares loudness, ends and seams with fixed limits.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "host/Files.h"
#include "host/sound/OggReader.h"
#include "host/sound/SoundClip.h"
#include "host/sound/SoundDevice.h"
#include "host/sound/SoundSource.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

TEST(Music, IsStreamedLoopsAndEnds) {
    Clock::UseVirtual();
    SoundDevice& device = SoundDevice::GetInstance();
    // Taking the peak also resets it, so what earlier sounds left behind isn't counted in the
    // first second.
    device.TakePeak();
    const Ref<SoundClip> clip = SoundClip::Load("Data/sound/title_loop");
    SoundSource source;
    source.SetClip(clip);
    source.SetLoop(true);
    // Three seconds before the end, so the eight seconds below cross the seam and must stop at 8 -
    // 3 = 5 in the next round. A gap at the seam would show as a second without a peak.
    source.SetPosition(clip->Seconds() - 3);
    source.Play();
    for (int second = 0; second < 8; second++) {
        Clock::Sleep(1000);
        EXPECT_GT(device.TakePeak(), 0.02) << second;
    }
    EXPECT_NEAR(source.Position(), 5, 0.05);

    source.SetLoop(false);
    source.SetPosition(clip->Seconds() - 3);
    // The end is narrowed down from both sides: still playing 0.1 s before it, silent 0.1 s after
    // it.
    Clock::Sleep(2900);
    EXPECT_TRUE(source.IsPlaying());
    Clock::Sleep(200);
    EXPECT_FALSE(source.IsPlaying());
}

// The first channel of a packaged sound, from -1 to 1.
struct Wave {
    std::vector<float> samples;
    int tenth;  // of a second, in samples

    explicit Wave(const std::string& file) {
        const Bytes ogg = Files::ReadPackaged("Data/sound/" + file).value();
        OggReader reader(ogg);
        std::vector<int16_t> all(reader.Frames() * reader.Channels());
        reader.Read(all);
        // The channels alternate in the samples, so a step of their number picks the first one.
        for (size_t i = 0; i < all.size(); i += reader.Channels()) samples.push_back(all[i] / 32768.0F);
        tenth = reader.Rate() / 10;
    }
    int Size() const { return static_cast<int>(samples.size()); }
    // The root of the mean square, which follows what is heard better than the peak does. The
    // count must be above zero, and a range past the end throws.
    float Loudness(int begin, int count) const {
        double sum = 0;
        for (int i = begin; i < begin + count; i++) sum += samples.at(i) * samples.at(i);
        return std::sqrt(sum / count);
    }
};

TEST(Music, HasOneLoudnessBelowTheEffectsAndNoGaps) {
    constexpr float MUSIC = 0.07F;
    int checked = 0;
    for (const std::string& file : Files::List(Files::PackageFolder() + "/Data/sound")) {
        if (!file.ends_with(".ogg")) continue;
        SCOPED_TRACE(file);
        checked++;
        const Wave wave(file);
        // The maximum is found by size but returned with its sign, so the outer abs is needed too.
        EXPECT_LT(std::abs(std::ranges::max(wave.samples, {}, [](float sample) { return std::abs(sample); })), 0.95);
        // Longer than 200 tenths, that is 20 s, counts as music that loops. An intro is held to
        // the same loudness but plays once, so its seam isn't checked.
        const bool loops = wave.Size() > 200 * wave.tenth;
        if (loops || file.ends_with("intro.ogg")) {
            EXPECT_NEAR(wave.Loudness(0, wave.Size()), MUSIC, 0.012);
            EXPECT_GT(wave.Loudness(wave.Size() - wave.tenth, wave.tenth), 0.005) << "Silence at the end.";
            EXPECT_LT(loops ? std::abs(wave.samples.front() - wave.samples.back()) : 0, 0.05) << "The loop clicks.";
            continue;
        }
        float loudest = 0;
        // The windows of a tenth overlap by half, so a short burst isn't split between two of
        // them. An effect is judged by its loudest tenth, as the silence around it would lower a
        // mean over the whole.
        for (int i = 0; i + wave.tenth <= wave.Size(); i += wave.tenth / 2) {
            loudest = std::max(loudest, wave.Loudness(i, wave.tenth));
        }
        EXPECT_GT(loudest, MUSIC);
    }
    // Without this an empty or misplaced folder would pass.
    EXPECT_GT(checked, 0);
}

}  // namespace
}  // namespace sorel::host
