/*
 * Reads a tool with its levels from a text row and tracks the player's copy of it: found, worn,
 * broken, raised. The row data in lvData_ stays fixed while lv_ picks the entry in force, so
 * maximum life, costs and effects all follow from the level. Harvest values pass through
 * FindMainEffect, which ties them to the tool being usable.
 */
#include "game/state/data/Survival.h"

#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

enum { EFFECT_KIND, EFFECT_A, EFFECT_B };  // a row of mainEffect_

// Null also while the player lacks the tool or it is broken.
Ptr<const Array<int>> FindMainEffect(const Survival& tool, int lv, int kind) {
    // A level past the end also gives null, which lets callers ask about a next level. The result
    // points into lvData_ and mustn't outlive it.
    if (!tool.IsUsable() || lv >= tool.lvData_.Length()) return nullptr;
    for (const Array<int>& effect : tool.lvData_[lv].mainEffect_) {
        if (effect[EFFECT_KIND] == kind) return &effect;
    }
    return nullptr;
}

}  // namespace

Ref<Survival> Survival::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Survival> row = MakeRef<Survival>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->sort_ = cells.GetInt();
    row->iconU_ = cells.GetInt();
    row->iconV_ = cells.GetInt();
    row->mainSeb_ = cells.GetInt();
    row->searchPlace_ = cells.GetInt();
    row->special_ = cells.GetInt();
    row->explain_ = cells.GetString();
    // The count of levels comes first, then four cells for each level.
    row->lvData_.Resize(cells.GetCount());
    for (LvData& level : row->lvData_) {
        level.lvupPoint_ = cells.GetIntArray();
        level.lifeMax_ = cells.GetInt();
        level.mainEffect_ = cells.GetDoubleArray();
        level.searchEffect_ = cells.GetIntArray();
    }
    return row;
}

void Survival::NewGame() {
    find_ = NO;
    new_ = YES;
    break_ = NO;
    lv_ = 0;
    // Stays 0 until Find fills it.
    life_ = 0;
}

void Survival::Save(OutputStream& os) const {
    WriteFlag(os, find_);
    WriteFlag(os, new_);
    WriteFlag(os, break_);
    StreamUtil::WriteInt(os, lv_);
    StreamUtil::WriteInt(os, life_);
}

void Survival::Load(InputStream& in) {
    find_ = ReadFlag(in);
    new_ = ReadFlag(in);
    break_ = ReadFlag(in);
    // The highest level allowed comes from lvData_, so UnPack must have run before. The max keeps
    // the limit at 0 for a row without levels.
    lv_ = ReadIndex(in, std::max(lvData_.Length() - 1, 0), "level of a tool");
    life_ = StreamUtil::ReadInt(in);
}

// Keeps the level, so a tool found again has the full life of the level it had reached.
void Survival::Find() {
    find_ = YES;
    break_ = NO;
    life_ = GetLifeMax();
}

// At the last level this just refills the life.
void Survival::LvUp() {
    lv_ = std::min(lv_ + 1, lvData_.Length() - 1);
    life_ = GetLifeMax();
}

// The costs stand in the entry of the present level. At the last level the result is empty because
// that entry costs nothing, so the table has to keep it so.
Vector<Amount> Survival::GetLvupPoint() const {
    return lv_ < lvData_.Length() ? PositiveAmounts(GetLvData().lvupPoint_) : Vector<Amount>();
}

// Judged by the first level's cost, whatever the present level is.
bool Survival::IsLvup() const {
    return std::ranges::any_of(lvData_[0].lvupPoint_, [](int amount) { return amount > 0; });
}

// Names the level to come, counted from 1. With five levels, lv_ 0 gives "Lv 2", lv_ 2 gives "Lv
// 4" and lv_ 3 gives "Lv Max".
std::string Survival::GetAddLvName() const {
    if (lv_ + 1 >= lvData_.Length() - 1) return name_ + "Lv Max";
    return name_ + " Lv " + std::to_string(lv_ + 2);
}

Array<std::string> Survival::AddLvText() const {
    const int next = lv_ + 1;
    // One empty text means there is no next level; an empty array means nothing to report.
    if (next >= lvData_.Length()) return {std::string()};
    const auto extra = [&](int lv) {
        const auto [a, b] = GetHarvestAdd(lv);
        return a + b;
    };
    Vector<std::string> texts;
    if (lvData_[next].lifeMax_ > GetLifeMax()) texts.Add("耐久度があがった");
    // While the tool isn't usable both sides are 0, so this text can't appear.
    if (GetHarvestSpeed(next) > GetHarvestSpeed() || extra(next) > extra(lv_)) texts.Add("収穫量があがった");
    return texts.ToArray();
}

// With 5 life left, a sub of 7 stops at 0 and breaks the tool. Once broken, its life no longer
// changes.
bool Survival::UseSubLife(int sub) {
    if (break_ == YES) return true;
    life_ -= sub;
    if (life_ > 0) return false;
    life_ = 0;
    break_ = YES;
    return true;
}

// The 100 covers tools that never wear out and avoids a division by zero. It rounds down: 1 of 300
// gives 0 although the tool still works.
int Survival::GetLifeRatio() const { return GetLifeMax() < 1 ? 100 : life_ * 100 / GetLifeMax(); }

int Survival::GetHarvestSpeed(int lv) const {
    const Ptr<const Array<int>> effect = FindMainEffect(*this, lv, HARVEST_ADD_SPEED);
    return effect ? (*effect)[EFFECT_A] : 0;
}

std::array<int, 2> Survival::GetHarvestAdd(int lv) const {
    const Ptr<const Array<int>> effect = FindMainEffect(*this, lv, HARVEST_ADD_HARVEST);
    if (!effect) return {0, 0};
    return {(*effect)[EFFECT_A], (*effect)[EFFECT_B]};
}

int Survival::GetHarvestSeb() const { return IsUsable() && mainSeb_ != -1 ? mainSeb_ : RESBODY_SEB_HARVEST; }

int Survival::GetSearchEffectValue() const { return DrawBetween(GetLvData().searchEffect_); }

void Survival::DrawIcon(Graphics& g, int x, int y) const {
    IconSheet(apdat_->resCom_, RESCOM_SEB_ICONS_SURVIVAL).Draw(g, iconU_, iconV_, x, y);
}

}  // namespace sorel::game
