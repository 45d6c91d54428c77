// Batching: the requests of one period are noted, and before the next one all asked for in a single exchange.
#include <fmt/format.h>

#include <algorithm>
#include <regex>

#include "base/java/JInteger.h"
#include "base/java/JString.h"
#include "base/java/JSystem.h"
#include "base/java/URLDecoder.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/Base64.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Encrypter.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "host/Settings.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::system {
namespace {

using Command = VarnuBase::ConnectCommand;
using Batch = std::vector<Command>;

constexpr const char* PREFERENCE = "BATCH_CONNECTION";
// A bit of the number that may stand before a pattern, parted from it by a tab.
constexpr int KEY_STICKY = 1;
// Expressions for the decoded URL, not for the one that is sent. The entry with "1" and a tab is
// sticky: its request is carried into the next batch even if a period passes without it.
constexpr const char* BUILT_IN_PATTERNS[] = {R"(login\.php\?userid=[0-9]+)", R"(counter\.php\?values=boot\+1&)",
                                             R"(appli\.php\?mode=update)",   R"(regist_friend\.php)",
                                             R"(friend_get\.php)",           R"(arena_log\.php\?mode=list)",
                                             R"(gamedata\.php\?mode=get)",   "1\tlineup\\.php\\?mode=list",
                                             R"(friend_random\.php)"};

struct Pattern {
    // Throws on a number or an expression that can't be read. StartConnectBatching builds the
    // patterns before it touches the shared state, so a bad entry changes nothing there.
    explicit Pattern(const std::string& entry) {
        const Array<std::string> pieces = StringUtil::Split(entry, "\t");
        const bool keyed = pieces.Length() > 1;
        if (keyed) key = JInteger::ParseInt(pieces[0]);
        // The word boundaries keep "mode=update" from matching "mode=updated", while
        // "mode=update&date=5" still matches. After a pattern that ends in "&", a word character
        // has to follow.
        expression = "\\b" + pieces[keyed ? 1 : 0] + "\\b";
    }
    bool Matches(const Command& command) const { return std::regex_search(command.decodeUrl_, expression); }

    int key = 0;
    std::regex expression;
};

// StartConnectBatching loads the noted requests of the last period and fetches their replies,
// RegistConnectBatching hands these out and notes new requests, and EndConnectBatching stores the
// notes for the next start. While the flag is false, requests are neither answered from here nor
// noted.
struct Batching {
    std::mutex mutex;  // never held across an exchange or a call of the UI thread
    bool isStartConnectBatching_ = false;
    std::vector<Pattern> connectBatchingCgiList_;
    Batch connectBatching_;           // of the last period, with the replies
    Batch connectBatchingNew_;        // of this one
    std::string connectBatchingCgi_;  // what was noted and what wasn't, for the log
};
Batching& batching = *new Batching;  // workers may outlive the program's end

// The query holds ids, which don't belong into a log.
std::string ForLog(const Command& command) { return command.decodeUrl_.substr(0, command.decodeUrl_.find('?')); }

// Writes the number of requests and then their fields. The server gets the form without decoded
// URLs and the preference the one with them; LoadBatch has to read the latter in just this order.
Bytes PackBatch(const Batch& batch, bool withDecodedUrls) {
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, static_cast<int>(batch.size()));
    for (const Command& command : batch) {
        StreamUtil::WriteString(os, command.url_);
        if (withDecodedUrls) StreamUtil::WriteString(os, command.decodeUrl_);
        StreamUtil::Write(os, command.send_, true);
    }
    return os.ToByteArray();
}

// Damaged data gives an empty batch and not the part read so far, so the period merely begins
// without prepared replies.
Batch LoadBatch() {
    if (!PlayerPrefs::HasKey(PREFERENCE)) return {};
    try {
        std::optional<Bytes> stored = Base64::Decode(PlayerPrefs::GetString(PREFERENCE));
        if (!stored) throw FormatException("It is no Base64.");
        ByteArrayInputStream stream(std::move(*stored));
        Batch batch;
        for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
            Command& command = batch.emplace_back();
            command.url_ = StreamUtil::ReadString(stream).value_or("");
            command.decodeUrl_ = StreamUtil::ReadString(stream).value_or("");
            command.send_ = StreamUtil::Read(stream, true);
        }
        return batch;
    } catch (const std::exception& error) {
        Swallow(error, "The stored batch");
        return {};
    }
}

