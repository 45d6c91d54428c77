/*
 * Exchanges a migration's data code with the account server: both calls post the linked user's id
 * and name their mode in the query. Post turns a missing link, a missing reply and an exception
 * alike into empty bytes, which the callers then report as false or null.
 */
#include "game/online/migration/VarnuAccountConnect.h"

#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "base/util/StringUtil.h"
#include "game/online/account/LoginForm.h"
#include "online/client/VarnuBase.h"
#include "online/http/Utf8.h"

namespace sorel::game {
namespace {

constexpr int FIELDS = 3;  // the server's "-99" for "nothing there" has one

// Empty without a link and after a failure.
Bytes Post(const std::string& query) {
    try {
        const std::string user = LoginForm::GetUsrObjId();
        if (user.empty()) return {};
        const std::string script = Config::VARNU_ACOUNT_SERVER + "external_varnugame/varnugame_migration.php";
        return VarnuBase::Connect(script + query, ToUtf8(user)).value_or(Bytes());
    } catch (const std::exception& error) {
        Swallow(error, "The account's migration data");
        return {};
    }
}

}  // namespace

VarnuAccountConnect& VarnuAccountConnect::GetInstance() {
    static VarnuAccountConnect instance;
    return instance;
}

bool VarnuAccountConnect::SendVarnuAccountMigData(const std::string& passward) const {
    return !Post(VarnuBase::MakeQuery("mode", "start") + VarnuBase::MakeQuery("pw", passward)).empty();
}

std::optional<Array<std::string>> VarnuAccountConnect::GetVarnuAccountMigData() const {
    Array<std::string> fields = StringUtil::Split(JString::New(Post(VarnuBase::MakeQuery("mode", "read"))), ",");
    // The number of fields tells data from a refusal: "a,b,c" passes, while "-99" has one field
    // and a text with a further comma has four, and both give null.
    if (fields.Length() != FIELDS) return std::nullopt;
    return fields;
}

}  // namespace sorel::game
