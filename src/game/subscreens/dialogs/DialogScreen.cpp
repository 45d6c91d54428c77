// A message with buttons, and the invisible form that only lets time pass.
#include "base/util/StringUtil.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubScreen.h"
#include "game/subscreens/dialogs/MessageWindow.h"

namespace sorel::game {

namespace {

constexpr int CENTER_X = 120;
constexpr int BUTTON_Y = 154;
constexpr int BUTTON_HEIGHT = 14;

int WidestCaption(Graphics& g, const Array<std::string>& captions) {
    int widest = 0;
    for (const std::string& caption : captions) widest = std::max(widest, g.StringWidth(caption));
    return widest;
}

// Three or more buttons stand as close as the widest caption allows. Two are spread out: a width
// of 100 gives 150, and anything below 85 gives 84. For a single button the pitch has no effect,
// since DrawButtons multiplies it by 0.
int ButtonPitch(int count, int width) {
    if (count >= 3) return width;
    return width >= 85 ? width * 15 / 10 : 84;
}

void DrawButtons(SubForm& form, Graphics& g) {
    const int count = form.selectButtons_.Length();
    const int width = WidestCaption(g, form.selectButtons_) + 2;
    const int pitch = ButtonPitch(count, width);
    for (int i = 0; i < count; i++) {
        // The row is centred on CENTER_X: two buttons with a pitch of 84 stand at 120 - 42 = 78
        // and at 162.
        const int x = CENTER_X - pitch * (count - 1) / 2 + pitch * i;
        const Rect bar(x - 5 - width / 2, BUTTON_Y, width + 10, BUTTON_HEIGHT);
        const bool chosen = i == form.select_;
        if (chosen) SubForm::FillRect(g, bar.X, bar.Y, bar.Width, bar.Height, AppData::COLOR_COMMAND_BG);
        g.SetColor(chosen ? AppData::COLOR_COMMAND_TEXT : Rgb(0x070707));
        g.DrawString(form.selectButtons_[i], x, BUTTON_Y + 1, Graphics::ANCHOR_CENTER);
        // Several buttons need an area each to tell which one was tapped. A lone button has
        // nothing to tell apart and uses the general decide touch after the loop.
        if (count > 1) SubForm::AddTouch(g, bar, SubForm::Drug(SubForm::Tv(GameView::VALUE_SELECT, i)));
    }
    if (count == 1) SubForm::AddDecideTouch();
}

const SubScreen DIALOG({SubForm::TYPE_DIALOG}, nullptr, &SubForm::ProDialog, &SubForm::DrawDialog);
const SubScreen WAIT({SubForm::TYPE_WAIT}, nullptr, &SubForm::ProWait, nullptr);

}  // namespace

void DrawMessageWindow(SubForm& form, Graphics& g, const std::string& text) {
    form.DrawWindow(g, 210, 110, "メッセージ", 12, 9, 28, SubForm::WNDFLAG_BOX);
    Lib::SetCenterOrigin(g);
    TextLayout::Draw(g, text, 30, 105, 180, 32, Rgb(0x060606), 6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                     false);
}

Ref<SubForm> SubForm::MakeDialog(const std::string& text, const std::string& buttons, int defaultSelect) {
    const Ref<SubForm> form = MakeRef<SubForm>(TYPE_DIALOG);
    form->InitDialog(text, buttons);
    // InitDialog resets select_ to 0, so the default has to be set after it.
    form->select_ = defaultSelect;
    return form;
}

void SubForm::InitDialog(const std::string& text, const std::string& buttons) {
    x_ = y_ = select_ = 0;
    text_ = text;
    // Captions are separated by tabs. An empty string gives the single button shown here, so there
    // is at least one to select.
    selectButtons_ = StringUtil::Split(buttons.empty() ? "了解" : buttons, "\t");
}

// Deciding closes the dialog with the index of the chosen button as its result, while going back
// passes no index. A sideways move is handled first, so a key for deciding in the same step is not
// looked at.
bool SubForm::ProDialog() {
    if (const int move = RepeatX()) {
        select_ = Wrap(select_ + move, selectButtons_.Length());
    } else if (IsDecide()) {
        return Pop(select_);
    } else if (IsBack()) {
        return Pop();
    }
    SetSoftlabel();
    return true;
}

void SubForm::DrawDialog(Graphics& g) {
    DrawMessageWindow(*this, g, text_);
    // A form of TYPE_SAVE can be drawn here too. It shows no buttons until its state is
    // SAVE_STATE_DONE.
    if (type_ != TYPE_SAVE || saveState_ == SAVE_STATE_DONE) DrawButtons(*this, g);
}

Ref<SubForm> SubForm::MakeWait(int wait) {
    const Ref<SubForm> form = MakeRef<SubForm>(TYPE_WAIT);
    form->wait_ = wait;
    return form;
}

bool SubForm::ProWait() {
    int& moreUpdates = value1_;
    if (--moreUpdates < 1) return Pop();
    SetSoftlabel();
    return true;
}

}  // namespace sorel::game
