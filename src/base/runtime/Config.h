#pragma once

#include <functional>
#include <optional>
#include <string>

namespace sorel::varnu::common::cfg {

// The settings of the framework and their defaults. The game's values are written over them once at start, before
// anything else reads them; afterwards every thread reads them freely.
class Config {
public:
    enum Platforms { Android, iOS, NSwitch, PS4, x86 };

    static constexpr int APPLITYPE_DOCOMO = 0;
    static constexpr int APPLITYPE_SOFTBANK = 1;
    static constexpr int APPLITYPE_ANDROID = 2;
    static constexpr int APPLITYPE_IPHONE = 3;
    static constexpr int APPLITYPE_STEAM = 4;

    static constexpr int BUILDTYPE_NORMAL = 0;
    static constexpr int BUILDTYPE_AMAZON = 1;
    static constexpr int BUILDTYPE_AU = 2;
    static constexpr int BUILDTYPE_SUGO = 3;
    static constexpr int BUILDTYPE_HATCH = 4;
    static constexpr int BUILDTYPE_ARCADE = 5;

    static constexpr int SAFEAREA_B_NONE = 0;
    static constexpr int SAFEAREA_B_PORTRAIT = 1;
    static constexpr int SAFEAREA_B_LANDSCAPE = 2;
    static constexpr int SAFEAREA_B_ALL = 3;

    static constexpr int RATINGCERT_CERO = 0;
    static constexpr int RATINGCERT_IARC = 1;
    static constexpr int RATINGCERT_PS4_UNION = 2;

    // Runs the game's assignments to the settings below. An application inside another one can't change the development
    // switches, and APPLI_TYPE changes only with HOST_EDITOR. Null does nothing.
    static void Create(const std::function<void()>& assign, bool isRootApplication = true);
    // Derives the addresses. Application types 0 and 1 take them from the package's own address.
    static void Init(const std::string& sourceAddress);

    // What the system tells its host to be. A developer may try another platform's ways.
    static Platforms Platform() { return HOST_EDITOR ? editorPlatform_ : Android; }
    inline static Platforms editorPlatform_ = Android;
    static bool IsConsole() { return Platform() >= NSwitch; }
    static bool IsPS4() { return Platform() == PS4; }
    static bool IsXbox() { return false; }
    static bool IsXboxConsole() { return false; }
    static bool IsXboxDesktop() { return false; }
    static bool IsMacEditor() { return HOST_EDITOR; }  // an editor on a unix-like system
    static bool CheckVRAM() { return false; }

    static std::string GetPlatform();  // the device's own platform text
    // The name under which the phone's packages hold a file: ".gif" as ".png", ".mld" as ".ogg".
    static std::string ConvertExtension(const std::string& fileName);
    // A value of the developer's settings file, null when it has none.
    static std::optional<std::string> GetConfigValue(const std::string& key);

    // Application.
    inline static int APPLI_TYPE = APPLITYPE_ANDROID;
    inline static int BUILD_TYPE = BUILDTYPE_NORMAL;
    inline static int APPLI_VERSION = 100;  // what the game server compares
    inline static int PID = 25;             // the product in server paths
    inline static int LANGUAGE = -1;        // 0 Japanese, 1 English, -1 as the device
    inline static int RATING_CERTIFICATION = RATINGCERT_CERO;
    inline static int SPLASH = -1;  // -1 shows none
    inline static int TOUCH_EFFECT_FPS = 0;
    inline static int SAFEAREA_TYPE_BOTTOM = SAFEAREA_B_NONE;
    inline static int AD_SIZE = 0;
    inline static int AD_LOCATION = 1;
    inline static int ICLOUD_V2 = 0;
    inline static std::string PID_NAME = "nOrx";
    inline static std::string APPLI_NAME = "qz_android_ja";
    inline static std::string APPLI_TITLE;
    inline static std::string ROOT_FOLDER;  // before a contained application's storage and preference keys
    inline static std::string OLD_SAVENAME;
    inline static std::string BUILD_TIMESTAMP;
    inline static std::string OUTPUT_CSV_NAME = "output";
    inline static std::string CSV_ID;
    inline static std::string CSV_NAMES;
    inline static std::string UID = "Hq7Tr2LmXw9B";
    inline static std::string AD_UNIT_ID = "sorel-banner";

    // Development.
    inline static bool DEBUG = true;        // development build
    inline static bool PRINT = true;        // Log writes
    inline static bool HOST_EDITOR = true;  // a developer's run without a device: Java calls are answered by stand-ins
    inline static bool PTW = false;
    inline static bool FRAMEWORK = false;  // demonstration of the framework
    inline static bool USE_FORMEDITOR = false;
    inline static bool DEBUG_UID = true;
    inline static bool DEBUG_CMD = true;
    inline static bool DEBUG_CMD_DEV = true;
    inline static bool DEBUG_SEND_SC = false;
    inline static bool DEBUG_SLOW = true;
    inline static bool DEBUG_FAST = true;
    inline static bool DEBUG_MONEYUP = true;
    inline static bool SHOW_DEBUG = true;
    inline static bool SHOW_FPS = true;
    inline static bool SHOW_MEM = false;
    inline static bool SHOW_GUIDEPOINT = true;
    inline static bool FPS_UNLIMITED = false;
    inline static bool MUTE_SE = true;
    inline static bool NUMPADCONTROL = false;
    inline static bool COUNT_ENABLE = true;  // drawing counts itself in the counters below
    inline static bool USE_UNUSE_CHECK = true;
    inline static bool CHECK_NGWORD_PANEL = false;
    inline static bool MU_VC_APPEND_JA = false;
    inline static bool LOG_COMPRESS = true;  // the compressor logs its times
    inline static bool LOG_OFFERWALL = true;
    inline static bool LOG_STORE = true;
    inline static bool TRACE_URL = true;  // each request is logged

