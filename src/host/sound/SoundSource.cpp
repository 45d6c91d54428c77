#include "host/sound/SoundSource.h"

#include <al.h>

#include <algorithm>

#include "host/sound/SoundClip.h"
#include "host/sound/SoundDevice.h"

namespace sorel::host {

SoundSource::SoundSource() : source_(SoundDevice::GetInstance().AddSource()) {}

SoundSource::~SoundSource() { SoundDevice::GetInstance().RemoveSource(source_); }

void SoundSource::SetClip(const Ref<SoundClip>& clip) {
    Stop();
    alSourcei(source_, AL_BUFFER, clip ? static_cast<ALint>(clip->buffer_) : 0);
    clip_ = clip;
}

void SoundSource::Play() {
    if (!clip_) return;
    SoundDevice::GetInstance().CatchUp();
    alSourcef(source_, AL_SEC_OFFSET, start_);
    alSourcePlay(source_);
    start_ = 0;
}

void SoundSource::Stop() {
    SoundDevice::GetInstance().CatchUp();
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
    alSourcei(source_, AL_LOOPING, loop ? AL_TRUE : AL_FALSE);
}

void SoundSource::SetPitch(float pitch) {
    SoundDevice::GetInstance().CatchUp();
    alSourcef(source_, AL_PITCH, std::max(pitch, 0.01f));
}

float SoundSource::Position() const {
    if (!IsPlaying()) return start_;
    float seconds = 0;
    alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void SoundSource::SetPosition(float seconds) {
    seconds = clip_ ? std::clamp(seconds, 0.0f, std::max(clip_->Seconds() - 0.001f, 0.0f)) : 0;
    if (IsPlaying()) {
        alSourcef(source_, AL_SEC_OFFSET, seconds);
    } else {
        start_ = seconds;
    }
}

}  // namespace sorel::host
