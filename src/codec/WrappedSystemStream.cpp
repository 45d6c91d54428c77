#include "codec/WrappedSystemStream.h"

#include "codec/InputStream.h"
#include "codec/OutputStream.h"

namespace sorel::java::io {
namespace {

class SystemInput : public InputStream {
public:
    explicit SystemInput(std::istream& source) : source_(source) {}

    using InputStream::Read;
    int Read(std::span<uint8_t> buffer) override {
        source_.read(reinterpret_cast<char*>(buffer.data()), static_cast<std::streamsize>(buffer.size()));
        if (source_.bad()) throw IOException("A system stream can't be read.");
        const auto count = static_cast<int>(source_.gcount());
        return count == 0 ? -1 : count;
    }
    bool CanSeek() override { return Position() >= 0; }
    int64_t Position() override {
        source_.clear();  // the end that a read met
        return source_.tellg();
    }
    void SetPosition(int64_t position) override {
        source_.clear();
        if (!source_.seekg(position)) throw IOException("A system stream can't go to that position.");
    }

private:
    std::istream& source_;
};

class SystemOutput : public OutputStream {
public:
    explicit SystemOutput(std::ostream& target) : target_(target) {}

    using OutputStream::Write;
    void Write(std::span<const uint8_t> bytes) override {
        Check(target_.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size())));
    }
    void Flush() override { Check(target_.flush()); }
    void Close() override { Flush(); }

private:
    static void Check(const std::ostream& target) {
        if (!target) throw IOException("A system stream can't be written.");
    }

    std::ostream& target_;
};

}  // namespace

WrappedSystemStream::WrappedSystemStream(InputStream& source) : std::iostream(this), ist_(&source) {
    exceptions(std::ios::badbit);
}
WrappedSystemStream::WrappedSystemStream(OutputStream& target) : std::iostream(this), ost_(&target) {
    exceptions(std::ios::badbit);
}

Own<InputStream> InputStream::Wrap(std::istream& source) { return MakeOwn<SystemInput>(source); }
Own<OutputStream> OutputStream::Wrap(std::ostream& target) { return MakeOwn<SystemOutput>(target); }
Own<WrappedSystemStream> InputStream::GetWrappedStream() { return MakeOwn<WrappedSystemStream>(*this); }
Own<WrappedSystemStream> OutputStream::GetWrappedStream() { return MakeOwn<WrappedSystemStream>(*this); }

int64_t WrappedSystemStream::Position() const {
    return (ist_ && ist_->CanSeek() ? ist_->Position() : position_) - (egptr() - gptr());
}

void WrappedSystemStream::Close() {
    if (ist_) ist_->Close();
    if (ost_) ost_->Close();
}

WrappedSystemStream::int_type WrappedSystemStream::underflow() {
    const int byte = ist_ ? ist_->Read() : -1;
    if (byte < 0) return traits_type::eof();
    position_++;
    peeked_ = static_cast<char>(byte);
    setg(&peeked_, &peeked_, &peeked_ + 1);
    return byte;
}

std::streamsize WrappedSystemStream::xsgetn(char* buffer, std::streamsize count) {
    std::streamsize done = 0;
    if (count > 0 && gptr() != egptr()) {
        buffer[done++] = peeked_;
        gbump(1);
    }
    while (ist_ && done < count) {
        const int read =
            ist_->Read(std::span(reinterpret_cast<uint8_t*>(buffer + done), static_cast<size_t>(count - done)));
        if (read < 0) break;
        done += read;
        position_ += read;
    }
    return done;
}

WrappedSystemStream::int_type WrappedSystemStream::overflow(int_type byte) {
    if (!ost_ || byte == traits_type::eof()) return traits_type::eof();
    ost_->Write(byte);
    position_++;
    return byte;
}

std::streamsize WrappedSystemStream::xsputn(const char* bytes, std::streamsize count) {
    if (!ost_) return 0;
    ost_->Write(std::span(reinterpret_cast<const uint8_t*>(bytes), static_cast<size_t>(count)));
    position_ += count;
    return count;
}

int WrappedSystemStream::sync() {
    if (ost_) ost_->Flush();
    return 0;
}

WrappedSystemStream::pos_type WrappedSystemStream::seekoff(off_type offset, std::ios::seekdir from,
                                                           std::ios::openmode which) {
    if (from == std::ios::end) return -1;  // no stream of ours knows its length
    return seekpos((from == std::ios::cur ? Position() : 0) + offset, which);
}

WrappedSystemStream::pos_type WrappedSystemStream::seekpos(pos_type position, std::ios::openmode) {
    if (position == pos_type(Position())) return position;
    if (!ist_ || !ist_->CanSeek()) return -1;
    ist_->SetPosition(position);
    position_ = position;
    setg(nullptr, nullptr, nullptr);
    return position;
}

}  // namespace sorel::java::io
