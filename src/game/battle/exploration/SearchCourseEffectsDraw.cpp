// The short animations on an exploration's strip: how each kind looks.
#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/battle/exploration/SearchEffects.h"
#include "game/ids/Balloons.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/SearchEvent.h"
#include "game/state/lib/Sparkle.h"

namespace sorel::game {

namespace {

using namespace search;
using Effect = Array<int>;

enum { FRAME_CASKET_SHUT, FRAME_CASKET_OPEN };
constexpr int OUT_OF_SMOKE = 11;  // the frame of the smoke at which its contents appear

// Frames outside the table take its first or last height. That matters for a monster out of an
// opened casket, whose frame goes on counting until the battle is over: it rests at the last
// height.
int GetJumpHeight(int frame) { return SearchCourse::jumpTable_[std::clamp(frame, 0, SearchCourse::JUMP_FRAMES - 1)]; }

// Draws the effects of a run whose course begins at ofx, ofy.
class Painter {
public:
    Painter(Graphics& g, const SearchCourse& run, int ofx, int ofy) : g_(g), run_(run), ofx_(ofx), ofy_(ofy) {}

    // Draws one effect by its kind. A branch that draws at x_ and y_ must call Locate first, or it
    // would use the place of the effect drawn before. Unknown kinds draw nothing.
    void Draw(const Effect& effect) {
        switch (effect[EFFECT_KIND]) {
            case SearchCourse::EFF_TYPE_EMOTION:
                return DrawEmotion(effect[Emotion::ICON], effect[Emotion::FRAME]);
            case SearchCourse::EFF_TYPE_SMOKE:
                Locate<Spot>(effect);
                return apdat_.DrawEffect(g_, x_, y_, RESEFFECT_SEB_BIG_SMOKE, effect[Spot::FRAME]);
            case SearchCourse::EFF_TYPE_CHANGE_SMOKE:
                Locate<Spot>(effect);
                return DrawSmoke(effect[Spot::FRAME]);
            case SearchCourse::EFF_TYPE_APPER_SMOKE_ENEMY:
                return DrawSmokeEnemy(effect);
            case SearchCourse::EFF_TYPE_POP_EVENT_OBJ:
                return DrawFlyingObject(effect);
            case SearchCourse::EFF_TYPE_EFFECT:
                Locate<Animation>(effect);
                return apdat_.DrawEffect(g_, x_, y_, effect[Animation::SEB], effect[Animation::FRAME]);
            case SearchCourse::EFF_TYPE_GET_POINT:
                return DrawPoints(effect);
            case SearchCourse::EFF_TYPE_FIND_CASKET:
                return DrawDugCasket(effect);
            case SearchCourse::EFF_TYPE_OPEN_CASKET:
                return DrawOpenedCasket(effect);
            case SearchCourse::EFF_TYPE_EMOTION_2:
                Locate<PlacedEmotion>(effect);
                return apdat_.resCom_->DrawSeb(g_, x_, y_, RESCOM_SEB_FEEL_ICON, effect[PlacedEmotion::ICON]);
            case SearchCourse::EFF_TYPE_APPER_ENEMY:
                return DrawLeapingEnemy(effect);
            case SearchCourse::EFF_TYPE_CLEAR_FLAG:
                Locate<Spot>(effect);
                return apdat_.resGame_->DrawSeb(g_, x_, y_ + 4, RESGAME_SEB_GOAL_FLAG);
            case SearchCourse::EFF_TYPE_GET_CASKET:
                return DrawLiftedCasket(effect);
            case SearchCourse::EFF_TYPE_LV_UP:
                Locate<Spot>(effect);
                return DrawGain(effect[Spot::FRAME], 0, RESCOM_SEB_LEVELUP, -24, -6);
            default:
                return;
        }
    }

private:
    // Each kind has its own layout of fields, so the template argument says at which indexes this
    // one keeps its place. The place is counted from the course's start and turned into a screen
    // position here.
    template <class Kind>
    void Locate(const Effect& effect) {
        x_ = ofx_ + effect[Kind::X];
        y_ = ofy_ + effect[Kind::Y];
    }

    // Draws at the place last set by Locate. Callers use it after the contents, so that the smoke
    // covers what is coming out of it.
    void DrawSmoke(int frame) { apdat_.DrawEffect(g_, x_ - 40, y_ - 30, RESEFFECT_SEB_APPEAR_SMOKE, frame); }

