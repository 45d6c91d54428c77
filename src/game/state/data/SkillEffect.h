#pragma once

#include "game/state/data/BaseData.h"

namespace sorel::game {

// The animation of a skill, a hit or an item in battle: a script that shows and moves effect sprites. Those in
// AppData::skillEffectList_ are patterns; each use runs a copy.
class SkillEffect {
public:
    enum : int { SCRDATA_SEB, SCRDATA_WAIT, SCRDATA_SEB_STOP_MOVE, SCRDATA_FLASH, SCRDATA_SEB_MOVE, SCRDATA_BEZIER };
    enum : int { SCR_SEB, SCR_WAIT, SCR_SEB_STOP_MOVE, SCR_FLASH, SCR_SEB_MOVE, SCR_BEZIER };
    enum : int { EFF_TYPE_SEB, EFF_TYPE_STOP_MOVE, EFF_TYPE_SEB_MOVE, EFF_TYPE_BEZIER };

    static Ref<SkillEffect> UnPack(const std::string& text);
    Ref<SkillEffect> GetCopy() const;

    void SetTarget(int type, int index, float x, float y, float z);
    void SetUserInfo(int type, int index, int skillID, float x, float y, float z);
    void PushScript();  // starts it
    void InsertCommandWait(int wait);

    bool Updata();  // one frame; true when it is over
    void Script();
    void UpdataEffect();

    void DrawEffect(Graphics& g) const;
    void DrawEffect(Graphics& g, int ofx, int ofy) const;

    // A running effect, without its pattern.
    void Save(OutputStream& os) const;
    void Load(InputStream& in);

    Array<Array<int>> scriptData_;
    float x_ = 0;
    float y_ = 0;
    float z_ = 0;
    bool hitTiming_ = false;  // the last update passed a hit frame
    int hitType_ = -1;
    int hitIndex_ = -1;
    int userType_ = -1;
    int userIndex_ = -1;
    int userSkillID_ = -1;
    float userX_ = 0;
    float userY_ = 0;
    float userZ_ = 0;
    Vector<Array<int>> script_;
    Vector<Array<int>> effect_;  // the sprites on show
};

}  // namespace sorel::game
