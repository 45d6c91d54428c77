/*
 * Keeps named byte arrays on several media: a list in memory shared by the whole process, packaged
 * assets that are only read, and folders on disk. Open turns a medium into a handle, choosing the
 * folder for the file media. The handle's methods convert the name's extension and then branch on
 * the medium. On the file media, Resolve turns a name into a path inside Guard, so that names are
 * checked and refused access is translated in one place. The static forms open a handle for a
 * single call.
 */
#include "storage/Storage.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <vector>

#include "app/IApplication.h"
#include "app/replay/ActionReplay.h"
#include "base/runtime/Config.h"
#include "base/runtime/NotPermitException.h"
#include "host/Files.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/AssetReader.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::io {

namespace {

using host::Files;

struct HeapFile {
    std::string name;
    Bytes data;
};

std::mutex heapMutex;
std::vector<HeapFile> heap;  // in the order in which the names were first written

// The caller must hold heapMutex, and keep it for as long as it uses the iterator: a write or
// delete from another thread may move the entries.
std::vector<HeapFile>::iterator FindOnHeap(const std::string& name) {
    return std::find_if(heap.begin(), heap.end(), [&](const HeapFile& file) { return file.name == name; });
}

// An empty path becomes "/".
std::string WithSlash(std::string path) {
    if (!path.ends_with('/')) path += '/';
    return path;
}

// Removes all slashes at the end, so "/" becomes empty; callers add their own separator after it.
std::string WithoutSlash(std::string path) {
    while (path.ends_with('/')) path.pop_back();
    return path;
}

bool IsFolderName(const std::string& name) { return name.ends_with('/'); }

// Names may come from a server or from another application.
std::string Resolve(const std::string& folder, const std::string& name) {
    // Close leaves an empty folder behind; without this check a name would resolve from the root
    // of the file system.
    if (folder.empty()) throw InvalidOperationException("The storage is closed.");
    // Counts how many levels the name lies below the folder. "a/../b" goes 1, 0, 1 and passes;
    // "a/.." ends at 0, which is the folder itself, and is refused, as is an empty name.
    int depth = 0;
    // System calls end a path at a zero character, so the file opened would be another than the
    // one checked here.
    bool inside = name.find('\0') == std::string::npos;
    for (size_t begin = 0; begin <= name.size() && inside;) {
        const size_t end = std::min(name.find('/', begin), name.size());
        const std::string part = name.substr(begin, end - begin);
        if (part == "..") {
            // Stops at the first step above the folder. Looking only at the final depth would let
            // "../x/y" pass, with -1 + 2 = 1.
            inside = --depth >= 0;
        } else if (!part.empty() && part != ".") {
            // Empty parts and "." don't count, so "/x" has depth 1 and stays below the folder in
            // spite of its leading slash.
            depth++;
        }
        begin = end + 1;
    }
    if (!inside || depth == 0) throw ArgumentException("\"" + name + "\" is no file of the folder " + folder);
    return WithoutSlash(folder) + "/" + name;
}

// Runs one file operation and returns its result, if it has one. Only a refusal by the system is
// translated, with the operation added to the text and the original exception handed along;
// others, such as the ArgumentException from Resolve, pass through unchanged.
template <class Access>
auto Guard(const std::string& operation, Access access) {
    try {
        return access();
    } catch (const host::AccessDeniedException& e) {
        throw NotPermitException(NotPermitException::PermissionType::Storage, e.Message() + operation,
                                 std::current_exception());
    }
}

bool IsFileMedium(int media) { return media == Storage::MEDIA_DATAFOLDER || media == Storage::MEDIA_RECORDSTORE; }

// The application's own data path goes before the host's, unless it is empty. On Android the part
// between the last "data/" and the last "/files" is taken as the name:
// "/storage/emulated/0/Android/data/app.demo/files" gives "app.demo" and so "data/data/app.demo",
// or a folder under "data/user/" with the user's serial number when MULTI_USER_ENABLE is set and
// the user isn't the owner.
std::string DataPath() {
    const Ptr<ui::IApplication> app = ui::IApplication::GetCurrentApp();
    std::string path = app && !app->GetDataPath().empty() ? app->GetDataPath() : Files::DataPath();
    if (Config::Platform() != Config::Android) return path;

    const size_t data = path.rfind("data/");
    const size_t files = path.rfind("/files");
    // The last test keeps the length below from wrapping around: in "data/files" the two finds
    // overlap, at 0 and 4, and 4 - 0 - 5 is less than zero. Such a path is returned as it is.
    if (data == std::string::npos || files == std::string::npos || files < data + 5) return path;
    const std::string name = path.substr(data + 5, files - data - 5);
    if (!Config::MULTI_USER_ENABLE || VarnuPlugin::IsOwner()) return "data/data/" + name;
    return "data/user/" + std::to_string(VarnuPlugin::GetSerialNumberForUser()) + "/" + name;
}

// Some devices refuse the record folder; they keep the records below the persistent data path instead.
bool IsRecordFolderWritable(const std::string& folder) {
    // -1 means not yet known. The answer is kept in this variable for the process and in the
    // preferences for later starts, so the probe runs only when neither has one, and its result
    // then goes for whatever folder is asked about.
    static std::atomic<int> writable = -1;
    constexpr const char* KEY = "_storage_path";
    if (writable < 0 && PlayerPrefs::HasKey(KEY)) writable = PlayerPrefs::GetInt(KEY);
    if (writable < 0) {
        const std::string probe = WithSlash(folder) + "storage_test.bin";
        // Only refused access counts as an answer. Another failure leaves this function before
        // anything is stored, so the next call probes again.
        try {
            Files::Write(probe, {});
            Files::Delete(probe);
            writable = 1;
        } catch (const host::AccessDeniedException&) {
            writable = 0;
        }
        PlayerPrefs::SetInt(KEY, writable);
        PlayerPrefs::Save();
    }
    return writable != 0;
}

// Records are used where they are: a damaged preference must not hide them.
std::string ChooseRecordFolder(const std::string& usual) {
    // The folder must contain "/rs", as those built by Open do, or substr throws. From
    // "data/data/app.demo/rs/GAME" the tail "/rs/GAME" is put behind the host's data path.
    const std::string other = WithoutSlash(Files::DataPath()) + usual.substr(usual.rfind("/rs"));
    const auto holdsRecords = [](const std::string& folder) {
        return Files::IsFolder(folder) && !Files::List(folder).empty();
    };
    const bool writable = IsRecordFolderWritable(usual);
    // Existing records decide first: the usual folder wins if it holds some, even when it is noted
    // as not writable. With none there, it is used only if it is writable and the other folder is
    // empty too.
    if (holdsRecords(usual)) return usual;
    return writable && !holdsRecords(other) ? usual : other;
}

// The handle lives for this one call. What is written to the heap medium outlasts it, because the
// entries belong to the process and not to the handle.
template <class Access>
auto WithMedium(int media, bool security, Access access) {
    const Ref<Storage> storage = Storage::Open(media, security);
    return access(*storage);
}

}  // namespace

