#include "game/state/data/Island.h"

#include "game/island/people/Vehicle.h"
#include "game/island/player/Player.h"
#include "game/state/data/Character.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/VehicleModel.h"
#include "game/state/lib/Lib.h"

namespace sorel::game {
namespace {

void Fit(Array<Flag>& flags, int length) {
    const int kept = flags.Length();
    flags.Resize(length);
    for (int i = kept; i < length; i++) flags[i] = NO;
}

// A saved game may be older than the table: what it lacks is still to come.
void FitToTable(Island& island) {
    Fit(island.exeAchieveEvent_, island.achieveEvent_.Length());
    Fit(island.exeFrontierEvent_, island.frontierEvent_.Length());
    Fit(island.getGold_, Island::MEDAL_NUM);
    Fit(island.investOk_, Island::INVEST_TYPE_END);
    island.investEnventStep_.Resize(island.investEnvent_.Length());
}

}  // namespace

Ref<Island> Island::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Island> row = MakeRef<Island>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->defHide_ = cells.GetFlag();
    row->defHideSea_ = cells.GetFlag();
    row->homeIsland_ = cells.GetFlag();
    row->noHuman_ = cells.GetFlag();
    row->pirateShipFlag_ = cells.GetFlag();
    row->colosseumFlag_ = cells.GetFlag();
    row->mapIndex_ = cells.GetInt();
    row->area_ = cells.GetIntArray();
    row->achieveMax_ = std::max(cells.GetInt(), 1);
    row->achieveCol_ = cells.GetDoubleArray();
    row->achieveEvent_ = cells.GetDoubleArray();
    row->eventClientID_ = cells.GetInt();
    row->defGuestNum_ = cells.GetIntArray();
    row->defGuestMove_ = cells.GetIntArray();
    row->investEnvent_.Resize(cells.GetCount());
    for (Array<Array<int>>& steps : row->investEnvent_) steps = cells.GetDoubleArray();
    row->frontierEvent_ = cells.GetDoubleArray();
    row->seaLv_ = cells.GetInt();
    row->seaEnemy_ = cells.GetDoubleArray();
    row->skyLv_ = cells.GetInt();
    row->skyEnemy_ = cells.GetDoubleArray();
    row->NewGame();
    return row;
}

void Island::NewGame() {
    exeAchieveEvent_ = exeFrontierEvent_ = getGold_ = investOk_ = {};
    investEnventStep_ = {};
    FitToTable(*this);
    achieveNow_ = 0;
    hide_ = defHide_;
    hideSea_ = defHideSea_;
    addGuestNum_ = addGuestMove_ = 0;
    firstArrive_ = NO;
    visitShipLv_ = visitCarLv_ = visitTrainLv_ = visitSkyLv_ = -1;
}

void Island::Save(OutputStream& os) const {
    Lib::WriteArray(os, exeAchieveEvent_);
    StreamUtil::WriteInt(os, achieveNow_);
    Lib::WriteArray(os, getGold_);
    WriteFlag(os, hide_);
    WriteFlag(os, hideSea_);
    StreamUtil::WriteInt(os, addGuestNum_);
    StreamUtil::WriteInt(os, addGuestMove_);
    Lib::WriteArray(os, investEnventStep_);
    WriteFlag(os, firstArrive_);
    Lib::WriteArray(os, exeFrontierEvent_);
    StreamUtil::WriteInt(os, visitShipLv_);
    StreamUtil::WriteInt(os, visitCarLv_);
    StreamUtil::WriteInt(os, visitTrainLv_);
    StreamUtil::WriteInt(os, visitSkyLv_);
    Lib::WriteArray(os, investOk_);
}

void Island::Load(InputStream& in) {
    exeAchieveEvent_ = Lib::ReadArray<Array<Flag>>(in);
    achieveNow_ = StreamUtil::ReadInt(in);
    getGold_ = Lib::ReadArray<Array<Flag>>(in);
    hide_ = ReadFlag(in);
    hideSea_ = ReadFlag(in);
    addGuestNum_ = StreamUtil::ReadInt(in);
    addGuestMove_ = StreamUtil::ReadInt(in);
    investEnventStep_ = Lib::ReadIntArray(in);
    firstArrive_ = ReadFlag(in);
    exeFrontierEvent_ = Lib::ReadArray<Array<Flag>>(in);
    visitShipLv_ = StreamUtil::ReadInt(in);
    visitCarLv_ = StreamUtil::ReadInt(in);
    visitTrainLv_ = StreamUtil::ReadInt(in);
    visitSkyLv_ = StreamUtil::ReadInt(in);
    investOk_ = Lib::ReadArray<Array<Flag>>(in);
    FitToTable(*this);
}

const std::string& Island::GetName() const {
    return homeIsland_ == YES && apdat_->player_ ? apdat_->player_->islandName_ : name_;
}

Vector<Ptr<Character>> Island::GetGuest() const {
    Vector<Ptr<Character>> guests;
    for (Character& person : apdat_->charList_) {
        if (person.islandID_ == id_) guests.Add(&person);
    }
    return guests;
}

void Island::GetFindGuest(Vector<Ptr<Character>>& found) const {
    found.Clear();
    for (Character& person : apdat_->charList_) {
        if (person.islandID_ == id_ && person.find_ == YES) found.Add(&person);
    }
}

int Island::GetVehicleGuestNum() const {
    return AppData::GetRand(defGuestNum_[0] + 1, defGuestNum_[1] + addGuestNum_ + 1);
}

int Island::GetGuestMoveCount() const { return AppData::GetRand(defGuestMove_[0], defGuestMove_[1] + addGuestMove_); }

void Island::AddNewVehicle(int moveType) {
    Vector<Ref<Vehicle>>& fleet = apdat_->player_->tourVehicle_;
    for (const Ref<Vehicle>& vehicle : fleet) {
        if (vehicle->islandID_ == id_ && vehicle->GetModel().moveType_ == moveType) return;
    }
    for (const VehicleModel& model : apdat_->vehicleList_) {
        if (model.moveType_ != moveType || model.lv_ != 0) continue;
        const Ref<Vehicle> vehicle = MakeRef<Vehicle>(model.id_, id_);
        if (vehicle->Init()) fleet.Add(vehicle);
        return;
    }
}

}  // namespace sorel::game
