#pragma once

#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {

// A decoded sound. UI thread only, like everything that sounds.
class SoundClip {
public:
    // From the packaged data, the path without its extension. Null when there is none.
    static Ref<SoundClip> Load(const std::string& path);
    static Ref<SoundClip> Decode(const Bytes& ogg);  // FormatException when it is no such sound

    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    float Seconds() const { return seconds_; }

private:
    friend class SoundSource;
    SoundClip(unsigned buffer, float seconds) : buffer_(buffer), seconds_(seconds) {}

    unsigned buffer_;
    float seconds_;
};

}  // namespace sorel::host
