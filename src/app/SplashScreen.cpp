/*
 * Shows the opening picture for three seconds at a frame rate of its own. The constructor saves
 * and replaces the loop's timing, each Draw paints according to the time since the first one, and
 * the last Draw restores the timing and reports the end. A picture of exactly 1920 by 1080 fills
 * the screen without fading; another one is drawn as a logo that fades in and out.
 */
#include "app/SplashScreen.h"

#include <algorithm>

#include "app/canvas/Canvas.h"
#include "base/java/JSystem.h"
#include "base/math/Graph.h"
#include "core/Guard.h"
#include "graphics/Graphics.h"
#include "graphics/Varnulib.h"
#include "graphics/image/Image.h"
#include "graphics/sprite/Seb.h"
#include "host/Loop.h"
#include "host/draw/Screen.h"

namespace sorel::varnu::ui {
namespace {

constexpr int FRAME_RATE = 60;

// Milliseconds.
constexpr int FADE_IN_AT = 300;
// The logo is gone by 2500 ms, which leaves half a second of plain background before the end.
constexpr int FADE_OUT_AT = 2000;
constexpr int FADE = 500;
constexpr int END_AT = 3000;

// A picture of this size fills the screen; any other one is a logo.
constexpr int FULL_WIDTH = 1920;
constexpr int FULL_HEIGHT = 1080;

// The canvas, centred on the screen.
struct Stage {
    int screenWidth = host::Screen::GetInstance().Width();
    int screenHeight = host::Screen::GetInstance().Height();
    int width = Canvas::GetInstance().GetWidth();
    int height = Canvas::GetInstance().GetHeight();
    // The members are set in the order of their declaration, so the sizes have to stand above the
    // centres. A canvas 1280 wide on a screen of 1920 gives 320 + 640 = 960.
    int centerX = (screenWidth - width) / 2 + width / 2;
    int centerY = (screenHeight - height) / 2 + height / 2;
};

// Its edge rows and columns are stretched over what it leaves of the screen.
void DrawFullPicture(Graphics& g, const Stage& stage, const Ref<Image>& picture) {
    // The smaller ratio keeps the whole picture visible: on a canvas of 1280 by 960 it becomes
    // about 1280 by 720, with 120 rows left above and below if the screen has the same size.
    const float fit =
        std::min(static_cast<float>(stage.width) / FULL_WIDTH, static_cast<float>(stage.height) / FULL_HEIGHT);
    const int w = ToInt(fit * FULL_WIDTH);
    const int h = ToInt(fit * FULL_HEIGHT);
    const int left = stage.centerX - w / 2;
    const int top = stage.centerY - h / 2;
    const int below = stage.screenHeight - top - h;
    const int beside = stage.screenWidth - left - w;
    if (top > 0) g.DrawScaledImage(picture, left, 0, w, top + 1, 0, 0, FULL_WIDTH, 1);
    if (below > 0) g.DrawScaledImage(picture, left, top + h - 1, w, below + 1, 0, FULL_HEIGHT - 1, FULL_WIDTH, 1);
    if (left > 0) g.DrawScaledImage(picture, 0, top, left, h, 0, 0, 1, FULL_HEIGHT);
    if (beside > 0) g.DrawScaledImage(picture, left + w - 1, top, beside + 1, h, FULL_WIDTH - 1, 0, 1, FULL_HEIGHT);
    // Drawn last, because the strips above, below and to the right reach one pixel under it so
    // that no gap shows.
    g.DrawScaledImage(picture, left, top, w, h, 0, 0, FULL_WIDTH, FULL_HEIGHT);
}

// On the colour of its corner.
void DrawLogo(Graphics& g, const Stage& stage, const Ref<Image>& picture, int millis) {
    g.ImageCheckUse(picture);
    g.FillRect(0, 0, stage.screenWidth, stage.screenHeight, picture->GetARGBPixel(0, 0));
    // Rises from 300 to 800 ms and falls from 2000 to 2500.
    const int alpha = millis < FADE_OUT_AT ? Graph::Easing(0, 255, FADE, millis - FADE_IN_AT, 0)
                                           : Graph::Easing(255, 0, FADE, millis - FADE_OUT_AT, 0);
    const int w = stage.width / 2;
    // Half the canvas wide with its proportions kept: a picture of 400 by 100 on a canvas of 1280
    // becomes 640 by 160.
    const int h = Div(w * picture->Height(), picture->Width());
    // The two weights add up to 255, so the logo mixes with the background instead of brightening
    // it.
    g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    const Guard pop([&] { g.PopRenderMode(); });
    g.DrawScaledImage(picture, stage.centerX - stage.width / 4, stage.centerY - h / 2, w, h, 0, 0, picture->Width(),
                      picture->Height());
}

void Paint(int millis) {
    Canvas& canvas = Canvas::GetInstance();
    const Ptr<Graphics> g = canvas.BeginPaint();
    if (!g) return;
    const Guard endPaint([&] { canvas.EndPaint(); });
    const Ref<Image>& picture = Varnulib::img()[Varnulib::Splash().GetSprite(0, 0).TexId()];
    if (picture->Width() == FULL_WIDTH && picture->Height() == FULL_HEIGHT) {
        DrawFullPicture(*g, Stage(), picture);
    } else {
        DrawLogo(*g, Stage(), picture, millis);
    }
}

}  // namespace

SplashScreen::SplashScreen()
    : bkVSyncCount_(std::exchange(host::Loop::GetInstance().vsyncCount, 0)),
      bkTargetFrameRate_(std::exchange(host::Loop::GetInstance().targetFrameRate, FRAME_RATE)) {}

SplashScreen::~SplashScreen() { Dispose(); }

void SplashScreen::Dispose() {
    // Runs once. The destructor calls it again after a normal end, and a second restore would
    // overwrite timing set since then.
    if (std::exchange(isDisposed_, true)) return;
    host::Loop::GetInstance().vsyncCount = bkVSyncCount_;
    host::Loop::GetInstance().targetFrameRate = bkTargetFrameRate_;
}

void SplashScreen::Draw() {
    if (isDisposed_) return;
    const int64_t now = JSystem::CurrentTimeMillis();
    // The time starts with the first drawing, not with the construction. If the system clock is
    // set back, it starts again.
    if (beginTime_ < 1 || now < beginTime_) beginTime_ = now;
    // Capped at the end time, so a long pause can't overflow the int.
    const int millis = static_cast<int>(std::min<int64_t>(now - beginTime_, END_AT));
    Paint(millis);
    if (millis < END_AT) return;
    // Comes before the callback, which then already runs with the former timing restored.
    Dispose();
    if (OnFinishedMethod) OnFinishedMethod();
}

}  // namespace sorel::varnu::ui
