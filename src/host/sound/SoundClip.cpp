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
    const std::optional<Bytes> data = Files::ReadPackaged(path + ".ogg");
    return data ? Decode(*data) : nullptr;
}

Ref<SoundClip> SoundClip::Decode(const Bytes& ogg) {
    OggReader reader(ogg);
    const Ref<SoundClip> clip = std::shared_ptr<SoundClip>(new SoundClip);
    clip->seconds_ = static_cast<float>(reader.Frames()) / reader.Rate();
    if (clip->seconds_ > LONGEST_DECODED) {
        clip->streamed_ = ogg;
        return clip;
    }
    std::vector<int16_t> samples(reader.Frames() * reader.Channels());
    samples.resize(reader.Read(samples));
    SoundDevice::GetInstance();
    alGenBuffers(1, &clip->buffer_);
    reader.Upload(clip->buffer_, samples);
    return clip;
}

SoundClip::~SoundClip() {
    if (buffer_ != 0) alDeleteBuffers(1, &buffer_);
}

}  // namespace sorel::host
