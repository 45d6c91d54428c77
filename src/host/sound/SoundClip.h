#pragma once

#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {

// A sound: a short one decoded, a long one as its file, to be streamed. UI thread only, like everything that sounds.
class SoundClip {
public:
    // From the packaged data, the path without its extension. Null when there is none. It is read when it is
    // first used, which keeps the start short.
    static Ref<SoundClip> Load(const std::string& path);
    static Ref<SoundClip> Decode(const Bytes& ogg);  // FormatException when it is no such sound

    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    float Seconds();

private:
    friend class SoundSource;
    SoundClip() = default;
    void Prepare();
    void Take(const Bytes& ogg);

    unsigned buffer_ = 0;
    std::string unread_;  // the path, until the sound is first used
    Bytes streamed_;
    float seconds_ = 0;
};

}  // namespace sorel::host
