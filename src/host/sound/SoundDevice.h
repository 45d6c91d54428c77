#pragma once

#include <cstdint>
#include <vector>

struct ALCdevice_struct;
struct ALCcontext_struct;

namespace sorel::host {

class SoundStream;

// Where all sources sound: the default device. Without one, headless and on the virtual clock nothing is heard, and the
// sources advance by the samples that are taken as time passes.
class SoundDevice {
public:
    static SoundDevice& GetInstance();

    unsigned AddSource();
    void RemoveSource(unsigned source);
    void AddStream(SoundStream& stream) { streams_.push_back(&stream); }
    void RemoveStream(SoundStream& stream) { std::erase(streams_, &stream); }
    void CatchUp();             // before a source is asked or changed
    static void FeedStreams();  // by whoever holds the UI thread, all the time

    float TakePeak();  // the loudest sample since the last call, where nothing is heard
    bool IsHeard() const { return !isSilent_ || isMeasured_; }

private:
    SoundDevice();
    ~SoundDevice();

    bool IsAnyPlaying() const;

    ALCdevice_struct* device_ = nullptr;
    ALCcontext_struct* context_ = nullptr;
    bool isSilent_;
    bool isMeasured_ = false;  // somebody takes peaks
    int64_t sounded_ = 0;      // microseconds
    float peak_ = 0;
    std::vector<unsigned> sources_;
    inline static std::vector<SoundStream*> streams_;
};

}  // namespace sorel::host
