#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class Human;
class Map;
class MapChip;

// A recipe by which a building turns into another.
class Rebuild : public BaseData {
public:
    enum : int { USE_RESIDENT, USE_ENEMY, USE_VORLETT, USE_RESERVED, USE_DORVO, USE_RESIDENT_ALL, USE_ENEMY_ALL };
    enum : int { WORKER_KIND, WORKER_ID };  // places in useChar_; a resident's id is an occupation

    static Ref<Rebuild> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    bool CheckRebuild(Ptr<Human> worker, Map& map, Ptr<MapChip> chip, bool setEvent, int modelID) const;

    int srcChip_ = 0;
    int dstChip_ = 0;
    Array<int> requirePoint_;
    Array<int> requireChips_;
    Array<int> useChar_;

    Flag new_ = YES;
    Flag find_ = NO;
};

}  // namespace sorel::game
