/*
 * Answers the plugin's utility class for the display, dialogs, files, the device, preferences and
 * notifications. AddPluginUtility hands one table through a function for each of these subjects.
 * What has to last between calls lies in a single State, made at its first use: parameters, clock
 * and push token are kept in memory, while preferences are saved at each change. Text entry is
 * reached without a handle, so its end and its result are asked of TextEntry and not of a
 * particular panel.
 */
#include <SDL.h>

#include <algorithm>
#include <map>
#include <vector>

#include "base/runtime/Log.h"
#include "host/Files.h"
#include "host/Preferences.h"
#include "host/Settings.h"
#include "host/dialogs/Dialogs.h"
#include "host/dialogs/TextEntry.h"
#include "host/draw/PictureSize.h"
#include "host/draw/Screen.h"
#include "host/java/JavaClassTable.h"
#include "host/java/JavaList.h"
#include "host/services/SharedStorage.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

using Text = std::optional<std::string>;  // may be null

struct State {
    std::map<std::string, std::string> params;
    int notificationFilter = 0;
    Text pushToken;
    // The trusted time, as it was told, and then the clock that runs also in the machine's sleep.
    bool isTimeSet = false;
    // The time in milliseconds as it was told, and below it the reading of
    // Clock::MillisWithSleep() at that moment. Both are written together, as getClockTime needs
    // the pair.
    int64_t time = 0;
    int64_t timeSetAt = 0;
    // An object apart from the shared instance that Config's finish saves, so the functions that
    // change it call Save themselves.
    Preferences preferences{"device-preferences"};
};

State& The() {
    // Left on the heap for good, so a call that comes while the program ends still finds it.
    static State& state = *new State;
    return state;
}

// In the device's own pixels, whatever the resolution.
void AddDisplay(JavaClassTable& table) {
    table.Add("getSystemBarHeight", [] { return 0; })
        .Add("getStatusBarHeight", [] { return 0; })
        .Add("getStatusBarPosition", [] { return 0; })
        .Add("fullscreen", [](bool) {})
        .Add("getAppWidth", [] { return Screen::GetInstance().FullSize().width; })
        .Add("getAppHeight", [] { return Screen::GetInstance().FullSize().height; })
        .Add("getScaleRatio", [](int width, int, int, int) {  // an advert takes its room from the pad
            const int zoom = Screen::GetInstance().FullSize().zoom;
            // In percent: a width equal to zoom * SQUARE gives 100, twice that width gives 50.
            return 100.0F * static_cast<float>(zoom * PictureSize::SQUARE) / static_cast<float>(width);
        });
}

void AddDialogs(JavaClassTable& table) {
    table
        .Add("showDialog",
             [](int type, const Text& title, const Text& message, const Text& buttons) {
                 return Dialogs::Show(type, title.value_or(""), message.value_or(""), buttons.value_or(""));
             })
        .Add("imeOnBlock",
             [](const std::string& text, int, int) {
                 // The field has one line, so the first of several stands above it.
                 TextEntry::Open({text.substr(0, text.find('\n')), text, 0, "OK", "Cancel"});
                 // The call returns only when the entry has ended. A cancelled one gives back the
                 // text it began with, so the caller can't tell it from one confirmed unchanged.
                 TextEntry::WaitForEnd();
                 return TextEntry::IsConfirmed() ? TextEntry::Text() : text;
             })
        .Add("showToast", [](const Text& text, int) { Log::Info("Toast: " + text.value_or("")); })
        .Add("startLanguagePanel", [](const Array<std::string>&, int, const Text&, int) {})
        .Add("isLanguagePanelFinish", [] { return true; })
        .Add("getLanguagePanelResult", [] { return Text(); });

    // Shared by startInputPanel, which returns at once, and showInputPanel, which waits, so that
    // both read null as an empty text. It captures nothing, so its copies may outlive this
    // function.
    const auto open = [](const Text& title, const Text& text, int mode, const Text& positive, const Text& negative,
                         int maxLength) {
        TextEntry::Open(
            {title.value_or(""), text.value_or(""), mode, positive.value_or(""), negative.value_or(""), maxLength});
    };
    const auto result = [] {
        const std::string text = TextEntry::Text();
        // First the text if it was confirmed, or null, then the text in either case. A confirmed
        // "a" gives "a","a", and a cancelled one gives ,"a" with nothing before the comma.
        return WriteJavaList({TextEntry::IsConfirmed() ? Text(text) : Text(), text});
    };
    // A caller of startInputPanel asks isInputPanelFinish until it is true and then takes the
    // result; showInputPanel does all three in one call.
    table.Add("startInputPanel", open)
        .Add("isInputPanelFinish", [] { return !TextEntry::IsOpen(); })
        .Add("getInputPanelResult", result)
        .Add("showInputPanel", [open, result](const Text& title, const Text& text, int mode, const Text& positive,
                                              const Text& negative, int maxLength) {
            open(title, text, mode, positive, negative, maxLength);
            TextEntry::WaitForEnd();
            return result();
        });
}

