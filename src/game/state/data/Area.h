#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class Course;
class Island;
class SearchCourse;

// A part of an island that is explored, opened up and grows in level.
class Area : public BaseData {
public:
    enum : int { OBJ_KIND, OBJ_X, OBJ_Y, OBJ_ID, OBJ_CAUGHT };  // a row of eventObj_; only a captive has the last
    enum : int { OBJ_KIND_RESIDENT, OBJ_KIND_CLIENT, OBJ_KIND_CASKET, OBJ_KIND_ENEMY };
    static constexpr int LV_MAX = 99;

    static Ref<Area> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    bool IsHide() const { return hide_ == YES && forceBreak_ != YES; }
    Ptr<Island> GetIsLand() const;
    Vector<Ref<Course>> GetOpenCourse() const;
    bool CheckSearchCourse(Ptr<SearchCourse> run) const;  // the run goes through this area
    bool IsClearCourse() const;
    int GetDepartureCost() const;

    int GetRankLv() const;  // 0 to 4: how hard its rocks and trees are
    static constexpr int GetLvExp(int lv) { return lv < 1 ? 0 : 3 * lv * (lv + 1) / 2; }
    int GetExpLv() const;
    bool AddExp(int amount);  // true when the level rose
    int GetNextExp() const { return lv_ < 0 ? 0 : 3 * (lv_ + 1); }
    int GetNowExp() const { return exp_ - GetLvExp(lv_); }

    void DrawObject(Graphics& g, int index, int x, int y, int frame) const;

    std::string name_;
    Flag defHide_ = NO;
    Flag defBreak_ = NO;
    int cost_ = 0;
    int defLv_ = 0;
    Array<int> course_;
    std::string beforeTxt_;
    int beforeClient_ = 0;
    std::string afterTxt_;
    int afterClient_ = 0;
    int clearFindChar_ = -1;
    Array<Array<int>> eventObj_;

    Flag hide_ = NO;
    Flag break_ = NO;  // opened up
    int lv_ = 0;
    Flag searchEnd_ = NO;
    Flag new_ = YES;
    int exp_ = 0;
    Flag forceBreak_ = NO;
    Flag drawObject_ = NO;
    Flag perfect_ = NO;

    int islandIndex_ = -1;
};

}  // namespace sorel::game
