// The picture of an exploration's report: the walker with his caskets, and three rows of results below.
#include "base/math/Graph.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/ids/ResWindow.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/Research.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/Sparkle.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/exploration/SearchReport.h"

namespace sorel::game {

namespace {

using Report = SearchReport;

constexpr const char* TITLE = "探索の完了";
constexpr int REPORT_WIDTH = 214, REPORT_HEIGHT = 178;
// Like all places below except the ribbon's, measured from the window's corner, which
// DrawSearchEnd makes the origin.
constexpr int GROUND_Y = 91;
constexpr int VALUE_COLOR = Rgb(0x0F3C5E);

// Drawn before there is a window, so its places are those of the screen. It rises from 167 towards
// 127 over ten updates.
void DrawRibbon(Graphics& g, const Report& report) {
    const int x = SubForm::SCREEN_WIDTH / 2;
    const int y = 167 + Graph::Easing(0, -40, 10, report.counter, 0);
    DrawWindowItem(g, x, y, RESWINDOW_SEARCH_END_RIBBON, 0);
    g.PushFont(SubForm::Jp() ? 20 : 11);
    g.SetColor(Rgb(0xFFF4D0));
    g.DrawStringBold("探検終了", x, y + 14, Rgb(0x7A1C22), Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    g.PopFont();
}

// Caskets, medals and the perfect badge share this. The word waits for its frame in the sparkle,
// so the counter passed in must start at 0 with each gain.
void DrawGain(Graphics& g, int frame, int sparkleX, int sparkleY, int wordX, int wordY) {
    DrawSparkle(g, sparkleX, sparkleY, frame);
    if (frame >= SPARKLE_WORD_FRAME) DrawCommon(g, wordX, wordY, RESCOM_SEB_GET, 0);
}

void DrawProcession(Graphics& g, const Report& report) {
    enum { FRAME_SHUT, FRAME_OPEN };
    const SubForm& form = report.form;
    ResourceManager& res = *report.apdat.resGame_;
    // Folds the running frame into the length of the walk. The cart uses the same frame and so
    // keeps in step with the walker.
    const int frame = WrapFrame(*report.apdat.resBody_, RESBODY_SEB_WALK_LEFT, form.frame_);
    report.player.Draw(g, form.charPos_, GROUND_Y, RESBODY_SEB_WALK_LEFT, frame);
    if (report.player.CheckEnemyTruck()) {
        // The package's own DrawSeb would take the flip off the frame.
        res.seb[RESGAME_SEB_CART]->Draw(g, form.charPos_ + 20, GROUND_Y, Seb::GetFlipFrame(frame, true), -1);
    }
    const Vector<Player::Casket>& caskets = report.player.reserveCasket_;
    for (int i = 0; i < caskets.Size(); i++) {
        // Frames 0 to 3 lift casket 0 and frames 4 to 7 casket 1, by two pixels. While caskets are
        // being opened, all stay on the ground.
        const bool hops = report.step != Report::STEP_CASKET_CHECK && i == form.frame_ / 4 % 2;
        // The 20 has to match CASKET_PITCH in the update code, which moves the whole procession by
        // that much to bring the next casket to the centre.
        res.DrawSeb(g, form.charPos_ + report.GetTowLength() + 20 * i, GROUND_Y - (hops ? 2 : 0),
                    caskets[i].type == Player::CASKET_TYPE_RED ? RESGAME_SEB_CASKET : RESGAME_SEB_CASKET_WOOD,
                    form.list1_[i] == Report::OPENED ? FRAME_OPEN : FRAME_SHUT);
    }
}

// The box that tells what a casket held. It grows first; once it has its width, this gives its left edge.
std::optional<int> OpenContentsBox(Graphics& g, const Report& report, int fullWidth) {
    constexpr int GROWING = 5;
    const int width = Graph::Easing(1, fullWidth, GROWING, report.counter, 0);
    const int left = Report::CENTER_X - width / 2;
    SubForm::FillRect2(g, left, 25, width, 20, Rgb(0xFFCCD9), Rgb(0xFCFFD5));
    return report.counter >= GROWING ? std::optional(left) : std::nullopt;
}

// The same with a name in it, which begins at nameX.
std::optional<int> OpenNamedBox(Graphics& g, const Report& report, const std::string& name, int nameX, int margins) {
    // Keeps the box within 176 pixels, inside the picture's clip of 178. With margins of 47 a name
    // of 200 pixels gets 129.
    const int width = std::min(g.StringWidth(name), 176 - margins);
    const std::optional<int> left = OpenContentsBox(g, report, width + margins);
    // While the box is still growing there is no left edge, and the name is left out.
    if (left) DrawTextIn(g, name, *left + nameX, 29, width + 1, AppData::COLOR_FONT_BLACK, Graphics::ANCHOR_LEFT);
    return left;
}

// The eighth cell of that sheet, for which it has no frame.
void DrawBuildingIcon(Graphics& g, const Report& report, int x, int y) {
    IconSheet(report.apdat.resCom_, RESCOM_SEB_BUILD_PARAM).DrawLeftPart(g, 7, 0, x, y, 16, 1);
}

void DrawPointContents(Graphics& g, const Report& report, int purse, int amount) {
    // With three digits the box is 24 + 37 = 61 wide: the number begins at 32, ends at 56 and
    // leaves 5 pixels on the right.
    const std::optional<int> left = OpenContentsBox(g, report, 8 * AppData::GetNumWidth(amount) + 37);
    if (!left) return;
    DrawCommon(g, *left + 4, 27, RESCOM_SEB_RESEARCH_POINT_ICON, purse);
    DrawCommon(g, *left + 22, 31, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_TIMES);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, amount, *left + 32, 30, Graphics::ANCHOR_LEFT);
}

// Shows the same kinds that HandOut pays, so a new kind needs a case in both. The icons wait for
// the left edge, which comes only once the box is fully grown.
void DrawContents(Graphics& g, const Report& report, const Array<int>& contents) {
    AppData& apdat = report.apdat;
    const int value = contents[Course::INFO_VALUE];
    switch (contents[Course::INFO_KIND]) {
        case Course::GET_EVENT_TYPE_POINT:
            return DrawPointContents(g, report, value, contents[Course::INFO_AMOUNT]);
        case Course::GET_EVENT_TYPE_ITEM:
            if (const auto left = OpenNamedBox(g, report, apdat.consList_[value].name_, 24, 31)) {
                apdat.consList_[value].DrawIcon(g, *left + 4, 27);
            }
            return;
        case Course::GET_EVENT_TYPE_EQUIP:
            // The margins are 16 wider than an item's, to leave room for the stars on the right.
            if (const auto left = OpenNamedBox(g, report, apdat.equipList_[value].name_, 24, 47)) {
                apdat.equipList_[value].DrawIcon(g, *left + 4, 27);
                // The box is centred on CENTER_X, so twice that less the left edge is its right
                // edge.
                apdat.DrawNumStar(g, apdat.equipList_[value].GetSlotNum(), 2 * Report::CENTER_X - *left - 14, 35);
            }
            return;
        case Course::GET_EVENT_TYPE_BUILD:
            if (const auto left = OpenNamedBox(g, report, apdat.chipModel_[value].name_, 27, 36)) {
                DrawBuildingIcon(g, report, *left + 6, 29);
            }
            return;
        case Course::GET_EVENT_TYPE_MONEY:
            // Money has no icon, so the left edge is not needed; the margins of 12 are 6 on either
            // side of the text.
            OpenNamedBox(g, report, Language::LT("<0>Ｇ", AppData::CommaSeparate(value)), 6, 12);
            return;
        case Course::GET_EVENT_TYPE_RESEARCH:
            if (const auto left = OpenNamedBox(g, report, apdat.researchList_[value].name_, 27, 36)) {
                DrawCommon(g, *left + 14, 43, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_QUESTION);
            }
            return;
        default:
            return;
    }
}

void DrawScene(Graphics& g, const Report& report) {
    ResourceManager& meadow = *report.form.resEvent_;
    meadow.DrawSeb(g, 16, 19, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    g.SetClip(18, 21, 178, 78);
    DrawProcession(g, report);
    // Both tests are needed: other steps use the phase for their own ends, and after the last
    // casket the index lies past the end of the list.
    if (report.step == Report::STEP_CASKET_CHECK && report.phase == Report::CASKET_OPEN) {
        DrawContents(g, report, report.player.reserveCasket_[report.casket].contents);
        DrawGain(g, report.counter, 108, 50, 93, 46);
    }
    g.ClearClip();
    // Comes last, so that this layer of the meadow covers the walker, his caskets and the contents
    // box.
    meadow.DrawSeb(g, 16, 19, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_FRONT);
}

// Gives 106, 128 and 150. The sparkle of the badge and the number of the gain have fixed places in
// rows 1 and 2, and have to be moved along when this changes.
constexpr int GetRowY(int row) { return 106 + 22 * row; }
constexpr int GetTextY(int row) { return GetRowY(row) + 4; }

void DrawBars(Graphics& g, const Report& report) {
    ResourceManager& res = *report.apdat.resWindowItem_;
    const bool opening = report.step == Report::STEP_BAR_OPEN;
    for (int row = 0; row < (opening ? report.rows : Report::ROWS); row++) {
        // Only the newest row grows with the counter. With two rows begun, row 0 is already full
        // and row 1 is on its way.
        const int frame = opening && row == report.rows - 1 ? report.counter : Report::ROW_FRAMES;
        Lib::ForEachPart(*res.seb[RESWINDOW_RESULT_ROW], 0, [&](const Sprite& part, int) {
            const int width = Graph::Easing(0, part.W(), Report::ROW_FRAMES, frame, 0);
            // Each part is stretched to its own eased width. One that has no width yet is not
            // drawn at all.
            if (width > 0) Lib::DrawPart(g, res.img, part, 4, GetRowY(row), width, part.H());
        });
    }
}

void DrawLabel(Graphics& g, int row, const std::string& label) {
    DrawCentered(g, label, 49, GetTextY(row), 82, Graphics::WHITE);
}

// The text ends at a fixed right edge and has only the room from left to there, which keeps it
// clear of a level or badge in the same row. English gets ten pixels more.
void DrawValue(Graphics& g, int row, const std::string& value, int left) {
    const int right = SubForm::En() ? 202 : 192;
    DrawTextIn(g, value, left, GetTextY(row), right - left, VALUE_COLOR, Graphics::ANCHOR_RIGHT);
}

// A first perfect clear is kept back for its own step.
void DrawClearRow(Graphics& g, const Report& report) {
    const bool perfect = report.area.perfect_ == YES;
    DrawLabel(g, 1, "ｴﾘｱ制覇");
    // InitSearchEnd has already set the area's mark, so without this the badge would show before
    // its celebration. Until then only the label stands there.
    if (report.form.perfectFirstGet_ == YES && report.step == Report::STEP_STR_OPEN) return;
    DrawWindowItem(g, 105, GetRowY(1) + 2, RESWINDOW_AREA_BADGE, perfect ? FRAME_BADGE_PERFECT : FRAME_BADGE_CLEARED);
    DrawValue(g, 1, perfect ? "完全制覇" : "制覇", 124);
    // The step outlasts the sparkle, so for its last updates the badge is seen alone.
    if (report.step == Report::STEP_FIRST_PERFECT && report.counter < GetSparkleLength()) {
        DrawGain(g, report.counter, 113, 137, 98, 121);
    }
}

void DrawRunRows(Graphics& g, const Report& report) {
    // Rows counts the texts only in this step; StopAtCenter clears it afterwards, and all rows
    // have to stay.
    const int shown = report.step == Report::STEP_STR_OPEN ? report.rows : Report::ROWS;
    DrawLabel(g, 0, report.course.name_);
    g.DrawString(fmt::format("Lv{}", report.area.lv_), 104, GetTextY(0), Graphics::ANCHOR_LEFT, VALUE_COLOR);
    // This run is already in the count, as InitSearchEnd raised it.
    DrawValue(g, 0, Language::LT("<0>回目", report.course.clearNum_), 136);
    if (shown >= 2) DrawClearRow(g, report);
    if (shown < 3) return;
    DrawLabel(g, 2, "発見宝箱");
    DrawValue(g, 2, Language::LT("<0>個", report.player.reserveCasket_.Size()), 104);
}

void DrawAchieveGain(Graphics& g, const Report& report, bool counting) {
    const int points = report.form.achievePoint_;
    // Rounds down, but a gain never shows as nothing: 1 point of 300 would be 0 percent and is
    // shown as 1. No points at all give 0.
    const int percent = points > 0 ? std::max(Div(points * 100, report.island.achieveMax_), 1) : 0;
    // While counting, the number slides in from 95 to 175. The clip beginning at 174 hides it
    // until it reaches its place in the row.
    const int x = 175 + (counting ? Graph::Easing(-80, 0, Report::COUNT_UP_FRAMES, report.counter, 0) : 0);
    g.SetClip(174, 153, 36, 15);
    DrawCommon(g, x, 156, RESCOM_SEB_NUM_YELLOW_2, FRAME_NUM_PLUS);
    DrawNumber(g, RESCOM_SEB_NUM_YELLOW_2, percent, x + 8, 155, Graphics::ANCHOR_LEFT);
    DrawCommon(g, x + 8 + 8 * AppData::GetNumWidth(percent), 155, RESCOM_SEB_NUM2, FRAME_NUM2_PERCENT);
    g.ClearClip();
}

// In the picture above, as what a casket held.
void DrawMedals(Graphics& g, const Report& report) {
    // The box grows by the same counter as the sparkle. CountUpAchievement clears it when the
    // medals' phase begins, and WaitForKey leaves it alone, so the box stays open to the end.
    DrawPointContents(g, report, Player::GOLD, report.form.getGoldNum_);
    DrawGain(g, report.counter, 108, 50, 93, 46);
}

void DrawIslandRows(Graphics& g, const Report& report) {
    const Island& island = report.island;
    DrawLabel(g, 0, island.GetName());
    DrawCentered(g, report.form.text_, 151, GetTextY(0), 110, VALUE_COLOR);
    DrawLabel(g, 1, "開拓率");
    island.DrawClearAreaRatio(g, 125, GetRowY(1) + 4);
    DrawLabel(g, 2, "達成度");
    report.apdat.DrawMater(g, RESCOM_SEB_MATER, 129, 155, island.GetAchieveRatio());
    // During the pause the island is shown without the gain, which appears with STEP_ACHIEVE.
    if (report.step == Report::STEP_AREA_CHECK) return;
    // The step has to be tested too: an island that fills up ends the count while the phase is
    // still ACHIEVE_COUNT_UP, and the number must then stand still.
    const bool counting = report.step == Report::STEP_ACHIEVE && report.phase == Report::ACHIEVE_COUNT_UP;
    DrawAchieveGain(g, report, counting);
    if (!counting && report.form.getGoldNum_ > 0) DrawMedals(g, report);
}

}  // namespace

void SubForm::DrawSearchEnd(Graphics& g) {
    const Report report{*this};
    AddDecideTouch();
    if (report.step == Report::STEP_END_TITLE) return DrawRibbon(g, report);
    if (report.step == Report::STEP_WINDOW_OPEN) {
        DrawMoveWindow(g, TITLE, WINDOW_OFFSET_Y, REPORT_WIDTH, REPORT_HEIGHT, report.counter, 15, true);
        return;
    }
    const auto [x, y] = DrawMoveWindow(g, TITLE, WINDOW_OFFSET_Y, REPORT_WIDTH, REPORT_HEIGHT, true);
    // Everything from here on is placed from the corner that DrawMoveWindow gave back.
    g.SetOrigin(x, y);
    DrawScene(g, report);
    DrawBars(g, report);
    // Relies on the order of the steps: the pause, the gain and the end must come after all steps
    // that show the run. While the bars open, neither set of rows is drawn.
    if (report.step >= Report::STEP_AREA_CHECK) {
        DrawIslandRows(g, report);
    } else if (report.step != Report::STEP_BAR_OPEN) {
        DrawRunRows(g, report);
    }
    // The arrow is on for eight frames and off for the next eight.
    if (report.step == Report::STEP_END && frame_ / 8 % 2 == 0)
        DrawCommon(g, 201, 172, RESCOM_SEB_MINI_ARW, FRAME_ARROW_DOWN);
}

}  // namespace sorel::game
