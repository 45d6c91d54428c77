#pragma once

#include <cstdint>
#include <vector>

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace sorel::host {

// Where all sources sound: the default device. Without one, headless and on the virtual clock nothing is heard, and the
// sources advance by the samples that are taken as time passes.
class SoundDevice {
public:
    static SoundDevice& GetInstance();

    unsigned AddSource();
    void RemoveSource(unsigned source);
    void CatchUp();  // before a source is asked or changed

    float TakePeak();  // the loudest sample since the last call, where nothing is heard

private:
    SoundDevice();
    ~SoundDevice();

    bool IsAnyPlaying() const;

    ALCdevice_struct* device_ = nullptr;
    ALCcontext_struct* context_ = nullptr;
    bool isSilent_;
    int64_t sounded_ = 0;  // microseconds
    float peak_ = 0;
    std::vector<unsigned> sources_;
};

}  // namespace sorel::host
