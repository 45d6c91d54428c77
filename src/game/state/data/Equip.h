#pragma once

#include <array>
#include "game/state/data/BaseData.h"

namespace sorel::game {

// A weapon or an accessory for monsters, with the player's stock of it.
class Equip : public BaseData {
public:
    enum : int { TYPE_WEPON, TYPE_ACCESSORIES };
    enum : int { PARAM_HP, PARAM_MP, PARAM_ATK, PARAM_DEF, PARAM_SPD, PARAM_WORK, PARAM_WISE, PARAM_END };
    enum : int { COMP_EQUIP, COMP_GOLD };  // rows of compItem_: {COMP_EQUIP, id, count}, {COMP_GOLD, amount}
    enum : int { PRICE_MONEY, PRICE_GOLD };
    enum : int { PRICE_KIND, PRICE_AMOUNT };            // places in price_
    enum : int { ATT_SUB_ATTRIBUTE, ATT_SUB_PERCENT };  // places in attSub_
    enum : int { ATTACK_AREA_SINGLE, ATTACK_AREA_ALL };
    static constexpr int NUM_MAX = 99;

    static Ref<Equip> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    int GetNum() const { return num_; }
    void Add(int amount);

    int GetParam(int index) const { return GetParam(index, strengthen_); }
    int GetParam(int index, int steps) const;
    int GetSlotNum() const;
    int GetSlotOriginalNum() const { return slot_; }

    int GetStrengthenNum() const { return GetStrengthenNum(strengthen_); }  // steps left
    int GetStrengthenNum(int steps) const { return slot_ - steps; }
    bool IsStrengthen() const { return GetStrengthenNum() > 0; }
    int GetStrengthenCost() const;
    std::string GetStrengthenStr() const;  // the name of its largest value

    bool CheckComp() const { return !compItem_.empty() && compResult_ != -1; }
    bool IsBuy() const { return shopRank_ >= 0 && !price_.empty(); }
    std::array<int, 2> GetSalePrice() const;  // as price_

    Ref<const std::string> GetExplain() const;
    void DrawIcon(Graphics& g, int x, int y) const;

    std::string name_;
    int iconU_ = 0;
    int iconV_ = 0;
    int type_ = 0;
    int slot_ = 0;
    int shopRank_ = 0;
    Array<int> param_;
    Array<int> attSub_;
    int critical_ = 0;
    int skill_ = -1;
    int overwriteAttribute_ = -1;
    int atkSkl_ = -1;
    Array<Array<int>> compItem_;
    int compResult_ = -1;
    Array<int> price_;
    std::string explain_;
    int effectArea_ = 0;

    Flag new_ = YES;
    Flag find_ = NO;
    int num_ = 0;
    Flag compOk_ = NO;
    int strengthen_ = 0;

    Flag newDelete_ = YES;
};

}  // namespace sorel::game
