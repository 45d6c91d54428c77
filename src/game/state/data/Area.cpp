/*
 * Holds an area's fixed values and its state in a game, and draws the objects that lie in it.
 * UnPack fills the fixed values from a line of text; NewGame then derives the starting state from
 * them, or Load reads a saved one. The level is stored beside the total experience, and AddExp
 * keeps the two in step. Courses, residents and monsters are looked up by id in the shared
 * AppData.
 */
#include "game/state/data/Area.h"

#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/state/data/Character.h"
#include "game/state/data/Client.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

void DrawResident(Graphics& g, AppData& game, const Character& resident, bool caught, int x, int y, int frame) {
    const int seb = caught ? RESBODY_SEB_TIED_UP : RESBODY_SEB_TALK_WAIT;
    resident.Draw(g, x, y, seb, WrapFrame(*game.resBody_, seb, frame));
    if (caught) game.resGame_->DrawSeb(g, x, y - 18, RESGAME_SEB_CALL_FOR_HELP);
}

void DrawMonster(Graphics& g, AppData& game, Enemy& kind, int x, int y, int frame) {
    kind.Draw(g, x, y, 0, RESENEMY_SEB_WALK_DOWN, WrapFrame(*game.resEnemy_, RESENEMY_SEB_WALK_DOWN, frame));
    game.resGame_->DrawSeb(g, x - 12, y, RESGAME_SEB_DANGER);
}

}  // namespace

// The cells are taken one after another, so the order of these reads is the order of the columns.
Ref<Area> Area::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Area> row = MakeRef<Area>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->defHide_ = cells.GetFlag();
    row->defBreak_ = cells.GetFlag();
    row->cost_ = cells.GetInt();
    row->defLv_ = cells.GetInt();
    row->course_ = cells.GetIntArray();
    row->beforeTxt_ = cells.GetString();
    row->beforeClient_ = cells.GetInt();
    row->afterTxt_ = cells.GetString();
    row->afterClient_ = cells.GetInt();
    row->clearFindChar_ = cells.GetInt();
    row->eventObj_ = cells.GetDoubleArray();
    row->break_ = row->defBreak_;
    return row;
}

void Area::NewGame() {
    hide_ = defHide_;
    break_ = defBreak_;
    lv_ = defLv_;
    searchEnd_ = NO;
    new_ = YES;
    // Starts at the threshold of the starting level rather than at 0, so that experience and level
    // agree from the first gain.
    exp_ = GetLvExp(defLv_);
    forceBreak_ = NO;
    drawObject_ = NO;
    perfect_ = NO;
}

// The values carry no names or lengths: Load has to read the same ones in the same order and
// width.
void Area::Save(OutputStream& os) const {
    WriteFlag(os, hide_);
    WriteFlag(os, break_);
    StreamUtil::WriteByte(os, lv_);
    WriteFlag(os, searchEnd_);
    WriteFlag(os, new_);
    StreamUtil::WriteInt(os, exp_);
    WriteFlag(os, forceBreak_);
    WriteFlag(os, drawObject_);
    WriteFlag(os, perfect_);
}

void Area::Load(InputStream& in) {
    hide_ = ReadFlag(in);
    break_ = ReadFlag(in);
    lv_ = StreamUtil::ReadByte(in);
    searchEnd_ = ReadFlag(in);
    new_ = ReadFlag(in);
    exp_ = StreamUtil::ReadInt(in);
    forceBreak_ = ReadFlag(in);
    drawObject_ = ReadFlag(in);
    perfect_ = ReadFlag(in);
}

Ptr<Island> Area::GetIsLand() const { return &apdat_->islandList_[islandIndex_]; }

Vector<Ref<Course>> Area::GetOpenCourse() const {
    Vector<Ref<Course>> open;
    for (const int id : course_) {
        if (apdat_->courseList_[id].hide_ != YES) open.Add(apdat_->courseList_.Share(id));
    }
    return open;
}

// Without a run the answer is no; otherwise the areas are compared by address.
bool Area::CheckSearchCourse(Ptr<SearchCourse> run) const { return run && run->course_->GetArea().Get() == this; }

// One cleared course is enough, even when the area itself isn't marked as finished.
bool Area::IsClearCourse() const {
    return searchEnd_ == YES ||
           std::ranges::any_of(course_, [](int id) { return apdat_->courseList_[id].clearNum_ > 0; });
}

// The player counts as one traveller and each companion in force as another: a cost of 5 with two
// of three companions in force makes 8.
int Area::GetDepartureCost() const {
    int travellers = 1;
    for (const Ref<Enemy>& companion : apdat_->player_->enemyBox_) travellers += companion->IsForce() ? 1 : 0;
    return cost_ + travellers;
}

// Eight levels make a rank, and the last rank is open upwards: level 7 gives 0, level 8 gives 1,
// level 32 and above give 4.
int Area::GetRankLv() const { return std::clamp(lv_ / 8, 0, 4); }

// Climbs from level 1 as long as the next threshold is reached; meeting it exactly is enough.
int Area::GetExpLv() const {
    int lv = 1;
    while (lv < LV_MAX && exp_ >= GetLvExp(lv + 1)) lv++;
    return lv;
}

bool Area::AddExp(int amount) {
    // At the top the experience is pinned to the last threshold, so further gains don't pile up.
    if (lv_ >= LV_MAX) {
        lv_ = LV_MAX;
        exp_ = GetLvExp(LV_MAX);
        return false;
    }
    exp_ = std::min(exp_ + amount, GetLvExp(LV_MAX));
    // The level only rises here, by several steps at once if the gain is large, and true tells the
    // caller that it did.
    if (GetExpLv() <= lv_) return false;
    lv_ = GetExpLv();
    return true;
}

void Area::DrawObject(Graphics& g, int index, int x, int y, int frame) const {
    // An index without an object draws nothing.
    if (!AppData::CheckLength(eventObj_, index)) return;
    const Array<int>& object = eventObj_[index];
    x += object[OBJ_X];
    y += object[OBJ_Y];
    switch (object[OBJ_KIND]) {
        case OBJ_KIND_RESIDENT:
            // A longer entry marks the resident as caught; the value stored there isn't looked at.
            return DrawResident(g, *apdat_, apdat_->charList_[object[OBJ_ID]], object.Length() > OBJ_CAUGHT, x, y,
                                frame);
        case OBJ_KIND_CLIENT:
            return apdat_->clientList_[object[OBJ_ID]].Draw(g, x, y);
        case OBJ_KIND_CASKET:
            return apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_CASKET, 0);
        case OBJ_KIND_ENEMY:
            return DrawMonster(g, *apdat_, apdat_->enemyList_[object[OBJ_ID]], x, y, frame);
        default:
            return;
    }
}

}  // namespace sorel::game
