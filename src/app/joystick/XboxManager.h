#pragma once

#include <string>

namespace sorel::varnu::ui {

// What is left of the console's services on a host that is no such console.
class XboxManager {
public:
    static void Create() {}
    static void Initialize() { initialized_ = true; }
    static void Update() {}
    static void Finish();

    // Says that the start has failed, and returns a second after the player has asked for another try. For a worker.
    static void ShowErrorDialog(const std::string& title, int code);

    inline static bool initialized_ = false;
    inline static bool stopExecution_ = false;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::XboxManager;
}
