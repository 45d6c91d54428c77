/*
 * Runs the short-lived effects over the map: dust, parameter bubbles, points and money. The Add
 * methods put entries into effect_, and UpdataEffect moves each on by a frame and drops it once
 * Step returns false. Drawing is split in two: RegistZSortEffect hands the dust to the depth
 * lists, where objects can cover it, and DrawMainAreaEffect draws the others directly. The type
 * decides what subject and amount mean.
 */
#include <algorithm>

#include "base/math/Graph.h"
#include "game/battle/exploration/SearchCourse.h"
#include "game/ids/ResCom.h"
#include "game/ids/ResEffect.h"
#include "game/ids/ResGame.h"
#include "game/island/map/Map.h"
#include "game/state/AppData.h"
#include "game/state/data/Harvest.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// Leads a money text. DrawMoneyNumImage skips it among the digits and, if signs are wanted, draws
// the money sign behind the number.
constexpr char MONEY_MARK = '\\';
constexpr int POINT_FRAMES = 21;

// The bubble rises, shows an arrow, and then the number.
constexpr int RISE_PIXELS = 20;
constexpr int RISE_FRAMES = 20;
constexpr int GROWN_FRAME = 11;
constexpr int HOLD_FRAMES = 10;
constexpr int NUMBER_FRAMES = 16;

// Goes through WAIT, RISE, HOLD and NUMBER, counting frames from 0 in each step, and returns false
// when the number has had its 16 frames.
bool StepBubble(MapEffect& bubble) {
    const auto begin = [&](MapEffect::Step step) {
        bubble.step = step;
        bubble.frame = 0;
    };
    if (bubble.step == MapEffect::WAIT) {
        // A wait of 0 starts the rise at the first call, and a wait of 3 at the fourth.
        if (--bubble.wait < 0) begin(MapEffect::RISE);
        return true;
    }
    bubble.frame++;
    if (bubble.step == MapEffect::RISE) {
        // rise is the distance upwards from y, which itself stays put; DrawMainAreaEffect
        // subtracts it.
        bubble.rise = bubble.y - Graph::Easing(bubble.y, bubble.y - RISE_PIXELS, RISE_FRAMES, bubble.frame, 80);
        bubble.grown = bubble.frame >= GROWN_FRAME;
        if (bubble.frame > RISE_FRAMES) begin(MapEffect::HOLD);
    } else if (bubble.step == MapEffect::HOLD && bubble.frame >= HOLD_FRAMES) {
        begin(MapEffect::NUMBER);
    }
    return bubble.step != MapEffect::NUMBER || bubble.frame < NUMBER_FRAMES;
}

// False when it has ended.
bool Step(const AppData& apdat, MapEffect& effect) {
    switch (effect.type) {
        case EFF_TYPE_DESTRUCT:
            // Dust lasts just as long as its picture has frames.
            return ++effect.frame < apdat.GetEffectMaxFrame(RESEFFECT_SEB_BIG_SMOKE);
        case EFF_TYPE_SET_CHIP:
            return StepBubble(effect);
        case EFF_TYPE_ADD_POINT:
            return ++effect.frame < POINT_FRAMES;
        case EFF_TYPE_ADD_MONOEY:
        case EFF_TYPE_ADD_HARVEST_MONEY:
            // DrawMoney uses the frame as an index into jumpTable_, so the effect has to end
            // before the frame reaches its length.
            return ++effect.frame < AppData::jumpTable_.Length();
        default:
            // A type without a clock of its own stays in the list until it is removed by other
            // means.
            return true;
    }
}

void DrawBubble(AppData& apdat, Graphics& g, const MapEffect& bubble, int x, int y) {
    if (bubble.step == MapEffect::WAIT) return;
    apdat.resGame_->DrawSeb(g, x, y, RESGAME_SEB_CHIP_SET_EFFECT, bubble.grown ? 1 : 0);
    if (bubble.step == MapEffect::RISE) return;

    ResourceManager& com = *apdat.resCom_;
    const bool fell = bubble.amount < 0;
    // subject is the kind of parameter and picks the icon by frame.
    com.DrawSeb(g, x - 31, y - 18, RESCOM_SEB_BUILD_PARAM, bubble.subject);
    if (bubble.step == MapEffect::HOLD) {
        com.DrawSeb(g, x + 16, fell ? y - 3 : y - 6, RESCOM_SEB_UP_DOWN, fell ? FRAME_FALLS : FRAME_RISES);
        return;
    }
    const int digits = fell ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM_BLUE;
    com.DrawSeb(g, x + 4, y - 16, digits, fell ? FRAME_NUM_MINUS : FRAME_NUM_PLUS);
    apdat.DrawNumImage(g, digits, bubble.amount, x + 12, y - 17);
    // The frame began at 0 again with the NUMBER step, so this effect starts together with the
    // number. It is drawn without its sound.
    apdat.DrawEffect(g, x + 18, y - 14, RESEFFECT_SEB_GET_EFFECT, bubble.frame, false);
}

