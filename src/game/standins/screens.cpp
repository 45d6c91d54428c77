// What a type shows until a file registers its screen. When all have one, Missing moves to SubScreen.cpp and gives a
// screen that pops at its first step.
#include "game/standins/NotYet.h"
#include "game/subscreens/SubForm.h"
#include "game/subscreens/SubScreen.h"

namespace sorel::game {

namespace {

void InitStandIn(SubForm& form) { form.selectButtons_ = {"了解"}; }

bool ProStandIn(SubForm& form) {
    form.text_ = fmt::format("Screen {}", form.type_);
    return form.IsDecide() || form.IsBack() ? form.Pop() : true;
}

}  // namespace

NOT_YET const SubScreen& SubScreen::Missing() {
    static const SubScreen standIn({}, InitStandIn, ProStandIn, &SubForm::DrawDialog);
    return standIn;
}

}  // namespace sorel::game
