/*
 * Opens the window with its OpenGL ES context and carries finished pictures into it. A frame
 * begins by taking over a changed window size or resolution, is drawn into one of two targets, and
 * ends in Present, which marks that target as finished and shows it scaled. NextPicture then moves
 * drawing to the other target, so an overlay can still copy the finished one. A new size waits for
 * BeginFrame, which drops the old targets; Picture makes new ones when they are next asked for.
 */
#include "host/draw/Screen.h"

#include <SDL.h>
#include <SDL_image.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "core/Exception.h"
#include "host/Files.h"
#include "host/Memory.h"
#include "host/dialogs/TextEntry.h"
#include "host/draw/LostDisplay.h"
#include "host/draw/Overlay.h"
#include "host/draw/Painter.h"
#include "host/draw/PictureSize.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Surround.h"
#include "host/draw/Texture2D.h"
#include "host/draw/WindowMemory.h"
#include "host/draw/gl/Gl.h"
#include "host/input/Input.h"

namespace sorel::host {
namespace {

void Check(bool done, const char* what) {
    if (!done) throw IOException(fmt::format("{} ({})", what, SDL_GetError()));
}

constexpr int LEAST_WINDOW = 480;

void SetIcon(SDL_Window* window) {
    const std::optional<Bytes> png = Files::ReadPackaged("icon.png");
    // The 1 lets SDL close the stream itself. Without a readable icon the pointer stays null,
    // which SDL_FreeSurface accepts.
    SDL_Surface* const icon = png ? IMG_Load_RW(SDL_RWFromConstMem(png->data(), png->Length()), 1) : nullptr;
    if (icon != nullptr) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

// Where a picture lies in a window of another shape: as large as fits, in the middle. A column too much is cut.
struct Fit {
    float scale;
    int x, y, width, height;
    Fit(int pictureWidth, int pictureHeight, int windowWidth, int windowHeight) {
        scale = std::min(static_cast<float>(windowWidth) / static_cast<float>(pictureWidth),
                         static_cast<float>(windowHeight) / static_cast<float>(pictureHeight));
        // PictureSize makes the picture of a square window one column wider. For 601 × 600 in 600
        // × 600 the ratio would be 0.998 and blur every pixel; at 1 the window just cuts the last
        // column.
        if (pictureWidth == windowWidth + 1 && pictureHeight <= windowHeight) scale = 1;
        width = static_cast<int>(static_cast<float>(pictureWidth) * scale + 0.5f);
        height = static_cast<int>(static_cast<float>(pictureHeight) * scale + 0.5f);
        // An odd rest leaves the larger half on the far side: 5 spare columns give x = 2 and 3
        // beyond the picture.
        x = std::max(windowWidth - width, 0) / 2;
        y = std::max(windowHeight - height, 0) / 2;
    }
};

}  // namespace

struct Screen::State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool headless = false;
    int windowWidth = 0, windowHeight = 0;  // that the picture was made for
    PictureSize full;
    int width = 0, height = 0;
    // The size asked for. It becomes width and height in BeginFrame, so that a frame keeps one
    // size.
    int nextWidth = 0, nextHeight = 0;
    // None of SDL's intervals (-1, 0, 1), so the first Present sets one.
    int swapInterval = -2;
    bool fullscreen = false;

    // The application draws into the first. The other one keeps the last finished picture while it does.
    Ref<RenderTarget> picture, other;
    // shown is what was last put on the window, the finished picture or an overlay, and what
    // Capture reads.
    Ref<RenderTarget> finished, overlay, shown;
    std::string screenshot;
    Surround surround;
    WindowMemory memory;

