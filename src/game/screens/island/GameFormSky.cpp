/*
 * Turns the minute of the day into a background colour and the strengths of two veils, and lays
 * those veils over the picture. Both tables go through ValuesAt, which finds the two keys around
 * the minute and blends them. DrawSky passes the resulting alphas to the render mode and lets
 * DrawScaleSky tile each veil across the width. The night's drift is kept in skyPosX_, which moves
 * on with every DrawSky that gets past the quality check.
 */
#include <algorithm>

#include "game/ids/Common.h"
#include "game/ids/RecordSlots.h"
#include "game/ids/ResGame.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "graphics/Graphics.h"
#include "graphics/sprite/Seb.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

namespace {

// They also index the result of GetSkyAlphas, so their order has to match the columns of
// TIME_TABLE.
enum { VEIL_DUSK, VEIL_NIGHT };  // frames of RESGAME_SEB_ALPHA_BACK
constexpr int VEIL_ALPHA_MAX = 96;
constexpr int DRAWS_PER_PIXEL = 4;  // the night drifts

// What the day looks like at a time; between two keys their values blend.
template <size_t COUNT>
struct DayKey {
    int minute;
    std::array<int, COUNT> values;
};

// Hours past 24 are allowed: At(25) is 1500, which puts the last key of both tables beyond the
// day's last minute, 1439.
constexpr int At(int hour, int minute = 0) { return hour * 60 + minute; }

// The strengths of the two veils, in percent.
constexpr DayKey<2> TIME_TABLE[]{
    {At(0), {0, 100}},    {At(4), {0, 100}},  {At(5), {0, 70}},   {At(6), {0, 40}},       {At(6, 12), {100, 0}},
    {At(6, 30), {40, 0}}, {At(7), {0, 0}},    {At(8), {0, 0}},    {At(10), {0, 0}},       {At(14), {20, 0}},
    {At(15), {40, 0}},    {At(16), {60, 0}},  {At(18), {100, 0}}, {At(18, 30), {50, 50}}, {At(20), {0, 100}},
    {At(21), {0, 100}},   {At(25), {0, 100}},
};

// Red, green and blue behind the map.
constexpr DayKey<3> BACK_COLORS[]{
    {At(0), {50, 50, 100}},    {At(4), {50, 50, 100}},    {At(5), {56, 129, 122}},   {At(6), {56, 129, 122}},
    {At(7), {105, 237, 255}},  {At(8), {105, 237, 255}},  {At(10), {105, 237, 255}}, {At(13), {105, 237, 255}},
    {At(14), {135, 216, 234}}, {At(15), {195, 152, 152}}, {At(16), {220, 120, 60}},  {At(18), {255, 60, 0}},
    {At(19), {50, 50, 100}},   {At(20), {50, 50, 100}},   {At(21), {50, 50, 100}},   {At(25), {50, 50, 100}},
};

// Without blend it gives the values of the next key.
template <size_t COUNT, size_t KEYS>
std::array<int, COUNT> ValuesAt(const DayKey<COUNT> (&keys)[KEYS], int minute, bool blend) {
    // Stops at the last key, so both neighbours exist. Keys must rise in time, or the division
    // below could meet a gap of 0.
    size_t next = 1;
    while (next < KEYS - 1 && minute >= keys[next].minute) next++;
    const DayKey<COUNT>&from = keys[next - 1], &to = keys[next];
    // At 5:30 the night lies between 70 and 40: the ratio is 30 * 100 / 60 = 50, which gives 55.
    // Without blend it is 40 at once.
    const int ratio = blend ? (minute - from.minute) * 100 / (to.minute - from.minute) : 100;
    std::array<int, COUNT> values;
    for (size_t i = 0; i < COUNT; i++) values[i] = (from.values[i] * (100 - ratio) + to.values[i] * ratio) / 100;
    return values;
}

int MinuteOfDay() { return AppData::GetInstance().save_->ints[SAVEI_SEC] / TIME_MINUTE; }
Sprite Veil(int frame) { return AppData::GetInstance().resGame_->seb[RESGAME_SEB_ALPHA_BACK]->GetSprite(frame, 0); }

}  // namespace

std::array<int, 2> GameForm::GetSkyAlphas(int minute) {
    const auto [dusk, night] = ValuesAt(TIME_TABLE, minute, true);
    return {dusk * VEIL_ALPHA_MAX / 100, night * VEIL_ALPHA_MAX / 100};
}

void GameForm::DrawSky(Graphics& g, int scale) {
    if (!Graphics::CheckAlphaRectEnable() || !AppData::GetInstance().CheckQuality()) return;
    // Wrapping after one whole veil width, counted in quarter pixels, lets the drift start over
    // without a jump.
    skyPosX_ = Mod(skyPosX_ + 1, DRAWS_PER_PIXEL * Veil(VEIL_NIGHT).W());
    const std::array<int, 2> alphas = GetSkyAlphas(MinuteOfDay());
    for (const int veil : {VEIL_DUSK, VEIL_NIGHT}) {
        if (alphas[veil] == 0) continue;
        // The two weights add up to 255, so the veil takes brightness from the picture as well as
        // adding its own.
        g.SetRenderMode(Graphics::OP_ADD, alphas[veil], 255 - alphas[veil]);
        const int x = veil == VEIL_NIGHT ? skyPosX_ / DRAWS_PER_PIXEL : 0;
        DrawScaleSky(g, scale, x, 0, GameView::GetInstance().GetGameWidth(), veil);
        g.SetRenderMode();
    }
}

void GameForm::DrawScaleSky(Graphics& g, int scale, int x, int y, int width, int frame) {
    const Sprite veil = Veil(frame);
    // A width of 0 would divide by zero below, and the loop would not advance.
    if (veil.W() <= 0) return;
    const Ref<Image>& image = AppData::GetInstance().resGame_->GetImage(veil.TexId());
    // Down to the lower edge of the view, which begins below the top bar.
    const int viewHeight = (GameView::GetInstance().GetGameHeight() - VIEW_Y) * 100 / scale;
    const int height = std::max(veil.H(), VIEW_Y + viewHeight - veil.Y());
    x %= veil.W();
    // The first tile begins at or left of 0 so that no gap shows: with a width of 100, an x of 30
    // starts at -70.
    for (x = x > 0 ? x - veil.W() : x; x < width * 100 / scale; x += veil.W()) {
        g.DrawScaledImage(image, x + veil.X(), y + veil.Y(), veil.W(), height, veil.U(), veil.V(), veil.W(), veil.H());
    }
}

std::array<int, 3> GameForm::GetBackColor() { return GetBackColor(MinuteOfDay()); }

std::array<int, 3> GameForm::GetBackColor(int minu) {
    // At low quality the colour changes in steps: 17:00 already has the full red of 18:00.
    return ValuesAt(BACK_COLORS, minu, AppData::GetInstance().CheckQuality());
}

}  // namespace sorel::game
