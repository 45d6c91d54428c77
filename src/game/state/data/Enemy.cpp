/*
 * Fills a monster kind from a table line, keeps what the player has found out about it, and
 * answers lookups on names, ranks, heights, attributes and party order. UnPack sets the fixed
 * columns, while NewGame, Save and Load touch only the discovery fields, so the two halves of a
 * row come from different sources. A single monster reaches the shared row through GetKind. The
 * lookup tables are indexed by the enums of Enemy, so a table and its enum have to change
 * together.
 */
#include "game/state/data/Enemy.h"

#include "game/battle/fighter/Fighter.h"
#include "game/ids/SkillScripts.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {
namespace {

struct ParamName {
    const char* whole;
    const char* brief;
    const char* letter;
};
// By Enemy::NAME_.
const Array<ParamName> PARAM_NAMES = {
    {"HP", "HP", "HP"},       {"MP", "MP", "MP"},     {"攻撃力", "攻撃", "攻"}, {"防御力", "防御", "防"},
    {"素早さ", "早さ", "早"}, {"賢さ", "賢さ", "賢"}, {"労働力", "労働", "労"}, {"LV", "LV", "LV"},
};

// By attribute: the one that it is weak against.
const Array<int> WEAKNESS = {Enemy::ATTRIBUTE_NONE,  Enemy::ATTRIBUTE_WATER, Enemy::ATTRIBUTE_THUNDER,
                             Enemy::ATTRIBUTE_FLAME, Enemy::ATTRIBUTE_WIND,  Enemy::ATTRIBUTE_STONE};

}  // namespace

const Array<std::string> Enemy::attributeStrList_ = {"無", "火", "水", "風", "土", "雷"};
const Array<std::string> Enemy::combiAttributeList_ = {"なし", "良い", "悪い", "無属性ダメージ", "無属性攻撃"};
const Array<std::string> Enemy::personalityStr = {"へいぼん", "てきぱき", "働き者", "がんこ",
                                                  "かしこい", "怒りんぼ", "すなお"};
// Rows follow PARAM_RANK_. The numbers are the least values for ranks 2 to 5; any other value
// above or below zero that misses them all is rank 1.
const Array<Array<int>> Enemy::paramRankList_ = {
    {8, 15, 20, 30},        // experience
    {350, 620, 820, 1160},  // HP
    {50, 90, 120, 170},     // MP
    {90, 160, 210, 300},    // attack
    {30, 50, 70, 100},      // defence
    {60, 110, 140, 200},    // speed
    {50, 90, 120, 170},     // work
};
const Array<int> Enemy::HIT_DEF_EFFECT = {SKILL_EFF_HIT_NONE, SKILL_EFF_HIT_FLAME, SKILL_EFF_HIT_WATER,
                                          SKILL_EFF_HIT_WIND, SKILL_EFF_HIT_STONE, SKILL_EFF_HIT_THUNDER};
const Array<int> Enemy::colorTable_ = {Rgb(0x865C48), Rgb(0xFF1E1E), Rgb(0x1E14FF),
                                       Rgb(0x1EFF1E), Rgb(0x804000), Rgb(0xE0E000)};

// The cells are read by position, so the order of these calls is the format: one added, dropped or
// moved shifts the columns after it. Fields of a single monster, such as Lv_, keep their defaults.
Ref<Enemy> Enemy::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Enemy> row = MakeRef<Enemy>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->firstFriend_ = cells.GetFlag();
    row->imgID_ = cells.GetInt();
    row->size_ = cells.GetInt();
    row->attribute_ = cells.GetInt();
    row->captureRatio_ = cells.GetInt();
    row->exp_ = cells.GetInt();
    row->defWise_ = cells.GetInt();
    row->defParam_ = cells.GetIntArray();
    row->explain_ = cells.GetString();
    row->criticalWord_ = cells.GetString();
    row->deadWord_ = cells.GetString();
    row->casket_ = cells.GetDoubleArray();
    row->skillType_ = cells.GetInt();
    row->AIType_ = cells.GetByte();
    row->auraDef_ = cells.GetIntArray();
    row->growStart_ = cells.GetInt();
    row->growEnd_ = cells.GetInt();
    return row;
}

// IsFind and IsDown test for -1 and YES, so after these resets both answer false. The level fields
// have no part in either test.
void Enemy::NewGame() {
    lastFindIsland_ = -1;
    lastFindArea_ = -1;
    lastFindLv_ = 1;
    lastFindRacialLv_ = 0;
    otherFind_ = NO;
    isCapture_ = NO;
    downMaxLv_ = -1;
}

