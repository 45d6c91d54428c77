/*
 * Saves a small game state through SaveRecorder while frames keep changing it, and checks that a
 * finished save shows a single moment. Purses is both the recorder and the game: its form moves a
 * coin in each update, OnSaveGame hands the parts to the base class, and the callback for the
 * result stores it and counts it. The tests run frames until that count rises. Apart from the
 * first, they use a virtual clock.
 */
#include "storage/SaveRecorder.h"

#include <gtest/gtest.h>

#include "Swallowed.h"
#include "app/TestApplication.h"
#include "base/java/JThread.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"

namespace sorel {
namespace {

// Each frame moves a coin from the second purse to the third; the first never changes.
struct Purses : SaveRecorder {
    TestApplication app;
    // The second and third purse add up to 200 in every frame, for example 197 and 3. A save that
    // mixes two moments breaks that sum.
    std::array<uint8_t, 3> coins = {7, 200, 0};
    Property bag;
    // How long packing one part takes; a longer time lets frames change the coins between two
    // parts.
    int packMillis = 0;
    // The part that can't be packed, or -1 for none.
    int lostPart = -1;
    bool logs = false;
    std::string trace;
    std::vector<Property> saves;  // for the test once `saved` has counted them
    std::atomic<int> saved = 0;
    std::vector<std::string> toasts;

    Purses() : SaveRecorder(true) {
        bag.bins = Parts(3);
        app.create = [this] {
            app.forms.Push(MakeRef<TraceForm>("a", [this] { return coins[1]--, coins[2]++, true; }));
        };
        app.Start();
        app.Run(1);
        host::JavaTable::Set("varnu.android.plugin.Utility#showToast", [this](const host::JavaArguments& arguments) {
            toasts.push_back(arguments.at(0).As<std::string>());
            return host::JavaValue();
        });
    }
    // A save in the background still calls lambdas that use this object, so it has to be cancelled
    // before the members are destroyed.
    ~Purses() override { CancelAutoSave(); }

    void OnSaveSystem() override {}
    void OnSaveGame(bool automatic) override {
        trace += automatic ? "automatic " : "manual ";
        const auto pack = [this](int id) -> std::optional<Bytes> {
            // The wait comes before the coin is read, so the value is that of the moment after the
            // delay.
            JThread::Sleep(packMillis);
            return id == lostPart ? std::nullopt : std::optional(Bytes{coins.at(static_cast<size_t>(id))});
        };
        const auto keep = [this](const Bytes& save) {
            // The save is stored before the count goes up, so a test that sees the new count may
            // read it.
            saves.emplace_back().Load(save);
            saved++;
        };
        SaveGame(automatic, bag, pack, nullptr, keep, nullptr, nullptr, logs);
    }
    void RunUntilSaved() {
        for (int i = 0; i < 400 && saved == 0; i++) app.Run(1);
        ASSERT_EQ(saved, 1);
        const auto& parts = saves.at(0).bins;
        EXPECT_EQ(parts[0], Bytes{7});
        // The cast back to one byte keeps the sum right even when a purse has wrapped round: 255
        // and 201 give 456, which is 200 again.
        EXPECT_EQ(static_cast<uint8_t>((*parts[1])[0] + (*parts[2])[0]), 200) << "both purses are of one moment";
    }
};

TEST(SaveRecorderThreads, SavesInTheBackgroundWhileThingsMove) {
    Purses game;
    game.packMillis = 30;
    game.SaveGame(true, true);
    EXPECT_TRUE(game.IsAutoSaving());
    game.RunUntilSaved();
    // More than two moves show that frames went on while the parts were packed.
    EXPECT_GT(game.coins[2], 2);
}

// The clock is switched before the test body creates Purses and starts its application, so waits
// don't depend on the speed of the machine.
struct Recorder : testing::Test {
    Recorder() { host::Clock::UseVirtual(); }
};

TEST_F(Recorder, PacksWhatChangedAgainBetweenTwoFrames) {
    Purses game;
    game.logs = true;
    game.SaveGame(true, true);
    game.RunUntilSaved();
    // The message about the save is shown by a later frame, not at the moment when the save is
    // handed over.
    game.app.Run(2);
    EXPECT_TRUE(game.toasts.at(0).starts_with("try : 1\npack : ")) << game.toasts.at(0);
    EXPECT_EQ(game.toasts.at(0).find("miss"), std::string::npos);

    game.saves.clear();
    game.saved = 0;
    // At 60 milliseconds a part, the purses 1 and 2 change during the first try and are packed
    // again in the second. Purse 0 never changes and isn't among the misses.
    game.packMillis = 60;
    game.SaveGame(true, true);
    game.RunUntilSaved();
    game.app.Run(2);
    EXPECT_TRUE(game.toasts.at(1).starts_with("try : 2\n")) << game.toasts.at(1);
    EXPECT_NE(game.toasts.at(1).find("\nmiss : 1,2\nlock : "), std::string::npos) << game.toasts.at(1);
}

TEST_F(Recorder, NeverHandsOverASaveWithoutOneOfItsParts) {
    Purses game;
    ExpectSwallowed("serialize failure (full syncro)");
    // One part without data must drop the whole save: nothing reaches the callback and the
    // recorder is idle again.
    game.lostPart = 1;
    game.SaveGame(true, true);
    game.app.Run(30);
    EXPECT_FALSE(game.IsAutoSaving());
    EXPECT_EQ(game.saved, 0);
}

TEST_F(Recorder, ASecondRequestStartsOverAndAManualOneCancels) {
    Purses game;
    game.packMillis = 60;
    for (const bool automatic : {true, false}) {
        game.saved = 0;
        game.SaveGame(true, true);
        game.app.Run(2);
        game.SaveGame(automatic, true);
        // A second automatic request starts over and has saved nothing yet, while a manual one
        // saves before it returns.
        EXPECT_EQ(game.saved, automatic ? 0 : 1);
        game.app.Run(40);
        // Still one after 40 more frames, so the request that was replaced or cancelled never
        // delivered a save of its own.
        EXPECT_EQ(game.saved, 1);
    }
    EXPECT_FALSE(game.bag.bins[0]) << "the bag doesn't keep the packed parts";
}

TEST_F(Recorder, ReservedSavesRunAfterTheUpdateTheManualOneFirst) {
    Purses game;
    // With false as the second argument the save is put off until a frame has run. The manual one
    // then goes first although it was asked for last.
    game.SaveGame(true, false);
    game.SaveGame(false, false);
    EXPECT_EQ(game.trace, "");
    game.app.Run(2);
    EXPECT_EQ(game.trace, "manual automatic ");
}

}  // namespace
}  // namespace sorel
