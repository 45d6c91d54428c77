#pragma once

#include "core/Array.h"
#include "storage/SoundBase.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::ui {

// A packaged OGG clip.
class SoundOGG : public SoundBase {
public:
    SoundOGG(Ref<host::SoundClip> data, int type, int loop) : SoundBase(std::move(data), type, loop) {}
    ~SoundOGG() override;

    // A sound effect that plays once. Without such a file it is a sound without data.
    static Ref<SoundBase> Load(const std::string& file);

    // Streams and bytes are not supported: both throw.
    [[noreturn]] static Ref<SoundBase> Load(java::io::InputStream& stream);
    [[noreturn]] static Ref<SoundBase> Load(const Bytes& data);

    void Play(int volume, bool mute) override;
    void SetVolume(int volume, bool mute) override;
    void Stop() override;
    void Dispose() override;
    int GetState() const override;

private:
    void Start(int volume, bool mute);
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SoundOGG;
}
