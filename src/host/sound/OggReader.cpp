/*
 * Decodes Ogg Vorbis sound out of a block of memory through vorbisfile, which gets callbacks that
 * read, seek and tell in that block. The constructor opens the stream and admits one or two
 * channels; after that Read goes on from wherever the last Read or Seek left the decoder. Upload
 * hands samples to OpenAL in the stream's own format. The block is only viewed and must outlive
 * the reader.
 */
#include "host/sound/OggReader.h"

#include <al.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>

#include "core/Exception.h"

namespace sorel::host {
namespace {

struct Memory {
    std::span<const uint8_t> data;
    size_t position = 0;
};

// Follows fread: the request is cut to what is left, so at the end it gives 0, which vorbisfile
// takes for the end of the file.
size_t ReadSome(void* target, size_t size, size_t count, void* source) {
    auto& memory = *static_cast<Memory*>(source);
    const size_t length = std::min(size * count, memory.data.size() - memory.position);
    std::ranges::copy(memory.data.subspan(memory.position, length), static_cast<uint8_t*>(target));
    memory.position += length;
    return length / size;
}

int SeekTo(void* source, ogg_int64_t offset, int from) {
    auto& memory = *static_cast<Memory*>(source);
    // A negative offset wraps in the unsigned sum and still comes out right: with 100 bytes, -10
    // from the end gives 90. A target before the start becomes a huge number and is refused below.
    const size_t position = offset + (from == SEEK_SET ? 0 : from == SEEK_CUR ? memory.position : memory.data.size());
    if (position > memory.data.size()) return -1;
    memory.position = position;
    return 0;
}

long Tell(void* source) { return static_cast<long>(static_cast<Memory*>(source)->position); }

}  // namespace

struct OggReader::State {
    Memory memory;
    OggVorbis_File file{};

    // Runs also when the reader's constructor throws, since state_ is complete by then.
    ~State() { ov_clear(&file); }
};

OggReader::OggReader(std::span<const uint8_t> ogg) : state_(std::make_unique<State>()) {
    state_->memory.data = ogg;
    if (ov_open_callbacks(&state_->memory, &state_->file, nullptr, 0, {ReadSome, SeekTo, nullptr, Tell}) != 0) {
        throw FormatException("A sound is no Ogg Vorbis file.");
    }
    if (Channels() < 1 || Channels() > 2) throw FormatException("A sound has more than two channels.");
}

OggReader::~OggReader() = default;

int OggReader::Channels() const { return ov_info(&state_->file, 0)->channels; }
int OggReader::Rate() const { return static_cast<int>(ov_info(&state_->file, 0)->rate); }
// vorbisfile answers with a negative code when it can't tell the length; that counts as no frames.
int64_t OggReader::Frames() const { return std::max<int64_t>(ov_pcm_total(&state_->file, -1), 0); }

size_t OggReader::Read(std::span<int16_t> samples) {
    size_t done = 0;
    // One ov_read gives only part of a large request, so it is repeated until the span is full or
    // the sound ends.
    while (done < samples.size()) {
        const std::span<int16_t> rest = samples.subspan(done);
        const long bytes = ov_read(&state_->file, reinterpret_cast<char*>(rest.data()),
                                   static_cast<int>(rest.size_bytes()), 0, sizeof(int16_t), 1, nullptr);
        // A gap in the data costs only what was in it; the next call goes on behind it.
        if (bytes == OV_HOLE) continue;
        if (bytes < 0) throw FormatException("A sound is damaged.");
        if (bytes == 0) break;
        done += bytes / sizeof(int16_t);
    }
    return done;
}

void OggReader::Seek(int64_t frame) {
    if (ov_pcm_seek(&state_->file, frame) != 0) throw FormatException("A sound is damaged.");
}

void OggReader::Upload(unsigned buffer, std::span<const int16_t> samples) const {
    alBufferData(buffer, Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size_bytes()), Rate());
    if (alGetError() != AL_NO_ERROR) throw IOException("There is no room for a sound.");
}

}  // namespace sorel::host
