#include "host/sound/SoundClip.h"

#include <al.h>

#include <vector>

#include "host/Files.h"
#include "host/sound/OggReader.h"
#include "host/sound/SoundDevice.h"

namespace sorel::host {
namespace {

constexpr float LONGEST_DECODED = 8;  // seconds

}  // namespace

Ref<SoundClip> SoundClip::Load(const std::string& path) {
    std::optional<Bytes> data = Files::ReadPackaged(path + ".ogg");
    if (!data) return nullptr;
    return std::shared_ptr<SoundClip>(new SoundClip(std::move(*data)));
}

Ref<SoundClip> SoundClip::Decode(const Bytes& ogg) {
    const Ref<SoundClip> clip = std::shared_ptr<SoundClip>(new SoundClip(ogg));
    clip->Prepare();
    return clip;
}

void SoundClip::Prepare() {
    if (seconds_) return;
    OggReader reader(streamed_);
    const float seconds = static_cast<float>(reader.Frames()) / reader.Rate();
    if (seconds <= LONGEST_DECODED) {
        std::vector<int16_t> samples(reader.Frames() * reader.Channels());
        samples.resize(reader.Read(samples));
        SoundDevice::GetInstance();
        alGenBuffers(1, &buffer_);
        reader.Upload(buffer_, samples);
        streamed_ = {};
    }
    seconds_ = seconds;
}

float SoundClip::Seconds() {
    Prepare();
    return *seconds_;
}

SoundClip::~SoundClip() {
    if (buffer_ != 0) alDeleteBuffers(1, &buffer_);
}

}  // namespace sorel::host
