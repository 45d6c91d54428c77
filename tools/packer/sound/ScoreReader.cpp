// Music and small sounds are written as notes:
//
//     tempo 120                   # beats a minute; a beat has four steps
//     bar 16                      # the steps of a bar; from here on each "|" has to stand at the end of one
//     music                       # as loud as all music. Or "peak 70": an effect whose loudest sample is 70 %
//     repeats                     # the end rings on into the beginning
//     phrase theme E5 G5:2 -:1    # names some notes; a further line of that name adds to them
//
//     part verse                  # "part chorus like verse" takes over its chords and its looping voices
//     chords C F Dm,G7 C          # one word a bar; they set the length of the part
//     voice flute 80 left 30      # an instrument and its loudness in percent; each voice starts with the part
//     theme A5!:4 | C5+E5_:8      # a note and its steps; "-" rests, "+" joins notes, "!" is louder, "_" softer
//     voice bass 70 from E1 loop  # loops until the part ends; "down" and "up" move a voice by an octave
//     1:6 5:2 *:8                 # 1, 3, 5, 7, 8, 10, 12 are notes of the chord, "*" all of them, none below "from"
//     voice drums 60 loop
//     kick:4 hat+rim:4
//
//     play verse verse chorus     # without it the parts play once, as they are written
//
// The names of instruments, drums and chords stand in Names.cpp, those of our own tones in Tones.cpp.
#include <algorithm>
#include <map>

#include "base/util/StringUtil.h"
#include "packer/LineReader.h"
#include "packer/sound/Names.h"
#include "packer/sound/Score.h"

namespace sorel::packer {
namespace {

constexpr int STEPS_OF_A_BEAT = 4;
constexpr float MAX_SECONDS = 300;
constexpr int WHOLE_CHORD = 0;

struct Sound {
    bool isDegree;  // of the chord that holds then; else a key
    int number;
    int begin, steps;
    float stress;
};

struct Voice {
    Instrument instrument;
    float loudness = 0;
    int shift = 0;
    int lowest = 48;
    bool loops = false;
    std::vector<Sound> sounds;
    int steps = 0;
};

struct Part {
    std::string name;
    std::vector<Chord> chords;  // one for each step
    std::vector<Voice> voices;

    int Steps() const {
        int steps = static_cast<int>(chords.size());
        for (const Voice& voice : voices) steps = std::max(steps, voice.steps);
        return steps;
    }
};

std::vector<int> KeysOf(const Sound& sound, const Voice& voice, const Part& part, int step) {
    if (!sound.isDegree) return {sound.number + voice.shift};
    const Chord& chord = part.chords[step % part.chords.size()];
    const auto lowestOf = [&](int pitch) { return voice.lowest + (pitch + 120 - voice.lowest) % 12; };
    std::vector<int> keys;
    if (sound.number == WHOLE_CHORD) {
        for (const int interval : chord.intervals) keys.push_back(lowestOf(chord.root + interval));
        return keys;
    }
    const size_t place = (sound.number - 1) % 7 / 2;
    const int interval = place < chord.intervals.size() ? chord.intervals[place] : 12;
    return {lowestOf(chord.root) + interval + (sound.number >= 8 ? 12 : 0)};
}

class ScoreReader {
public:
    void Read(LineReader& line) {
        if (line.Accept("tempo")) {
            step_ = 60.0F / std::max(line.Number("beats a minute"), 1) / STEPS_OF_A_BEAT;
        } else if (line.Accept("bar")) {
            bar_ = std::max(line.Number("its steps"), 1);
        } else if (line.Accept("music")) {
            score_.isMusic = true;
        } else if (line.Accept("peak")) {
            score_.peak = std::clamp(line.Number("a percentage"), 1, 100) / 100.0F;
        } else if (line.Accept("repeats")) {
            score_.repeats = true;
        } else if (line.Accept("phrase")) {
            std::vector<std::string>& words = phrases_[line.Word("its name")];
            while (!line.AtEnd()) Expand(line.Word("a note"), words);
        } else if (line.Accept("part")) {
            BeginPart(line);
        } else if (line.Accept("chords")) {
            ReadChords(line);
        } else if (line.Accept("voice")) {
            BeginVoice(line);
        } else if (line.Accept("play")) {
            while (!line.AtEnd()) order_.push_back(FindPart(line));
        } else {
            std::vector<std::string> words;
            while (!line.AtEnd()) Expand(line.Word("a note"), words);
            for (const std::string& word : words) ReadNote(line, word);
        }
        line.End();
    }

    Score Finish(const Source& source) {
        if (order_.empty()) {
            for (size_t i = 0; i < parts_.size(); i++) order_.push_back(i);
        }
        for (const size_t part : order_) Append(parts_[part]);
        if (score_.notes.empty()) throw SourceError(source.path, 0, "has no notes");
        if (score_.length > MAX_SECONDS) throw SourceError(source.path, 0, "lasts longer than five minutes");
        return std::move(score_);
    }

private:
    void Expand(const std::string& word, std::vector<std::string>& words) const {
        const auto phrase = phrases_.find(word);
        const std::vector<std::string> meant = phrase == phrases_.end() ? std::vector{word} : phrase->second;
        words.insert(words.end(), meant.begin(), meant.end());
    }

