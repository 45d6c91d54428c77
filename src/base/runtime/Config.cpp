/*
 * Fills the static configuration in two stages. Create runs the application's own assignments,
 * undoes those it isn't entitled to, and then applies the editor's and DEBUG's overrides. Init
 * derives the server addresses from the package address and the settings; it reads fields such as
 * PID, APPLI_TYPE and BUILD_TYPE, which therefore have to be final by then. The remaining
 * functions answer single questions about platform, file names and the file config.inf.
 */
#include "base/runtime/Config.h"

#include <fmt/format.h>

#include <array>
#include <utility>

#include "app/IApplication.h"
#include "app/replay/ActionReplay.h"
#include "base/java/JCalendar.h"
#include "base/reflect/Assembly.h"
#include "base/util/StringUtil.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "storage/PlayerPrefs.h"
#include "text/language/Language.h"

namespace sorel::varnu::common::cfg {
namespace {

// The development switches, which only the root application may change.
constexpr std::array ROOT_SWITCHES = {
    &Config::DEBUG,           &Config::PTW,           &Config::COUNT_ENABLE,  &Config::PRINT,
    &Config::USE_UNUSE_CHECK, &Config::NUMPADCONTROL, &Config::HOST_EDITOR,   &Config::DEBUG_CMD,
    &Config::DEBUG_SEND_SC,   &Config::DEBUG_CMD_DEV, &Config::SHOW_DEBUG,    &Config::SHOW_FPS,
    &Config::SHOW_MEM,        &Config::MUTE_SE,       &Config::FPS_UNLIMITED, &Config::SHOW_GUIDEPOINT,
    &Config::DEBUG_SLOW,      &Config::DEBUG_FAST,    &Config::DEBUG_MONEYUP, &Config::MU_VC_APPEND_JA,
};

// Create turns these on together under DEBUG; a language missing here keeps its own setting there.
constexpr std::array LANGUAGE_SWITCHES = {
    &Config::LANG_EN_ENABLE, &Config::LANG_CN_ENABLE, &Config::LANG_TW_ENABLE, &Config::LANG_HK_ENABLE,
    &Config::LANG_KR_ENABLE, &Config::LANG_TH_ENABLE, &Config::LANG_FR_ENABLE, &Config::LANG_DE_ENABLE,
    &Config::LANG_IT_ENABLE, &Config::LANG_ES_ENABLE, &Config::LANG_PT_ENABLE, &Config::LANG_RU_ENABLE,
    &Config::LANG_AR_ENABLE, &Config::LANG_HI_ENABLE, &Config::LANG_TR_ENABLE, &Config::LANG_ID_ENABLE,
};

// Lets the assignments run freely and then writes the earlier values back, so a contained
// application's changes to these switches have no lasting effect. The advertising id is a text and
// is kept apart from the array.
void AssignAsContained(const std::function<void()>& assign) {
    std::array<bool, ROOT_SWITCHES.size()> switches;
    for (size_t i = 0; i < switches.size(); i++) switches[i] = *ROOT_SWITCHES[i];
    const std::string adUnitId = Config::AD_UNIT_ID;
    assign();
    for (size_t i = 0; i < switches.size(); i++) *ROOT_SWITCHES[i] = switches[i];
    Config::AD_UNIT_ID = adUnitId;
}

// What HOST_EDITOR switches on for whoever develops.
void CreateInEditor(int applicationType) {
    const std::string emulation = PlayerPrefs::GetString("BUILD_EMULATION");
    // Any other text leaves LANGUAGE as it was assigned.
    if (emulation == "mu") Config::LANGUAGE = -1;
    if (emulation == "ja") Config::LANGUAGE = 0;
    if (emulation == "en") Config::LANGUAGE = 1;
    if (Config::BUILD_TIMESTAMP.empty()) {
        const JCalendar now;
        // The calendar counts months from 0, hence the 1. Year, hour and minute take two digits,
        // month and day as many as they need: the year 2031 becomes "31", the third month "3".
        Config::BUILD_TIMESTAMP =
            fmt::format("{:02}/{}/{} {:02}:{:02}", now.Get(JCalendar::YEAR) % 100, now.Get(JCalendar::MONTH) + 1,
                        now.Get(JCalendar::DATE), now.Get(JCalendar::HOUR_OF_DAY), now.Get(JCalendar::MINUTE));
    }
    // Create has just put the framework's type back; in the editor the application's own choice is
    // to count after all.
    Config::APPLI_TYPE = applicationType;
}

// Relies on the order of the constants: each type numbered from APPLITYPE_ANDROID upward counts.
bool IsPhoneOrDesktopStore() { return Config::APPLI_TYPE >= Config::APPLITYPE_ANDROID; }

std::string SitePage() {
    const std::string community = host::Settings::Get("community-site");
    const std::string language = Language::JapanesePackage() ? "" : "en/";
    const std::string product = fmt::format("?pid={}&from=on50", Config::PID);
    // The build type matters only on Android. The campaign and store pages come whole from the
    // settings, without language or product id.
    switch (Config::APPLI_TYPE) {
        case Config::APPLITYPE_ANDROID:
            if (Config::BUILD_TYPE == Config::BUILDTYPE_SUGO)
                return host::Settings::Get(Config::DEBUG ? "campaign-page-staging" : "campaign-page");
            if (Config::BUILD_TYPE == Config::BUILDTYPE_AMAZON)
                return community + "android/amazon/" + language + product;
            if (Config::BUILD_TYPE == Config::BUILDTYPE_AU) return community + "android/au/" + language + product;
            return community + "android/" + language + product;
        case Config::APPLITYPE_IPHONE:
            return community + "iphone/" + language + product;
        case Config::APPLITYPE_STEAM:
            return host::Settings::Get("store-page");
        default:
            // Hands back what Init has stored just before the call.
            return Config::URL_SITE;
    }
}

}  // namespace

void Config::Create(const std::function<void()>& assign, bool isRootApplication) {
    // Without assignments nothing is touched, the overrides below included.
    if (!assign) return;
    USE_FORMEDITOR = IApplication::GetEntryAssembly().GetType("MyFormEditor.Random") != nullptr;
    // Saved before the assignments run, since they may overwrite it.
    const int frameworkType = APPLI_TYPE;
    if (isRootApplication) {
        assign();
    } else {
        AssignAsContained(assign);
    }
    // Takes out the application's type and puts the framework's back in one step. If the framework
    // had A and the application assigned B, APPLI_TYPE is A again and B goes to CreateInEditor,
    // which sets it only under HOST_EDITOR.
    const int applicationType = std::exchange(APPLI_TYPE, frameworkType);
    if (HOST_EDITOR) CreateInEditor(applicationType);
    // Comes after the assignments and the restored switches, so DEBUG has its final value and the
    // application's own language choices are overridden.
    if (DEBUG) {
        for (bool* language : LANGUAGE_SWITCHES) *language = true;
    }
}

void Config::Init(const std::string& sourceAddress) {
    URL_PACKAGE = sourceAddress;
    // For these types the address handed in is dropped and composed from settings, PID and
    // APPLI_NAME.
    if (IsPhoneOrDesktopStore())
        URL_PACKAGE = fmt::format("{}{}/rq{}/{}.jar", host::Settings::Get("community-site"),
                                  host::Settings::Get("package-folder"), PID, APPLI_NAME);
    const size_t hostEnd = URL_PACKAGE.find('/', 7);
    if (hostEnd == std::string::npos)
        throw ArgumentOutOfRangeException("\"" + URL_PACKAGE + "\" is no address of a package.");
    // Keeps the closing slash, so that file names can be appended directly: "a/b/c.jar" gives
    // "a/b/".
    const std::string folder = URL_PACKAGE.substr(0, URL_PACKAGE.rfind('/') + 1);
    const std::string root = URL_PACKAGE.substr(0, hostEnd + 1);
    // On Android the scripts lie beside the package, elsewhere in a cgi folder reached two levels
    // up.
    const std::string scripts = APPLI_TYPE == APPLITYPE_ANDROID ? folder : folder + "../../cgi/";
    const std::string query = fmt::format("{}&pid={}", CGI_COMMON_QUERY, PID);

    URL_RANKING = scripts + "ranking.php?" + query;
    URL_REGIST_SCORE = scripts + "regist_score.php?" + query;
    URL_GET_SCORE = scripts + "get_score.php?" + query;
    URL_DATA = folder + "903/";
    URL_SP = folder + "save.php?" + query;
    URL_PHP = folder + "php/";
    // Has to be set before SitePage is called, which returns it unchanged for types without a page
    // of their own.
    URL_SITE = fmt::format("{}?{}&from=rq{}", root, CGI_COMMON_QUERY, PID);
    URL_SITE = SitePage();
    URL_REVIEW = fmt::format("{}?gid={}&action=write-review", host::Settings::Get("application-server"), PID);

    // A running replay uses the development accounts even without DEBUG, while the notification
    // server below goes by DEBUG alone.
    const bool development = DEBUG || ActionReplay::IsOn();
    const std::string account = host::Settings::Get(development ? "account-server-development" : "account-server");
    VARNU_ACOUNT_SERVER = account + "/web/";
    NUMB_SERVER = account + "/ncmb/";
    VARNU_NOTIFICATION_SERVER = host::Settings::Get(DEBUG ? "notification-server-development" : "notification-server") +
                                "/android/notification/cgi/";

    // These last two lines override whatever was assigned before: this build forces the three
    // switches on, and consoles never rotate.
    if (BUILD_TYPE == BUILDTYPE_HATCH) GUI_INPUTPANEL = GUI_DIALOG = FORM_LANGUAGESELECT = true;
    if (IsConsole()) SCREEN_ROTATION = false;
}

std::string Config::GetPlatform() { return IApplication::GetProperty("microedition.platform").value_or(std::string()); }

std::string Config::ConvertExtension(const std::string& fileName) {
    // Other types keep the names as they are. Here "sea.gif" becomes "sea.png" and "tune.mld"
    // becomes "tune.ogg".
    if (!IsPhoneOrDesktopStore()) return fileName;
    return StringUtil::Replace(StringUtil::Replace(fileName, ".gif", ".png"), ".mld", ".ogg");
}

// Reads the file anew on each call. A missing file and a missing key give the same empty result.
std::optional<std::string> Config::GetConfigValue(const std::string& key) {
    const std::optional<Bytes> file = host::Files::Read("config.inf");
    if (!file) return std::nullopt;
    for (const std::string& line : StringUtil::Split(std::string(file->begin(), file->end()), "\n")) {
        const Array<std::string> parts = StringUtil::Split(line, "=");
        // The first line with the key wins, and lines without "=" are passed over. Nothing is
        // trimmed, so a space before the "=" belongs to the key.
        if (parts.Length() > 1 && parts[0] == key) return parts[1];
    }
    return std::nullopt;
}

}  // namespace sorel::varnu::common::cfg
