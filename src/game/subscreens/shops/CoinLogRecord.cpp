/*
 * Writes a row of the medal history to a stream and reads it back in the same order; since no
 * field names are written, a change on one side must be made on the other too.
 */
#include "game/subscreens/shops/CoinLogRecord.h"

#include "codec/StreamUtil.h"

namespace sorel::game {

namespace {

// Used for writing and for reading Params; both must agree.
constexpr int COUNT_BYTES = 4;

}  // namespace

void CoinLogRecord::Serialize(java::io::OutputStream& stream) const {
    for (const int value : {Type.Get(), Before.Get(), After.Get()}) StreamUtil::WriteInt(stream, value);
    StreamUtil::WriteLong(stream, Time);
    StreamUtil::WriteArray(stream, Params, COUNT_BYTES);
}

void CoinLogRecord::Deserialize(java::io::InputStream& stream) {
    Type = StreamUtil::ReadInt(stream);
    Before = StreamUtil::ReadInt(stream);
    After = StreamUtil::ReadInt(stream);
    Time = StreamUtil::ReadLong(stream);
    Params = StreamUtil::ReadArray<SecureInt>(stream, COUNT_BYTES);
}

}  // namespace sorel::game
