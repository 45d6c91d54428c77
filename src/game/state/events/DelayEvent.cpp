/*
 * Writes and reads an event's cursor as bare values in a fixed order. Both methods must keep the
 * same order and widths, active_ being a byte, or every value after the difference would be read
 * wrongly.
 */
#include "game/state/events/DelayEvent.h"

namespace sorel::game {

void DelayEvent::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, eventID_);
    StreamUtil::WriteInt(os, exeLine_);
    StreamUtil::WriteByte(os, active_);
    StreamUtil::WriteInt(os, delayFrame_);
    StreamUtil::WriteInt(os, charType_);
    StreamUtil::WriteInt(os, charIndex_);
    StreamUtil::WriteString(os, repParam_);
}

void DelayEvent::Load(InputStream& stream) {
    eventID_ = StreamUtil::ReadInt(stream);
    exeLine_ = StreamUtil::ReadInt(stream);
    active_ = StreamUtil::ReadByte(stream);
    delayFrame_ = StreamUtil::ReadInt(stream);
    charType_ = StreamUtil::ReadInt(stream);
    charIndex_ = StreamUtil::ReadInt(stream);
    repParam_ = StreamUtil::ReadString(stream);
}

}  // namespace sorel::game
