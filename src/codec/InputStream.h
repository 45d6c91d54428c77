#pragma once

#include <cstdint>
#include <iosfwd>
#include <span>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::java::io {

class WrappedSystemStream;

// Where every record is read from. The end of the data is -1, not an error. A kind of stream gives the block read and
// whatever else it can do; the rest stands here. A stream that reads from another one doesn't own it.
class InputStream {
public:
    InputStream() = default;
    InputStream(const InputStream&) = delete;
    InputStream& operator=(const InputStream&) = delete;
    virtual ~InputStream() = default;

    // From one of the standard library's, which must outlive it, and back.
    static Own<InputStream> Wrap(std::istream& source);
    Own<WrappedSystemStream> GetWrappedStream();

    // Reads up to as many bytes as the buffer holds. How many it read, -1 when none.
    virtual int Read(std::span<uint8_t> buffer) = 0;
    int Read(Bytes& buffer, int offset, int length);
    int Read();  // one byte, or -1

    virtual int64_t Skip(int64_t count);   // how many bytes were passed
    virtual int Available() { return 0; }  // bytes that surely remain; 0 when the stream doesn't know
    virtual void Close() {}
    void Dispose() { Close(); }

    // Only seekable streams have a position, and go back to their mark.
    virtual bool CanSeek() { return false; }
    virtual int64_t Position();
    virtual void SetPosition(int64_t position);
    bool MarkSupported() { return CanSeek(); }
    void Mark(int readLimit = 0);
    void Reset();

    // The version of the layout of the data being read, 0 when there is none.
    int Version() const { return version_; }
    void SetVersion(int version) { version_ = version; }
    void PushVersion(int version);
    void PopVersion();

private:
    int64_t mark_ = 0;
    int version_ = 0;
    std::vector<int> versionStack_;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::InputStream;
}
