// The window of an area: its look and price on one page, what a client says of it on the other, and its courses.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResWindow.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Client.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Island.h"
#include "game/state/data/Pieces.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/exploration/AreaSelect.h"

namespace sorel::game {

namespace {

// Draws the area window from an AreaSelect that DrawAreaSelect builds anew from the form on each
// call. The frame, the island header and the commands come first, then one of two pages, and in
// the course step the list of courses lies over them. The helpers read the area, the player and
// the form's frame counter through that one object. Touch areas are registered while drawing, so
// what is painted and what can be tapped are decided together.
constexpr int WIDTH = 223, HEIGHT = 174;
constexpr int COMMAND_Y = 155;
constexpr int ORANGE = Rgb(0xF08A1E);

void DrawIsland(Graphics& g, const AreaSelect& screen) {
    const Ptr<Island> island = screen.area.GetIsLand();
    screen.apdat.resGame_->DrawSeb(g, 22, 37, GameForm::GetIslandIcon(island), 0);
    DrawTextIn(g, island->GetName(), 41, 26, 72, AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_LEFT);
    g.DrawString("開拓", 162, 26, Graphics::ANCHOR_RIGHT, AppData::COLOR_FONT_BLUE);
    island->DrawClearAreaRatio(g, 164, 26);
}

void DrawCell(Graphics& g, const AreaSelect& screen) {
    constexpr Rect SQUARE(15, 44, 60, 60);
    constexpr int MOST_LIFT = 4;  // a high cell is shown with its top, not with its walls
    const MapChip& chip = *screen.form.chip_;
    // The cell's picture is moved down by its height less 4 pixels: a list value of 12 gives 8,
    // and a value of 3 gives 0, because max keeps low cells from moving up.
    const int sunk = std::max(ChipModel::heightList[chip.GetHeight()] - MOST_LIFT, 0);
    g.FillRect(SQUARE.X, SQUARE.Y, SQUARE.Width, SQUARE.Height, Rgb(0xC3C9CE));
    // The clip is 46 high while the grey square is 60, so the cell ends at y 90 and the strip
    // below stays free for the price that DrawCost writes.
    g.SetClip(SQUARE.X, SQUARE.Y, SQUARE.Width, 46);
    chip.Draw(g, SQUARE.X, 60 + sunk, screen.area.searchEnd_);
    g.ClearClip();
    if (screen.area.searchEnd_ == YES) return;
    DrawCommon(g, 44, 65 + screen.form.frame_ / 4 % 2, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_QUESTION);
}

void DrawCost(Graphics& g, const AreaSelect& screen) {
    DrawTextIn(g, "費用", 16, 92, 24, AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_LEFT);
    DrawCommon(g, 43, 88, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_FOOD);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, screen.area.GetDepartureCost(), 74, 92, Graphics::ANCHOR_RIGHT);
}

void DrawName(Graphics& g, const AreaSelect& screen) {
    constexpr int LEFT = 88, RIGHT = 199;
    DrawWindowItem(g, 85, 46, RESWINDOW_AREA_PLATE, 0);
    int x = LEFT;
    if (screen.area.new_ == YES) {
        screen.apdat.resCom_->DrawSeb(g, LEFT - 1, 52, RESCOM_SEB_NEW);
        // The mark takes room from the name, which is then centred in what is left: with 15 pixels
        // the middle moves from 143 to 151 and the width shrinks from 111 to 96.
        x += SubForm::Jp() ? 15 : 18;
    }
    DrawCentered(g, screen.title, (x + RIGHT) / 2, 50, RIGHT - x, AppData::COLOR_FONT_BLACK);
}

// Fog until the area has been searched to its end.
void DrawBackdrop(Graphics& g, const AreaSelect& screen) {
    constexpr Rect SCENE(85, 72, 120, 31);
    g.DrawRect(83, 70, 123, 33, Rgb(0x546C70));
    g.SetClip(SCENE.X, SCENE.Y, SCENE.Width, SCENE.Height - 1);
    if (screen.area.searchEnd_ == YES) {
        g.PushOrigin(SCENE.X, SCENE.Y, true);
        AppData::DrawRepeat(g, *screen.form.resEvent_, 0, 0, 0, 0, -1, SCENE.Width);
        g.PopOrigin();
    } else {
        for (int row = 0; row < SCENE.Height; row++) {
            // Grey from 139 at the top towards 195 at the bottom. The clip is one row shorter than
            // the scene, so row 30 is not seen.
            const int shade = Graph::Easing(139, 195, SCENE.Height, row, 80);
            g.FillRect(SCENE.X, SCENE.Y + row, SCENE.Width, 1, Graphics::GetColorOfRGB(shade, shade, shade));
        }
    }
    g.ClearClip();
}

void DrawWay(Graphics& g, const AreaSelect& screen) {
    g.FillRect(92, 97, 106, 1, ORANGE);
    for (const int x : {86, 198}) {
        g.FillRect(x, 95, 6, 5, ORANGE);
        g.FillRect(x + 1, 96, 4, 3, Rgb(0xFFE94A));
    }
    const int percent = screen.IsRunHere() ? screen.player.searchCourse_->GetSearchRatio() : 0;
    // Whole pixels along the line: 0 percent is x 88, 37 is 129 and 100 is 200. min caps the
    // place, while the number drawn below is the uncapped percent.
    const int x = 88 + std::min(percent, 100) * 112 / 100;
    screen.player.Draw(g, x, 98, RESBODY_SEB_WALK_RIGHT,
                       WrapFrame(*screen.apdat.resBody_, RESBODY_SEB_WALK_RIGHT, screen.form.frame_));
    if (!screen.IsRunHere()) return;
    DrawNumber(g, RESCOM_SEB_NUM5, percent, x + 2, 67, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, x + 3, 67, RESCOM_SEB_NUM5, FRAME_NUM5_PERCENT);
}

// DrawWay puts the player's figure over the scene, so DrawBackdrop has to run before it.
void DrawAreaPage(Graphics& g, const AreaSelect& screen) {
    DrawCell(g, screen);
    DrawCost(g, screen);
    DrawName(g, screen);
    DrawBackdrop(g, screen);
    DrawWay(g, screen);
    SubForm::DrawBattleMembar(g, 111, 105, Graphics::ANCHOR_CENTER, false);
}

// The client weighs the party's average level against the area's.
int GetVerdict(const AreaSelect& screen) {
    int levels = 0, members = 0;
    for (const Ref<Enemy>& companion : screen.player.enemyBox_) {
        // Companions outside the force don't count. Three with levels 10, 12 and 14 average 12,
        // which in an area of level 10 is a lead of 2.
        if (!companion->IsForce()) continue;
        levels += companion->Lv_;
        members++;
    }
    const int lead = Div(levels, members) - screen.area.lv_;
    // Tested from the highest lead down, so each test can leave out its upper bound: 5 and more, 4
    // to 0, -1 and -2, -3 to -5, -6 and -7, then the rest.
    if (lead > 4) return BALLOON_RAKUSYOU;
    if (lead >= 0) return BALLOON_YAYA_KANTAN;
    if (lead >= -2) return BALLOON_OSORERUNA;
    if (lead >= -5) return BALLOON_IKERUYO;
    return lead >= -7 ? BALLOON_MUZUKASII : BALLOON_GANBATTE;
}

void DrawClientPage(Graphics& g, const AreaSelect& screen) {
    constexpr int LIGHT_BLUE = Rgb(0x9EBFDD);
    const Area& area = screen.area;
    const bool explored = area.searchEnd_ == YES;
    g.DrawRect2(17, 47, 188, 72, LIGHT_BLUE);
    g.DrawRect2(19, 49, 184, 68, LIGHT_BLUE);
    TextLayout::Draw(g, explored ? area.afterTxt_ : area.beforeTxt_, 26, 56, 168, 55, AppData::COLOR_FONT_BLACK, 2,
                     Graphics::ANCHOR_DEFAULT, false);
    const int id = explored ? area.afterClient_ : area.beforeClient_;
    // -1 stands for no client. The text has been drawn by then, and leaving here keeps -1 from
    // being used as an index into clientList_.
    if (id == -1) return;
    const Client& client = screen.apdat.clientList_[id];
    DrawCentered(g, *Filled("<0>さんの情報", client.name_), 111, 129, 138, AppData::COLOR_FONT_BLUE);
    client.Draw(g, 193, SubForm::Jp() ? 142 : 147);
    AppData::DrawBalloon(g, GetVerdict(screen), 193, 125);
}

void DrawCommands(Graphics& g, const AreaSelect& screen) {
    SubForm& form = screen.form;
    static const std::string GO_HOME = "家に帰る", CHANGE_PARTY = "ﾒﾝﾊﾞｰ変更";
    static const std::string RESUME = "続きから再開", SET_OUT = "探検に出発";
    const std::string& left = screen.player.IsCharSearchMap() ? GO_HOME : CHANGE_PARTY;
    const int leftX = SubForm::En() ? 15 : 38;
    if (!screen.IsExploring()) {
        // Outside the main step, as under the course list, the buttons are still drawn but get an
        // empty touch command in place of their number.
        const bool live = screen.step == AreaSelect::STEP_MAIN;
        const auto draw = [&](int button, const std::string& label, int x) {
            const bool chosen = screen.button == button;
            g.SetColor(AppData::COLOR_FONT_BLACK);
            form.DrawCommand(g, label, x, COMMAND_Y, chosen, chosen && live,
                             live ? SubForm::Drug(SubForm::Tv(GameView::VALUE_2, button)) : TouchCommand{});
        };
        draw(AreaSelect::BUTTON_LEFT, left, leftX);
        draw(AreaSelect::BUTTON_RIGHT, screen.IsSuspended() ? RESUME : SET_OUT, 131);
        return;
    }
    // While exploring, the left command is plain grey text without a touch area. On the right, a
    // party still on its way gets a notice; in other states the command to break off is offered.
    g.DrawString(left, leftX, COMMAND_Y, Graphics::ANCHOR_LEFT, AppData::COLOR_FONT_GRAY);
    if (screen.player.state_ == Player::STATE_GOING) {
        DrawTextIn(g, "移動中です", 145, COMMAND_Y, 68, AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_LEFT);
    } else {
        SubForm::FillCommandArea(g, true, 131, COMMAND_Y - 1, 65, 15, SubForm::Click());
        DrawCentered(g, "中断する", 163, COMMAND_Y, 65, Graphics::RED);
    }
}

void DrawCourses(Graphics& g, const AreaSelect& screen) {
    constexpr int LIST_WIDTH = 146, PITCH = 17;
    const int count = screen.courses.Size();
    // With 3 courses the window is 130 high: the box takes 80 of it, the rows lie at 42, 59 and
    // 76, and the hint stands at 111.
    const int height = PITCH * count + 79;
    Lib::FillAlpha(g, true, Graphics::BLACK, 0, 0, WIDTH, HEIGHT);
    // From here on coordinates count from the corner of the list, so the dimming of the whole area
    // window has to come before. Nothing here sets the origin back, so the list must stay the last
    // thing drawn.
    g.SetOrigin((SubForm::SCREEN_WIDTH - LIST_WIDTH) / 2,
                SubForm::WINDOW_OFFSET_Y + (SubForm::SCREEN_HEIGHT - height) / 2);
    screen.apdat.DrawMiniWindow(g, 0, 0, LIST_WIDTH, height);
    DrawCentered(g, "コースの選択", LIST_WIDTH / 2, 9, LIST_WIDTH - 8, AppData::COLOR_FONT_BLUE);
    screen.apdat.DrawBox(g, 5, 27, LIST_WIDTH - 10, PITCH * count + 29);
    for (int i = 0; i < count; i++) {
        const int y = 42 + PITCH * i;
        SubForm::FillCommandArea(g, i == screen.course, 12, y, 122, PITCH - 1,
                                 SubForm::Drug(SubForm::Tv(GameView::VALUE_1, i)));
        DrawCentered(g, screen.courses[i]->name_, 72, y + 2, 112, AppData::COLOR_FONT_BLACK);
    }
    DrawCentered(g, "タッチで探検に出発", LIST_WIDTH / 2, PITCH * count + 60, LIST_WIDTH - 8, COLOR_FONT_BROWN);
}

}  // namespace

void SubForm::DrawAreaSelect(Graphics& g) {
    // Both checks come before AreaSelect is built from the form; if either fails, nothing is
    // drawn.
    if (processStep_ == AreaSelect::STEP_GO_FINAL || !AreaSelect::CanShow(*this)) return;
    const AreaSelect screen{*this};
    apdat_->DrawWindow(g, WIDTH, HEIGHT, WINDOW_OFFSET_Y, "探検エリア", true);
    DrawIsland(g, screen);
    DrawCommands(g, screen);
    apdat_->DrawBox(g, 9, 41, 204, 109);
    GameView::AddTouch(g, GameView::ID_NONE, 9, 41, 204, 109);  // a click on the party doesn't mean the button below it
    if (screen.step == AreaSelect::STEP_MAIN) DrawScroll(g, 216, 42, 107, AreaSelect::PAGE_END, 1);
    screen.page == AreaSelect::PAGE_AREA ? DrawAreaPage(g, screen) : DrawClientPage(g, screen);
    if (screen.step == AreaSelect::STEP_COURSE) DrawCourses(g, screen);
}

}  // namespace sorel::game
