/*
 * WriteVersion puts a mark of 7 bytes before a record. ReadVersion takes it off if it is there,
 * and pushes its version on the stream, or 0 without one. Either way the VersionObject it returns
 * pops once, so pushes and pops stay paired.
 */
#include "codec/VersionObject.h"

#include <array>

#include "codec/StreamUtil.h"

namespace sorel::varnu::util {
namespace {

using Mark = std::array<uint8_t, 3>;

constexpr Mark VersionCodeMark = {'V', 'E', 'R'};
constexpr int MAX_VERSION = 1000;

int TakeVersion(InputStream& stream) {
    // Too short for a mark, so the bytes are left to the record.
    if (stream.Available() < static_cast<int>(sizeof(Mark) + sizeof(int32_t))) return 0;
    stream.Mark();
    Mark mark;
    StreamUtil::ReadFully(stream, mark);
    const int version = StreamUtil::ReadInt(stream);
    if (mark == VersionCodeMark && version >= 0 && version <= MAX_VERSION) return version;
    // These bytes belong to the record itself, which must be read from its start.
    stream.Reset();
    return 0;
}

}  // namespace

void VersionObject::Dispose() {
    if (stream_) std::exchange(stream_, nullptr)->PopVersion();
}

VersionObject WriteVersion(OutputStream& stream, int code) {
    // No reader would take it for a mark, and the record would be read from the wrong place.
    if (code < 0 || code > MAX_VERSION) ThrowArgumentOutOfRange(code, MAX_VERSION);
    stream.Write(VersionCodeMark);
    StreamUtil::WriteInt(stream, code);
    // Holds no stream, so its Dispose pops nothing.
    return VersionObject();
}

VersionObject ReadVersion(InputStream& stream) {
    stream.PushVersion(TakeVersion(stream));
    return VersionObject(&stream);
}

}  // namespace sorel::varnu::util
