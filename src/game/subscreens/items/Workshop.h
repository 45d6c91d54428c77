#pragma once

#include "game/ids/ResBody.h"
#include "game/subscreens/SubForm.h"

// What the workshop's steps and its drawing share.
namespace sorel::game::workshop {

enum Step { TOKENS, WORK, PLATE, RESULT, SMITH_RESULT };

constexpr int RISE_FRAMES = 30;   // of the finished thing
constexpr int PLATE_FRAMES = 20;  // the name plate slides in

// A material that falls onto the workplace.
struct Token {
    int purse = 0;
    int y = 0;
    Ptr<Equip> equip;  // shown in place of the purse's icon
};

struct Texts {
    std::string working;
    Vector<std::string> result;
};

inline Vector<Token>& TokensOf(SubForm& form) { return form.ary1_.As<Token>(); }
inline int& TokenSpeed(SubForm& form) { return form.value1_; }
inline int& TokenTotal(SubForm& form) { return form.value2_; }
inline int& StepFrame(SubForm& form) { return form.value2_; }  // once the tokens are gone
inline int& Rise(SubForm& form) { return form.value3_; }
inline int& DotsFrame(SubForm& form) { return form.value4_; }

inline bool IsSmith(const SubForm& form) { return form.type_ == SubForm::TYPE_SMITH_EQUIP; }
inline int WorkMotion(const SubForm& form) {
    return IsSmith(form) ? RESBODY_SEB_BUILD_RIGHT : RESBODY_SEB_HARVEST_RIGHT;
}

void DrawEquipStrengthenResult(Graphics& g, const Equip& equip, int frame);

}  // namespace sorel::game::workshop
