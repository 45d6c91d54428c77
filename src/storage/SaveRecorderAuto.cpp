/*
 * Saves the game on a background thread while it keeps running. StartAutoSave starts the thread,
 * which repeats RunAutoSavePass until no newer request is pending. A pass packs the parts, checks
 * that the form still fits and hands the bytes to postSave. The game is read in short steps
 * between frames, so Packer compares two passes to find the parts that changed meanwhile, and
 * packs those under one lock. The flags asRuns_, asRedo_ and asCancel_ link the thread to its
 * callers.
 */
#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <numeric>
#include <utility>

#include "app/IApplication.h"
#include "app/form/FormBase.h"
#include "app/form/FormManagerBase.h"
#include "base/java/JThread.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "host/threads/Clock.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/SaveRecorder.h"

namespace sorel::varnu::ui {
namespace {

constexpr int LAST_TRY = 5;  // packs every part under one lock
constexpr int FORM_POLL_MILLIS = 100;

FormManagerBase& Forms() { return *FormManagerBase::GetInstance(); }

// The game is only ever read between its frames. One that is due runs before the next step.
template <class Step>
void BetweenFrames(Step step) {
    {
        // The inner scope ends before Yield, so a waiting frame finds the lock free; the guard
        // also frees it when the step throws.
        Forms().LockUpdate();
        const Guard unlock([] { Forms().UnlockUpdate(); });
        step();
    }
    JThread::Yield();
}

std::string Summary(const SaveRecorder::AutoSaveLogData& log, int64_t packMillis, int64_t totalMillis) {
    std::string text = fmt::format("try : {}\npack : {} ms\ntotal : {} ms", log.TryCount, packMillis, totalMillis);
    // SortByMisses has put the missed parts in front, so the first zero ends the list: ids 2,0,1
    // with misses 3,1,0 print "miss : 2,0".
    for (int i = 0; i < log.DataIds.Length() && log.DataMis[i] > 0; i++) {
        text += fmt::format("{}{}", i == 0 ? "\nmiss : " : ",", log.DataIds[i]);
    }
    if (log.LockTotalTime >= 1) text += fmt::format("\nlock : {} / {} ms", log.LockTime, log.LockTotalTime);
    return text;
}

}  // namespace

// One MakeSaveData. Parts that come out the same in two passes belong together; those that don't are packed again, all
// between the same two frames.
class SaveRecorder::Packer {
public:
    Packer(SaveRecorder& recorder, const PropertyBase& src, AutoSaveLogData& log)
        : recorder_(recorder), job_(recorder.asJob_), src_(src), log_(log) {
        BetweenFrames([&] { result_ = src.ToProperty(); });
        const int count = result_.bins.Length();
        earlier_ = later_ = Parts(count);
        log_ = {.DataIds = Array<int>(count), .DataMis = Array<int>(count)};
        std::iota(log_.DataIds.begin(), log_.DataIds.end(), 0);
    }

    std::optional<Property> Run() {
        while (!Stops()) {
            if (++log_.TryCount >= LAST_TRY) {
                // Gives each part a miss, so that the locked loop in PackChangingPartsTogether
                // takes them all.
                for (int& misses : log_.DataMis) misses++;
            }
            if (log_.TryCount > 1) {
                PackChangingPartsTogether();
            } else if (PackAll(earlier_)) {
                return SetBin(result_, earlier_);
            } else if (PackAll(later_)) {
                return SetBin(result_, later_);
            }
            // A stopped pass leaves old and new versions mixed, so it must not reach the
            // comparison.
            if (Stops()) break;
            if (CountMisses() == 0) return SetBin(result_, later_);
            SortByMisses();
            if (log_.TryCount >= LAST_TRY) throw Exception("serialize failure (full syncro)");
        }
        return std::nullopt;
    }

private:
    bool Stops() const { return stuck_ || recorder_.IsBreak(); }

    bool WaitForTurn() {
        stuck_ = Stops() || !Forms().WaitLateUpdate();
        if (!stuck_) recorder_.WaitSaveForm();
        return !Stops();
    }

