/*
 * Draws the victory screen from the step and counters that ProWin keeps, without moving them on.
 * DrawWin shows the telop first, then darkens the screen and draws the party window, which holds
 * the growing experience and at the end the levels. While level gains are shown, one member's
 * window lies over it. OpenWindow must come before a window's contents, because it moves the
 * origin to the corner that their coordinates count from. Movement is an easing over frame_ or a
 * winner's slideFrame, and clips hide what has not arrived yet.
 */
#include "base/math/Graph.h"
#include "game/battle/menus/MenuParts.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResWindow.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Skill.h"
#include "game/state/lib/ScopedClip.h"
#include "game/subscreens/companions/CompanionParts.h"

namespace sorel::game {
namespace {

using Winner = BattleCommand::Winner;

constexpr int WIDTH = 190, LEVEL_HEIGHT = 109;
constexpr int WHITE = AppData::DEF_COLOR_WHITE;

// Leaves the origin at its corner; false while it is still opening.
bool OpenWindow(const BattleCommand& menu, Graphics& g, const std::string& title, int height, int openingStep) {
    // In the opening step the size follows frame_. Later frame_ counts other things, so the full
    // FRAMES is passed to keep the window open.
    constexpr int FRAMES = BattleCommand::WIN_OPENING_FRAMES;
    const bool opens = menu.processStep_ == openingStep;
    const auto [left, top] =
        SubForm::DrawMoveWindow(g, title, 0, WIDTH, height, opens ? menu.frame_ : FRAMES, FRAMES, false);
    g.SetOrigin(left, top);
    return !opens;
}

void Darken(Graphics& g) {
    GameView& view = GameView::GetInstance();
    // Black adds no light of its own, so what shows is a weakened picture of the battle. The mode
    // is put back afterwards, or the windows would be blended too.
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    SubForm::FillRect(g, 0, 0, view.GetGameWidth() + 1, view.GetGameHeight() + 1, Rgb(0));
    g.SetRenderMode();
}

void DrawPortrait(Graphics& g, const Winner& winner, int x, int y) {
    Enemy& monster = *winner.fighter->model_;
    const int left = x + winner.slide;
    {
        // The clip stays in place while the picture moves by slide. At -60 the 30 wide panel
        // covers x - 50 to x - 20, wholly outside the clip, and it comes in from the left.
        const ScopedClip clip(g, x + 10, y + 20, 30, 30);
        SubForm::FillRect(g, left + 10, y + 20, 30, 30, winner.fighter->IsDead() ? Rgb(0x555CBC) : Rgb(0x99ACED));
        monster.Draw(g, left + 25, y + (monster.size_ == Enemy::SIZE_L ? 68 : 48), 0, winner.seb, winner.frame);
    }
    // The balloon is larger than the portrait, so it is drawn after the block has ended the small
    // clip, within one about the size of the window.
    if (!winner.fighter->IsDead()) return;
    const ScopedClip clip(g, x + 1, y + 1, 188, 185);
    AppData::DrawBalloon(g, BALLOON_OOKEGA, left + 25, y + 52);
}

// The gauge is full a little before the next level.
int GetExpRatio(const Enemy& monster) {
    // workExp_ is in hundredths, so the level's bounds are multiplied by 100. For a level from 100
    // to 300 and a workExp_ of 20000, that is 10000 * 105 / 20000, about 52. The factor 105 fills
    // the gauge at roughly 95 percent, and the clamp holds it there. 64 bits leave room for the
    // products.
    const int64_t reached = Enemy::GetLvExp(monster.Lv_), step = Enemy::GetLvExp(monster.Lv_ + 1) - reached;
    return static_cast<int>(AppData::Clamp(Div((monster.workExp_ - 100 * reached) * 105, 100 * step), 0, 100));
}

void DrawExperience(const BattleCommand& menu, Graphics& g, const Winner& winner, int x, int y) {
    AppData& apdat = AppData::GetInstance();
    // Uses the same frame and easing as the portrait, so a member's number and gauge arrive
    // together with it.
    const auto slid = [&](int from) {
        return x + Graph::Easing(from, 0, BattleCommand::WIN_SLIDE_FRAMES, winner.slideFrame, 80);
    };
    // Drawn before the clip below is set, as the mark begins 8 above the clip's top edge.
    if (menu.processStep_ == BattleCommand::WIN_ADD_EXP && winner.levels > 0 && companions::IsBlinkOn(menu.value1_)) {
        DrawCommon(g, x + 42, y + 20, RESCOM_SEB_LEVELUP, 0);
    }
    const ScopedClip clip(g, x + 41, y + 28, 50, 20);
    // The fallen have a share of 0 and get no number, but their gauge is still drawn.
    if (winner.exp > 0) {
        DrawCommon(g, slid(-50) + 41, y + 31, RESCOM_SEB_NUM_BLUE, FRAME_NUM_PLUS);
        apdat.DrawNumImage(g, RESCOM_SEB_NUM_BLUE, winner.exp, slid(-50) + 50, y + 30);
    }
    AppData::DrawMater(g, *apdat.resWindowItem_, RESWINDOW_EXP_GAUGE, slid(-51) + 41, y + 40,
                       GetExpRatio(*winner.fighter->model_));
}

void DrawLevel(Graphics& g, const Winner& winner, int x, int y) {
    AppData& apdat = AppData::GetInstance();
    const Enemy& monster = *winner.fighter->model_;
    DrawCommon(g, x + 42, y + 30, RESCOM_SEB_LEVEL, 0);
    // The level is yellow for who has just gained one, blue for the others.
    apdat.DrawNumImage(g, winner.levels > 0 ? RESCOM_SEB_NUM_YELLOW_2 : RESCOM_SEB_NUM_BLUE, monster.Lv_, x + 58,
                       y + 29);
    if (monster.ChekcLimit()) DrawCommon(g, x + 76, y + 27, RESCOM_SEB_LOCK_MARK, 0);
}

void DrawPartyWindow(const BattleCommand& menu, Graphics& g) {
    constexpr int PER_COLUMN = 5, PITCH = 32;
    // The height follows the members within limits: one gets room for two, 2 * 32 + 27 = 91, and
    // seven get the full column, 187.
    const int height = std::clamp(menu.vec_.Size(), 2, PER_COLUMN) * PITCH + 27;
    const bool over = menu.processStep_ == BattleCommand::WIN_LOOK_LV;
    static const std::string OVER = "戦闘終了", GAINS = "経験値ゲット!";
    if (!OpenWindow(menu, g, over ? OVER : GAINS, height, BattleCommand::WIN_WINDOW_OPEN)) return;
    for (int i = 0; i < menu.vec_.Size(); i++) {
        // Fills downwards first: member 6 stands in the second column, second row, at x 86 and y
        // 32.
        const int x = i / PER_COLUMN * 86, y = i % PER_COLUMN * PITCH;
        DrawPortrait(g, menu.vec_[i], x, y);
        over ? DrawLevel(g, menu.vec_[i], x, y) : DrawExperience(menu, g, menu.vec_[i], x, y);
    }
    if (menu.blink_ && (over || menu.processStep_ == BattleCommand::WIN_ADD_EXP)) {
        companions::DrawGoOnMark(g, menu.value1_, 178, height - 9);
    }
}

// Starts depth pixels below its place and reaches it when the count ends, so a greater depth means
// a faster climb.
int Rise(int depth, int frame) { return Graph::Easing(depth, 0, BattleCommand::WIN_COUNT_FRAMES, frame, 80); }

void DrawGains(Graphics& g, const Winner& winner, int frame) {
    for (int i = 0; i < std::ssize(companions::GAIN_NAMES); i++) {
        // Two to a row: number 3 stands at x 107, y 53.
        const int x = 23 + 84 * (i % 2), y = 36 + 17 * (i / 2);
        companions::DrawGainName(g, companions::GAIN_NAMES[i], x, y);
        const int param = 2 * i;  // each is followed by its limit
        // Compared with the values noted in InitWin, so several levels gained at once appear as
        // one sum. What did not grow keeps its name without a number.
        const int gain = winner.fighter->model_->defParam_[param] - winner.paramsBefore[param];
        if (gain < 1) continue;
        // The clip covers just the number's own place, so it stays hidden while still below. Later
        // ones start deeper, 20, 40, 60, and so come into view one after another.
        const ScopedClip clip(g, x + 40, y - 6, 41, 20);
        g.DrawString(fmt::format("+{}", gain), x + 42, y + Rise(20 * i + 20, frame), Graphics::ANCHOR_DEFAULT, WHITE);
    }
}

void DrawLevelWindow(const BattleCommand& menu, Graphics& g) {
    AppData& apdat = AppData::GetInstance();
    const Winner& winner = menu.vec_[menu.focus_];
    const Enemy& monster = *winner.fighter->model_;
    if (!OpenWindow(menu, g, *winner.fighter->GetName(), LEVEL_HEIGHT, BattleCommand::WIN_LVUP_WINDOW_OPEN)) return;
    if (monster.IsGrowUp()) DrawCommon(g, -13, 10, RESCOM_SEB_GROW_UP, 0);
    g.DrawString(*Filled("LV <0>になった", monster.Lv_), WIDTH / 2, 19, Graphics::ANCHOR_CENTER, WHITE);
    DrawGains(g, winner, menu.frame_);
    if (menu.blink_) companions::DrawGoOnMark(g, menu.value1_, 179, 100);
    // A longer list than InitWin noted means that something was learnt. The last entry is the one
    // named, even if there are several new ones.
    if (monster.skill_.Size() <= winner.skillsBefore) return;
    const Skill& learnt = apdat.skillList_[monster.skill_[monster.skill_.Size() - 1][Enemy::SKILL_ID]];
    const ScopedClip clip(g, 0, 83, WIDTH, 22);
    DrawTextIn(g, *Filled("<0>を覚えた", learnt.name_), 17, 87 + Rise(120, menu.frame_), 156, WHITE,
               Graphics::ANCHOR_CENTER);
}

}  // namespace

void BattleCommand::DrawWin(Graphics& g) {
    SubForm::AddDecideTouch();
    if (!form_->IsExAutoBattle()) form_->DrawTelop(g);
    if (processStep_ == WIN_TELOP) return;
    // The origin goes back to the screen's corner, so that the darkening covers the whole of it.
    g.SetOrigin(0, 0);
    Darken(g);
    DrawPartyWindow(*this, g);
    if (processStep_ == WIN_LVUP_WINDOW_OPEN || processStep_ == WIN_LVUP_CHECK) DrawLevelWindow(*this, g);
}

}  // namespace sorel::game
