/*
 * Reads the rows of items that are used up, keeps the player's stock between 0 and MAX_NUM, and
 * answers what an item does in battle, whether it can be made and what it sells for. Changes to
 * the stock during a game go through Add, which also marks the item as found.
 */
#include "game/state/data/Consumables.h"

#include "game/MyConfig.h"
#include "game/ids/ResCom.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"
#include "game/state/data/SkillEffect.h"

namespace sorel::game {

Ref<Consumables> Consumables::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Consumables> row = MakeRef<Consumables>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->limit_ = cells.GetByte();
    row->iconU_ = cells.GetInt();
    row->iconV_ = cells.GetInt();
    row->firstGet_ = cells.GetInt();
    row->shopRank_ = cells.GetInt();
    row->battleEffectID_ = cells.GetInt();
    row->type_ = cells.GetByte();
    row->effectNum_ = cells.GetIntArray();
    row->captureType_ = cells.GetByte();
    row->paramScript_ = cells.GetDoubleArray();
    row->cost_ = cells.GetIntArray();
    row->price_ = cells.GetInt();
    row->explain_ = cells.GetString();
    return row;
}

void Consumables::NewGame() {
    find_ = NO;
    new_ = YES;
    // Must be cleared before Add, which counts on from the old stock.
    num_ = 0;
    Add(firstGet_);
}

void Consumables::Save(OutputStream& os) const {
    WriteFlag(os, find_);
    WriteFlag(os, new_);
    // One byte is enough because Add keeps the stock at 99 or less.
    StreamUtil::WriteByte(os, num_);
}

void Consumables::Load(InputStream& in) {
    find_ = ReadFlag(in);
    new_ = ReadFlag(in);
    num_ = StreamUtil::ReadByte(in);
}

void Consumables::Add(int amount) {
    // What goes over is lost: 95 and 10 more give 99, and 3 less 5 gives 0.
    num_ = std::clamp(num_ + amount, 0, MAX_NUM);
    if (num_ > 0) find_ = YES;
}

int Consumables::GetEffectNum() const { return DrawBetween(effectNum_); }

int Consumables::BattleUseTarget() const {
    // TYPE_CAPTURE lies within the range of healing types below, so it must be tested first.
    if (type_ == TYPE_CAPTURE) return BATTLE_USE_TARGET_ENEMY;
    return type_ >= TYPE_HP_HEAL && type_ <= TYPE_MP_ALL_HEAL ? BATTLE_USE_TARGET_PLAYER : BATTLE_USE_TARGET_NONE;
}

Ref<SkillEffect> Consumables::GetBattleEffect() const {
    return battleEffectID_ == -1 ? nullptr : apdat_->skillEffectList_[battleEffectID_].GetCopy();
}

int Consumables::IsCreate() const {
    // An empty cost_ also counts as having no recipe.
    if (std::ranges::none_of(cost_, [](int amount) { return amount > 0; })) return CREATE_NO_RECIPE;
    return num_ < MAX_NUM ? CREATE_OK : CREATE_FULL;
}

// A fifth of the price, but at least 1: 120 gives 24, and 3 gives 1.
int Consumables::GetSalePrice() const { return std::max(1, price_ / 5); }

void Consumables::DrawIcon(Graphics& g, int x, int y) const {
    IconSheet(apdat_->resCom_, RESCOM_SEB_ICONS_CONSUMABLES).Draw(g, iconU_, iconV_, x, y);
}

void Consumables::DrawIconCenter(Graphics& g, int x, int y, int percent) const {
    const IconSheet sheet(apdat_->resCom_, RESCOM_SEB_ICONS_CONSUMABLES);
    const int scale = MyConfig::sebScaleDraw_ ? 2 : 1;
    // The icon is cut on the right and what is left is centred anew: 50 percent of a 24 pixel cell
    // is 12, which at scale 2 starts 12 left of x.
    const int width = percent * sheet.Cell().W() / 100;
    sheet.DrawLeftPart(g, iconU_, iconV_, x - width * scale / 2, y - sheet.Cell().H() * scale / 2, width, scale);
}

}  // namespace sorel::game
