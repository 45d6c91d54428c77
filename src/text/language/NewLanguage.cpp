/*
 * Decides whether the mark for new languages is shown, and draws it. CheckNewLanguage leaves the
 * initial state once, by comparing the number of pack files with the number in PlayerPrefs;
 * drawing does nothing before that. SaveNewLanguage stores the present number and ends the
 * display.
 */
#include <fmt/format.h>

#include "base/runtime/Log.h"
#include "core/Swallow.h"
#include "graphics/Varnulib.h"
#include "storage/PlayerPrefs.h"
#include "text/language/Language.h"
#include "text/language/LanguageChoice.h"

namespace sorel::varnu::util {
namespace {

constexpr int FRAMES = 16;
constexpr int FOLLOWS = -1;  // the counter's frame
constexpr int NEVER = -1;    // counted

int newState = Language::LANGUAGENEW_STATE_INIT;
int newFrame = 0;

int CountLanguages() { return static_cast<int>(Language::GetSystemLanguagePackFiles().size()); }

}  // namespace

void Language::CheckNewLanguage() {
    if (newState != LANGUAGENEW_STATE_INIT) return;
    const int seen = PlayerPrefs::GetInt(PREF_LANG_NEW, NEVER);
    const int count = CountLanguages();
    // A missing key reads as -1, which is below any count, so the first run shows the mark too.
    // With fewer packs than before, such as 2 after 3, it stays hidden.
    newState = seen < count ? LANGUAGENEW_STATE_DISP : LANGUAGENEW_STATE_NONE;
    if (seen == NEVER) {
        Log::Info("PlayerPrefs[PREF_LANG_NEW]    Not");
    } else if (seen != count) {
        Log::Info(fmt::format("[CheckNewLanguage]    langs.Length({})    prev({})", count, seen));
    }
}

void Language::SaveNewLanguage() {
    newState = LANGUAGENEW_STATE_NONE;
    const int count = CountLanguages();
    PlayerPrefs::SetInt(PREF_LANG_NEW, count);
    try {
        PlayerPrefs::Save();
    } catch (const std::exception& error) {
        Swallow(error, "The mark on the languages will be back");  // a full disk keeps nobody from looking at them
    }
    Log::Info(fmt::format("SaveNewLanguage({}, {})", PREF_LANG_NEW, count));
}

// Leaves newState as it is, so CheckNewLanguage compares again only after the state is set back to
// the initial one.
void Language::DeleteNewLanguage() {
    PlayerPrefs::DeleteKey(PREF_LANG_NEW);
    PlayerPrefs::Save();
}

void Language::SetNewLanguageState(int state) { newState = state; }

void Language::DrawNewLanguage(ui::Graphics& g, int x, int y, int yFrame, int sebFrame) {
    if (newState != LANGUAGENEW_STATE_DISP) return;
    newFrame = (newFrame + 1) % FRAMES;
    if (yFrame == FOLLOWS) yFrame = newFrame;
    if (sebFrame == FOLLOWS) sebFrame = newFrame;
    // The height steps by one pixel: frames 0 to 7 give y + 16, frames 8 to 15 give y + 15.
    Varnulib::DrawNewText(g, static_cast<float>(x) - 0.5F, static_cast<float>(y + 16 - yFrame / 8), sebFrame, 0.75F);
}

}  // namespace sorel::varnu::util
