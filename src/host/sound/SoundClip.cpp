/*
 * Holds one sound in the form in which it will be played: up to eight seconds as samples in an
 * OpenAL buffer, anything longer as the undecoded file for a stream. Load only notes the path once
 * the file is known to exist, and the first Prepare reads it; Decode takes its bytes at once. Both
 * ways end in Take, which makes the choice.
 */
#include "host/sound/SoundClip.h"

#include <al.h>

#include <vector>

#include "core/Exception.h"
#include "host/Files.h"
#include "host/sound/OggReader.h"
#include "host/sound/SoundDevice.h"

namespace sorel::host {
namespace {

constexpr float LONGEST_DECODED = 8;  // seconds

}  // namespace

Ref<SoundClip> SoundClip::Load(const std::string& path) {
    const std::string file = Files::PackageFolder() + "/" + path + ".ogg";
    if (Files::Size(file) < 0) return nullptr;
    const Ref<SoundClip> clip = std::shared_ptr<SoundClip>(new SoundClip);
    clip->unread_ = file;
    return clip;
}

Ref<SoundClip> SoundClip::Decode(const Bytes& ogg) {
    const Ref<SoundClip> clip = std::shared_ptr<SoundClip>(new SoundClip);
    clip->Take(ogg);
    return clip;
}

void SoundClip::Prepare() {
    if (unread_.empty()) return;
    const std::optional<Bytes> ogg = Files::Read(unread_);
    if (!ogg) throw IOException("The sound " + unread_ + " is gone.");
    Take(*ogg);
    // Cleared last, so that after a failed read the next use tries again.
    unread_.clear();
}

void SoundClip::Take(const Bytes& ogg) {
    OggReader reader(ogg);
    seconds_ = static_cast<float>(reader.Frames()) / reader.Rate();
    if (seconds_ > LONGEST_DECODED) {
        streamed_ = ogg;
        return;
    }
    std::vector<int16_t> samples(reader.Frames() * reader.Channels());
    // The decoder may give fewer samples than Frames announced; the surplus would sound as
    // silence.
    samples.resize(reader.Read(samples));
    // Called for its effect: alGenBuffers needs the context that the device makes current.
    SoundDevice::GetInstance();
    alGenBuffers(1, &buffer_);
    reader.Upload(buffer_, samples);
}

float SoundClip::Seconds() {
    Prepare();
    return seconds_;
}

SoundClip::~SoundClip() {
    // OpenAL refuses to delete a buffer that a source still holds, so a source has to let go of it
    // before it drops its clip.
    if (buffer_ != 0) alDeleteBuffers(1, &buffer_);
}

}  // namespace sorel::host
