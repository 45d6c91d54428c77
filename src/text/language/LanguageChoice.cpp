/*
 * Changes the language and remembers the choice. SetLanguagePack builds the new state in a draft:
 * it sets the display language, finds and loads the pack, and saves the choice if asked. Only
 * Install puts the draft in use, so an exception before it leaves the old language; the font scale
 * and the cached layouts follow afterwards. The form of the file name decides where a pack comes
 * from: nowhere for a built-in language, the archive for an installed one, and otherwise the
 * caller's data or the copy in the data folder.
 */
#include "text/language/LanguageChoice.h"

#include <algorithm>

#include "app/form/Dialog.h"
#include "base/java/StringEx.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "host/Settings.h"
#include "platform/analytics/AnalyticsTracker.h"
#include "storage/JarInflater.h"
#include "storage/PlayerPrefs.h"
#include "storage/Storage.h"
#include "text/font/Font.h"
#include "text/language/GameTables.h"
#include "text/language/Language.h"
#include "text/language/LanguageDraft.h"
#include "text/language/LanguagePack.h"
#include "text/layout/TextLayout.h"

namespace sorel::varnu::util {
namespace {

// Both stay empty for a built-in language. Only a pack from the archive can have a companion.
struct PackData {
    std::optional<Bytes> main, companion;
};

bool IsBuiltIn(const std::string& file) { return file == Language::VARNU_JAPANESE || file == Language::VARNU_ENGLISH; }

// At least one character must stand before ".csv". "fr-FR.csv" passes, while "my.pack.csv" and
// "packs/fr.csv" fail for their dot and slash and so count as the player's own.
bool IsPackName(const std::string& name) {
    const size_t size = name.size();
    return size > 4 && StringEx::ToLowerCase(name).ends_with(".csv") &&
           std::all_of(name.begin(), name.end() - 4, [](char c) {
               return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' ||
                      c == '-' || c == '(' || c == ')';
           });
}

// Any other file says where the player's own pack came from.
bool IsSystemPack(const std::string& file) {
    // One name is a pack, two are a pack and its companion; with a third the file no longer counts
    // as installed.
    const Array<std::string> names = StringUtil::Split(file, ",", false, false, false);
    return names.Length() <= 2 && std::all_of(names.begin(), names.end(), IsPackName);
}

PackData ReadSystemPack(const std::string& file) {
    const Ref<JarInflater> archive = OpenLanguageArchive();
    const Array<std::string> names = StringUtil::Split(file, ",");
    // SetLanguagePack catches this and returns false, with the old language still in use.
    if (!archive || !archive->Exist(names[0])) throw IOException("The language pack " + names[0] + " isn't installed.");
    PackData pack{archive->GetData(names[0])};
    if (names.Length() > 1) pack.companion = archive->GetData(names[1]);
    return pack;
}

PackData ReadPack(const std::string& file, const std::optional<Bytes>& data) {
    // The order matters: a built-in language ignores the data, and data from the caller goes
    // before what is stored. The last case reads back the copy that SaveChoice wrote for the
    // player's own pack.
    if (IsBuiltIn(file)) return {};
    if (data) return {data};
    if (file.empty()) return {};
    if (IsSystemPack(file)) return ReadSystemPack(file);
    return {Storage::Read(Storage::MEDIA_DATAFOLDER, false, CUSTOM_LANG_FILE)};
}

// Japanese has no tables of the game; the other languages begin with what the game itself installs.
void ChooseDisplayLanguage(LanguageData& language, const std::string& file) {
    // Reset first, so that Japanese() below tells the device's language and not the previous
    // choice.
    language.priority = -1;
    const bool wantsJapanese = file == Language::VARNU_JAPANESE || (file.empty() && language.Japanese());
    // Set only where the choice differs from the device. "*Japanese" on a Japanese device leaves
    // -1, while on an English one it gives JAPANESE; a pack such as "fr.csv" on a Japanese device
    // gives ENGLISH.
    if (wantsJapanese != language.Japanese())
        language.priority = wantsJapanese ? Language::JAPANESE : Language::ENGLISH;
    if (wantsJapanese) {
        language.textTable = language.softlabelTable = nullptr;
    } else if (file == Language::VARNU_ENGLISH) {
        RunTranslateTableMethod();
    }
}

void SaveChoice(const std::string& file, const std::optional<Bytes>& data) {
    // Choosing a built-in or installed language later leaves the player's own file and its
    // location stored, so GetCustomLanguagePackLocation still finds them.
    if (!IsBuiltIn(file) && !IsSystemPack(file)) {
        if (data) Storage::Write(Storage::MEDIA_DATAFOLDER, false, CUSTOM_LANG_FILE, *data);
        PlayerPrefs::SetString(PREF_CUSTOM_LANG_LOCATION, file);
    }
    PlayerPrefs::SetString(PREF_LANG_PACK, file);
}

void ShowError(const std::exception& error) {
    const std::string message(text::Trim(error.what()));
    ui::Dialog dialog(ui::Dialog::DIALOG_INFO, "Error");
    dialog.SetText(message.empty() ? "An error has occurred." : message);
    dialog.Show();
}

// 1: the author and the location of the player's own pack may be sent along; with other values
// only its code is.
constexpr const char* PREF_CUSTOM_LANG_SEND = "_language_pack_send";

// Who wrote a pack of their own is named only with their consent.
void TrackChoice(const LanguageData& language, bool isCustom, bool dispatch) {
    const bool builtIn = IsBuiltIn(language.file);
    std::vector<std::string> page = {builtIn ? language.file : language.code};
    if (isCustom && PlayerPrefs::GetInt(PREF_CUSTOM_LANG_SEND) == 1) {
        page.insert(page.end(), {language.author, URLEncoder::Encode(language.file)});
    }
    analytics::AnalyticsTracker::TrackPageView(true, host::Settings::Get("analytics-property"), page);
    // A choice that isn't saved is tracked, but not dispatched here.
    if (!dispatch) return;
    Log::Info(builtIn ? "DispatchPageView[SetLanguagePack    MultiType]" : "DispatchPageView[SetLanguagePack]");
    analytics::AnalyticsTracker::DispatchPageView();
}

}  // namespace

Ref<JarInflater> OpenLanguageArchive() {
    // Weak, so the archive goes with its last holder and the next caller reads it again. Without
    // "language.dat" this stays empty, and each call looks for the file anew.
    static Weak<JarInflater> open;
    Ref<JarInflater> archive = open.Lock();
    if (archive) return archive;
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "language.dat");
    if (data) archive = MakeRef<JarInflater>(*data);
    open = archive;
    return archive;
}

