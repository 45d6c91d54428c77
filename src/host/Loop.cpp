/*
 * Drives an application from creation to quit, frame by frame. A frame polls the system's events,
 * latches the input, runs the updates, the cameras and the GUI, shows the picture and sleeps until
 * the next one is due. The application's calls go through State::Guard, so one that throws a
 * standard exception is counted and told but ends neither the frame nor the loop. Quit and Replace
 * only leave a mark in the state, which takes effect between frames. Start has to come before
 * Step, as the frames use the application it sets.
 */
#include "host/Loop.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <utility>
#include <vector>

#include "core/Exception.h"
#include "core/Guard.h"
#include "host/Application.h"
#include "host/FailureReport.h"
#include "host/Preferences.h"
#include "host/Scene.h"
#include "host/dialogs/Dialogs.h"
#include "host/draw/Camera.h"
#include "host/draw/LostDisplay.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"
#include "host/input/Input.h"
#include "host/sound/SoundDevice.h"
#include "host/threads/Clock.h"
#include "host/threads/Thread.h"

namespace sorel::host {
namespace {

constexpr int64_t SECOND = 1000000;        // microseconds
constexpr int64_t WORKERS_MAY_TAKE = 500;  // milliseconds, at the end

}  // namespace

struct Loop::State {
    Application* application = nullptr;
    // Stays null while the caller keeps the application; then only the pointer above is set.
    Ref<Application> owned;
    // Replace fills it and the change empties it. A second Replace before the next frame takes the
    // place of the first.
    std::function<Ref<Application>()> createNext;
    std::vector<std::function<bool()>> routines;
    std::vector<Camera*> cameras;  // a copy, since their calls may make and end others
    bool quitting = false;
    bool closeClicked = false;  // else a wish to quit comes from a signal
    bool focused = true;
    bool paused = false;
    int failures = 0;
    std::string lastFailure;
    int64_t begin = 0;
    int64_t frame = 0;      // when it began
    int64_t nextFrame = 0;  // when it is due

    // The application has told its own log already; the frame goes on.
    template <class Call>
    void Guard(const char* what, Call call) {
        // The same text twice in a row is printed once, so a call that fails in every frame
        // doesn't flood the terminal. The count still goes up each time.
        try {
            call();
        } catch (const std::exception& error) {
            failures++;
            std::string text = fmt::format("{} failed: {}", what, Describe(error));
            if (quitting) {
                FailureReport::Write(error, fmt::format("{} failed", what));  // it may have been the last save
            } else if (text != lastFailure) {
                std::fprintf(stderr, "%s\n", text.c_str());
            }
            lastFailure = std::move(text);
        }
    }