// Load has to read the same fields in the same order and widths; downMaxLv_ is the one number
// stored as a short.
void Enemy::Save(OutputStream& os) const {
    StreamUtil::WriteInt(os, lastFindIsland_);
    StreamUtil::WriteInt(os, lastFindArea_);
    StreamUtil::WriteInt(os, lastFindLv_);
    StreamUtil::WriteInt(os, lastFindRacialLv_);
    WriteFlag(os, otherFind_);
    WriteFlag(os, isCapture_);
    StreamUtil::WriteShort(os, downMaxLv_);
}

void Enemy::Load(InputStream& in) {
    lastFindIsland_ = StreamUtil::ReadInt(in);
    lastFindArea_ = StreamUtil::ReadInt(in);
    lastFindLv_ = StreamUtil::ReadInt(in);
    lastFindRacialLv_ = StreamUtil::ReadInt(in);
    otherFind_ = ReadFlag(in);
    isCapture_ = ReadFlag(in);
    downMaxLv_ = StreamUtil::ReadShort(in);
}

// id_ doubles as the place in enemyList_. The result is the shared row, so a write through it
// shows for every monster of that kind.
Enemy& Enemy::GetKind() const { return apdat_->enemyList_[id_]; }

bool Enemy::IsFind() const {
    return lastFindIsland_ != -1 || lastFindArea_ != -1 || isCapture_ == YES || otherFind_ == YES;
}

int Enemy::GetParamRank(int rankKind) const {
    if (!AppData::CheckLength(paramRankList_, rankKind)) return 0;
    // Picks the level 99 value, which stands at the odd places: PARAM_RANK_ATK is 3, so 1 + 2 * (3
    // - 1) = 5, PARAM_ATK_LIMIT. An HP limit of 650 reaches 350 and 620, which gives rank 3.
    const int value = rankKind == PARAM_RANK_EXP ? exp_ : defParam_[PARAM_HP_LIMIT + 2 * (rankKind - PARAM_RANK_HP)];
    if (value == 0) return 0;
    return 1 +
           static_cast<int>(std::ranges::count_if(paramRankList_[rankKind], [&](int least) { return value >= least; }));
}

std::string Enemy::GetParamName(int index, bool isShort) {
    if (!AppData::CheckLength(PARAM_NAMES, index)) return {};
    return isShort ? PARAM_NAMES[index].brief : PARAM_NAMES[index].whole;
}

std::string Enemy::GetParamVeryShortName(int index) {
    return AppData::CheckLength(PARAM_NAMES, index) ? PARAM_NAMES[index].letter : "";
}

int Enemy::GetSizeHeight(int size, bool doubled) {
    static const Array<int> HEIGHTS = {20, 32, 54};
    return AppData::CheckLength(HEIGHTS, size) ? HEIGHTS[size] * (doubled ? 2 : 1) : 0;
}

// Not stable: this order of swaps decides where equal slots end up.
void Enemy::ForceIDSort(Vector<Ref<Fighter>>& fighters) {
    for (int i = 0; i < fighters.Size() - 1; i++) {
        for (int j = fighters.Size() - 1; j > i; j--) {
            // With slots 2, 2, 1 the first swap brings the 1 to the front and the first 2 to the
            // end, so the two equal ones change places.
            if (fighters[j]->model_->forceID_ < fighters[i]->model_->forceID_) std::swap(fighters[i], fighters[j]);
        }
    }
}

bool Enemy::IsLifeMax() const { return battleHP_ >= GetParam(PARAM_HP_MAX) && battleMP_ >= GetParam(PARAM_MP_MAX); }

// The plain cases come first, so WEAKNESS is read only for a real attribute. Water against a flame
// monster is COMBI_GOOD, flame against flame COMBI_BAD, and flame against water COMBI_NONE, since
// water is weak only against thunder.
int Enemy::CheckAttribute(int incoming) const {
    if (incoming == ATTRIBUTE_NONE) return attribute_ == ATTRIBUTE_NONE ? COMBI_NONE : COMBI_PLAIN_ATTACK;
    if (attribute_ == ATTRIBUTE_NONE) return COMBI_PLAIN_TARGET;
    if (incoming == attribute_) return COMBI_BAD;
    return incoming == WEAKNESS[attribute_] ? COMBI_GOOD : COMBI_NONE;
}

}  // namespace sorel::game
