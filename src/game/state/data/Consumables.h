/*
 * Holds an item's columns and the player's stock of it, with the questions that menus, shops and
 * battles ask. The stock starts from firstGet_ in NewGame or from a save in Load, and Add then
 * keeps it within its limits.
 */
#pragma once

#include "game/state/data/Amount.h"
#include "game/state/data/BaseData.h"

namespace sorel::game {

// A forward declaration is enough here, as the header only names the type inside Ref.
class SkillEffect;

// An item that is used up, with the player's stock of it.
class Consumables : public BaseData {
public:
    // Table values whose order matters: BattleUseTarget compares them as a range.
    enum : int {
        TYPE_HP_HEAL = 0,
        TYPE_MP_HEAL = 1,
        TYPE_REVIVE = 2,
        TYPE_ANTIDOTE = 3,
        TYPE_ANTICONFU = 4,
        TYPE_ANTIPARA = 5,
        TYPE_CAPTURE = 6,
        TYPE_HP_ALL_HEAL = 7,
        TYPE_MP_ALL_HEAL = 8,
        TYPE_PARAM_UP_HP = 9,
        TYPE_PARAM_UP_MP = 10,
        TYPE_PARAM_UP_ATK = 11,
        TYPE_PARAM_UP_DEF = 12,
        TYPE_PARAM_UP_SPD = 13,
        TYPE_PARAM_UP_WISE = 14,
        TYPE_LV_UP = 15,
        TYPE_SLOT_UP = 16,
    };
    enum : int { USE_LIMIT_NONE, USE_LIMIT_BATTLE, USE_LIMIT_MAIN };
    // Nobody is -1, so the real targets count from 0.
    enum : int { BATTLE_USE_TARGET_NONE = -1, BATTLE_USE_TARGET_PLAYER, BATTLE_USE_TARGET_ENEMY };
    enum : int { CREATE_OK, CREATE_NO_RECIPE, CREATE_FULL };
    // Save writes the stock as one byte, so a higher limit must still fit in it.
    static constexpr int MAX_NUM = 99;

    static Ref<Consumables> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    int GetNum() const { return num_; }
    void Add(int amount);

    // Two calls may give different numbers, so draw once and keep the result.
    int GetEffectNum() const;  // drawn anew
    int BattleUseTarget() const;
    Ref<SkillEffect> GetBattleEffect() const;  // a copy; null when it has none

    int IsCreate() const;  // CREATE_
    Vector<Amount> GetCreatePoint() const { return PositiveAmounts(cost_); }
    bool IsNotForSale() const { return price_ < 1; }
    // Needs a shop rank as well as a price; an item with a price but rank -1 can't be bought, yet
    // IsNotForSale is false for it.
    bool IsBuy() const { return shopRank_ >= 0 && price_ > 0; }
    int GetSalePrice() const;

    void DrawIcon(Graphics& g, int x, int y) const;
    void DrawIconCenter(Graphics& g, int x, int y, int percent) const;  // so much of it is left uneaten

    std::string name_;
    int limit_ = 0;
    int iconU_ = 0;
    int iconV_ = 0;
    int firstGet_ = 0;
    int shopRank_ = 0;
    // -1 means no effect in battle.
    int battleEffectID_ = -1;
    int type_ = 0;
    Array<int> effectNum_;
    int captureType_ = 0;  // the attribute that likes this food
    Array<Array<int>> paramScript_;
    Array<int> cost_;
    int price_ = 0;
    std::string explain_;

    // Remains set after the last one is used.
    Flag find_ = NO;
    Flag new_ = YES;
    int num_ = 0;

    // Not part of the save.
    Flag newDelete_ = YES;
};

}  // namespace sorel::game