    void Begin(Application& next);
    void ChangeApplication();
    void PollSystem();
    void Close();
    void Handle(const SDL_WindowEvent& event);
    void SetFocus(bool focus);
    void SetPause(bool pause);
    void StepRoutines();
    void Pace(int frameRate);
};

Loop& Loop::GetInstance() {
    static Loop& loop = *new Loop;
    return loop;
}

Loop::Loop() : state_(std::make_unique<State>()) {}
Loop::~Loop() = default;

int Loop::Run(Application& application) {
    Start(application);
    while (!IsQuitting()) Step();
    Finish();
    // The wait comes first, even if the display is lost. _Exit runs no destructors and need not
    // flush any stream, hence the flush by hand.
    if (!Thread::WaitForAll(WORKERS_MAY_TAKE) || LostDisplay::IsLost()) {
        // One still computes and can't be stopped; whatever it uses must not be taken apart under it. And without its
        // display a window never closes.
        std::fflush(nullptr);
        std::_Exit(FailureReport::ExitCode());
    }
    return FailureReport::ExitCode();
}

int Loop::Run(Ref<Application> application) {
    state_->owned = std::move(application);
    // Lets go on every way out, also of a successor that Replace has brought in meanwhile.
    const sorel::Guard release([&] { state_->owned = nullptr; });
    return Run(*state_->owned);
}

void Loop::Start(Application& application) {
    State& s = *state_;
    s.begin = s.frame = s.nextFrame = Clock::Micros();
    Painter::GetInstance();
    s.Begin(application);
}

void Loop::State::Begin(Application& next) {
    application = &next;
    // A creation that throws doesn't keep the start from being called.
    Guard("Creation", [&] { next.HostCreate(); });
    Guard("The start", [&] { next.HostStart(); });
}

void Loop::Replace(std::function<Ref<Application>()> create) { state_->createNext = std::move(create); }

// Without another application there is nothing left to run.
void Loop::State::ChangeApplication() {
    // The pointer needs a valid target while the old application is let go and the next is made.
    // If the making fails, the quit call goes to this one.
    static Application none;
    application = &none;
    owned = nullptr;
    Guard("The change of application", [&] {
        // Emptied before it is called, so a function that throws isn't tried again, and a Replace
        // during the new application's creation is kept for the next frame.
        owned = std::exchange(createNext, nullptr)();
        Begin(*owned);
    });
    if (!owned) quitting = true;
}

void Loop::Step(int frames) {
    // Step(3) counts 3, 2, 1: two frames unseen, then one that is shown.
    for (int left = frames; left > 0; left--) RunFrame(left > 1);
}

void Loop::StepUnseen() { RunFrame(true); }

void Loop::RunFrame(bool unseen) {
    State& s = *state_;
    Input& input = Input::GetInstance();
    Screen& screen = Screen::GetInstance();
    // Has to come before the reference below is taken. That one then holds for the whole frame,
    // since Replace only stores its function.
    if (s.createNext) s.ChangeApplication();
    Application& application = *s.application;
    s.frame = Clock::Micros();
    s.PollSystem();
    if (LostDisplay::IsLost()) return;
    const bool drops = unseen || s.paused;
    screen.BeginFrame();
    Painter::GetInstance().BeginFrame(drops);
    input.Latch();

    s.Guard("The start of a component", Scene::StartComponents);
    s.Guard("The update", [&] { application.HostUpdate(); });
    s.StepRoutines();
    s.Guard("The late update", [&] { application.HostLateUpdate(); });
    Camera::ListInOrder(s.cameras);
    for (Camera* camera : s.cameras) {
        // An earlier camera's call may have ended this one, so it is looked up before it is
        // touched. Guard takes the function by value, so a camera may even end itself in it.
        if (Camera::IsAlive(camera) && camera->lateUpdate) s.Guard("A camera", camera->lateUpdate);
    }
    s.Guard("The call before rendering", [&] { application.HostBeforeRender(); });
    // Listed again, for the calls since the first list may have made or ended cameras.
    Camera::ListInOrder(s.cameras);
    for (Camera* camera : s.cameras) {
        if (Camera::IsAlive(camera)) s.Guard("A camera", [&] { camera->Render(); });
    }

    // At most one pointer event a frame, and before the repaint, so that the picture already shows
    // what it changed.
    if (const auto pointer = input.Frame().Pointer(); pointer != InputSnapshot::NO_EVENT) {
        const GuiEvent event = pointer == InputSnapshot::PRESS  ? GuiEvent::PRESS
                               : pointer == InputSnapshot::DRAG ? GuiEvent::DRAG
                                                                : GuiEvent::RELEASE;
        s.Guard("The pointer's event", [&] { application.HostGui(event); });
    }
    s.Guard("The repaint", [&] { application.HostGui(GuiEvent::REPAINT); });
    if (!drops) s.Guard("Showing the picture", [&] { screen.Present(vsyncCount); });

    s.Guard("The spare time", [&] { application.HostSpareTime(); });
    SoundDevice::FeedStreams();
    s.Pace(targetFrameRate);
}

void Loop::State::Pace(int frameRate) {
    const int64_t now = Clock::Micros();
    // At 60 frames a second the period is 16666 µs. A frame due at 100000 that is done at 105000
    // puts the next at 116666 and sleeps 11 ms. Done at 130000, it moves the due time there and
    // only yields.
    const int64_t period = frameRate > 0 ? SECOND / frameRate : 0;
    // A late frame is not made up for.
    nextFrame = std::max(nextFrame + period, now);
    const int64_t wait = (nextFrame - now) / 1000;
    if (wait > 0) {
        Clock::Sleep(wait);
    } else {
        Clock::Yield();
    }
}

void Loop::Finish() {
    State& s = *state_;
    // Set first, so that Guard writes failures of the last calls into the report.
    s.quitting = true;
    s.Guard("The end", [&] { s.application->HostQuit(); });
    // After the quit call, which may still set preferences. The workers are aborted only after
    // both.
    s.Guard("Saving the preferences", [] { Preferences::GetInstance().Save(); });
    Thread::AbortAll();
}

void Loop::Quit() { state_->quitting = true; }
bool Loop::IsQuitting() const { return state_->quitting; }

void Loop::StartRoutine(std::function<bool()> step) { state_->routines.push_back(std::move(step)); }

// Begin is set only by Start, so the time runs on when another application takes over.
double Loop::Time() const { return static_cast<double>(state_->frame - state_->begin) / SECOND; }

int Loop::Failures() const { return state_->failures; }

void Loop::State::StepRoutines() {
    std::vector<std::function<bool()>> running;
    running.swap(routines);  // a step may start others
    for (auto& step : running) {
        // A routine that throws isn't put back, so it ends there. One that a step starts is first
        // stepped in the next frame.
        Guard("A routine", [&] {
            if (step()) routines.push_back(std::move(step));
        });
    }
}

void Loop::State::PollSystem() {
    if (LostDisplay::IsLost()) return Close();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // When the last window is closed, SDL sends this after the window's own close event, so
        // closeClicked is set by then. Headless, the other window events go to the input.
        if (event.type == SDL_QUIT) {
            Close();
        } else if (event.type == SDL_WINDOWEVENT &&
                   (!Screen::headless || event.window.event == SDL_WINDOWEVENT_CLOSE)) {
            Handle(event.window);
        } else {
            Input::GetInstance().Handle(event);
        }
    }
}

