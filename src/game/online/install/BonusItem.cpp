/*
 * Reads a granted bonus from its bytes and carries lists of application states to and from
 * streams. The fields have no tags, so reads must keep the order and width of the writes.
 */
#include "game/online/install/BonusItem.h"

#include "codec/ByteArrayInputStream.h"
#include "codec/IntentUtil.h"

namespace sorel::game {

void GameAppliState::WriteList(OutputStream& os, const List& list) {
    StreamUtil::WriteInt(os, static_cast<int>(list.size()));
    for (const GameAppliState& state : list) {
        StreamUtil::WriteInt(os, state.gid_);
        StreamUtil::WriteInt(os, state.flag_);
    }
}

GameAppliState::List GameAppliState::ReadList(InputStream& in) {
    List list;
    // A count of zero or less gives an empty list.
    for (int left = StreamUtil::ReadInt(in); left > 0; left--) {
        GameAppliState& state = list.emplace_back();
        state.gid_ = StreamUtil::ReadInt(in);
        state.flag_ = StreamUtil::ReadInt(in);
    }
    return list;
}

// Unpacks the text first and then reads it as the byte record below.
BonusItem::BonusItem(const std::string& packed) : BonusItem(varnu::util::IntentUtil::UnpackReceivedData(packed)) {}

BonusItem::BonusItem(const Bytes& record) {
    ByteArrayInputStream in(record);
    gid_ = StreamUtil::ReadInt(in);
    bonusValue_ = StreamUtil::ReadInt(in);
    receivedTimeMillis_ = StreamUtil::ReadLong(in);
    state_ = StreamUtil::ReadInt(in);
    installDataGid_ = StreamUtil::ReadInt(in);
    gameAppliStateList_ = GameAppliState::ReadList(in);
}

}  // namespace sorel::game
