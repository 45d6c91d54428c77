/*
 * Reads trophies from text rows, tests their conditions against the running game, and saves and
 * draws their state. UnPack fills the fixed columns, after which NewGame or Load sets the part
 * that changes during play. CheckTerm only answers whether the condition holds; the win is
 * recorded when SetClearTime is called. The kind in term_ chooses both the test in Holds and the
 * text that GetExplainText puts into the explanation.
 */
#include "game/state/data/Trophy.h"

#include "base/util/StringUtil.h"
#include "game/ids/ResCom.h"
#include "game/island/map/Map.h"
#include "game/island/player/Player.h"
#include "game/state/data/Area.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Island.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"
#include "game/state/events/FixEvent.h"

namespace sorel::game {
namespace {

// One building that reaches least is enough, and the search stops there; open chips without a
// building are passed over.
bool HasBuildingWith(const Map& map, int param, int least) {
    for (const Ref<MapChip>& chip : map.GetOpenChips()) {
        if (chip->building_ && chip->building_->GetParam(param) >= least) return true;
    }
    return false;
}

// What value means hangs on kind. It is an index into a list for TERM_SUBJUGATION_ENEMY, the two
// island kinds and TERM_EVENT, and a threshold to reach for the others. An unknown kind does not
// hold.
bool Holds(AppData& game, int kind, int value) {
    using std::ranges::any_of;
    using std::ranges::count;
    const Player& player = *game.player_;
    switch (kind) {
        case Trophy::TERM_CAPTURE_NUM:
            return player.allCaptureNum_ >= value;
        case Trophy::TERM_RESCUE_NUM:
            // One resident is left out of the count, so a value of 3 needs 4 in the list.
            return game.humans_[HUMAN_RESIDENT].Size() - 1 >= value;
        case Trophy::TERM_MONEY:
            return player.GetMoney() >= value;
        case Trophy::TERM_GOLD:
            return player.GetResearchPoint(Player::GOLD) >= value;
        case Trophy::TERM_VISIT_NUM:
            return player.GetHomeMap()->tourPos_.Size() >= value;
        case Trophy::TERM_TROPHY_NUM:
            // CheckTerm gets here only while its own trophy is unwon, so that trophy does not
            // count towards itself.
            return count(game.trophyList_, true, &Trophy::IsClear) >= value;
        case Trophy::TERM_SUBJUGATION_ENEMY:
            return game.enemyList_.Has(value) && game.enemyList_[value].IsDown();
        case Trophy::TERM_ISLAND_FRONTIER:
            return game.islandList_[value].GetClearAreaRatio() >= 100;
        case Trophy::TERM_ISLAND_ACHIEVE:
            return game.islandList_[value].GetAchieveRatio() >= 100;
        case Trophy::TERM_FIND_EQUIP:
            return count(game.equipList_, YES, &Equip::find_) >= value;
        case Trophy::TERM_FIND_CONSUMABLES:
            return count(game.consList_, YES, &Consumables::find_) >= value;
        case Trophy::TERM_CHIP_CIVILIZATION:
            return HasBuildingWith(*player.GetHomeMap(), ChipModel::PARAM_CIVILIZATION, value);
        case Trophy::TERM_CHIP_SEE:
            return HasBuildingWith(*player.GetHomeMap(), ChipModel::PARAM_SEE, value);
        case Trophy::TERM_CONQUEST_AREA_NUM:
            return count(game.areaList_, YES, &Area::perfect_) >= value;
        case Trophy::TERM_LV_DOWN_ENEMY:
            return any_of(game.enemyList_, [&](const Enemy& monster) { return monster.downMaxLv_ >= value; });
        case Trophy::TERM_EVENT:
            return game.eventList_[value].CheckEvent();
        case Trophy::TERM_GUEST_VISIT_NUM:
            return player.allGuestVisitNum_ >= value;
        default:
            return false;
    }
}

// Islands are shown by name instead of index, and events show nothing. The range test in the
// default case gives unknown kinds an empty text too.
std::string ShownValue(int kind, int value) {
    switch (kind) {
        case Trophy::TERM_MONEY:
            return AppData::CommaSeparate(value);
        case Trophy::TERM_ISLAND_FRONTIER:
        case Trophy::TERM_ISLAND_ACHIEVE:
            return AppData::GetInstance().islandList_[value].GetName();
        case Trophy::TERM_EVENT:
            return {};
        default:
            return kind >= 0 && kind <= Trophy::TERM_GUEST_VISIT_NUM ? std::to_string(value) : std::string();
    }
}

std::string ShownName(const std::string& cell) {
    // A semicolon in the cell stands for a comma in the name. English names also lose their <po=m>
    // tag and get real line breaks.
    const std::string name = StringUtil::Replace(cell, ";", ",");
    return Language::English() ? StringUtil::Replace(StringUtil::Replace(name, "<po=m>", ""), "<br>", "\n") : name;
}

}  // namespace

Ref<Trophy> Trophy::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Trophy> row = MakeRef<Trophy>();
    row->id_ = cells.GetInt();
    row->name_ = ShownName(cells.GetString());
    row->u_ = cells.GetInt();
    row->v_ = cells.GetInt();
    row->term_ = cells.GetIntArray();
    row->termText_ = cells.GetString();
    row->callEvent_ = cells.GetInt();
    row->clearPoint_ = cells.GetInt();
    row->defFind_ = cells.GetFlag();
    return row;
}

void Trophy::NewGame() {
    find_ = defFind_;
    new_ = YES;
    clearTime_ = -1;
}

// Load must read the same fields in the same order, or the rest of the save shifts.
void Trophy::Save(OutputStream& os) const {
    WriteFlag(os, find_);
    WriteFlag(os, new_);
    StreamUtil::WriteInt(os, clearTime_);
}

void Trophy::Load(InputStream& in) {
    find_ = ReadFlag(in);
    new_ = ReadFlag(in);
    clearTime_ = StreamUtil::ReadInt(in);
}

bool Trophy::CheckTerm() {
    // The length test comes before both reads of term_, so a row without a full condition is never
    // won this way.
    return !IsClear() && term_.Length() >= CONDITION_END &&
           Holds(*apdat_, term_[CONDITION_KIND], term_[CONDITION_VALUE]);
}

void Trophy::SetClearTime(int year, int month) {
    // The first win keeps its date; later calls change nothing.
    if (IsClear()) return;
    find_ = YES;
    // Year 3, month 4 is kept as 304, which GetClearYear and GetClearMonth take apart again.
    clearTime_ = year * 100 + month;
}

std::string Trophy::GetExplainText() const {
    if (term_.Length() < CONDITION_END) return {};
    return StringUtil::Replace(termText_, "<0>", ShownValue(term_[CONDITION_KIND], term_[CONDITION_VALUE]));
}

void Trophy::Draw(Graphics& g, int x, int y, bool force) const {
    const bool open = force || IsClear();
    // A locked trophy takes the icon at 0, 0 of the sheet instead of its own.
    IconSheet(apdat_->resCom_, RESCOM_SEB_ICONS_TROPHY).Draw(g, open ? u_ : 0, open ? v_ : 0, x, y);
}

}  // namespace sorel::game
