/*
 * Answers which language is in use and what follows from it for calendars, word spacing, text
 * layout and resource folders. The answers come from the LanguageData that LanguageDraft::Current
 * returns; its priority, when set, overrides the device language, which is worked out once and
 * then remembered. A change goes into a LanguageDraft and takes effect with Install, after which
 * the cached text layouts are cleared. Whether archives look into the language's folders first is
 * kept apart from this, for each thread.
 */
#include "text/language/Language.h"

#include <algorithm>
#include <array>
#include <atomic>

#include "base/java/JLocale.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/LanguageDraft.h"
#include "text/language/TranslateCache.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {
namespace {

constexpr int NO_LANGUAGE = -1;
constexpr int INTERNATIONAL_PID = 122;  // products that are sold in one edition for all
constexpr int JAPANESE_PID = 8;

// Indexed by Language::JAPANESE and Language::ENGLISH, so the order must follow that enum.
const std::array<std::string, 2> FOLDERS = {"Japanese.lproj", "English.lproj"};

// Holds the negation, so that false, with which each thread starts, means that the language's
// folders are used.
thread_local bool unuseResourceLanguage = false;

int LanguageOf(const JLocale& locale) {
    return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? Language::JAPANESE : Language::ENGLISH;
}

// NO_LANGUAGE until the first query and again after ForgetDeviceLanguage. Threads that find it
// unset at the same time each work the language out and store it.
std::atomic<int> deviceLanguage = NO_LANGUAGE;

// What the device speaks, or what this edition is fixed to.
int GetDeviceLanguage() {
    // Read once into a local, so that a reset by another thread between the check and the return
    // can't let NO_LANGUAGE out.
    int language = deviceLanguage;
    if (language != NO_LANGUAGE) return language;
    const bool translates = Config::LANG_EN_ENABLE && Config::TRANSLATE;
    // A language fixed by Config wins. The device's locale counts only where English and
    // translation are both enabled; otherwise the answer is Japanese.
    language = Config::LANGUAGE != NO_LANGUAGE ? Config::LANGUAGE
               : translates                    ? LanguageOf(JLocale::GetDefault())
                                               : Language::JAPANESE;
    deviceLanguage = language;
    return language;
}

bool StartsWithAny(const std::string& code, std::initializer_list<const char*> languages) {
    // Only the code is lowered, so the prefixes have to be given in lower case.
    const std::string lower = StringEx::ToLowerCase(code);
    return std::any_of(languages.begin(), languages.end(), [&](const char* l) { return lower.starts_with(l); });
}

}  // namespace

LanguageData::LanguageData() : cache(MakeRef<TranslateCache>()) {}
int LanguageData::Get() const { return priority != NO_LANGUAGE ? priority : GetDeviceLanguage(); }
void LanguageData::ForgetDeviceLanguage() { deviceLanguage = NO_LANGUAGE; }
std::string LanguageData::GetCode() const { return !code.empty() ? code : Japanese() ? "ja-JP" : "en-US"; }

int Language::Get() { return LanguageDraft::Current()->Get(); }

// Like Get(), but with the given locale in place of the device language, so a language fixed by
// Config isn't considered.
int Language::Get(const JLocale& locale) {
    const int priority = LanguageDraft::Current()->priority;
    return priority != NO_LANGUAGE ? priority : LanguageOf(locale);
}

// The ending of the package name decides, except for the international product or an empty name,
// where the language in use does. A name with none of these endings counts as Japanese for
// JAPANESE_PID and otherwise follows the language in use as well.
bool Language::JapanesePackage() {
    const std::string name = StringEx::ToLowerCase(native::VarnuPlugin::GetPackageName());
    if (name.empty() || Config::PID == INTERNATIONAL_PID) return Japanese();
    if (name.ends_with("ja") || name.ends_with("jal")) return true;
    if (name.ends_with("en") || name.ends_with("enl")) return false;
    return Config::PID == JAPANESE_PID || Japanese();
}

std::string Language::GetLanguageCode() { return LanguageDraft::Current()->GetCode(); }

