#pragma once

#include <functional>
#include <string>

#include "game/Main.h"
#include "game/autoplay/Chronicle.h"
#include "game/autoplay/Diary.h"
#include "game/autoplay/Moments.h"
#include "game/autoplay/Options.h"
#include "game/autoplay/Watchdog.h"

namespace sorel::game::play {

// One start of the real program, headless and on the virtual clock. Only frames of which a picture is wanted are drawn.
class Sitting {
public:
    Sitting(const Options& options, Diary& diary);

    void Frame(int frames = 1);  // throws a Failure when the watchdog has seen one
    bool HasEnded();
    void End();  // once it has

    void WantPicture(const std::string& name);  // of the frame after the next, with --pictures
    void PictureNow(const std::string& file);   // after a failure: it takes two more frames
    void Note(const std::string& input);        // for the list of the last inputs
    void Tell(const std::string& line) const;   // with --verbose

    const Options& options;
    Diary& diary;
    std::function<void()> afterFrame;  // it may throw, and so break into whatever the player is doing

private:
    Main main_;
    Watchdog watchdog_;
    Chronicle chronicle_;
    Moments moments_;
    std::string picture_;
    int framesToPicture_ = 0;
};

}  // namespace sorel::game::play
