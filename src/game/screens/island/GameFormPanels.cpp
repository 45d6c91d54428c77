/*
 * Draws the fixed panels of the island screen: date, clock and money at the top, the research
 * points, the island's name, the choice of a map and the announcement of a trophy. The GameForm
 * methods read the player, the save data and the form's own state, work out positions from the
 * view's width, and hand plain values to the small helpers above them. The top bar is redrawn only
 * when something in it may have changed. The island's name counts its own remaining time down,
 * while the trophy announcement merely reads its step and frame from the player's queue.
 */
#include <algorithm>

#include "base/math/Graph.h"
#include "core/Guard.h"
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/island/player/Player.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/data/Island.h"
#include "game/state/data/Trophy.h"
#include "game/subscreens/SubForm.h"
#include "host/input/Input.h"
#include "storage/ResourceManager.h"
#include "text/language/FilledText.h"
#include "text/layout/TextLayout.h"

namespace sorel::game {
namespace {

// The side of the square that the layout was measured in; half the difference to the real width
// moves such a picture to the middle.
constexpr int SQUARE = GameView::DESIGN_SIZE;
constexpr int RIGHT = Graphics::ANCHOR_RIGHT;
constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// --- The top bar ---

void DrawUpInfoBar(Graphics& g, const ResourceManager& package, int width) {
    // The bar is one sprite sequence whose frames are its three pieces, so these values must
    // follow the order of the frames.
    enum { LEFT_CAP, MIDDLE, RIGHT_CAP };
    const Seb& bar = *package.seb[RESGAME_SEB_UPINFOBAR];
    // A length below the piece's own width cuts it off on the right instead of squeezing it.
    const auto draw = [&](const Sprite& piece, int x, int length) {
        g.DrawImage(package.GetImage(piece.TexId()), x + piece.X(), piece.Y(), piece.U(), piece.V(), length, piece.H());
    };
    const Sprite left = bar.GetSprite(LEFT_CAP, 0), middle = bar.GetSprite(MIDDLE, 0),
                 right = bar.GetSprite(RIGHT_CAP, 0);
    // Where the right cap begins. On a view too narrow for both caps it stays behind the left one
    // rather than sliding over it.
    const int end = std::max(width - right.W(), left.W());
    draw(left, 0, left.W());
    // The last piece is cut to fit: with caps of 10, a middle of 50 and a width of 240, end is
    // 230, and the piece at 210 is drawn 20 wide. A middle without width would never advance x,
    // hence the second condition.
    for (int x = left.W(); x < end && middle.W() > 0; x += middle.W()) draw(middle, x, std::min(middle.W(), end - x));
    draw(right, end, right.W());
}

void DrawDate(Graphics& g, AppData& data, int year, int month) {
    enum { WORD_YEAR, WORD_MONTH };
    data.resGame_->DrawSeb(g, 1, 2, RESGAME_SEB_SEASON_ICON, data.GetTimeZone());
    // Year and month are aligned on their right edge at 43, so the words beside them keep their
    // place whatever the number of digits.
    data.DrawNumImage(g, RESCOM_SEB_NUM_MINI, year, 43, 1, 0, RIGHT);
    data.resGame_->DrawSeb(g, 45, 0, RESGAME_SEB_DAY, WORD_YEAR);
    data.DrawNumImage(g, RESCOM_SEB_NUM3, month, 43, AppData::IsKO() ? 11 : 9, 0, RIGHT);
    data.resGame_->DrawSeb(g, 46, 12, RESGAME_SEB_DAY, WORD_MONTH);
}

// In steps of ten minutes.
void DrawClock(Graphics& g, AppData& data, int hour, int minute) {
    data.DrawNumImage(g, RESCOM_SEB_NUM2, hour, 84, 10, 0, RIGHT);
    data.resCom_->DrawSeb(g, 85, 10, RESCOM_SEB_NUM2, FRAME_NUM2_COLON);
    // Division drops the last digit and a fixed zero replaces it: 37 becomes "30", and 7 becomes
    // "00" with both digits.
    data.DrawNumImage(g, RESCOM_SEB_NUM2, std::to_string(minute / 10) + "0", 105, 10, 0, RIGHT);
}

// Its gauge grows by a pixel for each tenth, and turns red when the purse is full.
void DrawPurse(Graphics& g, AppData& data, int kind, int right, int y) {
    constexpr int GAUGE_HEIGHT = 10;
    data.resCom_->DrawSeb(g, right - 41, y, RESCOM_SEB_RESEARCH_POINT_ICON, kind);
    data.DrawNumImage(g, RESCOM_SEB_NUM4, data.player_->GetResearchPoint(kind), right - 1, y + 2, 0, RIGHT);
    g.FillRect(right, y + 2, 2, GAUGE_HEIGHT, Rgb(0x3A2004));
    const int percent = data.player_->GetResearchPointRatio(kind);
    // Rounded down: 37 percent gives 3 pixels, and below 10 percent no gauge is drawn. The bar
    // grows from the bottom, so 3 pixels start at y + 9.
    const int height = percent * GAUGE_HEIGHT / 100;
    if (height > 0)
        g.FillRect(right, y + 2 + GAUGE_HEIGHT - height, 2, height, percent < 100 ? Rgb(0x23FF6D) : Graphics::RED);
}

// --- The choice of a map ---

void DrawMapStrip(Graphics& g, AppData& data, int x, int y, int width) {
    if (data.CheckQuality()) g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    g.FillRect(x, y, width, 48, Rgb(0x3F95D3));
    for (const int line : {y + 2, y + 45}) g.DrawLine(0, line, width, line, 1, Rgb(0x9EECFF));
    // Back to the normal mode, or whatever is drawn next would be blended too. It does no harm
    // when the mode was not changed.
    g.SetRenderMode();
}

// The texts are static, so the returned reference stays valid. A type that is neither home nor
// search gets the caption of the chart.
const std::string& GetMapCaption(int mapType) {
    static const std::string HOME = "自分の島を見ます", PARTY = "派遣中のﾒﾝﾊﾞｰを追います", CHART = "周辺の島を見ます";
    if (mapType == Player::MAP_TYPE_HOME) return HOME;
    return mapType == Player::MAP_TYPE_SEARCH ? PARTY : CHART;
}

void DrawMapTile(Graphics& g, AppData& data, int x, int y, int pitch, int index, bool chosen) {
    constexpr int REACH = 40;
    g.DrawRect(x + 2, y + 6, 33, 33, Rgb(chosen ? 0x98A48F : 0x527B87));
    g.DrawRect(x + 2, y + 6, 32, 32, Rgb(chosen ? 0xECFFDF : 0x80C0D2));
    g.DrawLine(x + 3, y + 7, x + 33, y + 7, 1, Rgb(chosen ? 0xCBD9B8 : 0x07B2E5));
    g.FillRect(x + 3, y + 8, 31, 30, Rgb(chosen ? 0x4EDA00 : 0x068BB5));
    // With a mouse the touch area fills most of the space between tiles: a pitch of 44 adds 5 on
    // both sides and makes it 43 wide, a pitch of 56 adds 11 and makes it 55. Neighbouring areas
    // do not overlap, apart from the margin.
    const int gap = host::Input::GetInstance().IsMouse() ? (pitch - 33) / 2 : 0;  // a click there would close the strip
    GameView::AddTouch(g, GameView::ID_DLGSEL, x + 2 - gap, y + 6, 33 + 2 * gap, 33,
                       MyFormBase::Tv(GameView::VALUE_GAME_MAP_CHANGE_SELECT, index),
                       TouchOption::Create()->Margin(REACH, REACH, REACH, REACH));
    data.resGame_->DrawSeb(g, x + 6, y + 9, RESGAME_SEB_MAPCHANGE, index);
    if (!chosen) return;
    data.resCom_->DrawSeb(g, x, y + 24, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_LEFT);
    data.resCom_->DrawSeb(g, x + 43, y + 24, RESCOM_SEB_SCROLL_ARROW, FRAME_ARROW_RIGHT);
}

// --- A trophy is announced ---

void DrawTrophyEventBox(Graphics& g, AppData& data, int x, int y) {
    // Three outlines, each a pixel further in than the last, with the fill taking what is left
    // inside.
    g.DrawRect(x, y, 104, 71, Rgb(0x0A70D0));
    g.DrawRect(x + 1, y + 1, 102, 69, Rgb(0x22D2FD));
    g.DrawRect(x + 2, y + 2, 100, 67, Rgb(0x1D92F4));
    SubForm::FillRect(g, x + 3, y + 3, 99, 66, Rgb(0x64A7FF), Rgb(0x1985EB), 2);
    data.resGame_->DrawSeb(g, x + 3, y + 20, RESGAME_SEB_TROPHY_GET, 0);
}

// caption: null while there is none.
void DrawTrophyTexts(Graphics& g, const std::string& name, const char* caption, int x, int y) {
    static const TextFormat NAME("8,,"), CAPTION(",,+2");
    // Outside English the current size is pushed again, so that the pop below has its partner in
    // both cases.
    g.PushFont(MyFormBase::En() ? 8 : g.GetFont().GetSize());
    // Runs when the function ends, after both texts, on whatever path it is left.
    const Guard pop([&] { g.PopFont(); });
    TextLayout::Draw(NAME, g, name, x, y + 3, 103, 15, Graphics::WHITE, 1, CENTERED, false);
    if (caption) g.DrawString(CAPTION, *Filled(caption), x + 52, y + 55, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

}  // namespace

// The bar's picture keeps what was drawn into it, but not its texts.
void GameForm::UpdateOffscreenTopBar(Graphics& g) {
    const Array<int>& save = apdat_->save_->ints;
    const int year = save[SAVEI_YEAR], month = save[SAVEI_MONTH];
    const int hour = save[SAVEI_SEC] / TIME_HOUR, minute = save[SAVEI_SEC] % TIME_HOUR / TIME_MINUTE;
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    const int64_t money = apdat_->player_->GetMoney();

    // The two tuples must list the same values in the same order. Since shown refers to the
    // members, one assignment below stores all six.
    const auto now = std::tuple(year, month, hour, money, width, height);
    auto shown = std::tie(offYear_, offMonth_, offHour_, offMoney_, oldGameWidth_, oldGameHeight_);
    // The minute is not among the compared values: the clock shows only tens, so a redraw while
    // the minute is a multiple of ten is enough. Minute 40 redraws, 41 to 49 do not unless
    // something else changed. During a fade the bar is redrawn on each call.
    if (shown != now || minute % 10 == 0 || refreshTopBar_ || fadeType_ != FADE_NONE) {
        shown = now;
        refreshTopBar_ = false;
        DrawUpInfoBar(g, *apdat_->resGame_, width);
        DrawDate(g, *apdat_, year, month);
        DrawClock(g, *apdat_, hour, minute);
    }
    g.DrawString(AppData::CommaSeparate(money) + LT("Ｇ"), width - 5, 7, RIGHT, Graphics::WHITE);
}

void GameForm::DrawPointPanel(Graphics& g) {
    constexpr int PITCH = 45;
    const int right = view_->GetGameWidth();
    ResourceManager& package = *apdat_->resGame_;
    package.DrawSeb(g, right - package.seb[RESGAME_SEB_POINT_BAR]->GetBoundingRect().Width, VIEW_Y,
                    RESGAME_SEB_POINT_BAR, 0);
    for (const int kind : {Player::FOOD, Player::WOOD, Player::GOLD}) {
        // The constants' values set the places: GOLD stands at right - 3, and a kind one lower
        // stands 45 pixels further left. Renumbering them would move the purses.
        DrawPurse(g, *apdat_, kind, right - 3 - PITCH * (Player::GOLD - kind), VIEW_Y);
    }
}

void GameForm::DrawIslandName(Graphics& g) {
    constexpr int PLATE_LAYER = 0;
    if (showIslandNameTime_ <= 0) return;
    // The time is counted in draws, so the plate vanishes after as many calls as the field was set
    // to.
    showIslandNameTime_--;
    const int center = view_->GetGameWidth() / 2, left = center - 63;
    // The clip trims the plate alone and is lifted before the name and the icon are drawn.
    g.SetClip(left, 41, 122, 21);
    apdat_->resGame_->DrawSeb(g, left, 41, RESGAME_SEB_AREA_INFO, 0, PLATE_LAYER);
    g.ClearClip();
    const Ptr<Island> island = apdat_->player_->GetCurrentIsland();
    const std::string& name = island->GetName();
    TextLayout::Draw(g, name, center - 60, 46, 118, 12, AppData::COLOR_FONT_BLACK, 6, CENTERED, false);
    // The icon follows the length of the name: for a name 40 pixels wide it stands at center - 36.
    apdat_->resGame_->DrawSeb(g, center - g.StringWidth(name) / 2 - 16, 57, GetIslandIcon(island), 0);
}

void GameForm::DrawMapSelect(Graphics& g, int x, int y) {
    const int width = view_->GetGameWidth();
    // The list must not be empty, and mapChangeSelect_ must be a valid index into it.
    const int chosen = mapSelectList_[mapChangeSelect_];
    GameView::AddTouch(GameView::ID_KEYCLICK);
    DrawMapStrip(g, *apdat_, x, y, width);
    apdat_->resGame_->DrawSeb(g, (width - SQUARE) / 2 + 21, 59, RESGAME_SEB_MIDDLE_BAR, 0);
    g.DrawString(GetMapCaption(chosen), width / 2, 64, Graphics::ANCHOR_CENTER, Graphics::WHITE);

    const int tiles = mapSelectList_.Length();
    const int pitch = tiles == 3 ? 44 : 56;
    // Three tiles start at width / 2 - 17 - 22 - 19, which is 58 left of the middle; two start at
    // width / 2 - 28 - 19, which is 47 left of it.
    const int left = width / 2 - tiles % 2 * 17 - tiles / 2 * (pitch / 2) - 19;
    for (int i = 0; i < tiles; i++) DrawMapTile(g, *apdat_, left + i * pitch, y, pitch, i, i == chosen);
}

void GameForm::DrawTrophyEvent(Graphics& g, int ofsX, int ofsY) {
    constexpr int DROP_FRAMES = 10;
    const Player& player = *apdat_->player_;
    if (player.trophyEvent_.IsEmpty()) return;
    // Only the first event in the queue is shown; the others wait until it has been taken out
    // elsewhere.
    const Array<int>& event = *player.trophyEvent_.ElementAt(0);
    const int step = event[Player::TROPHY_EVENT_STEP], frame = event[Player::TROPHY_EVENT_FRAME];
    // A range test, so the steps shown must keep their values between TROPHY_SLIDE_IN and
    // TROPHY_CHEER.
    if (step < TROPHY_SLIDE_IN || step > TROPHY_CHEER) return;

    // The box is 104 wide, so at -105 it begins just outside the left edge; it comes to rest at 1
    // after 20 frames.
    const int x = ofsX + (step == TROPHY_SLIDE_IN ? Graph::Easing(-105, 1, 20, frame, 80) : 1);
    DrawTrophyEventBox(g, *apdat_, x, ofsY);
    const bool cheers = step == TROPHY_CHEER;
    const int pose = cheers ? RESBODY_SEB_JOY_JUMP_RIGHT : RESBODY_SEB_TALK_WAIT_RIGHT;
    // The jump is repeated by wrapping the frame at the animation's length; in the other steps the
    // figure holds frame 0.
    player.Draw(g, x + 32, ofsY + 50, pose, cheers ? Mod(frame, apdat_->resBody_->seb[pose]->GetMaxFrame()) : 0);
    if (step == TROPHY_SLIDE_IN) return;

    const Trophy& trophy = apdat_->trophyList_[event[Player::TROPHY_EVENT_INDEX]];
    // For frames 0 to 10 of this step the trophy comes down the last 5 pixels, and the caption is
    // held back until it has landed.
    const bool falls = step == TROPHY_DROP && frame <= DROP_FRAMES;
    trophy.Draw(g, x + 44, ofsY + 34 + (falls ? Graph::Easing(-5, 0, DROP_FRAMES, frame, 80) : 0), true);
    DrawTrophyTexts(g, trophy.name_, falls ? nullptr : cheers ? "NEW ﾄﾛﾌｨ獲得!!" : "条件達成", x, ofsY);
    // The effect runs at half speed and once only: one of 12 frames covers event frames 0 to 23.
    if (step == TROPHY_SPARKLE && frame / 2 < apdat_->GetEffectMaxFrame(RESEFFECT_SEB_GET_EFFECT)) {
        apdat_->DrawEffect(g, x + 52, ofsY + 41, RESEFFECT_SEB_GET_EFFECT, frame / 2);
    }
}

}  // namespace sorel::game
