#include "game/state/data/Equip.h"

#include "base/util/StringUtil.h"
#include "game/ids/ResCom.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

const Array<int> strengthenCost = {3, 7, 12, 18, 30};  // in medals, by step

// Both by Equip::PARAM_.
const Array<std::string> replaceTable = {"<HP>", "<MP>", "<attack>", "<defence>", "<speed>", "<work>", "<wise>"};
const Array<int> NAME_OF_PARAM = {Enemy::NAME_HP,  Enemy::NAME_MP,   Enemy::NAME_ATK, Enemy::NAME_DEF,
                                  Enemy::NAME_SPD, Enemy::NAME_WORK, Enemy::NAME_WISE};

// "<HP>" becomes "<0>", and so on.
std::string NumberParams(std::string text) {
    for (int i = 0; i < Equip::PARAM_END; i++) {
        text = StringUtil::Replace(text, replaceTable[i], fmt::format("<{}>", i));
    }
    return text;
}

}  // namespace

Ref<Equip> Equip::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Equip> row = MakeRef<Equip>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->iconU_ = cells.GetInt();
    row->iconV_ = cells.GetInt();
    row->type_ = cells.GetInt();
    row->slot_ = cells.GetInt();
    row->shopRank_ = cells.GetInt();
    row->param_ = cells.GetIntArray();
    row->attSub_ = cells.GetIntArray();
    row->critical_ = cells.GetInt();
    row->skill_ = cells.GetInt();
    row->overwriteAttribute_ = cells.GetInt();
    row->atkSkl_ = cells.GetInt();
    row->compItem_ = cells.GetDoubleArray();
    row->compResult_ = cells.GetInt();
    row->price_ = cells.GetIntArray();
    row->explain_ = NumberParams(cells.GetString());
    row->effectArea_ = cells.GetInt();
    return row;
}

void Equip::NewGame() {
    new_ = YES;
    find_ = NO;
    num_ = 0;
    compOk_ = NO;
    strengthen_ = 0;
}

void Equip::Save(OutputStream& os) const {
    WriteFlag(os, new_);
    WriteFlag(os, find_);
    StreamUtil::WriteByte(os, num_);
    WriteFlag(os, compOk_);
    StreamUtil::WriteByte(os, strengthen_);
}

void Equip::Load(InputStream& in) {
    new_ = ReadFlag(in);
    find_ = ReadFlag(in);
    num_ = StreamUtil::ReadByte(in);
    compOk_ = ReadFlag(in);
    strengthen_ = StreamUtil::ReadByte(in);
}

void Equip::Add(int amount) {
    num_ = std::clamp(num_ + amount, 0, NUM_MAX);
    if (num_ > 0) find_ = YES;
}

int Equip::GetParam(int index, int steps) const {
    const int value = param_[index];
    if (steps < 1 || value < 1) return value;
    return value + steps * (value < 40 ? 3 : value / 10);
}

int Equip::GetSlotNum() const { return std::max(1, slot_ - strengthen_); }

int Equip::GetStrengthenCost() const {
    const bool listed = AppData::CheckLength(strengthenCost, strengthen_);
    int cost = strengthenCost[listed ? strengthen_ : strengthenCost.Length() - 1];
    if (type_ != TYPE_WEPON) return cost;
    if (slot_ > 1) cost = 4 * (slot_ - 1) + 2 * cost;
    return effectArea_ == ATTACK_AREA_ALL ? strengthen_ * 10 + 2 * cost : cost;
}

std::string Equip::GetStrengthenStr() const {
    int best = PARAM_HP;
    for (int i = 0; i < PARAM_END; i++) {
        if (param_[i] != 0 && (param_[best] == 0 || param_[i] > param_[best])) best = i;
    }
    return Enemy::GetParamName(NAME_OF_PARAM[best], false);
}

std::array<int, 2> Equip::GetSalePrice() const {
    if (!IsBuy()) return {PRICE_MONEY, 1};
    return {price_[PRICE_KIND], std::max(1, price_[PRICE_AMOUNT] / 20)};
}

Ref<const std::string> Equip::GetExplain() const {
    return Filled(explain_, GetParam(PARAM_HP), GetParam(PARAM_MP), GetParam(PARAM_ATK), GetParam(PARAM_DEF),
                  GetParam(PARAM_SPD), GetParam(PARAM_WORK), GetParam(PARAM_WISE));
}

void Equip::DrawIcon(Graphics& g, int x, int y) const {
    IconSheet(apdat_->resCom_, RESCOM_SEB_ICONS_EQUIP).Draw(g, iconU_, iconV_, x, y);
}

}  // namespace sorel::game
