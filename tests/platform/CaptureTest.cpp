/*
 * Checks the form manager's screenshot run, which writes a picture for each entry of a table and
 * hands the file names to a callback. An entry is an optional width:height and a name ending after
 * a comma. While a run lasts the game is paused and the screen mode is locked; ExpectRestored
 * checks that both are released, also after a failure. The callback fills saved, so an empty saved
 * means that the run didn't finish.
 */
#include "Pixels.h"
#include "Swallowed.h"
#include "graphics/image/Image.h"
#include "host/dialogs/Dialogs.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/java/JavaMessages.h"
#include "host/services/SharedStorage.h"
#include "platform/DeviceTest.h"

namespace sorel {
namespace {

using host::Files;
using Names = std::vector<std::string>;

constexpr int FRAMES_PER_SHOT = 30;

struct Capture : DeviceTest {
    std::optional<Names> saved;

    // The screen size has to be set before Start, so it comes in as a parameter for fixtures that
    // need another one.
    Capture(int width = 480, int height = 800) : DeviceTest(false) {
        host::Screen::startWidth = width;
        host::Screen::startHeight = height;
        Start();
    }
    void Take(const Names& table) {
        app.forms.Capture(
            app.surfaces->view, table, [this](const Names& files) { saved = files; }, false, true);
    }
    Ref<Image> Saved(int index) {
        return Image::Load(Files::Read(host::SharedStorage::PathOf(saved->at(index))).value());
    }
    void ExpectRestored() {
        EXPECT_FALSE(app.forms.IsCapturing());
        EXPECT_FALSE(app.forms.IsPause());
        EXPECT_FALSE(Canvas::GetInstance().IsFullscreen());
    }
};

TEST_F(Capture, WritesAPictureForEachSize) {
    Take({"", " 120:100 , _cut", "120:400,_padded"});
    // A second request during a run is dropped: three files come out below, not four.
    Take({"50:50,_refused"});
    // Taking the trace empties it, so an Update found later would come from a form that ran during
    // the capture.
    TraceForm::Take();
    app.Show(FRAMES_PER_SHOT);
    EXPECT_TRUE(app.forms.IsCapturing());
    const bool fullscreen = Canvas::GetInstance().IsFullscreen();
    Canvas::GetInstance().Fullscreen(!fullscreen);
    EXPECT_EQ(Canvas::GetInstance().IsFullscreen(), fullscreen);
    EXPECT_EQ(TraceForm::Take().find("Update"), std::string::npos);
    app.Show(2 * FRAMES_PER_SHOT);
    ASSERT_EQ(saved.value().size(), 3U);
    EXPECT_TRUE(saved->at(1).ends_with("_rq025_cut.png")) << saved->at(1);
    const auto size = [&](int index) { return std::pair(Saved(index)->Width(), Saved(index)->Height()); };
    EXPECT_EQ(size(0), std::pair(240, 399));
    EXPECT_EQ(size(1), std::pair(120, 100));
    EXPECT_EQ(size(2), std::pair(120, 400));
    // The ground has teal and navy stripes, 20 high each. At half size they are 10 high: row 5 is
    // teal, and row 95 stands for 190, which is 30 into a 40-high pair and so navy.
    EXPECT_EQ(Saved(1)->GetARGBPixel(60, 5), Graphics::TEAL);
    EXPECT_EQ(Saved(1)->GetARGBPixel(60, 95), Graphics::NAVY);
    // The halved picture is about 200 high, so row 195 still shows the ground and row 205 is the
    // black filling up to 400.
    EXPECT_EQ(Saved(2)->GetARGBPixel(60, 195), Graphics::NAVY);
    EXPECT_EQ(Saved(2)->GetARGBPixel(60, 205), Graphics::BLACK);
    for (const std::string& file : Files::List(Files::DataPath())) EXPECT_FALSE(file.starts_with("temporary"));
    ExpectRestored();
}

TEST_F(Capture, WaitsForThePermission) {
    Answer(UTILITY + "hasPermission", false);
    Take({""});
    // The run doesn't begin inside the call when the permission is lacking; the frames after it
    // bring the picture.
    EXPECT_FALSE(app.forms.IsCapturing());
    app.Show(FRAMES_PER_SHOT);
    EXPECT_EQ(saved.value().size(), 1U);

    Answer(UTILITY + "requestPermission");
    host::Dialogs::Answer({host::Dialogs::OK});
    Take({""});
    // The refusal arrives as a message from Java and has to end the waiting request.
    host::JavaMessages::Send("Application", "OnNotPermit", "android.permission.WRITE_EXTERNAL_STORAGE");
    app.Run(2);
    EXPECT_FALSE(app.forms.IsCapturing());
}

TEST_F(Capture, AFileThatNeverComesEndsIt) {
    ExpectSwallowed("wasn't written");
    Take({""});
    app.Run(250);  // frames that aren't drawn give no screenshot
    EXPECT_EQ(saved, std::nullopt);
    ExpectRestored();
}

struct TinyCapture : Capture {
    TinyCapture() : Capture(90, 90) {}
};

// The failure has to end the run; trying the same entry again would keep the game paused.
TEST_F(TinyCapture, IsNotRepeatedForEver) {
    ExpectSwallowed("too small");
    Take({""});
    app.Show(3 * FRAMES_PER_SHOT);
    EXPECT_EQ(saved, std::nullopt);
    ExpectRestored();
}

TEST(CaptureThreads, RunsBesideTheFrames) {
    FormStage app;
    app.Start();
    app.forms.SetTargetFps(200);
    int files = -1;
    app.forms.Capture(
        app.surfaces->view, Names{"100:100"}, [&](const Names& names) { files = names.size(); }, false, true);
    // The count of frames is a limit for a run that hangs. If the callback didn't come, files is
    // still -1.
    for (int frame = 0; frame < 2000 && app.forms.IsCapturing(); frame++) app.Run(1);
    EXPECT_EQ(files, 1);
}

}  // namespace
}  // namespace sorel
