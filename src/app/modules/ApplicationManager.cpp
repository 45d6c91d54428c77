/*
 * Replaces the running application by another one in the same process. Boot checks that the target
 * can be built, and ChangeTo hands the loop a function that releases the old resources, switches
 * folder and current module, and constructs the new application. firstEntry_ keeps the root's
 * class for the way back. Independently of this, a module's static fields can be saved in
 * assemblyTable_ under its name and written back later.
 */
#include "app/modules/ApplicationManager.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/java/StringEx.h"
#include "base/reflect/Assembly.h"
#include "base/runtime/Config.h"
#include "graphics/Varnulib.h"
#include "graphics/backend/Offscreen.h"
#include "graphics/image/Image.h"
#include "host/Loop.h"
#include "storage/AssetReader.h"
#include "storage/ResourceManager.h"
#include "storage/SoundPlayer.h"

namespace sorel::varnu::ui {
namespace {

using util::FieldInfo;
using util::Type;

Ptr<Assembly> currentAssembly_;
Ptr<const Type> firstEntry_;  // the root's application class, once it was left
int bootArg_ = 0;
BootFlags bootFlag_ = BootFlags::Default;

// Arrays are values and objects references, so that a copy of a field is as deep as it has to be.
std::map<std::string, std::vector<std::pair<Ptr<const FieldInfo>, std::any>>> assemblyTable_;

const Assembly& OrRoot(Ptr<const Assembly> assembly) { return assembly ? *assembly : Assembly::Get(Assembly::GAME); }

const Type& Bootable(Ptr<const Type> main, const std::string& assemblyName) {
    if (main && main->construct && main->IsA(typeid(IApplication))) return *main;
    throw Exception("「" + assemblyName + "」の Main クラスが見つかりません。");
}

const Type& FindMain(const Assembly& assembly) {
    const Ptr<const Type> main = assembly.GetType("main.Main");
    // A module "Abc" without a "main.Main" is searched for "abc.main.Main".
    return Bootable(main ? main : assembly.GetType(StringEx::ToLowerCase(assembly.Name()) + ".main.Main"),
                    assembly.Name());
}

void ChangeTo(Ptr<Assembly> assembly, const Type& main) {
    // The loop calls this later, so main has to refer to a registered Type and not to a local one.
    // Folder and module are set before Create, because the new application's constructor may
    // already use them.
    const auto create = [assembly, &main] {
        Offscreen::DisposeAll();
        ApplicationManager::ReleaseAllResource();
        Canvas::GetInstance().SetSurfaceManager(nullptr);
        Config::ROOT_FOLDER = assembly ? assembly->Name() + "/" : "";
        currentAssembly_ = assembly;
        AssetReader::ForgetFileList();
        return main.Create<IApplication>();
    };
    host::Loop::GetInstance().Replace(create);
}

}  // namespace

Ptr<Assembly> ApplicationManager::Current() { return currentAssembly_; }
std::string ApplicationManager::currentAssemblyName() { return OrRoot(currentAssembly_).Name(); }
int ApplicationManager::BootArg() { return bootArg_; }
BootFlags ApplicationManager::BootFlag() { return bootFlag_; }
void ApplicationManager::ResetBootFlag() { bootFlag_ = BootFlags::Default; }

void ApplicationManager::Boot(const std::string& assemblyName, int arg, BootFlags bootFlags) {
    const auto boot = [&] {
        const IApplication& running = *IApplication::GetCurrentApp();
        bootArg_ = arg;
        // Default with BackToRoot is 1 | 32 = 33, so the root can tell a return from a first
        // start.
        bootFlag_ = assemblyName.empty() ? bootFlags | BootFlags::BackToRoot : bootFlags;
        // Without firstEntry_ no game has replaced the root, so there is nothing to change to.
        if (assemblyName.empty()) return firstEntry_ ? ChangeTo(nullptr, *firstEntry_) : Offscreen::DisposeAll();

        const Ptr<Assembly> assembly = Assembly::Find(assemblyName);
        if (!assembly) throw Exception("「" + assemblyName + "」のDLLが見つかりません。");
        const Type& main = FindMain(*assembly);
        // Recorded on the first boot only, when the running application is still the root. If its
        // class can't be constructed this throws before the change, as there would be no way back.
        if (!firstEntry_) firstEntry_ = &Bootable(Type::Find(typeid(running)), Assembly::GAME);
        ChangeTo(assembly, main);
    };
    UiThread::Run(boot, true);
}

void ApplicationManager::ReleaseAllResource() {
    SoundPlayer::GetInstance().StopAll();
    // One package may own another, so the list is asked each time.
    for (auto packages = ResourceManager::All(); !packages.empty(); packages = ResourceManager::All()) {
        // Dispose has to take the package out of the list, or the loop would not end.
        packages[packages.Length() - 1]->Dispose();
    }
    Varnulib::resource = nullptr;
    const std::vector<Ref<Image>> images = Image::All();
    for (auto image = images.rbegin(); image != images.rend(); ++image) (*image)->Dispose();
}

bool ApplicationManager::CheckBackupedStaticFields(Ptr<const Assembly> assembly) {
    return assemblyTable_.contains(OrRoot(assembly).Name());
}

void ApplicationManager::BackupStaticFields(Ptr<const Assembly> assembly) {
    auto& saved = assemblyTable_[OrRoot(assembly).Name()];
    saved.clear();
    for (const Type& type : OrRoot(assembly).Types()) {
        for (const Ptr<const Type>& owner : type.Lineage()) {
            for (const FieldInfo& field : owner->fields) {
                // A field without a setter is left out, since RestoreStaticFields calls set on
                // whatever was saved.
                if (field.isStatic && field.set) saved.emplace_back(&field, field.get(nullptr));
            }
        }
    }
}

void ApplicationManager::RestoreStaticFields(Ptr<const Assembly> assembly) {
    // The test also keeps operator[] below from adding an empty entry, which would then count as a
    // backup.
    if (!CheckBackupedStaticFields(assembly)) return;
    for (const auto& [field, value] : assemblyTable_[OrRoot(assembly).Name()]) field->set(nullptr, value);
}

}  // namespace sorel::varnu::ui
