/*
 * Sends notifications on this device and to friends, and collects the values that notifications
 * bring back. Options travel as "@" words in front of or behind the text, and the send methods
 * nest: the text variants wrap their option and pass it to the string variants, which add a level
 * if there is none. Received values move from the platform into values_, which is written to the
 * preferences after each change and read back by the constructor. Registering the push token is
 * separate and runs on its own thread.
 */
#include "online/managers/NotifyManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>

#include "app/IApplication.h"
#include "base/java/JLocale.h"
#include "base/java/JThread.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "core/Swallow.h"
#include "host/Preferences.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::system::notification::ui {
namespace {

using FilterLevel = NotifyManager::FilterLevel;

constexpr const char* TOKEN_PREFERENCE = "@GCM_ID";

// The marker counts as a word of its own: "@level 2" and "x @level 2" have it, "x@level 2" and
// "@levels" don't. At the very end of the text it doesn't count either, as the character read
// there is the string's closing zero, which is no blank.
bool HasLevel(const std::string& option) {
    constexpr std::string_view MARKER = "@level";
    // The cast is needed because isspace is undefined for negative values, which bytes of UTF-8
    // text can be where char is signed.
    const auto isBlank = [&](size_t at) { return std::isspace(static_cast<unsigned char>(option[at])) != 0; };
    for (size_t at = option.find(MARKER); at != std::string::npos; at = option.find(MARKER, at + 1)) {
        if ((at == 0 || isBlank(at - 1)) && isBlank(at + MARKER.size())) return true;
    }
    return false;
}

// A level in the caller's option wins over the default.
std::string WithLevel(const std::string& option, FilterLevel level) {
    return HasLevel(option) ? option : fmt::format("@level {} {}", static_cast<int>(level), option);
}

std::string Multiline(int id, const std::string& option) { return fmt::format("@id {} @multiline on {}", id, option); }

bool IsGamePlaying() { return VarnuBase::Exists() && VarnuBase::GetInstance().IsGamePlaying(); }

std::string MakeRegistration(const std::string& token) {
    const std::string advertisingId = IApplication::GetAdvertisingId();
    // Throwing here keeps RegistToken from sending or saving anything; it logs the failure.
    if (advertisingId.empty()) throw InvalidOperationException("The device has no advertising id yet.");
    const JLocale& locale = JLocale::GetDefault();
    const auto encode = [](const std::string& value) { return URLEncoder::Encode(value); };
    const auto orLanguage = [&](const std::string& code) {
        // An empty country or language is replaced by the language code of the game's own setting.
        return encode(code.empty() ? Language::GetLanguageCode() : code);
    };
    return fmt::format("fcm={}&adid={}&country={}&pkg={}&pid={}&lang={}", encode(token), encode(advertisingId),
                       orLanguage(locale.GetCountry()), encode(IApplication::GetCurrentApp()->GetPackageName()),
                       encode(std::to_string(Config::PID)), orLanguage(locale.GetLanguage()));
}

void RegistToken() {
    try {
        const std::string token = VarnuPlugin::GetGCMRegistrationId().value_or("");
        if (token.empty()) return;
        Http::Connect(Config::VARNU_NOTIFICATION_SERVER + "notification.php", ToUtf8(MakeRegistration(token)), false,
                      false, {.postMark = false});
        // Reached only when the request didn't throw, so after a failure the token saved earlier
        // stays.
        host::Preferences::GetInstance().SetString(TOKEN_PREFERENCE, token);
        host::Preferences::GetInstance().Save();
    } catch (const std::exception& error) {
        Log::Info("The push token isn't registered", error);
    }
}

}  // namespace

NotifyManager::NotifyManager() {
    const std::string saved = host::Preferences::GetInstance().GetString(NOTIFY_DATA_PREFS);
    for (const std::string& value : StringUtil::Split(saved, "\n", false, true, false)) values_.push_back(value);
    filterLevel_ = static_cast<FilterLevel>(VarnuPlugin::GetNotificationFilter());
}

