#pragma once

#include <vector>

#include "storage/LoadTask.h"

namespace sorel::varnu::util {

// Collects loads and runs them one after another on the thread pool, while the frames show how far they are. All tasks
// are added before the loading starts; one for the same field, or of the same name, takes the earlier one's place.
class ResourceLoader {
public:
    using Package = Ref<ui::ResourceManager>;

    void Add(LoadTask::Field field, int resRecord, Package res = nullptr);
    void Add(LoadTask::Field field, const std::string& resName);
    void Add(LoadTask::TaskMethod method, const std::string& name);

    // The field of an object that may be missing; the name, such as "island.chips_", is for the failure's text.
    template <class Owner>
    static LoadTask::Field GetField(Owner* obj, Package Owner::*member, const std::string& name) {
        CheckField(obj != nullptr, member != nullptr, name);
        return &(obj->*member);
    }

    int Progress() const;  // percent

    // For a worker. Runs all that isn't complete, and then throws the first failure, if there was one.
    void StartLoading();

private:
    static void CheckField(bool hasObject, bool hasMember, const std::string& name);
    void Add(const Ref<LoadTask>& task);

    std::vector<Ref<LoadTask>> tasks_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ResourceLoader;
}
