#pragma once

#include <array>
#include "game/state/data/Amount.h"
#include "game/state/data/BaseData.h"

namespace sorel::game {

// A tool or facility of the player. It is found by research, wears out on expeditions and rises in level.
class Survival : public BaseData {
public:
    enum : int {
        TYPE_NONE = 0,
        TYPE_BREAK_WOOD = 1,
        TYPE_BREAK_ROCK = 2,
        TYPE_DIG = 3,
        TYPE_SLEEP = 4,
        TYPE_GROW = 5,
        TYPE_EAT = 6,
        TYPE_HARVEST_UP = 7,
        TYPE_CARRY = 8,
        TYPE_HUNGRY = 9,
        TYPE_MOVE_SEA = 10,
        TYPE_RECYCLE = 11,
        TYPE_MOVE_SKY = 12,
        TYPE_MAPCHIP_CHANGE = 13,
        TYPE_LV_LIMIT = 14,
        TYPE_HIGH_SPEED_MEETING = 15,
        TYPE_VARNU_MAN = 16,
    };
    enum : int { HARVEST_ADD_SPEED, HARVEST_ADD_HARVEST };

    struct LvData {
        Array<int> lvupPoint_;          // the cost of the next level, by purse
        int lifeMax_ = 0;               // below 0: it never wears out
        Array<Array<int>> mainEffect_;  // {HARVEST_ADD_, a, b}
        Array<int> searchEffect_;       // low, high
    };

    static Ref<Survival> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    void Find();  // also mends it
    void LvUp();
    int GetLv() const { return lv_; }
    void SetLv(int lv) { lv_ = lv; }
    const LvData& GetLvData() const { return lvData_[lv_]; }
    Vector<Amount> GetLvupPoint() const;  // empty when there is no next level
    bool IsLvup() const;                  // it has levels at all
    std::string GetAddLvName() const;
    Array<std::string> AddLvText() const;  // what the next level improves

    bool UseSubLife(int sub);  // true when it is broken
    int GetLifeMax() const { return GetLvData().lifeMax_; }
    bool IsNotLife() const { return GetLifeMax() < 0; }
    int GetLifeRatio() const;
    bool IsUsable() const { return find_ == YES && break_ != YES; }

    int GetHarvestSpeed() const { return GetHarvestSpeed(lv_); }
    int GetHarvestSpeed(int lv) const;
    std::array<int, 2> GetHarvestAdd() const { return GetHarvestAdd(lv_); }
    std::array<int, 2> GetHarvestAdd(int lv) const;
    int GetHarvestSeb() const;
    int GetSearchEffectValue() const;  // drawn anew

    void DrawIcon(Graphics& g, int x, int y) const;

    std::string name_;
    int sort_ = 0;
    int iconU_ = 0;
    int iconV_ = 0;
    int mainSeb_ = -1;
    int searchPlace_ = 0;  // its TYPE_
    int special_ = 0;
    std::string explain_;
    Array<LvData> lvData_;

    Flag find_ = NO;
    Flag new_ = YES;
    Flag break_ = NO;
    int lv_ = 0;
    int life_ = 0;

    Flag newDelete_ = YES;
};

}  // namespace sorel::game
