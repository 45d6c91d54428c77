/*
 * Paints the building window and registers its touch areas in the same pass. DrawBuild counts the
 * opening frames, moves the origin and then calls the helpers from back to front: tabs, cells,
 * outline, marks, controls and the bottom bar. The areas carry packed values, which OnTouchBuild
 * and the form's SetTouchValue turn back into a category, a selected cell or a scroll position.
 * What the cells and the bar show comes from GetBuildEntry, the same lookup that ProBuild uses, so
 * picture and choice agree.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/island/BottomBar.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Survival.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/building/BuildingParts.h"

namespace sorel::game {

namespace {

using Entry = SubForm::BuildEntry;

// Tabs start at -80 and -27 and so on, the two columns at -77 and 1, and the rows lie 54 apart.
constexpr int TAB_PITCH = 53, COLUMN_PITCH = 78, ROW_PITCH = 54;

// The window grows while it opens. Its places count from the middle of the top of the game's square.
int Grown(const SubForm& form, int length) { return length * form.frame_ / BUILD_OPEN_FRAMES; }

// Only width and height grow, so the window unfolds from its upper left corner: halfway through,
// the outer line is 84 by 94.
void DrawOutline(const SubForm& form, Graphics& g) {
    g.DrawRect(-83, 27, Grown(form, 168), Grown(form, 188), Rgb(0x3D3C38));
    g.DrawRect(-82, 28, Grown(form, 166), Grown(form, 186), Rgb(0xB17B21));
    g.DrawRect(-82, 28, Grown(form, 165), Grown(form, 185), Rgb(0x8E631B));
}

// A tab or a cell, on a backing that shows between them and reaches further on these sides.
void DrawPlate(const SubForm& form, Graphics& g, int x, int y, int frame, int left, int right, int down) {
    const ResourceManager& common = *form.apdat_->resCom_;
    Seb& plates = *common.seb[RESCOM_SEB_BUILD_UI];
    // The scale is in thousandths, so 1000 is the full size.
    const int size = Grown(form, 1000);
    // Without a Graphics this call paints nothing and just gives the rectangle. It is needed first
    // because the backing has to lie under the plate, which the last call paints.
    const Rect plate = AppData::DrawSeb(nullptr, x, y, plates, common.img, frame, size, size);
    g.FillRect(plate.X - 1 - left, plate.Y - 1, plate.Width + 2 + left + right, plate.Height + 2 + down, Rgb(0xDEA74B));
    AppData::DrawSeb(&g, x, y, plates, common.img, frame, size, size);
}

bool HasNewModel(const SubForm& form, int category) {
    for (const Entry& entry : form.buildList_[category]) {
        // Tools are passed over: their model is the one for removal, which may be -1 and then is
        // no index into chipModel_.
        if (entry.count >= 0 && form.apdat_->chipModel_[entry.model].new_ == YES) return true;
    }
    return false;
}

void DrawTab(const SubForm& form, Graphics& g, int category) {
    const bool shown = category == form.buildCategory_;
    const int x = -80 + TAB_PITCH * category;
    // The last tab has no neighbor to its right, so its backing reaches 5 further to fill up to
    // the frame.
    DrawPlate(form, g, x, 30, shown ? FRAME_TAB_SHOWN : FRAME_TAB_IDLE, 0,
              category == SubForm::BCATEGORY_END - 1 ? 5 : 0, 0);
    DrawCentered(g, ChipModel::CATEGORY_STR[category], x + 26, 33, 48, shown ? Rgb(0x655C4D) : Rgb(0xEAD096));
    // OnTouchBuild takes this value apart with Kind and Number. The margin extends the area 30
    // upwards, which makes the low tab easier to hit.
    GameView::AddTouch(g, GameView::ID_DLGSEL, x, 30, 54, 20, SubForm::Tv(GameView::VALUE_BUILDCATEGORY, category),
                       TouchOption::Create()->Margin(0, 0, 30, 0));
}

// On the frame's edge, where they spare the tabs' words.
void DrawNewMarks(const SubForm& form, Graphics& g) {
    for (int category = 0; category < SubForm::BCATEGORY_END; category++) {
        if (HasNewModel(form, category)) DrawCommon(g, -80 + TAB_PITCH * category, 21, RESCOM_SEB_NEW);
    }
}

void DrawModel(Graphics& g, const ChipModel& model, int count, int x, int y) {
    model.Draw(g, x + 7, y + 75);
    model.DrawType(g, x + 20, y + 101);
    // The veil goes over the picture and the type, but before the marks and the number, which
    // therefore stay clear.
    if (HasNone(model)) Lib::FillAlpha(g, Rgb(0xC8C4BC), x, y + 52, 73, 50, 176);
    GameForm::DrawNoHouseInfo(g, model, x + 13, y + 53);
    if (model.new_ == YES) DrawCommon(g, x + 2, y + 56, RESCOM_SEB_NEW);
    if (model.noNumLimit_ == 1) {
        const int top = model.IsHouseChip() ? 90 : 56;  // over a home stands the mark of those who have none
        AppData::GetInstance().DrawNumImage(g, RESCOM_SEB_NUM4, ":", count, "", x + 71, y + top, 0,
                                            Graphics::ANCHOR_RIGHT);
    }
}

void DrawCell(const SubForm& form, Graphics& g, int place) {
    // The place counts within the window and the cell within the list: scrolled by 2 rows, place 3
    // shows cell 3 + 2 * 2 = 7.
    const int cell = place + BUILD_COLUMNS * form.scrollValue_;
    const int row = place / BUILD_COLUMNS;
    const bool left = place % BUILD_COLUMNS == 0, last = row == BUILD_ROWS - 1;
    const int x = left ? -77 : -77 + COLUMN_PITCH, y = ROW_PITCH * row;
    const int frame =
        (last ? FRAME_LAST_CELL : FRAME_CELL) + (cell == form.select_ ? FRAME_CELL_CHOSEN - FRAME_CELL : 0);
    DrawPlate(form, g, x - 2, y + 50, frame, left ? 1 : 0, left ? 0 : 7, last ? 1 : 0);
    const std::optional<Entry> entry = GetBuildEntry(form, cell);
    const int marker = entry ? TouchOption::FLAG_MARKER : 0;  // an empty cell asks for no second click
    // Registered before the test for an entry, so that an empty cell can be selected too. In the
    // top row the negative margin takes 10 off the upper edge, away from the tabs.
    GameView::AddTouch(g, GameView::ID_SLIST, x - 3, y + 50, Grown(form, 79), Grown(form, 56),
                       SubForm::Tv(GameView::VALUE_SELECT, cell),
                       TouchOption::Create(marker)->Margin(left ? 10 : 0, 0, row == 0 ? -10 : 0, 0));
    if (!entry) return;
    // Cuts the picture to the part of the cell that has opened so far. No branch below may return
    // before PopClip, or the clip would stay for what is drawn next.
    g.PushClip(x, y + 52, Grown(form, 73), Grown(form, 51) - 1);
    if (entry->count == BUILD_ENTRY_REPLACE) {
        DrawCommon(g, x + 1, y + 58, RESCOM_SEB_REPLACE_BUILDING, 0);
    } else if (entry->count == BUILD_ENTRY_REMOVE) {
        form.apdat_->resGame_->DrawSeb(g, x + 7, y + 70, RESGAME_SEB_FRM_DESTRUCT, 0);
    } else {
        DrawModel(g, form.apdat_->chipModel_[entry->model], entry->count, x, y);
    }
    g.PopClip();
}

void DrawControls(const SubForm& form, Graphics& g) {
    // Counts the filled rows and rounds up; unlike in MoveSelection, a short list is not raised to
    // BUILD_ROWS.
    const int rows = (form.buildList_[form.buildCategory_].Size() + 1) / BUILD_COLUMNS;
    GameView::AddTouch(g, GameView::ID_VSCROLLBAR2, 77, 51, 3, 163, GameView::VALUE_SCROLL,
                       TouchOption::Create({rows, BUILD_ROWS, GameView::VALUE_SELECT})
                           ->Margin(0, 40, -15, 0));  // beside the cells, not over them
    const Ref<Seb>& arrow = form.apdat_->resCom_->seb[RESCOM_SEB_SCROLL_ARROW];
    // Runs through 0, 1, 2 and 3, five counts each, then starts again. The left arrow subtracts it
    // and the right one adds it, so both swing outwards.
    const int swing = form.loopCounter_ % 20 / 5;
    GameView::AddTouch(g, GameView::ID_ARROW_PRESS, -77 - swing, 39, arrow, FRAME_ARROW_LEFT,
                       GameView::VALUE_BUILDCATEGORY_LEFT, TouchOption::Create()->Margin(20, -5, 20, 5));
    GameView::AddTouch(g, GameView::ID_ARROW_PRESS, 82 + swing, 39, arrow, FRAME_ARROW_RIGHT,
                       GameView::VALUE_BUILDCATEGORY_RIGHT, TouchOption::Create()->Margin(-5, 20, 20, 5));
    // With cell 5 selected and one row scrolled the place is 3, so the finger is at 78 - 11 = 67
    // across and 54 + 78 = 132 down.
    const int place = form.select_ - BUILD_COLUMNS * form.scrollValue_;
    DrawCommon(g, place % BUILD_COLUMNS * COLUMN_PITCH - 11, place / BUILD_COLUMNS * ROW_PITCH + 78,
               RESCOM_SEB_FINGER_L);
}

constexpr int DIGIT_WIDTH = 9;

void DrawCost(Graphics& g, int cost, int wood, int x) {
    // A cost of 120 takes 3 * 9 = 27, which puts the slash at x + 49 and the wood in stock at x +
    // 60.
    const int digitsWidth = DIGIT_WIDTH * AppData::GetNumWidth(cost);
    DrawCommon(g, x + 2, 221, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_WOOD);
    DrawNumber(g, wood < cost ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM_BLUE, cost, x + 20, 224);
    DrawCommon(g, x + digitsWidth + 22, 223, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_SLASH);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, wood, x + digitsWidth + 33, 224);
    // The same limit as in ChooseModel: wood equal to the cost is enough, and the number stays
    // blue.
    if (wood < cost) AppData::DrawBalloon(g, BALLOON_HUSOKU, x + 24, 221);
}

void DrawChoice(const SubForm& form, Graphics& g) {
    const BottomBar bar(g, *form.view_);
    // The ground is painted before the entry is looked up, so the bar is there for an empty cell
    // as well.
    bar.DrawGround();
    const std::optional<Entry> entry = GetBuildEntry(form, form.select_);
    if (!entry) return;
    const Player& player = *form.apdat_->player_;
    const auto draw = [&](const std::string& name, int cost, int color = Rgb(0xC9DC68)) {
        const int wood = player.GetResearchPoint(Player::WOOD);
        const int digits = AppData::GetNumWidth(cost) + AppData::GetNumWidth(wood);
        // The 33 matches the offset of the second number in DrawCost: for a cost of 120 and 45
        // wood the width is 33 + 9 * 5 = 78. Without a cost no room is reserved.
        const auto [left, right] = bar.PutTogether(cost > 0 ? 33 + DIGIT_WIDTH * digits : 0, name);
        if (cost > 0) DrawCost(g, cost, wood, left);
        g.DrawString(name, right, 224, Graphics::ANCHOR_RIGHT, color);
    };
    if (entry->count == BUILD_ENTRY_REPLACE) {
        draw("配置交換", ChipModel::REPLACE_COST);
    } else if (entry->count == BUILD_ENTRY_REMOVE) {
        draw(player.GetSurvival(Survival::TYPE_RECYCLE) ? "リサイクル撤去" : "撤去", 0);
    } else {
        const ChipModel& model = form.apdat_->chipModel_[entry->model];
        // A model that has run out is passed with a cost of 0, so its name appears in gray without
        // a price, since wood would not help.
        HasNone(model) ? draw(model.name_, 0, Rgb(0xB8AEA4)) : draw(model.name_, model.buildCost_);
    }
}

}  // namespace

void SubForm::DrawBuild(Graphics& g) {
    // The count stops at BUILD_OPEN_FRAMES, so Grown gives full lengths from then on, and ProBuild
    // unlocks the cursor at the same value.
    frame_ = std::min(frame_ + 1, BUILD_OPEN_FRAMES);
    g.SetOrigin(SCREEN_WIDTH / 2, (SCREEN_HEIGHT - GameView::DESIGN_SIZE) / 2);
    for (int category = 0; category < BCATEGORY_END; category++) DrawTab(*this, g, category);
    for (int place = 0; place < BUILD_COLUMNS * BUILD_ROWS; place++) DrawCell(*this, g, place);
    // Follows the plates, whose backings reach out to the frame, and comes before the marks, which
    // sit on its edge.
    DrawOutline(*this, g);
    DrawNewMarks(*this, g);
    DrawControls(*this, g);
    DrawChoice(*this, g);
}

}  // namespace sorel::game
