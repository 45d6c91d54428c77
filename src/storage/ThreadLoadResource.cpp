/*
 * Loads a list of archives through the thread pool, one at a time, and then places their images
 * into atlases. Init and the Regist functions fill the variables shared here, which Load and its
 * work items read. Load waits for all archives, collects the images that want an atlas, and either
 * follows the stored layout or packs them anew. It returns the layout for the next start. The two
 * counters follow the archives first, then the images.
 */
#include "storage/ThreadLoadResource.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <string>

#include "base/runtime/Log.h"
#include "core/Guard.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/image/Image.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"
#include "storage/ThreadPool.h"

namespace sorel::varnu::util {
namespace {

using Images = std::vector<Ref<ui::Image>>;

constexpr int PACKAGED_RECORDS = 1;
constexpr int SMALLEST_ATLAS = 256;

// Set these before Load and leave them alone until it returns: the work items read them on other
// threads without a lock.
std::vector<AtlasArchive> loadList;
ThreadLoadResource::GetResourceManager getRes;
ThreadLoadResource::SetResourceManager setRes;
int rsSndId = -1;
ThreadLoadResource::LoadSound loadSound;
ThreadLoadResource::LoadImage loadImg;

// Runs on a worker thread. The package held before is disposed of first, and the new one is handed
// over last, so one whose loading throws never reaches setRes.
void LoadResource(int rsId) {
    if (const Ref<ui::ResourceManager> old = getRes(rsId)) old->Dispose();
    const Ref<ui::ResourceManager> package = MakeRef<ui::ResourceManager>();
    // The sound archive goes to its own loader even when an image loader is registered; the
    // packaged record is used only when neither applies.
    if (rsId == rsSndId) {
        loadSound(*package);
    } else if (loadImg) {
        loadImg(rsId, *package);
    } else {
        JarInflater archive(io::RecordStore::ReadRecord(PACKAGED_RECORDS, rsId));
        package->Load(archive);
    }
    setRes(rsId, package);
}

// Adds to the count as items end: with 5 pending, a wait that returns 3 adds 2. If work failed,
// IsWork throws here once nothing is pending.
void LoadWait(std::atomic<int>& count, int max) {
    const int end = count + max;
    int pending = ThreadPool::GetWorkCount();
    while (ThreadPool::IsWork()) {
        const int now = ThreadPool::WaitWork(pending);
        count += pending - now;
        pending = now;
    }
    // Items may have ended before GetWorkCount was called. If 1 of 5 had, the loop adds only 4,
    // and this sets the full 5.
    count = end;
}

void LoadArchives(std::atomic<int>& loadCnt) {
    ThreadPool::SetThreadMin();
    // Also runs when LoadWait throws, so the pool isn't left at one thread. It sets the processor
    // count, not the limit that was in force before.
    const Guard end([] { ThreadPool::SetThreadMax(); });
    for (const AtlasArchive& archive : loadList) {
        ThreadPool::QueueThread([rsId = archive.rsId] { LoadResource(rsId); });
    }
    LoadWait(loadCnt, static_cast<int>(loadList.size()));
}

// An archive whose images go into atlases.
struct Batch {
    int atlasSize;
    Images all;
    Images unique;  // without those that share their name with another image: a layout couldn't tell them apart

