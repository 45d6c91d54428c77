/*
 * Turns a fighter's dead flag and its ailment counters into answers: whether it can act, and what
 * to say about its state. The messages go through one path, where the gravest trouble is picked if
 * none is named and its text is filled with the fighter's name. Troubles and body states are
 * numbered differently, and TROUBLE_OF_STATE joins them, so a new ailment needs an entry there as
 * well as in the texts, the badges and the order of gravity.
 */
#include "game/battle/fighter/Fighter.h"
#include "game/screens/shell/MyFormBase.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

// Patterns for the same trouble while it holds and when it passes; <0> takes the fighter's name.
struct Trouble {
    const char* lasts;
    const char* ends;
};

// By ERR_ACT_TYPE_, which is also the order of gravity.
constexpr std::array<Trouble, 5> TROUBLES{{
    {"<0>は大ケガで動けない", "<0>は復帰した"},
    {"<0>は眠っている", "<0>は目を覚ました"},
    {"<0>は痺れて動けない", "<0>の痺れがとれた"},
    {"<0>は混乱している", "<0>は正気に戻った"},
    {"<0>は毒におかされている", "<0>から毒がきえさった"},
}};

// By BODY_STATE_.
const Array<int> TROUBLE_OF_STATE{Fighter::ERR_ACT_TYPE_POISON, Fighter::ERR_ACT_TYPE_SLEEP,
                                  Fighter::ERR_ACT_TYPE_PARALYSIS, Fighter::ERR_ACT_TYPE_CONFU};

struct Badge {
    int state;
    const char* shortForm;
    const char* longForm;
};

// The order here is the order on the screen. Poison comes before confusion, unlike in the order of
// gravity.
constexpr Badge BADGES[]{
    {Fighter::BODY_STATE_SLEEP, "<co=28,255,255>睡</co>", "<co=28,255,255>睡眠</co>"},
    {Fighter::BODY_STATE_PARALYSIS, "<co=255,206,16>麻</co>", "<co=255,206,16>麻痺</co>"},
    {Fighter::BODY_STATE_POISON, "<co=254,0,254>毒</co>", "<co=254,0,254>毒</co>"},
    {Fighter::BODY_STATE_CONFU, "<co=254,254,0>混</co>", "<co=254,254,0>混乱</co>"},
};

std::optional<int> GravestTrouble(const Fighter& fighter) {
    if (fighter.dead_) return Fighter::ERR_ACT_TYPE_DEAD;
    // Written out because the body states themselves start with poison. A fighter both poisoned
    // and asleep is reported as asleep.
    for (const int state : {Fighter::BODY_STATE_SLEEP, Fighter::BODY_STATE_PARALYSIS, Fighter::BODY_STATE_CONFU,
                            Fighter::BODY_STATE_POISON}) {
        if (fighter.BodyStateCheck(state)) return TROUBLE_OF_STATE[state];
    }
    return std::nullopt;
}

std::string TroubleText(const Fighter& fighter, int type, const char* Trouble::*text) {
    // For a healthy fighter the type stays -1, and the range check below turns that into an empty
    // text.
    if (type == Fighter::ERR_ACT_TYPE_CURRENT) type = GravestTrouble(fighter).value_or(type);
    if (type < 0 || type >= std::ssize(TROUBLES)) return {};
    return MyFormBase::LT(TROUBLES[type].*text, *fighter.GetName());
}

}  // namespace

// An empty list gives false.
bool Fighter::BodyStateCheck(std::initializer_list<int> states) const {
    return std::any_of(states.begin(), states.end(), [this](int state) { return BodyStateCheck(state); });
}

int Fighter::CountAilments() const {
    int count = 0;
    // Each comparison adds 0 or 1. Being dead isn't counted.
    for (const int turns : bodyStateErrTime_) count += turns > 0;
    return count;
}

// Only the turns are wiped; a dead fighter stays dead.
void Fighter::ClearAilments() { std::fill(bodyStateErrTime_.begin(), bodyStateErrTime_.end(), 0); }

bool Fighter::ActCheck() const {
    // Poison is left out on purpose of the rule: it hurts, but a poisoned fighter still takes
    // commands.
    return !dead_ && !BodyStateCheck({BODY_STATE_SLEEP, BODY_STATE_PARALYSIS, BODY_STATE_CONFU});
}

std::string Fighter::GetActErrStr(int type) const { return TroubleText(*this, type, &Trouble::lasts); }
std::string Fighter::GetActErrReturnStr(int type) const { return TroubleText(*this, type, &Trouble::ends); }
// The state is used as an index before any range check, so it must be a real BODY_STATE_ value.
std::string Fighter::GetRecoveryStr(int state) const { return GetActErrReturnStr(TROUBLE_OF_STATE[state]); }

// Each badge is translated by itself: no table could hold all their combinations.
Ref<const std::string> Fighter::GetActErrAllName(bool isShort) const {
    // Death hides the ailments, whatever turns they have left.
    if (dead_) return Filled("<co=255,0,0>大ケガ</co>");
    Ref<const std::string> line;
    for (const Badge& badge : BADGES) {
        if (!BodyStateCheck(badge.state)) continue;
        const Ref<const std::string> name = Filled(isShort ? badge.shortForm : badge.longForm);
        // Each badge brings its own trailing space, the last one too. The first starts the line;
        // later ones are appended to what is there, and without any the line stays null.
        line = line ? Filled("<0><1> ", *line, *name) : Filled("<0> ", *name);
    }
    return line;
}

std::string Fighter::GetNotEffectStr() const { return MyFormBase::LT("<0>に効果がなかった", *GetName()); }

}  // namespace sorel::game
