// The game's own scripts on its server: the gate, which gives rankings and counts views, and those that take scores.
// Their replies have no header. A request that fails is an ordinary answer here.
#include "base/java/JLong.h"
#include "base/java/JRandom.h"
#include "base/java/JString.h"
#include "base/java/JThread.h"
#include "base/java/URLEncoder.h"
#include "base/util/StringUtil.h"
#include "codec/Base64.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Encrypter.h"
#include "game/MyConfig.h"
#include "game/online/AnalyticsTracker.h"
#include "online/http/Http.h"
#include "online/http/Utf8.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::game {
namespace {

// A plain substring search: "NG" at any place in the reply makes it a refusal.
bool IsRefusal(const std::string& reply) { return reply.find("NG") != std::string::npos; }

// Spreads one random int over its bytes, lowest first: 0x01020304 becomes 04 03 02 01.
Bytes MakeRequestKey() {
    const int number = JRandom().NextInt();
    Bytes key(sizeof number);
    for (int i = 0; i < key.Length(); i++) key[i] = static_cast<uint8_t>(number >> 8 * i);
    return key;
}

// With DEBUG on, English set, directory "shop" and title "Sword", the page is
// "debug/en/shop/Sword". A failure ends here, so that the server's count in ConnectAccessCounter
// still gets its turn.
void TrackView(const std::string& directory, const std::string& title) {
    const std::string page =
        fmt::format("{}{}/{}/{}", Config::DEBUG ? "debug/" : "", Language::English() ? "en" : "ja", directory, title);
    try {
        AnalyticsTracker::TrackPageView(true, {page});
    } catch (const std::exception& error) {
        Swallow(error, "A page view");
    }
}

// The answer is dropped, and with it the null of a busy ConnectPHP: a view that falls into another
// request isn't counted or tried again.
void CountView(const std::string& parameter) {
    try {
        MyConfig::ConnectPHP(MyConfig::PHP_MODE_COUNTER, parameter);
    } catch (const std::exception& error) {
        Log::Info("The access counter", error);
    }
}

}  // namespace

std::optional<Bytes> MyConfig::ConnectPHP(int mode, const std::string& parameter) {
    // The exchange sets the flag and reads its old value in one step, so of two threads only one
    // gets through. The guard has to come after this return, or a caller turned away would clear
    // the flag of the request still running.
    if (useConnectPHP_.exchange(true)) return std::nullopt;
    const Guard idle([] { useConnectPHP_ = false; });
    const Bytes key = MakeRequestKey();
    Bytes package = ToUtf8(VarnuPlugin::GetPackageName());
    Encrypter::Encode(package, key);
    // Base64 text can hold +, / and =, which mean something else in a query, so the key is
    // URL-encoded as well.
    std::string url =
        fmt::format("{}php/gate.php?key={}&mode={}", URL_HOME, URLEncoder::Encode(Base64::Encode(key)), mode);
    if (mode == PHP_MODE_COUNTER) url += "&param=" + URLEncoder::Encode(parameter);
    return Http::Connect(url + "&" + URL_NEW_HOST, ToUtf8(Base64::Encode(package)), false);
}

std::optional<Array<int64_t>> MyConfig::GetRanking(bool total) {
    try {
        const std::optional<Bytes> reply = ConnectPHP(total ? PHP_MODE_GET_TOTAL_RANK : PHP_MODE_GET_WEEKLY_RANK);
        if (!reply) return std::nullopt;
        const std::string text = JString::New(*reply);
        // A refusal over a good connection means a ranking without scores, an empty array. With
        // any other code it is a failure, null.
        if (IsRefusal(text))
            return Http::GetErrorCode() == Http::HTTP_OK ? std::optional(Array<int64_t>()) : std::nullopt;
        const Array<std::string> lines = StringUtil::Split(text, "\n");
        std::vector<int64_t> scores;
        // The first line of a weekly reply is no score and is passed over: "a\n30\n20" gives 30
        // and 20. A line on which ParseLong throws costs the whole ranking.
        for (int i = total ? 0 : 1; i < lines.Length(); i++) scores.push_back(JLong::ParseLong(lines[i]));
        return Array<int64_t>(scores.begin(), scores.end());
    } catch (const std::exception& error) {
        Log::Info("The ranking", error);
        return std::nullopt;
    }
}

// Goes to Http directly and leaves useConnectPHP_ alone, so a score can be sent while a gate
// request runs.
std::optional<std::string> MyConfig::SendRankScore(bool total, int64_t score) {
    if (score <= 0) return std::nullopt;
    try {
        ByteArrayOutputStream body;
        StreamUtil::WriteLong(body, score);
        const std::string url = URL_RANK + (total ? "total/rank.php?" : "weekly/weekly_rank.php?") + URL_NEW_HOST;
        // Decoded before the search for "NG", since in UTF-16 a zero byte stands between the two
        // letters.
        std::string reply = JString::New(Http::Connect(url, body.ToByteArray(), false), "UTF-16LE");
        return IsRefusal(reply) ? std::nullopt : std::optional(std::move(reply));
    } catch (const std::exception& error) {
        Log::Info("A score", error);
        return std::nullopt;
    }
}

void MyConfig::ConnectAccessCounter(const std::string& directory, const std::string& title, int state) {
    if (state == COUNT_STATE_FULL || state == COUNT_STATE_ANALYTICS) TrackView(directory, title);
    if (state != COUNT_STATE_FULL && state != COUNT_STATE_PHP) return;
    // The directory reaches only the analytics; the gate gets the same parameter for a shop view
    // as for a plain one.
    const std::string parameter = Language::English() ? "en_" + title : title;
    if (IApplication::CheckUiThread()) {
        // The title is captured by copy, because the thread can outlive this call and its
        // arguments.
        JThread([parameter] { CountView(parameter); }).Start();
    } else {
        CountView(parameter);
    }
}

}  // namespace sorel::game
