#pragma once

#include <cstdint>
#include <memory>
#include <span>

namespace sorel::host {

// Decodes an Ogg Vorbis file that lies in memory, which has to stay, into 16-bit samples. A frame is one sample of each
// channel. FormatException for what is no such file, or a damaged one.
class OggReader {
public:
    explicit OggReader(std::span<const uint8_t> ogg);
    ~OggReader();

    int Channels() const;
    int Rate() const;
    int64_t Frames() const;

    size_t Read(std::span<int16_t> samples);  // gives how many; fewer than asked only at the end
    void Seek(int64_t frame);
    void Upload(unsigned buffer, std::span<const int16_t> samples) const;  // into a buffer of the sound device

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace sorel::host
