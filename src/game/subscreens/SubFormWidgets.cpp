/*
 * Paints the small parts that forms share: name plates, framed boxes, color gradients and plain
 * rectangles. The gradients are stacks of flat horizontal bands, one color to a band, so their
 * cost grows with the height and not with the area. The helpers get what they need as arguments,
 * except that DrawNamebox also reads the form's type and the items stored in it. The color set on
 * Graphics is not put back, so later drawing must set its own.
 */
#include "base/math/Graph.h"
#include "game/ids/ResCom.h"
#include "game/state/AppData.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// Splits both colors into red, green and blue, eases each channel on its own and joins them again.
// An alpha part of the inputs is not carried over.
int EaseColor(int from, int to, int length, int at) {
    const Graphics::ARGB a = Graphics::GetColorElements(from);
    const Graphics::ARGB b = Graphics::GetColorElements(to);
    const auto ease = [&](int v0, int v1) { return Graph::Easing(v0, v1, length, at, 50); };
    return Graphics::GetColorOfRGB(ease(a.R, b.R), ease(a.G, b.G), ease(a.B, b.B));
}

// The plate of DrawNamebox with its name; gives its left edge.
int DrawNamePlate(Graphics& g, const std::string& name, int color, int x, int y, int iconRoom, int starRoom) {
    // With a name 60 wide and an icon room of 18 the width is 60 + 18 + 8 = 86, so the plate
    // starts 43 left of x, and the name 23 to the right of that edge.
    const int width = g.StringWidth(name) + iconRoom + starRoom + 8;
    const int left = x - width / 2;
    SubForm::DrawRect(g, left, y, width + 1, 20, Rgb(0xFFCCD9));
    SubForm::FillRect(g, left + 1, y + 1, width, 19, Rgb(0xFCFFD5));
    g.SetColor(color);
    g.DrawString(name, left + iconRoom + 5, y + 5);
    return left;
}

}  // namespace

void SubForm::PlaySeb(Graphics& g, ResourceManager& res, int x, int y, int seb) {
    // Frame() acts on the seb that the resource manager holds, not on a copy, so two calls for one
    // seb within a frame step it twice.
    res.seb[seb]->Frame();
    res.DrawSeb(g, x, y, seb);
}

void SubForm::DrawNextMark(Graphics& g, int x, int y) {
    PlaySeb(g, *AppData::GetInstance().resCom_, x, y, RESCOM_SEB_PUSH_BLINK);
}

// The argument type is tested before the form's own type_, so a level-up or a created item shows
// its box on whatever form is open. The pointer to the item concerned must be set by then.
void SubForm::DrawNamebox(Graphics& g, int type, int x, int y) {
    constexpr int ICON_ROOM = 18;
    constexpr int STAR_ROOM = 18;
    // Generic because the items have different classes and need nothing in common here but
    // DrawIcon. The left edge is returned so that the stars can be placed after the name.
    const auto draw = [&](auto& item, const std::string& name, int starRoom = 0) {
        const int left = DrawNamePlate(g, name, AppData::COLOR_FONT_BLACK, x, y, ICON_ROOM, starRoom);
        item.DrawIcon(g, left + 5, y + 3);
        return left;
    };
    if (type == TYPE_SURVIVAL_LV_UP) {
        draw(*lvupSurvival_, text_);
    } else if (type == TYPE_ITEM_CREATE) {
        draw(*createCons_, createCons_->name_);
    } else if (type_ == TYPE_SMITH_EQUIP) {
        draw(*compEquip_, compEquip_->name_);
    } else if (type_ != TYPE_COMP_EQUIP) {
        static const std::string PROMISE = "一生懸命開発します";
        DrawNamePlate(g, PROMISE, AppData::COLOR_FONT_BLUE, x, y, 0, 0);
    } else if (compEquip_->compResult_ == -1) {
        // No result yet: the plate stays blank but keeps room for icon and stars, 18 + 18 + 8 = 44
        // wide.
        DrawNamePlate(g, "", AppData::COLOR_FONT_BLACK, x, y, ICON_ROOM, STAR_ROOM);
    } else {
        // Any result other than -1 is used as an index into equipList_.
        Equip& result = apdat_->equipList_[compEquip_->compResult_];
        const int left = draw(result, result.name_, STAR_ROOM);
        // The name starts at left + 23, so left + its width + 33 is 10 past its end, within the
        // room that STAR_ROOM added.
        apdat_->DrawNumStar(g, result.GetSlotNum(), left + g.StringWidth(result.name_) + 33, y + 10);
    }
}

