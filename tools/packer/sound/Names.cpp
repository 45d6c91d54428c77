/*
 * Looks up instruments, drums, notes and chords by name and gives their numbers, or nothing for a
 * name it doesn't know. Instruments and drums come straight from tables. Notes and chords both go
 * through TakePitch, which takes the letter and its sharp or flat off the word, so that the rest
 * is the octave for ParseKey or the kind of chord for ParseChord.
 */
#include "packer/sound/Names.h"

#include <map>

#include "packer/sound/Score.h"

namespace sorel::packer {
namespace {

using Numbers = std::map<std::string_view, int>;

// As General MIDI numbers them, from 0.
const Numbers PROGRAMS = {
    {"piano", 0},        {"celesta", 8},
    {"glockenspiel", 9}, {"music-box", 10},
    {"vibraphone", 11},  {"marimba", 12},
    {"xylophone", 13},   {"chimes", 14},
    {"accordion", 21},   {"guitar", 24},
    {"bass", 32},        {"finger-bass", 33},
    {"pizzicato", 45},   {"harp", 46},
    {"timpani", 47},     {"strings", 48},
    {"trumpet", 56},     {"trombone", 57},
    {"tuba", 58},        {"horn", 60},
    {"brass", 61},       {"bassoon", 70},
    {"clarinet", 71},    {"piccolo", 72},
    {"flute", 73},       {"pan-flute", 75},
    {"ocarina", 79},     {"warm-pad", 89},
    {"kalimba", 108},    {"steel-drums", 114},
    {"woodblock", 115},  {"taiko", 116},
    {"birds", 123},      {"drums", Instrument::DRUMS},
};

// The keys of General MIDI's percussion, where a key picks a drum and not a pitch.
const Numbers DRUMS = {
    {"kick", 36},    {"rim", 37},      {"snare", 38},     {"clap", 39},      {"low-tom", 41},    {"hat", 42},
    {"tom", 45},     {"open-hat", 46}, {"crash", 49},     {"high-tom", 50},  {"tambourine", 54}, {"splash", 55},
    {"cowbell", 56}, {"bongo", 60},    {"low-bongo", 61}, {"slap", 62},      {"conga", 63},      {"low-conga", 64},
    {"maraca", 70},  {"clave", 75},    {"block", 76},     {"low-block", 77}, {"triangle", 81},
};

// In half tones above the root. The empty name is the major chord, which a bare C finds.
const std::map<std::string_view, std::vector<int>> CHORDS = {
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},    {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
    {"maj7", {0, 4, 7, 11}}, {"6", {0, 4, 7, 9}}, {"sus", {0, 5, 7}},   {"dim", {0, 3, 6}},
};

std::optional<int> Find(const Numbers& numbers, std::string_view name) {
    const auto found = numbers.find(name);
    return found == numbers.end() ? std::nullopt : std::optional(found->second);
}

// Takes a letter with its sharp or flat off the word; in half tones above C.
std::optional<int> TakePitch(std::string_view& word) {
    // A letter's place is its half tone: C 0, E 4, F 5, B 11. The blanks keep the room of the
    // black keys, so a blank in the word must be refused before the search.
    constexpr std::string_view LETTERS = "C D EF G A B";
    const size_t letter = word.empty() || word[0] == ' ' ? LETTERS.npos : LETTERS.find(word[0]);
    if (letter == LETTERS.npos) return std::nullopt;
    word.remove_prefix(1);
    const int shift = word.starts_with('#') ? 1 : word.starts_with('b') ? -1 : 0;
    if (shift != 0) word.remove_prefix(1);
    // Not wrapped into the octave: Cb gives -1 and B# gives 12.
    return static_cast<int>(letter) + shift;
}

}  // namespace

std::optional<int> FindProgram(std::string_view instrument) { return Find(PROGRAMS, instrument); }
std::optional<int> FindDrum(std::string_view drum) { return Find(DRUMS, drum); }

std::optional<int> ParseKey(std::string_view note) {
    const std::optional<int> pitch = TakePitch(note);
    if (!pitch || note.size() != 1 || note[0] < '1' || note[0] > '8') return std::nullopt;
    // C4 is 60 and A4 is 69. From Cb1 to B#8 the keys run from 23 to 120, within MIDI's 0 to 127.
    return (note[0] - '0' + 1) * 12 + *pitch;
}

std::optional<Chord> ParseChord(std::string_view chord) {
    // Must come before the lookup, which needs what is left: Bbm7 gives the root 10 and leaves m7.
    const std::optional<int> root = TakePitch(chord);
    const auto kind = CHORDS.find(chord);
    if (!root || kind == CHORDS.end()) return std::nullopt;
    return Chord{*root, kind->second};
}

}  // namespace sorel::packer
