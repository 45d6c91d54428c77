#pragma once

#include <array>
#include <vector>

#include "host/sound/OggReader.h"

namespace sorel::host {

// Plays a long clip on a source, decoding it two seconds ahead, from its making to its end.
class SoundStream {
public:
    SoundStream(unsigned source, std::span<const uint8_t> ogg, float seconds, bool loop);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    void Feed();             // the device calls it, at least once a second
    float Position() const;  // seconds

    bool loops;

private:
    bool Queue(unsigned buffer);  // false at the end

    unsigned source_;
    OggReader reader_;
    std::array<unsigned, 8> buffers_{};
    std::vector<int16_t> samples_;
    int64_t played_;       // frames before the first queued buffer
    int64_t next_;         // the frame to be queued next
    int64_t decoded_ = 0;  // where the reader stands
};

}  // namespace sorel::host
