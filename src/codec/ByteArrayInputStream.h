#pragma once

#include "codec/InputStream.h"

namespace sorel::java::io {

// Reads bytes in memory. Every record is loaded through it.
class ByteArrayInputStream : public InputStream {
public:
    // Reads the caller's own bytes, which must outlive the stream. A temporary array is kept by the stream instead.
    explicit ByteArrayInputStream(std::span<const uint8_t> data) : data_(data) {}
    explicit ByteArrayInputStream(const Bytes& data) : data_(data) {}
    explicit ByteArrayInputStream(Bytes&& data) : kept_(std::move(data)), data_(kept_) {}
    ByteArrayInputStream(const Bytes& data, int offset, int length);
    ByteArrayInputStream(Bytes&& data, int offset, int length) = delete;

    using InputStream::Read;
    int Read(std::span<uint8_t> buffer) override;
    int64_t Skip(int64_t count) override;
    int Available() override;
    void Close() override { closed_ = true; }  // a later read is an IOException

    bool CanSeek() override { return true; }
    int64_t Position() override { return static_cast<int64_t>(position_); }
    void SetPosition(int64_t position) override;

private:
    void CheckOpen() const;

    Bytes kept_;
    std::span<const uint8_t> data_;
    size_t position_ = 0;
    bool closed_ = false;
};

}  // namespace sorel::java::io

namespace sorel {
using java::io::ByteArrayInputStream;
}
