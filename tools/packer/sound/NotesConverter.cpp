// Plays a source of notes (ScoreReader.cpp tells how they are written) and gives the recording its length and loudness.
#include <algorithm>
#include <cmath>

#include "packer/sound/Score.h"

namespace sorel::packer {
namespace {

constexpr int TONES_RATE = 22050;
constexpr int SAMPLES_RATE = 32000;
constexpr float MUSIC_LOUDNESS = 0.07F;  // the root of the mean square
constexpr float UNHEARD = 0.004F;        // of the loudest sample
constexpr float FADE_SECONDS = 0.02F;

float Peak(const std::vector<float>& samples) {
    return std::abs(std::ranges::max(samples, {}, [](float sample) { return std::abs(sample); }));
}

float Loudness(const std::vector<float>& samples) {
    double sum = 0;
    for (const float sample : samples) sum += sample * sample;
    return std::sqrt(sum / samples.size());
}

// A loop takes its last ringing into its beginning. Music that ends is cut on the beat, since the next piece follows
// at once; an effect rings until it is unheard.
void CutToLength(const Score& score, Recording& recording) {
    std::vector<float>& samples = recording.samples;
    const size_t channels = recording.channels;
    size_t length = std::max<size_t>(score.length * recording.rate, 1) * channels;
    samples.resize(std::max(samples.size(), length));
    if (score.repeats) {
        for (size_t i = length; i < samples.size(); i++) samples[i % length] += samples[i];
        return samples.resize(length);
    }
    if (!score.isMusic) {
        const float unheard = Peak(samples) * UNHEARD;
        for (length = samples.size(); length > channels && std::abs(samples[length - 1]) < unheard;) length -= channels;
    }
    samples.resize(length);
    const size_t fade = std::min<size_t>(FADE_SECONDS * recording.rate * channels, length);
    for (size_t i = 0; i < fade; i++) samples[length - 1 - i] *= static_cast<float>(i) / fade;
}

void SetLoudness(const Score& score, std::vector<float>& samples) {
    if (Peak(samples) == 0) return;
    const float gain = score.isMusic    ? MUSIC_LOUDNESS / Loudness(samples)
                       : score.peak > 0 ? score.peak / Peak(samples)
                                        : 1;
    for (float& sample : samples) sample = std::tanh(sample * gain);  // many voices together don't crackle
}

void Record(const Source& source, FileMap& files) {
    const Score score = ReadScore(source);
    const bool isSampled = std::ranges::any_of(score.notes, [](const Note& note) { return !note.instrument.tone; });
    Recording recording{isSampled ? 2 : 1, isSampled ? SAMPLES_RATE : TONES_RATE};
    if (isSampled) PlaySamples(score, recording);
    PlayTones(score, recording);
    CutToLength(score, recording);
    SetLoudness(score, recording.samples);
    files[WithEnding(source.name, ".ogg")] = EncodeOgg(recording);
}

const Converter NOTES(".notes", Record, Converter::Cached{"sound"});

}  // namespace
}  // namespace sorel::packer
