#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace sorel::packer {

struct Chord {
    int root = 0;                // half tones above C
    std::vector<int> intervals;  // half tones above the root: root, third, fifth, perhaps seventh
};

// What the words of a source of notes mean; nothing for a word that there isn't.
std::optional<int> FindProgram(std::string_view instrument);
std::optional<int> FindDrum(std::string_view drum);
std::optional<int> ParseKey(std::string_view note);  // "C4", "F#5", "Bb2"
std::optional<Chord> ParseChord(std::string_view chord);

}  // namespace sorel::packer
