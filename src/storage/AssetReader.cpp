/*
 * Reads packaged files, choosing the variant that best fits the screen density and language.
 * GetAccessFilesList turns a name into candidates in order of preference, and GetData returns the
 * first that can be read, deciphered if need be. A list of the packaged files, read once and
 * shared between threads, answers Exist without touching the files and spares the density folders
 * when there are none. Without such a list the files themselves are tried.
 */
#include "storage/AssetReader.h"

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <unordered_set>

#include "base/java/JString.h"
#include "base/runtime/Config.h"
#include "base/runtime/DisplayMetrics.h"
#include "base/util/StringUtil.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/Encrypter.h"
#include "core/Numbers.h"
#include "core/Text.h"
#include "host/Files.h"
#include "host/threads/UiThread.h"
#include "text/language/Language.h"

namespace sorel::varnu::io {

namespace {

struct FileList {
    std::unordered_set<std::string> names;  // without their extensions; empty when there is no list
    bool hasDensities = false;              // some file is a variant for a screen density

    bool IsUnknown() const { return names.empty(); }
};

std::atomic<bool> encrypt = false;
std::mutex fileListMutex;
// Never changed once published. A reader holds its own reference, so ForgetFileList can't pull the
// list away from under it.
std::shared_ptr<const FileList> fileList;

std::string WithoutExtension(const std::string& name) {
    // A point counts only after the last slash: "pic/a.png" becomes "pic/a", while "v1.2/a" stays
    // whole.
    const size_t point = name.rfind('.');
    return point == std::string::npos || name.find('/', point) != std::string::npos ? name : name.substr(0, point);
}

std::string PackedName(const std::string& name) { return std::string(text::Trim(Config::ConvertExtension(name))); }
std::string DataFolder() { return "Data/" + Config::ROOT_FOLDER; }

// A name may have lost its extension when it was packaged.
std::optional<Bytes> ReadPackaged(const std::string& path) {
    std::optional<Bytes> data = host::Files::ReadPackaged(path);
    const std::string bare = WithoutExtension(path);
    // The full name has priority. A name with no extension isn't read twice.
    if (data || bare == path) return data;
    return host::Files::ReadPackaged(bare);
}

std::optional<Bytes> ReadItem(const std::string& name) { return ReadPackaged(DataFolder() + PackedName(name)); }

std::shared_ptr<const FileList> ReadFileList() {
    FileList list;
    // A missing file leaves the names empty, which IsUnknown takes as having no list.
    if (const std::optional<Bytes> text = host::Files::ReadPackaged(DataFolder() + "filelist")) {
        for (const std::string& line : StringUtil::Split(JString::New(*text), "\n", true)) {
            list.names.insert(WithoutExtension(line));
            list.hasDensities |= line.find("drawable-") != std::string::npos;
        }
    }
    return std::make_shared<const FileList>(std::move(list));
}

std::shared_ptr<const FileList> GetFileList() {
    {
        const std::lock_guard lock(fileListMutex);
        if (fileList) return fileList;
    }
    // Read outside the lock, so that other threads aren't held up by the file. Two threads may
    // both read it; the first to store wins, and the second returns the stored list.
    std::shared_ptr<const FileList> list = ReadFileList();
    const std::lock_guard lock(fileListMutex);
    if (!fileList) fileList = list;
    return fileList;
}

int ReadDensityClass() {
    // The density is a factor of 160 dpi: 1.5 gives 240, which is below 250 and so DPI_HDPI, and 2
    // gives 320, DPI_XHDPI. Adding 0.5 rounds to the nearest whole number.
    const int dpi = UiThread::Run([] { return ToInt(util::DisplayMetrics::Density() * 160 + 0.5F); }, true);
    if (dpi < 140) return AssetReader::DPI_LDPI;
    if (dpi < 190) return AssetReader::DPI_MDPI;
    return dpi < 250 ? AssetReader::DPI_HDPI : AssetReader::DPI_XHDPI;
}

int DensityClass() {
    // Negative means not measured yet. The classes serve as indexes, so none of them is negative.
    static std::atomic<int> density = -1;
    if (density < 0) density = ReadDensityClass();
    return density;
}

Array<std::string> LanguageFolders() {
    std::vector<std::string> folders;
    if (Language::UseResourceLanguage()) {
        for (const std::string& folder : Language::GetLanguagePackFolders()) folders.push_back(folder + "/");
    }
    folders.push_back(Language::GetFolder() + "/");
    // The empty folder comes last: the file without a language is the fallback.
    folders.emplace_back();
    return Array<std::string>(folders.begin(), folders.end());
}

bool IsEnciphered(const std::string& file) {
    // Only files named without a folder qualify: "map.dat" does, "stage/map.dat" doesn't. A debug
    // build keeps "save.bytes" plain.
    return encrypt && file.find('/') == std::string::npos && (file.ends_with(".dat") || file.ends_with(".bytes")) &&
           !(Config::DEBUG && file == "save.bytes");
}

}  // namespace

std::optional<Bytes> AssetReader::GetData(const std::string& file) {
    const std::shared_ptr<const FileList> list = GetFileList();
    for (const std::string& name : GetAccessFilesList(file, list->IsUnknown() || list->hasDensities)) {
        std::optional<Bytes> data = ReadItem(name);
        if (!data) continue;
        // Goes by the name that was asked for, not the variant found: a variant's path has folders
        // in it, and IsEnciphered would turn it down.
        if (IsEnciphered(file)) Encrypter::Decode(*data);
        return data;
    }
    return std::nullopt;
}

bool AssetReader::Exist(const std::string& file) {
    const std::shared_ptr<const FileList> list = GetFileList();
    if (list->IsUnknown()) return ReadItem(file).has_value();
    const std::string name = PackedName(file);
    // The list has no extensions, but a name may have other points. For "v1.2.png" the list holds
    // "v1.2": that name matches as it is, and the full one only once it is cut.
    return list->names.contains(name) || list->names.contains(WithoutExtension(name));
}

Ref<InputStream> AssetReader::GetInputStream(const std::string& file) {
    if (!Exist(file)) return nullptr;
    std::optional<Bytes> data = GetData(file);
    return data ? MakeRef<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

std::optional<Bytes> AssetReader::GetCustomResource(const std::string& customFolder, const std::string& file) {
    std::string folder = customFolder + "/";
    std::replace(folder.begin(), folder.end(), '\\', '/');
    // These files lie outside the data folder and are returned as read, without deciphering.
    for (const std::string& name : GetAccessFilesList(file)) {
        if (std::optional<Bytes> data = ReadPackaged(folder + name)) return data;
    }
    return std::nullopt;
}

Array<std::string> AssetReader::GetAccessFilesList(const std::string& file, bool densities) {
    const std::string name = Config::ConvertExtension(file);
    // With no slash rfind gives npos, the largest size_t, and adding 1 wraps it to 0.
    const size_t base = name.rfind('/') + 1;  // 0 when there is no folder
    const std::string folder = name.substr(0, base);
    const Array<std::string> languages = LanguageFolders();

    std::vector<std::string> names;
    const auto add = [&](const std::string& density) {
        // The variant folders go between the file's own folder and its name: "img/a.png" with
        // density D and language L becomes "img/D/L/a.png".
        for (const std::string& language : languages) names.push_back(folder + density + language + name.substr(base));
    };
    if (densities) {
        const int own = DensityClass();
        // The screen's own class comes first, then the higher ones from the nearest up, as
        // shrinking a picture loses less than enlarging it. Only then follow the lower ones, and
        // last the files without a density. All languages are tried within one density before the
        // next.
        for (int i = own; i <= DPI_XHDPI; i++) add(std::string(DPI_FOLDERS[i]) + "/");
        for (int i = own - 1; i >= DPI_LDPI; i--) add(std::string(DPI_FOLDERS[i]) + "/");
    }
    add("");
    return Array<std::string>(names.begin(), names.end());
}

// Only the flag matters here. GetData consults it at each read, so it must be set before the first
// enciphered file is read.
void AssetReader::SetSecurity(const Array<long long>&, bool isEncrypted) { encrypt = isEncrypted; }

void AssetReader::ForgetFileList() {
    const std::lock_guard lock(fileListMutex);
    // The next lookup reads the list afresh; a call already under way finishes with the old one.
    fileList = nullptr;
}

}  // namespace sorel::varnu::io
