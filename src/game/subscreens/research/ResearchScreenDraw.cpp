/*
 * Draws the research screen for the step that processStep_ stands at, without moving that step on.
 * DrawResearch picks the list of projects for RESEARCH_STEP_MAIN_SELECT and the page of the chosen
 * project for any other value. The page lays out its frame, heading and hourly rate first, then
 * goes on to the explanation, the amount input or the start scene, whose phase and frame come from
 * the ResearchStart that the form keeps. Drawing has side effects: touch areas are registered
 * along the way, and showing a project marks it as seen through newDelete_.
 */
#include "base/math/Graph.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResVorlett.h"
#include "game/screens/shell/GameView.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/research/ResearchParts.h"

namespace sorel::game {

namespace {

// CENTER is half of WIDTH rounded down, 223 / 2 = 111, and has to be changed together with it.
constexpr int WIDTH = 223, HEIGHT = 174, CENTER = 111;
constexpr int COLOR_LINE = Rgb(0xB9A89F), COLOR_REFUSAL = Rgb(0xFF1E1E);

void DrawWood(Graphics& g, int x, int y) { DrawCommon(g, x, y, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_WOOD); }

// The project's icon with the number of a step, or with the loop of one that repeats.
void DrawStep(Graphics& g, Research& research, int step, int x, int y) {
    // Steps count from 0 and are shown from 1, so step 0 gets the number 1.
    if (research.notLvup_ == NO) return AppData::GetInstance().DrawNumResearchIcon(g, research, x, y, step + 1);
    DrawWindowItem(g, x, y, RESWINDOW_RESEARCH_BASE, FRAME_STEP_OPEN);
    research.DrawIcon(g, x + 1, y - 1);
    DrawCommon(g, x + 7, y + 7, RESCOM_SEB_NUM_MINI, FRAME_MINI_REPEATS);
}

void DrawPercent(Graphics& g, const Research& research, int right, int y) {
    // The number grows leftwards from its right edge, so the percent sign stays in place whether
    // the ratio has one digit or three.
    DrawNumber(g, RESCOM_SEB_NUM2, research.GetProgressRatio(), right, y, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, right + 2, y, RESCOM_SEB_NUM2, FRAME_NUM2_PERCENT);
}

// The mark is gone at the next visit.
void DrawNewMark(Graphics& g, Research& research, int x, int y) {
    // Set even when no mark is drawn. new_ itself is left alone here, so the mark doesn't vanish
    // with the first frame that shows it.
    research.newDelete_ = YES;
    if (research.new_ == YES) DrawCommon(g, x, y, RESCOM_SEB_NEW);
}

void DrawRow(SubForm& form, Graphics& g, int index, int y) {
    // The index counts in the whole list, not on the screen, and must be below its size; the loop
    // in DrawList sees to that.
    Research& research = *Projects(form)[index];
    if (index == form.select_) g.FillRect(13, y, 195, 15, AppData::COLOR_COMMAND_BG);
    GameView::AddTouch(g, GameView::ID_SLIST, 13, y, 195, 15, SubForm::Tv(GameView::VALUE_SELECT, index));
    DrawTextIn(g, research.name_, 20, y + 2, 68, AppData::COLOR_FONT_BLACK);
    DrawNewMark(g, research, 2, y + 4);
    // A project under way shows its current step, a banner and the percentage where the others
    // show the row of all their steps.
    if (research.IsExeNow() && CanStart(research)) {
        form.apdat_->DrawNumResearchIcon(g, research, 105, y, research.end_ + 1);
        DrawWindowItem(g, 124, y + 1, RESWINDOW_UNDER_WAY);
        return DrawPercent(g, research, 192, y + 3);
    }
    // Steps stand 18 pixels apart, so step 2 is at 96 + 36 = 132. Those below end_ are finished
    // and lose their number.
    for (int step = 0; step < research.info_.Length(); step++) {
        if (step < research.end_) {
            DrawWindowItem(g, 96 + 18 * step, y, RESWINDOW_RESEARCH_BASE, FRAME_STEP_DONE);
        } else {
            DrawStep(g, research, step, 96 + 18 * step, y);
        }
    }
}

void DrawList(SubForm& form, Graphics& g) {
    constexpr int TOP = 49, ROW_PITCH = 16;
    const int count = Projects(form).Size();
    form.apdat_->DrawWindow(g, WIDTH, HEIGHT, SubForm::WINDOW_OFFSET_Y, "研究", true);
    form.apdat_->DrawBox(g, 9, 41, 204, 109);
    DrawWood(g, SubForm::En() ? 28 : 51, 23);
    DrawCentered(g, "を投入して研究", CENTER, 25, 130, AppData::COLOR_FONT_BLUE);
    SubForm::DrawScroll(g, 215, 41, 109, count, RESEARCH_SHOW_MAX);
    // Stops at the end of the window or of the list, whichever comes first: scrollValue_ 3 with 5
    // projects leaves at most rows 0 and 1.
    for (int row = 0; row < RESEARCH_SHOW_MAX && form.scrollValue_ + row < count; row++) {
        DrawRow(form, g, form.scrollValue_ + row, TOP + ROW_PITCH * row);
    }
    // Drawn after the rows, because the bar behind the selected one runs from 13 to 208 and would
    // cover the line.
    g.DrawLine(90, 41, 90, 149, 1, COLOR_LINE);
    // An empty list has no row for the finger to point at and no chosen project to ask about.
    if (count == 0) return;
    // The finger needs the row on the screen: select_ 4 with scrollValue_ 2 is row 2, which gives
    // 49 + 32 + 7 = 88.
    DrawCommon(g, 215, TOP + ROW_PITCH * (form.select_ - form.scrollValue_) + 7, RESCOM_SEB_FINGER_L);
    const bool open = CanStart(ChosenProject(form));
    DrawCentered(g, open ? "タッチで研究内容を見る" : "すべての研究が完了しました", CENTER, 155, 204,
                 open ? AppData::COLOR_FONT_BLUE : COLOR_REFUSAL);
}

// The name is centred, and keeps clear of what stands at both ends of its line.
void DrawHeading(Graphics& g, Research& research, int y, int mostWidth) {
    // Capped with the same limit that DrawCentered gets, so that a long name doesn't push the icon
    // further left than its room allows. A name 60 wide puts the icon at 111 - 20 - 30 = 61.
    const int width = std::min(g.StringWidth(research.name_), mostWidth);
    DrawCentered(g, research.name_, CENTER, y, mostWidth, AppData::COLOR_FONT_BLACK);
    DrawStep(g, research, research.end_, CENTER - 20 - width / 2, y - 3);
}

void DrawAssistant(Graphics& g, int x, int y, bool cheers) {
    AppData::GetInstance().resVorlett_->DrawSeb(g, x, y, RESVORLETT_STAND,
                                                cheers ? FRAME_VORLETT_CHEERING : FRAME_VORLETT_CALM);
}

void DrawStart(SubForm& form, Graphics& g, const ResearchStart& start) {
    // Painted from back to front: backdrop, stage, bench, assistant, and last the name box or the
    // wood.
    form.resEvent_->DrawSeb(g, 21, 46, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    DrawWindowItem(g, 72, 48, RESWINDOW_STAGE);
    DrawWindowItem(g, 80, 90, RESWINDOW_RESEARCH_BENCH);
    DrawAssistant(g, 121, 107, start.rise > 1);
    if (start.phase == ResearchStart::PROMISE) {
        // The easing is given time 0 up to frame 2, which holds the box at its starting place;
        // frame 5 passes 3.
        const int drop = Graph::Easing(5, 10, ResearchStart::FRAMES, std::max(start.frame - 2, 0), RESEARCH_EDGING);
        form.DrawNamebox(g, form.type_, CENTER, 53 + drop);
    } else if (start.phase != ResearchStart::BLINK || start.frame / 2 % 2 == 0) {
        // While blinking, the wood shows on frames 0 and 1, hides on 2 and 3, and so on, since
        // only even values of frame / 2 get here. In the phases before the promise that don't
        // blink it is drawn on each frame.
        DrawWood(g, 100, 95 - Graph::Easing(0, 43, ResearchStart::FRAMES, start.rise, RESEARCH_EDGING));
    }
}

// The rate is rounded up then.
bool IsBelowOnePercent(const Research& research, int wood) { return wood > 0 && 100LL * wood < research.GetCost(); }

void DrawRate(Graphics& g, const Research& research) {
    // At a cost of 5000, 49 wood make 4900 and count as below one percent, while 50 reach the cost
    // and show the number. With no wood the test is false, so the ratio is shown then too.
    const Ref<const std::string> rate = IsBelowOnePercent(research, research.investPoint_)
                                            ? Filled("1時間に進む研究は1％未満です")
                                            : Filled("1時間で <0>％研究が進みます", research.GetOneHourRatio());
    g.DrawLine(9, 130, 212, 130, 1, COLOR_LINE);
    DrawCentered(g, *rate, CENTER, 134, 204, AppData::COLOR_FONT_BLUE);
    DrawWood(g, 14, 153);
    DrawNumber(g, RESCOM_SEB_NUM_BLUE, research.investPoint_, 64, 156, Graphics::ANCHOR_RIGHT);
    DrawTextIn(g, "投入済", 68, 155, 70, AppData::COLOR_FONT_GRAY);
}

void DrawAmountInput(SubForm& form, Graphics& g, Research& research) {
    // The preview adds the amount being entered to the wood already invested; the project itself
    // isn't changed here.
    const int amount = WoodToInvest(form), invested = amount + research.investPoint_;
    const Ref<const std::string> rate = IsBelowOnePercent(research, invested)
                                            ? Filled("1時間で 研究 1%未満 進む")
                                            : Filled("1時間で 研究 <0>% 進む", research.GetOneHourRatio(invested));
    const bool onButton = form.focus_ == RESEARCH_FOCUS_INVEST;
    // Blends black over the whole window to dim the page drawn so far. The mode has to be reset
    // before the small window is drawn, or that would be blended as well.
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    g.FillRect(0, 0, WIDTH, HEIGHT, Graphics::BLACK);
    g.SetRenderMode();
    form.apdat_->DrawMiniWindow(g, 38, 23, 146, 128);
    DrawHeading(g, research, 27, 100);
    DrawCentered(g, *rate, CENTER, 45, 136, AppData::COLOR_FONT_BLUE);
    form.apdat_->DrawBox(g, 46, 60, 129, 69);
    g.FillRect(55, 87, 16, 16, Rgb(0xB5E8CD));
    DrawWood(g, 55, 87);
    // With the focus on the button, a touch on the amount brings the focus back to it. Otherwise
    // the amount has the focus already and takes the left and right touches.
    if (onButton) {
        GameView::AddTouch(g, GameView::ID_KEYCLICK, 106, 87, 40, 15,
                           SubForm::Tv(GameView::VALUE_FOCUS, RESEARCH_FOCUS_AMOUNT),
                           TouchOption::Create()->Margin(20, 20, 10, 10));
    } else {
        form.AddTouchLRPress(g, 96, 86, 64);
    }
    // Padded to two digits, so 5 is shown as 05.
    form.apdat_->DrawNumImage(g, RESCOM_SEB_NUM_BLUE, fmt::format("{:02}", amount), 145, 90, 0, Graphics::ANCHOR_RIGHT);
    g.SetColor(AppData::COLOR_FONT_BLACK);
    static const std::string INVEST = "タッチで投資";
    form.DrawCommand(g, INVEST, CENTER, 133, Graphics::ANCHOR_CENTER, onButton, false,
                     SubForm::Drug(SubForm::Tv(GameView::VALUE_FOCUS, RESEARCH_FOCUS_INVEST), 1));
}

void DrawProject(SubForm& form, Graphics& g) {
    Research& research = ChosenProject(form);
    const int step = form.processStep_;
    form.DrawWindow(g, WIDTH, HEIGHT, SubForm::WINDOW_OFFSET_Y, "研究", form.select_, Projects(form).Size(), true);
    DrawNewMark(g, research, 9, 27);
    form.apdat_->DrawBox(g, 9, 41, 204, 109);
    // Under way, the name must end before the banner at 152: 78 pixels around 111 reach 150.
    // Without the banner there is room for 130.
    DrawHeading(g, research, 25, research.IsExeNow() ? 78 : 130);
    if (research.IsExeNow()) {
        DrawWindowItem(g, 152, 25, RESWINDOW_UNDER_WAY);
        DrawPercent(g, research, 210, 27);
    }
    DrawRate(g, research);
    g.SetColor(AppData::COLOR_FONT_BLACK);
    if (step == RESEARCH_STEP_START) {
        // The start step relies on a ResearchStart already kept by the form, and only reads it.
        const ResearchStart& start = form.Kept<ResearchStart>();
        if (start.phase == ResearchStart::PROMISE) {
            form.DrawCommand(g, "了解", 149, 155, true, false, SubForm::Click());
        } else {
            SubForm::AddDecideTouch();  // who doesn't want to watch clicks anywhere
        }
        // Leaves before the invest command and the explanation, whose place the scene takes.
        return DrawStart(form, g, start);
    }
    // The command stays visible behind the amount input, but gets an empty TouchCommand there
    // because the input brings its own button.
    form.DrawCommand(g, "投資する", 149, 155, true, false,
                     step == RESEARCH_STEP_CONTENTS ? SubForm::Click() : TouchCommand());
    if (step == RESEARCH_STEP_NUM_INPUT) return DrawAmountInput(form, g, research);
    TextLayout::Draw(g, research.GetInfoData().explain_, 29, 47, 168, 68, AppData::COLOR_FONT_BLACK, 5,
                     SubForm::En() ? Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE : Graphics::ANCHOR_DEFAULT, false);
    DrawAssistant(g, 195, 129, true);
}

}  // namespace

void SubForm::DrawResearch(Graphics& g) {
    (processStep_ == RESEARCH_STEP_MAIN_SELECT ? DrawList : DrawProject)(*this, g);
}

}  // namespace sorel::game
