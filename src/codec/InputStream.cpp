#include "codec/InputStream.h"

#include <algorithm>

namespace sorel::java::io {

int InputStream::Read(Bytes& buffer, int offset, int length) {
    if (offset < 0 || length < 0 || offset > buffer.Length() - length) ThrowArgumentOutOfRange(offset, buffer.Length());
    return Read(std::span<uint8_t>(buffer.data() + offset, static_cast<size_t>(length)));
}

int InputStream::Read() {
    uint8_t byte;
    return Read(std::span(&byte, 1)) == 1 ? byte : -1;
}

int64_t InputStream::Skip(int64_t count) {
    uint8_t passed[1024];
    int64_t done = 0;
    while (done < count) {
        const auto wanted = static_cast<size_t>(std::min<int64_t>(count - done, sizeof passed));
        const int read = Read(std::span(passed, wanted));
        if (read < 0) break;
        done += read;
    }
    return done;
}

int64_t InputStream::Position() { throw NotSupportedException("This stream has no position."); }
void InputStream::SetPosition(int64_t) { throw NotSupportedException("This stream has no position."); }

void InputStream::Mark(int) {
    if (CanSeek()) mark_ = Position();
}

void InputStream::Reset() {
    if (!CanSeek()) throw IOException("This stream can't go back to a mark.");
    SetPosition(mark_);
}

void InputStream::PushVersion(int version) {
    versionStack_.push_back(version);
    version_ = version;
}

void InputStream::PopVersion() {
    if (versionStack_.empty()) return;
    versionStack_.pop_back();
    version_ = versionStack_.empty() ? 0 : versionStack_.back();
}

}  // namespace sorel::java::io
