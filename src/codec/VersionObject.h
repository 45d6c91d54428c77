#pragma once

#include "codec/InputStream.h"
#include "codec/OutputStream.h"
#include "core/Ref.h"

namespace sorel::varnu::util {

// Keeps a record's version on its stream (InputStream::Version) until it is disposed or its scope ends.
class VersionObject {
public:
    explicit VersionObject(Ptr<InputStream> stream = nullptr) : stream_(stream) {}
    VersionObject(const VersionObject&) = delete;
    VersionObject& operator=(const VersionObject&) = delete;
    ~VersionObject() { Dispose(); }

    void Dispose();

private:
    Ptr<InputStream> stream_;
};

// The version mark before a record inside a stream: "VER" and a version from 0 to 1000 in 32 bits. A record without
// one has the version 0, as has any in a stream that doesn't know how many bytes remain.
VersionObject WriteVersion(OutputStream& stream, int code);
[[nodiscard]] VersionObject ReadVersion(InputStream& stream);

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ReadVersion;
using varnu::util::VersionObject;
using varnu::util::WriteVersion;
}  // namespace sorel
