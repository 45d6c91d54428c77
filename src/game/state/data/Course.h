#pragma once

#include <array>
#include <optional>

#include "game/state/data/BaseData.h"

namespace sorel::varnu::ui {
class ResourceManager;
}

namespace sorel::game {

class Area;

// A way through an area, with its events, monsters and finds. A battle at sea has a course of its own, without an area.
class Course : public BaseData {
public:
    enum : int {
        GET_EVENT_TYPE_POINT,
        GET_EVENT_TYPE_ITEM,
        GET_EVENT_TYPE_EQUIP,
        GET_EVENT_TYPE_BUILD,
        GET_EVENT_TYPE_MONEY,
        GET_EVENT_TYPE_ENEMY,
        GET_EVENT_TYPE_RESEARCH
    };
    enum : int { BACK_MOVE_TYPE_GROUND, BACK_MOVE_TYPE_WATER };
    enum : int { FIX_POSITION, FIX_EVENT, FIX_LEAST_LV };         // a row of fixEvent_; the level may be missing
    enum : int { RANDOM_CHANCE, RANDOM_EVENT, RANDOM_LEAST_LV };  // of randomEvent_, likewise
    enum : int { GROUP_ID, GROUP_CHANCE };                        // of battleGroup_
    enum : int { EXT_TIME_ZONE, EXT_GROUP_ID, EXT_CHANCE };       // of battleExtGroup_
    enum : int { FIND_CHANCE, FIND_KIND, FIND_VALUE, FIND_LOW, FIND_HIGH };  // of the five tables of finds
    enum : int { INFO_KIND, INFO_VALUE, INFO_AMOUNT };  // a find that was drawn; only points have an amount
    static constexpr int LENGTH = 480;

    using Info = std::optional<Array<int>>;

    static Ref<Course> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    Ptr<Area> GetArea() const;
    int GetLength() const { return searchLength_; }
    float GetMoveSpeed() const { return 1.625F; }
    Ref<varnu::ui::ResourceManager> LoadResource() const;  // its strip

    // A group's id, and the time of day that it belongs to or -1.
    std::array<int, 2> ChoiceEnemyGroupIndex() const;

    Info GetRockInfo() const { return GetInfo(getRock_); }
    Info GetWoodInfo() const { return GetInfo(getWood_); }
    Info GetCasketInfo() const { return GetInfo(getCasket_); }
    Info GetGrassInfo() const { return GetInfo(getGrass_); }
    Info GetInfo(const Array<Array<int>>& table) const;
    static Info GetInfo(const Array<int>& row);

    std::string name_;
    Flag defHide_ = YES;
    int attribute_ = 0;
    int searchBackImg_ = 0;
    int searchBackMove_ = 0;
    int searchLength_ = 0;
    int surpriseEnemy_ = 0;
    Array<int> eventNum_;
    Array<int> eventInterval_;
    Array<Array<int>> fixEvent_;
    Array<Array<int>> randomEvent_;
    int battleBack_ = 0;
    Array<Array<int>> battleGroup_;
    Array<Array<int>> battleExtGroup_;
    Array<Array<int>> getPoint_;
    Array<Array<int>> getCasket_;
    Array<Array<int>> getRock_;
    Array<Array<int>> getWood_;
    Array<Array<int>> getGrass_;

    Flag hide_ = YES;
    int clearNum_ = 0;

    int areaIndex_ = -1;
    int areaTmpLv_ = 0;  // the level of a course without an area
};

}  // namespace sorel::game
