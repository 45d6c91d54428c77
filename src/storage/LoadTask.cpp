#include "storage/LoadTask.h"

#include "host/threads/UiThread.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::util {

LoadTask::LoadTask(Field field, int resRecord, Ref<ResourceManager> res)
    : FieldInfo(field), ResRecord(resRecord), Resource(std::move(res)) {}

LoadTask::LoadTask(Field field, std::string resDirectory, Ref<ResourceManager> res)
    : FieldInfo(field), ResDirectory(std::move(resDirectory)), Resource(std::move(res)) {}

LoadTask::LoadTask(TaskMethod method, std::string name) : Name(std::move(name)), Method(std::move(method)) {}

// The field belongs to the UI thread, whose frames may ask it meanwhile.
void LoadTask::Execute() const {
    constexpr int ARCHIVE_STORE = 1;
    if (!FieldInfo) {
        if (Method) Method(Name);
        return;
    }
    if (UiThread::Run([&] { return *FieldInfo != nullptr; }, true)) return;
    const Ref<ResourceManager> package = Resource ? Resource : MakeRef<ResourceManager>();
    if (ResRecord == -1) {
        package->Load(ResDirectory);
    } else {
        package->Load(RecordStore::ReadRecord(ARCHIVE_STORE, ResRecord));
    }
    UiThread::Run([&] { *FieldInfo = package; }, true);
}

}  // namespace sorel::varnu::util
