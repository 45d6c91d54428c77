/*
 * Turns texts, numbers and money into what the player reads. LT, Replace and Format hand their
 * work on to Language and StringUtil, while YEN and UNI build on Unit and choose scale, sign and
 * unit by language and currency. Only the text is converted; the caller's amounts stay as they
 * are.
 */
#include <cstdlib>

#include "base/util/StringUtil.h"
#include "game/screens/shell/MyFormBase.h"
#include "game/state/AppData.h"
#include "text/language/Language.h"

namespace sorel::game {
namespace {

constexpr int YEN_PER_DOLLAR = 100;

bool ShowsDollars() {
    const Own<Property>& system = AppData::GetInstance().sysSave_;
    // Without system data, amounts are shown as yen.
    return system && system->ints[SYSSAVEI_CURRENCY] == 1;
}

}  // namespace

std::string MyFormBase::LT(const std::string& text) { return Language::TranslateText(text, true); }
std::string MyFormBase::LT(const std::string& text, const std::string& arg) { return Replace(LT(text), arg); }
std::string MyFormBase::LT(const std::string& text, long long arg) { return LT(text, std::to_string(arg)); }

std::string MyFormBase::Replace(const std::string& text, const std::string& arg) {
    return StringUtil::Replace(text, arg);
}

std::string MyFormBase::Replace(const std::string& text, const std::string& oldStr, const std::string& newStr) {
    return StringUtil::Replace(text, oldStr, newStr);
}

std::string MyFormBase::Unit(long long value, bool cs) {
    std::string digits = std::to_string(value);
    const int first = value < 0 ? 1 : 0;
    // Goes from right to left, so an insertion doesn't shift the places still to come. For -123456
    // it inserts at 4 and stops at 1, behind the minus: -123,456.
    for (int at = static_cast<int>(digits.size()) - 3; cs && at > first; at -= 3) digits.insert(at, ",");
    return digits;
}

std::string MyFormBase::Format(const std::string& str, int len, char pad) {
    return StringUtil::FormatString(str, len, pad);
}

std::string MyFormBase::Format(long long v, int len, char pad) { return Format(std::to_string(v), len, pad); }

std::string MyFormBase::YEN(const std::string& text, long long value, bool comma) {
    const bool dollars = ShowsDollars();
    if (text == "万円" || text == "万") {
        if (dollars) {
            // The sign is made apart because -5 / 10 is 0 and would lose it: -5 gives "$-0.5k",
            // and 123 gives "$12.3k".
            const std::string sign = value < 0 ? "-" : "";
            return "$" + sign + Unit(std::llabs(value / 10), comma) + "." + std::to_string(std::llabs(value % 10)) +
                   "k";
        }
        if (!Jp()) return "¥" + Unit(value * 10, comma) + "k";
    } else if (text == "円" || text == "\\") {  // the backslash is the yen sign of Japanese fonts
        // Whole dollars, cut towards zero: 1999 yen show as $19.
        if (dollars) return "$" + Unit(value / YEN_PER_DOLLAR, comma);
        if (!Jp()) return "¥" + Unit(value, comma);
        if (text == "\\") return text + Unit(value, comma);
    } else if (dollars) {
        return Unit(value / YEN_PER_DOLLAR, comma) + text;
    }
    return Unit(value, comma) + text;
}

std::string MyFormBase::UNI(const std::string& text, long long value, bool comma) {
    if (Jp()) return Unit(value, comma) + text;
    // One 万 is ten thousand, so 5 becomes "50k"; here the sign may stand anywhere in the unit.
    return text.find("万") != std::string::npos ? Unit(value * 10, comma) + "k" : Unit(value, comma);
}

bool MyFormBase::Jp() { return Language::Japanese(); }
bool MyFormBase::En() { return Language::English(); }

}  // namespace sorel::game
