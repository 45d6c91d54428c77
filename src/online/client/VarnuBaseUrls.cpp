// The address of a request. The scramble of its query is what the server expects; it protects nothing.
#include <fmt/format.h>

#include <algorithm>

#include "base/java/JString.h"
#include "base/java/URLEncoder.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "codec/Base64.h"
#include "codec/Encrypter.h"
#include "codec/MD5.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"
#include "platform/bridge/VarnuPlugin.h"
#include "text/language/Language.h"

namespace sorel::varnu::system {
namespace {

constexpr size_t NOWHERE = std::string::npos;
// Sent for a script that has no entry in cgiLogLevel_; the digits are laid out as in SetLogLevel.
constexpr int DEFAULT_LOG_LEVEL = 222;
constexpr char TYPED_MARK = '\b';  // ends what the player has typed

// Works on its own copy. Decode applies the same step to undo what Encode did, so
// Encrypter::Encode must remain its own inverse.
Bytes Scrambled(Bytes bytes, const char* keyName) {
    const Bytes key = host::Settings::GetKey(keyName);
    Encrypter::Encode(bytes, key);
    return bytes;
}

// Takes the directory off a whole address; empty for anything else.
std::string TakeDirectory(std::string& cgi) {
    if (!cgi.starts_with("http://") && !cgi.starts_with("https://")) return "";
    // The last slash of the whole text counts, so slashes inside query values must come encoded.
    const std::string directory = cgi.substr(0, cgi.rfind('/') + 1);
    cgi.erase(0, directory.size());
    return directory;
}

// Takes the query off a script; each of its pairs begins with "&".
std::string TakeQuery(std::string& cgi) {
    size_t start = cgi.find('?');
    // MakeQuery's pairs may follow the script without a "?": "gift.php&pw=1" is cut into
    // "gift.php" and "&pw=1".
    if (start == NOWHERE) start = cgi.find('&');
    if (start == NOWHERE) return "";
    const std::string query = cgi.substr(start + 1);
    cgi.erase(start);
    return query.empty() ? "" : "&" + query;
}

// Gives the key under which SetLogLevel files a script: "com/cgi/lineup.php" becomes "lineup".
// Text without either extension is returned whole.
std::string BaseName(const std::string& cgi) {
    size_t end = cgi.find(".php");
    if (end == NOWHERE) end = cgi.find(".cgi");
    if (end == NOWHERE) return cgi;
    const std::string path = cgi.substr(0, end);
    return path.substr(path.rfind('/') + 1);
}

// Whether "/gm", digits and "/cgi/" stand in it.
bool HasProductPath(const std::string& cgi) {
    constexpr std::string_view LEAD = "/gm", TAIL = "/cgi/";
    for (size_t at = cgi.find(LEAD); at != NOWHERE; at = cgi.find(LEAD, at + 1)) {
        const size_t digits = at + LEAD.size();
        const size_t end = cgi.find_first_not_of("0123456789", digits);
        // At least one digit is needed: "/gm12/cgi/" matches, "/gm/cgi/" doesn't. After a miss the
        // search goes on one character later.
        if (end != NOWHERE && end > digits && cgi.compare(end, TAIL.size(), TAIL) == 0) return true;
    }
    return false;
}

// Android and iPhone share one prefix: with a PID of 7 both get "android/gm7/cgi/", other types
// "/gm7/cgi/".
std::string ProductPath() {
    const bool phone =
        Config::APPLI_TYPE == Config::APPLITYPE_ANDROID || Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
    return fmt::format("{}/gm{}/cgi/", phone ? "android" : "", Config::PID);
}

// Takes the plain query off an address and gives the pairs that stand for it.
std::string TakeScrambledQuery(std::string& url) {
    const size_t start = url.find('?');
    if (start == NOWHERE) return "";
    // Scramble first, then Base64. The hash in _2 is taken from the Base64 text before it is
    // URL-encoded.
    const std::string scrambled = Base64::Encode(Scrambled(ToUtf8(url.substr(start + 1)), "query-key"));
    url.erase(start);
    return "&_1=" + URLEncoder::Encode(scrambled) + "&_2=" + MD5::GetValue(ToUtf8(scrambled));
}

}  // namespace

// An empty value drops the whole pair. The name may come bare or dressed: "pw" and "&pw=" both
// give "&pw=" and the encoded value, so results can simply be strung together.
std::string VarnuBase::MakeQuery(const std::string& query, const std::string& param) {
    if (param.empty()) return "";
    std::string value = param;
    std::erase(value, TYPED_MARK);
    return (query.starts_with('&') ? "" : "&") + query + (query.ends_with('=') ? "" : "=") + URLEncoder::Encode(value);
}

std::string VarnuBase::MakeUrl(const std::string& cgi, const Body& send) {
    return MakeUrl(this, appliVersion_, GetUserId(), Locked(host_), cgi, send);
}

// Works in a fixed order: directory, log key and query are taken off, missing pairs are added, the
// host is put in front, and only then is the query scrambled. The client may be null; then there
// is no Proc_changeUrl and no log level of its own.
std::string VarnuBase::MakeUrl(Ptr<VarnuBase> client, int appliVersion, const std::string& userId,
                               const std::string& host, std::string cgi, const Body& send) {
    const std::string package = VarnuPlugin::GetPackageName();
    const std::string directory = TakeDirectory(cgi);
    const std::string logKey = BaseName(cgi);

    std::string query = TakeQuery(cgi);
    // A pair the caller has already given wins. Searching with "&" and "=" around the name avoids
    // matching part of a longer name, and works for the first pair because TakeQuery puts "&"
    // before it.
    const auto complete = [&](const char* name, const auto& value) {
        if (query.find(name) == NOWHERE) query += MakeQuery(name, value);
    };
    complete("&pid=", Config::PID);
    complete("&ver=", appliVersion);
    complete("&userid=", userId);
    complete("&pkg=", package);
    // A query that began with "?&" has a doubled "&" by now, which is folded into one. The first
    // "&" then goes, as "?" takes its place.
    cgi += "?" + StringUtil::Replace(query, "&&", "&").substr(1);

    std::string url = directory + cgi;
    // A whole address keeps its own directory: it gets neither host nor product path, and
    // Proc_changeUrl doesn't see it.
    if (directory.empty()) {
        url = host + (HasProductPath(cgi) ? "" : ProductPath()) + cgi;
        // Must run before the scramble, while the query can still be read and changed.
        if (client) url = client->Proc_changeUrl(url, cgi);
    }

    int level = DEFAULT_LOG_LEVEL;
    if (client) {
        const std::lock_guard hold(client->mutex_);
        if (const auto set = client->cgiLogLevel_.find(logKey); set != client->cgiLogLevel_.end()) level = set->second;
    }
    std::string pairs = TakeScrambledQuery(url);
    // The hash covers the body as given here; the end mark that HttpObject may append comes later
    // and isn't part of it.
    if (send) pairs += "&_3=" + MD5::GetValue(*send);
    // These pairs stay readable outside the scramble, so pkg is sent twice unless the query lacks
    // it.
    pairs += fmt::format("&hl={}&log={}&pkg={}", Language::Japanese() ? "ja" : "en", level, package);
    return url + "?" + pairs.substr(1);
}

// The key must be the bare name that BaseName gives, without extension. A level of -1 means the
// usual one: 1, -1, -1 is stored as 100 + 20 + 3 = 123. Levels must be single digits, or they run
// into their neighbour.
void VarnuBase::SetLogLevel(const std::string& cgi, int send, int recv, int query) {
    const auto digit = [](int level, int usual) { return level == -1 ? usual : level; };
    const std::lock_guard hold(mutex_);
    cgiLogLevel_[cgi] = digit(send, 2) * 100 + digit(recv, 2) * 10 + digit(query, 3);
}

// Gives the comma-separated numbers that Decode takes, in debug builds only; elsewhere the result
// is empty.
std::string VarnuBase::Encode(const std::string& src) {
    if (!Config::DEBUG) return "";
    const Bytes bytes = Scrambled(ToUtf8(Base64::Encode(src)), "literal-key");
    return fmt::format("{}", fmt::join(bytes, ","));
}

std::string VarnuBase::Decode(const Array<int>& src) {
    // Undoes Encode in reverse: first the scramble, then Base64. Numbers made with another key
    // usually fail as Base64, which is reported as a FormatException.
    const std::optional<Bytes> text = Base64::Decode(Scrambled(Bytes(src.begin(), src.end()), "literal-key"));
    if (!text) throw FormatException("These numbers weren't made with the setting \"literal-key\".");
    return JString::New(*text);
}

}  // namespace sorel::varnu::system
