#pragma once

#include <functional>
#include <limits>
#include <string>

#include "core/Ref.h"

namespace sorel::host {
class SoundClip;
class SoundSource;
}  // namespace sorel::host

namespace sorel::varnu::ui {

// One loaded sound. It is heard while it holds a port of the SoundPlayer, and gives the port back when it ends. Any
// thread may call; what reaches the host runs on the UI thread, and the caller waits for it.
class SoundBase {
public:
    enum : int { NO_DATA = 0, READY = 1, PLAYING = 2, PAUSED = 3 };
    enum : int { MIN_PRIORITY = 0, NORM_PRIORITY = 1, MAX_PRIORITY = 2 };
    enum : int { EVENT_END = -1, EVENT_LOOP = -2, EVENT_PAUSE = -3 };
    static constexpr int MAX_VOLUME_SPF = 127;

    SoundBase(Ref<host::SoundClip> data, int type, int loop);  // SoundPlayer has the types and loop counts
    SoundBase(const SoundBase&) = delete;
    SoundBase& operator=(const SoundBase&) = delete;
    virtual ~SoundBase();

    virtual void Play(int volume, bool mute) = 0;
    virtual void SetVolume(int volume, bool mute) = 0;
    virtual void Stop() = 0;
    virtual void Dispose();
    virtual int GetState() const = 0;  // PAUSED also when it has ended

    const std::string& GetName() const { return name_; }
    void SetName(const std::string& name) { name_ = name; }
    int GetSoundType() const { return type_; }
    void SetSoundType(int type) { type_ = type; }
    int GetLoop() const { return loop_; }
    void SetLoop(int loop);
    float GetPitch() const { return pitch_; }
    void SetPitch(float pitch);
    int GetPriority() const { return priority_; }
    int GetBaseVolume() const { return baseVolume_; }
    void SetBaseVolume(int volume);  // 0 to 255, on top of the volume of the sound's type
    const Ref<host::SoundClip>& GetData() const { return data_; }

    // The position in seconds, NaN while the sound holds no port. A position set then is where the next start begins.
    float GetTime() const;
    void SetTime(float seconds);

    std::string ToString() const;

protected:
    friend class SoundPlayer;
    static constexpr float NO_TIME = std::numeric_limits<float>::quiet_NaN();

    // Runs it on the UI thread with the source that plays the sound; not at all when no port holds it.
    void OnTrack(const std::function<void(host::SoundSource&)>& use) const;

    std::string name_;
    Ref<host::SoundClip> data_;
    int type_;
    int loop_;
    int priority_ = NORM_PRIORITY;
    float pitch_ = 1;
    int baseVolume_ = 255;
    float playTimeReserve_ = NO_TIME;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SoundBase;
}
