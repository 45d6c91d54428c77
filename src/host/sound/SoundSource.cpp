/*
 * Plays a clip on one OpenAL source, in one of two ways: a decoded clip is attached as the
 * source's buffer, a long one gets a SoundStream that queues buffers on the same source. The calls
 * that ask or change the source first let the device catch up, so that they see the state of this
 * moment. While nothing plays, start_ holds the position for the next Play.
 */
#include "host/sound/SoundSource.h"

#include <al.h>

#include <algorithm>

#include "host/sound/SoundClip.h"
#include "host/sound/SoundDevice.h"
#include "host/sound/SoundStream.h"

namespace sorel::host {

SoundSource::SoundSource() : source_(SoundDevice::GetInstance().AddSource()) {}

SoundSource::~SoundSource() {
    // The stream's destructor still uses the source, so it goes first.
    stream_ = nullptr;
    SoundDevice::GetInstance().RemoveSource(source_);
}

void SoundSource::SetClip(const Ref<SoundClip>& clip) {
    // Comes before Stop: if the clip can't be read, the old one plays on. It also fills buffer_,
    // which stays 0 for a streamed clip and so leaves the source free for a queue.
    if (clip) clip->Prepare();
    Stop();
    // The source has to be stopped for this, and has to release the old buffer before clip_ lets
    // the old clip go.
    alSourcei(source_, AL_BUFFER, clip ? static_cast<ALint>(clip->buffer_) : 0);
    clip_ = clip;
    SetLoop(loop_);
}

void SoundSource::Play() {
    if (!clip_) return;
    SoundDevice::GetInstance().CatchUp();
    if (clip_->streamed_.empty()) {
        alSourcef(source_, AL_SEC_OFFSET, start_);
        alSourcePlay(source_);
    } else {
        // The old stream must be gone before the new one is made, as its destructor stops and
        // empties the source they share.
        stream_ = nullptr;
        stream_ = MakeOwn<SoundStream>(source_, clip_->streamed_, start_, loop_);
    }
    start_ = 0;
}

void SoundSource::Stop() {
    SoundDevice::GetInstance().CatchUp();
    stream_ = nullptr;
    alSourceStop(source_);
    start_ = 0;
}

bool SoundSource::IsPlaying() const {
    SoundDevice::GetInstance().CatchUp();
    ALint state = AL_STOPPED;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

void SoundSource::SetVolume(float volume) {
    SoundDevice::GetInstance().CatchUp();
    alSourcef(source_, AL_GAIN, std::clamp(volume, 0.0f, 1.0f));
}

void SoundSource::SetLoop(bool loop) {
    SoundDevice::GetInstance().CatchUp();
    loop_ = loop;
    if (stream_) stream_->loops = loop;
    // Looping by OpenAL would repeat the queued buffers and never report them as processed, so a
    // stream loops by itself.
    alSourcei(source_, AL_LOOPING, loop && clip_ && clip_->streamed_.empty());
}

void SoundSource::SetPitch(float pitch) {
    SoundDevice::GetInstance().CatchUp();
    alSourcef(source_, AL_PITCH, std::max(pitch, 0.01f));
}

float SoundSource::Position() const {
    if (!IsPlaying()) return start_;
    if (stream_) return stream_->Position();
    float seconds = 0;
    alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void SoundSource::SetPosition(float seconds) {
    // Stays a millisecond short of the end, since OpenAL refuses an offset beyond it: in a clip of
    // 3 seconds, 5 becomes 2.999.
    seconds = clip_ ? std::clamp(seconds, 0.0f, std::max(clip_->Seconds() - 0.001f, 0.0f)) : 0;
    const bool playing = IsPlaying();
    if (playing && !stream_) return alSourcef(source_, AL_SEC_OFFSET, seconds);
    start_ = seconds;
    // A stream can't jump within its queue; Play builds a new one from start_.
    if (playing) Play();
}

}  // namespace sorel::host
