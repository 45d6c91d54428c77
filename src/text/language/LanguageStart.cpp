/*
 * Finds the installed languages, picks one and starts the game in it. Init() lists the built-in
 * languages and the packs of the archive, checks the choice stored in PlayerPrefs against the
 * locale and the list, chooses by locale where no choice stands, and then sets the pack. The list
 * lives in installed, which is filled once and kept until InitStaticFields() empties it. After
 * that an update event drops expired translations, and clears laid-out texts when the input device
 * changes.
 */
#include <fmt/format.h>

#include <algorithm>
#include <unordered_set>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/form/Dialog.h"
#include "app/replay/ActionReplay.h"
#include "base/java/JInteger.h"
#include "base/java/JLocale.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "host/Preferences.h"
#include "storage/JarInflater.h"
#include "storage/PlayerPrefs.h"
#include "storage/Storage.h"
#include "text/font/Font.h"
#include "text/language/Language.h"
#include "text/language/LanguageChoice.h"
#include "text/language/LanguageDraft.h"
#include "text/language/TranslateCache.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {
namespace {

using PackEntry = Language::PackEntry;

constexpr int ERROR_MILLIS = 1000;

// What is installed, as the settings file orders it.
struct Installed {
    LanguageConfig config;
    std::vector<PackEntry> languages;  // that can be chosen, the best first
    // The file strings of the entries, companion included, as PREF_LANG_PACK stores them.
    std::unordered_set<std::string> disabled;
};
// Its address is also the key under which the update event is added and removed.
Installed installed;

// --- The list of languages ---

bool IsSwitchedOff(const std::string& code) {
    static constexpr std::pair<const char*, const bool*> SWITCHES[] = {
        {"zh-cn", &Config::LANG_CN_ENABLE}, {"zh-hk", &Config::LANG_HK_ENABLE}, {"zh", &Config::LANG_TW_ENABLE},
        {"th", &Config::LANG_TH_ENABLE},    {"ko", &Config::LANG_KR_ENABLE},    {"fr", &Config::LANG_FR_ENABLE},
        {"de", &Config::LANG_DE_ENABLE},    {"it", &Config::LANG_IT_ENABLE},    {"es", &Config::LANG_ES_ENABLE},
        {"pt", &Config::LANG_PT_ENABLE},    {"ru", &Config::LANG_RU_ENABLE},    {"ar", &Config::LANG_AR_ENABLE},
        {"hi", &Config::LANG_HI_ENABLE},    {"tr", &Config::LANG_TR_ENABLE},    {"id", &Config::LANG_ID_ENABLE},
    };
    return std::any_of(std::begin(SWITCHES), std::end(SWITCHES),
                       [&](const auto& entry) { return code == entry.first && !*entry.second; });
}

// The flag is added to a copy; the loaded settings stay as the file has them.
LanguageConfig::Settings SettingsOf(const std::string& code) {
    LanguageConfig::Settings settings = installed.config.GetLanguageSettings(code);
    if (IsSwitchedOff(settings.code_)) settings.flag_ |= LanguageConfig::Disable;
    return settings;
}

// A pack and its companion have the same header.
std::vector<PackEntry> ReadPackEntries(const JarInflater& archive) {
    std::vector<PackEntry> entries;
    for (const std::string& name : archive.GetFiles()) {
        // Only files at the top level of the archive count as packs.
        if (name.find('/') != std::string::npos || !StringEx::ToLowerCase(name).ends_with(".csv")) continue;
        const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(archive.GetData(name).value());
        const auto twin = std::find_if(entries.begin(), entries.end(), [&](const PackEntry& e) {
            return e.title == info.Title && e.code == info.Code;
        });
        if (twin == entries.end()) {
            entries.push_back({info.Title, name, info.Code});
        } else {
            const bool isCompanion = name.find("(cpy)") != std::string::npos;
            // The pack itself comes first, in whichever order the archive lists the two: "fr.csv"
            // and "fr(cpy).csv" give "fr.csv,fr(cpy).csv" both ways.
            twin->file = isCompanion ? twin->file + "," + name : name + "," + twin->file;
        }
    }
    return entries;
}

void FindLanguages(const Ref<JarInflater>& archive) {
    // Worked on as a copy: when reading the archive throws, installed.languages still holds the
    // two built-in ones, and the game can start with them.
    std::vector<PackEntry> entries = installed.languages;
    if (archive) {
        installed.config.Load(archive->GetData("config.inf"));
        for (PackEntry& entry : ReadPackEntries(*archive)) entries.push_back(std::move(entry));
    }
    installed.config.enable_ = static_cast<bool>(archive);

    std::vector<std::pair<int, PackEntry>> enabled;
    for (PackEntry& entry : entries) {
        const LanguageConfig::Settings settings = SettingsOf(entry.code);
        if (settings.Check(LanguageConfig::Disable)) {
            installed.disabled.insert(entry.file);
        } else {
            enabled.emplace_back(settings.priority_, std::move(entry));
        }
    }
    // Stable, so at equal priority the built-in languages stay ahead of the packs, and packs stay
    // in the order of the archive.
    std::stable_sort(enabled.begin(), enabled.end(), [](const auto& a, const auto& b) { return a.first > b.first; });
    installed.languages.clear();
    for (auto& [priority, entry] : enabled) installed.languages.push_back(std::move(entry));
}

// The archive comes back open: the chosen pack is read from it next.
Ref<JarInflater> TryFindLanguages() {
    installed.languages = {{"日本語", Language::VARNU_JAPANESE, "ja-JP"},
                           {"English", Language::VARNU_ENGLISH, "en-US"}};
    try {
        const Ref<JarInflater> archive = OpenLanguageArchive();
        FindLanguages(archive);
        return archive;
    } catch (const std::exception& e) {
        if (!Config::PRINT) return nullptr;
        Log::Info("The installed languages can't be read.", e);
        ui::Dialog dialog(ui::Dialog::DIALOG_ERROR, "error");
        dialog.SetText(e.what());
        dialog.Show();
        ui::IApplication::Sleep(ERROR_MILLIS);
        return nullptr;
    }
}

// --- The choice ---

// Another locale, or a language that is gone, brings the device's own choice back.
bool IsChoiceValid(const std::string& locale) {
    const std::string file = PlayerPrefs::GetString(PREF_LANG_PACK);
    const bool isBuiltIn = file.starts_with('*');
    // A choice counts as meant if the locale matched it, if it is a pack, or if the player changed
    // to a built-in language. "*English" that was merely the first of the list has neither mark
    // set, and is chosen anew at each start.
    const bool isMeant = PlayerPrefs::GetInt(PREF_LANG_MATCH) != 0 || (!file.empty() && !isBuiltIn) ||
                         (isBuiltIn && PlayerPrefs::GetInt(PREF_USER_CHANGED) != 0);
    return installed.config.switchable_ && isMeant && PlayerPrefs::GetString(PREF_LAST_LOCALE) == locale &&
           !installed.disabled.contains(file);
}

// The entry in the locale's language, the country's own first; null when there is none.
const PackEntry* MatchLocale(const JLocale& locale) {
    const std::string language = StringEx::ToLowerCase(locale.GetLanguage());
    std::string country = StringEx::ToLowerCase(locale.GetCountry());
    // Singapore looks for the pack of zh-CN, Hong Kong and Macao for that of zh-TW, which share
    // their script.
    if (language == "zh" && country == "sg") country = "cn";
    if (language == "zh" && (country == "hk" || country == "mo")) country = "tw";
    // An English build takes no match on a Japanese device, so ChooseByLocale() goes on to the
    // first of the list.
    if (Config::LANGUAGE == Language::ENGLISH && language == "ja") return nullptr;

    const PackEntry* exact = nullptr;
    const PackEntry* near = nullptr;
    for (const PackEntry& entry : installed.languages) {
        const std::string code = StringEx::ToLowerCase(entry.code);
        if (code == language + "-" + country) exact = &entry;
        if (code.substr(0, code.find('-')) == language) near = &entry;
    }
    return exact != nullptr ? exact : near;
}

// PREF_LANG_MATCH keeps whether the entry fits the locale or is just the first of the list;
// IsChoiceValid() reads it at the next start. With an empty list no choice is stored.
void ChooseByLocale(const JLocale& locale) {
    const PackEntry* match = MatchLocale(locale);
    PlayerPrefs::SetInt(PREF_LANG_MATCH, match != nullptr ? 1 : 0);
    if (match == nullptr && !installed.languages.empty()) match = &installed.languages.front();
    if (match != nullptr) PlayerPrefs::SetString(PREF_LANG_PACK, match->file);
}

// --- How packs cut data files ---

std::string ToCharacter(const std::string& code) {
    std::string text;
    text::Append(text, static_cast<char32_t>(JInteger::ParseInt(code)));
    return text;
}

// Each line names a data file and the numbers of two characters. The table is keyed by the
// lower-case name, while the entry keeps the name as written. Without the resource the current
// formats stay.
void ReadFormats() {
    constexpr const char* FILE = "language_pack_format.txt";
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, FILE);
    if (!data) return;
    const auto formats = MakeRef<std::unordered_map<std::string, LangPackFormat>>();
    int number = 0;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(*data), "\n")) {
        number++;
        if (line.empty()) continue;
        try {
            const Array<std::string> fields = StringUtil::Split(line, ",");
            (*formats)[StringEx::ToLowerCase(fields[0])] = {fields[0], ToCharacter(fields[1]), ToCharacter(fields[2])};
        } catch (const Exception& e) {
            // A line that can't be parsed adds no entry, and the lines after it still count.
            Swallow(e, fmt::format("{}:{}: language_pack_format.txt の解析に失敗", FILE, number));
        }
    }
    LanguageDraft draft;
    draft->formats = formats;
    draft.Install();
}

