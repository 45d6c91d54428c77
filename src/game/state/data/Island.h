#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class Character;

// An island of the chart, and how far the player has explored it and invested in it.
class Island : public BaseData {
public:
    enum : int {
        COL_COURSE_CLEAR,
        COL_KILL_ENEMY,
        COL_FIND_CASKET,
        COL_BREAK_ROCK,
        COL_BREAK_WOOD,
        COL_BREAK_GRASS,
        COL_EVENT
    };
    enum : int { INVEST_TYPE_POPULATION, INVEST_TYPE_TRADE, INVEST_TYPE_MONEY, INVEST_TYPE_TRAFFIC, INVEST_TYPE_END };
    enum : int { ACHIEVE_KIND, ACHIEVE_POINT };  // a row of achieveCol_
    enum : int { GOAL_PERCENT, GOAL_EVENT };     // of achieveEvent_ and frontierEvent_
    enum : int { INVEST_MONEY, INVEST_EVENT };   // a step of investEnvent_
    static constexpr int MEDAL_NUM = 5;          // one for each fifth of the achievement

    static const Array<std::string> investNames_;
    static const Array<std::string> investExplain_;

    static Ref<Island> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    const std::string& GetName() const;
    bool IsHide() const { return hide_ == YES; }
    bool IsHideSea() const { return hideSea_ == YES; }
    bool IsFindIsland() const { return !IsHide() && !IsHideSea() && !area_.empty(); }

    int GetClearAreaRatio() const;
    std::string GetClearInfoStr() const;
    void DrawClearAreaRatio(Graphics& g, int x, int y) const;
    int GetAchievePoint(const Vector<int>& collected) const;  // of COL_ kinds
    int GetAchieveRatio() const;
    void StartAchieveEvent();            // the first that is due
    void StartFrontierEvent(bool skip);  // with skip, all that are due

    bool CheckInvest() const;
    Vector<int> GetOpenInvest() const;  // INVEST_TYPE_ kinds
    bool IsInvestMax(int kind) const;
    void AddLvInvest(int kind);
    int GetTotalInvestMoney() const;
    int GetTotalInvestRatio() const;

    Vector<Ptr<Character>> GetGuest() const;
    void GetFindGuest(Vector<Ptr<Character>>& found) const;
    int GetVehicleGuestNum() const;  // both drawn anew
    int GetGuestMoveCount() const;
    void AddNewVehicle(int moveType);

    std::string name_;
    Flag defHide_ = NO;
    Flag defHideSea_ = NO;
    Flag homeIsland_ = NO;
    Flag noHuman_ = NO;
    Flag pirateShipFlag_ = NO;
    Flag colosseumFlag_ = NO;
    int mapIndex_ = 0;
    Array<int> area_;
    int achieveMax_ = 1;
    Array<Array<int>> achieveCol_;
    Array<Array<int>> achieveEvent_;
    int eventClientID_ = 0;
    Array<int> defGuestNum_;
    Array<int> defGuestMove_;
    Array<Array<Array<int>>> investEnvent_;  // the steps of each kind
    Array<Array<int>> frontierEvent_;
    int seaLv_ = 0;
    Array<Array<int>> seaEnemy_;
    int skyLv_ = 0;
    Array<Array<int>> skyEnemy_;

    Array<Flag> exeAchieveEvent_;
    int achieveNow_ = 0;
    Array<Flag> getGold_;
    Flag hide_ = NO;
    Flag hideSea_ = NO;
    int addGuestNum_ = 0;
    int addGuestMove_ = 0;
    Array<int> investEnventStep_;
    Flag firstArrive_ = NO;  // YES once the player has been here
    Array<Flag> exeFrontierEvent_;
    int visitShipLv_ = -1;  // -1: the line isn't open
    int visitCarLv_ = -1;
    int visitTrainLv_ = -1;
    int visitSkyLv_ = -1;
    Array<Flag> investOk_;
};

}  // namespace sorel::game
