// The textures and the encoded bytes of a package's images, and the archives that they are read from.
#include <vector>

#include "base/runtime/Config.h"
#include "graphics/image/Image.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"

namespace sorel::varnu::ui {

namespace {

constexpr int SLICE_TIME = 200;
constexpr int KEPT_FRAMES = 60;  // an archive that was in use so lately is likely to be needed again

// An opened archive. lastUse is the value of the frame counter when OpenJarCache last handed it
// out.
struct JarCache {
    std::string name;
    Ref<util::JarInflater> jar;
    bool isPackaged;
    int lastUse;
};

std::vector<JarCache> jarCache;
// Counts the calls of CloseJarCache, and is the clock for lastUse.
int frame = 0;

template <class Use>
void ForEachImage(const Array<Ref<Image>>& images, Use use) {
    ResourceManager::StartAsyncTask(SLICE_TIME, [&](int i) {
        // Returning false ends the task. Empty slots, left by items that failed to load, are
        // passed over.
        if (i >= images.Length()) return false;
        if (images[i]) use(*images[i]);
        return true;
    });
}

void KeepFromExpiring(Image& image) { image.SetExpiration(false, -1); }

}  // namespace

void ResourceManager::UseAllImages() {
    ForEachImage(img, [](Image& image) { image.Use(); });
}

void ResourceManager::UnuseAllImages() {
    ForEachImage(img, [](Image& image) { image.Unuse(); });
}

void ResourceManager::LoadJarImages() {
    ForEachImage(img, [&](Image& image) {
        // Only images that keep their encoded bytes and come from a record are read here; the
        // others just get their texture.
        if (!image.useBin_ || rsId_ == -1) {
            image.Use();
            KeepFromExpiring(image);
            return;
        }
        const Ref<util::JarInflater> jar = OpenJarCache(rsId_, rcId_);
        image.src_ = jar->GetData(image.file_).value_or(Bytes());
        if (!image.paletteFile_.empty()) {
            // The palette is written into the bytes just read, so it has to come after them.
            Image::OverwritePaletteData(image.src_, jar->GetData(image.paletteFile_).value_or(Bytes()));
        }
        const std::string option = Image::GetOptionFile(image.file_);
        image.optSrc_ = jar->Exist(option) ? jar->GetData(option).value_or(Bytes()) : Bytes();
    });
}

void ResourceManager::DisposeJarImages() {
    ForEachImage(img, [&](Image& image) {
        image.Unuse();
        // Bytes of a package without a record stay, since LoadJarImages could not read them again.
        if (rsId_ != -1) {
            image.src_ = {};
            image.optSrc_ = {};
        }
        KeepFromExpiring(image);
    });
}

Ref<util::JarInflater> ResourceManager::OpenJarCache(int rsId, int rcId) {
    // The root folder is part of the key, because the same record name under another root is
    // another file.
    const std::string name = Config::ROOT_FOLDER + ":" + RecordStore::GetFileName(rsId, rcId);
    for (JarCache& entry : jarCache) {
        if (entry.name != name) continue;
        entry.lastUse = frame;
        return entry.jar;
    }
    const Ref<util::JarInflater> jar = MakeRef<util::JarInflater>(RecordStore::ReadRecord(rsId, rcId));
    jarCache.push_back({name, jar, rsId == 1, frame});
    return jar;
}

void ResourceManager::CloseJarCache() {
    frame++;
    std::erase_if(jarCache, [](const JarCache& entry) {
        // Only archives of store 1 outlive a call: last used at 100, one is still there at 160 and
        // goes at 161.
        return !entry.isPackaged || frame - entry.lastUse > KEPT_FRAMES;  // other records may be written anew
    });
}

}  // namespace sorel::varnu::ui
