/*
 * Draws three rows, each showing its label for the first 40 draws and its value from then on, in
 * the same place.
 */
#include "game/screens/shell/PrintForm.h"

#include "game/ids/ResCom.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"

namespace sorel::game {

namespace {

constexpr int LABEL_DRAWS = 40;
constexpr int LEFT = 2, TOP = 24, PITCH = 12;

void DrawCounter(Graphics& g, const std::string& label, int64_t value, int row, bool showsLabel) {
    constexpr int VALUE_ANCHOR = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE;
    // The rows are centred at 34, 46 and 58.
    const int y = TOP + PITCH * row + 10;
    AppData& apdat = AppData::GetInstance();
    g.SetColor(Graphics::BLACK);
    if (showsLabel) {
        g.DrawString(label, LEFT + 10, y, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else if (apdat.resCom_) {
        // The number pictures need the common resources; without these the value is written as
        // text.
        apdat.DrawNumImage(g, RESCOM_SEB_NUM_PLAIN, value, LEFT + 20, y, 0, VALUE_ANCHOR);
    } else {
        g.DrawString(value, LEFT + 21, y, VALUE_ANCHOR);
    }
}

}  // namespace

void PrintForm::Draw(Graphics& g) {
    const bool showsLabels = loop_ < LABEL_DRAWS;
    // Counting stops at 40, so the labels don't come back and the counter can't overflow.
    if (showsLabels) loop_++;
    const FormManager& forms = FormManager::GetInstance();
    DrawCounter(g, "FPS", forms.GetFps(), 0, showsLabels);
    DrawCounter(g, "drw", forms.drawMSec_, 1, showsLabels);
    DrawCounter(g, "upd", forms.updateMSec_, 2, showsLabels);
}

}  // namespace sorel::game
