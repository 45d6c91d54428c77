/*
 * Reads the events of an exploration, checks their conditions and turns their scripts into
 * commands for the run. CheckTerm compares the player's tools with the course's area, and
 * AddCommand translates one script, line by line, into calls on the SearchCourse. The find, true
 * and false scripts share one format and go through the same translation. Of a row, only exeNum_
 * changes in play and is saved.
 */
#include "game/state/data/SearchEvent.h"

#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Events.h"
#include "game/ids/ResBody.h"
#include "game/state/data/Area.h"
#include "game/state/data/Course.h"
#include "game/state/data/Group.h"
#include "game/state/data/Island.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/Survival.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

// The kind decides how many of the cells behind it are read, and a line must have at least those.
enum { LINE_KIND, A, B, C };    // a line of a script
enum { TERM_KIND, TERM_TOOL };  // a condition

// A point carries two values, the finds from item to money one. Any other find reserves nothing.
// The range test relies on the order of the constants in Course.
void ReserveCasket(SearchCourse& run, const Array<int>& line) {
    const int find = line[A];
    if (find == Course::GET_EVENT_TYPE_POINT) {
        run.AddCommandAddReserveCasket({find, line[B], line[C]});
    } else if (find >= Course::GET_EVENT_TYPE_ITEM && find <= Course::GET_EVENT_TYPE_MONEY) {
        run.AddCommandAddReserveCasket({find, line[B]});
    }
}

}  // namespace

Ref<SearchEvent> SearchEvent::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<SearchEvent> row = MakeRef<SearchEvent>();
    row->id_ = cells.GetInt();
    row->oneLimit_ = cells.GetFlag();
    row->showObj_ = cells.GetDoubleArray();
    row->findScript_ = cells.GetDoubleArray();
    row->termScript_ = cells.GetDoubleArray();
    row->trueScript_ = cells.GetDoubleArray();
    row->falseScript_ = cells.GetDoubleArray();
    return row;
}

void SearchEvent::NewGame() { exeNum_ = 0; }
void SearchEvent::Save(OutputStream& os) const { StreamUtil::WriteInt(os, exeNum_); }
void SearchEvent::Load(InputStream& in) { exeNum_ = StreamUtil::ReadInt(in); }

// All conditions must hold, and an event without any passes. The first that fails ends the check,
// so later ones have no effect.
bool SearchEvent::CheckTerm(SearchCourse& run) const {
    for (const Array<int>& term : termScript_) {
        const int kind = term[TERM_KIND];
        // Kinds outside the known range are skipped, as if they held.
        if (kind < TERM_DIG_CHECK || kind > TERM_SLEEP_CHECK) continue;
        const Survival& tool = apdat_->survivalList_[term[TERM_TOOL]];
        if (!tool.IsUsable()) return false;
        // Digging and breaking, the first two kinds, also need a tool level of at least the area's
        // rank: level 2 fails at rank 3, level 3 passes. Growing and sleeping need only a usable
        // tool.
        if (kind <= TERM_BREAK_CHECK && tool.GetLv() < run.course_->GetArea()->GetRankLv()) {
            // The check has this side effect: it runs an event when a usable tool is too weak, but
            // not when the tool can't be used at all.
            apdat_->eventList_[EV_FIRST_NOT_BREAK_STAR].ExeEvent();
            return false;
        }
    }
    return true;
}

// The commands are added in the order of the lines, so the script's order is the order in which
// the run receives them.
void SearchEvent::AddCommand(SearchCourse& run, const Array<Array<int>>& script) {
    for (const Array<int>& line : script) {
        switch (line[LINE_KIND]) {
            case EVENT_TYPE_EMOTION_ICON:
                run.AddCommandEmotion(line[A]);
                break;
            case EVENT_TYPE_WAIT:
                run.AddCommandWait(line[A]);
                break;
            case EVENT_TYPE_SEARCH_BATTLE:
                run.AddCommandSearchBattle();
                break;
            case EVENT_TYPE_GET_POINT:
                run.AddCommandGetPoint();
                break;
            // Both kinds give the same command.
            case EVENT_TYPE_CASKET:
            case EVENT_TYPE_SHOVEL:
                run.AddCommandShovel();
                break;
            case EVENT_TYPE_EX_BATTLE:
                run.AddCommandBattle(line[A], -1);
                break;
            case EVENT_TYPE_CHAR_FREE:
                run.AddCommandCharFree();
                break;
            case EVENT_TYPE_CHAR_TALK:
                // The script has these two cells in the opposite order to the parameters.
                run.AddCommandTalkChar(line[B], line[A]);
                break;
            case EVENT_TYPE_RESCUE_EVENT:
                run.AddCommandResucueEvent(line[A], line[B]);
                break;
            case EVENT_TYPE_CALL_EVENT:
                run.AddCommandCallEvent(line[A]);
                break;
            case EVENT_TYPE_END_SEARCH:
                run.AddCommandSearchEnd();
                break;
            // The three obstacle kinds differ only in the animation that they pass on.
            case EVENT_TYPE_HAMMER:
                run.AddCommandDestructObj(RESBODY_SEB_BUILD_RIGHT);
                break;
            case EVENT_TYPE_HATCHET:
                run.AddCommandDestructObj(RESBODY_SEB_HATCHET_RIGHT);
                break;
            case EVENT_TYPE_GRASS:
                run.AddCommandDestructObj(RESBODY_SEB_SICKLE_RIGHT);
                break;
            case EVENT_TYPE_USE_ITEM_GROW:
                run.AddCommandCheckGrow();
                break;
            case EVENT_TYPE_FLYING_OBJ:
                run.AddCommandFlyingObj(line[A]);
                break;
            case EVENT_TYPE_EX_CASKET:
                // Set as soon as the line is read, not by a command. The run has one casketInfo_,
                // so a further line of this kind replaces it.
                run.casketInfo_ = Course::GetInfo(line);
                run.AddCommandOpenExCasket();
                break;
            case EVENT_TYPE_TALK_ENEMY:
                // The second cell is a place in groupList_; of that group, only the leader is
                // passed on.
                run.AddCommandEnemy(line[A], apdat_->groupList_[line[B]].GetGroupLeader());
                break;
            case EVENT_TYPE_SLEEP:
                run.AddCommandSleep();
                break;
            case EVENT_TYPE_USE_ITEM:
                run.AddCommandUseItem(line[A], line[B]);
                break;
            case EVENT_TYPE_BATTLE:
                run.AddCommandNormalBattle();
                break;
            case EVENT_TYPE_IGNORE:
                run.AddCommandIgnore();
                break;
            case EVENT_TYPE_DETOUR:
                run.AddCommandDetour();
                break;
            case EVENT_TYPE_ADD_ACHIEVE:
                run.AddAchievePoint(Island::COL_EVENT);
                break;
            case EVENT_TYPE_TALK:
                run.AddCommandTalk(line[A]);
                break;
            case EVENT_TYPE_RESERVE_CASKET:
                ReserveCasket(run, line);
                break;
            // Kinds without a case, such as EVENT_TYPE_NONUSE_ITEM_GROW, add no command.
            default:
                break;
        }
    }
}

}  // namespace sorel::game
