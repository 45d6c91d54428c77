/*
 * Prepares texts for display and reads number lists from tables. The list readers build on each
 * other, one separator for each level, and the rest are small independent helpers. Replace is the
 * only one that depends on the running game, and it also works before a player exists.
 */
#include <cctype>

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Character.h"
#include "online/http/Http.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

template <class Read>
auto ReadPieces(const std::string& text, const char* separator, Read read) {
    const Array<std::string> pieces = StringUtil::Split(text, separator);
    Array<decltype(read(text))> values(pieces.Length());
    std::transform(pieces.begin(), pieces.end(), values.begin(), read);
    return values;
}

}  // namespace

std::string AppData::CommaSeparate(int64_t value) {
    std::string text = std::to_string(value);
    const int firstDigit = value < 0 ? 1 : 0;
    // Goes from the right, so an insertion doesn't move the places still to come. 1234567 gets
    // commas at 4 and then at 1, giving 1,234,567. With -123456 the loop stops at 1, or a comma
    // would follow the sign.
    for (int at = static_cast<int>(text.size()) - 3; at > firstDigit; at -= 3) text.insert(at, 1, ',');
    return text;
}

std::string AppData::Format(int v, int len, char pad) { return StringUtil::FormatString(v, len, pad); }

std::string AppData::MakeQuery(const std::string& query, const std::optional<std::string>& param) {
    // Without a parameter the whole query is dropped, not just its value.
    return param ? query + *param : "";
}

std::string AppData::Replace(const std::string& text, const std::optional<std::string>& args) const {
    // The arguments go in first, so a <name> or <island> inside them is filled as well.
    const std::string filled = args ? StringUtil::Replace(text, *args) : text;
    if (!player_) return filled;
    const std::string named = StringUtil::Replace(filled, "<name>", player_->GetCharacter()->name_);
    return StringUtil::Replace(named, "<island>", player_->islandName_);
}

Array<int> AppData::GetIntArray(const std::string& src) {
    return ReadPieces(src, ",", [](const std::string& piece) { return JInteger::ParseInt(piece); });
}
Array<Array<int>> AppData::GetInt2Array(const std::string& src) { return ReadPieces(src, "&", GetIntArray); }
// "1,2&3@4" gives two groups: the first holds {1, 2} and {3}, the second {4}.
Array<Array<Array<int>>> AppData::GetInt3Array(const std::string& src) { return ReadPieces(src, "@", GetInt2Array); }

std::string AppData::GetHttpErrorText() {
    const std::string text = Http::GetErrorText();
    return text.empty() ? "通信を許可し電波状況\nを確認して下さい" : text;
}

bool AppData::IsJapaneseStyle() {
    // Only the first two letters count, in either case, so a code with a region after the language
    // matches too.
    std::string code = Language::GetLanguageCode().substr(0, 2);
    for (char& letter : code) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return code == "ja" || code == "zh" || code == "ko";
}

bool AppData::IsKO() { return Language::GetLanguageCode() == "ko"; }

}  // namespace sorel::game
