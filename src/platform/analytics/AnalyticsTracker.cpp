/*
 * Keeps a stored queue of addresses and fetches them one after another on a worker. Setup reads
 * the queue and calls DispatchPageView, which starts Send; this repeats SendFirst until the queue
 * is empty or a fetch fails. Each attempt is followed by Save, so that little is sent twice if the
 * run breaks off. One mutex guards the hits and both flags, and it is released before a fetch and
 * before the way to the UI thread.
 */
#include "platform/analytics/AnalyticsTracker.h"

#include <fmt/format.h>

#include <deque>
#include <mutex>

#include "base/java/JInteger.h"
#include "base/java/JLocale.h"
#include "base/java/JLong.h"
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/Uuid.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "host/Settings.h"
#include "host/threads/UiThread.h"
#include "online/http/HttpObject.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::analytics {
namespace {

using Hit = AnalyticsTracker::AnalyticsData;

constexpr char FORMAT = '1';

// Never destroyed: the sender may still run when the program ends.
struct Queue {
    std::mutex lock;       // never held while waiting
    std::deque<Hit> hits;  // the oldest first; only the sender removes one
    bool isSetup = false;
    bool sending = false;
}& queue = *new Queue;

// What was read before a bad line stays queued.
void Read(const std::string& stored) {
    // The order of the fields in a line, as Write puts them; the leading format character is
    // skipped, so the stored text must not be empty.
    enum { URL, RETRY, DATE };
    for (const std::string& line : StringUtil::Split(stored.substr(1), "\n")) {
        const Array<std::string> fields = StringUtil::Split(line, "\t");
        Hit hit;
        hit.Url = fields[URL];
        hit.Retry = JInteger::ParseInt(fields[RETRY]);
        hit.Date = JLong::ParseLong(fields[DATE]);
        const std::lock_guard hold(queue.lock);
        queue.hits.push_back(std::move(hit));
    }
}

std::string Write() {
    const std::lock_guard hold(queue.lock);
    // Even an empty queue gives "1", so a later Setup finds a text and doesn't take the run for
    // the first.
    std::string text(1, FORMAT);
    for (const Hit& hit : queue.hits) {
        // A size above 1 means that a hit already follows the format character, so a line break is
        // due. Nothing is escaped: an address must not contain a tab or a line break.
        text += fmt::format("{}{}\t{}\t{}", text.size() > 1 ? "\n" : "", hit.Url, hit.Retry, hit.Date);
    }
    return text;
}

void TrackFirstStart() {
    const std::string property = host::Settings::Get("analytics-property");
    if (const std::string referrer = VarnuPlugin::GetInstallReferrer({}).value_or(""); !referrer.empty()) {
        AnalyticsTracker::TrackPageView(false, property, {"referrer", referrer});
    } else if (VarnuPlugin::IsDevice() && !Config::DEBUG) {
        AnalyticsTracker::TrackPageView(false, property, {"noreferrer", JLocale::GetDefault().ToString()});
    }
}

bool Fetch(const std::string& url) {
    try {
        HttpObject(false).Connect(url, std::nullopt, false);
        return true;
    } catch (const std::exception& e) {
        Log::Info(e);  // being offline is ordinary
        return false;
    }
}

// False ends the sender: the queue is empty, or its first hit has to wait for the next dispatch.
bool SendFirst() {
    std::unique_lock hold(queue.lock);
    if (queue.hits.empty()) return false;
    // Copied, because the lock is let go during the fetch, which may take long.
    const std::string url = queue.hits.front().Url;
    hold.unlock();
    const bool sent = Fetch(url);
    hold.lock();
    // The front is still the hit just fetched: new ones go to the back, and only this one sender
    // removes any. A failed hit stays in front and holds up those behind it.
    if (sent) {
        queue.hits.pop_front();
    } else {
        queue.hits.front().Retry++;
    }
    // Save takes the same mutex, which can't be locked twice by one thread, so it has to be free
    // here.
    hold.unlock();
    AnalyticsTracker::Save();
    return sent;
}

void Send() {
    // Resets the flag even if a send throws; left set, it would keep DispatchPageView from
    // starting a sender again.
    const Guard end([] {
        const std::lock_guard hold(queue.lock);
        queue.sending = false;
    });
    while (SendFirst()) {
    }
}

}  // namespace

AnalyticsTracker::AnalyticsData::AnalyticsData(std::string url) : Url(std::move(url)), Date(ClockTime::GetTime()) {}

void AnalyticsTracker::Setup() {
    // The exchange lets only the first caller through. The lock lasts just for this statement, so
    // Read and Save can take it afterwards.
    if (const std::lock_guard hold(queue.lock); std::exchange(queue.isSetup, true)) return;
    try {
        if (const std::string stored = PlayerPrefs::GetString(ANALYTICS_KEY); !stored.empty()) {
            Read(stored);
        } else {
            TrackFirstStart();
            Save();
        }
        DispatchPageView();
    } catch (const std::exception& e) {
        Swallow(e, "The stored analytics queue");
    }
}

void AnalyticsTracker::DispatchPageView() {
    if (Config::HOST_EDITOR) return;
    // Check and mark happen under one lock, so two callers can't both start a sender. With an
    // empty queue the exchange isn't reached and the flag stays as it is.
    if (const std::lock_guard hold(queue.lock); queue.hits.empty() || std::exchange(queue.sending, true)) return;
    JThread(Send).Start();
}

void AnalyticsTracker::Save() {
    // Before Setup the queue in memory is still empty, and saving it would wipe the stored one.
    if (const std::lock_guard hold(queue.lock); !queue.isSetup) return;
    const auto store = [] {
        // Write is called inside the task, so it stores the queue as it is then, not as it was
        // when Save was called.
        PlayerPrefs::SetString(ANALYTICS_KEY, Write());
        PlayerPrefs::Save();
    };
    try {
        UiThread::Run(store, true);
    } catch (const std::exception& e) {
        Swallow(e, "Saving the analytics queue");
    }
}

std::string AnalyticsTracker::Encode(const std::string& url) {
    constexpr std::string_view UNRESERVED = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~";
    std::string text;
    for (const char c : url) {
        // Works byte by byte: a space becomes "%20", "/" becomes "%2F", and "あ" becomes
        // "%E3%81%82". The cast keeps bytes above 0x7F from being formatted as negative numbers.
        text += UNRESERVED.find(c) != UNRESERVED.npos ? std::string(1, c) : fmt::format("%{:02X}", uint8_t(c));
    }
    return text;
}

std::string AnalyticsTracker::MakeClientId() { return Uuid::Random(); }

std::string AnalyticsTracker::GetApplicationName() {
    const std::string package = VarnuPlugin::GetPackageName();
    // "com.example.game" gives "game"; without a dot, npos + 1 is 0 and the whole name is
    // returned.
    return package.substr(package.rfind('.') + 1);
}

}  // namespace sorel::varnu::analytics