    // Pack opens another atlas for as long as an image gets Over, so one too large for an empty
    // atlas must not reach it. An image exactly as wide or high as the atlas is left out too: at
    // 256, a width of 255 stays and 256 goes.
    Images Packable() const {
        Images images = unique;
        std::erase_if(images, [&](const Ref<ui::Image>& image) {
            return image->Width() >= atlasSize || image->Height() >= atlasSize;
        });
        return images;
    }
};

std::vector<Batch> CollectBatches() {
    std::vector<Batch> batches;
    std::set<std::string> names;
    // Spans all archives. A repeated name shows only at its second image, when the first is
    // already collected, so a second pass filters: of A, B, A only B remains.
    std::set<std::string> repeated;
    for (const AtlasArchive& archive : loadList) {
        // A negative size means that the archive wants no atlas.
        if (archive.atlasSize < 0) continue;
        Batch& batch = batches.emplace_back(Batch{archive.atlasSize});
        for (const Ref<ui::Image>& image : getRes(archive.rsId)->img) {
            if (!image) continue;
            batch.all.push_back(image);
            if (names.insert(image->GetName()).second) continue;
            repeated.insert(image->GetName());
            Log::Info(
                fmt::format("rsId : {} {} は画像名が重複してるためアトラス化しません", archive.rsId, image->GetName()));
        }
    }
    for (Batch& batch : batches) {
        std::ranges::copy_if(batch.all, std::back_inserter(batch.unique),
                             [&](const Ref<ui::Image>& image) { return !repeated.contains(image->GetName()); });
    }
    return batches;
}

// Places images on the UI thread, some in each frame.
template <class Place>
void PlaceAll(const Images& images, std::atomic<int>& loadCnt, Place place) {
    // The task ends when the callback returns false. The lambdas refer to locals of the callers,
    // which therefore rely on this call returning only after the last image is placed.
    ui::ResourceManager::StartAsyncTask(ui::ResourceManager::YieldTime(), [&](int i) {
        if (i >= static_cast<int>(images.size())) return false;
        place(*images[static_cast<size_t>(i)]);
        loadCnt++;
        return true;
    });
}

// Each archive begins a new atlas, and goes on in the next one when an image finds no room.
void Pack(const std::vector<Batch>& batches, std::atomic<int>& loadCnt) {
    ui::ImageAtlasManager& atlases = ui::ImageAtlasManager::GetInstance();
    int id = 0;
    for (const Batch& batch : batches) {
        Images images = batch.Packable();
        // Larger areas go first, so that small images can fill what is left: 64 x 64 with 4096
        // comes before 100 x 30 with 3000. The stable sort keeps images of equal area in their
        // order, so the same input gives the same sequence.
        std::ranges::stable_sort(images, std::greater(),
                                 [](const Ref<ui::Image>& image) { return image->Width() * image->Height(); });
        atlases.CreateImageAtlas(id, batch.atlasSize, batch.atlasSize);
        PlaceAll(images, loadCnt, [&](ui::Image& image) {
            // Tries the same image again in each new atlas. The id stays raised for the images
            // that follow: if the first archive overflows once, it uses 0 and 1, and the next
            // begins at 2.
            while (image.SetImageAtlasId(id) == ui::Image::Result::Over) {
                atlases.CreateImageAtlas(++id, batch.atlasSize, batch.atlasSize);
            }
        });
        id++;
    }
}

}  // namespace

void ThreadLoadResource::Init(std::vector<AtlasArchive> list, GetResourceManager get, SetResourceManager set) {
    loadList = std::move(list);
    RegistGetFunc(std::move(get));
    RegistSetFunc(std::move(set));
    // Clears the loaders of an earlier setup, so they have to be registered after Init.
    RegistLoadSound(-1, nullptr);
    RegistLoadImage(nullptr);
    for (auto& [rsId, size] : loadList) {
        if (size < 0) continue;
        if (size < SMALLEST_ATLAS) throw ArgumentException("アトラスサイズは256以上に設定してください");
        // Changes the stored list itself, so packing and the comparison with a saved layout both
        // see the adjusted size; 300 becomes 512.
        const int adjusted = ui::Image::GetPowerOf2Value(size);
        if (adjusted != size) Log::Info(fmt::format("rsId {} のアトラスサイズ調整 {} → {}", rsId, size, adjusted));
        size = adjusted;
    }
    std::set<int> ids;
    for (const AtlasArchive& archive : loadList) {
        if (!ids.insert(archive.rsId).second) throw ArgumentException("リストの中に同じリソースIDがあります");
    }
}
void ThreadLoadResource::RegistGetFunc(GetResourceManager get) { getRes = std::move(get); }
void ThreadLoadResource::RegistSetFunc(SetResourceManager set) { setRes = std::move(set); }
void ThreadLoadResource::RegistLoadSound(int rsId, LoadSound sound) {
    rsSndId = rsId;
    loadSound = std::move(sound);
}
void ThreadLoadResource::RegistLoadImage(LoadImage img) { loadImg = std::move(img); }

Bytes ThreadLoadResource::Load(const Bytes& atlasDat, std::atomic<int>& loadCnt, std::atomic<int>& loadMax) {
    if (loadList.empty() || !getRes || !setRes) throw InvalidOperationException("必須情報が設定されていません");
    LoadArchives(loadCnt);

    const std::vector<Batch> batches = CollectBatches();
    Images images;
    int count = 0;
    for (const Batch& batch : batches) {
        images.insert(images.end(), batch.unique.begin(), batch.unique.end());
        count += static_cast<int>(batch.Packable().size());
    }
    // Each step needs the one before it: the layout is read, compared with the images, and only
    // then put in force. If one fails, the images are packed anew.
    const bool isKnown =
        ImageAtlasUtil::Load(atlasDat, loadList) && ImageAtlasUtil::Check(images) && ImageAtlasUtil::SetHint();

    const int oldCnt = loadCnt;
    const int oldMax = loadMax;
    // Lends the counters to the images; they get the archives' values back below. With nothing to
    // pack they stay as they are.
    if (count > 0) {
        loadMax = count;
        loadCnt = 0;
    }
    if (isKnown) {
        Log::Info("[ use hint mode ]");
        for (const Batch& batch : batches) {
            PlaceAll(batch.all, loadCnt, [](ui::Image& image) {
                image.SetImageAtlasId(ImageAtlasUtil::GetAtlasIndex(image.GetFullName()));
            });
        }
    } else {
        Pack(batches, loadCnt);
    }
    loadCnt = oldCnt;
    loadMax = oldMax;
    return ImageAtlasUtil::Save();
}

}  // namespace sorel::varnu::util
