#pragma once

#include <cstdint>
#include "game/state/data/BaseData.h"

namespace sorel::game {

class Equip;
class Fighter;
class Skill;

// A kind of monster (a row of the table), and also each single monster, which is made from its kind. A single one has
// only the columns that its record keeps; for the others it asks GetKind.
class Enemy : public BaseData {
public:
    enum : int { DRAW_W = 80, DRAW_H = 60 };
    enum : int { ATTRIBUTE_NONE, ATTRIBUTE_FLAME, ATTRIBUTE_WATER, ATTRIBUTE_WIND, ATTRIBUTE_STONE, ATTRIBUTE_THUNDER };
    enum : int { COMBI_NONE, COMBI_GOOD, COMBI_BAD, COMBI_PLAIN_TARGET, COMBI_PLAIN_ATTACK };  // of CheckAttribute
    // Places in defParam_: the value now (a kind's: at level 0), then the value at level 99.
    enum : int {
        PARAM_WISE = -1,  // kept apart
        PARAM_HP_MAX = 0,
        PARAM_HP_LIMIT = 1,
        PARAM_MP_MAX = 2,
        PARAM_MP_LIMIT = 3,
        PARAM_ATK_MAX = 4,
        PARAM_ATK_LIMIT = 5,
        PARAM_DEF_MAX = 6,
        PARAM_DEF_LIMIT = 7,
        PARAM_SPD_MAX = 8,
        PARAM_SPD_LIMIT = 9,
        PARAM_WORK_MAX = 10,
        PARAM_WORK_LIMIT = 11,
        PARAM_WORK_HP_MAX = 12,
        PARAM_WORK_HP_LIMIT = 13,
        PARAM_END = 14,
    };
    enum : int { NAME_HP, NAME_MP, NAME_ATK, NAME_DEF, NAME_SPD, NAME_WISE, NAME_WORK, NAME_LV };
    enum : int { SIZE_S, SIZE_M, SIZE_L };
    enum : int { EQUIP_ERR_NO, EQUIP_ERR_NULL, EQUIP_ERR_WEPON_OVER, EQUIP_ERR_SLOT_OVER };
    enum : int { SKILL_ID, SKILL_EQUIP };  // an entry of skill_
    enum : int {
        PARAM_RANK_EXP,
        PARAM_RANK_HP,
        PARAM_RANK_MP,
        PARAM_RANK_ATK,
        PARAM_RANK_DEF,
        PARAM_RANK_SPD,
        PARAM_RANK_WORK
    };
    enum : int {
        PERSONALITY_TYPE_NONE,
        PERSONALITY_TYPE_SPEEDY,
        PERSONALITY_TYPE_WORK,
        PERSONALITY_TYPE_DEFENCE,
        PERSONALITY_TYPE_WISE,
        PERSONALITY_TYPE_ATTACK,
        PERSONALITY_TYPE_EXP
    };
    enum : int {
        PERSONALITY_ADD_HP,
        PERSONALITY_ADD_MP,
        PERSONALITY_ADD_ATK,
        PERSONALITY_ADD_DEF,
        PERSONALITY_ADD_SPD,
        PERSONALITY_ADD_WORK,
        PERSONALITY_ADD_WISE,
        PERSONALITY_ADD_EXP,
        PERSONALITY_ADD_AURA
    };
    static constexpr int RACIAL_WISE_ADD = 2;
    static constexpr int LV_MAX = 99;
    static constexpr int RACIAL_MAX_LV = 5;
    static constexpr int EQUIP_MAX = 5;

    static const Array<std::string> attributeStrList_;
    static const Array<std::string> combiAttributeList_;
    static const Array<std::string> personalityStr;
    static const Array<Array<int>> paramRankList_;
    static const Array<int> HIT_DEF_EFFECT;
    static const Array<int> colorTable_;    // ARGB, by attribute
    static inline bool scaleDraw_ = false;  // double size, for the party of a full-screen battle

    // --- The kind (Enemy.cpp) ---

    static Ref<Enemy> UnPack(const std::string& line);
    void NewGame() override;
    void Save(OutputStream& os) const override;
    void Load(InputStream& in) override;

    Enemy& GetKind() const;
    bool IsFind() const;
    bool IsDown() const { return downMaxLv_ != -1; }
    int GetParamRank(int rankKind) const;  // 1 to 5; 0 for none
    static std::string GetParamName(int index, bool isShort);
    static std::string GetParamVeryShortName(int index);
    static int GetSizeHeight(int size, bool doubled);
    int GetSizeHeight(bool doubled) const { return GetSizeHeight(size_, doubled); }

    // --- Party and battle (Enemy.cpp) ---

    void SetForceID(int slot) { forceID_ = static_cast<int8_t>(slot); }
    int GetForceID() const { return forceID_; }
    void RemoveForce() { forceID_ = -1; }
    bool IsForce() const { return forceID_ != -1; }
    bool IsMainForce() const { return forceID_ >= 0 && forceID_ <= 2; }
    static void ForceIDSort(Vector<Ref<Fighter>>& fighters);

    bool IsDead() const { return battleHP_ < 1; }
    bool IsLifeMax() const;
    int CheckAttribute(int incoming) const;  // COMBI_

    // --- Making, levels and values (EnemyGrowth.cpp) ---

    Ref<Enemy> GetInitEnemy(int lv) const;
    Ref<Enemy> GetGachaEnemy(int lv, int racialLv);
    static int GetRacialLv(int areaLv);  // drawn anew