    void Open();
    void FollowWindow();
    void Show(const Ref<RenderTarget>& target);
    void ShowSurround(const Fit& fit, int windowWidth, int windowHeight);
};

Screen& Screen::GetInstance() {
    // Made at the first call; if opening throws, the next call tries again. Open must not come
    // back here, as entering a static's initialisation twice is undefined. RenderTarget's
    // constructor does call this, so pictures wait for Picture().
    static Screen screen;
    return screen;
}

Screen::Screen() : state_(std::make_unique<State>()) { state_->Open(); }

Screen::~Screen() {
    // Comes before the context goes. state_ is destroyed after this body, so its targets are
    // discarded when there is no context any more.
    gl::SetOpen(false);
    SDL_GL_DeleteContext(state_->context);
    SDL_DestroyWindow(state_->window);
    SDL_Quit();
}

const PictureSize& Screen::FullSize() const { return state_->full; }
// Zoom 2 is density 1 and zoom 3 is 1.5; zoom 1 counts as 2.
float Screen::Density() const { return static_cast<float>(std::max(state_->full.zoom, 2)) / 2; }

void Screen::Turn(int width, int height) {
    // One less than the limit, because a square gets an extra column: with a limit of 4096, a
    // window of 5000 × 5000 becomes 4095 × 4095 and its picture 4096 × 4095.
    const int most = RenderTarget::MaxSize() - 1;
    const PictureSize size = PictureSize::In(std::min(width, most), std::min(height, most));
    const PictureSize before = std::exchange(state_->full, size);
    if (size == before) return;
    // Keeps the ratio of the asked resolution to the full one: 640 × 360 at a full 1280 × 720
    // becomes 960 × 540 at 1920 × 1080.
    SetResolution(size.width * state_->nextWidth / before.width, size.height * state_->nextHeight / before.height);
    Input::GetInstance().ReleaseAll();  // a finger would jump with the picture
}

// A text entry lies on the picture and keeps it, as a phone's keyboard does. So does a message box: it holds the frame.
void Screen::State::FollowWindow() {
    if (headless || startWidth > 0) return;
    memory.Watch(window);
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    // While a text entry is open the new size isn't noted either, so the first frame after it
    // still sees the change.
    if ((width == windowWidth && height == windowHeight) || width < 1 || height < 1 || TextEntry::IsOpen()) return;
    windowWidth = width;
    windowHeight = height;
    GetInstance().Turn(width, height);
}

void Screen::State::Open() {
    headless = Screen::headless;
    // Left to itself, the library opens a window that nobody sees where there is no display.
    const char* const displays = std::getenv("XDG_RUNTIME_DIR") != nullptr ? "x11,wayland" : "x11";
    // Hints for the video driver count only if they are set before SDL_Init.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, headless ? "offscreen" : displays);
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // some desktops tell who keeps the screen on
    SetUpMemory();
    Check(SDL_Init(SDL_INIT_VIDEO) == 0, "There is no display to open a window on.");
    LostDisplay::CatchErrors();
    // SDL reads these attributes when it creates the window and the context, so they come before
    // both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    // The window only receives copies of pictures; depth belongs to the render targets.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);

    const WindowMemory::Window first =
        startWidth > 0 ? WindowMemory::Window{startWidth, startHeight} : memory.FirstWindow(!headless);
    windowWidth = first.width;
    windowHeight = first.height;
    full = PictureSize::In(windowWidth, windowHeight);
    // PictureSize may choose another width: 500 × 1000 gives zoom 2 and a width of 480. A given
    // size has to hold exactly, so it is put back.
    if (startWidth > 0) full.width = startWidth;
    width = nextWidth = full.width;
    height = nextHeight = full.height;
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, windowWidth, windowHeight,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    Check(window != nullptr, "The window can't be opened.");
    if (first.isMaximised) SDL_MaximizeWindow(window);
    LostDisplay::Survive(window);
    // A minimum above the window's own size would enlarge it, so a start size of 320 × 240 is its
    // own minimum.
    SDL_SetWindowMinimumSize(window, std::min(windowWidth, LEAST_WINDOW), std::min(windowHeight, LEAST_WINDOW));
    if (!headless) SetIcon(window);
    context = SDL_GL_CreateContext(window);
    Check(context != nullptr, "The graphics driver has no OpenGL ES 3.");
    gl::SetOpen(true);
}

int Screen::Width() const { return state_->width; }
int Screen::Height() const { return state_->height; }

void Screen::SetResolution(int width, int height) {
    const int most = RenderTarget::MaxSize();
    // Both sides are checked before either is stored, so a refused size leaves the old one in
    // place.
    for (int side : {width, height}) {
        if (side < 1 || side > most) ThrowArgumentOutOfRange(side, most);
    }
    state_->nextWidth = width;
    state_->nextHeight = height;
}

bool Screen::IsFullscreen() const { return state_->fullscreen; }
void Screen::SetFullscreen(bool fullscreen) { state_->fullscreen = fullscreen; }

Screen::Orientation Screen::GetOrientation() const {
    return Width() > Height() ? Orientation::LANDSCAPE_LEFT : Orientation::PORTRAIT;
}
void Screen::SetOrientation(Orientation) {}

void Screen::FromWindow(float& x, float& y) const {
    int windowWidth = 0, windowHeight = 0;
    // In window units, as SDL's mouse positions are, not in the drawable's pixels that Show uses.
    SDL_GetWindowSize(state_->window, &windowWidth, &windowHeight);
    const Fit fit(Width(), Height(), windowWidth, windowHeight);
    x = (x - static_cast<float>(fit.x)) / fit.scale;
    // Undoes Fit and turns y round. A picture of 640 × 360 in a window of 1280 × 800 has scale 2
    // and y 40, so the point 640, 400 becomes 320, 180. Points beside the picture give values
    // outside it.
    y = static_cast<float>(Height()) - (y - static_cast<float>(fit.y)) / fit.scale;
}

RenderTarget& Screen::Picture() {
    if (!state_->picture) {
        state_->picture = MakeRef<RenderTarget>(Width(), Height());
        state_->other = MakeRef<RenderTarget>(Width(), Height());
        // Until the first Present, the still empty second target stands for the finished picture,
        // so overlays and Capture have something to read.
        state_->finished = state_->shown = state_->other;
    }
    return *state_->picture;
}

void Screen::NextPicture() {
    // Swaps only once after each Present: then the finished picture is no longer the one drawn
    // into, and a further call changes nothing.
    if (state_->finished == state_->picture) std::swap(state_->picture, state_->other);
}

void Screen::BeginFrame() {
    State& s = *state_;
    s.FollowWindow();
    if (s.nextWidth == s.width && s.nextHeight == s.height) return;
    s.width = s.nextWidth;
    s.height = s.nextHeight;
    // finished and shown keep the old picture until Picture() replaces them.
    s.picture = s.other = s.overlay = nullptr;
}

void Screen::Present(int vsyncCount) {
    State& s = *state_;
    if (!s.headless && vsyncCount != s.swapInterval) {
        SDL_GL_SetSwapInterval(vsyncCount);
        s.swapInterval = vsyncCount;
    }
    // Makes the targets if nothing was drawn in this frame.
    Picture();
    s.finished = s.picture;
    if (!TextEntry::Show()) s.Show(s.finished);
    // Taking the name out clears the request, so one call saves one picture.
    if (const std::string file = std::exchange(s.screenshot, {}); !file.empty()) {
        Files::Write(file, Capture()->EncodePng());
    }
}

void Screen::State::Show(const Ref<RenderTarget>& target) {
    // Set before the headless return, so that Capture works without a window too.
    shown = target;
    if (headless) return;
    int windowWidth = 0, windowHeight = 0;
    SDL_GL_GetDrawableSize(window, &windowWidth, &windowHeight);
    const Fit fit(target->Width(), target->Height(), windowWidth, windowHeight);
    if (fit.width < windowWidth || fit.height < windowHeight) ShowSurround(fit, windowWidth, windowHeight);
    Painter::GetInstance().CopyTarget(*target, nullptr, fit.x, fit.y, fit.width, fit.height);
    SDL_GL_SwapWindow(window);
}

void Screen::State::ShowSurround(const Fit& fit, int windowWidth, int windowHeight) {
    // The far gap is the larger one if the rest is odd: 795 of 1000 columns leave 102 and 103.
    // Both bars get 103, and the picture, copied later, covers the column too much.
    const int width = fit.width < windowWidth ? windowWidth - fit.x - fit.width : windowWidth;
    const int height = fit.height < windowHeight ? windowHeight - fit.y - fit.height : windowHeight;
    // A pixel of the tile is as large as a unit of the game on the window: scale 1.5 at zoom 2
    // gives 3.
    const int pixel = std::max(static_cast<int>(std::lround(fit.scale * static_cast<float>(full.zoom))), 1);
    Painter& painter = Painter::GetInstance();
    painter.ClearWindow();
    const Ptr<RenderTarget> bar = surround.Bar(width, height, pixel);
    if (!bar) return;
    painter.CopyTarget(*bar, nullptr, 0, 0, width, height);
    painter.CopyTarget(*bar, nullptr, windowWidth - width, windowHeight - height, width, height);
}

Ref<RenderTarget> Screen::OpenOverlay() {
    State& s = *state_;
    Picture();
    if (!s.overlay) s.overlay = MakeRef<RenderTarget>(Width(), Height());
    // Starts from the last finished picture, so the one being drawn isn't touched.
    Painter::GetInstance().CopyTarget(*s.finished, s.overlay, 0, 0, Width(), Height());
    return s.overlay;
}

void Screen::ShowOverlay() { state_->Show(state_->overlay); }

Overlay::Overlay() { Painter::GetInstance().PushTarget(*Screen::GetInstance().OpenOverlay()); }

Overlay::~Overlay() {
    // The target pushed by the constructor has to come off before the overlay is shown, so that
    // drawing goes on where it was.
    Painter::GetInstance().PopTarget();
    Screen::GetInstance().ShowOverlay();
}

void Screen::Raise() {
    if ((SDL_GetWindowFlags(state_->window) & SDL_WINDOW_MINIMIZED) != 0) SDL_RestoreWindow(state_->window);
    SDL_RaiseWindow(state_->window);
}

Ref<Texture2D> Screen::Capture() {
    Picture();
    RenderTarget& shown = *state_->shown;
    auto copy = MakeRef<Texture2D>(shown.Width(), shown.Height(), Texture::Format::RGB24);
    shown.ReadPixels(0, 0, shown.Width(), shown.Height(), *copy);
    return copy;
}

void Screen::SaveScreenshot(const std::string& file) { state_->screenshot = file; }

}  // namespace sorel::host