    size_t FindPart(LineReader& line) const {
        const std::string name = line.Word("a part");
        const auto part = std::ranges::find(parts_, name, &Part::name);
        if (part == parts_.end()) line.Fail("there is no part \"" + name + "\"");
        return part - parts_.begin();
    }

    void BeginPart(LineReader& line) {
        Part part{line.Word("its name")};
        if (line.Accept("like")) {
            const Part& model = parts_[FindPart(line)];
            part.chords = model.chords;
            std::ranges::copy_if(model.voices, std::back_inserter(part.voices), &Voice::loops);
        }
        parts_.push_back(std::move(part));
        hasVoice_ = false;
    }

    void ReadChords(LineReader& line) {
        if (bar_ == 0) line.Fail("chords need the steps of a \"bar\" first");
        std::vector<Chord>& chords = parts_.back().chords;
        chords.clear();
        while (!line.AtEnd()) {
            const Array<std::string> names = StringUtil::Split(line.Word("a chord"), ",");
            for (int step = 0; step < bar_; step++) {
                const std::string& name = names[step * names.Length() / bar_];
                const std::optional<Chord> chord = ParseChord(name);
                if (!chord) line.Fail("\"" + name + "\" is no chord (C, F#m, Bb7)");
                chords.push_back(*chord);
            }
        }
    }

    void BeginVoice(LineReader& line) {
        const std::string name = line.Word("an instrument");
        Voice voice{{FindTone(name), FindProgram(name).value_or(0)}};
        if (!voice.instrument.tone && !FindProgram(name)) line.Fail("there is no instrument \"" + name + "\"");
        voice.loudness = line.Number("its loudness") / 100.0F;
        while (!line.AtEnd()) {
            const std::string option = line.Word("an option");
            if (option == "left" || option == "right") {
                voice.instrument.pan = std::clamp(line.Number("how far"), 0, 100) * (option == "left" ? -1 : 1);
            } else if (option == "up" || option == "down") {
                voice.shift += option == "up" ? 12 : -12;
            } else if (option == "from") {
                voice.lowest = Key(line, line.Word("a note"));
            } else if (option == "loop") {
                voice.loops = true;
            } else {
                line.Fail("a voice has no option \"" + option + "\"");
            }
        }
        parts_.back().voices.push_back(voice);
        hasVoice_ = true;
    }

    static int Key(LineReader& line, const std::string& word) {
        const std::optional<int> key = word.empty() || std::isupper(word[0]) ? ParseKey(word) : FindDrum(word);
        if (!key) line.Fail("\"" + word + "\" is no note (C4, F#5)");
        return *key;
    }

    void ReadNote(LineReader& line, std::string word) {
        if (!hasVoice_) line.Fail("expected a voice before its notes");
        Voice& voice = parts_.back().voices.back();
        if (word == "|") {
            if (bar_ == 0 || voice.steps % bar_ == 0) return;
            line.Fail("bar " + std::to_string(voice.steps / bar_ + 1) + " of the voice ends after " +
                      std::to_string(voice.steps % bar_) + " steps");
        }
        const size_t colon = word.find(':');
        const int steps = colon == std::string::npos ? 1 : std::atoi(word.c_str() + colon + 1);
        if (steps < 1 || steps * step_ > MAX_SECONDS) line.Fail("\"" + word + "\" lasts no steps, or too many");
        word.resize(std::min(colon, word.size()));
        const float stress = word.ends_with('!') ? 1.2F : word.ends_with('_') ? 0.72F : 1;
        if (stress != 1) word.pop_back();
        for (const std::string& name : StringUtil::Split(word, "+")) {
            if (name == "-") continue;
            const bool isDegree = name == "*" || std::atoi(name.c_str()) > 0;
            if (isDegree && parts_.back().chords.empty()) line.Fail("\"" + name + "\" needs the part's chords first");
            voice.sounds.push_back(
                {isDegree, isDegree ? std::atoi(name.c_str()) : Key(line, name), voice.steps, steps, stress});
        }
        voice.steps += steps;
    }

    void Append(const Part& part) {
        const int steps = part.Steps();
        for (const Voice& voice : part.voices) {
            for (int turn = 0; turn < steps && voice.steps > 0; turn += voice.loops ? voice.steps : steps) {
                for (const Sound& sound : voice.sounds) {
                    const int step = turn + sound.begin;
                    if (step >= steps) break;
                    for (const int key : KeysOf(sound, voice, part, step)) {
                        score_.notes.push_back({voice.instrument, key, voice.loudness * sound.stress,
                                                score_.length + step * step_, sound.steps * step_});
                    }
                }
            }
        }
        score_.length += steps * step_;
    }

    Score score_;
    float step_ = 60.0F / 120 / STEPS_OF_A_BEAT;  // seconds
    int bar_ = 0;
    std::map<std::string, std::vector<std::string>> phrases_;
    std::vector<Part> parts_{1};  // the first has no name: a short sound needs no "part"
    bool hasVoice_ = false;
    std::vector<size_t> order_;
};

}  // namespace

Score ReadScore(const Source& source) {
    ScoreReader reader;
    ForEachLine(source, [&](LineReader& line) { reader.Read(line); });
    return reader.Finish(source);
}

}  // namespace sorel::packer