// Works on a batch that no other thread can see yet, which is why it needs no lock during the
// exchange.
void SendInAdvance(VarnuBase& client, Batch& batch) {
    const int64_t start = JSystem::CurrentTimeMillis();
    const Chunks replies = client.CgiBatch(PackBatch(batch, false)).value_or(Chunks());
    std::string log = fmt::format("通信バッチの実行結果({}ms)", JSystem::CurrentTimeMillis() - start);
    // Replies belong to requests by position. If there are fewer of them, or none at all, the
    // remaining requests keep no result and are later sent one by one.
    for (size_t i = 0; i < batch.size() && i < replies.size(); i++) {
        batch[i].result_ = replies[i];
        log += fmt::format("\n#{} {}\n\t[{:3} bytes]", i + 1, ForLog(batch[i]), replies[i].size());
    }
    Log::Info(log);
}

// Each reply answers one request.
std::optional<Bytes> TakeResult(const std::string& url, const Body& send) {
    for (Command& command : batching.connectBatching_) {
        // Taking the reply out empties it, so the same request made a second time goes to the
        // server and gets fresh data. The caller holds the mutex.
        if (command.result_ && command.Equals(url, send)) return std::exchange(command.result_, std::nullopt);
    }
    return std::nullopt;
}

// Also needs the caller to hold the mutex. Requests that match no pattern aren't kept, but they do
// appear in the log.
void Note(const std::string& url, const Body& send) {
    Batch& noted = batching.connectBatchingNew_;
    // A request repeated within the period takes one place in the next batch.
    if (std::ranges::any_of(noted, [&](const Command& command) { return command.Equals(url, send); })) return;
    const Command command{url, VarnuBase::DecodeUrl(url), send, std::nullopt};
    const bool wanted = std::ranges::any_of(batching.connectBatchingCgiList_,
                                            [&](const Pattern& pattern) { return pattern.Matches(command); });
    if (wanted) noted.push_back(command);
    batching.connectBatchingCgi_ += fmt::format("\n{}\t{}", wanted ? "○" : "×", ForLog(command));
}

// If this period had no request for a sticky pattern, those of the last period are noted again.
// Otherwise a single period without the request would drop it from the batches.
void CarryOverSticky() {
    Batch& noted = batching.connectBatchingNew_;
    for (const Pattern& pattern : batching.connectBatchingCgiList_) {
        const auto matches = [&](const Command& command) { return pattern.Matches(command); };
        if ((pattern.key & KEY_STICKY) == 0 || std::ranges::any_of(noted, matches)) continue;
        std::ranges::copy_if(batching.connectBatching_, std::back_inserter(noted), matches);
    }
}

// Puts the readable query in place of the scrambled parameter; a URL without one, or with a value
// that isn't Base64, comes back unchanged.
std::string Unscrambled(std::string url) {
    constexpr std::string_view NAME = "_1=";
    // Without a question mark the search starts at npos and finds nothing, so such a URL leaves by
    // the next line.
    const size_t start = url.find(NAME, url.find('?'));
    if (start == std::string::npos) return url;
    // The parameter reaches to the next "&" or, as the last one, to the end. In
    // "a.php?_1=XXXX&hl=ja" it starts at 6 and is 7 long.
    const size_t length = std::min(url.find('&', start), url.size()) - start;
    std::optional<Bytes> query = Base64::Decode(URLDecoder::Decode(url.substr(start, length).substr(NAME.size())));
    if (!query) return url;
    const Bytes key = host::Settings::GetKey("query-key");
    Encrypter::Decode(*query, key);
    // The name goes too, since the decoded text is itself a list of parameters: the example
    // becomes "a.php?mode=get&hl=ja" if XXXX stood for "mode=get".
    return url.replace(start, length, JString::New(*query));
}

}  // namespace