    void DrawMonster(int kind, int dy, int height) {
        apdat_.enemyList_[kind].Draw(g_, x_, y_ + dy, height, RESENEMY_SEB_WALK_DOWN, 0);
    }

    // Shows nothing once the sparkle is over, though the effect may last longer: a lifted casket
    // stays up another 20 frames without it. The word joins the sparkle at SPARKLE_WORD_FRAME, not
    // from the start.
    void DrawGain(int frame, int sparkleDy, int word, int wordDx, int wordDy) {
        if (frame >= GetSparkleLength()) return;
        DrawSparkle(g_, x_, y_ + sparkleDy, frame);
        if (frame >= SPARKLE_WORD_FRAME) apdat_.resCom_->DrawSeb(g_, x_ + wordDx, y_ + wordDy, word);
    }

    void DrawEmotion(int icon, int frame) {
        // Taken from the walker's present place and not from the effect, so the icon follows him.
        const int x = ofx_ + run_.GetPlayerX();
        // Bobs by one pixel every four frames, as the integer divisions cancel out in turn: frame
        // 0 gives -19, frame 4 gives -20, frame 8 gives 2 - 2 - 19 = -19 again.
        const int y = ofy_ + frame / 8 * 2 - frame / 4 - 19;
        if (icon == SearchCourse::EMOTION_HUNGRY) return AppData::DrawBalloon(g_, BALLOON_ONAKA_SUITA, x, y);
        apdat_.resCom_->DrawSeb(g_, x, y, RESCOM_SEB_FEEL_ICON, icon);
    }

    void DrawSmokeEnemy(const Effect& effect) {
        Locate<SmokeEnemy>(effect);
        const int jump = effect[SmokeEnemy::FRAME] - OUT_OF_SMOKE;
        // The monster is seen only during its leap, which begins at frame 11 as jump 0. Before
        // that the smoke is still closed, and after the last jump frame no monster is drawn here.
        if (jump >= 0 && jump < SearchCourse::JUMP_FRAMES)
            DrawMonster(effect[SmokeEnemy::ENEMY], 0, GetJumpHeight(jump));
        DrawSmoke(effect[SmokeEnemy::FRAME]);
    }

    void DrawFlyingObject(const Effect& effect) {
        const int x0 = effect[FlyingObject::X], y0 = effect[FlyingObject::Y];
        // The flight starts where the object stood, is pulled upwards by the middle point, and
        // ends 120 pixels to the right of the start and 120 below it.
        const auto [x, y] =
            Graph::Bezier(x0, y0, x0 + 60, y0 - 160, x0 + 120, y0 + 120, effect[FlyingObject::PROGRESS]);
        // A copy, so that the place in flight and the cleared OBJ_SHOW don't reach the event,
        // where StepFlyingObject has set that field to 1.
        Array<int> object = run_.event_[effect[FlyingObject::EVENT]].objects[effect[FlyingObject::OBJECT]];
        object[SearchEvent::OBJ_X] = x;
        object[SearchEvent::OBJ_Y] = y;
        object[SearchEvent::OBJ_SHOW] = 0;
        SearchEvent::Draw(g_, object, ofx_, ofy_, *run_.course_);
    }

    void DrawPoints(const Effect& effect) {
        Locate<Points>(effect);
        // The number appears from frame 12 on, and its own bounce counts from there: frame 12 is
        // passed on as 1.
        const int shown = effect[Points::FRAME] - OUT_OF_SMOKE;
        if (shown > 0) SearchCourse::DrawPoint(g_, x_, y_, effect[Points::PURSE], effect[Points::AMOUNT], shown);
        DrawSmoke(effect[Points::FRAME]);
    }

    // One with a monster falls back to the ground; any other stays up, and sparkles.
    void DrawDugCasket(const Effect& effect) {
        Locate<DugCasket>(effect);
        const bool monster = effect[DugCasket::WITHOUT_ENEMY] == 0;
        // Nothing but smoke until frame 11. The casket is drawn before the smoke, so it seems to
        // rise out of it.
        if (const int jump = effect[DugCasket::FRAME] - OUT_OF_SMOKE; jump >= 0) {
            // The progress is capped at the curve's end, so a casket without a monster stays 17
            // pixels up for as long as the effect lasts. The [1] takes the height from the curve's
            // point.
            const int height = monster ? GetJumpHeight(jump)
                                       : Graph::Bezier(0, -2, 0, -48, 0, -17, std::min(jump * 204, CURVE_END))[1];
            apdat_.resGame_->DrawSeb(g_, x_, y_ + height, RESGAME_SEB_CASKET_WOOD, FRAME_CASKET_SHUT);
        }
        DrawSmoke(effect[DugCasket::FRAME]);
        if (!monster && effect[DugCasket::SPARKLING] == 1) {
            DrawGain(effect[DugCasket::SPARKLE_FRAME], -23, RESCOM_SEB_GET, -15, -27);
        }
    }

