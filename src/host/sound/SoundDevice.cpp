/*
 * Owns the OpenAL context and the list of sources, and keeps the streams supplied. With a real
 * device OpenAL plays by itself and CatchUp only feeds the streams. Otherwise a loopback device
 * stands in, and CatchUp renders as many samples as time has passed on the Clock, which is what
 * moves the sources on. Callers therefore catch up before they ask or change a source.
 */
#include "host/sound/SoundDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <al.h>
#include <alc.h>
#include <alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <utility>

#include "core/Exception.h"
#include "host/draw/Screen.h"
#include "host/sound/SoundStream.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

constexpr int RATE = 8000;  // of what nobody hears
constexpr int64_t SECOND = 1000000;

// Each sound system that isn't there complains on stderr in lines of its own.
ALCdevice* OpenQuietly() {
    const int kept = dup(STDERR_FILENO);
    const int nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDERR_FILENO);
    ALCdevice* const device = alcOpenDevice(nullptr);
    // Put back before the message below, which is meant to be seen.
    dup2(kept, STDERR_FILENO);
    close(nowhere);
    close(kept);
    if (device == nullptr) std::fputs("There is no sound device; the game stays silent.\n", stderr);
    return device;
}

}  // namespace

SoundDevice& SoundDevice::GetInstance() {
    static SoundDevice device;
    return device;
}

SoundDevice::SoundDevice() : sounded_(Clock::Micros()) {
    if (!Clock::IsVirtual() && !Screen::headless) device_ = OpenQuietly();
    isSilent_ = device_ == nullptr;
    // Mono floats at a low rate keep the rendering cheap and let CatchUp take one float for each
    // sample.
    const ALCint format[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_MONO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, RATE, 0};
    if (isSilent_) device_ = alcLoopbackOpenDeviceSOFT(nullptr);
    if (device_ != nullptr) context_ = alcCreateContext(device_, isSilent_ ? format : nullptr);
    if (context_ == nullptr || !alcMakeContextCurrent(context_)) throw IOException("There is no sound device.");
}

SoundDevice::~SoundDevice() {
    // A context must not be current when it is destroyed, and the device closes only after its
    // context.
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
}

unsigned SoundDevice::AddSource() {
    unsigned source = 0;
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) throw IOException("The sound device has no more sources.");
    // Placed relative to the listener, at distance 0, so that a mono sound is neither panned nor
    // weakened.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    sources_.push_back(source);
    return source;
}

void SoundDevice::RemoveSource(unsigned source) {
    alDeleteSources(1, &source);
    std::erase(sources_, source);
}

bool SoundDevice::IsAnyPlaying() const {
    return std::any_of(sources_.begin(), sources_.end(), [](unsigned source) {
        ALint state = AL_STOPPED;
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING;
    });
}

void SoundDevice::FeedStreams() {
    // Static, as is the list, so feeding doesn't open a device when no sound was ever made.
    for (SoundStream* stream : streams_) stream->Feed();
}

void SoundDevice::CatchUp() {
    if (!isSilent_) return FeedStreams();
    std::array<float, RATE / 4> samples;
    const int64_t now = Clock::Micros();
    int64_t rest = (now - sounded_) * RATE / SECOND;
    if (rest <= 0) return;
    // Moves on by whole samples only, and the remainder counts next time: 300 microseconds are 2.4
    // samples, so 2 are taken, sounded_ advances by 250 and 50 stay.
    sounded_ += rest * SECOND / RATE;
    // Once nothing plays, the rest of the time is dropped. The steps are a quarter second at most,
    // so that streams are refilled on the way through a long jump of the clock.
    while (rest > 0 && IsAnyPlaying()) {
        const auto count = std::min<int64_t>(rest, samples.size());
        alcRenderSamplesSOFT(device_, samples.data(), static_cast<ALCsizei>(count));
        rest -= count;
        FeedStreams();
        for (int64_t i = 0; i < count; i++) peak_ = std::max(peak_, std::abs(samples[static_cast<size_t>(i)]));
    }
}

float SoundDevice::TakePeak() {
    // Set before catching up, so that streams really decode what they queue from here on.
    isMeasured_ = true;
    CatchUp();
    return std::exchange(peak_, 0.0f);
}

}  // namespace sorel::host
