/*
 * Tests the loading of several archives on a thread beside the running frames, the atlases their
 * images are packed into, and the thread pool. The fixture packs three small archives, and its
 * Load starts a thread for them while the test runs frames until that thread is done. What one
 * load returns stays in hints_ and is handed to the next, which is how a later start finds the
 * earlier layout again.
 */
#include <gtest/gtest.h>

#include "Swallowed.h"
#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "graphics/atlas/ImageAtlas.h"
#include "graphics/atlas/ImageAtlasManager.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "host/threads/Clock.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"
#include "storage/Sandbox.h"
#include "storage/ThreadLoadResource.h"
#include "storage/ThreadPool.h"

namespace sorel {
namespace {

enum { PEOPLE, TILES, TREES };

// Red depends on the width and green on the pixel's index, so pictures of different widths differ
// in content and a swap on an atlas page would change its bytes. The widest tile is 90, so red
// stays below 1.
std::string Picture(int width, int height) {
    host::Texture2D picture(width, height);
    for (int i = 0; i < width * height; i++) {
        picture.SetPixel(i % width, i / width, {static_cast<float>(width) / 99, static_cast<float>(i % 7) / 7, 0, 1});
    }
    return ToText(picture.EncodePng());
}

// An application that loads three archives on a worker while its frames go on.
class ArchiveLoadThreads : public testing::Test {
protected:
    ArchiveLoadThreads() {
        app_.create = [&] { app_.forms.Push(MakeRef<TraceForm>("boot")); };
        app_.Start();
        sandbox_.Source("Data/people.dat/img.inf", "0\tman.png");
        sandbox_.Source("Data/people.dat/man.png", Picture(8, 8));
        sandbox_.Source("Data/trees.dat/img.inf", "0\tman.png\n1\toak.png");  // also a man
        sandbox_.Source("Data/trees.dat/man.png", Picture(9, 9));
        sandbox_.Source("Data/trees.dat/oak.png", Picture(20, 40));
        Tiles(12);
        RecordStore::Setup();
        RecordStore::SetResourceFiles({"people", "tiles", "trees"});
        // The first callback is asked for a package, the second is given the loaded one. Together
        // they write the trace: "<0" and then "0>" make "<00>" for archive 0.
        ThreadLoadResource::Init(
            {{PEOPLE, 256}, {TILES, 256}, {TREES, 256}},
            [&](int id) {
                if (loads_) trace_ += "<" + std::to_string(id);
                return packages_[id];
            },
            [&](int id, const Ref<ResourceManager>& package) {
                trace_ += std::to_string(id) + ">";
                packages_[id] = package;
                // The last archive ends the load, so later questions for a package stay out of the
                // trace.
                if (id == TREES) loads_ = false;
            });
    }

    // The tiles grow wider and lower: number 0 is 30x90, number 11 is 85x79. The packing at the
    // end also covers the other sources that the constructor has written before.
    void Tiles(int count) {
        std::string list;
        for (int i = 0; i < count; i++) {
            const std::string name = std::to_string(i) + ".png";
            sandbox_.Source("Data/tiles.dat/" + name, Picture(30 + i * 5, 90 - i));
            list += std::to_string(i) + "\t" + name + "\n";
        }
        sandbox_.Source("Data/tiles.dat/img.inf", list);
        sandbox_.Pack();
    }

    // What was thrown, if anything.
    std::string Load() {
        std::string failure;
        std::atomic<bool> done = false;
        loads_ = true;
        JThread([&] {
            try {
                hints_ = ThreadLoadResource::Load(hints_, count_, max_);
            } catch (const std::exception& error) {
                failure = error.what();
            }
            // This is set last, so that failure and hints_ are complete once the frame loop sees
            // it.
            done = true;
        }).Start();
        // However slow the machine is: the thread must not outlive what it uses here.
        for (; !done; frames_++) app_.Run(1);
        return failure;
    }

    static Array<Bytes> Pages() {
        std::vector<Bytes> pages;
        for (const auto& [_, atlas] : ImageAtlasManager::GetInstance().Atlases()) pages.push_back(atlas->GetPng());
        return {pages.begin(), pages.end()};
    }
    Image& Tile(int number) { return *packages_[TILES]->img[number]; }

