/*
 * Tests the web box in its two ways of showing a page: a browser tab opened through Java, and a
 * view placed over the game. FakeView stands for the latter. It keeps the callbacks the box hands
 * it in Init, so a test decides when a load succeeds, fails or sends a message. What the box
 * passes on is gathered in reports, in order.
 */
#include "platform/web/WebBox.h"

#include "host/java/Intent.h"
#include "host/java/JavaMessages.h"
#include "host/services/WebView.h"
#include "platform/DeviceTest.h"

namespace sorel {
namespace {

using States = WebBox::LoadingStates;

struct FakeView : host::WebView {
    Report message, error, loaded;
    std::array<int, 4> margins{};
    bool visible = false;
    int history = 0;

    void Init(Report onMessage, Report onError, Report onLoaded) override {
        message = onMessage, error = onError, loaded = onLoaded;
    }
    // Reports nothing by itself; the load stays open until a test calls loaded or error.
    void LoadUrl(const std::string&) override {}
    void SetMargins(int left, int top, int right, int bottom) override { margins = {left, top, right, bottom}; }
    void SetVisibility(bool value) override { visible = value; }
    bool GetVisibility() override { return visible; }
    bool CanGoBack() override { return history > 0; }
    void GoBack() override { history--; }
};

struct WebBoxTest : DeviceTest {
    Ref<FakeView> view = MakeRef<FakeView>();
    std::string reports;

    Ref<WebBox> OpenExternal() {
        const auto box = MakeRef<WebBox>(nullptr, WebBoxFlags::External);
        // The callbacks and settings come before LoadUrl, since without a view the load fails
        // inside that call.
        box->InvisibleLoading = true;
        box->OnLoadSuccess = [this](const std::string& text) { reports += "loaded:" + text + " "; };
        box->OnLoadFailure = [this](const std::string& text) { reports += "failed:" + text + " "; };
        box->OnMessage = [this](const std::string& text) { reports += "message:" + text + " "; };
        box->LoadUrl("http://a.example");
        return box;
    }
    void OfferView() {
        // Must run before the box is opened; until then no view can be made.
        host::WebView::create = [this] { return view; };
    }
};

TEST_F(WebBoxTest, ATabOpensByHttpsAndTellsWhenItIsClosed) {
    const std::string launch = "androidx.browser.customtabs.CustomTabsIntent#launchUrl";
    Answer(launch);
    // The closing callback drops the test's reference to the box while the box is still calling
    // it, so the box has to survive its own callback.
    Ref<WebBox> box = MakeRef<WebBox>([&] { box = nullptr; });
    box->LoadUrl("http://a.example/?to=http://b.example");
    // Both addresses are changed to https, the one inside the query too.
    EXPECT_EQ(calls[launch].at(0).at(2).As<Ref<host::JavaObject>>().Cast<host::JavaText>()->text,
              "https://a.example/?to=https://b.example");
    EXPECT_EQ(box->LoadingState, States::Success);
    host::JavaMessages::Send("WebBox", "OnWebViewClose", "");
    app.Run(2);
    EXPECT_EQ(box, nullptr);
}

TEST_F(WebBoxTest, FollowsTheUnitsOfItsSurface) {
    OfferView();
    const Ref<WebBox> box = OpenExternal();
    app.surfaces->view->SetLocation(10, 20);
    app.surfaces->view->SetScaleRatio(150);
    box->SetViewRect(app.surfaces->view, 0, 2, 100, 50);
    Canvas& canvas = Canvas::GetInstance();
    // Margins are distances from the canvas edges, with units scaled by 1.5: left 10 + 0, top 20 +
    // 2 * 1.5 = 23, right edge 10 + 100 * 1.5 = 160, bottom edge 20 + 52 * 1.5 = 98.
    EXPECT_EQ(view->margins, (std::array{10, 23, canvas.GetWidth() - 160, canvas.GetHeight() - 98}));
}

TEST_F(WebBoxTest, OnlyTheFirstReportOfALoadCounts) {
    EXPECT_EQ(OpenExternal()->LoadingState, States::Failure) << "This machine has no web view.";
    OfferView();
    // Drops the failure that the box without a view has just reported.
    reports.clear();
    const Ref<WebBox> box = OpenExternal();
    view->error("a"), view->loaded("b");
    EXPECT_FALSE(box->Visible());
    // A new load accepts a report again, so c counts and the late error d doesn't.
    box->LoadUrl("https://a.example");
    view->loaded("c"), view->error("d");
    EXPECT_TRUE(box->Visible());
    // JUMP opens the address in the browser and isn't passed on. Just the first @ separates, so
    // the one in /@me stays; any other message goes through whole.
    view->message("JUMP@https://b.example/@me"), view->message("say@hello");
    EXPECT_EQ(reports, "failed:a loaded:c message:say@hello ");
    EXPECT_EQ(pages, std::vector<std::string>{"https://b.example/@me"});
    EXPECT_FALSE(Canvas::OpenBrowser("file:///etc/passwd"));
}

TEST_F(WebBoxTest, AFullScreenPageTakesTheBackKey) {
    OfferView();
    const Ref<WebBox> box = OpenExternal();
    box->Fullscreen = true;
    view->history = 1;
    TraceForm::Take();
    // The view has one page to go back to, so the first press uses that up and the second disposes
    // the box. The ground form sees neither, and gets the third.
    app.forms.ProcessBackKey(false);
    EXPECT_FALSE(box->IsDispose());
    app.forms.ProcessBackKey(false);
    EXPECT_TRUE(box->IsDispose());
    EXPECT_EQ(TraceForm::Take(), "");
    app.forms.ProcessBackKey(false);
    EXPECT_EQ(TraceForm::Take(), "ground.Back");
}

}  // namespace
}  // namespace sorel
