/*
 * An exploration that never gets under way. The object keeps the course it was made with, while
 * starting, stepping, suspending, drawing and adding commands leave it as it was. Its yes-or-no
 * queries all answer false.
 */
#include "game/battle/exploration/SearchCourse.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

NOT_YET SearchCourse::SearchCourse(const Ref<Course>& course) : course_(course) {}
NOT_YET void SearchCourse::StartSearch() {}
NOT_YET void SearchCourse::ReStart() {}
// StartSearch and ReStart record nothing, so a step gives false before and after them alike.
NOT_YET bool SearchCourse::ProSearch() { return false; }
NOT_YET bool SearchCourse::HasEvents() const { return false; }
NOT_YET bool SearchCourse::IsForceEnd() const { return false; }
NOT_YET void SearchCourse::DrawSearch(Graphics&, int, int, int, int, bool) {}
NOT_YET void SearchCourse::DrawPoint(Graphics&, int, int, int, int, int) {}
NOT_YET void SearchCourse::Dispose() {}
NOT_YET void SearchCourse::Suspend(bool) {}
NOT_YET void SearchCourse::ClearEffect() {}
// Adds nothing to the stream, which matches Load taking nothing from it. A field added to one
// needs its counterpart in the other, in the same order.
NOT_YET void SearchCourse::Save(OutputStream&) const {}
// Gives null whatever was saved, so a search doesn't outlast a save and load, and the result has
// to be checked before use.
NOT_YET Ref<SearchCourse> SearchCourse::Load(InputStream&) { return nullptr; }

// The AddCommand methods drop their arguments: nothing is queued for ProSearch, and HasEvents
// stays false however many are added.
NOT_YET void SearchCourse::AddCommandEmotion(int) {}
NOT_YET void SearchCourse::AddCommandWait(int) {}
NOT_YET void SearchCourse::AddCommandSearchBattle() {}
NOT_YET void SearchCourse::AddCommandNormalBattle() {}
NOT_YET void SearchCourse::AddCommandBattle(int, int) {}
NOT_YET void SearchCourse::AddCommandGetPoint() {}
NOT_YET void SearchCourse::AddCommandShovel() {}
NOT_YET void SearchCourse::AddCommandDestructObj(int) {}
NOT_YET void SearchCourse::AddCommandFlyingObj(int) {}
NOT_YET void SearchCourse::AddCommandCheckGrow() {}
NOT_YET void SearchCourse::AddCommandOpenExCasket() {}
NOT_YET void SearchCourse::AddCommandAddReserveCasket(const Array<int>&) {}
NOT_YET void SearchCourse::AddCommandCharFree() {}
NOT_YET void SearchCourse::AddCommandTalk(int) {}
NOT_YET void SearchCourse::AddCommandTalkChar(int, int) {}
NOT_YET void SearchCourse::AddCommandEnemy(int, int) {}
NOT_YET void SearchCourse::AddCommandResucueEvent(int, int) {}
NOT_YET void SearchCourse::AddCommandCallEvent(int) {}
NOT_YET void SearchCourse::AddCommandSleep() {}
NOT_YET void SearchCourse::AddCommandUseItem(int, int) {}
NOT_YET void SearchCourse::AddCommandIgnore() {}
NOT_YET void SearchCourse::AddCommandDetour() {}
NOT_YET void SearchCourse::AddCommandSearchEnd() {}
NOT_YET void SearchCourse::AddAchievePoint(int) {}
NOT_YET bool SearchCourse::IsActive() const { return false; }

}  // namespace sorel::game
