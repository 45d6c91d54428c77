#pragma once

#include <array>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {
class SoundSource;
}

namespace sorel::varnu::ui {

class SoundBase;

// Plays sounds on a fixed number of ports. A sound that finds no free port is not played; a playing one is never
// displaced. Background music and effects have a volume and a mute switch each; changing them reaches the looping
// sounds at once. A jingle silences the music while it plays, and the music then goes on where it was.
class SoundPlayer {
public:
    enum : int { TYPE_BGM = 0, TYPE_SE = 1, TYPE_MAX = 2 };
    enum : int { LOOP_NONE = 0, LOOP_INFINITY = -1, LOOP_MAX = 255 };
    static constexpr int MAX_VOLUME = 255;
    static constexpr int MAX_PRIO = 255;
    enum class JingleState { None = 0, Play = 1, End = 2 };

    struct Port {
        Ref<host::SoundSource> component;
        Ptr<SoundBase> sound;  // null: free
    };

    static SoundPlayer& GetInstance();
    static void Init(bool usePort);  // starts anew
    void Dispose();
    SoundPlayer(const SoundPlayer&) = delete;
    SoundPlayer& operator=(const SoundPlayer&) = delete;
    ~SoundPlayer();

    void Play(SoundBase& sound);
    void Stop(SoundBase& sound);
    void StopAll();

    // The type is TYPE_BGM or TYPE_SE, the volume 0 to MAX_VOLUME, the master factor 0 or 1.
    void SetVolume(int type, int volume);
    int GetVolume(int type) const { return volume_[type]; }
    void SetMute(int type, bool mute);
    bool IsMute(int type) const { return mute_[type]; }
    void ReflectVolumeAndMute();
    void SetMasterVolume(int type, int vol);

    void Suspend() { suspend2_ = true; }
    void Resume() { suspend2_ = false; }

    // A free port, or -1.
    int GetPort(int priority);
    void SetPort(int port, SoundBase& sound);
    void RemovePort(int port);
    void RemovePort(const SoundBase& sound);
    Ptr<host::SoundSource> GetAudioSource(const SoundBase& sound) const;
    void SetPortMax(int max);
    int GetPortMax() const { return port_.Length(); }

    // The looping sounds that were started and not stopped.
    void AddPlayingList(SoundBase& sound);
    void RemovePlayingList(const SoundBase& sound);
    const std::vector<Ptr<SoundBase>>& GetPlayingList() const { return playingList_; }

    // Plays a jingle; the music comes back that many milliseconds after its end. Null ends the jingle now.
    void PlayJingle(Ptr<SoundBase> sound, int afterWait = 1000);
    void UpdateJingle();  // once a frame
    JingleState GetJingleState() const { return jingleState_; }

    bool IsSilentMode() const { return false; }
    bool IsOtherAudioPlay() const { return isOtherAudioPlay_; }
    void UpdateOtherAudioPlay() {}

    // Other music than the one that a jingle silenced begins: the silenced one needn't come back.
    void DropSilencedMusic(const SoundBase& next);

    // A sound goes away.
    static void Forget(const SoundBase& sound);

private:
    SoundPlayer();
    void ApplyVolume(int type);
    void EndJingle();

    Array<int> volume_{127, 127};
    Array<bool> mute_{false, false};
    Array<int> masterVolume_{1, 1};
    Array<Port> port_;
    std::vector<Ptr<SoundBase>> playingList_;
    bool isSilentMode_ = false;
    bool isOtherAudioPlay_ = false;
    bool suspend2_ = false;

    JingleState jingleState_ = JingleState::None;
    Ptr<SoundBase> jingle_;
    long long jingleEndTime_ = 0;
    int jingleBgmVolume_ = -1;
    Ptr<SoundBase> jinglePauseBgm_;
    int jingleAfterWait_ = 20;
    bool playJingleNow_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SoundPlayer;
}
