#include "base/java/JInteger.h"
#include "base/java/JLocale.h"
#include "base/java/JLong.h"
#include "base/java/JString.h"
#include "base/runtime/ClockTime.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::system {
namespace {

enum { LINE_VERSION, LINE_TIME, LINE_USER_ID, LINE_FRIEND_ID, LINE_PACKAGE_ID, LINE_UNUSED, LINE_ARGUMENTS };
constexpr int PROGRESS_REPLIED = 25;
constexpr int PROGRESS_LOGGED_IN = 50;

int IdAsNumber(const std::string& id) { return id.empty() ? -1 : JInteger::ParseInt(id); }

}  // namespace

bool VarnuBase::ConnectLogin(bool enforce, bool retry) {
    if (!OfflineMode) {
        std::optional<Array<std::string>> lines;
        try {
            lines = CgiLogin(GetUserId(), JLocale::GetDefault().GetCountry(), VarnuPlugin::GetPackageName(), "0",
                             std::nullopt, retry);
        } catch (const std::exception& error) {
            if (enforce || networkLevel_ >= NETLEVEL_HIGH) throw;
            if (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()) throw;
            Log::Info("The login", error);
            return false;
        }
        SetSystemStartProgress(PROGRESS_REPLIED);
        SetLoginTask(1);
        ReadLoginReply(lines.value());
    }
    if (accountType_ == ACCOUNT_UNKNOWN) accountType_ = IsDebugLike() ? ACCOUNT_DEVELOP : ACCOUNT_PUBLIC;
    Save();
    login_ = true;
    if (!OfflineMode) Connect(std::nullopt);
    SetSystemStartProgress(PROGRESS_LOGGED_IN);
    SetLoginTask(2);
    return true;
}

std::optional<Array<std::string>> VarnuBase::CgiLogin(const std::string& userid, const std::string& c,
                                                      const std::string& pkg, const std::string& r, Body send,
                                                      bool retry) {
    if (OfflineMode) return std::nullopt;
    std::string cgi =
        "login.php" + MakeQuery("userid", userid) + MakeQuery("c", c) + MakeQuery("pkg", pkg) + MakeQuery("r", r);
    OnPreConnection(cgi, send);
    const Bytes reply = HttpConnect(MakeUrl(cgi, send), send, true, false, retry)[0];
    OnPostConnection(cgi, send, reply);
    return StringUtil::Split(JString::New(reply), "\n");
}

// The user id is all that names the player's account, so a reply that is cut off or garbled must not replace it.
void VarnuBase::ReadLoginReply(const Array<std::string>& lines) {
    if (lines.Length() <= LINE_PACKAGE_ID) {
        throw FormatException("The login's reply has only " + std::to_string(lines.Length()) + " lines.");
    }
    if (lines[LINE_USER_ID].empty()) throw FormatException("The login's reply names no user.");
    latestVersion_ = JInteger::ParseInt(lines[LINE_VERSION]);
    const int64_t time = JLong::ParseLong(lines[LINE_TIME]);
    pkgId_ = JInteger::ParseInt(lines[LINE_PACKAGE_ID]);
    ClockTime::SetTime(time, CLOCK_PRECISION);
    Store(userId_, lines[LINE_USER_ID]);
    Store(friendId_, lines[LINE_FRIEND_ID]);
    if (lines.Length() > LINE_ARGUMENTS) {
        const std::string& arguments = lines[LINE_ARGUMENTS];
        Store(arguments_, arguments.empty() ? Array<std::string>(1) : StringUtil::Split(arguments, ","));
    }
}

int VarnuBase::GetUserIdInt() const { return IdAsNumber(GetUserId()); }
int VarnuBase::GetFriendIdInt() const { return IdAsNumber(GetFriendId()); }
int VarnuBase::GetNetUserIdInt() const { return IdAsNumber(GetNetUserId()); }
void VarnuBase::SetNetUserId(const std::string& id) { Store(netUserId_, id); }

std::string VarnuBase::GetArgument(int index) const {
    const std::lock_guard hold(mutex_);
    return index >= 0 && index < arguments_.Length() ? arguments_[index] : "";
}

int VarnuBase::GetArgumentInt(int index) const {
    const std::string argument = GetArgument(index);
    try {
        return argument.starts_with("0x") ? JInteger::ParseInt(argument.substr(2), 16) : JInteger::ParseInt(argument);
    } catch (const std::exception&) {
        return 0;
    }
}

}  // namespace sorel::varnu::system
