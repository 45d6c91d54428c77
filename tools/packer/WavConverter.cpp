// Sounds are packed as OGG Vorbis; a recording may lie among the sources as it is.
#include <ogg/ogg.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <cstring>
#include <span>
#include <vector>

#include "packer/Converter.h"
#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

constexpr float QUALITY = 0.4F;
constexpr int BLOCK = 1024;  // samples handed to the encoder at once

// The samples are a view into the source's data, so a Recording must not outlive its Source.
struct Recording {
    int channels = 0;
    int rate = 0;
    std::span<const uint8_t> samples;  // 16 bits each, the channels by turns

    // Counts samples per channel: 4096 bytes in stereo are 1024. Divides by channels, so it needs
    // a Recording that has passed the check in ReadWav.
    int Length() const { return static_cast<int>(samples.size()) / 2 / channels; }
    float At(int index, int channel) const {
        int16_t sample;
        // Copied, not cast, because the samples may lie at an odd address.
        std::memcpy(&sample, samples.data() + 2 * (static_cast<size_t>(index) * channels + channel), sizeof sample);
        // Brings -32768 to 32767 into the range from -1 to just below 1 that the encoder takes.
        return static_cast<float>(sample) / 32768;
    }
};

// Little-endian, so it starts from the last byte: 44 AC 00 00 becomes 0xAC44, which is 44100. The
// caller must make sure that the bytes are there.
uint32_t Number(std::span<const uint8_t> bytes, size_t at, int length) {
    uint32_t value = 0;
    for (int i = length - 1; i >= 0; i--) value = value << 8 | bytes[at + static_cast<size_t>(i)];
    return value;
}

Recording ReadWav(const Source& source) {
    const std::span<const uint8_t> file = source.data;
    Recording recording;
    // The chunks follow the 12 bytes of the RIFF header; those of other kinds are skipped.
    for (size_t at = 12; at + 8 <= file.size();) {
        // A size beyond the end of the file is cut to what is left, so that subspan stays within
        // it.
        const size_t size = std::min<size_t>(Number(file, at + 4, 4), file.size() - at - 8);
        const std::span<const uint8_t> chunk = file.subspan(at + 8, size);
        // The fields read below end at byte 16.
        if (std::memcmp(&file[at], "fmt ", 4) == 0 && size >= 16) {
            const bool isPcm16 =
                (Number(chunk, 0, 2) == 1 || Number(chunk, 0, 2) == 0xFFFE) && Number(chunk, 14, 2) == 16;
            // For any other format channels stays 0, and the check after the loop refuses the
            // file.
            if (isPcm16) recording.channels = static_cast<int>(Number(chunk, 2, 2));
            recording.rate = static_cast<int>(Number(chunk, 4, 4));
        } else if (std::memcmp(&file[at], "data", 4) == 0) {
            recording.samples = chunk;
        }
        // A chunk of odd size is followed by a padding byte: one of 5 bytes takes 8 + 5 + 1 = 14.
        at += 8 + size + size % 2;
    }
    if (recording.channels < 1 || recording.channels > 2 || recording.samples.empty()) {
        throw SourceError(source.path, 0, "is no WAV file with 16-bit samples in one or two channels");
    }
    return recording;
}

// The encoder of one sound, freed in the order that the library asks for.
class Encoder {
public:
    Encoder(int channels, int rate) {
        vorbis_info_init(&info_);
        valid_ = vorbis_encode_init_vbr(&info_, channels, rate, QUALITY) == 0;
        // The caller must ask IsValid before Encode, as nothing after this point is set up.
        if (!valid_) return;
        vorbis_comment_init(&comment_);
        vorbis_analysis_init(&state_, &info_);
        vorbis_block_init(&state_, &block_);
        ogg_stream_init(&stream_, 1);
    }
    ~Encoder() {
        ogg_stream_clear(&stream_);
        vorbis_block_clear(&block_);
        vorbis_dsp_clear(&state_);
        vorbis_comment_clear(&comment_);
        vorbis_info_clear(&info_);
    }
    // The library's structures point to each other, so a copy would refer to the first encoder's
    // members and free its memory again.
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;

    bool IsValid() const { return valid_; }

    // For one call only: it ends the stream and moves the result out.
    std::vector<uint8_t> Encode(const Recording& recording) {
        ogg_packet headers[3];
        vorbis_analysis_headerout(&state_, &comment_, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&stream_, &header);
        // The flush closes the page after the headers, because Vorbis in Ogg wants the sound to
        // begin on a new one.
        TakePages(ogg_stream_flush);

        for (int begin = 0; begin < recording.Length(); begin += BLOCK) {
            // The last block may be shorter: 2500 samples go in as 1024, 1024 and 452.
            const int count = std::min(BLOCK, recording.Length() - begin);
            float** buffer = vorbis_analysis_buffer(&state_, BLOCK);
            for (int channel = 0; channel < recording.channels; channel++) {
                for (int i = 0; i < count; i++) buffer[channel][i] = recording.At(begin + i, channel);
            }
            vorbis_analysis_wrote(&state_, count);
            TakePackets();
        }
        // Makes the encoder give out what it still holds and mark the last packet, upon which
        // pageout also hands over a page that isn't full.
        vorbis_analysis_wrote(&state_, 0);  // the end
        TakePackets();
        return std::move(result_);
    }

private:
    void TakePackets() {
        while (vorbis_analysis_blockout(&state_, &block_) == 1) {
            // No packet is asked for here, since the packets come from the bitrate management
            // below.
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state_, &packet) == 1) ogg_stream_packetin(&stream_, &packet);
            TakePages(ogg_stream_pageout);
        }
    }
    // The function decides when a page is ready: ogg_stream_pageout waits until enough has
    // gathered, ogg_stream_flush takes what there is.
    void TakePages(int (*take)(ogg_stream_state*, ogg_page*)) {
        ogg_page page;
        while (take(&stream_, &page) != 0) {
            // The page points into the stream's own memory, which the next call may reuse, so its
            // bytes are copied at once.
            result_.insert(result_.end(), page.header, page.header + page.header_len);
            result_.insert(result_.end(), page.body, page.body + page.body_len);
        }
    }

    // These start zeroed because the destructor clears them all, even if the constructor stopped
    // early.
    vorbis_info info_{};
    vorbis_comment comment_{};
    vorbis_dsp_state state_{};
    vorbis_block block_{};
    ogg_stream_state stream_{};
    std::vector<uint8_t> result_;
    bool valid_ = false;
};

const Converter WAV(".wav", [](const Source& source, FileMap& files) {
    const Recording recording = ReadWav(source);
    Encoder encoder(recording.channels, recording.rate);
    if (!encoder.IsValid()) throw SourceError(source.path, 0, "has a sample rate that can't be packed");
    const std::vector<uint8_t> ogg = encoder.Encode(recording);
    files[WithEnding(source.name, ".ogg")] = Bytes(ogg.begin(), ogg.end());
});

}  // namespace

}  // namespace sorel::packer
