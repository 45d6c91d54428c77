// The client's blocks in the system record and in a game record.
#include <algorithm>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "host/threads/UiThread.h"
#include "online/client/VarnuBase.h"
#include "online/managers/IOfferWall.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::system {
namespace {

using AccessCount = VarnuBase::AccessCount;

constexpr int RECORD_VERSION = 1;  // 0 had no time of the coin log
constexpr int SYSTEM_FLAGS = 0xFFFF;
constexpr size_t MOST_COUNTERS = 127;  // their count is a signed byte
constexpr const char* AUTO_BACKUP_PREFERENCE = "BACKUP_AUTO";

std::string ReadText(InputStream& stream) { return StreamUtil::ReadString(stream).value_or(""); }

void WriteCounters(OutputStream& os, const std::vector<AccessCount>& counters) {
    const size_t count = std::min(counters.size(), MOST_COUNTERS);
    StreamUtil::WriteByte(os, static_cast<int>(count));
    for (const AccessCount& counter : std::span(counters).first(count)) {
        StreamUtil::WriteString(os, counter.name_);
        StreamUtil::WriteLong(os, counter.value_);
    }
}

std::vector<AccessCount> ReadCounters(InputStream& stream) {
    std::vector<AccessCount> counters;
    for (int left = StreamUtil::ReadByte(stream); left > 0; left--) {
        std::string name = ReadText(stream);
        counters.push_back({std::move(name), StreamUtil::ReadLong(stream)});
    }
    return counters;
}

void RefreshBalance() {
    if (const Ptr<IOfferWall> offerWall = VarnuBase::GetOfferWall()) offerWall->CallBalance();
}

}  // namespace

void VarnuBase::ConnectTask::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, url_);
    StreamUtil::WriteBoolean(os, send_.has_value());
    if (send_) StreamUtil::Write(os, *send_, true);
    StreamUtil::WriteLong(os, time_);
    for (const int number : {count_, dayMax_, countMax_}) StreamUtil::WriteByte(os, number);
}

void VarnuBase::ConnectTask::Deserialize(InputStream& stream) {
    url_ = ReadText(stream);
    send_ = StreamUtil::ReadBoolean(stream) ? StreamUtil::Read(stream, true) : std::nullopt;
    time_ = StreamUtil::ReadLong(stream);
    for (int* const number : {&count_, &dayMax_, &countMax_}) *number = StreamUtil::ReadByte(stream);
}

Bytes VarnuBase::Write() {
    if (!init_) return {};
    ByteArrayOutputStream os;
    StreamUtil::WriteByte(os, RECORD_VERSION);
    StreamUtil::WriteString(os, GetUserId());
    StreamUtil::WriteString(os, GetFriendId());
    StreamUtil::WriteByte(os, accountType_);
    StreamUtil::WriteInt(os, startCount_);
    StreamUtil::WriteLong(os, 0);  // reserved
    StreamUtil::WriteInt(os, flag_ & SYSTEM_FLAGS);
    StreamUtil::WriteLong(os, lastCoinTime_);
    WriteCounters(os, Locked(accessCounter_));
    WriteCounters(os, Locked(userCounter_));
    std::vector<ConnectTask> tasks;
    {
        const std::lock_guard hold(mutex_);
        for (const Ref<ConnectTask>& task : connectTaskList_) tasks.push_back(*task);
    }
    StreamUtil::WriteInt(os, static_cast<int>(tasks.size()));
    for (const ConnectTask& task : tasks) task.Serialize(os);
    OnWrite(os);
    return os.ToByteArray();
}

void VarnuBase::Load(const Bytes& data) {
    if (data.empty()) return;
    ByteArrayInputStream stream(data);
    const int version = StreamUtil::ReadByte(stream);
    Store(userId_, ReadText(stream));
    Store(friendId_, ReadText(stream));
    accountType_ = StreamUtil::ReadByte(stream);
    startCount_ = StreamUtil::ReadInt(stream);
    StreamUtil::ReadLong(stream);  // reserved
    flag_ = StreamUtil::ReadInt(stream);
    if (version > 0) lastCoinTime_ = StreamUtil::ReadLong(stream);
    Store(accessCounter_, ReadCounters(stream));
    Store(userCounter_, ReadCounters(stream));
    std::deque<Ref<ConnectTask>> tasks;
    for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
        tasks.emplace_back(MakeRef<ConnectTask>())->Deserialize(stream);
    }
    Store(connectTaskList_, std::move(tasks));
    OnLoad(stream);
}

void VarnuBase::NewGame(bool take) {
    RefreshBalance();
    Off(~SYSTEM_FLAGS);
    OnNewGame(take);
    SetGameState(true);
}

Bytes VarnuBase::WriteGame() {
    ByteArrayOutputStream os;
    StreamUtil::WriteInt(os, flag_ & ~SYSTEM_FLAGS);
    OnWriteGame(os);
    return os.ToByteArray();
}

void VarnuBase::LoadGame(const Bytes& data) {
    RefreshBalance();
    if (!data.empty()) {
        ByteArrayInputStream stream(data);
        const int stored = StreamUtil::ReadInt(stream);
        Off(~SYSTEM_FLAGS);
        On(stored);
        OnLoadGame(stream);
    }
    SetGameState(true);
}

bool VarnuBase::IsAutoBackup() {
    return UiThread::Run([] { return PlayerPrefs::GetInt(AUTO_BACKUP_PREFERENCE, 1) == 1; }, true);
}

void VarnuBase::SetAutoBackup(bool on) {
    PlayerPrefs::SetInt(AUTO_BACKUP_PREFERENCE, on ? 1 : 0);
    PlayerPrefs::Save();
}

}  // namespace sorel::varnu::system
