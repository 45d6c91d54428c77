#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

class Island;

// A person who can live on an island or visit it.
class Character : public BaseData {
public:
    enum : int {
        IMG_HEAD,
        IMG_BODY,
        IMG_ACCIDENT,
        IMG_FIRE,
        IMG_FISHING,
        IMG_HATCHET,
        IMG_SHOVEL,
        IMG_BUILD,
        IMG_HARVEST,
        IMG_IMG_SICKLE,
        IMG_INSECT,
        IMG_WATER,
        IMG_SWIM_WALK,
        IMG_SLEEP,
        IMG_RAFT,
        IMG_EAT,
        IMG_CAUGHT,
        IMG_END
    };

    static Ref<Character> UnPack(const std::string& line);

    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    int GetWorkPow() const;
    Ptr<Island> GetIsland() const;  // null for somebody without a home

    // With an animation of body.dat; x, y lies between the feet.
    void Draw(Graphics& g, int x, int y, int seb) const;  // moves the animation's own frame on
    void Draw(Graphics& g, int x, int y, int seb, int frame, bool extrasOnly = false) const;
    void DrawOpt(Graphics& g, int x, int y, int seb, int frame) const { Draw(g, x, y, seb, frame, true); }

    std::string name_;
    int islandID_ = -1;
    Flag firstFind_ = NO;
    int occupationID_ = 0;
    Array<int> imgID_;
    int workPowDef_ = 0;
    int workPowMax_ = 0;
    int workDef_ = 0;
    int workMax_ = 0;

    Flag find_ = NO;
};

}  // namespace sorel::game
