/*
 * Keeps vehicles and visiting guests idle: nothing sails, moves, draws or is saved, and queues
 * have no length. A few calls still do real work, such as finding a vehicle's model, a cell's
 * centre or the main music.
 */
#include "game/ids/Sounds.h"
#include "game/island/people/Human.h"
#include "game/island/people/Vehicle.h"
#include "game/screens/island/GameForm.h"
#include "game/standins/NotYet.h"
#include "game/state/AppData.h"

namespace sorel::game {

NOT_YET bool Vehicle::Init() { return false; }
// The vehicle table has to be filled and modelID_ within it. The reference points into the table,
// so it mustn't be kept once the table is replaced.
NOT_YET VehicleModel& Vehicle::GetModel() const { return AppData::GetInstance().vehicleList_[modelID_]; }
NOT_YET void Vehicle::Control() {}
NOT_YET void GameForm::DrawSailing(Graphics&, int, int, bool) {}
NOT_YET void Vehicle::Updata(int) {}
NOT_YET void Vehicle::Save(OutputStream&) const {}
NOT_YET void Vehicle::Load(InputStream&) {}
NOT_YET void Vehicle::RegistMapZSort(int, int) {}
NOT_YET void Vehicle::DrawMap(Graphics&, int, int) {}
NOT_YET void Vehicle::RegistMainZSort(int, int) {}
NOT_YET void Vehicle::DrawMain(Graphics&, int, int) {}

NOT_YET void Human::ControlGuest() {}
NOT_YET void Human::SetVistQueue(int, int) {}
NOT_YET bool Human::ArriveVisitQueue() { return true; }
// The one guest method here that changes anything: it drops the script the human was following.
NOT_YET void Human::ReturnVisitQueue() { ClearScript(); }
NOT_YET bool Human::VisitAction(Command&) { return true; }
NOT_YET int AppData::GetVisitLastLineQueueIndex(int, int, int) const { return -1; }
// Ignores the place and the direction, so places 0 and 5 at one cell both get its centre.
NOT_YET AppData::XY AppData::GetVisitOrderPosition(int ax, int ay, int, int) { return GetCellCenter(ax, ay); }

NOT_YET bool GameForm::ProSailing() { return false; }
NOT_YET void GameForm::PlayBGM() { AppData::GetInstance().PlayBgm(RESSND_BGM_MAIN); }
NOT_YET void GameForm::DrawBottomStrip(Graphics&) {}

}  // namespace sorel::game
