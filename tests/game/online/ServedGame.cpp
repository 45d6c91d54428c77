/*
 * Builds the running game on a test server and lets a test run blocking calls on a second thread
 * while the frames go on.
 */
#include "game/online/ServedGame.h"

#include "base/java/JThread.h"
#include "game/screens/start/TitleForm.h"

namespace sorel::game {
namespace {

// The settings have to stand before the game starts.
RunningGame::Stop AtBootWith(const server::TestServer& server) {
    server.Use();
    return RunningGame::AT_BOOT;
}

}  // namespace

ServedGame::ServedGame(server::TestServer& server, Stop stop) : RunningGame(AtBootWith(server)) {
    if (stop == AT_BOOT) return;
    // The base stopped at boot, where the system save may not exist yet; the 0 has to be in it
    // before the terms are asked about.
    StepUntil([&] { return State().sysSave_ != nullptr; });
    State().sysSave_->ints[SYSSAVEI_USER_AGREEMENT] = 0;
    StepToTitle();
}

void ServedGame::StepToTitle() {
    StepUntil([&] { return Top() == State().frmTitle_ && State().frmTitle_->IsAlive(); });
}

void ServedGame::OnWorker(const std::function<void()>& work) {
    struct Outcome {
        std::exception_ptr failure;
        std::atomic<bool> ended = false;
    };
    const auto outcome = MakeRef<Outcome>();
    JThread([work, outcome] {
        try {
            work();
        } catch (const std::exception&) {
            outcome->failure = std::current_exception();
        }
        // Set last, so whoever sees it true may read failure without a lock. Both sides share the
        // Outcome, so it outlives whichever ends first.
        outcome->ended = true;
    }).Start();
    StepUntil([&] { return outcome->ended.load(); });
    if (outcome->failure) std::rethrow_exception(outcome->failure);
}

}  // namespace sorel::game
