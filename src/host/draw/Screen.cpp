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
#include "host/Settings.h"
#include "host/dialogs/TextEntry.h"
#include "host/draw/Overlay.h"
#include "host/draw/Painter.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Surround.h"
#include "host/draw/Texture2D.h"
#include "host/draw/WindowSize.h"
#include "host/draw/gl/Gl.h"
#include "host/input/Input.h"

namespace sorel::host {
namespace {

void Check(bool done, const char* what) {
    if (!done) throw IOException(fmt::format("{} ({})", what, SDL_GetError()));
}

WindowSize shape;  // what the game is told of its screen

int FirstSide(int given, const char* setting, int otherwise) {
    if (given > 0) return given;
    return Settings::Get(setting).empty() ? otherwise : Settings::GetInt(setting);
}

void SetIcon(SDL_Window* window) {
    const std::optional<Bytes> png = Files::ReadPackaged("icon.png");
    SDL_Surface* const icon = png ? IMG_Load_RW(SDL_RWFromConstMem(png->data(), png->Length()), 1) : nullptr;
    if (icon != nullptr) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

// Where a picture lies in a window of another shape: as large as fits, in the middle.
struct Fit {
    float scale;
    int x, y, width, height;
    Fit(int pictureWidth, int pictureHeight, int windowWidth, int windowHeight) {
        scale = std::min(static_cast<float>(windowWidth) / static_cast<float>(pictureWidth),
                         static_cast<float>(windowHeight) / static_cast<float>(pictureHeight));
        const auto isCut = [](int picture, int window) { return picture - window < shape.zoom; };
        if (scale < 1 && isCut(pictureWidth, windowWidth) && isCut(pictureHeight, windowHeight)) scale = 1;
        width = static_cast<int>(static_cast<float>(pictureWidth) * scale + 0.5f);
        height = static_cast<int>(static_cast<float>(pictureHeight) * scale + 0.5f);
        x = (windowWidth - width) / 2;
        y = (windowHeight - height) / 2;
    }
};

}  // namespace

struct Screen::State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool headless = false;
    int width = 0, height = 0;
    int nextWidth = 0, nextHeight = 0;
    int zoom = 2;
    int swapInterval = -2;
    bool fullscreen = false;

    // The application draws into the first. The other one keeps the last finished picture while it does.
    Ref<RenderTarget> picture, other;
    Ref<RenderTarget> finished, overlay, shown;
    std::string screenshot;
    Surround surround;

    void Open();
    void FollowWindow();
    void Show(const Ref<RenderTarget>& target);
    void ShowSurround(const Fit& fit, int windowWidth, int windowHeight);
};

Screen& Screen::GetInstance() {
    static Screen screen;
    return screen;
}

Screen::Screen() : state_(std::make_unique<State>()) { state_->Open(); }

Screen::~Screen() {
    gl::SetOpen(false);
    SDL_GL_DeleteContext(state_->context);
    SDL_DestroyWindow(state_->window);
    SDL_Quit();
}

int Screen::FirstWidth() { return startWidth > 0 ? startWidth : shape.width; }
int Screen::FirstHeight() { return startHeight > 0 ? startHeight : shape.height; }
int Screen::Zoom() { return startWidth > 0 ? 0 : shape.zoom; }
float Screen::Density() const { return state_->zoom / 2.0F; }

void Screen::Turn(int width, int height) {
    const WindowSize size = WindowSize::In(width, height);
    if (size == shape) return;
    shape = size;
    state_->zoom = size.zoom;
    SetResolution(size.width, size.height);
    Input::GetInstance().ReleaseAll();  // a finger would jump with the picture
}

// A text entry lies on the picture and keeps it, as a phone's keyboard does.
void Screen::State::FollowWindow() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    if (headless || startWidth > 0 || width == 0 || height == 0 || TextEntry::IsOpen()) return;
    GetInstance().Turn(width, height);
}

