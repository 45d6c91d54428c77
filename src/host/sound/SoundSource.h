#pragma once

#include "core/Ref.h"

namespace sorel::host {

class SoundClip;
class SoundStream;

// Plays one clip at a time. It ends by the system's clock, on the virtual one too. UI thread only.
class SoundSource {
public:
    SoundSource();
    ~SoundSource();
    SoundSource(const SoundSource&) = delete;
    SoundSource& operator=(const SoundSource&) = delete;

    const Ref<SoundClip>& Clip() const { return clip_; }
    void SetClip(const Ref<SoundClip>& clip);  // stops what plays

    void Play();  // from Position; nothing without a clip
    void Stop();  // the position goes back to 0
    bool IsPlaying() const;

    void SetVolume(float volume);  // 0 to 1
    void SetLoop(bool loop);
    void SetPitch(float pitch);  // 1 is the clip's own
    float Position() const;      // seconds
    void SetPosition(float seconds);

private:
    Ref<SoundClip> clip_;
    Own<SoundStream> stream_;  // while a long clip plays
    unsigned source_ = 0;
    bool loop_ = false;
    float start_ = 0;  // where Play begins
};

}  // namespace sorel::host
