#include "host/sound/SoundClip.h"

#include <al.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <span>

#include "core/Guard.h"
#include "host/Files.h"
#include "host/sound/SoundDevice.h"

namespace sorel::host {
namespace {

struct Reader {
    std::span<const uint8_t> data;
    size_t position = 0;
};

size_t ReadSome(void* target, size_t size, size_t count, void* source) {
    auto& reader = *static_cast<Reader*>(source);
    const size_t length = std::min(size * count, reader.data.size() - reader.position);
    std::ranges::copy(reader.data.subspan(reader.position, length), static_cast<uint8_t*>(target));
    reader.position += length;
    return length / size;
}

}  // namespace

Ref<SoundClip> SoundClip::Load(const std::string& path) {
    const std::optional<Bytes> data = Files::ReadPackaged(path + ".ogg");
    return data ? Decode(*data) : nullptr;
}

Ref<SoundClip> SoundClip::Decode(const Bytes& ogg) {
    Reader reader{ogg};
    OggVorbis_File file;
    if (ov_open_callbacks(&reader, &file, nullptr, 0, {ReadSome, nullptr, nullptr, nullptr}) != 0) {
        throw FormatException("A sound is no Ogg Vorbis file.");
    }
    const Guard close([&] { ov_clear(&file); });
    const vorbis_info* info = ov_info(&file, -1);
    const int channels = info->channels;
    const auto rate = static_cast<int>(info->rate);
    if (channels < 1 || channels > 2) throw FormatException("A sound has more than two channels.");

    std::vector<char> samples;
    char block[16384];
    while (true) {
        int section = 0;
        const long count = ov_read(&file, block, sizeof block, 0, sizeof(int16_t), 1, &section);
        if (count == OV_HOLE) continue;
        if (count < 0) throw FormatException("A sound is damaged.");
        if (count == 0) break;
        samples.insert(samples.end(), block, block + count);
    }

    SoundDevice::GetInstance();
    unsigned buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size()), rate);
    if (alGetError() != AL_NO_ERROR) throw IOException("There is no room for a sound.");
    const auto frames = static_cast<float>(samples.size() / sizeof(int16_t) / static_cast<size_t>(channels));
    return std::shared_ptr<SoundClip>(new SoundClip(buffer, frames / static_cast<float>(rate)));
}

SoundClip::~SoundClip() { alDeleteBuffers(1, &buffer_); }

}  // namespace sorel::host
