// The small windows over the item list, which show what a piece of work would cost.
#include "game/island/player/Player.h"
#include "game/subscreens/items/ItemList.h"
#include "game/subscreens/items/ListParts.h"

namespace sorel::game::item_list {

namespace {

constexpr int PITCH = LIST_ROW_PITCH;
constexpr int WIDTH = 142, CENTER_X = WIDTH / 2;
constexpr int CENTER = Graphics::ANCHOR_CENTER;

TouchCommand FocusTouch(int focus) { return SubForm::Drug(SubForm::Tv(GameView::VALUE_2, focus)); }

// The icon sits left of the centred title, whose width counts only up to ROOM. Around centre 71, a
// title 60 wide puts it at 71 - 20 - 30 = 21, and a title of 96 or more at 3.
void DrawTitle(Graphics& g, const Ware& ware, const std::string& title, int centerX, int color) {
    constexpr int ROOM = 96;
    DrawCentered(g, title, centerX, 4, ROOM, color);
    ware.DrawIcon(g, centerX - 20 - std::min(g.StringWidth(title), ROOM) / 2, 2);
}

void DrawButton(SubForm& form, Graphics& g, const std::string& text, int x, int y, bool active,
                const TouchCommand& touch) {
    g.SetColor(AppData::COLOR_FONT_BLACK);
    form.DrawCommand(g, text, x, y, CENTER, active, active, touch);
}

// At least one row, so that the box keeps its height for the message shown when a tool has no next
// level.
int CostRows(SubForm& form) { return std::max(CostOf(form).Size(), 1); }

void DrawCost(SubForm& form, Graphics& g, int top, int times) {
    int y = top;
    for (const auto [purse, amount] : CostOf(form)) {
        g.FillRect(17, y - 3, 16, 16, Rgb(0xB5E8CD));
        DrawPurseIcon(g, purse, 17, y - 3);
        // The total for all pieces is compared, not the price of one, so the digits turn red as
        // soon as the purse can't pay the whole count.
        const int digits = PriceDigits(form.apdat_->player_->GetResearchPoint(purse) >= amount * times);
        form.apdat_->DrawNumImage(g, digits, AppData::Format(amount * times, 2, ' '), 50, y, 0, CENTER);
        y += PITCH;
    }
    // Centred on the rows beside it: one row adds nothing, two add 17 / 2 = 8 and three add 17.
    DrawTextIn(g, "消費", 82, top - 1 + PITCH * (CostRows(form) - 1) / 2, 50, AppData::COLOR_FONT_GRAY);
}

// A material without equipment is wood, which has its icon, name and stock in the player's purses.
void DrawMaterial(Graphics& g, const Material& material, int y) {
    material.equip ? material.equip->DrawIcon(g, 12, y - 4) : DrawPurseIcon(g, Player::WOOD, 12, y - 4);
    const bool covered = material.IsCovered();
    DrawTextIn(g, material.equip ? material.equip->name_ : Player::GetPointName(Player::WOOD), 33, y - 2, 67,
               PriceColor(covered));
    DrawCommon(g, 102, y, PriceDigits(covered), FRAME_NUM_TIMES);
    DrawNumber(g, PriceDigits(covered), material.count, 113, y - 1);
}

// The window grows with the recipe: two materials make listed 34 and the height 128, and
// everything below the materials is placed relative to listed.
void DrawComposeWindow(SubForm& form, Graphics& g) {
    const Equip& piece = *Chosen(form).equip;
    const int listed = PITCH * piece.compItem_.Length();
    const int height = listed + 94;
    DrawWindowOverList(g, WIDTH, height);
    DrawTitle(g, Chosen(form), piece.name_, CENTER_X, PriceColor(piece.num_ >= 1));
    g.DrawString("+", CENTER_X, 21, CENTER, AppData::COLOR_FONT_BLACK);
    bool covered = true;
    for (int i = 0; i < piece.compItem_.Length(); i++) {
        const Material material(piece, piece.compItem_[i]);
        DrawMaterial(g, material, 40 + PITCH * i);
        // A single missing material is enough to turn the result's name red further down.
        covered = covered && material.IsCovered();
    }

    form.apdat_->DrawBox(g, 9, listed + 38, 127, 33);
    const Rect bar(16, listed + 47, 113, LIST_ROW_HEIGHT);
    if (FocusOf(form) == FOCUS_COMPOSE) {
        DrawSelectionBar(g, bar);
        DrawCommon(g, 131, listed + 56, RESCOM_SEB_FINGER_L);
    }
    SubForm::AddTouch(g, bar, FocusTouch(FOCUS_COMPOSE));
    // The name of the result stays hidden behind question marks until compOk_ is YES.
    const std::string_view result =
        piece.compOk_ == YES ? std::string_view(form.apdat_->equipList_[piece.compResult_].name_) : "？？？？？を作る";
    DrawCentered(g, result, CENTER_X, listed + 49, 104, covered ? AppData::COLOR_FONT_BLUE : Graphics::RED);
    DrawButton(form, g, "戻る", CENTER_X, height - 18, FocusOf(form) == FOCUS_BACK, FocusTouch(FOCUS_BACK));
}

// For a finger everything left of the count lowers it, and everything right of it raises it.
void AddCountArrow(SubForm& form, Graphics& g, int x, int y, bool left) {
    constexpr int SIZE = 24, FAR = 240, NEAR = 10;
    GameView::AddTouch(g, GameView::ID_KEYCLICK, x, y, SIZE, SIZE, left ? Canvas::KEYID_LEFT : Canvas::KEYID_RIGHT,
                       TouchOption::Create()->Margin(left ? FAR : NEAR, left ? NEAR : FAR, 20, 20));
    // Runs through 0, 1 and 2, changing every 12 draws, and moves both arrows outwards, away from
    // the number.
    const int swing = form.draw_ / 12 % 3;
    DrawCommon(g, x + 15 + (left ? -swing : swing), y + 12, RESCOM_SEB_SCROLL_ARROW,
               left ? FRAME_ARROW_LEFT : FRAME_ARROW_RIGHT);
}

void DrawCount(SubForm& form, Graphics& g, int y) {
    if (FocusOf(form) == FOCUS_COUNT) {
        DrawSelectionBar(g, Rect(26, y, 95, LIST_ROW_HEIGHT));
        AddCountArrow(form, g, 7, y - 4, true);
        AddCountArrow(form, g, 116, y - 4, false);
    } else {
        // Without the decide key of a button, which would move the focus straight on again.
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 15, y, 115, LIST_ROW_HEIGHT,
                           SubForm::Tv(GameView::VALUE_2, FOCUS_COUNT));
    }
    // ChangeCount raises the number only as far as the purses reach, but the starting 1 is not
    // checked, so even a single piece can be shown in red.
    DrawNumber(g, PriceDigits(!FindShortPurse(CostOf(form), form.createNum_)), form.createNum_, 57, y + 2);
    g.DrawString("個", 89, y + 2, CENTER, AppData::COLOR_FONT_BLACK);
}

// Sized by the number of purses: with two, listed is 34, the window 117 high, the count at 75 and
// the button at 99. The cost is multiplied by the chosen count, so it follows each change at once.
void DrawMakeWindow(SubForm& form, Graphics& g) {
    constexpr int MAKE_WIDTH = 146;
    const int listed = PITCH * CostRows(form);
    DrawWindowOverList(g, MAKE_WIDTH, listed + 83);
    DrawTitle(g, Chosen(form), Chosen(form).Name(), MAKE_WIDTH / 2, AppData::COLOR_FONT_BLACK);
    form.apdat_->DrawBox(g, 9, 21, 131, listed + 16);
    DrawCost(form, g, 33, form.createNum_);
    DrawCount(form, g, listed + 41);
    DrawButton(form, g, "作成する", MAKE_WIDTH / 2, listed + 65, FocusOf(form) == FOCUS_MAKE, FocusTouch(FOCUS_MAKE));
}

void DrawDurability(Graphics& g, const Survival& tool) {
    DrawTextIn(g, "耐久度", 6, 22, 54, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_RIGHT);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, tool.life_, 85, 23, Graphics::ANCHOR_RIGHT);
    AppData::GetInstance().DrawMater(g, RESCOM_SEB_DEVELOP_GAUGE, 88, 26, tool.GetLifeRatio());
}

