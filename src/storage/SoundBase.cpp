/*
 * Holds the settings of one sound and passes changes on to the port that plays it. SetLoop,
 * SetPitch and SetBaseVolume store the value first, so that it also counts for the next start, and
 * then go through OnTrack, which does nothing while no port holds the sound.
 */
#include "storage/SoundBase.h"

#include <cmath>

#include "host/sound/SoundClip.h"
#include "host/sound/SoundSource.h"
#include "host/threads/UiThread.h"
#include "storage/SoundPlayer.h"

namespace sorel::varnu::ui {

SoundBase::SoundBase(Ref<host::SoundClip> data, int type, int loop)
    : data_(std::move(data)), type_(type), loop_(loop) {}

// The player keeps pointers to its sounds, which must go before the memory does.
SoundBase::~SoundBase() { SoundPlayer::Forget(*this); }

void SoundBase::Dispose() {
    UiThread::Run([this] { data_ = nullptr; }, true);
    type_ = SoundPlayer::TYPE_BGM;
}

void SoundBase::OnTrack(const std::function<void(host::SoundSource&)>& use) const {
    UiThread::Run(
        [&] {
            // The lookup runs on the UI thread together with the use, so the port can't change
            // hands in between.
            if (const Ptr<host::SoundSource> track = SoundPlayer::GetInstance().GetAudioSource(*this)) use(*track);
        },
        true);
}

void SoundBase::SetLoop(int loop) {
    loop_ = loop;
    OnTrack([&](host::SoundSource& track) { track.SetLoop(loop == SoundPlayer::LOOP_INFINITY); });
}

void SoundBase::SetPitch(float pitch) {
    pitch_ = pitch;
    OnTrack([&](host::SoundSource& track) { track.SetPitch(pitch); });
}

void SoundBase::SetBaseVolume(int volume) {
    baseVolume_ = volume;
    const SoundPlayer& player = SoundPlayer::GetInstance();
    SetVolume(player.GetVolume(type_), player.IsMute(type_));
}

float SoundBase::GetTime() const {
    float time = NO_TIME;
    OnTrack([&](host::SoundSource& track) { time = track.Position(); });
    return time;
}

void SoundBase::SetTime(float seconds) {
    const SoundPlayer& player = SoundPlayer::GetInstance();
    // While a jingle plays, the position waits for EndJingle, which moves the music there; without
    // a port it waits for the next start.
    if (player.GetJingleState() == SoundPlayer::JingleState::Play || !player.GetAudioSource(*this)) {
        playTimeReserve_ = seconds;
    } else {
        OnTrack([&](host::SoundSource& track) { track.SetPosition(seconds); });
    }
}

std::string SoundBase::ToString() const { return "[" + name_ + "] varnu.ui.SoundBase"; }

}  // namespace sorel::varnu::ui
