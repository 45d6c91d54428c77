/*
 * Puts readings above the characters of a laid-out text, each reading split into single characters
 * with a centre of their own. AddRuby fills a table of words that all layouts share, and
 * PlaceRubies goes over the finished runs of one layout: first the readings given in the text
 * itself, then, if enabled, those of the table. Both go through Annotator, which appends to the
 * textRubies of the runs. It never clears them, so PlaceRubies needs fresh runs, or the readings
 * would be there twice.
 */
#include <algorithm>
#include <unordered_map>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "text/layout/CharacterWidths.h"
#include "text/layout/TextBlock.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::ui {
namespace {

// One reading for each character, or one for the whole word.
struct Word {
    std::u32string characters;
    Array<std::string> readings;
};

// By first character.
std::unordered_map<char32_t, std::vector<Word>>& Table() {
    static std::unordered_map<char32_t, std::vector<Word>> table;
    return table;
}

// Puts the characters of readings above those of a text.
class Annotator {
public:
    // Decodes each run once, so that positions count characters and not bytes. The indices of
    // runs_ are those of blocks, which must not grow or change order meanwhile.
    explicit Annotator(std::vector<TextBlock>& blocks) : blocks_(blocks) {
        for (const TextBlock& block : blocks) runs_.push_back(text::Decode(block.text));
    }

    const std::vector<std::u32string>& Runs() const { return runs_; }

    // A word may go on in the next run.
    bool Matches(const std::u32string& word, size_t run, size_t begin) const {
        const std::u32string_view here = std::u32string_view(runs_[run]).substr(begin, word.size());
        if (!word.starts_with(here)) return false;
        const std::u32string_view rest = std::u32string_view(word).substr(here.size());
        return rest.empty() || (run + 1 < runs_.size() && runs_[run + 1].starts_with(rest));
    }

    // As many readings as characters go one to each, a single reading goes above the whole word,
    // and with any other count nothing is added.
    void Annotate(const std::u32string& word, const Array<std::string>& readings, size_t run, size_t begin) {
        const size_t length = word.size();
        if (readings.size() == length) {
            float left = Width(run, 0, begin);
            for (const std::string& reading : readings) {
                left += Spread(text::Decode(reading), run, begin, 1, left);
                if (++begin < runs_[run].size()) continue;
                // The run is used up, so the next character is the first of the next run that has
                // text, and positions count from that run's left edge again. Readings left over
                // after the last run are dropped.
                do {
                    if (++run == runs_.size()) return;
                } while (runs_[run].empty());
                begin = 0;
                left = 0;
            }
        } else if (readings.size() == 1) {
            const std::u32string reading = text::Decode(readings[0]);
            const size_t here = std::min(length, runs_[run].size() - begin);
            // Splits the reading in proportion to the characters in this run, rounded to the
            // nearest. With 5 characters of reading over a word of 3, of which 2 stand here, it is
            // (5 * 2 * 2 + 3) / 6 = 3, and 2 go to the next run. A word that isn't cut gets all of
            // it.
            const size_t share = std::max<size_t>(1, (reading.size() * here * 2 + length) / (length * 2));
            Spread(reading.substr(0, share), run, begin, here, Width(run, 0, begin));
            // The last test also keeps substr within bounds: for an empty reading share is still
            // 1, which lies past its end.
            if (here < length && run + 1 < runs_.size() && share < reading.size()) {
                Spread(reading.substr(share), run + 1, 0, length - here, 0);
            }
        }
    }

private:
    float Width(size_t run, size_t begin, size_t count) const {
        return CharacterWidths(blocks_[run].font).Of(text::Encode(runs_[run].substr(begin, count)));
    }

    // Centres a reading above characters, wider than they are if need be. Gives the width that these take.
    float Spread(const std::u32string& reading, size_t run, size_t begin, size_t count, float left) {
        const float width = Width(run, begin, count) * 0.97F;
        if (reading.empty()) return width;
        TextBlock& block = blocks_[run];
        const auto length = static_cast<float>(reading.size());
        const auto narrowest = static_cast<float>(block.font.GetHeight() * TextLayout::GetRubyFontScale() / 100);
        const float pitch = std::max(width / length, narrowest);
        float x = left + width / 2 - pitch * (length - 1) / 2;
        for (const char32_t character : reading) {
            block.textRubies.push_back({text::Encode({&character, 1}), x});
            x += pitch;
        }
        return width;
    }

    std::vector<TextBlock>& blocks_;
    std::vector<std::u32string> runs_;
};

}  // namespace

// A wrong number of readings is only logged, and the word is stored all the same. Adding a word
// again doesn't replace it: the earlier entry is found first.
void TextLayout::AddRuby(const std::string& word, const std::string& ruby) {
    const std::u32string characters = text::Decode(text::Trim(word));
    if (characters.empty()) throw ArgumentException("A reading has no word to stand above.");
    const Array<std::string> readings = StringUtil::Split(ruby, "/");
    if (readings.size() > 1 && readings.size() != characters.size() && Config::PRINT) {
        Log::Info("ルビの数が不一致:" + word + "|" + ruby);
    }
    Table()[characters.front()].push_back({characters, readings});
}

// Lines without "|" or without a word before it are skipped, and what follows a second "|" is
// ignored.
void TextLayout::AddRuby(const std::string& source) {
    for (const std::string& line : StringUtil::Split(source, "\n", true)) {
        const Array<std::string> pieces = StringUtil::Split(line, "|");
        if (pieces.Length() >= 2 && !pieces[0].empty()) {
            AddRuby(pieces[0], pieces[1]);
        } else if (Config::PRINT) {
            Log::Info("ルビの解析失敗:" + line);
        }
    }
}

// Texts that are laid out already keep their readings, which are copies in their runs.
void TextLayout::ClearRuby() { Table().clear(); }

void TextLayout::PlaceRubies() {
    if (macroRubies_.empty() && (!rubyEnable_ || Table().empty())) return;
    Annotator annotator(textBlocks_);
    for (const MacroRuby& ruby : macroRubies_) {
        // A block of -1 means that the reading has no place in the runs.
        if (ruby.block != -1) {
            annotator.Annotate(ruby.word, ruby.readings, static_cast<size_t>(ruby.block),
                               static_cast<size_t>(ruby.character));
        }
    }
    // Readings from the text itself are placed even when those of the table are off.
    if (!rubyEnable_) return;
    const std::vector<std::u32string>& runs = annotator.Runs();
    for (size_t run = 0; run < runs.size(); run++) {
        for (size_t begin = 0; begin < runs[run].size(); begin++) {
            // Where a reading from the text begins, it takes precedence, and the table isn't asked
            // for the same character.
            const bool hasReading = std::any_of(macroRubies_.begin(), macroRubies_.end(), [&](const MacroRuby& ruby) {
                return ruby.block == static_cast<int>(run) && ruby.character == static_cast<int>(begin);
            });
            const auto words = Table().find(runs[run][begin]);
            if (hasReading || words == Table().end()) continue;
            const auto found = std::find_if(words->second.begin(), words->second.end(), [&](const Word& word) {
                return annotator.Matches(word.characters, run, begin);
            });
            if (found != words->second.end()) annotator.Annotate(found->characters, found->readings, run, begin);
        }
    }
}

}  // namespace sorel::varnu::ui
