#pragma once

#include <any>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "codec/SecureByteArray.h"
#include "core/Ref.h"
#include "host/threads/UiThread.h"

namespace sorel::varnu::util {
class Assembly;
}

namespace sorel::varnu::ui {

enum class BootFlags { Default = 1, AdMob = 4, BackToRoot = 32 };

constexpr BootFlags operator|(BootFlags a, BootFlags b) { return BootFlags{static_cast<int>(a) | static_cast<int>(b)}; }
constexpr bool HasFlag(BootFlags source, BootFlags flag) { return (source | flag) == source; }

// What a contained game offers to the root application, without being booted.
class IContainerPlugin {
public:
    using PlayData = std::map<std::string, std::any>;

    virtual ~IContainerPlugin() = default;
    virtual PlayData GetGamePlayData(const std::vector<std::string>& args) = 0;
    virtual SecureByteArray GetEncryptionKey() = 0;
};

// What the root application offers to the games in it.
class IRootPlugin {
public:
    virtual ~IRootPlugin() = default;
    virtual int GetCoin() = 0;
    virtual bool CheckCoin(int num) = 0;
    virtual bool UseCoin(int num) = 0;
};

// Lets the root application run other games inside its process, each with its own folders and its own key. A game is a
// module of the registry (base/reflect/Register.h) with a class "main.Main"; plug-ins and application classes, the
// root's too, enter with their constructor and their base. Calls from other threads run on the UI thread and wait.
class ApplicationManager {
public:
    static bool IsRootApplication() { return !Current(); }
    static Ptr<util::Assembly> Current();  // null while the root runs
    static std::string currentAssemblyName();
    static int BootArg();
    static BootFlags BootFlag();
    static void ResetBootFlag();

    // An empty name goes back to the root. What can't be booted throws at once; the change itself comes between this
    // frame and the next, since the caller belongs to the application that ends.
    static void Boot(const std::string& assemblyName, BootFlags bootFlags) { Boot(assemblyName, 0, bootFlags); }
    static void Boot(const std::string& assemblyName, int arg, BootFlags bootFlags);
    static void ReleaseAllResource();

    // None, and nothing is written, for a module without a plug-in. The system record is all records of store 0.
    static std::optional<IContainerPlugin::PlayData> GetGamePlayData(const std::string& assemblyName,
                                                                     const std::vector<std::string>& args);
    static std::optional<Bytes> ReadSystemRecord(const std::string& assemblyName);
    static void WriteSystemRecord(const std::string& assemblyName, const Bytes& data);  // damaged data writes nothing

    // Runs func(IRootPlugin&) with the root's folders.
    template <class Func>
    static auto InvokeRootPlugin(Func func) {
        std::optional<std::invoke_result_t<Func&, IRootPlugin&>> result;
        AsRoot([&](IRootPlugin& plugin) { result.emplace(func(plugin)); });
        return std::move(*result);
    }

    // Between the two, folders and key are the module's. After null there is nothing to end.
    static Ref<IContainerPlugin> BeginContainerPlugin(const std::string& assemblyName);
    static void EndAssemblyCall();
    static Ref<IContainerPlugin> GetContainerPlugin(const std::string& assemblyName);  // a new one, or null
    static Ref<IRootPlugin> GetRootPlugin();

    // The first key of a module stays.
    static void RegisterEncryptionKey(const std::string& assemblyName);
    static void RegisterEncryptionKey(const std::string& assemblyName, const SecureByteArray& key);
    static std::optional<SecureByteArray> GetEncryptionKey(const std::string& assemblyName);
    static std::optional<std::string> SearchKeyAssembly(const SecureByteArray& key);

    // So that a game that is booted again starts as it did at first. Null is the root's module.
    static bool CheckBackupedStaticFields(Ptr<const util::Assembly> assembly);
    static void BackupStaticFields(Ptr<const util::Assembly> assembly);
    static void RestoreStaticFields(Ptr<const util::Assembly> assembly);

private:
    static void AsRoot(const std::function<void(IRootPlugin&)>& call);
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::ApplicationManager;
using varnu::ui::BootFlags;
using varnu::ui::IContainerPlugin;
using varnu::ui::IRootPlugin;
}  // namespace sorel
