/*
 * Stops a play that has failed or no longer gets on. The constructor hooks into the swallowed
 * exceptions and sets a real-time alarm; Look then runs after each frame, first for failures, then
 * for the clock, the game's own error log and the length of a trip. Its findings end in a thrown
 * Failure.
 */
#include "game/autoplay/Watchdog.h"

#include <unistd.h>

#include "game/autoplay/Sight.h"
#include "game/ids/Events.h"
#include "game/state/events/FixEvent.h"
#include "host/Loop.h"
#include "host/dialogs/Dialogs.h"

namespace sorel::game::play {
namespace {

constexpr int64_t FRAMES_WITHOUT_CLOCK = 72'000;  // an hour: no battle and no talk is that long
constexpr int MONTHS_OF_A_TRIP = 3;
constexpr int FRAMES_PER_ALARM = 100;
constexpr unsigned ALARM_SECONDS = 300;  // of real time: a frame that never ends kills the process

std::string swallowed;

void NoteSwallowed(const std::exception& error, const std::string& what) {
    // Only the first is kept, as later ones may just follow from it.
    if (!swallowed.empty()) return;
    const auto* own = dynamic_cast<const Exception*>(&error);
    swallowed = fmt::format("Swallowed: {} {}\n{}", what, Describe(error), own != nullptr ? own->StackTrace() : "");
}

}  // namespace

Watchdog::Watchdog() {
    WatchSwallowed(NoteSwallowed);
    host::Dialogs::ExpectNone();
    alarm(ALARM_SECONDS);
}

void Watchdog::ThrowFailures() {
    if (!swallowed.empty()) throw Failure(swallowed);
    if (host::Loop::GetInstance().Failures() > 0) throw Failure("A call of the application failed, as told above.");
}

void Watchdog::Look() {
    // Sets the alarm anew, so 100 frames together have 300 seconds before the signal ends the
    // process.
    if (++frames_ % FRAMES_PER_ALARM == 0) alarm(ALARM_SECONDS);
    ThrowFailures();
    LookAtClock();
    if (!HasGame()) {
        tripBegan_ = -1;  // the next one may be another game
        lingering_ = {};
        return;
    }
    if (World().eventList_[EV_SEARCH_ERR_TALK].CheckEvent()) throw Failure("An exploration has failed.");
    if (const std::string& log = World().sysSave_->strs[SYSSAVES_ERROR]; !log.empty()) {
        throw Failure("The game has logged an error: " + log);
    }
    LookAtTrip();
    lingering_.Look();
}

void Watchdog::LookAtClock() {
    // Without a game the time reads -1 and so stands still too: waiting outside a game has the
    // same limit.
    const int64_t now = HasGame() ? Seconds() : -1;
    if (std::exchange(lastSeconds_, now) != now) clockMoved_ = frames_;
    if (frames_ - clockMoved_ > FRAMES_WITHOUT_CLOCK) throw Failure("Standstill: the game's clock doesn't move.");
}

void Watchdog::LookAtTrip() {
    // At home the start moves along with the clock, so the difference stays 0 until the party
    // leaves.
    if (Me().state_ == Player::STATE_NORMAL || tripBegan_ < 0) tripBegan_ = Seconds();
    if (Seconds() - tripBegan_ > MONTHS_OF_A_TRIP * TIME_WEEK) throw Failure("Standstill: a trip doesn't end.");
}

}  // namespace sorel::game::play
