/*
 * Paints the window about one island. SubForm::DrawIslandInfo builds an Info from the form in
 * every frame and hands it to the helpers, which read it and change nothing but the drawing state
 * and the touch areas they register. After the frame and header, the form's step decides the rest:
 * the send-off replaces the whole body, while the other steps show a card, its figures, a message
 * and the commands. The list of investments comes last, as it lies on top of that card.
 */
#include "game/ids/Balloons.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResEvent.h"
#include "game/ids/ResGame.h"
#include "game/ids/ResWorldChip.h"
#include "game/island/map/WorldMap.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Character.h"
#include "game/state/data/Island.h"
#include "game/subscreens/ScreenParts.h"
#include "game/subscreens/islands/IslandInfo.h"
#include "game/subscreens/islands/IslandWindows.h"

namespace sorel::game {

namespace {

using Info = IslandInfo;

constexpr int WIDTH = 223, HEIGHT = 174;
constexpr int CENTER_X = 111, COMMAND_Y = 155;
constexpr int MESSAGE_WIDTH = 185;

AppData& Game() { return AppData::GetInstance(); }

// The digits end at `right` and the money sign follows one pixel behind them. The sign comes from
// the same picture set as the digits, so it takes on their colour.
void DrawMoney(Graphics& g, int digits, int amount, int right, int y) {
    Game().DrawCommaNum(g, digits, amount, right, y, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, right + 1, y, digits, FRAME_NUM_MONEY);
}

// The three special kinds of island take their icon from GameForm; the others are told apart only
// by whether they are a foreign town.
int GetIcon(const Info& info) {
    const Island& island = info.island;
    if (island.pirateShipFlag_ == YES || island.colosseumFlag_ == YES || island.homeIsland_ == YES) {
        return GameForm::GetIslandIcon(&island);
    }
    return info.IsForeignTown() ? RESGAME_SEB_ICON_INHABITED_ISLAND : RESGAME_SEB_ICON_EMPTY_ISLAND;
}

void DrawHeader(const Info& info, Graphics& g) {
    Game().resGame_->DrawSeb(g, 23, 38, GetIcon(info), 0);
    DrawTextIn(g, info.island.GetName(), 38, 25, 80, COLOR_FONT_BROWN);
    DrawTextIn(g, "開拓", 120, 26, 42, COLOR_FONT_BROWN, Graphics::ANCHOR_RIGHT);
    info.island.DrawClearAreaRatio(g, 164, 26);
}

// --- The card ---

// Those who haven't been met yet are silhouettes.
void DrawResidents(const Info& info, Graphics& g) {
    const int half = info.residents.Size() / 2;
    for (int i = 0; i < info.residents.Size(); i++) {
        const Character& resident = *info.residents[i];
        // Pushed and popped for each resident, so that the flat colour of one silhouette doesn't
        // spill over to the next.
        g.PushBlendMode(resident.find_ == YES ? Graphics::BLEND_NONE : Graphics::BLEND_COLOR, Rgb(0x36424E));
        resident.Draw(g, (i - half) * 15 + 52 + (half % 2 == 0 ? 7 : 0), 95, RESBODY_SEB_WALK_DOWN, 0);
        g.PopBlendMode();
    }
}

// Runs as the callback of DrawIslandCard, inside its clip, so the sea and the islands may overrun
// the picture's edge.
void DrawPortrait(const Info& info, Graphics& g) {
    const bool ship = info.island.pirateShipFlag_ == YES;
    Game().resWorldChip_->DrawSeb(g, 7, 46, RESWORLDCHIP_SEB_OPEN_SEA, 0);
    Game().worldMap_->DrawIslandGroup(g, *info.form.wChip_, ship ? 43 : 47, ship ? 70 : 66);
    if (info.IsForeignTown()) DrawResidents(info, g);
}

void DrawFigures(const Info& info, Graphics& g) {
    constexpr int LABEL_X = 95, PERCENT_X = 196;
    // A foreign town has its investment total on two lines at 67 and 83, so the achievement row
    // moves up to 51. Without that total the row stands alone at 67.
    const int y = info.IsForeignTown() ? 51 : 67;
    const int percent = info.island.GetAchieveRatio();
    DrawTextIn(g, "達成", LABEL_X, y - 2, 34, COLOR_FONT_BROWN);
    Game().DrawMater(g, RESCOM_SEB_MATER, 127, y, percent);
    DrawNumber(g, RESCOM_SEB_NUM2, percent, PERCENT_X, y, Graphics::ANCHOR_RIGHT);
    DrawCommon(g, PERCENT_X, y, RESCOM_SEB_NUM2, FRAME_NUM2_PERCENT);
    if (!info.IsForeignTown()) return;
    DrawTextIn(g, "投資", LABEL_X, 67, 100, COLOR_FONT_BROWN);
    DrawMoney(g, RESCOM_SEB_NUM_BLUE, info.island.GetTotalInvestMoney(), 182, 83);
}

void DrawInvestments(const Info& info, Graphics& g) {
    for (const int kind : info.kinds) {
        // The cell follows from the kind, not from its place in the list, so a kind that is not
        // listed leaves a gap and the others stay put. Kind 3 lands in the right column of the
        // second row: x = 20 + 95 = 115, y = 108 + 19 = 127.
        const int x = 20 + 95 * (kind % 2), y = 108 + 19 * (kind / 2);
        DrawTextIn(g, Island::investNames_[kind], x, y, 28, COLOR_FONT_BROWN);
        DrawInvestSteps(g, info.island, kind, info.island.investEnventStep_[kind], x + 29, y + 1);
        // Uses the same pitch of 11 pixels as DrawInvestSteps; change both together, or the mark
        // will run into the pips. With four steps it stands at x + 74.
        const int behind = x + 30 + 11 * info.island.investEnvent_[kind].Length();
        if (info.island.IsInvestMax(kind)) DrawCommon(g, behind, y + 2, RESCOM_SEB_MAX, 0);
    }
}

// The first case that fits wins. The ship, the colosseum and the home island come before
// CanInvest, so their single line is shown in place of the investments; the two-line text is left
// for islands that fit none of these.
void DrawMessage(const Info& info, Graphics& g) {
    const auto say = [&](const char* text, int y) {
        DrawCentered(g, text, CENTER_X, y, MESSAGE_WIDTH, COLOR_FONT_BROWN);
    };
    if (info.island.pirateShipFlag_ == YES) return say("謎の帆船が出没しています", 117);
    if (info.island.colosseumFlag_ == YES) return say("謎の島が出現しました", 117);
    if (info.island.homeIsland_ == YES) return say("あなたの島", 117);
    if (info.CanInvest()) return DrawInvestments(info, g);
    say(info.IsForeignTown() ? "未開の島" : "人が住んでいない", 109);
    say(info.IsForeignTown() ? "誰か住んでいるかも…" : "無人の島", 127);
}

// --- The commands ---

bool IsChoosing(const Info& info) { return info.form.processStep_ == Info::ISLAND_INFO_STEP_SELECT; }
// IsTravelling takes no island, so a journey to anywhere counts, not only one to this island. A
// visited island is never under way here, which keeps its command usable during a journey.
bool IsUnderWay(const Info& info) { return !info.IsVisited() && (info.IsTripIsland() || Info::IsTravelling()); }

const char* GetGoLabel(const Info& info) {
    if (info.IsVisited()) return "様子を見る";
    return IsUnderWay(info) ? "移動中" : "探検する";
}

// For a window with a single command: there is nothing to choose between, so the one flag sets the
// colour and both of DrawCommand's switches.
void DrawOnlyCommand(const Info& info, Graphics& g, const char* label, bool active) {
    g.SetColor(active ? AppData::COLOR_FONT_BLACK : AppData::COLOR_FONT_GRAY);
    info.form.DrawCommand(g, label, CENTER_X, COMMAND_Y, Graphics::ANCHOR_CENTER, active, active, SubForm::Click());
}

void DrawCommandWithFee(const Info& info, Graphics& g) {
    const int textWidth = g.StringWidth(GetGoLabel(info));
    // The bar grows with the label and stays centred; the 38 extra pixels hold the medal and the
    // price. A label 42 wide gives a bar 80 wide from x = 71, with the label at 75, the medal at
    // 121 and the price at 139.
    const Rect bar(CENTER_X - (textWidth + 38) / 2, COMMAND_Y - 1, textWidth + 38, 14);
    // Only the colour of the price depends on this. The bar and its touch area are the same for a
    // player who can't pay.
    const bool affordable = Game().player_->GetGoldPoint() >= Info::COLOSSEUM_COST;
    SubForm::FillCommandArea(g, true, bar.X, bar.Y, bar.Width, bar.Height, false, {});
    DrawCommon(g, bar.Right() + 7, COMMAND_Y + 6, RESCOM_SEB_FINGER_L);
    // The touch area is larger than the bar, by 12 pixels at each side and 8 above and below.
    SubForm::AddFillTouch(g, bar.X - 12, bar.Y - 8, bar.Width + 24, bar.Height + 16);
    g.DrawString(GetGoLabel(info), bar.X + 4, COMMAND_Y, Graphics::ANCHOR_LEFT, AppData::COLOR_COMMAND_TEXT);
    DrawCommon(g, bar.X + textWidth + 8, bar.Y - 1, RESCOM_SEB_RESEARCH_POINT_ICON, FRAME_POINT_MEDAL);
    DrawNumber(g, affordable ? RESCOM_SEB_NUM_BLUE : RESCOM_SEB_NUM_RED, Info::COLOSSEUM_COST, bar.X + textWidth + 26,
               bar.Y + 2);
}

void DrawBothCommands(const Info& info, Graphics& g) {
    constexpr int INVEST_X = 46, GO_X = 132;
    const auto draw = [&](const char* label, int x, int command, bool active) {
        // A touch carries the command's number in VALUE_1. It is handed on only in the select
        // step; in other steps, such as with the list of investments open, the button gets an
        // empty TouchCommand.
        const TouchCommand touch = SubForm::Drug(SubForm::Tv(GameView::VALUE_1, command));
        const bool chosen = info.command == command;
        g.SetColor(active ? AppData::COLOR_FONT_BLACK : AppData::COLOR_FONT_GRAY);
        info.form.DrawCommand(g, label, x, COMMAND_Y, active && chosen, chosen && IsChoosing(info),
                              IsChoosing(info) ? touch : TouchCommand{});
    };
    draw("投資する", INVEST_X, Info::COMMAND_INVEST, true);
    // A trip abroad greys out a new exploration, but not a look at an island already visited.
    draw(GetGoLabel(info), GO_X, Info::COMMAND_GO, info.IsVisited() || !Info::IsTripAbroad());
}

// The order matters: the home island is settled first, and the fee is shown only while the
// colosseum is neither visited nor being travelled to. After that it falls through to the usual
// commands without a price.
void DrawCommands(const Info& info, Graphics& g) {
    if (info.island.homeIsland_ == YES) return DrawOnlyCommand(info, g, "様子を見る", true);
    if (info.island.colosseumFlag_ == YES && !info.IsVisited() && !IsUnderWay(info)) return DrawCommandWithFee(info, g);
    if (info.CanInvest()) return DrawBothCommands(info, g);
    DrawOnlyCommand(info, g, GetGoLabel(info), !IsUnderWay(info));
}

// --- The list of investments ---

constexpr int INVEST_ROW_HEIGHT = 15;

void DarkenWindow(Graphics& g) {
    if (!Game().CheckQuality()) return;
    // Black at 128 and the window at 127 of 255 leave about half the brightness: a channel of 200
    // ends near 100. The call without arguments below puts the normal mode back.
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    SubForm::FillRect(g, 0, 0, WIDTH, HEIGHT, Graphics::BLACK);
    g.SetRenderMode();
}

void DrawInvestRow(const Info& info, Graphics& g, int row) {
    const int kind = info.kinds[row], y = 40 + INVEST_ROW_HEIGHT * row;
    // A finished kind is never too dear, so neither CanPay nor GetCost is asked about a step that
    // doesn't exist.
    const bool complete = info.island.IsInvestMax(kind), tooDear = !complete && !info.CanPay(kind);
    SubForm::FillCommandArea(g, row == info.row, 16, y - 14, 117, INVEST_ROW_HEIGHT, false,
                             SubForm::Drug(SubForm::Tv(GameView::VALUE_2, row)));
    if (row == info.row) DrawCommon(g, 139, y - 6, RESCOM_SEB_FINGER_L);
    // Translations have the room up to the arrow.
    DrawTextIn(g, Island::investNames_[kind], 18, y - 12, SubForm::Jp() ? 24 : 30,
               tooDear ? Graphics::RED : AppData::COLOR_FONT_BLACK);
    DrawCommon(g, 54, y, RESCOM_SEB_UP_DOWN, FRAME_RISES);
    if (complete) {
        DrawCommon(g, 104, y - 11, RESCOM_SEB_MAX, 0);
    } else {
        DrawMoney(g, tooDear ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM_BLUE, info.GetCost(kind), 120, y - 11);
    }
}

// Needs at least one kind, since the selected one is looked up at once; the caller checks this.
void DrawInvestList(const Info& info, Graphics& g) {
    constexpr int LIST_WIDTH = 146;
    const int rowsHeight = INVEST_ROW_HEIGHT * info.kinds.Size(), kind = info.kinds[info.row];
    // Must come before SetOrigin, because it fills from 0, 0 over the size of the whole window.
    DarkenWindow(g);
    // Everything below is relative to the small box, which is centred on the screen. The box grows
    // with the rows: three make it 45 + 53 = 98 high. The origin is not put back, so nothing meant
    // for the large window may be drawn afterwards.
    g.SetOrigin((SubForm::SCREEN_WIDTH - LIST_WIDTH) / 2,
                SubForm::WINDOW_OFFSET_Y + (SubForm::SCREEN_HEIGHT - rowsHeight - 53) / 2);
    Game().DrawMiniWindow(g, 0, 0, LIST_WIDTH, rowsHeight + 53);
    DrawTextIn(g, "現在", 31, 7, 28, AppData::COLOR_FONT_BLUE);
    DrawInvestSteps(g, info.island, kind, info.island.investEnventStep_[kind], 61, 8);
    Game().DrawBox(g, 11, 23, 127, rowsHeight + 7);
    for (int row = 0; row < info.kinds.Size(); row++) DrawInvestRow(info, g, row);
    DrawCentered(g, Island::investExplain_[kind], 73, rowsHeight + 35, LIST_WIDTH - 8, AppData::COLOR_FONT_BLUE);
}

// --- The send-off ---

void DrawAirfield(const Info& info, Graphics& g) {
    constexpr int GROUND_Y = 110;
    // Drawn in both branches, but in a different order: behind the helicopter while it waits, in
    // front of it once it has taken off.
    const auto drawScenery = [&] { DrawWindowItem(g, 84, 50, RESWINDOW_LANDING_PLACE); };
    // Cuts the helicopter off at the picture's edge as it rises, instead of letting it fly over
    // the header.
    g.PushClip(21, 45, 180, 80);
    info.form.resEvent_->DrawSeb(g, 21, 45, RESEVENT_SEB_BACKDROP, FRAME_MEADOW_BACK);
    if (info.sendOff == Info::SEEING_OFF) {
        drawScenery();
        SubForm::DrawHeli(g, CENTER_X, GROUND_Y, 0, info.rotor);
        Game().resGame_->DrawSeb(g, 130, 114, RESGAME_SEB_OPERATOR, 0);
        // The balloon bobs by one pixel, changing every 4 ticks: timer 0 to 3 gives y = 92, 4 to 7
        // gives 93.
        AppData::DrawBalloon(g, BALLOON_SYUPPATU, 130, 92 + info.timer / 4 % 2);
    } else {
        SubForm::DrawHeli(g, CENTER_X, GROUND_Y, info.lift, info.rotor);
        drawScenery();
    }
    g.PopClip();
}

void DrawSendOff(const Info& info, Graphics& g) {
    SubForm::AddDecideTouch();
    Game().DrawBox(g, 9, 41, 204, 109);
    DrawAirfield(info, g);
    DrawTextIn(g, "現金輸送団が出発しました。", 12, 131, 198, AppData::COLOR_FONT_BLUE, Graphics::ANCHOR_CENTER);
    // Stays grey until the helicopter is GONE, although the touch above is registered from the
    // first frame.
    DrawOnlyCommand(info, g, "了解", info.sendOff == Info::GONE);
}

}  // namespace

void SubForm::DrawIslandInfo(Graphics& g) {
    // Without a cell there is no island to show, and DrawPortrait dereferences wChip_.
    if (!wChip_) return;
    const Info info(*this);
    apdat_->DrawWindow(g, WIDTH, HEIGHT, WINDOW_OFFSET_Y, "島の情報", true);
    DrawHeader(info, g);
    if (processStep_ == Info::ISLAND_INFO_STEP_GO_ISLAND) return DrawSendOff(info, g);
    DrawIslandCard(g, [&] { DrawPortrait(info, g); });
    DrawFigures(info, g);
    DrawMessage(info, g);
    DrawCommands(info, g);
    // Drawn last to lie over the card. The check for an empty list protects the lookup of the
    // selected row.
    if (processStep_ == Info::ISLAND_INFO_STEP_INVEST_SELECT && !info.kinds.IsEmpty()) DrawInvestList(info, g);
}

}  // namespace sorel::game