// Without a choice the display language of the draft stays as it is, and the change doesn't count
// as the player's.
bool Language::SetLanguagePack(const std::optional<std::string>& choice, const std::optional<Bytes>& data, bool save) {
    if (Config::PRINT) Log::Info("SetLanguagePack[" + choice.value_or("null") + "]");
    const std::string file = choice.value_or("");
    const bool isCustom = !IsBuiltIn(file) && !IsSystemPack(file);
    // Holds when no pack is loaded, so that a built-in language undoes the scale of the pack
    // before it.
    int scale = 100;
    try {
        LanguageDraft draft;
        // Comes before loading, since it resets the priority and may drop or install the game's
        // tables in the draft.
        if (choice) ChooseDisplayLanguage(*draft, file);
        const PackData pack = ReadPack(file, data);
        LoadLanguagePack(*draft, pack.main, pack.companion);
        if (!isCustom) {
            draft->author = PACK_AUTHOR;
            // Needs the code of the loaded pack, so it comes after LoadLanguagePack. "ko" gets the
            // title from GetTitle, while "fr" has none there and keeps the pack's.
            draft->title = GetTitle(draft->code).value_or(draft->title);
        }
        draft->file = file;
        if (draft->HasPack()) scale = draft->scale;
        // Before Install, so that a failure to save also leaves the old language in use.
        if (save) SaveChoice(file, pack.main);
        TrackChoice(*draft, isCustom, save);
        draft.Install();
    } catch (const std::exception& e) {
        Swallow(e, "SetLanguagePack");
        // For other packs the return value alone tells of the failure.
        if (isCustom) ShowError(e);
        return false;
    }
    // Only after Install, so a failed change leaves the font alone. The layouts are cleared last,
    // because they depend on both the texts and the font.
    ui::Font::SetScale(scale);
    ui::Font::SetOffset(0);
    ui::TextLayout::ClearCache();
    // Choices made while the start is still running don't count as the player's.
    if (choice && languageInitialized) PlayerPrefs::SetInt(PREF_USER_CHANGED, 1);
    PlayerPrefs::Save();
    return true;
}

std::optional<std::string> Language::GetCustomLanguagePackLocation() {
    // Tells "never stored" apart from a stored but empty location.
    if (!PlayerPrefs::HasKey(PREF_CUSTOM_LANG_LOCATION)) return std::nullopt;
    return PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION);
}

}  // namespace sorel::varnu::util