bool IsEmulated(const std::string& device) {
    if (!Config::HOST_EDITOR) return false;
    // Read at the first call in the editor and kept, so a changed preference shows only after a
    // restart.
    static const std::string emulated = host::Preferences::GetInstance().GetString("JOYSTICK_EMULATION");
    return StringEx::EqualsIgnoreCase(emulated, device);
}

void RemoveExpiredTranslateCache() {
    const Ref<const LanguageData> language = LanguageDraft::Current();
    language->cache->RemoveExpired(ui::IApplication::TotalFrames());
    if (!language->consoleTextTable) return;
    // Texts that are laid out already have the wording of the device before.
    static InputDevices before = InputDevices::Unknown;
    const InputDevices now = ui::Canvas::GetInstance().GetCurrentInputDevice();
    // The exchange stores the new device and yields the old one, so the layouts are cleared once
    // per change and not at each update.
    if (std::exchange(before, now) != now) ui::TextLayout::ClearCache();
}

}  // namespace

void Language::Init() {
    SetUseResourceLanguage(true);
    languageInitialized = false;
    if (Config::MULTIPLE_PACKAGE) {
        InitStaticFields();
        ui::Font::SetScale(100);
        ui::Font::SetOffset(0);
    }
    // Null when the list is there already from an earlier call. The reference is held until Init()
    // ends, so the archive outlives the setting of the pack.
    const Ref<JarInflater> archive = installed.languages.empty() ? TryFindLanguages() : nullptr;
    for (const PackEntry& entry : installed.languages) {
        installed.config.switchable_ |= SettingsOf(entry.code).Check(LanguageConfig::Switch);
        installed.config.creatable_ |= SettingsOf(entry.code).Check(LanguageConfig::Create);
    }

    const JLocale& locale = JLocale::GetDefault();
    // Has to come before PREF_LAST_LOCALE is written below: afterwards the stored locale would
    // equal the present one, and a change of locale would go unnoticed.
    if (PlayerPrefs::HasKey(PREF_LANG_PACK) && !IsChoiceValid(locale.ToString())) {
        PlayerPrefs::DeleteKey(PREF_LANG_PACK);
        Log::Info("PlayerPrefs.DeleteKey(PREF_LANG_PACK)");
    }
    PlayerPrefs::SetString(PREF_LAST_LOCALE, locale.ToString());
    if (!PlayerPrefs::HasKey(PREF_LANG_PACK)) ChooseByLocale(locale);

    // Comes before the pack is set, because a draft begins as a copy of the current language and
    // so takes the formats along.
    ReadFormats();
    std::optional<std::string> file;
    if (PlayerPrefs::HasKey(PREF_LANG_PACK)) file = PlayerPrefs::GetString(PREF_LANG_PACK);
    // When the chosen pack can't be set, a second call without a file takes its place.
    if (!SetLanguagePack(file, std::nullopt, false)) SetLanguagePack(std::nullopt, std::nullopt, true);
    ui::IApplication::AddUpdatedEvent(&installed, RemoveExpiredTranslateCache);
    const bool mayForce = Config::DEBUG || ActionReplay::IsOn();
    if (mayForce && PlayerPrefs::GetString("DEVCMD_FORCE_TRANSLATION") == "on") StartForceTranslation();
    CheckNewLanguage();
    languageInitialized = true;
}

// Takes back what an earlier Init() left: the list, the language in use, the device's language and
// the update event. Emptying the list is what makes Init() search the archive again, and removing
// the event keeps Init() from adding it on top of the old one.
void Language::InitStaticFields() {
    LanguageData::ForgetDeviceLanguage();
    RegistTranslateTable(nullptr);
    installed = {};
    LanguageDraft draft;
    *draft = LanguageData();
    draft.Install();
    ui::IApplication::RemoveUpdatedEvent(&installed);
}

const std::vector<Language::PackEntry>& Language::GetSystemLanguagePackFiles() { return installed.languages; }

LanguageConfig::Settings Language::GetSettings() { return SettingsOf(GetLanguageCode()); }
bool Language::IsLanguageSwitch() { return GetSettings().Check(LanguageConfig::Switch); }
bool Language::IsLanguageCreate() { return Config::DEBUG; }

bool Language::IsKeyboardEmulation() { return IsEmulated("keyboard"); }
bool Language::IsJoystickEmulation() { return IsEmulated("joystick"); }

}  // namespace sorel::varnu::util
