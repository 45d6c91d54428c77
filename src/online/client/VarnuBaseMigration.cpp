// The requests that move a save to another device, and the packing of what is stored on a server.
#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/JLong.h"
#include "base/java/JString.h"
#include "codec/Compressor.h"
#include "core/Swallow.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::system {
namespace {

constexpr std::string_view PACKED_MARK = "ZIP";
constexpr int NO_ANSWER = -1;

std::string ScriptOf(const std::string& mode, const std::string& pw = {}) {
    return "migration.php" + VarnuBase::MakeQuery("mode", mode) + VarnuBase::MakeQuery("pw", pw);
}

std::string Ask(const std::string& script, const Body& send = std::nullopt) {
    const std::optional<Bytes> reply = VarnuBase::Connect(script, send);
    if (!reply || reply->empty()) throw FormatException("The server's reply about a migration is empty.");
    return JString::New(*reply);
}

int AskNumber(const std::string& mode, const std::string& pw) {
    return VarnuBase::OfflineMode ? NO_ANSWER : JInteger::ParseInt(Ask(ScriptOf(mode, pw)));
}

}  // namespace

std::optional<std::string> VarnuBase::ConnectMigrationStart(const Bytes& data) {
    if (OfflineMode) return std::nullopt;
    return Ask(ScriptOf("start"), data);
}

std::optional<Bytes> VarnuBase::ConnectMigrationRead(const std::string& pw) {
    if (OfflineMode) return std::nullopt;
    const std::optional<Bytes> reply = Connect(ScriptOf("read", pw));
    return reply ? Expand(*reply) : reply;
}

int VarnuBase::ConnectMigrationComplete(const std::string& pw) { return AskNumber("complete", pw); }
int VarnuBase::ConnectMigrationCancel(const std::string& pw) { return AskNumber("cancel", pw); }
int VarnuBase::ConnectMigrationState(const std::string& pw) { return AskNumber("state", pw); }

int64_t VarnuBase::ConnectMigrationCheck(const std::string& pw, int64_t backUserid) {
    if (OfflineMode) return NO_ANSWER;
    const std::string reply = Ask(ScriptOf("check", pw) + MakeQuery("back_userid", std::to_string(backUserid)));
    try {
        const int64_t number = JLong::ParseLong(reply);
        return number < 1 ? NO_ANSWER : number;
    } catch (const Exception&) {
        return NO_ANSWER;
    }
}

Bytes VarnuBase::Compress(const Bytes& data, bool verify) {
    try {
        const Bytes packed = Compressor::Compress(data);
        if (packed.size() >= data.size() || (verify && Compressor::Expand(packed) != data)) return data;
        Bytes marked(static_cast<int>(PACKED_MARK.size() + packed.size()));
        std::ranges::copy(packed, std::ranges::copy(PACKED_MARK, marked.begin()).out);
        return marked;
    } catch (const std::exception& error) {
        Swallow(error, "The data is sent unpacked");
        return data;
    }
}

Bytes VarnuBase::Expand(const Bytes& data) {
    if (data.size() <= PACKED_MARK.size() || !std::equal(PACKED_MARK.begin(), PACKED_MARK.end(), data.begin())) {
        return data;
    }
    return Compressor::Expand(Bytes(data.begin() + PACKED_MARK.size(), data.end()));
}

}  // namespace sorel::varnu::system
