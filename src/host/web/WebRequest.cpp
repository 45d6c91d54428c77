/*
 * Runs one libcurl transfer on a thread of its own while the owner polls for the end. The
 * constructor either starts that thread or ends the request at once with an error, so a request
 * that can't start is also reported through IsDone and Error. End publishes the outcome by setting
 * done, and until then the accessors give empty values. Dispose stops and joins the thread before
 * it frees the handles, because the thread uses them.
 */
#include "host/web/WebRequest.h"

#include <curl/curl.h>

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>

#include "host/Settings.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

constexpr const char* PROTOCOLS = "http,https";
constexpr long MOST_REDIRECTS = 10;
constexpr long FIRST_ERROR_STATUS = 400;
constexpr size_t LARGEST_REPLY = 64 << 20;
constexpr int POLL_MILLIS = 1000;  // an abort wakes the transfer earlier

// Called by libcurl for each piece of the reply; the unnamed size is always 1, so count is the
// number of bytes. Returning a different number makes the transfer fail, which is how a reply
// beyond 64 << 20 = 67,108,864 bytes is stopped.
size_t Collect(char* bytes, size_t, size_t count, void* target) {
    std::string& reply = *static_cast<std::string*>(target);
    if (reply.size() + count > LARGEST_REPLY) return 0;
    reply.append(bytes, count);
    return count;
}

}  // namespace

// Its thread is none of the system's: it never calls back, and the virtual clock doesn't know it.
struct WebRequest::Transfer {
    CURLM* multi = nullptr;
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    std::thread thread;
    std::atomic<bool> aborted = false;
    int64_t startMicros = Clock::Micros();
    // Set by the first poll on the virtual clock, the only one that waits.
    bool awaited = false;

    // Error and reply belong to the thread until done is set.
    std::atomic<bool> done = false;
    std::mutex mutex;
    std::condition_variable ended;
    std::string error;
    std::string reply;

    bool SetUp(const std::string& url, const std::optional<Bytes>& post);
    std::string Perform();
    void End(std::string failure);
};

bool WebRequest::Transfer::SetUp(const std::string& url, const std::optional<Bytes>& post) {
    // The library is initialised once, by the first request, and others arriving meanwhile wait
    // for it. A failure is remembered, so every later request fails too.
    static const bool ready = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
    if (!ready || !(multi = curl_multi_init()) || !(easy = curl_easy_init())) return false;
    bool accepted = true;
    // After the first refused option the others are skipped and SetUp fails. The function is
    // variadic and converts nothing, so numbers must be passed as long. Strings are copied by
    // libcurl and needn't outlive this call.
    const auto set = [&](CURLoption option, auto value) {
        accepted = accepted && curl_easy_setopt(easy, option, value) == CURLE_OK;
    };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, PROTOCOLS);
    set(CURLOPT_REDIR_PROTOCOLS_STR, "https");  // a login or a save mustn't go on in clear
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // an abort doesn't wait for a name server
    set(CURLOPT_WRITEFUNCTION, &Collect);
    set(CURLOPT_WRITEDATA, &reply);
    // The machine's own certificates stay trusted through their folder.
    if (const std::string file = Settings::Get("trusted-certificate"); !file.empty()) set(CURLOPT_CAINFO, file.c_str());
    // The size is set before the body, because libcurl copies that many bytes; without it the copy
    // would stop at the first zero byte.
    if (post) {
        // A header without a value removes the one that libcurl may add itself, so a larger post
        // doesn't pause for the server's consent.
        headers = curl_slist_append(nullptr, "Expect:");
        set(CURLOPT_HTTPHEADER, headers);
        set(CURLOPT_POSTFIELDSIZE, static_cast<long>(post->size()));
        set(CURLOPT_COPYPOSTFIELDS, post->empty() ? "" : reinterpret_cast<const char*>(post->data()));
    }
    return accepted && curl_multi_add_handle(multi, easy) == CURLM_OK;
}

