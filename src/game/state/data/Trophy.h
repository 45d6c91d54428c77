/*
 * Describes a trophy as a data row whose fixed columns come from UnPack, beside a small saved
 * state in which clearTime_ alone decides whether it is won.
 */
#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// An achievement of the game, with its one condition.
class Trophy : public BaseData {
public:
    // The data rows hold these numbers, so existing ones must keep their values. ShownValue takes
    // TERM_GUEST_VISIT_NUM for the highest.
    enum : int {
        TERM_CAPTURE_NUM = 0,
        TERM_RESCUE_NUM = 1,
        TERM_MONEY = 2,
        TERM_GOLD = 3,
        TERM_VISIT_NUM = 4,
        TERM_TROPHY_NUM = 5,
        TERM_SUBJUGATION_ENEMY = 6,
        TERM_ISLAND_FRONTIER = 7,
        TERM_ISLAND_ACHIEVE = 8,
        TERM_FIND_EQUIP = 9,
        TERM_FIND_CONSUMABLES = 10,
        TERM_CHIP_CIVILIZATION = 11,
        TERM_CHIP_SEE = 12,
        TERM_CONQUEST_AREA_NUM = 13,
        TERM_LV_DOWN_ENEMY = 14,
        TERM_EVENT = 15,
        TERM_GUEST_VISIT_NUM = 16,
    };
    enum : int { CONDITION_KIND, CONDITION_VALUE, CONDITION_END };  // places in term_

    static Ref<Trophy> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    bool CheckTerm() override;  // false once it is won
    void SetClearTime(int year, int month);
    bool IsClear() const { return clearTime_ != -1; }
    // Ask for year and month only after a win: -1 would give year 0 and month -1.
    int GetClearYear() const { return clearTime_ / 100; }
    int GetClearMonth() const { return clearTime_ % 100; }

    std::string GetExplainText() const;
    void Draw(Graphics& g, int x, int y, bool force = false) const;  // locked, unless it is won or forced

    std::string name_;
    int u_ = 0;
    int v_ = 0;
    Array<int> term_;
    std::string termText_;
    int callEvent_ = -1;
    int clearPoint_ = 0;
    // The value that NewGame copies into find_.
    Flag defFind_ = NO;

    Flag find_ = NO;
    Flag new_ = YES;
    // Year * 100 + month, or -1 while unwon.
    int clearTime_ = -1;

    Flag newDelete_ = NO;
};

}  // namespace sorel::game
