// One building: what it is and does, and the way into its shop or lab and to its rebuilding.
#include "game/ids/SoftKeys.h"
#include "game/island/map/MapChip.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

void ProInformation(SubForm& form) {
    const Facility* facility = FindFacility(form.chip_->GetModel());
    const bool rebuilds = form.ary1_.Size() > 0;
    int& command = form.selectX_;
    if (facility && rebuilds) command = SubForm::Wrap(command + form.RepeatX(), 2);
    if (!form.IsDecide()) {
        if (form.IsBack()) form.Pop();
    } else if (rebuilds && (!facility || command == CHIP_COMMAND_REBUILD)) {
        OpenRebuildChoice(form);
    } else if (facility && IsStaffed(*form.chip_)) {
        form.Push(MakeRef<SubForm>(facility->screen));
        form.Pop();
    } else {  // it only tells, so the key closes it
        form.Pop();
    }
}

const SubScreen CHIP_INFO({SubForm::TYPE_CHIP_INFO}, &SubForm::InitChipInfo, &SubForm::ProChipInfo,
                          &SubForm::DrawChipInfo);

}  // namespace

void SubForm::InitChipInfo() {
    FindRebuilds(*this);
    chip_->building_->rebuildOk_ = NO;  // the island's mark goes off once the player has looked
}

bool SubForm::ProChipInfo() {
    SetSoftLabel(processStep_ == CHIP_INFO_STEP_REBUILD ? SOFT_SYOUSAI : SOFT_NONE, SOFT_MODORU);
    (processStep_ == CHIP_INFO_STEP_INFO ? ProInformation : ProRebuildChoice)(*this);
    return true;
}

}  // namespace sorel::game
