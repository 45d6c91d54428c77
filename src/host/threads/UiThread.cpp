/*
 * Runs a task at once when the caller counts as the UI thread, and otherwise adds it to the served
 * UiTasks.
 */
#include "host/threads/UiThread.h"

#include "core/Swallow.h"
#include "host/threads/Thread.h"
#include "host/threads/UiTasks.h"

namespace sorel::host {
namespace {

UiTasks* served = nullptr;
Thread server;

}  // namespace

bool UiThread::IsCurrent() { return served == nullptr || server == Thread::Current(); }

void UiThread::Serve(UiTasks& tasks) {
    server = Thread::Current();
    served = &tasks;
}

void UiThread::Resign(const UiTasks& tasks) {
    // Resigning for tasks that have been replaced changes nothing, so a later Serve stays in
    // force.
    if (served == &tasks) served = nullptr;
}

void UiThread::RunTask(const std::function<void()>& task, bool wait) {
    if (!IsCurrent()) {
        // Both threads would wait for each other. Without wait the task is merely queued, which is
        // harmless.
        if (wait && holds > 0) {
            throw InvalidOperationException("A thread that holds up the UI thread can't wait for it.");
        }
        return served->Add(task, wait);
    }
    if (wait) return task();
    try {
        task();
    } catch (const std::exception& error) {
        Swallow(error, "RunOnUiThread");
    }
}

}  // namespace sorel::host
