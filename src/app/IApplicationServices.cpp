// What the application asks of the device, and its post of a form to a server.
#include <mutex>
#include <vector>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "app/touch/SurfaceManagerBase.h"
#include "base/java/JString.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "core/Text.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/web/WebRequest.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

using native::KeptAnswer;

// CheckAdvertisingId is polled until it returns less than this.
constexpr int ADVERTISING_ID_PENDING = 2;  // and more

KeptAnswer<std::string> advertisingId;
bool updateAdvertisingId = false;
// Shared by all requests to the server: each start clears it, and the reply that comes last stays.
std::string lastReply;

// Blanks of both widths separate the arguments, but not between double quotes.
Array<std::string> SplitArguments(const std::string& line) {
    std::vector<std::string> arguments;
    std::string token;
    const auto endToken = [&](bool evenEmpty) {
        // The exchange empties the token for the next argument. Only a closing quote passes true,
        // which is how "" becomes an empty argument while a run of blanks adds none.
        if (evenEmpty || !text::Trim(token).empty()) arguments.push_back(std::exchange(token, ""));
    };
    bool quoted = false;
    for (const char32_t character : text::Decode(line)) {
        if (character == '"') {
            // A quote ends the current token on either side, so a"b c" gives the two arguments a
            // and b c. If the closing quote is missing, the rest of the line becomes the last
            // argument.
            endToken(quoted);
            quoted = !quoted;
        } else if (!quoted && (character == ' ' || character == U'\u3000')) {
            endToken(false);
        } else {
            text::Append(token, character);
        }
    }
    endToken(false);
    return Array<std::string>(arguments.begin(), arguments.end());
}

Bytes MakeForm(const Array<std::string>& keys) {
    std::string form;
    for (int i = 0; i < keys.Length(); i++) {
        // The names are numbered from 1 and the values are encoded, so that an & or = inside a key
        // can't split the form: the keys a and b give keyword1=a&keyword2=b.
        form += (i > 0 ? "&keyword" : "keyword") + std::to_string(i + 1) + "=" + URLEncoder::Encode(keys[i]);
    }
    return ToUtf8(form);
}

// The reply once the request is over, which it is after the time limit at the latest.
std::optional<std::string> CheckTimeOut(host::WebRequest& request, double seconds) {
    // No value means that the request is still running. An error and the time limit both give an
    // empty reply. Completion is tested first, so a reply that is there when the limit passes
    // still counts.
    if (request.IsDone()) return request.Error().empty() ? JString::New(request.Reply()) : "";
    if (seconds < IApplication::TIMEOUT_SEC) return std::nullopt;
    Log::Info("TimeOut");
    return "";
}

}  // namespace

void IApplication::DoProcOnSrv(const std::string& url, const Array<std::string>& keys,
                               std::function<void(const std::string& reply)> onReply) {
    lastReply.clear();
    host::Loop& loop = host::Loop::GetInstance();
    const auto request = MakeRef<host::WebRequest>(Http::GetHttpsUrl(url), MakeForm(keys));
    // The routine holds its own reference to the request, which has to outlive this method. It
    // returns true to be called again and false when it is done.
    loop.StartRoutine([&loop, request, start = loop.Time(), onReply = std::move(onReply)] {
        const std::optional<std::string> reply = CheckTimeOut(*request, loop.Time() - start);
        if (!reply) return true;
        // Stored before the callback runs, so that GetRetOfSrvProc already gives this reply inside
        // it.
        lastReply = *reply;
        if (onReply) onReply(*reply);
        return false;
    });
}

std::string IApplication::GetRetOfSrvProc() { return lastReply; }

bool IApplication::IsTablet() {
    static KeptAnswer<bool> isTablet;
    return isTablet.Get(VarnuPlugin::IsTablet);
}

int IApplication::GetSystemBarHeight() {
    static KeptAnswer<int> height;
    return height.Get(VarnuPlugin::GetSystemBarHeight);
}

Array<std::string> IApplication::GetLaunchArguments() {
    static KeptAnswer<Array<std::string>> arguments;
    // If the platform gives no line, an empty one is split, which yields no arguments.
    return arguments.Get([] { return SplitArguments(VarnuPlugin::GetLaunchArguments().value_or("")); });
}

void IApplication::StartAdvertisingId() {
    // The flag starts the polling that HostUpdate does once the splash is gone. Without the
    // setting neither the platform call nor the polling takes place.
    updateAdvertisingId = Config::USE_ADVERTISING_ID;
    if (updateAdvertisingId) VarnuPlugin::StartAdvertisingId();
}

void IApplication::PollAdvertisingId() {
    if (!updateAdvertisingId || VarnuPlugin::CheckAdvertisingId() >= ADVERTISING_ID_PENDING) return;
    advertisingId.Set(VarnuPlugin::GetAdvertisingId());
    // Clearing the flag ends the polling; the identifier stays in advertisingId, and until then
    // GetAdvertisingId returns an empty string.
    updateAdvertisingId = false;
}

std::string IApplication::GetAdvertisingId() { return advertisingId.Known().value_or(""); }

Bytes IApplication::LoadBytes(const std::string& path) {
    std::optional<Bytes> content = host::Files::Read(path);
    // Throws instead of returning empty bytes, so a caller can't take a failed read for an empty
    // file.
    if (!content) throw IOException("There is no file " + path + ".");
    return std::move(*content);
}

void IApplication::SetScreenLimit(bool enable) {
    // Set before the layout, so that the layout can already see the new limit.
    screenLimit_ = enable;
    if (const auto surfaces = Canvas::GetInstance().GetSurfaceManager()) surfaces->DoAdjustSurfaceLayout();
}

}  // namespace sorel::varnu::ui
