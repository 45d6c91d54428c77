/*
 * Runs each request in a new HttpObject and remembers, per thread, the latest one, so that its
 * error can be read after the call has returned or thrown. Connect puts the calling thread's entry
 * at the front of a shared list as running, and marks it idle when the request ends. Interrupt
 * walks the same list to stop the running requests, and the error accessors look up the caller's
 * entry in it. One lock guards the list, but it isn't held while a request runs.
 */
#include "online/http/Http.h"

#include <algorithm>
#include <vector>

#include "base/java/JThread.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "core/Guard.h"
#include "core/Ref.h"
#include "host/Settings.h"
#include "host/threads/UiThread.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::io {
namespace {

// A soft limit: entries of running requests aren't dropped, so the list can grow beyond it.
constexpr size_t POOL_SIZE = 20;

struct HttpThread {
    JThread thread_;
    Ref<HttpObject> http_;  // of its latest request
    bool connect_ = false;
};

std::mutex poolLock;
std::vector<HttpThread>& httpThreads = *new std::vector<HttpThread>;  // most recently used first; outlives late workers

// Callers must hold poolLock, also for as long as they use the iterator.
auto FindOwnEntry() { return std::ranges::find(httpThreads, JThread::CurrentThread(), &HttpThread::thread_); }

// Replaces the thread's old entry, so a thread has at most one. When the list is too long, the
// idle entry used longest ago goes, and its thread's last error with it.
void PutInFront(const Ref<HttpObject>& http, bool connect) {
    const std::lock_guard hold(poolLock);
    if (const auto own = FindOwnEntry(); own != httpThreads.end()) httpThreads.erase(own);
    httpThreads.insert(httpThreads.begin(), {JThread::CurrentThread(), http, connect});
    if (httpThreads.size() <= POOL_SIZE) return;
    // Searches from the back and stops short of the front, so the entry just inserted is never the
    // one dropped.
    const auto idle = std::find_if(httpThreads.rbegin(), httpThreads.rend() - 1,
                                   [](const HttpThread& entry) { return !entry.connect_; });
    if (idle != httpThreads.rend() - 1) httpThreads.erase(idle.base() - 1);
}

Ref<HttpObject> GetHttp() {
    const std::lock_guard hold(poolLock);
    if (httpThreads.empty()) return nullptr;
    auto entry = FindOwnEntry();
    // A thread without an entry gets the most recently used idle one, or the front one if all are
    // running.
    if (entry == httpThreads.end()) entry = std::ranges::find(httpThreads, false, &HttpThread::connect_);
    return entry == httpThreads.end() ? httpThreads.front().http_ : entry->http_;
}

template <class Accessor>
auto Read(Accessor accessor) {
    // The reference keeps the object alive after poolLock is released, even if its entry is
    // dropped meanwhile.
    const Ref<HttpObject> http = GetHttp();
    return http ? std::invoke(accessor, *http) : std::invoke_result_t<Accessor, HttpObject&>();
}

}  // namespace

Chunks Http::Connect(const std::string& url, const Body& send, bool check, bool split, Options options) {
    const auto http = MakeRef<HttpObject>(options.retry || IsRetryEnable);
    http->PostMark = options.postMark;
    PutInFront(http, true);
    // Runs on an exception too. Otherwise the entry would count as running for good and couldn't
    // be dropped.
    const Guard idle([&] { PutInFront(http, false); });
    if (Config::DEBUG && UiThread::IsCurrent()) {
        VarnuPlugin::ShowToast("UIスレッドで通信が行われました。\niOS版ではフリーズします。\n" + url, 0);
    }
    return http->Connect(url, send, check, split);
}

Chunks Http::Connect(const std::string& url, const Body& send, bool check, bool split) {
    return Connect(url, send, check, split, Options());
}

Bytes Http::Connect(const std::string& url, const Body& send, bool check) {
    return std::move(Connect(url, send, check, false)[0]);
}

void Http::Interrupt() {
    const std::lock_guard hold(poolLock);
    for (const HttpThread& entry : httpThreads) {
        // Takes the object's own mutex while poolLock is held. Code holding that mutex must
        // therefore never ask for poolLock.
        if (entry.connect_) entry.http_->Interrupt();
    }
}

std::string Http::GetHttpsUrl(std::string url) {
    if (!Config::HTTPS) return url;
    for (const std::string& pair : StringUtil::Split(host::Settings::Get("replaced-hosts"), ",", true)) {
        const Array<std::string> hosts = StringUtil::Split(pair, "=", true);
        if (hosts.Length() == 2) url = StringUtil::Replace(url, hosts[0], hosts[1]);
    }
    return StringUtil::Replace(url, "http://", "https://");
}

int Http::GetErrorCode() { return Read(&HttpObject::GetErrorCode); }
std::string Http::GetErrorText() { return Read(&HttpObject::GetErrorText); }
std::string Http::GetErrorText2() { return Read(&HttpObject::GetErrorText2); }
std::string Http::GetErrorUrl() { return Read(&HttpObject::GetErrorUrl); }
int Http::PopErrorCode() { return Read(&HttpObject::PopErrorCode); }
std::string Http::PopErrorText() { return Read(&HttpObject::PopErrorText); }
std::string Http::PopErrorUrl() { return Read(&HttpObject::PopErrorUrl); }

}  // namespace sorel::varnu::io
