// Sums of sine waves and noise, for small effects.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "packer/sound/Score.h"

namespace sorel::packer {

struct Overtone {
    float pitch, strength;  // as multiples of the note's own
};

struct Tone {
    const char* name;
    float attack;   // seconds until it is loudest
    float fade;     // seconds after which a third is left of it; 0: as loud as long as the note lasts
    float release;  // seconds that it rings on
    float slide;    // octaves that its pitch moves in a second
    float noise;    // how much of it is noise, as bright as the note is high
    std::vector<Overtone> overtones;
};

namespace {

const Tone TONES[] = {
    {"whistle", 0.03F, 0, 0.08F, 0, 0.02F, {{1, 1}, {2, 0.25F}, {3, 0.12F}}},
    {"pluck", 0.003F, 0.22F, 0.3F, 0, 0, {{1, 1}, {2, 0.5F}, {3, 0.25F}, {4, 0.12F}}},
    {"hum", 0.008F, 0.5F, 0.1F, 0, 0, {{1, 1}, {2, 0.3F}, {3, 0.3F}}},
    {"bell", 0.002F, 0.35F, 0.9F, 0, 0, {{1, 1}, {2.76F, 0.45F}, {5.4F, 0.2F}}},
    {"drop", 0.002F, 0.06F, 0.1F, 6, 0, {{1, 1}, {2, 0.2F}}},
    {"shaker", 0.004F, 0.03F, 0.05F, 0, 1, {}},
    {"drum", 0.002F, 0.09F, 0.15F, -6, 0.12F, {{1, 1}}},
    {"swish", 0.07F, 0.09F, 0.08F, -4, 2.5F, {}},
    {"puff", 0.01F, 0.12F, 0.2F, -3, 2.5F, {}},
    {"spring", 0.004F, 0.14F, 0.12F, 4, 0, {{1, 1}, {2, 0.3F}, {3, 0.15F}}},
    {"swell", 1.2F, 0, 1.3F, 0.5F, 2.5F, {}},
};

void Play(const Note& note, Recording& recording) {
    const Tone& tone = *note.instrument.tone;
    const float rate = recording.rate;
    const auto first = static_cast<size_t>(note.begin * rate);
    const auto count = static_cast<size_t>((note.length + tone.release) * rate);
    const size_t channels = recording.channels;
    recording.samples.resize(std::max(recording.samples.size(), (first + count) * channels));

    std::minstd_rand random(first + 1);
    std::vector<float> phases(tone.overtones.size());
    float noise = 0;
    for (size_t i = 0; i < count; i++) {
        const float time = i / rate;
        float level = std::min(time / tone.attack, 1.0F) * note.loudness;
        if (tone.fade > 0) level *= std::exp(-time / tone.fade);
        if (time > note.length) level *= 1 - (time - note.length) / tone.release;
        const float turns = 440 * std::exp2((note.key - 69) / 12.0F + tone.slide * time) / rate;
        noise += (random() % 2000 / 1000.0F - 1 - noise) * std::min(turns * 2 * std::numbers::pi_v<float>, 1.0F);
        float value = tone.noise * noise;
        for (size_t k = 0; k < phases.size(); k++) {
            phases[k] = std::fmod(phases[k] + turns * tone.overtones[k].pitch, 1.0F);
            value += tone.overtones[k].strength * std::sin(2 * std::numbers::pi_v<float> * phases[k]);
        }
        for (size_t c = 0; c < channels; c++) recording.samples[(first + i) * channels + c] += value * level;
    }
}

}  // namespace

const Tone* FindTone(const std::string& name) {
    const auto* tone = std::ranges::find(TONES, name, &Tone::name);
    return tone == std::end(TONES) ? nullptr : tone;
}

void PlayTones(const Score& score, Recording& recording) {
    for (const Note& note : score.notes) {
        if (note.instrument.tone != nullptr) Play(note, recording);
    }
}

}  // namespace sorel::packer