    static constexpr int GetLvExp(int lv) { return 4 * lv * (lv * lv / 2); }
    int GetExpLv() const;
    int AddExp(int = 0);  // takes over workExp_; the levels gained
    void ItemLvUp();
    bool DojoLvup(int exp);
    bool IsLvLimit() const;
    bool ChekcLimit() const { return !IsLvMax() && IsLvLimit(); }
    bool IsLvMax() const { return Lv_ >= LV_MAX; }
    bool IsGrowUp() const;
    void AdjustParam(int lv);  // also heals

    int GetParam(int index, bool withEquip = true) const;
    Array<int>& GetParamPlane() { return defParam_; }
    int GetAddParam(int index) const { return index == PARAM_WISE ? addWise_ : addParam_[index]; }
    void SetAddParam(int index, int value);
    void AddParam(int index, int amount) { SetAddParam(index, GetAddParam(index) + amount); }
    int GetPersonalityRatio(int effect) const;  // 0: no change
    const std::string& GetPersonalityStr() const { return personalityStr[personality_]; }

    // --- Equipment (EnemyEquipment.cpp) ---
    // An index is a place in equip_.

    const Vector<int>& GetEquip() const { return equip_; }
    Ptr<game::Equip> GetEquip(int index) const;  // null past the end
    int GetEquipSlot(int leftOut = -1) const;
    int GetEquipEmptySlot(int leftOut = -1) const { return equipMax_ - GetEquipSlot(leftOut); }
    int CheckEquip(Ptr<game::Equip> item, int replaced = -1) const;  // EQUIP_ERR_
    bool Equip(Ptr<game::Equip> item);
    void ChangeEquip(Ptr<game::Equip> item, int index);  // the caller has checked it
    void RemoveEquip(int index);
    bool AddEquipSkill(Ptr<game::Equip> item);
    void Goodbay();  // it leaves, and gives back what it wears

    int GetAttackAttribute() const;
    int SubAttackAttribute(int incoming) const;  // resistance in percent
    int GetHitEffectSkl() const;

    // --- Skills (EnemySkills.cpp) ---

    bool AddSkill(Ptr<Skill> skill, bool find) { return _addSkill(skill, find, -1); }
    bool _addSkill(Ptr<Skill> skill, bool find, int source);
    void LearnSkill(bool find);
    bool CheckSkill(Ptr<Skill> skill) const;
    void FindSkill() const;
    void ClearSkill() { skill_.Clear(); }
    const Vector<Array<int>>& GetSkillIndex() const { return skill_; }

    // --- The record of a single monster (EnemyRecord.cpp) ---

    void BoxSave(OutputStream& os) const;
    void BoxLoad(InputStream& in);

    // --- Drawing (EnemyDraw.cpp) ---
    // x, y is the place on the ground; a negative height lifts the body off its shadow.

    void SetSeb(int seb);
    void Frame();
    void Reset() { workFrame_ = 0; }
    void SetFlash(bool flash);

    void Draw(Graphics& g, int x, int y, int height) { Draw(g, x, y, height, workSeb_, workFrame_); }
    void Draw(Graphics& g, int x, int y, int height, int seb, int frame, bool shadow = true, bool battle = false);
    void Draw(Graphics& g, int x, int y, int height, int seb, int frame, bool flash, bool shadow, bool battle,
              bool extrasOnly = false);
    void DrawOpt(Graphics& g, int x, int y, int height, int seb, int frame);  // only its "Zz" and the like
    void DrawAttribute(Graphics& g, int x, int y) const;
    void DrawFeature(Graphics& g, int x, int y, int color, int width) const;  // always in the attribute's colour

    std::string name_;
    Flag firstFriend_ = NO;
    int imgID_ = 0;
    int size_ = 0;
    int attribute_ = 0;
    int captureRatio_ = 0;
    int exp_ = 0;  // a kind's yield; a monster's own experience
    int defWise_ = 0;
    Array<int> defParam_;
    std::string explain_;
    std::string criticalWord_;
    std::string deadWord_;
    Array<Array<int>> casket_;
    int skillType_ = 0;
    int AIType_ = 0;
    Array<int> auraDef_;
    int growStart_ = 0;
    int growEnd_ = 0;

    // What the player knows of the kind.
    int lastFindIsland_ = -1;
    int lastFindArea_ = -1;
    int lastFindLv_ = 1;
    int lastFindRacialLv_ = 0;
    Flag otherFind_ = NO;  // met outside any area
    Flag isCapture_ = NO;
    int downMaxLv_ = -1;

    // A single monster.
    int Lv_ = 0;
    int workExp_ = 0;  // in hundredths
    int battleGetExp_ = 0;
    int racialLv_ = 0;
    int personality_ = 0;
    Array<int> originParam;
    Array<int> addParam_;
    int addWise_ = 0;
    int battleHP_ = 0;
    int battleMP_ = 0;
    int battleAura_ = 0;
    int boxID_ = -1;
    Flag work_ = NO;
    int8_t forceID_ = -1;
    int equipMax_ = 1;
    Vector<int> equip_;
    Vector<Array<int>> skill_;
    int captureIsland_ = -1;
    int captureArea_ = -1;
    Flag friend_ = NO;
    int battleAI_ = 0;
    int workSeb_ = 0;
    int workFrame_ = 0;
    int workFlash_ = 0;
};

}  // namespace sorel::game
