/*
 * Draws the two-field window and the waiting notice, and opens the text panel or a yes/no question
 * for the SubForm that is passed in. The functions keep no state of their own: focus, frame count
 * and pictures come from that form. DrawWaiting only reads frame_, so CountDots has to run with
 * each update for the dots to move. The panel's text comes back later, through a callback.
 */
#include "game/online/support/InquiryParts.h"

#include "game/ids/ResCom.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "text/language/FilledText.h"

namespace sorel::game::inquiry {
namespace {

constexpr int DOTS = 4;
constexpr int FRAMES_PER_DOT = 4;

void DrawField(SubForm& form, Graphics& g, int field, int y, int height, int cursorY) {
    form.apdat_->DrawBox(g, 9, y, 204, height);
    // The box is drawn for either field; the highlight and the finger belong to the one with the
    // focus.
    if (form.value1_ != field) return;
    g.FillRect(12, y + 3, 198, height - 6, AppData::COLOR_COMMAND_BG);
    form.apdat_->resCom_->DrawSeb(g, 10, cursorY, RESCOM_SEB_FINGER_R);
}

}  // namespace

void DrawFields(SubForm& form, Graphics& g, std::string_view title, std::string_view label, const std::string& line,
                std::string_view prompt) {
    form.apdat_->DrawWindow(g, 223, 174, SubForm::WINDOW_OFFSET_Y, *Filled(title), true);
    g.DrawString(*Filled(label), 9, 26, Graphics::ANCHOR_DEFAULT, AppData::COLOR_FONT_BLACK);
    DrawField(form, g, FIELD_LINE, 40, 21, 51);
    DrawField(form, g, FIELD_TEXT, 80, 75, 92);
    g.PushClip(11, 42, 199, 17);
    const Guard pop([&] { g.PopClip(); });
    // Null means that there is a line to draw. Otherwise the Ref keeps the filled prompt alive for
    // the draw call below.
    const Ref<const std::string> reminder = line.empty() ? Filled(prompt) : nullptr;
    g.DrawString(reminder ? *reminder : line, 17, 45, Graphics::ANCHOR_DEFAULT,
                 reminder ? Graphics::RED : AppData::COLOR_FONT_BLACK);
}

void DrawWaiting(SubForm& form, Graphics& g, std::string_view text) {
    constexpr int WIDTH = 210;
    g.SetOrigin(0, 0);
    const MyFormBase::WindowRect box = form.DrawWindow(g, WIDTH, 110, "メッセージ", 12, 9, 28, MyFormBase::WNDFLAG_BOX);
    // frame_ runs from 0 to 15, which gives 0 to 3 dots: frame 7 gives 7 / 4 = 1. Padding them to
    // DOTS characters keeps the length of the centred line constant.
    const std::string dots(form.frame_ / FRAMES_PER_DOT, '.');
    const Ref<const std::string> line = Filled("<0><1>", text, fmt::format("{:{}}", dots, DOTS));
    TextLayout::Draw(g, *line, (WIDTH - 180) / 2, box[MyFormBase::WNDRET_BOX_TOP], 180,
                     box[MyFormBase::WNDRET_BOX_HEIGHT], Rgb(0x060606), 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, false);
}

void CountDots(SubForm& form) { form.frame_ = (form.frame_ + 1) % (DOTS * FRAMES_PER_DOT); }

// The panel empties the soft keys itself, and afterwards puts back what it found.
void OpenPanel(SubForm& form, MainPanel& panel, OnText onText) {
    form.formMan_->DrawAllForms();
    // The callback holds the form weakly, so an open panel doesn't keep a closed screen alive.
    const Weak<SubForm> asker = SubForm::Of(form.Self());
    panel.Show(*form.canvas_, [asker, onText = std::move(onText)](const std::optional<std::string>& text) {
        if (const Ref<SubForm> alive = asker.Lock(); alive && text) onText(*alive, *text);
    });
}

bool Ask(SubForm& form, const std::string& question) { return form.Push(question, SubForm::BUTTONSTR_HAI_IIE); }

}  // namespace sorel::game::inquiry
