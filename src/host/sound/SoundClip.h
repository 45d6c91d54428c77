#pragma once

#include <optional>
#include <string>
#include <utility>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {

// A sound: a short one decoded, a long one as its file, to be streamed. UI thread only, like everything that sounds.
class SoundClip {
public:
    // From the packaged data, the path without its extension. Null when there is none. It is decoded when it is
    // first used, which keeps the start short.
    static Ref<SoundClip> Load(const std::string& path);
    static Ref<SoundClip> Decode(const Bytes& ogg);  // FormatException when it is no such sound

    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    float Seconds();

private:
    friend class SoundSource;
    explicit SoundClip(Bytes ogg) : streamed_(std::move(ogg)) {}
    void Prepare();

    unsigned buffer_ = 0;
    Bytes streamed_;  // the file; a short sound lets go of it once it is prepared
    std::optional<float> seconds_;
};

}  // namespace sorel::host
