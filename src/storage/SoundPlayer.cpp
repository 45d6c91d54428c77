/*
 * Hands out the ports on which sounds play and keeps the volume, mute and jingle state. A sound
 * that starts asks GetPort and SetPort for a source, and looping sounds stay in playingList_ so
 * that volume changes reach them. A jingle notes the position of the music, sets its volume to 0
 * and plays. UpdateJingle notices the end and, after the wait, has EndJingle restore both.
 */
#include "storage/SoundPlayer.h"

#include <algorithm>
#include <cmath>

#include "base/java/JSystem.h"
#include "core/Guard.h"
#include "host/sound/SoundClip.h"
#include "host/sound/SoundSource.h"
#include "host/threads/UiThread.h"
#include "storage/SoundBase.h"

namespace sorel::varnu::ui {

namespace {

constexpr int PORTS = 4;

SoundPlayer* instance = nullptr;

}  // namespace

SoundPlayer& SoundPlayer::GetInstance() {
    if (instance == nullptr) instance = new SoundPlayer();
    return *instance;
}

void SoundPlayer::Init(bool) {
    if (instance != nullptr) instance->Dispose();
    GetInstance();
}

void SoundPlayer::Dispose() {
    // StopAll needs the instance in place: Stop calls GetInstance, which would create a new player
    // if it were already null.
    StopAll();
    instance = nullptr;
    delete this;
}

SoundPlayer::SoundPlayer() { SetPortMax(PORTS); }
SoundPlayer::~SoundPlayer() = default;

void SoundPlayer::Play(SoundBase& sound) {
    const int type = sound.GetSoundType();
    if (!isSilentMode_) sound.Play(volume_[type] * masterVolume_[type], mute_[type]);
}

void SoundPlayer::Stop(SoundBase& sound) { sound.Stop(); }

void SoundPlayer::StopAll() {
    // Stop removes the sound from playingList_, so the loop walks a list taken out beforehand.
    for (const Ptr<SoundBase>& sound : std::exchange(playingList_, {})) sound->Stop();
}

void SoundPlayer::SetVolume(int type, int volume) {
    // A volume set from outside during a jingle replaces the saved one, so EndJingle won't
    // overwrite it; playJingleNow_ exempts the changes that the jingle makes itself.
    if (type == TYPE_BGM && !playJingleNow_) jingleBgmVolume_ = -1;
    volume_[type] = volume;
    ApplyVolume(type);
}

void SoundPlayer::SetMute(int type, bool mute) {
    mute_[type] = mute;
    ApplyVolume(type);
}

void SoundPlayer::ReflectVolumeAndMute() {
    for (const int type : {TYPE_BGM, TYPE_SE}) {
        SetVolume(type, volume_[type]);
        SetMute(type, mute_[type]);
    }
}

void SoundPlayer::SetMasterVolume(int type, int vol) {
    // The factor works as a switch: 100 becomes 1 and -5 becomes 0.
    masterVolume_[type % TYPE_MAX] = std::clamp(vol, 0, 1);
    SetVolume(type % TYPE_MAX, volume_[type % TYPE_MAX]);
}

void SoundPlayer::ApplyVolume(int type) {
    const std::vector<Ptr<SoundBase>> sounds = playingList_;  // a sound that fails leaves the list
    for (const Ptr<SoundBase>& sound : sounds) {
        if (sound->GetSoundType() == type) sound->SetVolume(volume_[type] * masterVolume_[type], mute_[type]);
    }
}

int SoundPlayer::GetPort(int) {
    int free = -1;
    // Counts down, so the lowest free port wins, and clears ports whose sound has ended: with 1
    // ended, 2 free, and 0 and 3 playing, it returns 1.
    for (int i = port_.Length() - 1; i >= 0; i--) {
        if (port_[i].sound && port_[i].sound->GetState() != SoundBase::PLAYING) RemovePort(i);
        if (!port_[i].sound) free = i;
    }
    return free;
}

// The sound device opens with the first sound, when the title already stands.
void SoundPlayer::SetPort(int port, SoundBase& sound) {
    if (!port_[port].component) port_[port].component = MakeRef<host::SoundSource>();
    port_[port].component->SetClip(sound.GetData());
    port_[port].sound = &sound;
}

void SoundPlayer::RemovePort(int port) {
    if (port_[port].component) port_[port].component->SetClip(nullptr);
    port_[port].sound = nullptr;
}

void SoundPlayer::RemovePort(const SoundBase& sound) {
    for (int i = 0; i < port_.Length(); i++) {
        if (port_[i].sound == &sound) RemovePort(i);
    }
}

Ptr<host::SoundSource> SoundPlayer::GetAudioSource(const SoundBase& sound) const {
    for (const Port& port : port_) {
        if (port.sound == &sound) return port.component;
    }
    return nullptr;
}

void SoundPlayer::SetPortMax(int max) {
    UiThread::Run(
        [&] {
            for (int i = max; i < port_.Length(); i++) RemovePort(i);
            port_.Resize(max);
        },
        true);
}

void SoundPlayer::AddPlayingList(SoundBase& sound) {
    if (std::find(playingList_.begin(), playingList_.end(), &sound) == playingList_.end()) {
        playingList_.emplace_back(&sound);
    }
}

void SoundPlayer::RemovePlayingList(const SoundBase& sound) {
    std::erase_if(playingList_, [&](const Ptr<SoundBase>& other) { return other == &sound; });
}

void SoundPlayer::PlayJingle(Ptr<SoundBase> sound, int afterWait) {
    playJingleNow_ = true;
    const Guard done([&] { playJingleNow_ = false; });
    if (!sound) {
        EndJingle();
        return;
    }
    // A second jingle during the first keeps the saved volume: with 127 saved, volume_ is already
    // 0 and must not be saved in its place.
    if (jingleBgmVolume_ < 0) jingleBgmVolume_ = volume_[TYPE_BGM];
    jingleAfterWait_ = afterWait;
    for (const Ptr<SoundBase>& music : playingList_) {
        if (music->GetSoundType() != TYPE_BGM) continue;
        // The music runs on at volume 0, so its position is noted to go back to.
        music->playTimeReserve_ = music->GetTime();
        jinglePauseBgm_ = music;
    }
    jingleState_ = JingleState::Play;
    jingle_ = sound;
    SetVolume(TYPE_BGM, 0);
    Play(*sound);
}

void SoundPlayer::EndJingle() {
    // Set first, since SetTime would just reserve the position while the state is Play.
    jingleState_ = JingleState::None;
    if (jingle_) jingle_->Stop();
    jingle_ = nullptr;
    if (jingleBgmVolume_ < 0) return;
    for (const Ptr<SoundBase>& music : playingList_) {
        if (music->GetSoundType() == TYPE_BGM && !std::isnan(music->playTimeReserve_)) {
            music->SetTime(music->playTimeReserve_);
            music->playTimeReserve_ = SoundBase::NO_TIME;
        }
    }
    jinglePauseBgm_ = nullptr;
    // The volume returns after the jump in position, so the jump isn't heard.
    SetVolume(TYPE_BGM, std::exchange(jingleBgmVolume_, -1));
}

void SoundPlayer::UpdateJingle() {
    if (jingleState_ == JingleState::Play && (!jingle_ || jingle_->GetState() != SoundBase::PLAYING)) {
        jingleState_ = JingleState::End;
        jingle_ = nullptr;
        jingleEndTime_ = JSystem::CurrentTimeMillis();
    } else if (jingleState_ == JingleState::End) {
        const long long passed = JSystem::CurrentTimeMillis() - jingleEndTime_;
        // With a wait of 1000, an end at 5000 brings the music back at the first update from 6000
        // on. A clock set back makes passed negative and ends the wait at once.
        if (passed >= jingleAfterWait_ || passed < 0) PlayJingle(nullptr);
    }
}

void SoundPlayer::DropSilencedMusic(const SoundBase& next) {
    if (!jinglePauseBgm_ || jinglePauseBgm_ == &next) return;
    // Without a reserved position EndJingle leaves this music where it is.
    jinglePauseBgm_->playTimeReserve_ = SoundBase::NO_TIME;
    jinglePauseBgm_ = nullptr;
}

// Runs from the destructor of SoundBase, when the derived part is gone, so it must not call
// virtual methods of the sound such as Stop.
void SoundPlayer::Forget(const SoundBase& sound) {
    if (instance == nullptr) return;
    instance->RemovePlayingList(sound);
    if (instance->jingle_ == &sound) instance->jingle_ = nullptr;
    if (instance->jinglePauseBgm_ == &sound) instance->jinglePauseBgm_ = nullptr;
    if (instance->GetAudioSource(sound)) {
        UiThread::Run([&] { instance->RemovePort(sound); }, true);
    }
}

}  // namespace sorel::varnu::ui
