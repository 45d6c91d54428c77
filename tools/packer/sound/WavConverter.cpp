// Sounds are packed as OGG Vorbis; a recording may lie among the sources as it is.
#include <algorithm>
#include <cstring>
#include <span>

#include "packer/Converter.h"
#include "packer/SourceError.h"
#include "packer/sound/OggEncoder.h"

namespace sorel::packer {

namespace {

// Reads a little-endian number of up to four bytes, the last byte first: 22 56 in hexadecimal
// gives 0x5622, or 22050.
uint32_t Number(std::span<const uint8_t> bytes, size_t at, int length) {
    uint32_t value = 0;
    for (int i = length - 1; i >= 0; i--) value = value << 8 | bytes[at + static_cast<size_t>(i)];
    return value;
}

Recording ReadWav(const Source& source) {
    const std::span<const uint8_t> file = source.data;
    Recording recording{0, 0, {}};
    // The chunks follow a 12-byte RIFF header. Each has a name of four bytes, a size of four, then
    // its data. A size beyond the end of the file is cut to what is there.
    for (size_t at = 12; at + 8 <= file.size();) {
        const size_t size = std::min<size_t>(Number(file, at + 4, 4), file.size() - at - 8);
        const std::span<const uint8_t> chunk = file.subspan(at + 8, size);
        if (std::memcmp(&file[at], "fmt ", 4) == 0 && size >= 16) {
            const bool isPcm16 =
                (Number(chunk, 0, 2) == 1 || Number(chunk, 0, 2) == 0xFFFE) && Number(chunk, 14, 2) == 16;
            // For any other format the channels stay 0, and the check after the loop refuses the
            // file.
            if (isPcm16) recording.channels = static_cast<int>(Number(chunk, 2, 2));
            recording.rate = static_cast<int>(Number(chunk, 4, 4));
        } else if (std::memcmp(&file[at], "data", 4) == 0) {
            for (size_t i = 0; i + 1 < size; i += 2) {
                // The cast to 16 bits restores the sign: 0x8000 becomes -32768, and so -1.
                recording.samples.push_back(static_cast<float>(static_cast<int16_t>(Number(chunk, i, 2))) / 32768);
            }
        }
        // Chunks are padded to even sizes: one of 5 bytes moves on by 8 + 5 + 1 = 14.
        at += 8 + size + size % 2;
    }
    if (recording.channels < 1 || recording.channels > 2 || recording.samples.empty()) {
        throw SourceError(source.path, 0, "is no WAV file with 16-bit samples in one or two channels");
    }
    return recording;
}

const Converter WAV(".wav", [](const Source& source, FileMap& files) {
    Bytes ogg = EncodeOgg(ReadWav(source));
    if (ogg.empty()) throw SourceError(source.path, 0, "has a sample rate that can't be packed");
    files[WithEnding(source.name, ".ogg")] = std::move(ogg);
});

}  // namespace

}  // namespace sorel::packer