    TestApplication app_;
    const Sandbox sandbox_;
    Ref<ResourceManager> packages_[3];
    std::string trace_;
    std::atomic<bool> loads_ = false;
    std::atomic<int> count_ = 5;
    std::atomic<int> max_ = 32;
    Bytes hints_;
    int frames_ = 0;
};

TEST_F(ArchiveLoadThreads, OneAfterAnotherWhileFramesGoOn) {
    EXPECT_EQ(Load(), "");
    EXPECT_EQ(trace_, "<00><11><22>");
    EXPECT_GT(frames_, 3);
    // 5 from the fixture and three archives make 8.
    EXPECT_EQ(count_, 8) << "a step for each archive";
    EXPECT_EQ(max_, 32);
    EXPECT_TRUE(Tile(0).PackedRegion());
    EXPECT_EQ(Tile(11).ImageAtlasId(), 1) << "each archive has atlases of its own";
    EXPECT_FALSE(packages_[PEOPLE]->img[0]->PackedRegion()) << "two images have this name";
}

TEST_F(ArchiveLoadThreads, AFailureIsToldOnceAndTheOthersLoad) {
    std::filesystem::remove(sandbox_.package / "Data/tiles.dat");
    // A folder under the archive's name makes this one archive fail while its neighbours stay
    // intact.
    std::filesystem::create_directory(sandbox_.package / "Data/tiles.dat");
    EXPECT_NE(Load(), "");
    EXPECT_TRUE(packages_[PEOPLE] && packages_[TREES]);
    // The folder has to go first, since a file can't be written under its name.
    std::filesystem::remove(sandbox_.package / "Data/tiles.dat");
    sandbox_.Pack();
    EXPECT_EQ(Load(), "");
    EXPECT_TRUE(packages_[TILES]);
}

TEST_F(ArchiveLoadThreads, TheNextStartPutsTheImagesBackInTheirPlaces) {
    ExpectSwallowed("EOFException");
    ASSERT_EQ(Load(), "");
    // The pages are compared as encoded pictures, so equal pages mean that the images lie where
    // they lay before.
    const Array<Bytes> pages = Pages();
    EXPECT_GT(pages.Length(), 3) << "one is not enough for the tiles";
    // A new start is played by dropping the packages and atlases while hints_ is kept.
    const auto startAgain = [&] {
        for (Ref<ResourceManager>& package : packages_) package = nullptr;
        ImageAtlasManager::GetInstance().Dispose();
        EXPECT_EQ(Load(), "");
    };
    Tiles(13);  // packed anew, the largest would come first
    startAgain();
    EXPECT_EQ(Pages(), pages);
    // The kept layout has no place for the thirteenth tile, so it stays outside the atlases rather
    // than moving the others.
    EXPECT_FALSE(Tile(12).PackedRegion());
    // Two loads of three archives: 5 + 3 + 3 = 11.
    EXPECT_EQ(count_, 11);

    // Tile 0 was 30 wide and is now 31, so the kept layout is given up, and the new one has room
    // for tile 12 as well.
    sandbox_.Source("Data/tiles.dat/0.png", Picture(31, 90));
    sandbox_.Pack();
    startAgain();
    EXPECT_TRUE(Tile(12).PackedRegion()) << "the layout no longer fits";
    // Unreadable hints count as none: the load succeeds and packs the images anew.
    hints_ = ToBytes("damaged");
    startAgain();
    EXPECT_TRUE(Tile(12).PackedRegion());
}

TEST(ThreadLoadResource, ChecksItsList) {
    Config::PRINT = false;
    const auto init = [](std::vector<AtlasArchive> list) { ThreadLoadResource::Init(std::move(list), {}, {}); };
    EXPECT_THROW(init({{1, 255}}), ArgumentException);
    // The refused list differs from the accepted one below by a third entry, which repeats number
    // 1; a -1 by itself is accepted.
    EXPECT_THROW(init({{1, 256}, {2, -1}, {1, -1}}), ArgumentException);
    EXPECT_NO_THROW(init({{1, 300}, {2, -1}}));
    std::atomic<int> count = 0;
    EXPECT_THROW(ThreadLoadResource::Load({}, count, count), InvalidOperationException);
}

// On the virtual clock time stands still while a thread is busy: whoever polls waits for ever.
TEST(ThreadPool, WaitingLetsTheOthersWork) {
    host::Clock::UseVirtual();
    ThreadPool::SetThreadMin();
    std::string trace;
    for (const char* name : {"a", "b"}) {
        ThreadPool::QueueThread([&, name] {
            trace += name;
            host::Clock::Sleep(1000);
            trace += name;
        });
    }
    // Waiting with 2 comes back while one task is still open, waiting with 1 when none is.
    EXPECT_EQ(ThreadPool::WaitWork(2), 1);
    EXPECT_EQ(ThreadPool::WaitWork(1), 0);
    EXPECT_FALSE(ThreadPool::IsWork());
    // The tasks do not overlap: had b begun while a slept, the trace would start with "ab".
    EXPECT_EQ(trace, "aabb");
}

}  // namespace
}  // namespace sorel