void Screen::State::Open() {
    headless = Screen::headless;
    // Left to itself, the library opens a window that nobody sees where there is no display.
    const char* const displays = std::getenv("XDG_RUNTIME_DIR") != nullptr ? "x11,wayland" : "x11";
    SDL_SetHint(SDL_HINT_VIDEODRIVER, headless ? "offscreen" : displays);
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SetUpMemory();
    Check(SDL_Init(SDL_INIT_VIDEO) == 0, "There is no display to open a window on.");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);

    SDL_Rect room;
    const bool hasDesktop = !headless && SDL_GetDisplayUsableBounds(0, &room) == 0;
    // A fifth of the desktop stays free around it.
    const int windowWidth = FirstSide(startWidth, "window-width", hasDesktop ? room.w * 4 / 5 : shape.width);
    const int windowHeight = FirstSide(startHeight, "window-height", hasDesktop ? room.h * 4 / 5 : shape.height);
    if (startWidth == 0) shape = WindowSize::In(windowWidth, windowHeight);
    width = nextWidth = FirstWidth();
    height = nextHeight = FirstHeight();
    zoom = startWidth == 0 ? shape.zoom : std::max(2, std::min(startWidth / 240, startHeight / 427));
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, windowWidth, windowHeight,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    Check(window != nullptr, "The window can't be opened.");
    SDL_SetWindowMinimumSize(window, std::min(windowWidth, 480), std::min(windowHeight, 480));
    if (!headless) SetIcon(window);
    context = SDL_GL_CreateContext(window);
    Check(context != nullptr, "The graphics driver has no OpenGL ES 3.");
    gl::SetOpen(true);
}

int Screen::Width() const { return state_->width; }
int Screen::Height() const { return state_->height; }

void Screen::SetResolution(int width, int height) {
    const int most = RenderTarget::MaxSize();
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
    SDL_GetWindowSize(state_->window, &windowWidth, &windowHeight);
    const Fit fit(Width(), Height(), windowWidth, windowHeight);
    x = (x - static_cast<float>(fit.x)) / fit.scale;
    y = static_cast<float>(Height()) - (y - static_cast<float>(fit.y)) / fit.scale;
}

RenderTarget& Screen::Picture() {
    if (!state_->picture) {
        state_->picture = MakeRef<RenderTarget>(Width(), Height());
        state_->other = MakeRef<RenderTarget>(Width(), Height());
        state_->finished = state_->shown = state_->other;
    }
    return *state_->picture;
}

void Screen::NextPicture() {
    if (state_->finished == state_->picture) std::swap(state_->picture, state_->other);
}

void Screen::BeginFrame() {
    State& s = *state_;
    s.FollowWindow();
    if (s.nextWidth == s.width && s.nextHeight == s.height) return;
    s.width = s.nextWidth;
    s.height = s.nextHeight;
    s.picture = s.other = s.overlay = nullptr;
}

void Screen::Present(int vsyncCount) {
    State& s = *state_;
    if (!s.headless && vsyncCount != s.swapInterval) {
        SDL_GL_SetSwapInterval(vsyncCount);
        s.swapInterval = vsyncCount;
    }
    Picture();
    s.finished = s.picture;
    if (!TextEntry::Show()) s.Show(s.finished);
    if (const std::string file = std::exchange(s.screenshot, {}); !file.empty()) {
        Files::Write(file, Capture()->EncodePng());
    }
}

void Screen::State::Show(const Ref<RenderTarget>& target) {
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
    const int width = fit.width < windowWidth ? windowWidth - fit.x - fit.width : windowWidth;
    const int height = fit.height < windowHeight ? windowHeight - fit.y - fit.height : windowHeight;
    const int pixel = std::max(static_cast<int>(std::lround(fit.scale * static_cast<float>(zoom))), 1);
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
    Painter::GetInstance().CopyTarget(*s.finished, s.overlay, 0, 0, Width(), Height());
    return s.overlay;
}

void Screen::ShowOverlay() { state_->Show(state_->overlay); }

Overlay::Overlay() { Painter::GetInstance().PushTarget(*Screen::GetInstance().OpenOverlay()); }

Overlay::~Overlay() {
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
