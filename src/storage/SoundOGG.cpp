/*
 * Plays a packaged clip through a port of the SoundPlayer. Play runs Start on the UI thread, which
 * gets a port, sets up its source and starts it. Stop gives the port back, and looping sounds also
 * enter and leave the player's playing list. Errors while starting, stopping or setting the volume
 * are swallowed, so the caller goes on without the sound.
 */
#include "storage/SoundOGG.h"

#include <algorithm>
#include <cmath>

#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "codec/InputStream.h"
#include "core/Swallow.h"
#include "host/sound/SoundClip.h"
#include "host/sound/SoundSource.h"
#include "host/threads/UiThread.h"
#include "storage/SoundPlayer.h"

namespace sorel::varnu::ui {

namespace {

float Level(int volume) {
    // In the editor a tenth remains, rounded down: 255 becomes 25.
    if (Config::HOST_EDITOR) volume = volume * 10 / 100;
    if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return static_cast<float>(volume) / 255;
    return volume > 254 ? 1 : Graph::Easing(0.0F, 0.6F, 204.0F, static_cast<float>(volume), -50.0F);
}

}  // namespace

SoundOGG::~SoundOGG() = default;

Ref<SoundBase> SoundOGG::Load(const std::string& file) {
    // "bgm/title.ogg" loads as "bgm/title"; a name without a dot stays whole, as rfind then gives
    // npos.
    const std::string path = file.substr(0, file.rfind('.'));
    Ref<host::SoundClip> clip = UiThread::Run([&] { return host::SoundClip::Load(path); }, true);
    return MakeRef<SoundOGG>(std::move(clip), SoundPlayer::TYPE_SE, SoundPlayer::LOOP_NONE);
}

Ref<SoundBase> SoundOGG::Load(InputStream&) {
    throw NotSupportedException("load:ストリームからのロードは対応していません。");
}
Ref<SoundBase> SoundOGG::Load(const Bytes&) {
    throw NotSupportedException("load:バイナリからのロードは対応していません。");
}

void SoundOGG::Play(int volume, bool mute) {
    try {
        UiThread::Run([&] { Start(volume, mute); }, true);
    } catch (const std::exception& e) {
        Swallow(e, name_);
        Stop();
    }
}

void SoundOGG::Start(int volume, bool mute) {
    SoundPlayer& player = SoundPlayer::GetInstance();
    const auto takeStartPosition = [&] {
        // Hands out the reserved position once; a start that finds no port doesn't get this far
        // and keeps it for the next.
        return std::isnan(playTimeReserve_) ? 0 : std::exchange(playTimeReserve_, NO_TIME);
    };
    if (GetState() == PLAYING) {
        SetVolume(volume, mute);
        player.GetAudioSource(*this)->SetPosition(takeStartPosition());
        return;
    }
    Stop();
    if (type_ == SoundPlayer::TYPE_SE) {
        // A muted effect is not started at all, while muted looping music takes a port at level 0,
        // so that unmuting can bring it back.
        if (mute) return;
        priority_ = loop_ != SoundPlayer::LOOP_NONE ? MAX_PRIORITY : MIN_PRIORITY;
    } else {
        player.DropSilencedMusic(*this);
        priority_ = loop_ != SoundPlayer::LOOP_NONE ? MAX_PRIORITY : NORM_PRIORITY;
    }
    const int port = player.GetPort(priority_);
    if (port < 0) return;

    // The port comes first, because SetVolume and GetAudioSource find the source through it. The
    // source is reused, so volume, loop, pitch and position are set anew before Play.
    player.SetPort(port, *this);
    SetVolume(volume, mute);
    const Ptr<host::SoundSource> track = player.GetAudioSource(*this);
    track->SetLoop(loop_ != SoundPlayer::LOOP_NONE);
    if (loop_ != SoundPlayer::LOOP_NONE) player.AddPlayingList(*this);
    track->SetPitch(pitch_);
    track->SetPosition(takeStartPosition());
    track->Play();
}

void SoundOGG::SetVolume(int volume, bool mute) {
    try {
        // On the linear scale, volume 127 with base volume 128 gives 0.498 * 0.502 = 0.25.
        const float level = mute ? 0 : Level(volume) * static_cast<float>(baseVolume_) / 255;
        OnTrack([level](host::SoundSource& track) { track.SetVolume(std::clamp(level, 0.0F, 1.0F)); });
    } catch (const std::exception& e) {
        Swallow(e, name_);
        Stop();
    }
}

void SoundOGG::Stop() {
    try {
        OnTrack([&](host::SoundSource& track) {
            track.Stop();
            SoundPlayer::GetInstance().RemovePort(*this);
        });
        if (loop_ != SoundPlayer::LOOP_NONE) SoundPlayer::GetInstance().RemovePlayingList(*this);
    } catch (const std::exception& e) {
        Swallow(e, name_);
    }
}

void SoundOGG::Dispose() {
    // Stop comes first, so the port lets go of the clip before data_ does.
    Stop();
    SoundBase::Dispose();
}

int SoundOGG::GetState() const {
    if (!data_) return NO_DATA;
    bool playing = false;
    OnTrack([&](host::SoundSource& track) { playing = track.IsPlaying(); });
    return playing ? PLAYING : PAUSED;
}

}  // namespace sorel::varnu::ui
