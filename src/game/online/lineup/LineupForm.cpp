/*
 * Presents the first showable application with a picture and an explanation that appears line by
 * line. Update advances frame_, and Draw derives both the blinking and the visible lines from it.
 * Once the text has been shown in full, drawing sets push_, which opens key input in Update and
 * adds the button and touch areas. Keys and touches share select_, where values below Button() are
 * applications and Button() itself leaves.
 */
#include "game/online/lineup/LineupForm.h"

#include <climits>

#include "game/ids/ResLineup.h"
#include "game/ids/SoftKeys.h"
#include "game/online/lineup/MyLineup.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Package.h"
#include "game/subscreens/SubForm.h"
#include "text/language/FilledText.h"

namespace sorel::game {
namespace {

constexpr int SIZE = GameView::DESIGN_SIZE;
constexpr int TALL_VIEW = 361;
constexpr int TEXT_X = 73, TEXT_WIDTH = 160, TEXT_HEIGHT = 58;
constexpr int BEAT = 10;  // updates of a blink, and of a step of the explanation
constexpr int COLOR_TEXT = Rgb(0xFFFFFE);

// Compares only the upper 16 bits, so the low 16 may hold anything.
bool IsSelection(int type) { return (type & ~0xFFFF) == GameView::VALUE_SELECT; }

}  // namespace

bool LineupForm::Init() {
    MyFormBase::Init();
    resLineupLayout_ = LoadPackage("lineup_layout.dat");
    linups_ = MyLineup::GetInstance().GetShowableLineups();
    // The cursor starts on the button that leaves, not on an application.
    select_ = Button();
    apdat_->SaveSystem();  // this showing counts
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    return true;
}

bool LineupForm::Update() {
    MyFormBase::Update();
    // Returns to 0 after INT_MAX - 1, so the addition can't overflow.
    frame_ = (frame_ + 1) % INT_MAX;
    if (push_) {
        // One more than the applications, for the button: if Button() is 1, choice 0 opens the
        // page and 1 leaves.
        const int choices = Button() + 1;
        if (canvas_->CheckKeyPulse(Keys::Up)) {
            select_ = SubForm::Wrap(select_ - 1, choices);
        } else if (canvas_->CheckKeyPulse(Keys::Down)) {
            select_ = SubForm::Wrap(select_ + 1, choices);
        } else if (canvas_->CheckKeyPulse(Keys::Select)) {
            if (select_ >= Button()) return Pop();
            Canvas::OpenBrowser(linups_.at(select_)->GetURL());
        }
    }
    formMan_->DrawAllForms();
    SetSoftLabel(SOFT_NONE, SOFT_NONE);
    return true;
}

bool LineupForm::Finish() {
    MyFormBase::Finish();
    // The check lets Finish run without a loaded layout, and the exchange keeps a second call from
    // disposing of it twice.
    if (resLineupLayout_) std::exchange(resLineupLayout_, nullptr)->Dispose();
    MyLineup::GetInstance().UnloadImage();
    return true;
}

int LineupForm::GetTouchValue(int type, int index) {
    return IsSelection(type) ? select_ : MyFormBase::GetTouchValue(type, index);
}

void LineupForm::SetTouchValue(int type, int value) {
    // Selections go to the same cursor the keys move; other types are left to the base class.
    if (!IsSelection(type)) return MyFormBase::SetTouchValue(type, value);
    select_ = value;
}

void LineupForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    Font::PushLocalizeSetting(false);
    // Restores the font setting on every way out of Draw, exceptions included.
    const Guard pop([] { Font::PopLocalizeSetting(); });
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const Sprite band = resLineupLayout_->seb[RESLINEUPLAY_SEB_BG]->GetSprite(0, 0);
    // Views from 361 up centre a block of SIZE, lower ones the band plus 30: a height of 300 and a
    // band of 150 give 60.
    const int top = (height - (height >= TALL_VIEW ? SIZE : band.H() + 30)) / 2;
    // Taking off the origin makes the position relative to the view's edge, as with the band drawn
    // from -GetOriginX().
    const int left = (width - SIZE) / 2 - g.GetOriginX();

