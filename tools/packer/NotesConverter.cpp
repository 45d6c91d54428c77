// Music and small sounds are written as notes:
//
//     tempo 120                  # beats a minute; a beat has four steps
//     repeats                    # the end rings on into the beginning
//     voice flute 50             # an instrument and its loudness in percent; each voice starts at the beginning
//     E5 G5:2 - A5 | G5:4        # a note and its steps; "-" is a rest, "|" helps the eye
//
// The instruments stand in the table below.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "packer/LineReader.h"
#include "packer/OggEncoder.h"

namespace sorel::packer {

namespace {

constexpr int RATE = 22050;
constexpr int STEPS_OF_A_BEAT = 4;
constexpr float MAX_SECONDS = 300;

struct Overtone {
    float pitch, strength;  // as multiples of the note's own
};

struct Instrument {
    const char* name;
    float attack;   // seconds until it is loudest
    float fade;     // seconds after which a third is left of it; 0: as loud as long as the note lasts
    float release;  // seconds that it rings on
    float slide;    // octaves that its pitch moves in a second
    float noise;    // how much of it is noise
    std::vector<Overtone> overtones;
};

const Instrument INSTRUMENTS[] = {
    {"flute", 0.03F, 0, 0.08F, 0, 0.02F, {{1, 1}, {2, 0.25F}, {3, 0.12F}}},
    {"pluck", 0.003F, 0.22F, 0.3F, 0, 0, {{1, 1}, {2, 0.5F}, {3, 0.25F}, {4, 0.12F}}},
    {"bass", 0.008F, 0.5F, 0.1F, 0, 0, {{1, 1}, {2, 0.3F}, {3, 0.3F}}},
    {"bell", 0.002F, 0.35F, 0.9F, 0, 0, {{1, 1}, {2.76F, 0.45F}, {5.4F, 0.2F}}},
    {"drop", 0.002F, 0.06F, 0.1F, 6, 0, {{1, 1}, {2, 0.2F}}},
    {"shaker", 0.004F, 0.03F, 0.05F, 0, 1, {}},
    {"drum", 0.002F, 0.09F, 0.15F, -6, 0.12F, {{1, 1}}},
};

struct Tune {
    float step = 60.0F / 120 / STEPS_OF_A_BEAT;  // seconds
    bool repeats = false;
    float length = 0;  // seconds, of the longest voice
    std::vector<float> samples;
};

void Play(Tune& tune, const Instrument& instrument, float loudness, float pitch, float begin, float length) {
    static std::minstd_rand random;  // the same at every run
    const auto first = static_cast<size_t>(begin * RATE);
    const auto count = static_cast<size_t>((length + instrument.release) * RATE);
    if (tune.samples.size() < first + count) tune.samples.resize(first + count);
    std::vector<float> phases(instrument.overtones.size());
    for (size_t i = 0; i < count; i++) {
        const float time = static_cast<float>(i) / RATE;
        float level = std::min(time / instrument.attack, 1.0F);
        if (instrument.fade > 0) level *= std::exp(-time / instrument.fade);
        if (time > length) level *= 1 - (time - length) / instrument.release;
        float value = instrument.noise * (static_cast<float>(random() % 2000) / 1000 - 1);
        const float present = pitch * std::exp2(instrument.slide * time);
        for (size_t k = 0; k < phases.size(); k++) {
            const Overtone& overtone = instrument.overtones[k];
            phases[k] = std::fmod(phases[k] + present * overtone.pitch / RATE, 1.0F);
            value += overtone.strength * std::sin(2 * std::numbers::pi_v<float> * phases[k]);
        }
        tune.samples[first + i] += value * level * loudness;
    }
}

// "C#4:2"; in hertz, 0 for a rest.
float ReadNote(LineReader& line, std::string word, int& steps) {
    const size_t colon = word.find(':');
    steps = colon == std::string::npos ? 1 : std::atoi(word.c_str() + colon + 1);
    if (steps < 1) line.Fail("\"" + word + "\" lasts no steps");
    word.resize(std::min(colon, word.size()));
    if (word == "-") return 0;
    constexpr std::string_view NAMES = "C D EF G A B";
    const size_t name = word.empty() ? std::string::npos : NAMES.find(word[0]);
    const bool isSharp = word.size() == 3 && word[1] == '#';
    if (name == std::string::npos || word[0] == ' ' || word.size() != (isSharp ? 3U : 2U) || word.back() < '1' ||
        word.back() > '8') {
        line.Fail("\"" + word + "\" is no note (C4, F#5)");
    }
    const int key = (word.back() - '4') * 12 + static_cast<int>(name) + (isSharp ? 1 : 0) - 9;  // from A4
    return 440 * std::exp2(static_cast<float>(key) / 12);
}

const Instrument& FindInstrument(LineReader& line) {
    const std::string name = line.Word("an instrument");
    for (const Instrument& instrument : INSTRUMENTS) {
        if (name == instrument.name) return instrument;
    }
    line.Fail("there is no instrument \"" + name + "\"");
}

Tune ReadNotes(const Source& source) {
    Tune tune;
    const Instrument* instrument = nullptr;
    float loudness = 0;
    float time = 0;
    ForEachLine(source, [&](LineReader& line) {
        if (line.Accept("tempo")) {
            tune.step = 60.0F / static_cast<float>(std::max(line.Number("beats a minute"), 1)) / STEPS_OF_A_BEAT;
        } else if (line.Accept("repeats")) {
            tune.repeats = true;
        } else if (line.Accept("voice")) {
            instrument = &FindInstrument(line);
            loudness = static_cast<float>(line.Number("its loudness")) / 100;
            time = 0;
        } else {
            if (instrument == nullptr) line.Fail("expected a voice before its notes");
            while (!line.AtEnd()) {
                const std::string word = line.Word("a note");
                if (word == "|") continue;
                int steps;
                const float pitch = ReadNote(line, word, steps);
                const float length = tune.step * static_cast<float>(steps);
                if (time + length > MAX_SECONDS) line.Fail("lasts longer than five minutes");
                if (pitch > 0) Play(tune, *instrument, loudness, pitch, time, length);
                time += length;
                tune.length = std::max(tune.length, time);
            }
        }
        line.End();
    });
    if (tune.samples.empty()) throw SourceError(source.path, 0, "has no notes");
    return tune;
}

const Converter NOTES(".notes", [](const Source& source, FileMap& files) {
    Tune tune = ReadNotes(source);
    std::vector<float>& samples = tune.samples;
    const auto length = static_cast<size_t>(tune.length * RATE);
    if (tune.repeats) {
        samples.resize(std::max(samples.size(), length));
        for (size_t i = length; i < samples.size(); i++) samples[i % length] += samples[i];
        samples.resize(length);
    }
    for (float& sample : samples) sample = std::tanh(sample);  // many voices together don't crackle
    files[WithEnding(source.name, ".ogg")] = EncodeOgg({1, RATE, std::move(samples)});
});

}  // namespace

}  // namespace sorel::packer