void Loop::State::Close() {
    // The mark serves once, or a later signal would pass for a click.
    const bool mayAsk = std::exchange(closeClicked, false);
    if (!mayAsk) Dialogs::Close();
    bool agreed = true;
    // Only after a click can the application refuse. If its call throws, agreed stays true and the
    // program quits.
    if (!quitting) Guard("Closing", [&] { agreed = application->HostClose(mayAsk); });
    if (!agreed && mayAsk) return;
    quitting = true;
    Dialogs::Close();
}

void Loop::State::Handle(const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            SetFocus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            SetFocus(false);
            break;
        case SDL_WINDOWEVENT_CLOSE:
            closeClicked = true;
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            SetPause(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
            SetPause(false);
            break;
        default:
            break;
    }
}

void Loop::State::SetFocus(bool focus) {
    // The state starts as focused, so a first event that says the same calls nothing.
    if (focus == focused) return;
    focused = focus;
    // Whoever only watches the island wants to see it. At the start the library keeps the screen on by itself.
    focus ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    // The release of a held key goes to the window that has the focus then, and the key would stay
    // down here.
    if (!focus) Input::GetInstance().ReleaseAll();
    Guard("The change of focus", [&] { application->HostFocus(focus); });
}

void Loop::State::SetPause(bool pause) {
    if (pause == paused) return;
    // A pause only drops the pictures, as RunFrame reads it; the updates go on.
    paused = pause;
    Guard("The change of pause", [&] { application->HostPause(pause); });
}

}  // namespace sorel::host
