/*
 * Orders the saves of a game and packs the ones that are made at once. A save request moves to the
 * UI thread, where it either runs the game's hooks under the update lock or sets a flag that a
 * forced Unlock picks up later. The game's OnSaveGame then hands its data to the packing SaveGame,
 * which goes to SaveNow or starts the background save.
 */
#include "storage/SaveRecorder.h"

#include <mutex>
#include <utility>

#include "app/IApplication.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "online/client/VarnuBase.h"

namespace sorel::varnu::ui {
namespace {

// Recurses through the nested properties and leaves the byte blocks of dst alone at each level.
// The Resize comes first so that every dst.pros[i] exists.
void CopyValues(Property& dst, Property&& src) {
    dst.ints = std::move(src.ints);
    dst.lngs = std::move(src.lngs);
    dst.strs = std::move(src.strs);
    dst.pros.present = src.pros.present;
    dst.pros.Resize(src.pros.Length());
    for (int i = 0; i < src.pros.Length(); i++) CopyValues(dst.pros[i], std::move(src.pros[i]));
}

}  // namespace

SaveRecorder::~SaveRecorder() { CancelAutoSave(); }

void SaveRecorder::Lock() {
    const std::lock_guard hold(lock_);
    // The owning thread passes straight through, so locks nest: two calls of Lock need two of
    // Unlock, unless one is forced.
    unlocked_.WaitUntil([&] { return lockThreadCount_ == 0 || lockThread_ == host::Thread::Current(); });
    lockThread_ = host::Thread::Current();
    lockThreadCount_++;
}

void SaveRecorder::Unlock(bool forced) {
    {
        const std::lock_guard hold(lock_);
        lockThreadCount_ = forced ? 0 : std::max(0, lockThreadCount_ - 1);
        if (lockThreadCount_ == 0) unlocked_.NotifyAll();
    }
    if (!forced) return;
    for (const bool automatic : {false, true}) {
        try {
            // The flag is cleared before saving, so a save that throws isn't repeated on the next
            // forced unlock. The catch lets the automatic save run even if the manual one failed.
            if (std::exchange(saveReserve_[automatic], false)) SaveGame(automatic, true);
        } catch (const std::exception& e) {
            Swallow(e, "A reserved save");
        }
    }
}

void SaveRecorder::SaveGame(bool automatic, bool immediate) {
    const auto save = [&] {
        Lock();
        // Releases the lock even if a hook throws. It isn't forced, so it doesn't start reserved
        // saves from within a save.
        const Guard unlock([&] { Unlock(); });
        VarnuBase& client = VarnuBase::GetInstance();
        if (!automatic) CancelAutoSave();
        client.OnSaveGameBegin();
        PreSaveGame();
        OnSaveGame(automatic);
        PostSaveGame();
        client.OnSaveGameEnd();
    };
    const auto request = [&] {
        if (!immediate) {
            saveReserve_[automatic] = true;
            return;
        }
        save();
        IApplication::GetCurrentApp()->StartAsyncConnectThread();
    };
    UiThread::Run(request, true);
}

void SaveRecorder::SaveSystem() {
    UiThread::Run([&] { OnSaveSystem(); }, true);
}

void SaveRecorder::SaveGame(bool automatic, PropertyBase& property, PackMethod packMethod, PreSaveMethod preSaveMethod,
                            PostSaveMethod postSaveMethod, PrePackMethod prePackMethod, PostPackMethod postPackMethod,
                            bool log) {
    Job job{&property,
            std::move(packMethod),
            std::move(preSaveMethod),
            std::move(postSaveMethod),
            std::move(prePackMethod),
            std::move(postPackMethod),
            log};
    // During termination even an automatic save is packed right here.
    if (!automatic || IApplication::GetCurrentApp()->IsTermination()) return SaveNow(job);
    UiThread::Run([&] { StartAutoSave(std::move(job)); }, true);
}

void SaveRecorder::SaveNow(const Job& job) {
    CancelAutoSave();
    auto& bins = job.property->bins;
    // Puts the earlier blocks back on every way out, exceptions included; the packed ones only
    // need to last until ToByteArray has run.
    const Guard restore([&, before = bins] { bins = before; });
    if (job.preSave) job.preSave();
    if (job.prePack) job.prePack();
    for (int id = 0; id < bins.Length(); id++) bins[id] = job.pack(id);
    if (job.postPack) job.postPack(bins);
    if (job.postSave) job.postSave(job.property->ToByteArray());
}

void SaveRecorder::CopyProperty(Property& dst, const PropertyBase& src) { CopyValues(dst, src.ToProperty()); }

Property& SaveRecorder::SetBin(Property& dst, const Parts& src) {
    // dst needs at least as many blocks as src; further ones keep their content.
    for (int id = 0; id < src.Length(); id++) dst.bins[id] = src[id];
    return dst;
}

}  // namespace sorel::varnu::ui
