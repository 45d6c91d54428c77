/*
 * Paints the title form and, while painting, registers the touch areas that belong to what is
 * shown. TitleForm::Draw lets the scene draw first, which also moves the origin to the game's
 * square. While the intro runs it stops after the scene; later it adds the caption, then either
 * the menu or the save slot, and last the buttons, which count from the screen's corner. The
 * helpers before it paint one save's box, empty or filled, from the system record, and read the
 * form's selection without changing it.
 */
#include <cstdlib>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResTitle.h"
#include "game/online/LanguageForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleCorners.h"
#include "game/screens/start/TitleForm.h"
#include "game/screens/start/TitleScene.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"
#include "graphics/Varnulib.h"
#include "online/client/VarnuBase.h"
#include "storage/ResourceManager.h"
#include "text/language/FilledText.h"
#include "text/language/Language.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {
namespace {

constexpr int CENTER = Graphics::ANCHOR_CENTER;
constexpr int MIDDLE_X = GameView::DESIGN_SIZE / 2;
constexpr int TEXT_COLOR = AppData::COLOR_FONT_BLACK;
constexpr int CHOSEN_COLOR = Rgb(0xC8C8FF);

// A save's box. y is that of the game's square for the automatic save, and one row lower for the manual one.
constexpr int ROW_PITCH = 47;
constexpr int BOX_X = 29, BOX_Y = 84, BOX_W = 181, BOX_H = 41;
constexpr int ICON_X = 39, TEXT_X = 126;

// An empty automatic save gets no highlight and is dimmed: black laid on with weight 128 against
// 127 leaves about half of what was there. The dimming therefore has to follow the icon and the
// text, and the render mode is reset so that later drawing isn't blended as well.
void DrawEmptySave(Graphics& g, const TitleForm& title, int y, bool automatic, bool chosen) {
    if (chosen && !automatic) g.FillRect(85, y + 98, 82, 14, CHOSEN_COLOR);
    title.apdat_->resCom_->DrawSeb(g, ICON_X, y + 99, RESCOM_SEB_SAVE_ICON,
                                   automatic ? FRAME_SAVE_AUTO : FRAME_SAVE_MANUAL);
    g.DrawString(*Filled(automatic ? "中断データなし" : "空きスロット"), TEXT_X, y + 99, CENTER, TEXT_COLOR);
    if (!automatic) return;
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    g.FillRect(BOX_X, y + BOX_Y, BOX_W, BOX_H, Graphics::BLACK);
    g.SetRenderMode();
}

// The time of day is a single number, hours times 100 plus minutes: 905 gives 905 / 100 = 9 and
// 905 % 100 = 5, which the zero padding turns into 09:05.
Ref<const std::string> GetDateText(int code) {
    const auto [year, month, time] = AppData::SplitSaveTime(code);
    return Filled("<0>年<1>月 <2>:<3>", MyFormBase::Format(year, 2), MyFormBase::Format(month, 2),
                  MyFormBase::Format(time / 100, 2, '0'), MyFormBase::Format(time % 100, 2, '0'));
}

void DrawFullSave(Graphics& g, const TitleForm& title, int y, bool automatic, bool chosen) {
    static const TextFormat NAME("10,,"), DATE("10,,+2"), MONEY("10,,+1");
    const Property& system = *title.apdat_->sysSave_;
    const int slot = title.selectSave_;
    if (chosen) g.FillRect(79, y + 90, 94, 14, CHOSEN_COLOR);
    title.apdat_->resCom_->DrawSeb(g, ICON_X, y + 90, RESCOM_SEB_SAVE_ICON,
                                   automatic ? FRAME_SAVE_AUTO : FRAME_SAVE_MANUAL);
    TextLayout::Draw(NAME, g, system.strs[SlotName(slot, automatic)], 79, y + 91, 94, 12, TEXT_COLOR, 0,
                     CENTER | Graphics::ANCHOR_MIDDLE, false);
    g.DrawString(DATE, *GetDateText(system.ints[SlotDate(slot, automatic)]), 34, y + 108, Graphics::ANCHOR_DEFAULT,
                 TEXT_COLOR);
    // Money is stored as text; text that doesn't start with a number counts as 0.
    const long long money = std::atoll(system.strs[SlotMoney(slot, automatic)].c_str());
    TextLayout::Draw(MONEY, g, MyFormBase::YEN(MyFormBase::LT("Ｇ"), money), 133, y + 108, 68, 12, TEXT_COLOR, 0,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE, false);
}

void DrawSave(Graphics& g, TitleForm& title, int y, int saveType) {
    const bool automatic = saveType == TitleForm::SAVE_AUTO;
    const bool chosen = saveType == title.selectSaveType_;
    const bool empty = title.IsEmpty(saveType);
    title.apdat_->DrawBox(g, BOX_X, y + BOX_Y, BOX_W, BOX_H);
    (empty ? DrawEmptySave : DrawFullSave)(g, title, y, automatic, chosen);
    // An empty automatic save can't be touched, as it has nothing to resume. The other areas reach
    // 5 beyond the box above and below (79 to 130 around 84 to 125), so with rows 47 apart the two
    // overlap by 4.
    if (!empty || !automatic) {
        GameView::AddTouch(g, GameView::ID_DLGSEL, BOX_X, y + 79, BOX_W, 51,
                           MyFormBase::Tv(GameView::VALUE_SELECT, saveType));
    }
    // The finger shows only while no other form lies on top of the title.
    if (chosen && title.IsTopForm()) {
        SubForm::PlaySeb(g, *title.apdat_->resCom_, empty ? 177 : 181, y + (empty ? 105 : 96), RESCOM_SEB_FINGER_L);
    }
}

// The logo is read as it is in Japanese, English and Chinese, and a player's own pack brings no title.
void DrawCaption(Graphics& g) {
    constexpr int TOP = 130;
    const std::string code = Language::GetLanguageCode();
    if (Language::Japanese() || code.empty() || code == "en-US" || code == "zh-CN" || code.starts_with('*')) return;
    const std::string caption = MyFormBase::LT("ソレル");
    g.PushFont(9);
    // The dark band is at least 80 wide and stands out by 1 on each side: a text 60 wide gets a
    // band of 82.
    const int width = std::max(g.StringWidth(caption), 80);
    g.SetRenderMode(Graphics::OP_ADD, 96, 159);
    g.FillRect(MIDDLE_X - 1 - width / 2, TOP - 0.5F, width + 2, g.GetFont().GetHeight() + 1, Graphics::BLACK);
    g.SetRenderMode();
    g.DrawString(caption, MIDDLE_X, TOP, CENTER, Graphics::WHITE);
    g.PopFont();
}

void DrawBuildInfo(Graphics& g, int right) {
    // The last two digits are the minor part, padded with a zero: 205 reads as 2.05.
    const std::string version =
        std::to_string(Config::APPLI_VERSION / 100) + "." + MyFormBase::Format(Config::APPLI_VERSION % 100, 2, '0');
    g.DrawString("DEBUG[" + version + "]", 2, 2, Graphics::ANCHOR_DEFAULT, Graphics::RED);
    g.SetColor(Graphics::WHITE);
    const std::string userId = VarnuBase::Exists() ? VarnuBase::GetInstance().GetUserId() : "None";
    g.DrawStringBold("User ID:" + userId, 2, 16, Graphics::BLACK);
    g.DrawStringBold("2026/01/15 19:15:43", right, 40, Graphics::BLACK, Graphics::ANCHOR_RIGHT);
    g.DrawStringBold(IApplication::GetCurrentApp()->GetPackageName(), right, 80, Graphics::BLACK,
                     Graphics::ANCHOR_RIGHT);
}

// Handed to the language button as its action: it leaves the title for the boot form instead of
// going on with the one on show.
void BootAgain() { FormManager::GetInstance().ChangeCurrentForm(AppData::GetInstance().frmBoot_); }

}  // namespace

