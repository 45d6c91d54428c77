// The install bonus in the system record, and the record that goes to the companion application.
#include "base/runtime/Config.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/online/VarnuService.h"
#include "game/online/install/InstallManager.h"

namespace sorel::game {
namespace {

// These are positions in the saved array of blocks, so changing a number would make existing
// records read the wrong block.
enum { INSTALLSAVEB_INSTALL_BONUS = 0, INSTALLSAVEB_GAME_APPLI_STATE_LIST = 1, INSTALLSAVEB_END = 4 };

void WriteRateTable(OutputStream& os, const Array<Array<int>>& table) {
    // The flag is true for an empty table, and nothing follows it. Otherwise come the row count
    // and each row with its length: {{0, 100}, {100, 300}} gives false, 2, 2, 0, 100, 2, 100, 300.
    StreamUtil::WriteBoolean(os, table.empty());
    if (table.empty()) return;
    StreamUtil::WriteInt(os, table.Length());
    for (const Array<int>& row : table) {
        StreamUtil::WriteInt(os, row.Length());
        for (const int value : row) StreamUtil::WriteInt(os, value);
    }
}

}  // namespace

// Its number, its text and the last two blocks are spare.
Property InstallManager::MakeInstallSave() {
    // All four blocks exist from the start, so Load and Write can index them even when nothing was
    // ever saved.
    return Property(Array<Property>(), Array<int>(1), Array<int64_t>(), Array<std::string>(1),
                    Array<std::optional<Bytes>>(INSTALLSAVEB_END, Bytes()));
}

void InstallManager::Load(const std::optional<Bytes>& data) {
    // Starts from a fresh property, so blocks of an earlier record don't linger. The manager's own
    // fields are not reset here: if a block is missing or empty, they keep their values, and Init
    // is what clears them.
    installSave_ = MakeInstallSave();
    if (data && !data->empty()) installSave_.Load(*data);
    if (const auto& block = installSave_.bins[INSTALLSAVEB_INSTALL_BONUS]; block && !block->empty()) {
        ByteArrayInputStream in(*block);
        // Same order and widths as in Write: byte, long, int, then the list of payments.
        hasReceivedToday_ = static_cast<Flag>(StreamUtil::ReadByte(in));
        lastReceivedTimeMillis_ = StreamUtil::ReadLong(in);
        state_ = StreamUtil::ReadInt(in);
        UnpackInstallDataInfo(in);
    }
    if (const auto& block = installSave_.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST]; block && !block->empty()) {
        ByteArrayInputStream in(*block);
        gameAppliStateList_ = GameAppliState::ReadList(in);
    }
}

Bytes InstallManager::Write() {
    ByteArrayOutputStream bonus, states;
    StreamUtil::WriteByte(bonus, static_cast<int>(hasReceivedToday_));
    StreamUtil::WriteLong(bonus, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(bonus, state_);
    PackInstallDataInfo(bonus);
    GameAppliState::WriteList(states, gameAppliStateList_);
    // Only these two blocks are replaced; whatever else installSave_ took from the loaded record
    // is written back with them.
    installSave_.bins[INSTALLSAVEB_INSTALL_BONUS] = bonus.ToByteArray();
    installSave_.bins[INSTALLSAVEB_GAME_APPLI_STATE_LIST] = states.ToByteArray();
    return installSave_.ToByteArray();
}

Bytes InstallManager::WriteGame() {
    // The flag carries the whole message; the block itself is empty.
    VarnuBase::GetInstance().On(VarnuService::FLAG_INSTALL_BONUS_GAME_SAVE_DATA);
    return {};
}

void InstallManager::PackInstallDataInfo(OutputStream& os) const {
    // The count is a short, unlike the int before the application states, so the format holds at
    // most 32767 payments.
    StreamUtil::WriteShort(os, static_cast<int>(installList_.size()));
    for (const InstallDataInfo& paid : installList_) {
        StreamUtil::WriteInt(os, paid.gid_);
        StreamUtil::WriteLong(os, paid.gottenTime_);
    }
}

void InstallManager::UnpackInstallDataInfo(InputStream& in) {
    // A negative count is taken as zero. Assigning first also drops the old entries, so loading
    // twice doesn't double the list.
    installList_.assign(std::max<int>(StreamUtil::ReadShort(in), 0), {});
    for (InstallDataInfo& paid : installList_) {
        paid.gid_ = StreamUtil::ReadInt(in);
        paid.gottenTime_ = StreamUtil::ReadLong(in);
    }
}

// The receiver can tell the fields only by their position, so neither order nor widths may change
// on one side alone. The payments and application states use the same layout as in the system
// record.
Bytes InstallManager::WriteSendData(const std::optional<std::string>& userObjectId) const {
    ByteArrayOutputStream os;
    // Without an id a single space is sent, not an empty string.
    StreamUtil::WriteString(os, userObjectId.value_or(" "));
    StreamUtil::WriteInt(os, Config::PID);
    StreamUtil::WriteString(os, IApplication::GetCurrentApp()->GetPackageName());
    WriteRateTable(os, GetBonusItemRateTable());
    StreamUtil::WriteString(os, BONUS_NAME);
    StreamUtil::WriteByte(os, static_cast<int>(hasReceivedToday_));
    StreamUtil::WriteLong(os, lastReceivedTimeMillis_);
    StreamUtil::WriteInt(os, LAYOUT_ID);
    StreamUtil::WriteByte(os, 0);  // reserved
    StreamUtil::WriteInt(os, state_);
    StreamUtil::WriteInt(os, BONUS_MAX);
    PackInstallDataInfo(os);
    GameAppliState::WriteList(os, gameAppliStateList_);
    Bytes record = os.ToByteArray();
    Log::Info(fmt::format("[writeSendData] GameDataRecord.Data size is {}bytes.", record.Length()));
    return record;
}

}  // namespace sorel::game