// A tool with a life gets one more line above the box, which moves boxTop from 20 to 37. With two
// purses the height is then 37 + 34 + 38 = 109.
void DrawLevelUpWindow(SubForm& form, Graphics& g) {
    const Survival& tool = *Chosen(form).tool;
    const int boxTop = tool.IsNotLife() ? 20 : 20 + PITCH;
    const int listed = PITCH * CostRows(form);
    const int height = boxTop + listed + 38;
    // An empty cost stands for the highest level here, just as it does in ChooseRow and
    // StartPaidWork.
    const bool atTop = CostOf(form).Size() == 0;
    DrawWindowOverList(g, WIDTH, height);
    DrawTitle(g, Chosen(form), *Filled("<0> Lv <1>", tool.name_, tool.lv_ + 1), CENTER_X, AppData::COLOR_FONT_BLACK);
    if (!tool.IsNotLife()) DrawDurability(g, tool);
    form.apdat_->DrawBox(g, 9, boxTop, 127, listed + 16);
    if (atTop) {
        DrawCentered(g, "ﾚﾍﾞﾙは最大です", 66, boxTop + 11, 108, AppData::COLOR_FONT_BLUE);
    } else {
        DrawCost(form, g, boxTop + 12, 1);
    }
    // The only button, hence always active. Its touch carries no focus, and at the highest level
    // deciding merely closes the window.
    DrawButton(form, g, *Filled(atTop ? "もどる" : "ﾚﾍﾞﾙｱｯﾌﾟ"), CENTER_X, height - 18, true, SubForm::Click());
}

}  // namespace

// Draws nothing in the main step, where no window is open.
void DrawStepWindow(SubForm& form, Graphics& g) {
    if (form.processStep_ == COMP_EQUIP) DrawComposeWindow(form, g);
    if (form.processStep_ == CREATE_ITEM) DrawMakeWindow(form, g);
    if (form.processStep_ == SURVIVAL_SELECT) DrawLevelUpWindow(form, g);
}

}  // namespace sorel::game::item_list
