#pragma once

#include <atomic>
#include <functional>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "storage/ImageAtlasUtil.h"

namespace sorel::varnu::ui {
class ResourceManager;
}

namespace sorel::varnu::util {

// Loads the archives that the game needs at its start, one after another, and packs the images of those that ask for it
// into atlases.
class ThreadLoadResource {
public:
    // Called from worker threads. The first gives the package held for an archive, or null.
    using GetResourceManager = std::function<Ref<ui::ResourceManager>(int rsId)>;
    using SetResourceManager = std::function<void(int rsId, const Ref<ui::ResourceManager>& res)>;
    using LoadSound = std::function<void(ui::ResourceManager& res)>;
    using LoadImage = std::function<void(int rsId, ui::ResourceManager& res)>;

    // Sizes from 0 to 255 and archives named twice throw. Other sizes are raised to a power of two.
    static void Init(std::vector<AtlasArchive> list, GetResourceManager get, SetResourceManager set);
    static void RegistGetFunc(GetResourceManager get);
    static void RegistSetFunc(SetResourceManager set);
    static void RegistLoadSound(int rsId, LoadSound sound);  // fills that archive's package in place of the default
    static void RegistLoadImage(LoadImage img);              // fills all others

    // Takes the layouts of the last start, none the first time, and returns those for the next. The counters tell the
    // progress to other threads. Call it on a worker, while the UI thread goes on with its frames. Throws the first
    // failure of an archive after all others were loaded.
    static Bytes Load(const Bytes& atlasDat, std::atomic<int>& loadCnt, std::atomic<int>& loadMax);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ThreadLoadResource;
}
