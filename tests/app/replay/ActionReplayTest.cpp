/*
 * Records a mouse drag, plays it in a later program start and checks that the players' saves
 * survive it. Desktop stores its switch in Preferences before Start, since the start acts on it,
 * and its Listening view writes down the touch events, so that a played drag can be compared with
 * a real one. ReplayFile is also given damaged and older bytes.
 */
#include "app/replay/ActionReplay.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "DeviceDialogs.h"
#include "ProgramStart.h"
#include "app/OneScreen.h"
#include "app/replay/ReplayFile.h"
#include "app/touch/MotionEvent.h"
#include "codec/EOFException.h"
#include "host/Preferences.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

using varnu::ui::ReplayFile;

// Writes down what reaches its surfaces: "action@x,y" of each event's last pointer.
struct Desktop : OneScreen {
    struct Listening : TestSurfaces::GameView {
        std::string trace;
        void Draw(Graphics&) override {}
        void OnReceiveTouchEvent(const MotionEvent& event) override {
            const int last = event.GetPointerCount() - 1;
            trace += fmt::format("{}@{},{} ", event.GetAction(), event.GetX(last), event.GetY(last));
        }
        int GetMouseWheelMode() override { return 2; }
    };
    Ref<Listening> view = MakeRef<Listening>();

    explicit Desktop(const char* key = nullptr, const char* value = nullptr) : OneScreen(1280, 720) {
        if (key != nullptr) host::Preferences::GetInstance().SetString(key, value);
        host::Input::SetDesktop(true);
        configure = [] { Config::HOST_EDITOR = RecordStore::Setup(); };
        Start();
        surfaces->GetSurfaceList().InsertElementAt(view, 0);
    }
    void Drag() {
        Input().MouseMove(10, 20);
        Input().MouseDown(0);
        Run(1);
        // 10.5 lies on the same whole pixel as 10 and makes no event, so DRAG has a single move,
        // the one to 30.
        for (const float x : {10.5F, 30.0F}) Input().MouseMove(x, 20), Run(1);
        Input().MouseUp(0);
        Run(2);
    }
};

const std::string DRAG = "0@10,20 2@30,20 1@30,20 ";

TEST(DesktopMouse, PressesDragsAndPinchesByTheWheel) {
    Desktop app;
    app.Drag();
    EXPECT_EQ(std::exchange(app.view->trace, {}), DRAG);
    app.Input().MouseDown(1);
    app.Run(2);
    EXPECT_TRUE(Canvas::GetInstance().IsGameSkip());
    app.Input().MouseUp(1);
    app.Run(1);
    app.Input().Wheel(5);
    app.Run(12);
    // The wheel becomes a pinch: one finger rests at the left edge, a second goes down at 500 and
    // moves to 600. 261 and 262 are 5 and 6, a further pointer's down and up, plus 256 for pointer
    // index 1.
    EXPECT_EQ(app.view->trace, "0@0,360 261@500,360 2@600,360 262@600,360 ");
}

TEST(ActionReplay, ARecordingPlaysOnItsOwnSavesAndThePlayersComeBack) {
    const auto save = [](uint8_t content) {
        RunOneStart([=] {
            Desktop app;
            RecordStore::WriteRecord(0, 0, {content});
        });
    };
    save(1);
    RunOneStart([] {
        Desktop app("DEVCMD_REPLAY_RECORD", "on");
        const DeviceDialogs dialogs;
        app.Drag();
        RecordStore::WriteRecord(0, 0, {9});
        EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{1}) << "nothing is saved meanwhile";
        host::Loop::GetInstance().Finish();
        EXPECT_EQ(dialogs.shown.size(), 1);
    });
    save(2);
    RunOneStart([] {
        Desktop app("DEVCMD_REPLAY_PLAY", "default");
        EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{1});
        // Drag ran five frames, so five play it whole and the sixth ends the program.
        app.Run(5);
        EXPECT_EQ(app.view->trace, DRAG);
        EXPECT_FALSE(app.IsTermination());
        app.Run(1);
        EXPECT_TRUE(app.IsTermination());
        host::Loop::GetInstance().Finish();
        EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{2});
    });
    // Ends without Finish, and the next start must still find the players' 2.
    RunOneStart([] { Desktop crashes; });
    RunOneStart([] {
        Desktop app("DEVCMD_REPLAY_PLAY", "");
        EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{2});
    });
}

TEST(ActionReplay, AForgottenSwitchKeepsNoPlayersGameFromBeingSaved) {
    host::Preferences::GetInstance().SetString("DEVCMD_REPLAY_RECORD", "on");
    OneScreen app(1280, 720);
    app.configure = [] {
        RecordStore::Setup();
        // With this off the record switch has no effect, and the write below is kept.
        Config::HOST_EDITOR = false;
    };
    app.Start();
    app.Run(1);
    RecordStore::WriteRecord(0, 0, {1});
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{1});
}

TEST(ActionReplay, ADamagedFileLeavesTheSavesAlone) {
    RecordStore::Setup();
    RecordStore::WriteRecord(0, 0, {1});
    // One file has a name that leads out of its folder, the other lacks its last byte; both must
    // be refused before a save is touched.
    EXPECT_THROW(ActionReplay::Load(ReplayFile{.files = {{"../0000", {}}}}.ToBytes()), FormatException);
    Bytes cut = ReplayFile{.files = {{"0000", {1, 2, 3}}}}.ToBytes();
    cut.Resize(cut.Length() - 1);
    EXPECT_THROW(ActionReplay::Load(cut), EOFException);
    EXPECT_EQ(RecordStore::ReadRecord(0, 0), Bytes{1});
}

TEST(ActionReplay, ReadsTheOlderFormats) {
    // A count in four bytes, then 11 frames of 23 bytes, 257 in all. Byte 20 of frame 1 sets
    // button_[0].
    Bytes old(4 + 11 * 23);
    old[3] = 11;
    old[4 + 23 + 20] = 1;
    const ReplayFile replay = ReplayFile::Read(old);
    EXPECT_TRUE(replay.isOld);
    EXPECT_TRUE(replay.frames.at(1).button_[0]);
    EXPECT_EQ(ReplayFile::Read(replay.ToBytes()).frames, replay.frames);

    // Eight bytes with the count 1 in the last of them, one frame of 30 bytes and four bytes more.
    // Byte 27 of the frame sets button_[1].
    Bytes withoutCaptures(8 + 30 + 4);
    withoutCaptures[7] = withoutCaptures[8 + 27] = 1;
    EXPECT_TRUE(ReplayFile::Read(withoutCaptures).frames.at(0).button_[1]);
}

}  // namespace
}  // namespace sorel
