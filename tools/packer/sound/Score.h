#pragma once

#include <string>
#include <vector>

#include "packer/Converter.h"
#include "packer/sound/OggEncoder.h"

namespace sorel::packer {

struct Tone;

// What plays a voice: one of our own tones, or an instrument of the General MIDI sound font.
struct Instrument {
    static constexpr int DRUMS = -1;

    const Tone* tone = nullptr;
    int program = 0;
    int pan = 0;  // from -100, left, to 100

    bool operator==(const Instrument&) const = default;
};

struct Note {
    Instrument instrument;
    int key;              // as MIDI counts: 60 is the middle C
    float loudness;       // 0 to 1
    float begin, length;  // seconds
};

// A source of notes, with all its parts laid one behind the other.
struct Score {
    std::vector<Note> notes;
    float length = 0;  // seconds
    bool repeats = false;
    bool isMusic = false;
    float peak = 0;  // of an effect, 0 to 1; 0 leaves it as it was played
};

Score ReadScore(const Source& source);

// Both add the notes that are theirs to a recording, and make it as long as these ring.
const Tone* FindTone(const std::string& name);
void PlayTones(const Score& score, Recording& recording);
void PlaySamples(const Score& score, Recording& recording);  // needs two channels

}  // namespace sorel::packer
