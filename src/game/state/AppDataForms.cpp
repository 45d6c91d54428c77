/*
 * Helps screens to manage the stack of forms, to read the soft keys and to draw selectable
 * commands. The drawing methods return the rectangle of the command as left, top, width and
 * height, whether or not its bar was filled. They take the text colour from the graphics object,
 * where grey doubles as the mark of a disabled entry.
 */
#include "app/canvas/Canvas.h"
#include "game/ids/ResCom.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"
#include "text/font/Font.h"

namespace sorel::game {
namespace {

void RemoveSubForms(bool menusOnly) {
    FormManager& forms = FormManager::GetInstance();
    // Runs from the top down, so that a removed form doesn't shift the ones still to be visited.
    for (int i = forms.GetFormsNum() - 1; i >= 0; i--) {
        const Ref<SubForm> form = forms.GetForm(i).As<SubForm>();
        if (form && (!menusOnly || form->IsMenu())) forms.Pop(form);
    }
}

// Fills the bar of the chosen entry, and leaves the colour of its text set. A grey entry is disabled, and stays grey.
void Highlight(Graphics& g, const std::array<int, 4>& area, int textColor) {
    // Must be read before the bar's colour replaces it, because the current colour is the one sign
    // that the entry is disabled.
    const bool disabled = g.GetColor() == AppData::COLOR_FONT_GRAY;
    g.SetColor(AppData::COLOR_COMMAND_BG);
    g.FillRect(area[0], area[1], area[2], area[3]);
    g.SetColor(disabled ? AppData::COLOR_FONT_GRAY : textColor);
}

// How far into a length an anchor points.
int AnchorOffset(int anchor, int length, int middleBit, int endBit) {
    // The middle bit wins if both are set. A length of 60 gives 30 for the middle, 60 for the end
    // and 0 for neither.
    if (anchor & middleBit) return length / 2;
    return anchor & endBit ? length : 0;
}

}  // namespace

bool AppData::Push(const Ref<FormBase>& form) {
    FormManager& forms = FormManager::GetInstance();
    return forms.Push(forms.GetCurrentForm(), form);
}

// The result is true even if no menu was open.
bool AppData::RemoveAllMenuForms() {
    RemoveSubForms(true);
    return true;
}

bool AppData::RemoveAllSubForms() {
    RemoveSubForms(false);
    return true;
}

bool AppData::IsTopForm(Ptr<const FormBase> form) { return FormManager::GetInstance().GetTopForm() == form.Get(); }

// Asking for a pulse uses it up, so the label comes first: the key may be meant for the next question.
bool AppData::IsPushSoftLabel(int softlabel, int key) {
    // Labels are compared by their text, not their index, so 13 and 25, which read the same, can't
    // be told apart here.
    const std::string& label = softLabels_[softlabel];
    return (canvas_->GetSoftLabelL() == label && canvas_->CheckKeyPulse(Keys::Soft1)) ||
           (canvas_->GetSoftLabelR() == label && canvas_->CheckKeyPulse(Keys::Soft2)) ||
           (key != 0 && canvas_->CheckKeyPulse(key));
}

std::array<int, 4> AppData::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                                        int margin, bool cursor, Ptr<const FormBase> form, int frame,
                                        int selectTextColor) {
    const int width = g.GetFont().StringWidth(str);
    const int height = g.GetFont().GetHeight();
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    // The bar grows around the text. Text at 100, 50 that is 40 wide and 12 high, with a margin of
    // 3, gives {97, 49, 46, 14}.
    const std::array area = {left - margin, top - 1, width + 2 * margin, height + 2};
    const bool onTop = IsTopForm(form);
    // Comes before the text, which the bar would otherwise cover. A form under another one shows
    // neither bar nor finger.
    if (active && onTop) Highlight(g, area, selectTextColor);
    g.DrawString(str, left, top);
    if (cursor && onTop) {
        const int frames = resCom_->seb[RESCOM_SEB_FINGER_L]->GetMaxFrame();
        // Starts 7 beyond the right edge of the bar. The running frame wraps round, so frame 23 of
        // a 10-frame animation shows frame 3.
        resCom_->DrawSeb(g, left + margin + width + 7, top + 6, RESCOM_SEB_FINGER_L, Mod(frame, frames));
    }
    return area;
}

std::array<int, 4> AppData::DrawCommandInBox(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                                             bool active) {
    const int height = g.GetFont().GetHeight();
    const std::array area = {x, y - 1, w, height + 2};
    if (active) Highlight(g, area, COLOR_COMMAND_TEXT);
    // The anchor is used twice: to find the point in the box, and to hang the text from it.
    // Centred in a width of 100, the text is centred on x + 50.
    g.DrawString(str, x + AnchorOffset(anchor, w, Graphics::ANCHOR_CENTER, Graphics::ANCHOR_RIGHT),
                 y + AnchorOffset(anchor, height, Graphics::ANCHOR_MIDDLE, Graphics::ANCHOR_BOTTOM), anchor);
    return area;
}

}  // namespace sorel::game