void TitleForm::Draw(Graphics& g) {
    MyFormBase::Draw(g);
    // The scene leaves the origin at the game's square. The guard puts it back on both ways out,
    // the early return included.
    const Guard restore([&] { g.SetOrigin(0, 0); });
    scene_->Draw(g);
    // During the intro a single area without bounds of its own takes the touches, and no menu area
    // is registered, so nothing can be chosen before the menu is visible.
    if (!scene_->IsAtRest()) {
        GameView::AddTouch(GameView::ID_KEYCLICK);
        scene_->DrawOver(g);
        return;
    }
    DrawCaption(g);
    state_ == STATE_MENU ? DrawMenu(g) : DrawSaveSlot(g);
    scene_->DrawOver(g);
    // The scene's overlay needs the origin at the square, the buttons need it at the screen's
    // corner, so the reset stands between them.
    g.SetOrigin(0, 0);
    DrawButtons(g);
}

void TitleForm::DrawMenu(Graphics& g) {
    ResourceManager& package = *apdat_->resTitle_;
    for (const int row : {MENU_START, MENU_HIGH_SCORE}) {
        // Rows are counted up from the bottom edge: in a view 240 high they lie at 160 and 186.
        const int y = view_->GetGameHeight() - 80 + 26 * row;
        // Only one thing is marked at a time: while corners_ holds the choice, no row is
        // highlighted, though selMenu_ keeps its value.
        const bool chosen = row == selMenu_ && !corners_->IsChosen();
        const int frame = chosen ? FRAME_BUTTON_CHOSEN : FRAME_BUTTON_IDLE;
        package.DrawSeb(g, 2, y, RESTITLE_SEB_SELECT, frame);
        g.DrawString(row == MENU_START ? "スタート" : "ハイスコア", 46, y + 6, CENTER,
                     chosen ? Graphics::WHITE : Rgb(0xC8C8C8));
        if (chosen) SubForm::PlaySeb(g, package, 85, y + 2, RESTITLE_SEB_ICON);
        GameView::AddTouch(g, GameView::ID_DLGSEL, 2, y, package.seb[RESTITLE_SEB_SELECT], frame,
                           Tv(GameView::VALUE_SELMENU, row));
    }
}