    void BeginPass() {
        if (job_.prePack && !Stops()) job_.prePack();
        CopyProperty(result_, src_);
    }

    void EndPass(const Parts& parts) {
        if (job_.postPack && !Stops()) BetweenFrames([&] { job_.postPack(parts); });
    }

    // True when all parts are there, and no frame came between them.
    bool PackAll(Parts& parts) {
        if (!WaitForTurn()) return false;
        int64_t frame = 0;
        BetweenFrames([&] {
            frame = Forms().GetUpdateStartTime();
            BeginPass();
        });
        for (const int id : log_.DataIds) {
            if (Stops()) return false;
            try {
                BetweenFrames([&] { parts[id] = job_.pack(id); });
            } catch (const std::exception&) {
                // It counts as changed, and fails the save when it fails again.
            }
        }
        EndPass(parts);
        const bool complete = std::ranges::all_of(parts, &std::optional<Bytes>::has_value);
        // The update start time still equals the one read at the beginning, so the parts belong to
        // one moment and need no second pass.
        return complete && !Stops() && Forms().GetUpdateStartTime() == frame;
    }

    void PackChangingPartsTogether() {
        if (!WaitForTurn()) return;
        int next = 0;
        {
            Forms().LockUpdate();
            const Guard unlock([&] { log_.LockTotalTime += log_.LockTime = Forms().UnlockUpdate(); });
            BeginPass();
            // Misses are not reset, so a part that changed once stays in this locked group on
            // later tries. With parts 0, 1, 2 and a change in part 1, the order becomes 1, 0, 2
            // and the next try packs 1 here.
            for (; next < log_.DataIds.Length() && log_.DataMis[next] > 0 && !Stops(); next++) {
                const int id = log_.DataIds[next];
                // Both versions are set alike, because no frame can change the game between parts
                // packed under one lock; CountMisses then finds them equal.
                earlier_[id] = later_[id] = job_.pack(id);
            }
        }
        for (; next < log_.DataIds.Length() && !Stops(); next++) {
            const int id = log_.DataIds[next];
            // The last version moves to earlier_ and the new one to later_, so CountMisses
            // compares two neighbouring passes. An exception from pack isn't caught here and ends
            // the save.
            BetweenFrames([&] { earlier_[id] = std::exchange(later_[id], job_.pack(id)); });
        }
        EndPass(later_);
    }

    int CountMisses() {
        int missed = 0;
        for (int i = 0; i < log_.DataIds.Length(); i++) {
            const int id = log_.DataIds[i];
            if (!later_[id] || earlier_[id] != later_[id]) log_.DataMis[i]++, missed++;
        }
        return missed;
    }

    void SortByMisses() {
        for (int i = 1; i < log_.DataIds.Length(); i++) {
            for (int j = i; j > 0 && log_.DataMis[j - 1] < log_.DataMis[j]; j--) {
                std::swap(log_.DataMis[j - 1], log_.DataMis[j]);
                std::swap(log_.DataIds[j - 1], log_.DataIds[j]);
            }
        }
    }

