/*
 * Loads a package of 60 pictures on a worker thread while the test's thread runs frames, and
 * checks that the progress rises in several steps instead of one jump. The flag that ends the loop
 * is atomic because the worker sets it.
 */
#include <gtest/gtest.h>

#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "graphics/image/Image.h"
#include "host/draw/Texture2D.h"
#include "packer/ArchiveWriter.h"
#include "storage/ResourceManager.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

TEST(ResourceThreads, FramesGoOnWhileAWorkerLoadsAPackage) {
    constexpr int PICTURES = 60;
    const Sandbox sandbox;
    TestApplication app;
    app.create = [&] { app.forms.Push(MakeRef<TraceForm>("a")); };
    app.Start();

    packer::FileMap files = {{"a.png", host::Texture2D(64, 64).EncodePng()}};
    std::string list;
    // All 60 entries name the same file, which keeps the archive small but still gives the loader
    // 60 images to make.
    for (int i = 0; i < PICTURES; i++) list += std::to_string(i) + "\ta.png\n";
    files["img.inf"] = ToBytes(list);

    ResourceManager package;
    ResourceManager::SetYieldTime(0);  // one picture a slice
    std::atomic<bool> done = false;
    JThread([&] {
        package.Load(packer::WriteArchive(files));
        done = true;
    }).Start();
    int steps = 0;
    int level = 0;
    // The limit ends the test if the worker hangs; the assertion on done then reports it.
    for (int i = 0; i < 1000 && !done; i++) {
        app.Run(1);
        // exchange stores the new level and returns the one of the frame before, so a step is
        // counted when the two differ.
        if (package.GetProgLevel() != std::exchange(level, package.GetProgLevel())) steps++;
    }
    ASSERT_TRUE(done);
    EXPECT_EQ(package.GetProgLevel(), 100);
    EXPECT_GT(steps, 5);
    for (int i = 0; i < PICTURES; i++) ASSERT_NE(package.img[i]->GetImage(), nullptr);
}

}  // namespace
}  // namespace sorel
