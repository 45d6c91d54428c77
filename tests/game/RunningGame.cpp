/*
 * Runs the whole game inside a test, advancing it frame by frame through the host's loop. The
 * constructor starts the loop with main_ and by default waits for the title; Play writes an
 * island's save and continues it. Waiting goes through StepUntil, which turns an endless wait or
 * an ended game into an exception. Press and Tap first wait until keys count, then step frames
 * themselves so that the game takes the input in.
 */
#include "game/RunningGame.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <filesystem>

#include "Allocations.h"
#include "game/KeepPressing.h"
#include "game/RealTime.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/TitleForm.h"
#include "game/subscreens/SubForm.h"
#include "host/Files.h"
#include "host/Loop.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"
#include "host/input/HostKey.h"
#include "host/input/Input.h"
#include "host/threads/Clock.h"
#include "host/threads/Thread.h"

namespace sorel::game {
namespace {

using host::HostKey;

// NONE isn't an error here: it tells Press that the host has no such key, and that the canvas must
// get the click directly.
int HostKeyOf(Keys key) {
    switch (key) {
        case Keys::Select:
            return HostKey::RETURN;
        case Keys::Up:
            return HostKey::UP;
        case Keys::Down:
            return HostKey::DOWN;
        case Keys::Left:
            return HostKey::LEFT;
        case Keys::Right:
            return HostKey::RIGHT;
        default:
            return HostKey::NONE;
    }
}

bool DoKeysCount() { return KeyRest::GetInstance().DoKeysCount(); }  // not for a moment after a message

}  // namespace

RunningGame::RunningGame(Stop stop) {
    // Has to be set before the loop starts below, as do the locale and the clock.
    host::Screen::headless = true;
    setenv("LC_ALL", locale, 1);
    if (!playInRealTime && !host::Clock::IsVirtual()) host::Clock::UseVirtual();
    host::Loop::GetInstance().Start(main_);
    if (stop == AT_TITLE) StepUntil([&] { return Top() == State().frmTitle_ && State().frmTitle_->IsAlive(); });
}

// The aborted workers are still unwinding, and use the application until they have ended.
RunningGame::~RunningGame() {
    // The body of a destructor runs before the members are destroyed, so the workers get their
    // time to end while main_ still exists.
    host::Loop::GetInstance().Finish();
    host::Thread::WaitForAll(5000);
}

void RunningGame::Play(const PlayedIsland& island) {
    SavePlayedIsland(island);
    Continue(island.slot);
}

void RunningGame::Continue(int slot, bool automatic) {
    State().LoadGame(slot, automatic);
    FormManager::GetInstance().ChangeCurrentForm(State().frmGame_);
    StepUntil([&] { return State().frmGame_->IsAlive() && State().frmGame_->draw_ > 0; });
}

void RunningGame::Step(int frames) { host::Loop::GetInstance().Step(frames); }

void RunningGame::StepUntil(const std::function<bool()>& done, int mostFrames) {
    // The condition is asked before each frame, so one that already holds costs no frame, and a
    // wait for the end of the game succeeds before HasEnded can throw. With mostFrames = 10 it is
    // asked an eleventh time, after the tenth frame, before the wait fails.
    for (int frame = 0; !done(); frame++) {
        if (HasEnded()) throw InvalidOperationException("The game has ended while the test waited.");
        if (frame == mostFrames) throw InvalidOperationException("The test waited in vain, at " + Top()->ToString());
        Step();
    }
}

void RunningGame::StepIsland(int frames) {
    for (; frames > 0; frames--) {
        // Frames spent on confirming windows don't count towards the number asked for.
        PassWindows();
        Step();
    }
    // The last frame may have opened a window too; the caller gets the island back with nothing
    // above it.
    PassWindows();
}

void RunningGame::PassWindows() {
    StepUntil([&] { return IsOnIsland() || KeepPressing(*this); });
}

void RunningGame::Press(Keys key) {
    // A key pressed during the rest after a message would be lost.
    StepUntil(DoKeysCount);
    host::Input& input = host::Input::GetInstance();
    const int hostKey = HostKeyOf(key);
    if (hostKey == HostKey::NONE) {
        Canvas::GetInstance().KeyClick(key);
    } else {
        input.KeyDown(hostKey);
        input.KeyUp(hostKey);
    }
    Step(2);
}

void RunningGame::Tap(int x, int y) {
    StepUntil(DoKeysCount);
    const GameView& view = GameView::GetInstance();
    const float scale = view.GetScaleRatio() / 100;
    host::Input& input = host::Input::GetInstance();
    // The ratio is a percentage: at 200 the scale is 2, and x = 30 lands 60 to the right of the
    // view's corner.
    input.TouchDown(0, view.GetX() + x * scale, view.GetY() + y * scale);
    Step(2);
    input.TouchUp(0);
    Step(3);
}

long RunningGame::FewestAllocations() {
    constexpr int FRAMES = 30, STRETCHES = 6;
    long fewest = LONG_MAX;
    // The minimum is wanted, not the average, so a single quiet stretch is enough, and at 0
    // nothing lower can follow.
    for (int i = 0; i < STRETCHES && fewest > 0; i++) {
        const long before = Allocations();
        Step(FRAMES);
        fewest = std::min(fewest, Allocations() - before);
    }
    return fewest;
}

void RunningGame::SavePicture(const std::string& name) {
    const char* const folder = std::getenv("SOREL_PICTURES");
    if (folder == nullptr) return;
    const std::filesystem::path file = std::filesystem::absolute(folder) / (name + ".png");
    host::Files::Write(file, host::Screen::GetInstance().Capture()->EncodePng());
}

Ref<FormBase> RunningGame::Top() { return FormManager::GetInstance().GetTopForm(); }
Ref<SubForm> RunningGame::TopScreen() { return Top().As<SubForm>(); }
bool RunningGame::IsOnIsland() { return Top() == State().frmGame_; }
bool RunningGame::HasEnded() { return main_.IsTermination() || host::Loop::GetInstance().IsQuitting(); }

}  // namespace sorel::game
