/*
 * Translates texts, soft labels and controller wording with the tables of the language that the
 * calling thread speaks. A request for a text asks that language's cache and on a miss lets a
 * Translator search: CallTranslateText() tries several spellings, LookUp() tries the tables for
 * each, and TranslateText() weighs the result against the framework's multi-language texts.
 * FillText() puts arguments into a finished translation and caches the filled text as well. Soft
 * labels and console texts are looked up without the cache.
 */
#include <algorithm>

#include "app/IApplication.h"
#include "app/canvas/InputDevices.h"
#include "app/joystick/Joystick.h"
#include "base/util/StringUtil.h"
#include "text/language/FilledText.h"
#include "text/language/ForceTranslation.h"
#include "text/language/FrameworkTexts.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/TranslateCache.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {
namespace {

constexpr char STAYS = '\b';  // marks a text that isn't translated
constexpr const char* YEN = "¥";
constexpr const char* TAB = "¥t";  // as tables write it

const std::string* Find(const TextTable* table, const std::string& text) {
    const auto row = table != nullptr ? table->find(text) : TextTable::const_iterator();
    return table == nullptr || row == table->end() ? nullptr : &row->second;
}

// Searches the tables of one language for one device. It keeps only a reference to the data, so
// the caller must hold its Ref for as long as the translator is used.
class Translator {
public:
    Translator(const LanguageData& data, InputDevices device) : data_(data), device_(device) {}

    std::string TranslateText(const std::string& text, bool tabCheck) const {
        if (text.empty()) return text;
        const std::string result = CallTranslateText(text, tabCheck);
        // A changed text is final without a pack, or when the pack defines the source text.
        // Otherwise the multi-language table may still replace it, and the result stands if that
        // has no entry.
        if (result != text && (!data_.HasPack() || data_.defines->contains(text))) return result;
        const std::string* builtIn = FindMultiLang(text);
        return builtIn == nullptr ? result : WithConsoleWording(*builtIn);
    }

    // The game's own table goes first and applies to Japanese too. After it Japanese labels stay
    // as they are, and other languages go on to the multi-language texts, if there is a pack, and
    // then to the framework's labels.
    std::string TranslateSoftLabel(const std::string& label) const {
        if (!data_.translate) return label;
        if (const std::string* text = Find(data_.softlabelTable.Get(), label)) return *text;
        if (data_.Japanese()) return label;
        if (data_.HasPack()) {
            if (const std::string* text = FindMultiLang(label)) return WithConsoleWording(*text);
        }
        const TextTable* own = data_.builtInSoftlabelTable.Get();
        const std::string* text = Find(own != nullptr ? own : &EnglishSoftLabels(), label);
        return text == nullptr ? label : *text;
    }

    std::optional<std::string> FindConsoleWording(const std::string& text) const {
        if (!data_.consoleTextTable || device_ != InputDevices::Joystick) return std::nullopt;
        const std::string prefix(PositionTag(text));
        const std::string plain = prefix.empty() ? text : ui::TextLayout::RemovePositionTag(text);
        for (const std::string& form : {plain, WithMarkedBreaks(plain)}) {
            // For a form of nothing but '\r' the search yields npos, and npos + 1 is 0, so trimmed
            // becomes empty.
            const std::string trimmed = form.substr(0, form.find_last_not_of('\r') + 1);
            for (const std::string& source : {form, trimmed}) {
                if (const std::string* found = Find(data_.consoleTextTable.Get(), source)) return prefix + *found;
            }
        }
        return std::nullopt;
    }

private:
    std::string CallTranslateText(const std::string& original, bool tabCheck) const {
        if (original == "電源キーを押さないでください。") return {};
        std::string text = StringUtil::Replace(original, "\\", YEN);
        // With forced translation the marks are cut off at both ends and the text is translated
        // all the same. Otherwise a mark at any place keeps the text from being translated, and
        // all marks are removed from it.
        if (data_.forceTranslateEnable) {
            text.erase(0, text.find_first_not_of(STAYS));
            text.erase(text.find_last_not_of(STAYS) + 1);
        } else if (text.find(STAYS) != std::string::npos) {
            std::erase(text, STAYS);
            return text;
        }
        if (!data_.translate) return WithConsoleWording(text);
        text = LowerColors(text);
        if (text.find('\t') != std::string::npos) return TranslateCells(text, tabCheck);
        if (std::string result = TranslateInTags(text); result != text) return result;
        const std::string marked = WithMarkedBreaks(text);
        if (std::string result = TranslateInTags(marked); result != marked) return result;
        return text;
    }

    // A text with tabs, as a whole or cell by cell.
    std::string TranslateCells(const std::string& text, bool tabCheck) const {
        const std::string whole = StringUtil::Replace(text, "\t", TAB);
        // Tables hold a tab as two characters, so a text of two cells is looked up as "a¥tb"
        // first, then with its line breaks as tags.
        for (const std::string& form : {whole, StringUtil::Replace(whole, "\n", "<br>")}) {
            const std::string result = TranslateInTags(form);
            if (result != form) return StringUtil::Replace(result, TAB, "\t");
        }
        if (!tabCheck) return text;
        std::string result;
        for (const std::string& cell : StringUtil::Split(text, "\t")) result += TranslateInTags(cell) + "\t";
        // Takes off the tab that the loop put behind the last cell.
        result.pop_back();
        return result;
    }

