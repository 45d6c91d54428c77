/*
 * Reads the rows of the event table and starts their events. StartEvent leaves a cursor in the
 * player's stock to be run later, while ExeTutorial runs one on the spot and pushes its windows.
 * Both count the start in exeNum_, which bars a second start of a once-only event and is the only
 * value of a row that is saved.
 */
#include "game/state/events/FixEvent.h"

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"
#include "game/ids/Events.h"
#include "game/island/player/Player.h"
#include "game/state/AppData.h"
#include "game/state/events/DelayEvent.h"
#include "game/state/lib/StringArrayStream.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

const Array<int> FixEvent::liveHouseList = {EV_ENEMY_LIVE_HOUSE_1, EV_ENEMY_LIVE_HOUSE_2, EV_ENEMY_LIVE_HOUSE_3,
                                            EV_ENEMY_LIVE_HOUSE_4, EV_ENEMY_LIVE_HOUSE_5};
const Array<int> FixEvent::noHouseList = {EV_ENEMY_NO_HOUSE_1, EV_ENEMY_NO_HOUSE_2, EV_ENEMY_NO_HOUSE_3};

Ref<FixEvent> FixEvent::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<FixEvent> row = MakeRef<FixEvent>();
    row->id_ = cells.GetInt();
    row->oneLimit_ = cells.GetFlag();
    row->termScript_ = cells.GetDoubleArray();
    row->moveScript_ = cells.GetDoubleArray();
    return row;
}

void FixEvent::Save(OutputStream& os) const { StreamUtil::WriteInt(os, exeNum_); }

void FixEvent::Load(InputStream& stream) { exeNum_ = StreamUtil::ReadInt(stream); }

FixEvent::Message FixEvent::GetMessage(int eventMsgID) {
    enum { ID, KIND, TEXT };
    const Array<std::string> cells = StringUtil::Split(apdat_->eventMsgs_[eventMsgID], "\n");
    return {JInteger::ParseInt(cells[KIND]), cells[TEXT]};
}

bool FixEvent::ExeAutoEvent(bool exe, bool term) {
    // The conditions come last, so they are not evaluated for an event that can't start anyway;
    // with term false they are skipped.
    if (!exe || IsUsedUp() || (term && !Term(termScript_))) return false;
    return StartEvent(DelayEvent::NO_SPEAKER, 0, {});
}

bool FixEvent::StartEvent(int charType, int charIndex, const std::string& rep) {
    if (IsUsedUp()) return false;
    exeNum_++;
    // Goes in at the front, so the newest event stands before those already waiting.
    apdat_->player_->delayEventStock_.InsertElementAt(MakeRef<DelayEvent>(id_, charType, charIndex, rep), 0);
    return true;
}

bool FixEvent::ExeEvent(const std::string& rep) { return ExeTutorial(DelayEvent::NO_SPEAKER, 0, rep); }

// Each window is pushed directly above the caller, so the first one ends on top.
bool FixEvent::ExeTutorial(int charType, int charIndex, const std::string& rep) {
    if (IsUsedUp()) return false;
    exeNum_++;
    // This cursor lives only in this call and never enters the stock, so lines behind a wait are
    // dropped, not shown later.
    DelayEvent cursor(id_, charType, charIndex, rep);
    while (const Ref<SubForm> window = ExeEvent(cursor, true)) apdat_->Push(window);
    return true;
}

}  // namespace sorel::game
