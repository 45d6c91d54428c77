#pragma once

#include <array>
#include <atomic>
#include <functional>
#include <optional>

#include "codec/Property.h"
#include "host/threads/Condition.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"
#include "storage/SaveRecorderBase.h"

namespace sorel::varnu::form {
class FormBase;
}

namespace sorel::varnu::ui {

// Saves a game whose state is a bag with a byte block for each of its parts: at once, after the frame's update, or in
// the background while the game goes on. A game derives from it, and its OnSaveGame calls the SaveGame that packs.
//
// In the background every callback up to the packing runs under the update lock, one part at a time, and so must not
// wait for the UI thread. A class that overrides the hooks calls CancelAutoSave in its destructor.
class SaveRecorder : public SaveRecorderBase {
public:
    using Parts = Array<std::optional<Bytes>>;
    using PackMethod = std::function<std::optional<Bytes>(int id)>;
    using PreSaveMethod = std::function<void()>;
    using PostSaveMethod = std::function<void(const Bytes& save)>;
    using PrePackMethod = std::function<void()>;  // before each pass over the parts
    using PostPackMethod = std::function<void(const Parts& data)>;

    struct AutoSaveLogData {
        int64_t LockTotalTime = 0;  // that frames waited while changing parts were packed, in ms
        int64_t LockTime = 0;       // the last time
        int TryCount = 0;
        Array<int> DataIds;  // the parts, those that changed most often first
        Array<int> DataMis;  // how often
    };

    explicit SaveRecorder(bool existAutoSave) : existAutoSave_(existAutoSave) {}
    ~SaveRecorder() override;

    void SaveGame(bool automatic, bool immediate);  // not immediate: after the frame's update
    void SaveSystem();
    // All callbacks but the first may be empty. log: a toast tells how an automatic save went.
    void SaveGame(bool automatic, PropertyBase& property, PackMethod packMethod, PreSaveMethod preSaveMethod,
                  PostSaveMethod postSaveMethod, PrePackMethod prePackMethod, PostPackMethod postPackMethod, bool log);

    void Lock() override;
    void Unlock(bool forced) override;
    void Unlock() { Unlock(false); }

    void CancelAutoSave();  // and waits for its thread
    bool IsAutoSaving();    // its data isn't handed over yet
    bool IsBreak() const { return asCancel_ || asRedo_; }

    // Parts that belong together, though frames ran between them. None after a cancel or a new request.
    std::optional<Property> MakeSaveData(const PropertyBase& src, AutoSaveLogData& log);
    bool CheckSaveForm();  // the top form was there when the save was asked for
    void WaitSaveForm();
    static void CopyProperty(Property& dst, const PropertyBase& src);  // all but the byte blocks
    static Property& SetBin(Property& dst, const Parts& src);

protected:
    virtual void OnSaveGame(bool automatic) = 0;
    virtual void OnSaveSystem() = 0;
    virtual void PreSaveGame() {}
    virtual void PostSaveGame() {}

    const bool existAutoSave_;

private:
    class Packer;
    struct Job {
        Ptr<PropertyBase> property;
        PackMethod pack;
        PreSaveMethod preSave;
        PostSaveMethod postSave;
        PrePackMethod prePack;
        PostPackMethod postPack;
        bool log = false;
    };

    void SaveNow(const Job& job);
    void StartAutoSave(Job job);
    void RunAutoSave();
    void RunAutoSavePass();
    bool ContinuesAutoSave();

    std::array<bool, 2> saveReserve_{};  // manual, automatic; of the UI thread, as all saves that aren't automatic

    host::Lock lock_;  // of the next four
    host::Condition unlocked_{lock_};
    host::Thread lockThread_;
    int lockThreadCount_ = 0;
    std::atomic<bool> asRuns_ = false;

    std::vector<Weak<form::FormBase>> asForms_;  // of the UI thread
    Job asJob_;                                  // doesn't change while the automatic save runs
    std::atomic<bool> asRedo_ = false;
    std::atomic<bool> asCancel_ = false;
    std::atomic<bool> asCheckSaveForm_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::SaveRecorder;
}
