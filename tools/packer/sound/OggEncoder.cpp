/*
 * Packs a recording of float samples into an OGG Vorbis file held in memory. EncodeOgg makes one
 * Encoder for each recording, and gives back no bytes if libvorbis refuses the channels and rate.
 * Samples go in by blocks, blocks become packets, packets become pages, and the pages are appended
 * to the result. Encode ends the stream, so an Encoder serves a single recording.
 */
#include "packer/sound/OggEncoder.h"

#include <ogg/ogg.h>
#include <vorbis/vorbisenc.h>

#include <algorithm>

namespace sorel::packer {

namespace {

constexpr float QUALITY = 0.4F;
constexpr int BLOCK = 1024;  // samples handed to the encoder at once

// The encoder of one sound, freed in the order that the library asks for.
class Encoder {
public:
    Encoder(int channels, int rate) {
        vorbis_info_init(&info_);
        valid_ = vorbis_encode_init_vbr(&info_, channels, rate, QUALITY) == 0;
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
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;

    bool IsValid() const { return valid_; }

    Bytes Encode(const Recording& recording) {
        ogg_packet headers[3];
        vorbis_analysis_headerout(&state_, &comment_, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&stream_, &header);
        // Flushing closes the page after the three headers, since Vorbis in Ogg wants the sound to
        // begin on a fresh page.
        TakePages(ogg_stream_flush);

        for (int begin = 0; begin < recording.Length(); begin += BLOCK) {
            const int count = std::min(BLOCK, recording.Length() - begin);
            // The library keeps one array for each channel, so the samples that lie by turns are
            // taken apart here.
            float** buffer = vorbis_analysis_buffer(&state_, BLOCK);
            for (int channel = 0; channel < recording.channels; channel++) {
                for (int i = 0; i < count; i++) buffer[channel][i] = recording.At(begin + i, channel);
            }
            vorbis_analysis_wrote(&state_, count);
            TakePackets();
        }
        // Writing no samples marks the end; TakePackets then gets what the encoder still held
        // back.
        vorbis_analysis_wrote(&state_, 0);  // the end
        TakePackets();
        return Bytes(result_.begin(), result_.end());
    }

private:
    void TakePackets() {
        while (vorbis_analysis_blockout(&state_, &block_) == 1) {
            vorbis_analysis(&block_, nullptr);
            vorbis_bitrate_addblock(&block_);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state_, &packet) == 1) ogg_stream_packetin(&stream_, &packet);
            // Unlike the flush after the headers, this waits until a page is full or the stream
            // has ended.
            TakePages(ogg_stream_pageout);
        }
    }
    void TakePages(int (*take)(ogg_stream_state*, ogg_page*)) {
        ogg_page page;
        while (take(&stream_, &page) != 0) {
            result_.insert(result_.end(), page.header, page.header + page.header_len);
            result_.insert(result_.end(), page.body, page.body + page.body_len);
        }
    }

    // These start zeroed because the destructor clears all of them, even when the constructor
    // returned early.
    vorbis_info info_{};
    vorbis_comment comment_{};
    vorbis_dsp_state state_{};
    vorbis_block block_{};
    ogg_stream_state stream_{};
    std::vector<uint8_t> result_;
    bool valid_ = false;
};

}  // namespace

Bytes EncodeOgg(const Recording& recording) {
    Encoder encoder(recording.channels, recording.rate);
    return encoder.IsValid() ? encoder.Encode(recording) : Bytes();
}

}  // namespace sorel::packer