// Ignores its arguments; the root folder comes from the configuration or the assembly name when a
// handle is opened.
void Storage::Setup(int, int, const std::string&) {}

// Gives the usual place. On Android, Open may settle on another folder for the records, which
// isn't reflected here.
std::string Storage::GetFolder(int media) {
    if (!IsFileMedium(media)) return {};
    return WithSlash(DataPath()) + (media == MEDIA_RECORDSTORE ? "rs" : "files");
}

Ref<Storage> Storage::Open(int media, bool, const std::string& assemblyName) {
    if (media == MEDIA_HEAP && !Config::USE_HEAP_STORAGE) throw IOException("media not found");
    // These handles have no folder. That doesn't make them count as closed, since their methods
    // branch off before Resolve.
    if (media == MEDIA_HEAP || media == MEDIA_RESOURCE) return MakeRef<Storage>("", media);
    if (!IsFileMedium(media)) return nullptr;

    std::string root = assemblyName.empty() ? Config::ROOT_FOLDER : assemblyName;
    // Without its slashes the root is a single folder name: "a/b" becomes "ab".
    std::erase(root, '/');
    std::string folder = WithSlash(GetFolder(media)) + root;
    if (media == MEDIA_RECORDSTORE && Config::Platform() == Config::Android) folder = ChooseRecordFolder(folder);
    return MakeRef<Storage>(std::move(folder), media);
}

std::optional<Bytes> Storage::Read(int media, bool security, const std::string& filename) {
    return WithMedium(media, security, [&](const Storage& storage) { return storage.Read(filename); });
}
void Storage::Write(int media, bool security, const std::string& filename, const Bytes& data) {
    WithMedium(media, security, [&](const Storage& storage) { storage.Write(filename, data); });
}
bool Storage::Exists(int media, const std::string& filename) {
    return WithMedium(media, false, [&](const Storage& storage) { return storage.Exists(filename); });
}
void Storage::Delete(int media, const std::string& filename) {
    WithMedium(media, false, [&](const Storage& storage) { storage.Delete(filename); });
}

