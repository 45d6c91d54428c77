/*
 * Gives the framework's settings their values for this game and offers two simple dialogs.
 * Main::OnConfig calls Assign; the server addresses are set apart from it, by SetHost, once a host
 * name is known.
 */
#include "game/MyConfig.h"

#include "app/form/Dialog.h"
#include "game/ids/Common.h"
#include "host/Settings.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {
namespace {

using varnu::ui::Dialog;

void ShowDialog(int type, const char* title, const std::string& text) {
    Dialog dialog(type, title);
    dialog.SetText(text);
    dialog.Show();
}

}  // namespace

void MyConfig::Assign() {
    APPLI_TYPE = APPLITYPE_ANDROID;
    // Both sides have the same name, so the qualifiers tell the framework's setting from the
    // game's constant.
    Config::APPLI_VERSION = game::APPLI_VERSION;
    APPLI_NAME = "Sorel_en";
    OUTPUT_CSV_NAME = "Sorel";
    BUILD_TIMESTAMP = "26/1/15 19:16";
    PID = 36;

    DEBUG = PRINT = PTW = HOST_EDITOR = false;
    DEBUG_CMD = SHOW_DEBUG = SHOW_FPS = SHOW_MEM = false;
    COUNT_ENABLE = USE_UNUSE_CHECK = false;
    TRACE_URL = true;

    LANGUAGE = -1;
    LOCALIZE_FONT_SCALE = false;
    FORM_LANGUAGESELECT = true;
    FULLSCREEN = LOWDEPTH_TEST = false;
    TextLayout::SetPhraseWrap(true);
    FAST_LOADER = true;

    ICLOUD = false;
    HTTPS = true;
    ADMOB_ENABLE = USE_ADVERTISING_ID = true;
    AD_SIZE = 0;
    // Comes from the host's settings rather than being fixed here.
    AD_UNIT_ID = host::Settings::Get("banner-advert");
}

// Each address is built from the one before, so the order has to stay, and a new host needs all
// four set again.
void MyConfig::SetHost(const std::string& host) {
    URL_HOME = "http://" + host + "/android/rq36/vorlett/android/sorel/";
    URL_PHP_HOME = URL_HOME + "php/";
    URL_COUNTER = URL_PHP_HOME + "counter/";
    URL_RANK = URL_PHP_HOME + "ranking/";
}

void MyConfig::ShowErrorDialog(const std::string& text) { ShowDialog(Dialog::DIALOG_ERROR, "ERROR", text); }
void MyConfig::ShowInfoDialog(const std::string& text) { ShowDialog(Dialog::DIALOG_WARNING, "INFO", text); }

}  // namespace sorel::game
