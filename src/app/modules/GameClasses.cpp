/*
 * Prepares a module for its run: finds the assembly it belongs to, creates its services, resets
 * its static fields and loads its resource packages.
 */
#include "app/modules/GameClasses.h"

#include "app/IApplication.h"
#include "app/modules/ApplicationManager.h"
#include "app/modules/InterfaceBase.h"
#include "base/java/StringEx.h"
#include "base/reflect/ReflectionUtil.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

Assembly& IApplication::GetEntryAssembly() {
    if (const Ptr<Assembly> contained = ApplicationManager::Current()) return *contained;
    const Ptr<util::Type> own = instance_ ? util::Type::Find(typeid(*instance_)) : nullptr;
    return own ? own->assembly : Assembly::Get(Assembly::GAME);
}

void game_classes::CreateServices() {
    const Ptr<host::SceneObject> framework = host::Scene::Find(behaviour::Service::FRAMEWORK_OBJECT);
    if (!framework) return;
    for (const Ptr<host::SceneObject>& child : host::Scene::Children(*framework)) {
        // Only the first component of a child is started; others on the same object are passed
        // over.
        if (!child->components.empty()) child->components.front()->OnCreate();
    }
}

void game_classes::RenewStaticFields() {
    const Ptr<Assembly> module = ApplicationManager::Current();
    // The first run saves the fields and later runs restore them, so the first call has to come
    // before the game changes them.
    if (ApplicationManager::CheckBackupedStaticFields(module)) return ApplicationManager::RestoreStaticFields(module);
    ApplicationManager::BackupStaticFields(module);
}

void game_classes::LoadPackages() {
    constexpr std::string_view PREFIX = "R.Framework.";
    const Assembly& assembly = IApplication::GetEntryAssembly();
    for (const util::Type& type : assembly.Types()) {
        // Takes only classes directly under the prefix: "R.Framework.Sound" loads the package
        // "sound", while "R.Framework.Sound.Item" is skipped.
        if (type.fullName != std::string(PREFIX) + type.Name()) continue;
        const auto package = MakeRef<ResourceManager>();
        package->Load(assembly.Name(), StringEx::ToLowerCase(type.Name()));
        // The null instance addresses a static field, so the package is reached through the class
        // itself.
        ReflectionUtil::SetValue({type, nullptr}, "resource", package);
    }
}

}  // namespace sorel::varnu::ui
