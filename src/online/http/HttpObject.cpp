/*
 * Makes one request at a time and keeps what went wrong with it. Connect repeats _connect as long
 * as the player agrees; _connect completes the address and body, lets Exchange fetch the reply,
 * checks its status and cuts it into chunks. A web request lives on the UI thread while the
 * calling thread waits and polls. Failures travel as exceptions, and their code, text, reply and
 * address stay in failure_ under the mutex, where the accessors and Interrupt reach them from
 * other threads.
 */
#include "online/http/HttpObject.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <utility>

#include "base/java/JCalendar.h"
#include "base/java/JInteger.h"
#include "base/java/JThread.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/runtime/VarnuException.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"
#include "core/Text.h"
#include "host/Settings.h"
#include "host/threads/Clock.h"
#include "host/threads/UiThread.h"
#include "host/web/WebRequest.h"
#include "online/http/Http.h"
#include "online/http/RetryQuestion.h"
#include "online/http/Utf8.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::io {
namespace {

// Limits one attempt as a whole, from before the request is created; a retry gets the full time
// again.
constexpr int64_t TIMEOUT_MILLIS = 60'000;
constexpr int64_t POLL_MILLIS = 10;
constexpr int STATUS_SIZE = 2;
constexpr int HEADER_SIZE = 3;  // the status and a line end
constexpr int LONGEST_PAGE_TEXT = 200;

bool Contains(const std::string& text, const char* part) { return text.find(part) != std::string::npos; }

// Appends the mark as an int to a copy, leaving the caller's body unchanged for a retry.
Bytes WithEndMark(const Bytes& body) {
    ByteArrayOutputStream os;
    os.Write(body);
    StreamUtil::WriteInt(os, host::Settings::GetInt("post-end-mark"));
    return os.ToByteArray();
}

// Tells on a device where a request stays.
void Trace(int point) { VarnuPlugin::LogAndroidOnly("[HttpObject._connect] " + std::to_string(point)); }

// Nullopt tells that the line is no number, from which RaiseErrorReply concludes that the server
// didn't answer in its own format.
std::optional<int> ParseCode(const std::string& line) {
    try {
        return JInteger::ParseInt(line);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

std::string Exchanged(std::string text, char from, char to) {
    std::ranges::replace(text, from, to);
    return text;
}

// Scripts, styles and comments are taken with their content, up to their closing tag. If the end
// is missing, the rest of the page counts as the tag, so the caller's loop always moves on.
size_t LengthOfTag(std::string_view page) {
    const std::string_view end = page.starts_with("<script")  ? "</script>"
                                 : page.starts_with("<style") ? "</style>"
                                 : page.starts_with("<!--")   ? "-->"
                                                              : ">";
    const size_t at = page.find(end);
    return at == std::string_view::npos ? page.size() : at + end.size();
}

// What a person would read of a web page, short enough for a dialog.
std::string TextOfPage(std::string_view page) {
    std::string text;
    while (!page.empty()) {
        const bool isTag = page.front() == '<';
        const size_t length = isTag ? LengthOfTag(page) : std::min(page.find('<'), page.size());
        // A tag leaves a space, so the words on its two sides don't run together: "Bad<br>Gateway"
        // becomes "Bad Gateway".
        text += isTag ? " " : page.substr(0, length);
        page.remove_prefix(length);
    }
    std::string line;
    std::istringstream words(Exchanged(text, '>', ')'));
    // Reading word by word folds line ends and runs of spaces into single spaces.
    for (std::string word; words >> word;) line += (line.empty() ? "" : " ") + word;
    return text::Substring(line, 0, std::min(text::Length(line), LONGEST_PAGE_TEXT));
}

std::string NetworkText() {
    return Language::Japanese() ? Language::TranslateText("通信を許可し電波状況<br>を確認して下さい")
                                : "Make sure to allow connection to network and<br>check your signal quality.";
}

}  // namespace

// Asks the player only after failures for which Exchange has set askRetry_. An error reply from
// the server or an interruption is rethrown without a question, as is the last failure once the
// player declines.
Chunks HttpObject::Connect(const std::string& url, const Body& send, bool check, bool split) {
    for (bool again = false;; again = true) {
        std::exception_ptr failure;
        try {
            return _connect(url, send, check, split);
        } catch (const std::exception&) {
            failure = std::current_exception();
        }
        if (!askRetry_ || !AskToReconnect(Trouble::REQUEST_FAILED, again)) std::rethrow_exception(failure);
    }
}

Chunks HttpObject::_connect(std::string url, const Body& send, bool check, bool split) {
    Trace(1);
    // Left over from an earlier attempt, it would make Connect ask about a failure that isn't the
    // network's.
    askRetry_ = false;
    // This script isn't asked at all: the fixed text comes back whole, with its status, past the
    // header check and the split.
    if (Contains(url, "get_score.php")) return {ToUtf8("OK\n0,0")};
    interrupted_ = false;
    {
        const std::lock_guard hold(mutex_);
        // The accessors shouldn't report the previous attempt's failure for this one.
        failure_ = {};
    }
    // The address is a copy, so each attempt gets a time stamp of its own and they don't pile up.
    url += (Contains(url, "?") ? "&" : "?") + GetTimeStampParam();
    // The query holds ids and codes, which don't belong into a log.
    if (Config::TRACE_URL && Config::PRINT) Log::Info("[URL] " + url.substr(0, url.find('?')));
    // No body stays no body; the mark is added only where something is sent.
    const Body body = send && PostMark && Config::POST_MARK ? WithEndMark(*send) : send;
    try {
        if (!Config::INTERNET) throw Exception("インターネット通信は無効です！。Config.INTERNETを確認してください。");
        if (Contains(url, "NULLGWDOCOMO")) throw IOException("A request with a placeholder for its user isn't sent.");
        url = Http::GetHttpsUrl(url);
        const Bytes reply = Exchange(url, body);
        Trace(5);
        // The span points into the reply, which has to live until CutChunks has copied the bytes
        // out.
        Chunks chunks = CutChunks(check ? CheckHeader(reply) : std::span<const uint8_t>(reply), split);
        Trace(6);
        return chunks;
    } catch (const std::exception&) {
        const std::lock_guard hold(mutex_);
        failure_.url = url;
        // A code from the server's error reply is kept. Failures that set none, such as a timeout,
        // become HTTP_NG, so a failed request doesn't look like HTTP_OK.
        if (failure_.code == Http::HTTP_OK) failure_.code = Http::HTTP_NG;
        throw;
    }
}

// Creates, polls and destroys the web request on the UI thread, while the calling thread sleeps
// between polls. It ends with a reply, an error, the timeout or an interruption.
Bytes HttpObject::Exchange(const std::string& url, const Body& body) {
    Trace(2);
    const int64_t start = host::Clock::SteadyMillis();
    Own<host::WebRequest> request;
    // Covers the ways out by exception: a request that still exists is destroyed on the UI thread
    // and not on this one.
    const Guard end([&] {
        connecting_ = false;
        if (request) UiThread::Run([&] { request = nullptr; }, true);
    });
    UiThread::Run([&] { request = MakeOwn<host::WebRequest>(url, body); }, true);
    connecting_ = true;
    Trace(3);

    std::string error = "timeout";
    Bytes reply;
    const auto isOver = [&] {
        // Being done is tested before the time limit, so a reply that is there at the last poll
        // still counts. Otherwise the text stays "timeout".
        if (request->IsDone()) {
            error = request->Error();
            reply = request->Reply();
        } else if (!interrupted_ && host::Clock::SteadyMillis() - start < TIMEOUT_MILLIS) {
            return false;
        }
        // Error and reply are taken out before this, as the request is gone afterwards.
        request = nullptr;
        return true;
    };
    while (!UiThread::Run(isOver, true)) JThread::Sleep(POLL_MILLIS);
    Trace(4);

    // An interruption wins even over a reply that has arrived, and leaves askRetry_ false so that
    // the player isn't asked.
    if (interrupted_) throw host::InterruptedException("interrupted");
    if (error.empty()) return reply;
    // The one place that permits the question: the transport failed or took too long.
    askRetry_ = IsRetryEnable;
    throw IOException(error);
}

// Two bytes are the least a reply can have. "OK" alone gives an empty payload, "OK\nabc" gives
// "abc"; the third byte is skipped without being looked at. The result points into the reply and
// must not outlive it.
std::span<const uint8_t> HttpObject::CheckHeader(const Bytes& reply) {
    if (reply.Length() < STATUS_SIZE) throw IOException(fmt::format("response {} bytes", reply.Length()));
    const int headerSize = std::min(reply.Length(), HEADER_SIZE);
    if (reply[0] != 'O' || reply[1] != 'K') RaiseErrorReply(reply, headerSize);
    return std::span<const uint8_t>(reply).subspan(headerSize);
}

// Reads a code from the line after the status and a text from the next, where "|" stands for a
// line break: "NG\n-99\nNo access|Try later" gives code -99 and a text of two lines. The address
// isn't set here; _connect adds it when it catches the exception.
void HttpObject::RaiseErrorReply(const Bytes& reply, int headerSize) {
    const std::string raw(reply.begin(), reply.end());
    const std::string rest = text::MakeValid(raw.substr(headerSize));
    Failure failure{.reply = text::MakeValid(raw)};
    if (const Array<std::string> lines = StringUtil::Split(rest, "\n"); !lines.empty()) {
        const std::optional<int> code = ParseCode(lines[0]);
        failure.code = code.value_or(Http::HTTP_NG);
        if (!code) {
            // Probably a web page, of which the header has cut off the first tag's beginning.
            failure.text = TextOfPage(raw.find('<') < HEADER_SIZE ? failure.reply : rest);
        } else if (lines.Length() > 1) {
            failure.text = Exchanged(lines[1], '|', '\n');
        }
        // GetErrorText gives the network's text only for an absent one; an empty one would be
        // shown as it is.
        if (failure.text == "") failure.text.reset();  // then it is the network's text
    }
    const std::string shown = failure.text.value_or("");
    if (Config::PRINT) Log::Info(fmt::format("Http\t\t[error]{}:{}", failure.code, shown));
    {
        const std::lock_guard hold(mutex_);
        failure_ = std::move(failure);
    }
    throw VarnuException("http error", shown);
}

// Unsplit, even an empty payload gives one chunk, on which callers that take index 0 rely. Split,
// it is a row of lengths, each followed by that many bytes: lengths 3 and 0 give two chunks, the
// second empty, and an empty payload gives none.
Chunks HttpObject::CutChunks(std::span<const uint8_t> payload, bool split) {
    if (!split) return {Bytes(payload)};
    std::vector<Bytes> chunks;
    for (ByteArrayInputStream stream(payload); stream.Available() > 0;) {
        const int length = StreamUtil::ReadInt(stream);
        // A negative length can't be read as a chunk, so the reply is refused as a whole.
        if (length < 0) throw EndOfStreamException(fmt::format("A reply has a chunk of {} bytes.", length));
        chunks.push_back(*StreamUtil::Read(stream, length));
    }
    return Chunks(chunks.begin(), chunks.end());
}

std::string HttpObject::GetTimeStampParam() {
    JCalendar now;
    // Takes the time from ClockTime, which VarnuBase::ConnectTime sets from the server.
    now.SetTimeInMillis(ClockTime::GetTime());
    return now.GetString("_ts=[YYYY][MM][DD][HH][mm][ss]");
}

// Only leaves a flag. Exchange sees it at its next poll, so the request ends a little later and on
// its own thread.
void HttpObject::Interrupt() {
    interrupted_ = true;
    const std::lock_guard hold(mutex_);
    failure_.url.clear();
    failure_.code = Http::HTTP_NG;
}

int HttpObject::GetErrorCode() const {
    const std::lock_guard hold(mutex_);
    return failure_.code;
}

// A failure without a text is put down to the network; so is the case where nothing has failed, so
// look at the code first.
std::string HttpObject::GetErrorText() const {
    {
        const std::lock_guard hold(mutex_);
        if (failure_.text) return *failure_.text;
    }
    return NetworkText();
}

std::string HttpObject::GetErrorText2() const {
    const std::lock_guard hold(mutex_);
    return failure_.reply;
}

std::string HttpObject::GetErrorUrl() const {
    const std::lock_guard hold(mutex_);
    return failure_.url;
}

// Takes the code and leaves HTTP_OK, so a failure is told once. Text, reply and address stay until
// they are taken or the next request clears them.
int HttpObject::PopErrorCode() {
    const std::lock_guard hold(mutex_);
    return std::exchange(failure_.code, Http::HTTP_OK);
}

std::string HttpObject::PopErrorText() {
    {
        const std::lock_guard hold(mutex_);
        // After this the text is absent, and a second call gives the network's text.
        if (failure_.text) return *std::exchange(failure_.text, std::nullopt);
    }
    return NetworkText();
}

std::string HttpObject::PopErrorUrl() {
    const std::lock_guard hold(mutex_);
    return std::exchange(failure_.url, "");
}

}  // namespace sorel::varnu::io