    // Screen and input.
    inline static bool FULLSCREEN = false;
    inline static bool SCREEN_ROTATION = false;
    inline static bool LANDSCAPE_GAME = false;
    inline static bool FREE_ASPECT_ENABLE = false;
    inline static bool LOWDEPTH_TEST = false;  // skips the probe for a 24-bit depth buffer
    inline static bool FAST_BRIGHTNESS = true;
    inline static bool JOYSTICK_ENABLE = false;
    inline static bool GUI_INPUTPANEL = false;       // drawn by the framework instead of the device
    inline static bool GUI_DIALOG = false;           // the same for dialogs
    inline static bool FORM_LANGUAGESELECT = false;  // the same for the language panel

    // Language.
    inline static bool TRANSLATE = true;           // at display time
    inline static bool SAVEDATA_LOCALIZE = false;  // stored texts pass through the translation table
    inline static bool LOCALIZE_FONT_SCALE = true;
    inline static bool ASIA_FONT_SCALE = false;
    inline static bool LANG_EN_ENABLE = true;
    inline static bool LANG_CN_ENABLE = true;
    inline static bool LANG_TW_ENABLE = true;
    inline static bool LANG_HK_ENABLE = false;
    inline static bool LANG_KR_ENABLE = true;
    inline static bool LANG_TH_ENABLE = true;
    inline static bool LANG_FR_ENABLE = true;
    inline static bool LANG_DE_ENABLE = true;
    inline static bool LANG_IT_ENABLE = true;
    inline static bool LANG_ES_ENABLE = true;
    inline static bool LANG_PT_ENABLE = true;
    inline static bool LANG_RU_ENABLE = true;
    inline static bool LANG_AR_ENABLE = true;
    inline static bool LANG_HI_ENABLE = true;
    inline static bool LANG_TR_ENABLE = true;
    inline static bool LANG_ID_ENABLE = true;

    // Storage and services.
    inline static bool USE_HEAP_STORAGE = true;  // storage medium 2
    inline static bool USE_MEMORY = true;
    inline static bool USE_ZURE_UNIT1 = true;
    inline static bool FAST_LOADER = false;
    inline static bool MULTI_USER_ENABLE = false;  // one data folder for each user of the device
    inline static bool MULTIPLE_PACKAGE = false;
    inline static bool ICLOUD = false;
    inline static bool USE_STEAM = false;
    inline static bool INTERNET = true;   // requests are sent at all
    inline static bool HTTPS = false;     // addresses are rewritten to https
    inline static bool POST_MARK = true;  // request bodies end with a mark
    inline static bool CLOCK_RECEIVER_ENABLE = true;
    inline static bool JUMP_TO_PLAY_STORE = false;
    inline static bool USE_ADVERTISING_ID = false;
    inline static bool ADMOB_ENABLE = false;

    // Addresses. Those up to URL_PHP are empty until Init.
    inline static std::string CGI_COMMON_QUERY;
    inline static std::string URL_RANKING;
    inline static std::string URL_REGIST_SCORE;
    inline static std::string URL_GET_SCORE;
    inline static std::string URL_DATA;
    inline static std::string URL_SITE;
    inline static std::string URL_VERSIONUP;
    inline static std::string URL_SP;
    inline static std::string URL_PACKAGE;
    inline static std::string URL_REVIEW;
    inline static std::string URL_PHP;
    inline static std::string VARNU_SITE = "http://www.sorel.example";            // with the privacy page
    inline static std::string VARNU_NOTICE_SITE = "http://notice.sorel.example";  // with the payment-law pages
    inline static std::string VARNU_ACOUNT_SERVER = "http://account-dev.sorel.example/web/";
    inline static std::string NUMB_SERVER = "http://account-dev.sorel.example/ncmb/";
    inline static std::string VARNU_NOTIFICATION_SERVER = "http://service-dev.sorel.example/android/notification/cgi/";

    // Counters of the drawing code.
    inline static int drawImageCount_ = 0;
    inline static int drawStringCount_ = 0;
    inline static int drawShapeCount_ = 0;
    inline static int drawImageArea_ = 0;
    inline static int drawSourceImageArea_ = 0;
    inline static int createImageArea_ = 0;
    inline static int checkCount_ = 0;
};

}  // namespace sorel::varnu::common::cfg

namespace sorel {
using varnu::common::cfg::Config;
}