// Begins a period: it asks for the last one's requests in a single exchange and then lets
// RegistConnectBatching answer from the replies.
void VarnuBase::StartConnectBatching(const Array<std::string>& extCgiList) {
    if (OfflineMode) return;
    std::vector<Pattern> patterns;
    for (const char* entry : BUILT_IN_PATTERNS) patterns.emplace_back(entry);
    for (const std::string& entry : extCgiList) patterns.emplace_back(entry);
    {
        const std::lock_guard hold(batching.mutex);
        // Batching is off during the exchange, so that requests of other threads meanwhile go
        // their usual way. If the exchange throws, it stays off.
        batching.isStartConnectBatching_ = false;
    }
    Batch loaded = UiThread::Run([] { return LoadBatch(); }, true);
    if (!loaded.empty()) SendInAdvance(*this, loaded);

    // Patterns, replies and the flag change under one lock, so no request meets the new patterns
    // with the old replies.
    const std::lock_guard hold(batching.mutex);
    batching.connectBatchingCgiList_ = std::move(patterns);
    batching.connectBatching_ = std::move(loaded);
    batching.connectBatchingNew_.clear();
    batching.isStartConnectBatching_ = true;
}

void VarnuBase::EndConnectBatching() {
    std::string stored, log;
    {
        const std::lock_guard hold(batching.mutex);
        // A second call, or one without a start, ends here and can't overwrite the stored batch.
        if (!std::exchange(batching.isStartConnectBatching_, false)) return;
        // Has to come before the packing, or the sticky requests would be missing from what is
        // stored.
        CarryOverSticky();
        // The decoded URLs are stored as well, because the next period needs them for its log and
        // for matching sticky patterns. Replies aren't stored.
        stored = Base64::Encode(PackBatch(batching.connectBatchingNew_, true));
        log = batching.connectBatchingCgi_;
    }
    // The mutex is free again by now. The function refers to local variables, so it must have
    // finished before this method returns.
    UiThread::Run(
        [&] {
            PlayerPrefs::SetString(PREFERENCE, stored);
            PlayerPrefs::Save();
        },
        true);
    if (!log.empty()) Log::Info("バッチ記録\t接続先" + log);
}

std::optional<Chunks> VarnuBase::CgiBatch(const Bytes& post) {
    if (OfflineMode) return std::nullopt;
    return HttpConnect(MakeUrl("batch.php", post), post, true, true);
}

// An error reply isn't used: the request is then sent, and fails in the usual way.
std::optional<Chunks> VarnuBase::RegistConnectBatching(const std::string& url, const Body& send, bool check,
                                                       bool split) {
    if (OfflineMode || url.find(".php") == std::string::npos) return std::nullopt;
    std::optional<Bytes> result;
    {
        const std::lock_guard hold(batching.mutex);
        if (!batching.isStartConnectBatching_) return std::nullopt;
        result = TakeResult(url, send);
        // Noted even if the reply was at hand; otherwise a request answered from one batch would
        // be missing from the next.
        Note(url, send);
    }
    if (!result) return std::nullopt;
    std::span<const uint8_t> payload = *result;
    if (check) {
        constexpr size_t HEADER_SIZE = 3;
        if (payload.size() < 2 || payload[0] != 'O' || payload[1] != 'K') return std::nullopt;
        // Skips "OK" and the one byte after it: "OK\nabc" leaves "abc". A reply of just "OK" is
        // two bytes long, and the minimum then leaves an empty payload.
        payload = payload.subspan(std::min(payload.size(), HEADER_SIZE));
    }
    return HttpObject::CutChunks(payload, split);
}

// Asks for the payload undivided, so the first chunk is the whole reply.
std::optional<Bytes> VarnuBase::RegistConnectBatching(const std::string& url, const Body& send, bool check) {
    const std::optional<Chunks> reply = RegistConnectBatching(url, send, check, false);
    return reply ? Body((*reply)[0]) : std::nullopt;
}

// Brings a URL into the form that patterns are compared with: readable, without three of the
// parameters and without repeated pairs, the rest in their order.
// "x.php?hl=ja&mode=get&mode=get&_2=5" becomes "x.php?mode=get".
std::string VarnuBase::DecodeUrl(const std::string& url) {
    const std::string plain = URLDecoder::Decode(Unscrambled(url));
    const size_t question = plain.find('?');
    if (question == std::string::npos) return plain;
    std::vector<std::string> kept;
    for (const std::string& pair : StringUtil::Split(plain.substr(question + 1), "&")) {
        if (pair.starts_with("_2=") || pair.starts_with("hl=") || pair.starts_with("log=")) continue;
        if (std::ranges::find(kept, pair) == kept.end()) kept.push_back(pair);
    }
    return fmt::format("{}?{}", plain.substr(0, question), fmt::join(kept, "&"));
}

}  // namespace sorel::varnu::system
