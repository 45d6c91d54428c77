/*
 * Plays a long sound through a ring of eight buffers on one source. The constructor fills them and
 * starts the source; from then on the device calls Feed, which takes back the buffers that were
 * played and has Queue fill them with what comes next. next_ runs ahead of what is heard, and
 * played_ follows behind it for Position. The sound's bytes and the source must outlive the
 * stream.
 */
#include "host/sound/SoundStream.h"

#include <al.h>

#include <algorithm>

#include "core/Swallow.h"
#include "host/sound/SoundDevice.h"

namespace sorel::host {
namespace {

constexpr int BUFFERS_A_SECOND = 4;

ALint Ask(unsigned source, ALenum what) {
    ALint value = 0;
    alGetSourcei(source, what, &value);
    return value;
}

}  // namespace

// The members are initialized in the order of their declaration, and the later ones need reader_
// and played_. At 44100 Hz in stereo samples_ has 11025 * 2 = 22050 places, a quarter second.
SoundStream::SoundStream(unsigned source, std::span<const uint8_t> ogg, float seconds, bool loop)
    : loops(loop),
      source_(source),
      reader_(ogg),
      samples_(reader_.Rate() / BUFFERS_A_SECOND * reader_.Channels()),
      played_(static_cast<int64_t>(seconds * reader_.Rate())),
      next_(played_) {
    alGenBuffers(buffers_.size(), buffers_.data());
    for (const unsigned buffer : buffers_) Queue(buffer);
    alSourcePlay(source_);
    SoundDevice::GetInstance().AddStream(*this);
}

SoundStream::~SoundStream() {
    // The device keeps a plain pointer, so it has to forget the stream first. The buffers can be
    // deleted only once the source is stopped and its queue emptied.
    SoundDevice::GetInstance().RemoveStream(*this);
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, 0);
    alDeleteBuffers(buffers_.size(), buffers_.data());
}

bool SoundStream::Queue(unsigned buffer) {
    if (next_ >= reader_.Frames() && loops) next_ = 0;
    const int channels = reader_.Channels();
    // The last buffer is shorter: with 4000 frames left, 4000 are queued instead of 11025. An
    // empty file gives 0 even when it loops, which ends it.
    const int64_t frames = std::min<int64_t>(samples_.size() / channels, reader_.Frames() - next_);
    if (frames <= 0) return false;
    const std::span<int16_t> samples(samples_.data(), frames * channels);
    try {
        // Hours of music that nobody hears, in a run on the virtual clock, aren't decoded.
        if (SoundDevice::GetInstance().IsHeard()) {
            // Seeks only when the reader stands elsewhere: after a start in the middle, a loop, or
            // buffers that were queued undecoded.
            if (decoded_ != next_) reader_.Seek(next_);
            decoded_ = next_ + reader_.Read(samples) / channels;
        }
        reader_.Upload(buffer, samples);
    } catch (const std::exception& error) {
        Swallow(error, "The music ends early");
        return false;
    }
    next_ += frames;
    alSourceQueueBuffers(source_, 1, &buffer);
    return true;
}

void SoundStream::Feed() {
    // Asked first: a source that has stopped counts every buffer as played, also those that are queued now.
    const bool ranDry = Ask(source_, AL_SOURCE_STATE) != AL_PLAYING;
    bool queued = false;
    for (ALint done = Ask(source_, AL_BUFFERS_PROCESSED); done > 0; done--) {
        unsigned buffer = 0;
        alSourceUnqueueBuffers(source_, 1, &buffer);
        ALint bytes = 0;
        alGetBufferi(buffer, AL_SIZE, &bytes);
        // Counted from the buffer's size before Queue refills it: 44100 bytes in stereo are 22050
        // samples, or 11025 frames.
        played_ += bytes / sizeof(int16_t) / reader_.Channels();
        queued |= Queue(buffer);
    }
    // A source that ran dry doesn't resume by itself. At the end of the sound nothing was queued,
    // and it stays stopped.
    if (ranDry && queued) alSourcePlay(source_);
}

float SoundStream::Position() const {
    const int64_t frames = std::max<int64_t>(reader_.Frames(), 1);  // a file may have none
    // played_ grows on through every loop, and the remainder folds it back: a 10 second sound
    // started at 8 stands at 3 after 5 seconds. The offset counts from the first buffer still
    // queued.
    return static_cast<float>((played_ + Ask(source_, AL_SAMPLE_OFFSET)) % frames) / reader_.Rate();
}

}  // namespace sorel::host
