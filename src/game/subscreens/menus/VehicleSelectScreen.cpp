// The means of travel for a journey. One must be chosen.
#include "game/screens/shell/GameView.h"
#include "game/state/data/Survival.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/dialogs/MessageWindow.h"

namespace sorel::game {

namespace {

constexpr int ROW_WIDTH = 200, ROW_Y = 154, BAR_HEIGHT = 14;

// The row is centred as a whole. With a widest name of 40 and three choices, each bar is 42 wide
// and their middles lie at -42, 0 and 42 from the centre. The list must not be empty, since its
// length divides ROW_WIDTH; DrawVehicleSelect sees to that.
void DrawChoices(SubForm& form, Graphics& g) {
    const int count = form.vehicleCommand_.Length();
    int widest = 0;
    for (const Ptr<Survival>& vehicle : form.vehicleCommand_) widest = std::max(widest, g.StringWidth(vehicle->name_));
    const int width = std::min(ROW_WIDTH / count, widest) + 2;
    // One or two narrow bars are spread to a pitch of 84; wider bars, or three and more, stand
    // edge to edge.
    const int pitch = width < 85 && count < 3 ? 84 : width;
    for (int i = 0; i < count; i++) {
        const int x = GameView::DESIGN_SIZE / 2 - width / 2 + pitch * i - pitch * (count - 1) / 2;
        const bool chosen = i == form.select_;
        if (chosen) g.FillRect(x, ROW_Y, width, BAR_HEIGHT, AppData::COLOR_COMMAND_BG);
        DrawTextIn(g, form.vehicleCommand_[i]->name_, x, ROW_Y + 1, width,
                   chosen ? AppData::COLOR_COMMAND_TEXT : Rgb(0x070707), Graphics::ANCHOR_CENTER);
        // A single choice needs no touch area for selecting, so the loop ends here once its bar is
        // drawn.
        if (count == 1) return SubForm::AddDecideTouch();
        GameView::AddTouch(g, GameView::ID_DLGSEL, x - 5, ROW_Y, width + 10, BAR_HEIGHT,
                           SubForm::Tv(GameView::VALUE_SELECT, i));
    }
}

const SubScreen VEHICLES({SubForm::TYPE_VEHICLE_SELECT}, nullptr, &SubForm::ProVehicleSelect,
                         &SubForm::DrawVehicleSelect,
                         {.spends = [](const SubForm& form) { return form.vehicleCommand_.Length() > 1; }});

}  // namespace

bool SubForm::ProVehicleSelect() {
    // The empty list has to go first: resultVehicle_ stays as it was, and neither Wrap nor the
    // index below meets a length of zero.
    if (vehicleCommand_.empty()) return Pop();
    select_ = Wrap(select_ + RepeatX(), vehicleCommand_.Length());
    if (!IsDecide()) return true;
    resultVehicle_ = vehicleCommand_[select_];
    return Pop();
}

void SubForm::DrawVehicleSelect(Graphics& g) {
    if (vehicleCommand_.empty()) return;
    DrawMessageWindow(*this, g, text_);
    DrawChoices(*this, g);
}

}  // namespace sorel::game
