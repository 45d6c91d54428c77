/*
 * Runs the story events and counts play time for a bonus. Events wait as cursors in the player's
 * queue, which has the oldest at its end; ExeEvent starts a due event when the queue is empty on
 * the island, steps the cursors and pushes the first window that comes up. StartEvent and
 * OpenAreaEvent are the other ways in, by index or for events that open hidden areas.
 * PlayBonusCount is separate and relies on being called often.
 */
#include "base/runtime/Config.h"
#include "game/MyConfig.h"
#include "game/ids/Common.h"
#include "game/ids/Events.h"
#include "game/ids/RecordSlots.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/events/FixEvent.h"
#include "game/subscreens/SubForm.h"
#include "host/threads/Clock.h"

namespace sorel::game {

namespace {

void StartFirstDueEvent(const Table<FixEvent>& events) {
    for (FixEvent& event : events) {
        // An event without conditions is passed over here, and one call starts at most one event.
        if (!event.termScript_.empty() && event.ExeAutoEvent(true)) return;
    }
}

// The cursors run, oldest first, only up to the first window. A cursor is thus never past a window that the player
// hasn't seen, and a saved game loses none.
Ref<SubForm> StepQueuedEvents(Player& player, bool delay) {
    Vector<Ref<DelayEvent>>& queue = player.delayEventStock_;
    for (int i = queue.Size() - 1; i >= 0; i--) {
        const Ref<DelayEvent> cursor = queue[i];
        // A cursor that opens a window stays queued, even after its last move, and is removed by a
        // later call.
        if (const Ref<SubForm> window = FixEvent::ExeEvent(*cursor, delay)) return window;
        // If a move queues one event in front, the cursor goes from 2 to 3, and removing 2 would
        // drop another event.
        i = queue.IndexOf(cursor);  // a move may have queued another event
        if (!cursor->IsEnd()) continue;
        if (cursor->eventID_ == EV_MASTER_OK) player.EventFlagOn(Player::FLAG_MASTER_OK);
        queue.RemoveElementAt(i);
    }
    return nullptr;
}

bool IsQueued(const Player& player, const FixEvent& event) {
    for (const Ref<DelayEvent>& cursor : player.delayEventStock_) {
        if (cursor->eventID_ == event.id_) return true;
    }
    return false;
}

bool OpensHiddenArea(const FixEvent& event, const Table<Area>& areas) {
    enum { KIND, AREA };
    return std::ranges::any_of(event.moveScript_, [&](const Array<int>& line) {
        // The kind is checked first, because only in a line of this kind is the second number used
        // as an area.
        return line[KIND] == FixEvent::EVENT_TYPE_AREA_OPEN && areas[line[AREA]].hide_ == YES;
    });
}

}  // namespace

bool AppData::ExeEvent(int state) {
    const bool onIsland = state == FORMID_GAME;
    int progress = 0;
    try {
        if (onIsland && player_->delayEventStock_.IsEmpty()) StartFirstDueEvent(eventList_);
        progress++;
        const Ref<SubForm> window = StepQueuedEvents(*player_, onIsland);
        progress++;
        return window && Push(window);
    } catch (const std::exception& error) {
        // The number tells which step failed: 0 for starting an event, 1 for stepping the queue, 2
        // for pushing the window.
        Log::Info(fmt::format("err={}", progress), error);
        throw;
    }
}

bool AppData::StartEvent(int index) { return StartEvent(index, DelayEvent::NO_SPEAKER, 0, {}); }

bool AppData::StartEvent(int index, int charType, int charIndex, const std::string& rep) {
    if (const Ptr<FixEvent> event = eventList_.Find(index)) return event->StartEvent(charType, charIndex, rep);
    if (Config::DEBUG) Log::Info(fmt::format("イベント番号{}は存在しません", index));
    return false;
}

bool AppData::CheckEvent(int index) { return eventList_[index].CheckEvent(); }

Ptr<const Array<int>> AppData::SearchScript(const Array<Array<int>>& script, int scrId) {
    for (const Array<int>& line : script) {
        if (line[0] == scrId) return &line;
    }
    return nullptr;
}

bool AppData::OpenAreaEvent() {
    int queued = 0;
    for (const FixEvent& event : eventList_) {
        if (event.CheckEvent() && OpensHiddenArea(event, areaList_) && !IsQueued(*player_, event)) {
            // The new events go in front as a block, so those already queued run first. Events 4
            // and 7 give 4, 7, old, which runs as old, 7, 4.
            player_->delayEventStock_.InsertElementAt(MakeRef<DelayEvent>(event.id_), queued++);
        }
    }
    return queued > 0;
}

// A call counts one second at most, so time spent elsewhere earns nothing.
bool AppData::PlayBonusCount() {
    const int64_t now = host::Clock::SteadyMillis();
    if (!playBonusTmpTime_) playBonusTmpTime_ = now;
    // Below a second the start time stays, so short calls add up. After 1500 milliseconds one
    // second counts and the other 500 are dropped.
    if (now - *playBonusTmpTime_ < 1000) return false;
    playBonusTmpTime_ = now;
    if (++playBonusTmpSec_ < 60) return false;
    playBonusTmpSec_ = 0;

    int& minutes = sysSave_->ints[SYSSAVEI_PLAY_BONUS_TIME];
    int& medals = sysSave_->ints[SYSSAVEI_PLAY_BONUS_GOLD];
    if (++minutes >= MyConfig::PLAY_BONUS_WAIT) {
        minutes = 0;
        medals = std::min(medals + 1, MyConfig::PLAY_BONUS_MAX);
    }
    try {
        SaveSystem();
    } catch (const std::exception& error) {
        // A failed save doesn't stop the game. The counters stay in memory, and the next full
        // minute saves again.
        Swallow(error, "PlayBonusCount");
    }
    return true;
}

}  // namespace sorel::game
