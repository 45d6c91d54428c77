#pragma once

#include <functional>
#include <string>

#include "app/canvas/Keys.h"
#include "game/Main.h"
#include "game/PlayedIsland.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"

namespace sorel::game {

class SubForm;

// The real game without a window, on the virtual clock and in English. One fits into a process: a test that starts it
// twice does so in RunOneStart.
//
//     RunningGame game(PlayedIsland{.hour = 17, .money = 5000});
//     game.Press(Keys::Soft2);
//     game.SavePicture("menu");
class RunningGame {
public:
    enum Stop { AT_BOOT, AT_TITLE };
    inline static const char* locale = "en_US.UTF-8";  // of the device, from the next start on

    explicit RunningGame(Stop stop = AT_TITLE);  // the title's first frame: its intro is still to come
    explicit RunningGame(const PlayedIsland& island) : RunningGame() { Play(island); }
    ~RunningGame();

    // Saves that island in its slot and continues it. Returns with the island screen on top, after its first frames.
    void Play(const PlayedIsland& island);
    void Continue(int slot = 0, bool automatic = false);

    void Step(int frames = 1);
    void StepUntil(const std::function<bool()>& done, int mostFrames = 2000);  // throws when it never is
    void StepIsland(int frames);  // frames of the island screen; windows that open meanwhile are confirmed
    void PassWindows();           // confirms whatever lies above the island

    void Press(Keys key);    // down for a frame, and up for one
    void Tap(int x, int y);  // in the units of the game view, counted from its corner

    // What a standing picture allocates in the best of some stretches of 30 frames: the first shows all that is new,
    // and now and then the banner or the clock changes. Always 0 under a sanitizer.
    long FewestAllocations();

    // Writes NAME.png into the folder that SOREL_PICTURES names; without one it does nothing.
    void SavePicture(const std::string& name);

    AppData& State() { return AppData::GetInstance(); }
    Player& GetPlayer() { return *State().player_; }
    Ref<FormBase> Top();
    Ref<SubForm> TopScreen();  // null when no sub-screen is on top
    bool IsOnIsland();         // with nothing above it
    bool HasEnded();

private:
    Main main_;
};

}  // namespace sorel::game