    g.DrawString(*Filled("オススメアプリ情報"), left + SIZE / 2, top - 31, Graphics::ANCHOR_CENTER, Graphics::WHITE);
    g.DrawScaledImage(resLineupLayout_->img[band.TexId()], -g.GetOriginX(), top, width, band.H(), band.U(), band.V(),
                      band.W(), band.H());
    DrawPicture(g, left, top);
    DrawExplanation(g, left, top);
    if (!push_) return;
    // The whole band acts as choice 0, the application shown.
    GameView::AddTouch(g, GameView::ID_DLGCMD, -g.GetOriginX(), top, width, 77, Tv(GameView::VALUE_SELECT, 0));
    DrawButton(g, left, top);
}

void LineupForm::DrawPicture(Graphics& g, int left, int top) {
    const Ref<Image>& picture = linups_.at(0)->GetImage();
    g.DrawImage(picture, left + 5, top + 9);
    // Visible for updates 0 to 9, hidden for 10 to 19, and so on.
    if (frame_ / BEAT % 2 != 0) return;
    resLineupLayout_->DrawSeb(g, left + picture->Width() / 2 + 8, top + picture->Height() + 19, RESLINEUPLAY_SEB_DL);
}

void LineupForm::LayOutExplanation() {
    static constexpr int TWO_LINES[] = {29, TEXT_HEIGHT}, THREE_LINES[] = {19, 38, TEXT_HEIGHT};
    lay_ = MakeOwn<TextLayout>();
    lay_->SetSize(TEXT_WIDTH, TEXT_HEIGHT);
    lay_->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    lay_->SetColor(COLOR_TEXT);
    lay_->SetLineSpace(8);
    lay_->SetText(linups_.at(0)->GetExplain());
    lay_->Flush();
    clip_ = THREE_LINES;
    // A laid-out height of 37 to 46 counts as two lines; any other height uses the three-line
    // steps.
    if (lay_->GetHeight() >= 37 && lay_->GetHeight() <= 46) clip_ = TWO_LINES;
}

void LineupForm::DrawExplanation(Graphics& g, int left, int top) {
    // Marks the selected application, and has to be drawn before the text to lie behind it.
    if (push_ && select_ < Button()) g.FillRect(left + TEXT_X, top + 8, TEXT_WIDTH, 61, Rgb(0xFFBB4C));
    // The layout is made at the first draw and then reused.
    if (!lay_) LayOutExplanation();
    if (frame_ < BEAT) return;
    const size_t step = frame_ / BEAT - 1;
    // With three lines, updates 10 to 19 show a height of 19, 20 to 29 show 38 and 30 to 39 show
    // 58; at 40 the step is 3 and input opens. With two lines that happens at 30.
    if (step >= clip_.size()) push_ = true;
    g.PushClip(left + TEXT_X, top + 10, TEXT_WIDTH, clip_[std::min(step, clip_.size() - 1)]);
    const Guard pop([&] { g.PopClip(); });
    lay_->Draw(g, left + TEXT_X, top + 10);
}

void LineupForm::DrawButton(Graphics& g, int left, int top) {
    // Each fill covers part of the one before, which leaves a dark border one pixel wide and a
    // light line at the top.
    g.FillRect(left + 49, top + 109, 148, 37, Rgb(0x4F4F4F));
    g.FillRect(left + 50, top + 110, 146, 1, Rgb(0xD9EDFF));
    g.FillRect(left + 50, top + 111, 146, 34, Rgb(0x6CA7FF));
    g.SetColor(COLOR_TEXT);
    const auto [x, y, w, h] = apdat_->DrawCommand(g, *Filled("タイトル画面へ"), left + SIZE / 2, top + 123,
                                                  Graphics::ANCHOR_CENTER, select_ == Button(), 5, false, this, 0);
    // The touch area follows the rectangle that DrawCommand returned, with margins added, and
    // selects the same value as the keys.
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, w, h, Tv(GameView::VALUE_SELECT, Button()),
                       TouchOption::Create(TouchOption::FLAG_TOUCH_F_RECT)->Margin(50, 50, 10, 20));
}

}  // namespace sorel::game
