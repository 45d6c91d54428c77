#pragma once

#include <string>
#include <vector>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "core/Ref.h"

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::varnu::common::ver {

// The version of a stored layout, which stands in 32 bits before the data. While a stream from OpenRead is open, the
// code has the version of its data; else the latest. It must outlive its streams.
class VersionCode {
public:
    int Latest;

    explicit VersionCode(int version) : Latest(version) {}

    int Version() const { return queue_.empty() ? Latest : queue_.back(); }
    operator int() const { return Version(); }
    VersionCode& Push(int version);
    void Pop();

    Own<ByteArrayOutputStream> OpenWrite() const;
    Own<ByteArrayInputStream> OpenRead(Bytes data);  // an Exception for data that is newer than Latest
    Own<ByteArrayInputStream> OpenRead(const util::JarInflater& jar, const std::string& file);  // null without it

private:
    std::vector<int> queue_;
};

class VersionOutputStream : public ByteArrayOutputStream {
public:
    explicit VersionOutputStream(const VersionCode& version);
};

class VersionInputStream : public ByteArrayInputStream {
public:
    VersionInputStream(Bytes data, VersionCode& version);
    ~VersionInputStream() override { VersionInputStream::Close(); }

    void Close() override;

private:
    Ptr<VersionCode> version_;  // null once it is closed
};

}  // namespace sorel::varnu::common::ver

namespace sorel {
using varnu::common::ver::VersionCode;
using varnu::common::ver::VersionInputStream;
using varnu::common::ver::VersionOutputStream;
}  // namespace sorel
