/*
 * Makes the objects that an event shows on the strip and draws them. GetEventObj turns each line
 * of showObj_ into a flat array with the OBJ_ places, and Draw picks the picture by OBJ_TYPE.
 * Between the two, an object's state, frame and caught places decide whether and how it appears.
 * Positions are added twice: GetEventObj's offset is stored in the object, while Draw's is only
 * added for painting.
 */
#include "game/ids/ResBody.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEnemy.h"
#include "game/ids/ResGame.h"
#include "game/ids/ResVorlett.h"
#include "game/state/AppData.h"
#include "game/state/data/Area.h"
#include "game/state/data/Character.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/SearchEvent.h"

namespace sorel::game {
namespace {

// The frames of RESGAME_SEB_COURSE_OBJECT.
enum { FRAME_ROCK, FRAME_TREE, FRAME_BURIED, FRAME_GROWTH_SIGN, FRAME_HEAL_SPOT, FRAME_GRASS, FRAME_CAVE };

// A line of showObj_ is a kind, then for some kinds a row's id, then for some an offset that may be cut short.
Array<int> MakeObject(const Array<int>& line, int x, int y) {
    Array<int> object(SearchEvent::OBJ_END);
    // The next cell to read. At (100, 50), the line {SHOW_ENEMY, 12, 30} gives index 12 and x 130,
    // with y still 50.
    int next = 0;
    object[SearchEvent::OBJ_TYPE] = line[next++];
    object[SearchEvent::OBJ_VIEW_AREA] = 1;
    switch (object[SearchEvent::OBJ_TYPE]) {
        case SearchEvent::SHOW_ENEMY:
        case SearchEvent::SHOW_CAUGHT:
        case SearchEvent::SHOW_CHARACTER:
            object[SearchEvent::OBJ_INDEX] = line[next++];
            // With the id taken, the rest of the line has the same form as for the kinds below.
            [[fallthrough]];
        case SearchEvent::SHOW_CASKET:
        case SearchEvent::SHOW_VORLETT:
        case SearchEvent::SHOW_WOOD_CASKET:
            // Both parts are optional, but y can only follow an x.
            if (next < line.Length()) x += line[next++];
            if (next < line.Length()) y += line[next];
            break;
        case SearchEvent::SHOW_OBJ_NAZO_ICON: {
            const Seb& variants = *AppData::GetInstance().resGame_->seb[RESGAME_SEB_BURIED_OBJECT];
            // Drawn once and kept in the object, so the picture stays the same while it is shown.
            // Another call of GetEventObj draws anew.
            object[SearchEvent::OBJ_NAZO_TYPE] = AppData::GetRandInt(variants.GetMaxFrame());
            break;
        }
        default:
            break;
    }
    object[SearchEvent::OBJ_X] = x;
    object[SearchEvent::OBJ_Y] = y;
    return object;
}

void DrawThing(Graphics& g, int frame, int x, int y) {
    AppData::GetInstance().resGame_->DrawSeb(g, x, y, RESGAME_SEB_COURSE_OBJECT, frame);
}

// The stars tell which level a tool needs.
void DrawDanger(Graphics& g, const Course& course, int x, int y) {
    const int rank = course.GetArea()->GetRankLv();
    // An area of rank 0 shows no stars; rank 1 uses frame 2.
    if (rank >= 1) AppData::GetInstance().resCom_->DrawSeb(g, x, y, RESCOM_SEB_STAR, rank + 1);
}

// The height lifts the stars above the picture: 25 for rock and tree, 15 for the lower grass.
void DrawObstacle(Graphics& g, const Course& course, int frame, int height, int x, int y) {
    DrawThing(g, frame, x, y);
    DrawDanger(g, course, x, y - height);
}

void DrawCaptive(Graphics& g, const Character& captive, bool freed, int x, int y, int frame) {
    captive.Draw(g, x, y, freed ? RESBODY_SEB_TALK_WAIT : RESBODY_SEB_TIED_UP, frame);
    if (freed) return;
    // Alternates between 0 and -1 every four frames: frames 0 to 3 give 0, 4 to 7 give -1, 8 to 11
    // give 2 - 2 = 0.
    const int bob = frame / 8 * 2 - frame / 4;
    AppData::GetInstance().resCom_->DrawSeb(g, x, y + bob - 19, RESCOM_SEB_FEEL_ICON, FRAME_FEEL_TEAR);
}

void DrawGrowthSign(Graphics& g, const Area& area, int x, int y) {
    constexpr int FULL_BAR = 11;
    DrawThing(g, FRAME_GROWTH_SIGN, x, y);
    AppData::GetInstance().DrawNumImage(g, RESCOM_SEB_NUM2, area.lv_, x + 11, y - 22);
    // The ratio is a percentage, rounded down to pixels: 50 percent gives 50 * 11 / 100 = 5, and
    // below 10 percent no bar is drawn.
    const int bar = AppData::GetRatio(area.GetNowExp(), area.GetNextExp()) * FULL_BAR / 100;
    // The bar grows upwards: its top is at y - bar - 12, so its lower edge stays at y - 12.
    if (bar >= 1) g.FillRect(x + 11, y - bar - 12, 3, bar, Rgb(0x08BD5F));
    // The lighter inside leaves one row free at the top and at the bottom. Below 3 pixels, no
    // height would be left for it.
    if (bar >= 3) g.FillRect(x + 11, y - bar - 11, 2, bar - 2, Rgb(0x73F564));
}

}  // namespace

Array<Array<int>> SearchEvent::GetEventObj(int ofx, int ofy) const {
    Array<Array<int>> objects(showObj_.Length());
    for (int i = 0; i < objects.Length(); i++) objects[i] = MakeObject(showObj_[i], ofx, ofy);
    return objects;
}

void SearchEvent::Draw(Graphics& g, const Array<int>& obj, int ofx, int ofy, const Course& course) {
    if (obj[OBJ_SHOW] == 1) return;
    AppData& game = *apdat_;
    const int x = ofx + obj[OBJ_X];
    const int y = ofy + obj[OBJ_Y];
    const int frame = obj[OBJ_FRAME];
    // Only the two buried kinds ask for this; they stay invisible until the state is set.
    const bool noticed = obj[OBJ_STATE] != 0;
    const bool freed = obj[OBJ_CAUGHT] != 0;
    switch (obj[OBJ_TYPE]) {
        case SHOW_OBJ_NAZO_ICON:
            // For this kind and the next, the frame isn't a picture number but moves the picture
            // down by that many pixels.
            if (noticed) game.resGame_->DrawSeb(g, x, y + frame + 3, RESGAME_SEB_BURIED_OBJECT, obj[OBJ_NAZO_TYPE]);
            return;
        case SHOW_OBJ_BURIED:
            if (!noticed) return;
            DrawThing(g, FRAME_BURIED, x, y + frame);
            // The stars don't take part in the movement by frame.
            return DrawDanger(g, course, x, y - 10);
        case SHOW_OBJ_ROCK:
            return DrawObstacle(g, course, FRAME_ROCK, 25, x, y);
        case SHOW_OBJ_WOOD:
            return DrawObstacle(g, course, FRAME_TREE, 25, x, y);
        case SHOW_OBJ_GRASS:
            return DrawObstacle(g, course, FRAME_GRASS, 15, x, y);
        case SHOW_HEAL_SPOT:
            return DrawThing(g, FRAME_HEAL_SPOT, x, y);
        case SHOW_OBJ_CAVE:
            return DrawThing(g, FRAME_CAVE, x, y);
        case SHOW_GROW:
            return DrawGrowthSign(g, *course.GetArea(), x, y);
        case SHOW_CASKET:
            return game.resGame_->DrawSeb(g, x, y, RESGAME_SEB_CASKET, frame);
        case SHOW_WOOD_CASKET:
            return game.resGame_->DrawSeb(g, x, y, RESGAME_SEB_CASKET_WOOD, frame);
        case SHOW_ENEMY:
            // OBJ_INDEX means a row of enemyList_ here, but one of charList_ for the captive and
            // the character.
            return game.enemyList_[obj[OBJ_INDEX]].Draw(g, x, y, 0, RESENEMY_SEB_WALK_DOWN, frame);
        case SHOW_CAUGHT:
            return DrawCaptive(g, game.charList_[obj[OBJ_INDEX]], freed, x, y, frame);
        case SHOW_CHARACTER:
            return game.charList_[obj[OBJ_INDEX]].Draw(g, x, y, RESBODY_SEB_TALK_WAIT, frame);
        case SHOW_VORLETT:
            // The same place as for a captive tells whether it is free, and so which picture it
            // gets.
            if (freed) return game.resVorlett_->DrawSeb(g, x, y, RESVORLETT_STAND, FRAME_VORLETT_CALM);
            return game.resVorlett_->DrawSeb(g, x, y, RESVORLETT_CAUGHT);
        default:
            return;
    }
}

}  // namespace sorel::game
