// The road of a request, and the client's own small requests.
#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/JLocale.h"
#include "base/java/JLong.h"
#include "base/java/JString.h"
#include "base/java/JSystem.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "online/managers/IOfferWall.h"
#include "online/managers/NotifyManager.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

constexpr int NO_VERSION = 100;  // stands in where no client or no server tells one
constexpr const char* LINEUP_SCRIPT = "com/cgi/lineup.php";
constexpr const char* NOTIFICATION_SCRIPT = "notification.php";

}  // namespace

// With no script nothing is sent and the reply stays empty, yet Connected() still runs when the
// client is online. Offline mode switches off both the login and Connected(), but not the request
// itself, so callers that must not send offline test OfflineMode themselves.
std::optional<Chunks> VarnuBase::Connect(const Script& cgi, const Body& send, bool split, bool autoLogin) {
    VarnuBase& client = GetInstance();
    const bool online = autoLogin && !OfflineMode;
    std::optional<Chunks> reply;
    if (cgi) {
        // The login has to come before MakeUrl, which reads GetUserId() for the address.
        if (online && !client.login_) client.ConnectLogin(false, false);
        reply = client.HttpConnect(client.MakeUrl(*cgi, send), send, true, split);
    }
    if (online) client.Connected(cgi, send, split);
    return reply;
}

// Asks for an unsplit reply and moves out its one chunk. No script and no chunk both give nullopt,
// while an empty chunk is still a value.
std::optional<Bytes> VarnuBase::Connect(const Script& cgi, const Body& send) {
    std::optional<Chunks> reply = Connect(cgi, send, false, true);
    if (!reply || reply->empty()) return std::nullopt;
    return std::move((*reply)[0]);
}

// Goes straight to Http, past batching, this thread's ConnectObject and the login. MakeUrl gets no
// client here, so the address carries version 100, no user id and the default log level, and
// Proc_changeUrl isn't asked.
std::optional<Bytes> VarnuBase::SConnect(std::string host, const Script& cgi, const Body& send) {
    if (!cgi) return std::nullopt;
    if (!host.starts_with("http")) host = "http://" + host;
    return Http::Connect(MakeUrl(nullptr, NO_VERSION, "", Http::GetHttpsUrl(host), *cgi, send), send, true);
}

// Three roads, tried in this order: a batch that takes the request, then the ConnectObject of the
// calling thread, then a fresh request through Http. Only the last one looks at retry.
Chunks VarnuBase::HttpConnect(const std::string& url, const Body& send, bool check, bool split, bool retry) {
    if (std::optional<Chunks> batched = RegistConnectBatching(url, send, check, split)) return std::move(*batched);
    if (const Ptr<ConnectObject> own = FindConnection()) return own->Connect(url, send, check, split);
    return Http::Connect(url, send, check, split, {.retry = retry});
}

Bytes VarnuBase::HttpConnect(const std::string& url, const Body& send, bool check) {
    // Index 0 is there because an unsplit reply is one chunk, even when it holds no bytes.
    return std::move(HttpConnect(url, send, check, false)[0]);
}

// Binds itself to the thread that constructs it: from then on HttpConnect calls on that thread run
// through this object, and GetLastErrorCode reads from it.
VarnuBase::ConnectObject::ConnectObject(VarnuBase& base)
    : HttpObject(false), thread_(host::Thread::Current()), base_(base) {
    const std::lock_guard hold(base_.mutex_);
    base_.connects_.push_back(this);
}

VarnuBase::ConnectObject::~ConnectObject() {
    const std::lock_guard hold(base_.mutex_);
    // Leaving the list here keeps FindConnection from handing out a destroyed object.
    std::erase(base_.connects_, this);
}

// The lock covers only the search. The pointer is used after it is released, so the object must
// outlive the request made through it. With two on one thread, the one registered first is found.
Ptr<VarnuBase::ConnectObject> VarnuBase::FindConnection() const {
    const host::Thread current = host::Thread::Current();
    const std::lock_guard hold(mutex_);
    const auto own = std::ranges::find(connects_, current, &ConnectObject::thread_);
    return own == connects_.end() ? nullptr : *own;
}

int VarnuBase::GetLastErrorCode() const {
    const Ptr<ConnectObject> own = FindConnection();
    return own ? own->GetErrorCode() : Http::GetErrorCode();
}

