/*
 * Runs code of another module with that module's folder and encryption key in force, and puts the
 * caller's back afterwards. Enter saves both on callers_ and EndAssemblyCall takes them off again,
 * so the two have to pair up. InModule wraps this around the plug-in calls and the system records,
 * and AsRoot around calls to the root's plug-in, both on the UI thread. encryptionKeyTable_ holds
 * the registered keys: one found there goes before the key that the plug-in gives, and
 * ReadWithAnyKey tries them in turn on a record that the current key doesn't open.
 */
#include <fmt/format.h>

#include <algorithm>

#include "app/modules/ApplicationManager.h"
#include "base/reflect/Assembly.h"
#include "base/runtime/Config.h"
#include "base/runtime/IllegalFileException.h"
#include "base/runtime/Log.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Encrypter.h"
#include "codec/StreamUtil.h"
#include "core/Guard.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "core/TypeName.h"
#include "storage/RecordStore.h"

namespace sorel::varnu::ui {
namespace {

constexpr int SYSTEM_STORE = 0;

// What a call into another module puts aside. Calls nest: a game's plug-in may ask the root's.
struct Caller {
    std::string rootFolder;
    Bytes key;
};

std::vector<Caller> callers_;
std::vector<std::pair<std::string, SecureByteArray>> encryptionKeyTable_;  // as they were registered
Ref<IRootPlugin> rootPlugin_;

void SetRootFolder(const std::string& folder) {
    Config::ROOT_FOLDER = folder;
    // Setup follows the assignment so that the record store works with the new folder.
    RecordStore::Setup();
}

void Enter(const std::string& rootFolder) {
    // Saved before anything changes, so that EndAssemblyCall can undo even an Enter that failed in
    // SetRootFolder.
    callers_.push_back({Config::ROOT_FOLDER, Encrypter::GetEncryptionKey()});
    SetRootFolder(rootFolder);
}

// The root's module lives in the top folder, hence the empty name.
std::string FolderOf(const std::string& assemblyName) { return assemblyName == Assembly::GAME ? "" : assemblyName; }

// Only a registered module is found, so no other name ever becomes a folder.
template <class Plugin>
Ref<Plugin> MakePlugin(const std::string& assemblyName, const char* operation, const char* kind) {
    const std::string caller = fmt::format("[ApplicationManager.{}] ", operation);
    const Ptr<Assembly> assembly = Assembly::Find(assemblyName);
    if (!assembly) {
        Log::Error(caller + "アセンブリ " + assemblyName + " の読み込みに失敗しました。");
        return nullptr;
    }
    try {
        for (const util::Type& type : assembly->Types()) {
            // Create gives null for a class that isn't a Plugin, so the first class that is one
            // wins, in the order of Types().
            if (const Ref<Plugin> plugin = type.Create<Plugin>()) return plugin;
        }
        Log::Error(caller + assemblyName + " に " + TypeName(typeid(Plugin)) + " を実装したクラスが見つかりません。");
    } catch (const std::exception& e) {
        SwallowAsError(e, caller + fmt::format("{0} の{1}プラグインメソッドの呼び出しに失敗しました。\r\n"
                                               "{0} の{1}プラグインクラスの生成に失敗しました。",
                                               assemblyName, kind));
    }
    // Reached after a logged failure of either kind, so callers see null and no exception.
    return nullptr;
}

// None for a module without a plug-in.
template <class Call>
auto InModule(const std::string& assemblyName, Call call) {
    const auto run = [&]() -> std::optional<std::invoke_result_t<Call&, IContainerPlugin&>> {
        const Ref<IContainerPlugin> plugin = ApplicationManager::BeginContainerPlugin(assemblyName);
        if (!plugin) return std::nullopt;
        // Set up after the null test, because a null plug-in means that nothing was entered, and
        // ending then would take away an outer caller's entry.
        const Guard end(ApplicationManager::EndAssemblyCall);
        return call(*plugin);
    };
    return UiThread::Run(run, true);
}

// It reads and writes with the current key, which is the module's.
RecordStore OpenStore(const std::string& assemblyName) {
    return RecordStore::OpenRecordStore(SYSTEM_STORE, FolderOf(assemblyName));
}

// A game may have saved while the key of another one was in force.
Bytes ReadWithAnyKey(const RecordStore& store, int record, const std::string& assemblyName) {
    // Attempt 0 uses the current key, and attempt n the key at n - 1 in the table. With two keys
    // registered there are up to three attempts, and the third failure is thrown on.
    for (size_t next = 0;; next++) {
        try {
            Bytes data = store.ReadRecord(record);
            if (next == 0) return data;
            Log::Info(fmt::format("[ApplicationManager.ReadSystemRecord] {}「{}」の暗号化キーが適用されていました。",
                                  assemblyName, encryptionKeyTable_[next - 1].first));
            return data;
        } catch (const IllegalFileException&) {
            if (next == encryptionKeyTable_.size()) throw;
            // The key stays in force after a success, so the next record is tried with it first.
            // EndAssemblyCall later puts the caller's key back.
            Encrypter::SetEncryptionKey(encryptionKeyTable_[next].second.Get());
        }
    }
}

std::vector<Bytes> ReadBlocks(const Bytes& data) {
    ByteArrayInputStream in(data);
    std::vector<Bytes> blocks;
    // Reads what ReadSystemRecord wrote: the count, then that many blocks. A count of zero or less
    // gives no blocks.
    for (int left = StreamUtil::ReadInt(in); left > 0; left--) {
        blocks.push_back(StreamUtil::Read(in, true).value_or(Bytes()));
    }
    return blocks;
}

}  // namespace

Ref<IContainerPlugin> ApplicationManager::GetContainerPlugin(const std::string& assemblyName) {
    return MakePlugin<IContainerPlugin>(assemblyName, "GetContainerPlugin", "コンテナ");
}

Ref<IRootPlugin> ApplicationManager::GetRootPlugin() {
    // A plug-in that was made is kept for later calls; after a failure the next call tries again.
    if (!rootPlugin_) rootPlugin_ = MakePlugin<IRootPlugin>(Assembly::GAME, "GetRootPlugin", "ルート");
    return rootPlugin_;
}

Ref<IContainerPlugin> ApplicationManager::BeginContainerPlugin(const std::string& assemblyName) {
    const Ref<IContainerPlugin> plugin = GetContainerPlugin(assemblyName);
    if (!plugin) return nullptr;
    try {
        Enter(FolderOf(assemblyName).empty() ? "" : assemblyName + "/");
        const std::optional<SecureByteArray> key = GetEncryptionKey(assemblyName);
        // The plug-in is asked only if no key is registered, and only after Enter, so that it
        // already runs with its own folder.
        Encrypter::SetEncryptionKey((key ? *key : plugin->GetEncryptionKey()).Get());
    } catch (const std::exception&) {
        // Takes back what Enter did, since a caller that gets an exception has no plug-in to end.
        EndAssemblyCall();
        throw;
    }
    return plugin;
}

void ApplicationManager::EndAssemblyCall() {
    if (callers_.empty()) return;
    const Caller caller = std::move(callers_.back());
    callers_.pop_back();
    // The caller's key is back before SetRootFolder sets up the record store again.
    Encrypter::SetEncryptionKey(caller.key);
    SetRootFolder(caller.rootFolder);
}

void ApplicationManager::AsRoot(const std::function<void(IRootPlugin&)>& call) {
    const auto run = [&] {
        // Stands before Enter, so that a failure inside Enter is undone too. The key is only saved
        // here and not replaced.
        const Guard end(EndAssemblyCall);
        Enter("");
        call(*GetRootPlugin());
    };
    UiThread::Run(run, true);
}

std::optional<IContainerPlugin::PlayData> ApplicationManager::GetGamePlayData(const std::string& assemblyName,
                                                                              const std::vector<std::string>& args) {
    return InModule(assemblyName, [&](IContainerPlugin& plugin) { return plugin.GetGamePlayData(args); });
}

std::optional<Bytes> ApplicationManager::ReadSystemRecord(const std::string& assemblyName) {
    return InModule(assemblyName, [&](IContainerPlugin&) {
        const RecordStore store = OpenStore(assemblyName);
        const int count = store.GetNumRecords();
        ByteArrayOutputStream out;
        StreamUtil::WriteInt(out, count);
        for (int i = 0; i < count; i++) StreamUtil::Write(out, ReadWithAnyKey(store, i, assemblyName), true);
        return out.ToByteArray();
    });
}

void ApplicationManager::WriteSystemRecord(const std::string& assemblyName, const Bytes& data) {
    InModule(assemblyName, [&](IContainerPlugin&) {
        const RecordStore store = OpenStore(assemblyName);
        int record = 0;
        // ReadBlocks has read the data to its end before the first record is written, so an
        // exception from it leaves the store untouched.
        for (const Bytes& block : ReadBlocks(data)) store.WriteRecord(record++, block);
        // InModule wraps the result in an optional, which can't hold void, so something has to be
        // returned.
        return record;
    });
}

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName) {
    if (text::Trim(assemblyName).empty() || GetEncryptionKey(assemblyName)) return;
    const Ref<IContainerPlugin> plugin = GetContainerPlugin(assemblyName);
    if (!plugin) return;
    // Takes the key now in force, in case the plug-in's code changes it while it is asked.
    const Guard restore([key = Encrypter::GetEncryptionKey()] { Encrypter::SetEncryptionKey(key); });
    RegisterEncryptionKey(assemblyName, plugin->GetEncryptionKey());
}

void ApplicationManager::RegisterEncryptionKey(const std::string& assemblyName, const SecureByteArray& key) {
    if (text::Trim(assemblyName).empty() || GetEncryptionKey(assemblyName)) return;
    encryptionKeyTable_.emplace_back(assemblyName, key);
}

std::optional<SecureByteArray> ApplicationManager::GetEncryptionKey(const std::string& assemblyName) {
    // Both RegisterEncryptionKey methods refuse a name that is found here, so a name occurs once.
    for (const auto& [name, key] : encryptionKeyTable_) {
        if (name == assemblyName) return key;
    }
    return std::nullopt;
}

std::optional<std::string> ApplicationManager::SearchKeyAssembly(const SecureByteArray& key) {
    // If two modules share a key, the one registered earlier is named.
    for (const auto& [name, known] : encryptionKeyTable_) {
        if (known == key) return name;
    }
    return std::nullopt;
}

}  // namespace sorel::varnu::ui