// The request would hold up the caller, hence the thread. RegistToken catches its standard
// exceptions itself, as nobody up there could.
void NotifyManager::RegistFcmToken() { JThread(RegistToken).Start(); }

void NotifyManager::SendString(int id, int64_t delay, const std::string& text, const std::string& option) {
    VarnuPlugin::SendNotification(delay, text, fmt::format("@id {} {}", id, WithLevel(option, FilterLevel::None)));
}

// The outer id is 0 and the real one goes into the option: id 7 with option "x" gives "@id 0
// @level N @id 7 @multiline on x", where N is the number of FilterLevel::None.
void NotifyManager::SendText(int id, int64_t delay, const std::string& text, const std::string& option) {
    SendString(0, delay, text, Multiline(id, option));
}

// The receiver expects no blank before "@text".
void NotifyManager::SendPushString(int id, const std::string& friendId, const std::string& text,
                                   const std::string& option) {
    if (!VarnuBase::Exists()) return;
    const std::string body = fmt::format("@id {}@text {} {}", id, text, WithLevel(option, FilterLevel::Important));
    // NO_KEY is sent as an empty key; any other id is its own key.
    VarnuBase::GetInstance().ConnectNotificationSend(friendId, body, id == NO_KEY ? "" : std::to_string(id));
}

void NotifyManager::SendPushText(int id, const std::string& friendId, const std::string& text,
                                 const std::string& option) {
    // As in SendText the real id goes into the option; the outer id, and with it the key, comes
    // from PUSH_ID.
    SendPushString(PUSH_ID, friendId, text, Multiline(id, option));
}

void NotifyManager::DoNotify() {
    if (!IsGamePlaying()) return;
    // Cancelling comes first, so that it can't hit what OnNotify schedules.
    VarnuPlugin::CancelNotifications(false, true);
    OnNotify();
}

void NotifyManager::DoCancel() { VarnuPlugin::CancelNotifications(true, IsGamePlaying()); }

void NotifyManager::UpdateValues() {
    if (!VarnuBase::Exists()) return;
    try {
        const std::optional<Array<std::string>> received = VarnuPlugin::GetNotificationData();
        if (!received || received->empty()) return;
        // The platform's copies are removed only after the values stand in values_, so an
        // exception while they are read or appended leaves them there for the next call.
        // OnReceiveValue comes last and finds the complete list.
        values_.insert(values_.end(), received->begin(), received->end());
        SaveValues();
        VarnuPlugin::RemoveNotificationData();
        OnReceiveValue();
    } catch (const std::exception& error) {
        Swallow(error, "The values of notifications");
    }
}

std::optional<std::string> NotifyManager::GetValue(int index) const {
    return index >= 0 && index < GetValuesNum() ? std::optional(values_[index]) : std::nullopt;
}

void NotifyManager::RemoveValues(const Array<int>& indexes) {
    // Backwards, because erasing shifts what lies behind. With a, b, c, d and indexes 1 and 3, d
    // goes and then b; forwards, d would have moved to 2 and been missed. Duplicate or
    // out-of-range indexes change nothing.
    for (int i = GetValuesNum() - 1; i >= 0; i--) {
        if (std::ranges::find(indexes, i) != indexes.end()) values_.erase(values_.begin() + i);
    }
    SaveValues();
}

void NotifyManager::ClearValues() {
    values_.clear();
    SaveValues();
}

void NotifyManager::SaveValues() const {
    try {
        // The line end is the separator the constructor splits at, so the two have to change
        // together. If saving throws, values_ keeps its new content in memory.
        host::Preferences::GetInstance().SetString(NOTIFY_DATA_PREFS, fmt::format("{}", fmt::join(values_, "\n")));
    } catch (const std::exception& error) {
        Swallow(error, "Saving the values of notifications");
    }
}

void NotifyManager::SetFilterLevel(FilterLevel level) {
    filterLevel_ = level;
    // The platform holds the lasting copy of the level; the constructor reads it back from there.
    VarnuPlugin::SetNotificationFilter(static_cast<int>(level));
}

}  // namespace sorel::varnu::system::notification::ui
