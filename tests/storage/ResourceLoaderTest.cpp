/*
 * Queues several loads in a ResourceLoader and runs them on a worker thread while the test's own
 * thread runs frames and reads the progress. A load that throws doesn't stop those after it, and a
 * second StartLoading repeats just what failed. A separate test checks the message for a field
 * whose object is null.
 */
#include "storage/ResourceLoader.h"

#include <gtest/gtest.h>

#include <set>

#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "host/draw/Texture2D.h"
#include "packer/ArchiveWriter.h"
#include "storage/RecordStore.h"
#include "storage/ResourceManager.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

// chips starts out empty and has to be loaded; people is filled from the start, so its load must
// leave it alone.
struct Island {
    Ref<ResourceManager> chips, people = MakeRef<ResourceManager>();
};

TEST(ResourceLoaderThreads, CountsToAHundredWhileFramesGoOnAndRetriesWhatFailed) {
    const Sandbox sandbox;
    TestApplication app([&] { app.forms.Push(MakeRef<TraceForm>("a")); });
    app.Start();
    RecordStore::Setup();
    RecordStore::WriteRecord(
        1, 4, packer::WriteArchive({{"a.png", host::Texture2D(4, 4).EncodePng()}, {"img.inf", ToBytes("0\ta.png\n")}}));

    Island island;
    const Ref<ResourceManager> people = island.people;
    std::string calls;
    ResourceLoader loader;
    EXPECT_EQ(loader.Progress(), 0);
    loader.Add(&island.chips, "replaced");
    loader.Add(&island.people, "loaded already");
    loader.Add(
        [&](const std::string& name) {
            if ((calls += name) == "a") throw IOException("once");
        },
        "a");
    loader.Add([&](const std::string& name) { calls += name; }, "b");
    // This takes the place of the first entry for chips, so four loads are counted and not five.
    loader.Add(ResourceLoader::GetField(&island, &Island::chips, "island.chips"), 4);

    std::atomic<bool> done = false;
    JThread([&] {
        EXPECT_THROW(loader.StartLoading(), IOException);
        // One load of four threw, so three are done: 75. Repeating all of them would make the
        // calls "abab" instead of "aba".
        EXPECT_EQ(loader.Progress(), 75);
        loader.StartLoading();
        done = true;
    }).Start();
    std::set<int> shown;
    for (int i = 0; i < 400 && !done; i++) app.Run(1), shown.insert(loader.Progress());
    ASSERT_TRUE(done);
    EXPECT_EQ(loader.Progress(), 100);
    // A value below 100 shows that frames ran before the loading had ended.
    EXPECT_LT(*shown.begin(), 100);
    EXPECT_EQ(calls, "aba");
    EXPECT_TRUE(island.chips->img[0]);
    EXPECT_EQ(island.people, people);
}

TEST(ResourceLoader, SaysWhichObjectIsMissing) {
    try {
        ResourceLoader::GetField<Island>(nullptr, &Island::chips, "game.island.chips");
        FAIL();
    } catch (const ArgumentException& e) {
        // Of the path "game.island.chips" the message names the last part but one, the object that
        // was null.
        EXPECT_EQ(e.Message(), "island を引数 obj に渡して下さい。");
    }
}

}  // namespace
}  // namespace sorel