void AddFiles(JavaClassTable& table) {
    table.Add("fileExists", [](const std::string& path) { return Files::Exists(path); })
        .Add("readFile", [](const std::string& path) { return Files::Read(path); })
        .Add("saveToSd", [](const std::string& name, const Bytes& data) {
            // Only a bare name is taken. An empty one, one that begins with a dot, which includes
            // "..", and one with a slash are refused with false before anything is written.
            if (name.empty() || name[0] == '.' || name.find('/') != std::string::npos) return false;
            Files::Write(SharedStorage::PathOf(name), data);
            return true;
        });
}

// Its state, of which only "charging" has a picture of its own, and the percentage. A plug needs no battery.
Array<int> GetBattery() {
    constexpr int CHARGING = 2, DISCHARGING = 3;
    // Stays -1 where SDL isn't asked, as when headless, or can't tell, and is then reported as
    // 100.
    int percent = -1;
    const bool isUsed = !Screen::headless && SDL_GetPowerInfo(nullptr, &percent) == SDL_POWERSTATE_ON_BATTERY;
    // On battery at 40 percent this is {3, 40}, with a plug at 40 percent {2, 40}, and headless
    // {2, 100}. The call above must come first, as it fills in the percentage.
    return {isUsed ? DISCHARGING : CHARGING, percent < 0 ? 100 : percent};
}

void AddDevice(JavaClassTable& table) {
    // Null is stored as an empty text, and getParam answers an unknown key with the same, so a
    // caller can't tell the two apart.
    table.Add("setParam", [](const std::string& key, const Text& value) { The().params[key] = value.value_or(""); })
        .Add("getParam",
             [](const std::string& key) {
                 const auto value = The().params.find(key);
                 return value == The().params.end() ? std::string() : value->second;
             })
        .Add("isTablet", [] { return false; })
        .Add("getPackageName", [] { return Settings::Get("package-name"); })
        .Add("getBatteryInfo", [] { return GetBattery(); })
        .Add("vibrator", [](const Array<int64_t>&) {})
        .Add("setClockTime",
             [](int64_t time, int) {
                 The().isTimeSet = true;
                 The().time = time;
                 The().timeSetAt = Clock::MillisWithSleep();
             })
        .Add("getClockTime", [] {
            const State& s = The();
            // Told 1000000 when the clock stood at 5000, it answers 1003000 when that clock stands
            // at 8000. Until a time has been told, the machine's own is given.
            return s.isTimeSet ? s.time + Clock::MillisWithSleep() - s.timeSetAt : Clock::Millis();
        });
}

void AddPreferences(JavaClassTable& table) {
    table
        .Add("putPreference",
             [](const std::string& key, const Bytes& data) {
                 // The string only carries the bytes: it is built from a range, so a zero byte
                 // doesn't end it.
                 The().preferences.SetString(key, std::string(data.begin(), data.end()));
                 The().preferences.Save();
             })
        .Add("existPreference", [](const std::string& key) { return The().preferences.HasKey(key); })
        .Add("getPreference",
             [](const std::string& key) {
                 // Held in a variable, since both ends of the range must come from the same
                 // string.
                 const std::string data = The().preferences.GetString(key);
                 return Bytes(data.begin(), data.end());
             })
        .Add("removePreference",
             [](const std::string& key) {
                 The().preferences.DeleteKey(key);
                 The().preferences.Save();
             })
        .Add("getPreferenceKeys", [] {
            const std::vector<std::string> keys = The().preferences.Keys();
            // The range turns each key into an optional that is set, so every key is written in
            // quotes, with a comma in it escaped. Without keys the list is an empty text.
            return WriteJavaList({keys.begin(), keys.end()});
        });
}

// None is ever shown.
void AddNotifications(JavaClassTable& table) {
    // The filter and the push token are stored just to be read back. The filter is 0 until it is
    // set; the token may be null, so it has to be read as an optional.
    table.Add("sendNotification", [](int64_t, const Text&, const Text&) {})
        .Add("cancelNotifications", [](bool, bool) {})
        .Add("getNotificationData", [] { return JavaValue(); })
        .Add("removeNotificationData", [] {})
        .Add("setNotificationFilter", [](int level) { The().notificationFilter = level; })
        .Add("getNotificationFilter", [](const Text&) { return The().notificationFilter; })
        .Add("setNotificationBackground", [](bool) {})
        .Add("getGCMRegistrationId", [] { return The().pushToken; })
        .Add("setGCMRegistrationId", [](const Text& token) { The().pushToken = token; })
        .Add("checkPlayServices", [] { return false; });
}

}  // namespace

void AddPluginUtility() {
    // The order of these calls is free, since no method name occurs twice among them.
    JavaClassTable table("varnu.android.plugin.Utility");
    AddDisplay(table);
    AddDialogs(table);
    AddFiles(table);
    AddDevice(table);
    AddPreferences(table);
    AddNotifications(table);
}

}  // namespace sorel::host
