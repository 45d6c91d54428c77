/*
 * Small helpers that the building screens share. The lookups settle what a building offers, and
 * ProInformation and DrawCommands both rely on FindFacility and IsStaffed, so the keys and the
 * drawn commands follow the same rules. The Draw functions keep no state and place everything
 * relative to the x and y they are given.
 */
#include "game/subscreens/building/BuildingParts.h"

#include "game/island/map/MapChip.h"
#include "game/island/people/Human.h"
#include "game/state/data/Character.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Enemy.h"
#include "game/subscreens/ScreenParts.h"

namespace sorel::game {

const Facility* FindFacility(const ChipModel& model) {
    static constexpr Facility FACILITIES[] = {
        {ChipModel::TYPE_RESEARCH, SubForm::TYPE_DEVELOP, "研究する"},
        {ChipModel::TYPE_ITEM_SHOP, SubForm::TYPE_ITEM_SHOP, "道具の購入"},
        {ChipModel::TYPE_GOLD_SHOP, SubForm::TYPE_GOLD_SHOP, "ﾒﾀﾞﾙの購入"},
        {ChipModel::TYPE_GACHA_SHOP, SubForm::TYPE_GACHA, "紹介してもらう"},
    };
    for (const Facility& facility : FACILITIES) {
        // The first matching row wins, and a building without a match gives null, which callers
        // must test.
        if (model.CheckType(facility.modelType)) return &facility;
    }
    return nullptr;
}

// The chip must have a building, since building_ is followed without a test.
bool IsStaffed(const MapChip& chip) { return chip.building_->GetHouseHuman() && !chip.building_->IsBuild(); }

void PushModelInfo(SubForm& form, int modelID) {
    // A temporary chip at -1, -1 lets the information page work on a bare model.
    const Ref<MapChip> chip = MakeRef<MapChip>(-1, -1);
    chip->_initParam(true, modelID, NO);
    // Highways and tracks count as water until their route opens, and water has no building to tell of.
    if (chip->building_) form.Push(SubForm::CreateChipInfo(chip));
}

const std::string& GetDwellerName(const Human& human) {
    return human.type_ == Human::TYPE_ENEMY ? human.enemyModel_->name_ : human.GetCharacter()->name_;
}

void DrawBecomes(Graphics& g, int x, int y) {
    for (int i = 0; i < 4; i++) DrawCommon(g, x + 5 * i, y, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
}

void DrawGrade(Graphics& g, const ChipModel& model, int x, int y) {
    DrawCommon(g, x, y, RESCOM_SEB_GRADE_STRIP, 0);
    // Grade 3 puts stars at x + 29, x + 38 and x + 47; grade 0 leaves the bare strip.
    for (int i = 0; i < model.houseGrade_; i++) DrawCommon(g, x + 29 + 9 * i, y + 5, RESCOM_SEB_STAR, FRAME_STAR_LIT);
}

void DrawPictureFrame(Graphics& g, int x, int y, int width, int height) {
    g.DrawRect(x, y, width, height, Rgb(0xB57E22));
    g.DrawRect(x + 1, y + 1, width - 2, height - 2, Rgb(0xF2E3CD));
    SubForm::FillRect(g, x + 2, y + 2, width - 3, height - 3, Rgb(0xACCFCF), Rgb(0x84A1B1), 4);
}

}  // namespace sorel::game
