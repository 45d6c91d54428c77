#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <string>

#include "core/Ref.h"

namespace sorel::varnu::ui {
class ResourceManager;
}

namespace sorel::varnu::util {

// One step of a loading screen: a package goes into a field that is still empty, or a method is called.
class LoadTask {
public:
    enum class States { None, Loading, Complete, Failure };
    using TaskMethod = std::function<void(const std::string& name)>;
    using Field = Ptr<Ref<ui::ResourceManager>>;

    // From a record of store 1, or from a folder. res: the package to load into; null for a new one.
    LoadTask(Field field, int resRecord, Ref<ui::ResourceManager> res);
    LoadTask(Field field, std::string resDirectory, Ref<ui::ResourceManager> res);
    LoadTask(TaskMethod method, std::string name);

    void Execute() const;  // on the calling thread

    std::string Name;
    Field FieldInfo;
    int ResRecord = -1;
    std::string ResDirectory;
    TaskMethod Method;
    Ref<ui::ResourceManager> Resource;

    std::atomic<States> state_ = States::None;
    std::exception_ptr error_;  // set before the state says Failure
};

}  // namespace sorel::varnu::util