void TitleForm::DrawSaveSlot(Graphics& g) {
    // Centres the game's square in the height of the view; the boxes and texts below are placed
    // from this y.
    const int y = (view_->GetGameHeight() - GameView::DESIGN_SIZE) / 2;
    g.PushOrigin(0, 0, false);
    apdat_->DrawWindow(g, 198, 151, 0, *Filled("<0> <1>/2", "セーブスロット", selectSave_ + 1), false);
    g.PopOrigin();
    // Without the form being active there are neither arrows nor their touch areas, so the slot
    // can't be turned by touch.
    if (Active()) {
        const Ref<Seb>& arrows = apdat_->resCom_->seb[RESCOM_SEB_SCROLL_ARROW];
        // Runs through 0 to 3, five frames each, and moves the two arrows apart: frame 37 gives 17
        // / 5 = 3. The touch areas move along, and report the same codes as the left and right
        // keys.
        const int swing = frame_ % 20 / 5;
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 34 - swing, y + 55, arrows, FRAME_PAGE_ARROW_LEFT,
                           Canvas::KEYID_LEFT);
        GameView::AddTouch(g, GameView::ID_DLGPAGE, 203 + swing, y + 58, arrows, FRAME_ARROW_RIGHT,
                           Canvas::KEYID_RIGHT);
    }
    // Tells what confirming would do. Emptiness is tested first, as an empty save means a new game
    // whatever its type.
    const char* const heading = IsEmpty(selectSaveType_)         ? "新しいゲームを始める"
                                : selectSaveType_ == SAVE_MANUAL ? "セーブデータを読込"
                                                                 : "中断データから再開";
    g.DrawString(*Filled(heading), MIDDLE_X, y + 69, CENTER, AppData::COLOR_FONT_LIGHTBLUE);
    DrawSave(g, *this, y, SAVE_AUTO);
    DrawSave(g, *this, y + ROW_PITCH, SAVE_MANUAL);
    g.DrawString(*Filled("データを選択してください"), MIDDLE_X, y + ROW_PITCH + 129, CENTER, Rgb(0x7D9E74));
}

void TitleForm::DrawButtons(Graphics& g) {
    const int width = view_->GetGameWidth();
    if (STAR) g.DrawString("☆", 2, 1, Graphics::ANCHOR_DEFAULT, Graphics::RED);
    // Taken before the buttons are drawn, because it is the index at which theirs begin; corners_
    // gets it once they are there.
    const int firstButton = view_->GetComponentLength();
    {
        // The automatic text layout holds for the language button alone; the guard ends it with
        // this block.
        Graphics::PushAutoTextLayout(true);
        const Guard pop([] { Graphics::PopAutoTextLayout(); });
        LanguageForm::DrawButton(g, BootAgain, Graphics::ANCHOR_TOP | Graphics::ANCHOR_RIGHT);
    }
    apdat_->AccountDeleteButton(g, width - 50, 15, Graphics::ANCHOR_RIGHT);
    Varnulib::DrawPrivacyPolicy(g, 5, 5, GameView::ID_DLGSEL, Graphics::ANCHOR_TOP);
    corners_->SetButtons(firstButton);
    if (state_ == STATE_MENU) corners_->DrawMark(g);
    if (Config::DEBUG && Config::SHOW_DEBUG && !formMan_->IsCapturing()) DrawBuildInfo(g, width - 2);
}

}  // namespace sorel::game
