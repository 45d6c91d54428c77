/*
 * Runs a list of load tasks on the worker pool and waits for them. Add collects the tasks,
 * StartLoading marks and queues those that aren't complete, and Run carries each out on a worker.
 * The state of a task is all that connects them: the waiting loop and Progress both read it.
 * StartLoading blocks its thread until no task is loading.
 */
#include "storage/ResourceLoader.h"

#include <algorithm>

#include "base/java/JThread.h"
#include "host/threads/WorkerPool.h"
#include "storage/ThreadPool.h"

namespace sorel::varnu::util {
namespace {

using States = LoadTask::States;

constexpr int POLL_MILLIS = 10;

auto IsIn(States state) {
    return [state](const Ref<LoadTask>& task) { return task->state_ == state; };
}

void Run(LoadTask& task) {
    try {
        task.Execute();
        task.state_ = States::Complete;
    } catch (const std::exception&) {
        // The error is stored before the state changes, because the waiting thread reads it as
        // soon as no task is loading.
        task.error_ = std::current_exception();
        task.state_ = States::Failure;
    }
}

}  // namespace

void ResourceLoader::CheckField(bool hasObject, bool hasMember, const std::string& name) {
    if (!hasMember) throw ArgumentException("見つかりません");
    if (hasObject) return;
    const size_t point = name.rfind('.');
    const std::string path = point == std::string::npos ? "this" : name.substr(0, point);
    // Names the object that is missing, the last part before the member: "island.chips_" gives
    // "island", "a.b.c" gives "b", and a name without a point gives "this".
    throw ArgumentException(path.substr(path.rfind('.') + 1) + " を引数 obj に渡して下さい。");
}

void ResourceLoader::Add(LoadTask::Field field, int resRecord, Package res) {
    CheckField(true, field != nullptr, {});
    Add(MakeRef<LoadTask>(field, resRecord, std::move(res)));
}

void ResourceLoader::Add(LoadTask::Field field, const std::string& resName) {
    CheckField(true, field != nullptr, {});
    Add(MakeRef<LoadTask>(field, resName, nullptr));
}

void ResourceLoader::Add(LoadTask::TaskMethod method, const std::string& name) {
    Add(MakeRef<LoadTask>(std::move(method), name));
}

void ResourceLoader::Add(const Ref<LoadTask>& task) {
    const auto same = std::ranges::find_if(tasks_, [&](const Ref<LoadTask>& known) {
        // Name and field must both match. The new task takes the old one's position, so the order
        // stays.
        return known->Name == task->Name && known->FieldInfo == task->FieldInfo;
    });
    if (same == tasks_.end()) {
        tasks_.push_back(task);
    } else {
        *same = task;
    }
}

int ResourceLoader::Progress() const {
    const auto complete = std::ranges::count_if(tasks_, IsIn(States::Complete));
    // Failed tasks don't count, and the result is rounded down: two of three make 66. An empty
    // loader stays at 0.
    return tasks_.empty() ? 0 : static_cast<int>(complete * 100 / std::ssize(tasks_));
}

void ResourceLoader::StartLoading() {
    ThreadPool::SetThreadMin();
    for (const Ref<LoadTask>& task : tasks_) {
        // Calling again after a failure repeats only what didn't complete.
        if (task->state_ == States::Complete) continue;
        task->error_ = nullptr;
        // Set before queueing, or the loop below could find nothing loading and leave before a
        // worker had begun.
        task->state_ = States::Loading;
        host::WorkerPool::Queue([task] { Run(*task); });
    }
    while (std::ranges::any_of(tasks_, IsIn(States::Loading))) JThread::Sleep(POLL_MILLIS);
    // All tasks have ended by now, so one failure doesn't keep the others from loading.
    const auto failed = std::ranges::find_if(tasks_, IsIn(States::Failure));
    if (failed != tasks_.end()) std::rethrow_exception((*failed)->error_);
}

}  // namespace sorel::varnu::util
