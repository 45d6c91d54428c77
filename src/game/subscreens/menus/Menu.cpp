// What all menus share: a column of planks, its keys, and the news strip below the sub-menus.
#include "game/ids/ResWindow.h"
#include "game/online/news/NewsBanner.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/menus/MenuNotes.h"

namespace sorel::game {

namespace {

// Runs and draws the column of entries that the menus share. FrameMenu advances the opening, draws
// all forms, moves the selection and returns the picked id, if there is one. DrawMenu lays out the
// planks and leaves the rows to DrawMainRow or DrawSubRow, which also register their touch areas.
// frame_ drives the opening in both. The news banner methods belong to the sub-menus and do
// nothing for a form without a banner.
constexpr int OPEN_FRAMES = 3;
constexpr int ROW_HEIGHT = 24;
constexpr int LAST_ROW_HEIGHT = 27;
constexpr int COLOR_BAR = Rgb(0xFB2900), COLOR_CHOSEN = Rgb(0xF8F8F8);

// By MENU_ id.
const Array<std::string> MENU_STR = {
    "ｼｽﾃﾑ",     "セーブ",   "設定変更",   "遊び方",     "Netﾗﾝｷﾝｸﾞ", "ｹﾞｰﾑ終了", "続きから",   "最初から",
    "削除する", "",         "建築",       "仲間",       "行動",      "道具",     "情報",       "戦闘ﾒﾝﾊﾞｰ",
    "仲間一覧", "師匠一覧", "別れる",     "研究",       "道具屋",    "紹介所",   "換金屋",     "そうび",
    "消耗品",   "ｻﾊﾞｲﾊﾞﾙ",  "島の情報",   "収支情報",   "戦闘図鑑",  "改築図鑑", "トロフィ",   "つかう",
    "作成",     "入替え",   "ステータス", "装備変更",   "合成",      "装備する", "師匠にする", "秘密の呪文",
    "わかれる", "購入履歴", "作戦",       "戦闘に参加", "紹介する",  "ボーナス",
};

bool IsMainMenu(const SubForm& form) { return form.type_ == SubForm::TYPE_MAIN_MENU; }

// The main menu's selection is shared by all forms and outlives them; other menus keep their own.
// A reference is returned because FrameMenu writes the new row through it.
int& Selection(SubForm& form) { return IsMainMenu(form) ? SubForm::mainMenuSelect_ : form.select_; }

// In the main menu and its sub-menus, right goes in and left goes out.
bool IsInCascade(SubForm& form) {
    // A sub-menu counts when it lies directly above the main menu. The lowest form has nothing
    // below it, and a form below that is no SubForm is ruled out by the null check.
    const int index = form.formMan_->GetFormIndex(&form);
    const Ref<SubForm> below = index > 0 ? SubForm::Of(form.formMan_->GetForm(index - 1)) : nullptr;
    return IsMainMenu(form) || (below && IsMainMenu(*below));
}

int GetIcon(int id) {
    switch (id) {
        case SubForm::MENU_MARKET_HISTORY:
            return FRAME_MENU_PURCHASES;
        case SubForm::MAIN_MENU_ENEMY:
            return FRAME_MENU_COMPANIONS;
        case SubForm::MAIN_MENU_ACTION:
            return FRAME_MENU_ACTIONS;
        case SubForm::MAIN_MENU_ITEM:
            return FRAME_MENU_ITEMS;
        case SubForm::MAIN_MENU_INFO:
            return FRAME_MENU_INFORMATION;
        case SubForm::MENU_SYSTEM:
            return FRAME_MENU_SYSTEM;
        // Covers the build entry and any id without a picture of its own. DrawMainRow doesn't ask
        // for the bonus entry.
        default:
            return FRAME_MENU_BUILD;
    }
}

void DrawFrame(Graphics& g, int x, int y, int width, int height, int opened) {
    int inset = 0;
    for (const int color : {Rgb(0x936843), Rgb(0x462B13), Rgb(0xE9AA64)}) {
        // The three outlines lie one pixel inside each other, and their size grows with opened.
        // For a width of 100 the outer one is 35 wide at step 1 and 105 at step 3. Multiplying
        // before the division keeps the steps from being rounded to 0.
        g.DrawRect(x - 3 + inset, y - 2 + inset, opened * (width + 5 - 2 * inset) / OPEN_FRAMES,
                   opened * (height + 8 - 2 * inset) / OPEN_FRAMES, color);
        inset++;
    }
}

void DrawCaption(Graphics& g, int id, int x, int y, int width, int anchor, bool chosen, bool outlined) {
    g.SetColor(chosen ? COLOR_CHOSEN : COLOR_MENU_TEXT);
    // A chosen caption stands on the coloured bar in a light colour and goes without the outline.
    if (outlined && !chosen) {
        g.DrawTextBold(MENU_STR[id], x, y, width, COLOR_MENU_OUTLINE, anchor);
    } else {
        g.DrawText(MENU_STR[id], x, y, width, anchor);
    }
}

void DrawMainRow(SubForm& form, Graphics& g, int index, const Rect& row) {
    const int id = form.menus_[index];
    const bool hasIcon = id != SubForm::MENU_BONUS, chosen = index == SubForm::mainMenuSelect_;
    // Without an icon the text moves 12 to the left, and the bar moves with it.
    const int textX = row.X + (hasIcon ? 28 : 16);
    if (hasIcon) DrawWindowItem(g, row.X + 3, row.Y + 3, RESWINDOW_MENU_ICON, GetIcon(id));
    if (chosen) g.FillRect(textX - 4, row.Y + 5, 56, 16, COLOR_BAR);
    DrawCaption(g, id, textX, row.Y + 7, 51, Graphics::ANCHOR_LEFT, chosen, form.apdat_->CheckQuality());
    GameView::AddTouch(g, GameView::ID_MAINMENU, row.X, row.Y + 2, row.Width, row.Height,
                       SubForm::Tv(GameView::VALUE_MAIN_MENU_FOCUS, index));
    // The note starts where the row ends, the side on which sub-menus unfold, so it is left out
    // while another form is on top.
    if (form.IsTopForm()) DrawMenuNote(g, id, row.Right(), row.Y);
}

void DrawSubRow(SubForm& form, Graphics& g, int index, const Rect& row) {
    constexpr int BAR_WIDTH = 65;
    const bool chosen = index == form.select_;
    if (chosen) g.FillRect(row.X + 10, row.Y + 5, BAR_WIDTH, 16, COLOR_BAR);
    DrawCaption(g, form.menus_[index], row.X + 10, row.Y + 7, BAR_WIDTH, Graphics::ANCHOR_CENTER, chosen, true);
    GameView::AddTouch(g, GameView::ID_SUBMENU, row.X, row.Y + 2, row.Width, row.Height,
                       SubForm::Tv(GameView::VALUE_SELECT, index));
}

void DrawHand(Graphics& g, const Rect& row) {
    // The hand points from the side with more room: right of a row that starts in the left half of
    // the design width, otherwise left of it.
    if (row.X < GameView::DESIGN_SIZE / 2) {
        DrawCommon(g, row.Right() + 2, row.Y + 14, RESCOM_SEB_FINGER_L);
    } else {
        DrawCommon(g, row.X - 2, row.Y + 14, RESCOM_SEB_FINGER_R);
    }
}

void Dim(Graphics& g, int x, int y, int width, int height) {
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    g.FillRect(x - 2, y - 1, width + 4, height + 7, Rgb(0x808080));
    // The mode must be set back, or whatever is drawn next would be blended as well.
    g.SetRenderMode();
}

}  // namespace

std::optional<int> SubForm::FrameMenu(int backResult) {
    frame_ = std::min(frame_ + 1, OPEN_FRAMES);
    formMan_->DrawAllForms();
    int& selection = Selection(*this);
    // The selection moves before the decide key is read, so pressing both in one step picks the
    // new row.
    selection = Wrap(selection + RepeatY(), menus_.Size());
    const bool cascade = IsInCascade(*this);
    if (IsDecide() || (cascade && canvas_->CheckKeyPulse(Canvas::KEY_RIGHT))) {
        // A pick cuts the opening short, so a menu that stays below its sub-menu is drawn at full
        // size. Deciding in an empty menu gives no id and doesn't close it either.
        frame_ = OPEN_FRAMES;
        if (!menus_.IsEmpty()) return menus_[selection];
    } else if (IsBack() || (cascade && canvas_->CheckKeyPulse(Canvas::KEY_LEFT))) {
        Pop(backResult);
    }
    // Returned both when nothing happened and when the menu was closed. A caller that must know
    // the difference has to ask whether the form is still on top, as Offer does.
    return std::nullopt;
}

void SubForm::DrawMenu(Graphics& g, int type, bool cursor, bool alpha) {
    const ResourceManager& common = *apdat_->resCom_;
    Seb& plank = *common.seb[RESCOM_SEB_MENU_PLANK];
    const int width = plank.GetSprite(0, 0).W(), height = ROW_HEIGHT * menus_.Size();
    // Moved just enough to stay in the view.
    const int x = std::min(view_->GetGameWidth() - width - g.GetOriginX(), 0);
    // The 3 makes room for the last plank, which is 27 high instead of 24. With a view of 240, six
    // rows and an origin at 100, this is 240 - 144 - 100 - 3 = -7, so the menu moves up by 7. A
    // menu that fits stays at 0.
    const int y = std::min(view_->GetGameHeight() - height - g.GetOriginY() - 3, 0);
    const auto rowAt = [&](int index) { return Rect(x, y + ROW_HEIGHT * index, width, ROW_HEIGHT); };
    // The scale in thousandths: 333, 666 and 1000 for the three opening steps.
    const int size = frame_ * 1000 / OPEN_FRAMES;
    DrawFrame(g, x, y, width, height, frame_);
    for (int i = 0; i < menus_.Size(); i++) {
        const Rect row = rowAt(i);
        AppData::DrawSeb(&g, x, row.Y + 1, plank, common.img, 0, size, size, -1,
                         i == menus_.Size() - 1 ? LAST_ROW_HEIGHT : ROW_HEIGHT);
        (type == MENU_STYLE_MAIN ? DrawMainRow : DrawSubRow)(*this, g, i, row);
        if (LeadsToNews(menus_[i])) DrawCommon(g, x + 4, row.Y + (type == MENU_STYLE_MAIN ? 9 : 10), RESCOM_SEB_NEW);
    }
    if (cursor && IsTopForm()) DrawHand(g, rowAt(Selection(*this)));
    if (alpha) Dim(g, x, y, width, height);
    // A tap beside the menu closes it.
    if (IsTopForm()) {
        // The tap counts as the second soft key. Its minimum priority leaves taps on a row to the
        // row's own touch area.
        GameView::AddTouch(GameView::ID_KEYCLICK, Canvas::KEYID_SOFT2,
                           TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    }
}

void SubForm::DrawCenterMenu(Graphics& g) { DrawMenu(g, MENU_STYLE_SUB); }

// The banner is drawn first so that the menu lies over it. Its touch area is added separately at
// the end, which is what the AddTouchManually flag in InitSubMenuNewsBanner asks for.
void SubForm::DrawSubMenu(Graphics& g) {
    DrawSubMenuNewsBanner(g);
    DrawMenu(g, MENU_STYLE_SUB);
    AddTouchSubMenuNewsBanner(g);
}

void SubForm::InitSubMenuNewsBanner() {
    using Flags = NewsBanner::OptionFlags;
    newsBanner_ = MakeRef<NewsBanner>(NewsBanner::KeyConfig(), 80,
                                      Flags::HideIfAdOff | Flags::TouchMinPriority | Flags::AddTouchManually);
}

void SubForm::UpdateSubMenuNewsBanner() {
    // The banner exists once InitSubMenuNewsBanner has run; menus that never call it pass through
    // here with null.
    if (newsBanner_) newsBanner_->Update();
}

void SubForm::DrawSubMenuNewsBanner(Graphics& g) {
    if (!newsBanner_) return;
    newsBanner_->Draw(g, SCREEN_WIDTH / 2, SCREEN_HEIGHT, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM, true);
}

void SubForm::AddTouchSubMenuNewsBanner(Graphics& g) {
    if (newsBanner_) newsBanner_->AddTouchManually(g);
}

}  // namespace sorel::game