    void DrawOpenedCasket(const Effect& effect) {
        Locate<OpenedCasket>(effect);
        // The meaning of value depends on the kind: for points it is the purse, which picks the
        // icon, and for a monster it is the group, whose leader is shown.
        const int frame = effect[OpenedCasket::FRAME], value = effect[OpenedCasket::VALUE];
        apdat_.resGame_->DrawSeb(g_, x_, y_, RESGAME_SEB_CASKET_WOOD, FRAME_CASKET_OPEN);
        if (effect[OpenedCasket::KIND] == Course::GET_EVENT_TYPE_POINT) {
            SearchCourse::DrawPoint(g_, x_, y_ - 5, value, effect[OpenedCasket::AMOUNT], frame);
        } else if (effect[OpenedCasket::KIND] == Course::GET_EVENT_TYPE_ENEMY) {
            DrawMonster(apdat_.groupList_[value].GetGroupLeader(), 0, GetJumpHeight(frame));
        }
    }

    void DrawLeapingEnemy(const Effect& effect) {
        Locate<LeapingEnemy>(effect);
        // Rises towards -90 and ends at -30. That matches the 30 by which the monster's y is
        // lowered in the next line.
        const int height = Graph::Bezier(0, 0, 0, -90, 0, -30, effect[LeapingEnemy::PROGRESS])[1];
        DrawMonster(effect[LeapingEnemy::ENEMY], 30, height);
    }

    // The rise isn't worked out here: StepLiftedCasket changes the Y of the effect itself, and
    // Locate picks it up.
    void DrawLiftedCasket(const Effect& effect) {
        Locate<LiftedCasket>(effect);
        const bool wooden = effect[LiftedCasket::SHOW_TYPE] == SearchEvent::SHOW_WOOD_CASKET;
        apdat_.resGame_->DrawSeb(g_, x_, y_, wooden ? RESGAME_SEB_CASKET_WOOD : RESGAME_SEB_CASKET, FRAME_CASKET_SHUT);
        if (effect[LiftedCasket::SPARKLING] == 1) DrawGain(effect[LiftedCasket::FRAME], -17, RESCOM_SEB_GET, -15, -21);
    }

    Graphics& g_;
    const SearchCourse& run_;
    AppData& apdat_ = AppData::GetInstance();
    const int ofx_, ofy_;
    int x_ = 0, y_ = 0;  // of the effect in hand
};

}  // namespace

// Goes from the last effect to the first, so the oldest one is drawn last and lies on top.
void SearchCourse::DrawEffect(Graphics& g, int ofx, int ofy) const {
    Painter painter(g, *this, ofx, ofy);
    for (int i = effect_.Size() - 1; i >= 0; i--) painter.Draw(effect_[i]);
}

// Draws an icon, a plus sign and the digits from left to right, with pen moving on by the width of
// each glyph. The bounce runs through them as a wave.
void SearchCourse::DrawPoint(Graphics& g, int x, int y, int type, int num, int curFrame) {
    int pen = x - 8, bounce = curFrame;
    const auto drawGlyph = [&](int seb, int frame, int width, int lift) {
        // Outside the table a glyph stays at its resting height, so those whose turn hasn't come
        // and those that are done stand still.
        if (bounce >= 0 && bounce < std::ssize(TJumpTable)) lift += TJumpTable[bounce];
        AppData::GetInstance().resCom_->DrawSeb(g, pen, y - 16 - lift, seb, frame);
        pen += width;
        // Each glyph is two frames behind the one to its left: at frame 5 the icon uses entry 5,
        // the plus sign 3 and the first digit 1, while the second digit, at -1, still waits.
        bounce -= 2;
    };
    drawGlyph(RESCOM_SEB_RESEARCH_POINT_ICON, type, 16, 4);
    drawGlyph(RESCOM_SEB_NUM4, FRAME_NUM4_PLUS, 9, 0);
    // A negative number is shown as 0, since its minus sign isn't a digit and would give a frame
    // of '-' - '0' = -3.
    for (const char digit : std::to_string(std::max(num, 0))) drawGlyph(RESCOM_SEB_NUM4, digit - '0', 8, 0);
}

}  // namespace sorel::game