// The text must be a plain number of milliseconds, as CgiTime gives it offline from the device's
// own clock.
void VarnuBase::ConnectTime() { ClockTime::SetTime(JLong::ParseLong(CgiTime()), CLOCK_PRECISION); }

std::string VarnuBase::CgiTime() {
    if (OfflineMode) return std::to_string(JSystem::CurrentTimeMillis());
    // Uses HttpConnect and not Connect, so asking for the time neither starts a login nor calls
    // Connected().
    return JString::New(HttpConnect(MakeUrl("time.php"), std::nullopt, true));
}

void VarnuBase::ConnectVersion() { latestVersion_ = JInteger::ParseInt(CgiVersion()); }

std::string VarnuBase::CgiVersion() {
    if (OfflineMode) return std::to_string(NO_VERSION);
    return JString::New(HttpConnect(MakeUrl("version.php"), std::nullopt, true));
}

// The pair is glued on without a "?"; TakeQuery in MakeUrl accepts a script followed directly by
// "&". A missing reply is treated as an empty text.
Array<std::string> VarnuBase::ConnectGift(const std::string& pw) {
    if (OfflineMode) return {};
    return StringUtil::Split(JString::New(Connect("gift.php" + MakeQuery("pw", pw)).value_or(Bytes())), "\n", true);
}

// False means only that there is no user id yet (-1). A failed request throws, and offline mode
// counts as success.
bool VarnuBase::ConnectUser(const std::string& operation_mode, const std::string& other) {
    if (OfflineMode) return true;
    const int userId = GetUserIdInt();
    if (userId == -1) return false;
    ByteArrayOutputStream body;
    StreamUtil::WriteInt(body, userId);
    // The id comes first and the text follows only if there is one, so an empty text leaves a body
    // that ends after the id.
    if (!other.empty()) StreamUtil::WriteString(body, other);
    const std::string query = MakeQuery("pkg", VarnuPlugin::GetPackageName()) +
                              MakeQuery("c", JLocale::GetDefault().GetCountry()) + MakeQuery("mode", operation_mode);
    try {
        Connect("user_operation.php" + query, body.ToByteArray());
    } catch (const std::exception& error) {
        Log::Info(error);
        throw;
    }
    return true;
}

// The list comes as length-prefixed chunks, hence the split, and is asked for without a login.
// Nullopt stands both for updates switched off and for a reply without chunks.
std::optional<Chunks> VarnuBase::ConnectLineupList(const std::string& time) {
    if (!IsUpdateLineup) return std::nullopt;
    const std::string query = MakeQuery("mode", "list") + MakeQuery("time", time);
    std::optional<Chunks> reply = Connect(GetCommonServer() + LINEUP_SCRIPT + query, std::nullopt, true, false);
    // Reading the optional without a test is allowed because Connect leaves it empty only when no
    // script is given.
    return reply->empty() ? std::nullopt : reply;
}

Chunks VarnuBase::ConnectLineupImage(const std::string& files) {
    const std::string query = MakeQuery("mode", "img") + MakeQuery("files", files);
    return *Connect(GetCommonServer() + LINEUP_SCRIPT + query, std::nullopt, true, false);
}

// Sent by HttpConnect, so unlike ConnectNotificationSend it causes no login and no Connected()
// call.
void VarnuBase::ConnectNotificationRegist(const std::string& token) {
    if (OfflineMode) return;
    const std::string query =
        MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "regist") + MakeQuery("gcmid", token);
    HttpConnect(MakeUrl(NOTIFICATION_SCRIPT + query), std::nullopt, true);
}

void VarnuBase::ConnectNotificationSend(const std::string& friendId, const std::string& body, const std::string& key) {
    if (OfflineMode) return;
    // Without a NotifyManager there is no setting to ask, and the message is sent.
    if (NotifyManager::instance && !NotifyManager::instance->IsPushEnable()) {
        Log::Info("プッシュ通知が無効になっています。VarnuBase.SetPushNotification で有効にしてください。");
        return;
    }
    const std::string query = MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "send") +
                              MakeQuery("to_friendid", friendId) + MakeQuery("key", key);
    Connect(NOTIFICATION_SCRIPT + query, ToUtf8(body));
}

Ptr<IOfferWall> VarnuBase::GetOfferWall() {
    // The component is read on the UI thread, and the caller waits for the answer.
    return UiThread::Run([] { return IOfferWall::component; }, true);
}

}  // namespace sorel::varnu::system