    SaveRecorder& recorder_;
    // Refers to asJob_, which StartAutoSave replaces only while no save runs.
    const Job& job_;
    const PropertyBase& src_;
    AutoSaveLogData& log_;
    Property result_;
    Parts earlier_, later_;
    bool stuck_ = false;  // the UI thread waits for something, and no frame ends
};

std::optional<Property> SaveRecorder::MakeSaveData(const PropertyBase& src, AutoSaveLogData& log) {
    return Packer(*this, src, log).Run();
}

void SaveRecorder::StartAutoSave(Job job) {
    const std::lock_guard hold(lock_);
    asForms_.clear();
    for (int i = 0; i < Forms().GetFormsNum(); i++) {
        if (Forms().GetForm(i)->IsAlive()) asForms_.emplace_back(Forms().GetForm(i));
    }
    // A running save keeps its job and merely makes another pass.
    asRedo_ = asRuns_.load();
    if (asRuns_) return;
    asJob_ = std::move(job);
    asRuns_ = asCheckSaveForm_ = true;
    JThread([this] { RunAutoSave(); }).Start();
}

// Whoever sees that it has ended may destroy the recorder, so that is the last thing it does.
void SaveRecorder::RunAutoSave() {
    bool runs = true;
    // Acts only when an exception ended the loop, and after the handler below has finished with
    // asJob_. After a normal end ContinuesAutoSave has cleared asRuns_ and the recorder may be
    // gone, so it must not be touched.
    const Guard end([&] {
        if (runs) asRuns_ = false;
    });
    try {
        while (runs) {
            RunAutoSavePass();
            runs = ContinuesAutoSave();
        }
    } catch (const std::exception& e) {
        Swallow(e, "The automatic save");
        if (asJob_.log) VarnuPlugin::ShowToast(Describe(e), 0);
    }
}

// Under the lock, so that a request finds either a save that will start over or none.
bool SaveRecorder::ContinuesAutoSave() {
    const std::lock_guard hold(lock_);
    return asRuns_ = asRedo_ && !asCancel_;
}

void SaveRecorder::RunAutoSavePass() {
    asCheckSaveForm_ = true;
    const int64_t begin = host::Clock::SteadyMillis();
    BetweenFrames([&] {
        PreSaveGame();
        if (asJob_.preSave) asJob_.preSave();
        // Cleared in the same gap in which the game prepares: a request made before is met by this
        // pass, a later one brings another.
        asRedo_ = false;
    });
    if (asCancel_) return;
    const int64_t packBegin = host::Clock::SteadyMillis();
    AutoSaveLogData log;
    const std::optional<Property> data = MakeSaveData(*asJob_.property, log);
    const int64_t packMillis = host::Clock::SteadyMillis() - packBegin;
    // Comes before the test of data, so a cancelled save or a changed form ends quietly, while
    // stuck frames raise the exception.
    if (!CheckSaveForm() || IsBreak()) return;
    if (!data) throw Exception("The game wasn't saved: its frames stand still.");
    asCheckSaveForm_ = false;
    if (asJob_.postSave) asJob_.postSave(data->ToByteArray());
    PostSaveGame();
    if (asJob_.log && !IsBreak())
        VarnuPlugin::ShowToast(Summary(log, packMillis, host::Clock::SteadyMillis() - begin), 0);
}

// asCancel_ stays set until the thread has ended, and is cleared afterwards so that the next save
// can run. hasEnded takes lock_, so it can't see a normal end before ContinuesAutoSave has let go
// of the mutex.
void SaveRecorder::CancelAutoSave() {
    const auto hasEnded = [&] {
        const std::lock_guard hold(lock_);
        return !asRuns_;
    };
    if (hasEnded()) return;
    asCancel_ = true;
    const Guard end([&] { asCancel_ = false; });
    IApplication::GetCurrentApp()->Wait(hasEnded, 1, 0);
}

bool SaveRecorder::IsAutoSaving() { return asRuns_ && asCheckSaveForm_ && CheckSaveForm(); }

bool SaveRecorder::CheckSaveForm() {
    const auto check = [&] {
        const Ref<FormBase> top = Forms().GetTopForm();
        return top && std::ranges::any_of(asForms_, [&](const Weak<FormBase>& form) { return form == top; });
    };
    return UiThread::Run(check, true);
}

// Another form may cover the saving one for a while, so this waits for it to return. With fewer
// than two forms nothing is left to uncover, and the exception ends the save.
void SaveRecorder::WaitSaveForm() {
    while (!asCancel_ && !CheckSaveForm()) {
        if (UiThread::Run([] { return Forms().GetFormsNum(); }, true) < 2) {
            throw Exception("serialize failure (changed form)");
        }
        JThread::Sleep(FORM_POLL_MILLIS);
    }
}

}  // namespace sorel::varnu::ui