Language::Languages Language::GetLanguage() {
    // The first match wins, so "zh-cn" must stand before "zh". It has to equal the whole code,
    // while the others need only begin it: "zh-cn" gives Chinese, "zh-tw" TraditionalChinese and
    // "en-gb" English.
    constexpr std::pair<const char*, Languages> PREFIXES[] = {
        {"ja", Languages::Japanese},   {"en", Languages::English},
        {"ko", Languages::Korean},     {"th", Languages::Thai},
        {"fr", Languages::French},     {"de", Languages::German},
        {"it", Languages::Italian},    {"es", Languages::Spanish},
        {"pt", Languages::Portuguese}, {"ru", Languages::Russian},
        {"ar", Languages::Arabic},     {"hi", Languages::Hindi},
        {"tr", Languages::Turkish},    {"id", Languages::Indonesia},
        {"zh-cn", Languages::Chinese}, {"zh", Languages::TraditionalChinese},
    };
    const std::string code = StringEx::ToLowerCase(GetLanguageCode());
    for (const auto& [prefix, language] : PREFIXES) {
        if (language == Languages::Chinese ? code == prefix : code.starts_with(prefix)) return language;
    }
    return Languages::Other;
}

bool Language::IsUSA() {
    // One reference serves all three conditions, so they are judged on the same data even if a new
    // language is installed meanwhile.
    const Ref<const LanguageData> data = LanguageDraft::Current();
    return !data->Japanese() && data->GetCode() == "en-US" && data->translate;
}

// Korean is in this list but not in the two below: its calendar is in the Japanese style, yet its
// words are spaced and its layout is not Japanese.
bool Language::IsJapaneseStyleCalendar() { return StartsWithAny(GetLanguageCode(), {"ja", "zh", "ko"}); }
bool Language::IsWakachiStyle() { return !StartsWithAny(GetLanguageCode(), {"ja", "zh", "th"}); }
bool Language::IsJapaneseStyleTextLayout() { return StartsWithAny(GetLanguageCode(), {"ja", "zh", "th", "ar"}); }

bool Language::IsShortWords() {
    const Ref<const LanguageData> data = LanguageDraft::Current();
    return data->Japanese() || data->scale >= 100;
}

std::string Language::GetFolder() { return GetFolder(Get()); }
// Throws std::out_of_range for a value other than 0 and 1; a -1 becomes a huge index.
std::string Language::GetFolder(int language) { return FOLDERS.at(static_cast<size_t>(language)); }

bool Language::UseResourceLanguage() { return !unuseResourceLanguage; }
void Language::SetUseResourceLanguage(bool use) { unuseResourceLanguage = !use; }

bool Language::TranslateEnable() { return LanguageDraft::Current()->translate; }
void Language::SetTranslateEnable(bool enable) {
    // Without a change nothing is installed, and the layouts stay cached.
    if (enable == TranslateEnable()) return;
    LanguageDraft draft;
    draft->translate = enable;
    draft.Install();
    // Must follow Install: cleared earlier, layouts could be built again from the old state and
    // then stay.
    ui::TextLayout::ClearCache();
}

void Language::ClearCache() { LanguageDraft::Current()->cache->Clear(); }

std::optional<std::string> Language::GetTitle(const std::string& code) {
    const std::string lower = StringEx::ToLowerCase(code);
    // The longer Chinese codes must be tested before the plain "zh". No title, as for "fr" or
    // "en-gb", lets SetLanguagePack keep the one that the pack brings.
    if (lower.starts_with("ja")) return "日本語";
    if (lower == "en" || lower == "en-us") return "English";
    if (lower.starts_with("zh-cn") || lower.starts_with("zh-sg")) return "中文(简体)";
    if (lower.starts_with("zh-hk")) return "中文(香港繁體)";
    if (lower.starts_with("zh")) return "中文(繁體)";
    if (lower.starts_with("ko")) return "한국어";
    return std::nullopt;
}

std::string Language::GetLanguagePackFile() { return LanguageDraft::Current()->file; }
Array<std::string> Language::GetLanguagePackFolders() { return LanguageDraft::Current()->folders; }

}  // namespace sorel::varnu::util