// Gives the error text. It names no address, where a port's digits could pass for a status.
std::string WebRequest::Transfer::Perform() {
    for (int running = 1;;) {
        CURLMcode code = curl_multi_perform(multi, &running);
        // No running transfer means that it has ended, well or badly; the message read below tells
        // which.
        if (code == CURLM_OK && running == 0) break;
        // Returns on network activity, after a second, or when Dispose wakes it. The abort flag is
        // tested right after.
        if (code == CURLM_OK) code = curl_multi_poll(multi, nullptr, 0, POLL_MILLIS, nullptr);
        if (code != CURLM_OK) return curl_multi_strerror(code);
        if (aborted) return "The request was aborted.";
    }
    int left = 0;
    const CURLMsg* const message = curl_multi_info_read(multi, &left);
    if (message == nullptr) return "The request ended without a result.";
    if (message->data.result != CURLE_OK) return curl_easy_strerror(message->data.result);
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    // To libcurl an error status is still a completed transfer, so it is judged here: 404 gives a
    // text with "404", 399 gives none.
    return status >= FIRST_ERROR_STATUS ? "The server answered with status " + std::to_string(status) + "." : "";
}

void WebRequest::Transfer::End(std::string failure) {
    const std::lock_guard hold(mutex);
    error = std::move(failure);
    // Set last, so that whoever sees it finds error and reply complete. Holding the mutex keeps
    // the notification from falling between a waiter's test and its sleep.
    done = true;
    ended.notify_all();
}

WebRequest::WebRequest(const std::string& url, const std::optional<Bytes>& post)
    : transfer_(std::make_unique<Transfer>()) {
    Transfer& transfer = *transfer_;
    if (Settings::Get("game-server").empty()) {
        transfer.End("Nothing is sent without the setting \"game-server\".");
    } else if (!transfer.SetUp(url, post)) {
        transfer.End("The request can't be made.");
    } else {
        // The reference stays valid because the destructor joins the thread before the Transfer is
        // freed.
        transfer.thread = std::thread([&transfer] { transfer.End(transfer.Perform()); });
    }
}

WebRequest::~WebRequest() { Dispose(); }

bool WebRequest::IsDone() {
    Transfer& transfer = *transfer_;
    if (!Clock::IsVirtual()) return transfer.done;
    // Only the first poll waits, in real time; otherwise an unanswered request would hold up every
    // poll for the whole patience.
    if (!std::exchange(transfer.awaited, true)) {
        std::unique_lock hold(transfer.mutex);
        transfer.ended.wait_for(hold, std::chrono::milliseconds(virtualPatienceMillis),
                                [&] { return transfer.done.load(); });
    }
    // An answer that came sooner is held back: a latency of 200 ms asks for 200,000 microseconds
    // on the virtual clock since the start.
    return transfer.done && Clock::Micros() - transfer.startMicros >= virtualLatencyMillis * 1000;
}

std::string WebRequest::Error() const { return transfer_->done ? transfer_->error : ""; }

Bytes WebRequest::Reply() const {
    return transfer_->done ? Bytes(transfer_->reply.begin(), transfer_->reply.end()) : Bytes();
}

void WebRequest::Dispose() {
    Transfer& transfer = *transfer_;
    if (transfer.thread.joinable()) {
        // Set before the wake-up, or the thread could wake, see no abort and poll again.
        transfer.aborted = true;
        curl_multi_wakeup(transfer.multi);
        transfer.thread.join();
    }
    // The easy handle leaves the multi handle before either is freed, and the header list goes
    // last because the easy handle refers to it. Each pointer is exchanged for null, so a repeated
    // call frees nothing twice.
    if (transfer.easy) curl_multi_remove_handle(transfer.multi, transfer.easy);
    curl_easy_cleanup(std::exchange(transfer.easy, nullptr));
    if (transfer.multi) curl_multi_cleanup(std::exchange(transfer.multi, nullptr));
    curl_slist_free_all(std::exchange(transfer.headers, nullptr));
}

}  // namespace sorel::host