// Without a point, min turns npos into the length, so the whole name is the base. "SAVE0001.DAT"
// passes with 8 and 3, "a.b.txt" with 3 and 3; ".dat" fails because its base is empty.
bool Storage::_filenameCheck(const std::string& filename) {
    const size_t point = filename.rfind('.');
    const size_t base = std::min(point, filename.size());
    return base >= 1 && base <= 8 && (point == std::string::npos || filename.size() - point - 1 <= 3);
}

Storage::Storage(std::string folder, int media) : folder_(std::move(folder)), media_(media) {}

std::optional<Bytes> Storage::Read(const std::string& filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard lock(heapMutex);
        const auto file = FindOnHeap(name);
        return file == heap.end() ? std::nullopt : std::optional(file->data);
    }
    if (media_ == MEDIA_RESOURCE) return AssetReader::GetData(name);
    return Guard("/Read:" + name, [&] { return Files::Read(Resolve(folder_, name)); });
}

void Storage::Write(const std::string& filename, const Bytes& data) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard lock(heapMutex);
        const auto file = FindOnHeap(name);
        // A new name goes to the end and a known one keeps its place, which preserves the order of
        // first writing that GetFiles returns. A name deleted and written again counts as new.
        if (file == heap.end()) {
            heap.push_back({name, data});
        } else {
            file->data = data;
        }
        return;
    }
    // While a replay mode is active, writes to files are dropped without an error. Writes to the
    // heap were already handled above and still take effect, and Delete has no such test.
    if (!IsFileMedium(media_) || ActionReplay::ActiveMode() != ActionReplay::Modes::None) return;
    Guard("/Write:" + name, [&] {
        const std::string path = Resolve(folder_, name);
        if (IsFolderName(name)) {
            Files::CreateFolder(path);
        } else {
            Files::Write(path, data);
        }
    });
}

bool Storage::Exists(const std::string& filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard lock(heapMutex);
        return FindOnHeap(name) != heap.end();
    }
    if (media_ == MEDIA_RESOURCE) return AssetReader::Exist(name);
    return Guard("/Exists:" + name, [&] {
        const std::string path = Resolve(folder_, name);
        // The kind must match as well: "a/" is found only if it is a folder, "a" only if it isn't
        // one.
        return Files::Exists(path) && Files::IsFolder(path) == IsFolderName(name);
    });
}

void Storage::Delete(const std::string& filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard lock(heapMutex);
        const auto file = FindOnHeap(name);
        if (file != heap.end()) heap.erase(file);
        return;
    }
    if (!IsFileMedium(media_)) return;
    Guard("/Delete:" + name, [&] {
        const std::string path = Resolve(folder_, name);
        // The same match keeps a name without a slash from deleting a folder and all its content.
        if (Files::IsFolder(path) == IsFolderName(name)) Files::Delete(path);
    });
}

int Storage::GetSize(const std::string& filename) const {
    const std::string name = Config::ConvertExtension(filename);
    if (IsFileMedium(media_)) {
        return Guard("/GetSize:" + name, [&] { return static_cast<int>(Files::Size(Resolve(folder_, name))); });
    }
    // These media have no size to ask for, so the data is fetched and measured. Read converts the
    // name once more.
    const std::optional<Bytes> data = Read(name);
    return data ? data->Length() : -1;
}

Array<std::string> Storage::GetFiles() const {
    std::vector<std::string> names;
    if (media_ == MEDIA_HEAP) {
        const std::lock_guard lock(heapMutex);
        for (const HeapFile& file : heap) names.push_back(file.name);
    } else if (IsFileMedium(media_) && !folder_.empty()) {
        // A closed handle doesn't get here and yields an empty list, where the methods that go
        // through Resolve throw.
        names = Guard("/GetFiles", [&] { return Files::List(folder_); });
    }
    return Array<std::string>(names.begin(), names.end());
}

// Affects only the file media, whose names no longer resolve afterwards; handles on the heap and
// on packaged files had no folder to lose and go on working.
void Storage::Close() { folder_.clear(); }

}  // namespace sorel::varnu::io
