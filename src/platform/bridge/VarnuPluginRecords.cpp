#include "codec/ByteArrayInputStream.h"
#include "codec/StreamUtil.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/SqlRecord.h"

namespace sorel::varnu::native {
namespace {

constexpr const char* CLUB_USER = "club_user";

std::optional<Bytes> AskCloud(const std::string& mode, const Body& send) {
    const std::optional<std::string> account = VarnuPlugin::GetAccount();
    if (!account) return std::nullopt;
    return VarnuBase::SConnect(host::Settings::Get("club-cloud-server"),
                               "/android/gm418/cgi/user.php?mode=" + mode + VarnuBase::MakeQuery("userid", *account),
                               send);
}

}  // namespace

Bytes VarnuPlugin::PackRecords(const SqlRecord& records) { return records.Pack(); }

void VarnuPlugin::InsertSQL(const std::string& table, const SqlRecord& records) {
    Tell("InsertSQL", table, records.Pack());
}

void VarnuPlugin::UpdateSQL(const std::string& table, const SqlRecord& records, const Clause& where,
                            const Array<std::string>& whereArgs) {
    Tell("UpdateSQL", table, records.Pack(), where, whereArgs);
}

void VarnuPlugin::DeleteSQL(const std::string& table, const Clause& where, const Array<std::string>& whereArgs) {
    Tell("DeleteSQL", table, where, whereArgs);
}

bool VarnuPlugin::ExistsSQL(const std::string& table, const Clause& where) {
    Clause column;
    if (where) {
        const size_t equals = where->find('=');
        if (equals == std::string::npos) throw ArgumentException("The condition \"" + *where + "\" has no \"=\".");
        column = where->substr(0, equals);
    }
    return Ask("SelectSQL", std::optional<Bytes>(), table, column, where).has_value();
}

std::optional<std::vector<SqlRecord>> VarnuPlugin::SelectSQL(const std::string& table, const Clause& get,
                                                             const Clause& where) {
    const std::optional<Bytes> packed = Ask("SelectSQL", std::optional<Bytes>(), table, get, where);
    if (!packed) return std::nullopt;
    std::vector<SqlRecord> rows;
    for (ByteArrayInputStream is(*packed); is.Available() > 0;) {
        rows.push_back(SqlRecord::Unpack(StreamUtil::Read(is, true).value_or(Bytes())));
    }
    return rows;
}

std::optional<std::string> VarnuPlugin::GetAccount() {
    if (!IsInstalledVarnuClub() || !ExistsSQL(CLUB_USER, {})) return std::nullopt;
    const std::optional<std::vector<SqlRecord>> rows = SelectSQL(CLUB_USER, {}, {});
    if (!rows || rows->empty()) return std::nullopt;
    const std::string* account = std::get_if<std::string>(rows->front().Find("account").Get());
    return account ? std::optional(*account) : std::nullopt;
}

std::optional<Bytes> VarnuPlugin::GetCloudData() {
    std::optional<Bytes> data = AskCloud("get_data", std::nullopt);
    if (data && data->empty()) data.reset();
    return data;
}

void VarnuPlugin::SetCloudData(const Bytes& data) { AskCloud("set_data", data); }

}  // namespace sorel::varnu::native
