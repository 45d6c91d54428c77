#pragma once

#include <optional>

#include "app/canvas/MouseFrame.h"
#include "core/Array.h"

namespace sorel::varnu::form {
class FormBase;
}

namespace sorel::varnu::ui {

// A tool for developers: records the mouse frame by frame, with the saves that the run began with, and plays that back.
// It needs Config HOST_EDITOR and a desktop host, and is switched on by stored preferences:
//     DEVCMD_REPLAY_RECORD = "on"     records the next run as "default"
//     DEVCMD_REPLAY_PLAY = name       plays Assets/Resources/Replay/name.bin below the data folder
//     DEVCMD_REPLAY_CAPTURE = "on"    takes the screenshots that the recording took
// Nothing is saved meanwhile. The player's own saves wait in a file until the run ends, or until the next start.
class ActionReplay {
public:
    enum class Modes { None, Record, Play };
    using Record = MouseFrame;

    static Modes Mode();  // of this run, from its creation on
    static bool IsOn() { return Mode() != Modes::None; }
    static Modes ActiveMode();  // None until the first form after the boot

    // The application's calls.
    static void Create();
    static void Init();
    static void Start(form::FormBase& form);
    static void Finish();  // writes the recording, and gives the player's saves back

    // The canvas's, once a frame.
    static void Push(bool capture);
    static std::optional<Record> Pop();
    static bool HasEnded();  // asked when no frame is left: true when the application has to end
    static bool IsCaptureEnable();

    static bool CheckReplayFile();
    static void Load(const Bytes& data);  // damaged data changes nothing
    static Bytes Save();
    static void Restore();
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::ActionReplay;
}