void SubForm::DrawExBox(Graphics& g, int x, int y, int w, int h) {
    constexpr int TOP = Rgb(0xFFD68F), MIDDLE = Rgb(0xFFF2C1), BOTTOM = Rgb(0xFDC985);
    DrawRect(g, x, y, w - 1, h - 1, Rgb(0xB57E22));
    DrawRect(g, x + 1, y + 1, w - 3, h - 3, Rgb(0xE7BA5F));
    // With h = 64 a sixth is 10: the bands at 0 to 10 ease from TOP to MIDDLE, those at 12 to 38
    // stay MIDDLE, and from 40 on they ease towards BOTTOM.
    const int sixth = (h - 4) / 6;
    for (int i = 0; i < h - 4; i += 2) {
        int color = MIDDLE;
        if (i <= sixth) {
            color = EaseColor(TOP, MIDDLE, sixth, i);
        } else if (i >= 4 * sixth) {
            color = EaseColor(MIDDLE, BOTTOM, 5 * sixth, i - 4 * sixth);
        }
        FillRect(g, x + 2, y + 2 + i, w - 4, 2, color);
    }
}

void SubForm::FillRect(Graphics& g, int x, int y, int w, int h, int startColor, int endColor, int step) {
    if (w <= 0) return;
    // A step of 0 or less would keep the loop from ending.
    step = std::max(step, 1);
    for (int top = 0; top < h; top += step) {
        // The color follows the top of the band: with h = 50 and step = 20 the bands lie at 0, 40
        // and 80 percent, and the last is cut to 10 rows. The division cannot meet h = 0, since
        // the loop does not run then.
        FillRect(g, x, y + top, w, std::min(step, h - top),
                 Lib::GetGradationColor(startColor, endColor, top * 100 / h));
    }
}

void SubForm::DrawGradation(Graphics& g, int dx, int dy, int /*sx*/, int sy, int w, int h, int sr, int sg, int sb,
                            int dr, int dg, int db) {
    constexpr int BAND = 4;
    if (w < 1 || h < 1) return;
    struct Channel {
        double value, increment;
        int Next() {
            // Clamped before it is stored again, so a channel that leaves 0 to 255 sticks to the
            // limit. The value stays a double, so that small increments add up instead of being
            // lost.
            const double shown = std::clamp(value, 0.0, 255.0);
            value = shown + increment;
            return ToInt(shown);
        }
    };
    const auto channel = [&](int from, int to) {
        // For h = 40 there are 40 / 4 + 1 = 11 steps; from 0 to 110 that is 10 a band, and the ten
        // bands show 0 to 90. With sy = 8 the start is two increments further on.
        const double increment = static_cast<double>(to - from) / (h / BAND + 1);
        return Channel{from + increment * (sy / BAND), increment};
    };
    Channel red = channel(sr, dr), green = channel(sg, dg), blue = channel(sb, db);
    int band = sy % BAND > 0 ? sy % BAND : BAND;
    // exchange hands over the height of the band just drawn and sets 4 for those that follow, so
    // the bands join without gaps.
    for (int y = dy; y < dy + h; y += std::exchange(band, BAND)) {
        g.SetColor(red.Next(), green.Next(), blue.Next());
        g.FillRect(dx, y, w, std::min(band, dy + h - y));
    }
}

void SubForm::DrawRect(Graphics& g, int x, int y, int width, int height, int color) {
    g.SetColor(color);
    g.DrawRect(x, y, width, height);
}

void SubForm::FillRect(Graphics& g, int x, int y, int width, int height, int color) {
    g.SetColor(color);
    g.FillRect(x, y, width, height);
}

void SubForm::FillRect2(Graphics& g, int x, int y, int width, int height, int lineColor, int fillColor) {
    // An outline covers one pixel more than the size it is given, hence the - 1. A box of 10 by 10
    // has its line on columns 0 and 9 and its filling on 1 to 8.
    DrawRect(g, x, y, width - 1, height - 1, lineColor);
    FillRect(g, x + 1, y + 1, width - 2, height - 2, fillColor);
}

void SubForm::SetColor(Graphics& g, bool first, int r1, int g1, int b1, int r2, int g2, int b2) {
    g.SetColor(first ? Graphics::GetColorOfRGB(r1, g1, b1) : Graphics::GetColorOfRGB(r2, g2, b2));
}

}  // namespace sorel::game