    // Looks the text up, then without the closing tags at its end.
    std::string TranslateInTags(const std::string& text) const {
        for (size_t end = text.size();;) {
            const std::string inner = text.substr(0, end);
            const std::string result = LookUp(inner);
            if (result != inner) return result + text.substr(end);
            const size_t tag = inner.rfind("</");
            if (tag == std::string::npos || end - tag < 4 || inner.back() != '>') return text;
            if (!std::all_of(&inner[tag + 2], &inner[end - 1], [](char c) { return c >= 'a' && c <= 'z'; }))
                return text;
            end = tag;
        }
    }

    // Sets the position tag aside, since tables hold texts without it, and puts it back in front
    // of the result. The order is the game's table, the framework's texts unless the language is
    // Japanese, then the soft labels.
    std::string LookUp(const std::string& whole, bool mayForce = true) const {
        const std::string prefix(PositionTag(whole));
        const std::string text = whole.substr(prefix.size());
        const std::string* found = Find(data_.textTable.Get(), text);
        if (found == nullptr && !data_.Japanese()) {
            const TextTable* own = data_.builtInTextTable.Get();
            found = Find(own != nullptr ? own : &EnglishTexts(), text);
        }
        const std::string result = WithConsoleWording(found != nullptr ? *found : TranslateSoftLabel(text));
        // Force rules apply only to texts missing from both text tables. Their replacements are
        // looked up with mayForce off, which keeps a rule from setting off rules again.
        if (found != nullptr || !mayForce || !data_.forceTranslateTable) return prefix + result;
        return prefix + ApplyForceRules(*data_.forceTranslateTable, result,
                                        [this](const std::string& replacement) { return LookUp(replacement, false); });
    }

    const std::string* FindMultiLang(const std::string& text) const {
        const TextTable* table = data_.builtInMultiLangTable.Get();
        const std::string* found = Find(table, text);
        return found != nullptr || table == nullptr ? found : Find(table, WithMarkedBreaks(text));
    }

    std::string WithConsoleWording(const std::string& text) const { return FindConsoleWording(text).value_or(text); }

    const LanguageData& data_;
    InputDevices device_;
};

// The controller's wording, where there is one, goes with its glyphs.
InputDevices CurrentDevice(const LanguageData& data) {
    // Without a console table the device makes no difference, and Unknown keeps the cache to one
    // entry per text.
    return data.consoleTextTable && Joystick::IsShown() ? InputDevices::Joystick : InputDevices::Unknown;
}

Ref<const std::string> Translate(const std::string& text, bool tabCheck) {
    // Holding the Ref keeps tables and cache together while another thread installs a language:
    // the answer goes into the cache of the tables it came from.
    const Ref<const LanguageData> data = LanguageDraft::Current();
    const TranslateCache::Key key{CurrentDevice(*data), tabCheck, text, {}};
    const int frame = ui::IApplication::TotalFrames();
    if (const Ref<const std::string> known = data->cache->Get(key, frame)) return known;
    return data->cache->Set(key, Translator(*data, key.device).TranslateText(text, tabCheck), frame);
}

}  // namespace

// The text is translated with its marks still in it, so one table row serves all arguments. The
// arguments are part of the key, and each filling gets its own entry.
Ref<const std::string> FillText(std::string_view text, std::string_view args) {
    const Ref<const LanguageData> data = LanguageDraft::Current();
    const TranslateCache::Key key{CurrentDevice(*data), true, text, args};
    const int frame = ui::IApplication::TotalFrames();
    if (const Ref<const std::string> known = data->cache->Get(key, frame)) return known;
    const Ref<const std::string> translation = Language::Translated(std::string(text));
    return data->cache->Set(key, StringUtil::Replace(*translation, std::string(args)), frame);
}

std::string Language::LT(const std::string& text, const std::string& arg) { return *FillText(text, arg); }

std::string Language::LT(const std::string& text, long long arg) { return LT(text, std::to_string(arg)); }
std::string Language::LT(const std::string& text, const std::exception& arg) { return LT(text, Describe(arg)); }

std::string Language::TranslateText(const std::string& text, bool tabCheck) { return *Translate(text, tabCheck); }
Ref<const std::string> Language::Translated(const std::string& text) { return Translate(text, true); }

std::string Language::TranslateSoftLabel(const std::string& label) {
    const Ref<const LanguageData> data = LanguageDraft::Current();
    return label.empty() ? label : Translator(*data, CurrentDevice(*data)).TranslateSoftLabel(label);
}

std::optional<std::string> Language::TranslateConsoleText(const std::string& text) {
    const Ref<const LanguageData> data = LanguageDraft::Current();
    return Translator(*data, CurrentDevice(*data)).FindConsoleWording(text);
}

}  // namespace sorel::varnu::util
