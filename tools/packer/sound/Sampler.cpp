// Plays notes on the instruments of a sound font, with FluidSynth.
#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <mutex>

#include "core/Exception.h"
#include "packer/sound/Score.h"

namespace sorel::packer {
namespace {

constexpr const char* SOUND_FONT = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";
// Each different instrument takes a channel, and its pan counts as a difference. FluidSynth wants
// a multiple of 16 here.
constexpr int CHANNELS = 64;
constexpr int DRUM_BANK = 128;
constexpr int CONTROL_PAN = 10;
constexpr int CONTROL_REVERB = 91;
constexpr float RINGS_ON = 2.5F;  // seconds

struct Event {
    int sample, channel, key;
    int velocity;  // 0 ends the note
};

// One synthesizer with the sound font, playing forward only. The caller alternates RenderUpTo and
// Send: a sent event takes effect at once, so all sound before it has to be rendered first.
class Sampler {
public:
    explicit Sampler(int rate) {
        // The lock is shared by all Samplers but held only while one is constructed; rendering
        // runs without it.
        static std::mutex starting;  // the library sets itself up with the first synthesizer
        const std::lock_guard hold(starting);
        settings_.reset(new_fluid_settings());
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", rate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 0.8);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", CHANNELS);
        // Samples are loaded when ChannelOf selects a program, so only the instruments in use take
        // up memory.
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", 1);
        fluid_settings_setint(settings_.get(), "synth.lock-memory", 0);
        fluid_settings_setint(settings_.get(), "synth.chorus.active", 0);
        fluid_settings_setnum(settings_.get(), "synth.reverb.room-size", 0.45);
        synth_.reset(new_fluid_synth(settings_.get()));
        font_ = fluid_synth_sfload(synth_.get(), SOUND_FONT, 0);
        if (font_ == FLUID_FAILED) throw IOException(std::string(SOUND_FONT) + " is missing; tools/setup installs it.");
    }

    // Gives an instrument the next free channel when it is first seen, and the same channel from
    // then on.
    int ChannelOf(const Instrument& instrument) {
        const int channel = static_cast<int>(std::ranges::find(instruments_, instrument) - instruments_.begin());
        if (channel < std::ssize(instruments_)) return channel;
        instruments_.push_back(instrument);
        const bool drums = instrument.program == Instrument::DRUMS;
        fluid_synth_program_select(synth_.get(), channel, font_, drums ? DRUM_BANK : 0, drums ? 0 : instrument.program);
        // Moves -100 to 100 into MIDI's range around 64: -100 gives 1, 0 gives 64, 30 gives 82 and
        // 100 gives 127.
        fluid_synth_cc(synth_.get(), channel, CONTROL_PAN, 64 + instrument.pan * 63 / 100);
        fluid_synth_cc(synth_.get(), channel, CONTROL_REVERB, drums ? 25 : 45);
        return channel;
    }

    void Send(const Event& event) { fluid_synth_noteon(synth_.get(), event.channel, event.key, event.velocity); }

    // Appends to the samples of two channels.
    void RenderUpTo(int sample, std::vector<float>& samples) {
        // Counts samples of one channel; the vector holds twice as many, left and right by turns.
        // Events at the same sample find nothing left to render.
        const int done = static_cast<int>(samples.size() / 2);
        if (sample <= done) return;
        samples.resize(2 * static_cast<size_t>(sample));
        fluid_synth_write_float(synth_.get(), sample - done, samples.data(), 2 * done, 2, samples.data(), 2 * done + 1,
                                2);
    }

private:
    // Declared before the synthesizer, so it is freed after it: the synthesizer uses these
    // settings while it lives.
    std::unique_ptr<fluid_settings_t, void (*)(fluid_settings_t*)> settings_{nullptr, delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, void (*)(fluid_synth_t*)> synth_{nullptr, delete_fluid_synth};
    int font_;
    std::vector<Instrument> instruments_;  // by channel
};

}  // namespace

void PlaySamples(const Score& score, Recording& recording) {
    Sampler sampler(recording.rate);
    const auto at = [&](float seconds) { return static_cast<int>(seconds * recording.rate); };
    std::vector<Event> events;
    for (const Note& note : score.notes) {
        if (note.instrument.tone != nullptr) continue;
        const int channel = sampler.ChannelOf(note.instrument);
        // A loudness of 0.8 becomes 102. A stressed note may pass 127 and is held there; the least
        // is 1, since 0 would end the note.
        events.push_back(
            {at(note.begin), channel, note.key, std::clamp<int>(std::lround(note.loudness * 127), 1, 127)});
        events.push_back({at(note.begin + note.length * 0.95F), channel, note.key, 0});  // a breath between two notes
    }
    // Stable, so that a note too short to last a sample still begins before it ends.
    std::ranges::stable_sort(events, {}, &Event::sample);

    std::vector<float> samples;
    for (const Event& event : events) {
        sampler.RenderUpTo(event.sample, samples);
        sampler.Send(event);
    }
    // Renders past the end of the score, so that CutToLength has the last ringing to fold into a
    // loop or to fade.
    sampler.RenderUpTo(at(score.length + RINGS_ON), samples);
    recording.samples.resize(std::max(recording.samples.size(), samples.size()));
    // Adds instead of assigning, because tones may share the recording.
    for (size_t i = 0; i < samples.size(); i++) recording.samples[i] += samples[i];
}

}  // namespace sorel::packer
