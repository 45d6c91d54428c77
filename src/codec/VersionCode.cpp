/*
 * OpenWrite starts a stream with the version in force, which is that of the data being read if a
 * read stream is open. OpenRead takes this number off again and pushes it on the VersionCode until
 * the stream is closed. Pop removes the last version whichever stream pushed it, so nested streams
 * must be closed in the reverse order of their opening.
 */
#include "codec/VersionCode.h"

#include <fmt/format.h>

#include "codec/StreamUtil.h"
#include "storage/JarInflater.h"

namespace sorel::varnu::common::ver {

VersionCode& VersionCode::Push(int version) {
    queue_.push_back(version);
    return *this;
}

void VersionCode::Pop() {
    if (!queue_.empty()) queue_.pop_back();
}

Own<ByteArrayOutputStream> VersionCode::OpenWrite() const { return MakeOwn<VersionOutputStream>(*this); }

Own<ByteArrayInputStream> VersionCode::OpenRead(Bytes data) {
    return MakeOwn<VersionInputStream>(std::move(data), *this);
}

Own<ByteArrayInputStream> VersionCode::OpenRead(const JarInflater& jar, const std::string& file) {
    std::optional<Bytes> data = jar.GetData(file);
    return data ? OpenRead(std::move(*data)) : nullptr;
}

VersionOutputStream::VersionOutputStream(const VersionCode& version) { StreamUtil::WriteInt(*this, version); }

VersionInputStream::VersionInputStream(Bytes data, VersionCode& version) : ByteArrayInputStream(std::move(data)) {
    const int stored = StreamUtil::ReadInt(*this);
    if (stored > version.Latest) {
        throw Exception(
            fmt::format("書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要です。"
                        "データバージョン[{}] > アプリバージョン[{}]",
                        stored, version.Latest));
    }
    // Comes after the check, since no destructor would pop it if the constructor threw.
    version_ = &version.Push(stored);
}

void VersionInputStream::Close() {
    // The pointer is cleared first, so the destructor pops nothing after an explicit Close.
    if (version_) std::exchange(version_, nullptr)->Pop();
    ByteArrayInputStream::Close();
}

}  // namespace sorel::varnu::common::ver