void DrawMoney(AppData& apdat, Graphics& g, const MapEffect& money, int x, int y) {
    // The table gives the height of the jump for each frame.
    y -= AppData::jumpTable_[money.frame];
    const std::string text = MONEY_MARK + AppData::CommaSeparate(money.amount);
    const int width = AppData::DrawMoneyNumImage(g, text, RESCOM_SEB_NUM_YELLOW_2, x, y, 0, money.anchor, YES);
    // x - width is the left edge of the number when it is anchored right, which puts the icon in
    // front of it.
    if (money.type == EFF_TYPE_ADD_HARVEST_MONEY) apdat.harvestList_[money.subject].DrawIcon(g, x - width, y - 4);
}

}  // namespace

void AppData::AddEffect(int type, int x, int y) { effect_.Add({.type = type, .x = x, .y = y}); }

// A different wait for each bubble lets several at one place appear one after another.
void AppData::AddSetChipEffect(int paramType, int param, int x, int y, int wait) {
    effect_.Add({.type = EFF_TYPE_SET_CHIP, .x = x, .y = y, .subject = paramType, .amount = param, .wait = wait});
}

void AppData::AddEffectAddPoint(int type, int value, int x, int y) {
    effect_.Add({.type = EFF_TYPE_ADD_POINT, .x = x, .y = y, .subject = type, .amount = value});
}

void AppData::AddEffAddMoney(int money, int x, int y, int anc) {
    effect_.Add({.type = EFF_TYPE_ADD_MONOEY, .x = x, .y = y, .amount = money, .anchor = anc});
}

void AppData::AddEffAddHarvestMoney(int modelID, int money, int x, int y, int anc) {
    effect_.Add(
        {.type = EFF_TYPE_ADD_HARVEST_MONEY, .x = x, .y = y, .subject = modelID, .amount = money, .anchor = anc});
}

void AppData::RemoveSetChipEffect() {
    // Goes backwards, because removing an entry shifts only those already looked at. UpdataEffect
    // does the same.
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        if (effect_[i].type == EFF_TYPE_SET_CHIP) effect_.RemoveElementAt(i);
    }
}

bool AppData::SearchEffect(int type) const {
    for (const MapEffect& effect : effect_) {
        if (effect.type == type) return true;
    }
    return false;
}

void AppData::UpdataEffect() {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        if (!Step(*this, effect_[i])) effect_.RemoveElementAt(i);
    }
}

void AppData::RegistZSortEffect(int ofx, int ofy) {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        const MapEffect& dust = effect_[i];
        if (dust.type != EFF_TYPE_DESTRUCT) continue;
        // Sorted one chip height below its own y, the dust covers what stands further back in its
        // cell. The id is -1, as DrawObject needs none for effects.
        InsertGameObject(ZLIST_NORMAL, GOBJTYPE_EFFECT, -1, ofy + dust.y + Map::CHIP_H, RESEFFECT_SEB_BIG_SMOKE,
                         dust.frame, ofx + dust.x, ofy + dust.y);
    }
}

void AppData::DrawMainAreaEffect(Graphics& g, int ofx, int ofy) {
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        const MapEffect& effect = effect_[i];
        // Only bubbles change rise here; money gets its height in DrawMoney.
        const int x = ofx + effect.x, y = ofy + effect.y - effect.rise;
        switch (effect.type) {
            case EFF_TYPE_SET_CHIP:
                DrawBubble(*this, g, effect, x, y);
                break;
            case EFF_TYPE_ADD_POINT:
                SearchCourse::DrawPoint(g, x, y, effect.subject, effect.amount, effect.frame);
                break;
            case EFF_TYPE_ADD_MONOEY:
            case EFF_TYPE_ADD_HARVEST_MONEY:
                DrawMoney(*this, g, effect, x, y);
                break;
            default:
                break;
        }
    }
}

// Draws the digits from left to right, then the money sign, then the commas. The returned width is
// the one used for anchoring, and DrawMoney places its icon by it.
int AppData::DrawMoneyNumImage(Graphics& g, std::string_view value, int seb, int x, int y, int padding, int anchor,
                               Flag withSigns) {
    ResourceManager& com = *GetInstance().resCom_;
    // The first sprite's width serves for all digits, which keeps them evenly spaced.
    const int cell = com.seb[seb]->GetSprite(0, 0).W() + padding;
    const int width = (static_cast<int>(value.size()) + (withSigns == YES ? 2 : 0)) * cell - padding;
    const int start = (anchor & Graphics::ANCHOR_CENTER) != 0  ? x - width / 2
                      : (anchor & Graphics::ANCHOR_RIGHT) != 0 ? x - width
                                                               : x;
    int pen = start;
    for (const char c : value) {
        if (c == ',' || c == MONEY_MARK) continue;
        // Frames 0 to 9 must be the digits in order, and value may hold only digits, commas and
        // the money mark.
        com.DrawSeb(g, pen - 1, y, seb, c - '0');
        pen += cell;
    }
    if (withSigns != YES) return width;

    com.DrawSeb(g, pen, y, seb, FRAME_NUM_MONEY);
    pen = start;  // commas take no room, and lie over the digits
    for (const char c : value) {
        if (c == ',') {
            // In 1,500 the pen has moved one cell by now, so the comma sits at the left edge of
            // the 5, a little lower.
            com.DrawSeb(g, pen - 1, y + 5, seb, FRAME_NUM_COMMA);
        } else if (c != MONEY_MARK) {
            pen += cell;
        }
    }
    return width;
}

}  // namespace sorel::game
