/*
 * Prepares a resource package for loading, tracks its progress and takes it apart again. The Load
 * overloads open an archive and pass it to LoadReady, which clears the package and reads its
 * lists, then to LoadStart. SetLoadFileList belongs between those two, because LoadReady
 * overwrites the lists. Dispose works through StartAsyncTask, which cuts long work into slices for
 * the UI thread. A mutex guards the registry of packages that all threads share.
 */
#include "storage/ResourceManager.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "core/Text.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "host/threads/Clock.h"
#include "host/threads/UiThread.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/ResourceList.h"
#include "storage/SoundBase.h"

namespace sorel::varnu::ui {

namespace {

constexpr int DISPOSE_TIME = 200;

std::mutex allMutex;
auto& all = *new std::vector<Ptr<ResourceManager>>;  // some packages end with the program itself
int yieldTime = 150;

// No name gives the standard one, "hero" becomes "hero.inf", and "hero.txt" or an empty name stays
// as it is.
std::string ListName(const std::optional<std::string>& name, const char* standard) {
    if (!name) return standard;
    return name->empty() || name->find('.') != std::string::npos ? *name : *name + ".inf";
}

}  // namespace

// The names must follow the order of the RES_ constants, because LoadReady uses the type as index
// into both listFile_ and list_.
ResourceManager::ResourceManager(const std::optional<std::string>& imgList, const std::optional<std::string>& sebList,
                                 const std::optional<std::string>& sndList, const std::optional<std::string>& figList,
                                 const std::optional<std::string>& actList, const std::optional<std::string>& texList,
                                 const std::optional<std::string>& grpList)
    : list_(RES_MAX), listFile_{ListName(imgList, "img.inf"), ListName(sebList, "seb.inf"),
                                ListName(sndList, "snd.inf"), ListName(figList, "fig.inf"),
                                ListName(actList, "act.inf"), ListName(texList, "tex.inf"),
                                ListName(grpList, "grp.inf")} {}

ResourceManager::~ResourceManager() {
    {
        const std::lock_guard lock(allMutex);
        std::erase(all, this);
    }
    // Another holder of a Ref can keep an item alive, so its pointer to this package is cleared;
    // an item that points to a different package is left alone.
    for (const Ref<Image>& image : img) {
        if (image && image->Resource == this) image->Resource = nullptr;
    }
    for (const Ref<Seb>& animation : seb) {
        if (animation && animation->Resource == this) animation->Resource = nullptr;
    }
}

void ResourceManager::Load(const Bytes& data, int m3dVer) {
    util::JarInflater jar(data);
    Load(jar, m3dVer);
}

void ResourceManager::Load(util::JarInflater& jar, int m3dVer) {
    LoadReady(jar);
    LoadStart(jar, m3dVer);
}

void ResourceManager::Load(const std::string& directory, int m3dVer) {
    // Cuts the extension, so "pack.jar" opens "pack"; without a dot, rfind gives npos and the
    // whole string is kept.
    util::JarInflater jar(directory.substr(0, directory.rfind('.')));
    Load(jar, m3dVer);
}

void ResourceManager::Load(int rsId, int rcId, int m3dVer) {
    util::JarInflater jar(RecordStore::ReadRecord(rsId, rcId));
    // Set only once the archive is open, so a read that throws leaves the old numbers. The Dispose
    // inside LoadReady doesn't reset them.
    rsId_ = rsId;
    rcId_ = rcId;
    Load(jar, m3dVer);
}

void ResourceManager::Load(const std::string& assembly, const std::string& name) {
    util::JarInflater jar(assembly, name);
    Load(jar);
}

void ResourceManager::LoadReady(const Bytes& data) {
    util::JarInflater jar(data);
    LoadReady(jar);
}

void ResourceManager::LoadReady(util::JarInflater& jar) {
    // A loaded package keeps its items and lists, which a second load needs for the "../" entries.
    if (loaded_) return;
    Dispose();
    if (!jar.GetDirectory().empty()) {
        directory_ = "Data/" + Config::ROOT_FOLDER + jar.GetDirectory();
        if (folderName_.empty()) SetFolderName(jar.GetDirectory());
    }
    loadNum_ = 0;
    for (int type = 0; type < RES_MAX; type++) {
        if (listFile_[type].empty()) continue;
        list_[type] = ResourceList::Read(jar, listFile_[type]);
        loadNum_ += list_[type].Length();
    }
}

void ResourceManager::SetLoadFileList(int type, const Array<std::string>& list) {
    // Needs the old length, so it comes before the assignment: 5 lines in place of 3 raise the
    // total by 2.
    loadNum_ += list.Length() - list_[type].Length();
    list_[type] = list;
    for (std::string& line : list_[type]) line = text::Trim(line);
}

void ResourceManager::LoadStart(const Bytes& data, int m3dVer) {
    util::JarInflater jar(data);
    LoadStart(jar, m3dVer);
}

void ResourceManager::Register() {
    const std::lock_guard lock(allMutex);
    if (std::find(all.begin(), all.end(), this) == all.end()) all.emplace_back(this);
}

void ResourceManager::Dispose(bool keepFileList) {
    const auto disposeAll = [](auto& items) {
        if (items.empty()) return;  // a new package needn't wait for the UI thread
        StartAsyncTask(DISPOSE_TIME, [&](int i) {
            if (i >= items.Length()) return false;
            if (items[i]) items[i]->Dispose();
            return true;
        });
    };
    // The slices reach the arrays by reference, so they must be done before the arrays are emptied
    // below.
    disposeAll(sound);
    disposeAll(seb);
    disposeAll(img);
    {
        const std::lock_guard lock(allMutex);
        std::erase(all, this);
    }
    img = {};
    seb = {};
    sound = {};
    if (!keepFileList) list_ = Array<Array<std::string>>(RES_MAX);
    loaded_ = false;
    loadNum_ = 0;
    loadCnt_ = 0;
    customImages_ = {};
}

void ResourceManager::StartAsyncTask(int sliceTime, const AsyncProcessMethod& method) {
    int index = 0;
    const auto runSlice = [&] {
        const int64_t end = host::Clock::Micros() + sliceTime * 1000LL;
        // The clock is checked after each call, so a slice handles at least one item and a slow
        // item can overrun it. The index lives outside the slice, and the next slice resumes
        // there.
        do {
            if (!method(index)) return false;
            index++;
        } while (host::Clock::Micros() < end);
        return true;
    };
    while (UiThread::Run(runSlice, true)) {
    }
}

bool ResourceManager::CheckFileEffective(const std::string& file) const {
    const bool isDeferred = file.starts_with("../") || file.starts_with("..\\");
    // Until the package is loaded only ordinary names count, afterwards only the "../" ones.
    return !file.empty() && isDeferred == loaded_;
}

std::string ResourceManager::GetFileName(const std::string& file) {
    const bool isDeferred = file.starts_with("../") || file.starts_with("..\\");
    return std::string(text::Trim(isDeferred ? file.substr(file.find_last_of("/\\") + 1) : file));
}

void ResourceManager::SetFolderName(const std::string& name) {
    const size_t point = name.rfind('.');
    // "a/b.jar" gives "a/b". Without a dot the last path part goes, so "a/b" gives "a"; with
    // neither, the name stays whole.
    folderName_ = name.substr(0, point != std::string::npos ? point : name.rfind('/'));
}

int ResourceManager::GetProgLevel() const {
    const int total = loadNum_;  // a disposal on another thread may clear it meanwhile
    // Multiplies before the integer division: 3 of 8 items give 300 / 8 = 37.
    return total == 0 ? 0 : loadCnt_ * 100 / total;
}

ResourceManager& ResourceManager::SetRecordNameBits(int bits) {
    recordNameBits_ = bits;
    return *this;
}

int ResourceManager::YieldTime() { return yieldTime; }
void ResourceManager::SetYieldTime(int milliseconds) { yieldTime = milliseconds; }

Array<Ptr<ResourceManager>> ResourceManager::All() {
    const std::lock_guard lock(allMutex);
    return Array<Ptr<ResourceManager>>(all.begin(), all.end());
}

}  // namespace sorel::varnu::ui
