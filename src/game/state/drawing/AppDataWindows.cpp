/*
 * Paints windows, boxes and rounded rectangles out of lines, fills and a few tiled pictures. The
 * window methods build from the outside inwards: frame, title bar and paper for the large one,
 * frame and paper or fill and corners for the small ones. The sizes passed down are what is left
 * after the border, so the border widths in the helpers and the insets in the callers have to
 * change together. Some methods leave state behind for the caller, such as the current colour, a
 * clip or a moved origin.
 */
#include "game/ids/ResCom.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/GameView.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// Has to match the number of lines that DrawFrame draws, since DrawWindow puts its contents this
// far inside.
constexpr int FRAME_WIDTH = 3;
constexpr int TITLE_BAR_HEIGHT = 18;

// Three lines, from the outer corner inwards.
void DrawFrame(Graphics& g, int x, int y, int w, int h) {
    int inset = 0;
    for (const int color : {Rgb(0xA68932), Rgb(0x77583F), Rgb(0xEFEFD3)}) {
        g.SetColor(color);
        // A rectangle drawn with w - 1 covers w pixels, and each further line loses one on both
        // sides: for a width of 20 the three get 19, 17 and 15.
        g.DrawRect(x + inset, y + inset, w - 1 - 2 * inset, h - 1 - 2 * inset);
        inset++;
    }
}

void DrawTitleBar(Graphics& g, ResourceManager& res, int x, int y, int width) {
    enum { LEFT, MIDDLE, RIGHT };
    const Seb& bar = *res.seb[RESCOM_SEB_TITLEBAR];
    const Sprite left = bar.GetSprite(LEFT, 0);
    Lib::DrawPart(g, res.img, left, x, y);
    x += left.W();
    // The room for the middle takes the left end's width twice, so both ends have to be equally
    // wide for the bar to fill the width exactly.
    x += Lib::RepeatPart(g, res.img, bar.GetSprite(MIDDLE, 0), x, y, width - 2 * left.W());
    Lib::DrawPart(g, res.img, bar.GetSprite(RIGHT, 0), x, y);
}

// The paper is a picture of its own, which tiles sideways only.
void DrawPaper(Graphics& g, ResourceManager& res, int x, int y, int width, int height) {
    const Ref<Image>& paper = res.img[res.seb[RESCOM_SEB_WNDBACK]->GetSprite(0, 0).TexId()];
    const int tile = paper->GetWidth();
    if (tile < 1 || height < 1) return;
    // The last tile is cut to what remains: a paper 64 wide over a width of 150 draws 64, 64 and
    // 22.
    for (int pen = 0; pen < width; pen += tile)
        g.DrawImage(paper, x + pen, y, 0, 0, std::min(tile, width - pen), height);
}

// Four frames from head on, clockwise from the top left.
void DrawCorners(Graphics& g, ResourceManager& res, int seb, int head, int left, int top, int right, int bottom) {
    Seb& corner = *res.seb[seb];
    corner.DrawFrame(g, left, top, res.img, head);
    corner.DrawFrame(g, right, top, res.img, head + 1);
    corner.DrawFrame(g, right, bottom, res.img, head + 2);
    corner.DrawFrame(g, left, bottom, res.img, head + 3);
}

// Calls draw with the corner of each quarter circle's square and the angle at which it starts.
template <class Draw>
void ForEachQuarter(int x, int y, int w, int h, int r, Draw draw) {
    // Each square has sides of 2 * r and lies in its corner of the rectangle. With a width of 20
    // and r = 4 the right ones start at x + 12. Angles count anticlockwise from the right, so 90
    // begins the top left quarter.
    draw(x, y, 90);
    draw(x, y + h - 2 * r, 180);
    draw(x + w - 2 * r, y, 0);
    draw(x + w - 2 * r, y + h - 2 * r, 270);
}

}  // namespace

// This table and the next two are indexed by the same INFO_BAR_COLOR value. A new colour needs an
// entry at the same place in each: a std::array with too few values still compiles and fills the
// rest with 0, which shifts nothing but gives a wrong colour.
const std::array<int, AppData::INFO_BAR_COLOR_END> AppData::DEF_GRADATION_START_COLORS = {
    Rgb(0x57B0F8), Rgb(0xFDFE56), Rgb(0xFFB454), Rgb(0xB1F963), Rgb(0x41B2FF), Rgb(0xFFB624), Rgb(0xFFC779),
    Rgb(0xB1F963), Rgb(0x549BFF), Rgb(0xFFE379), Rgb(0xFF9E52), Rgb(0x3574A6), Rgb(0xFF9E52), Rgb(0xB465FF)};
const std::array<int, AppData::INFO_BAR_COLOR_END> AppData::DEF_GRADATION_END_COLORS = {
    Rgb(0x1F8CDC), Rgb(0xEAE61A), Rgb(0xFF9F32), Rgb(0x88ED1E), Rgb(0xBAEEFF), Rgb(0xFFE4A3), Rgb(0xFF9114),
    Rgb(0x88ED1E), Rgb(0x0073F8), Rgb(0xFFC314), Rgb(0xDE6D21), Rgb(0x155D92), Rgb(0xF57A1B), Rgb(0xA74FFF)};
const std::array<int, AppData::INFO_BAR_COLOR_END> AppData::DEF_INFO_BAR_BORDER_COLORS = {
    Rgb(0x21586E), Rgb(0x70631E), Rgb(0x7C5F37), Rgb(0x5C8824), Rgb(0x03ADF5), Rgb(0x7C5F37), Rgb(0x493833),
    Rgb(0x5C8824), Rgb(0x293F47), Rgb(0x4A3C31), Rgb(0x21596B), Rgb(0x22596B), Rgb(0x70301B), Rgb(0x7C5D30)};

void AppData::DrawWindow(Graphics& g, int width, int height, int top, const std::string& title, bool origin) {
    if (width < 5 || height < 5) return;
    GameView& view = GameView::GetInstance();
    // The 4 and the 2 cancel out, so the window is centred sideways: 100 in a view of 240 gives
    // (240 - 96) / 2 - 2 = 70. Downwards only 1 comes off, which puts it a pixel below the middle
    // before top is added.
    const int x = (view.GetGameWidth() - (width - 4)) / 2 - 2;
    const int y = top + (view.GetGameHeight() - (height - 4)) / 2 - 1;
    const int innerX = x + FRAME_WIDTH, innerY = y + FRAME_WIDTH, innerWidth = width - 2 * FRAME_WIDTH;
    DrawFrame(g, x, y, width, height);
    DrawTitleBar(g, *resCom_, innerX, innerY, innerWidth);
    g.SetColor(Rgb(0xF6FFF2));
    g.DrawString(title, x + width / 2, innerY + 2, Graphics::ANCHOR_CENTER);
    DrawPaper(g, *resCom_, innerX, innerY + TITLE_BAR_HEIGHT, innerWidth, height - 2 * FRAME_WIDTH - TITLE_BAR_HEIGHT);
    // This has to be last, as everything above is drawn in coordinates of the old origin. The
    // caller then draws relative to the window's outer corner.
    if (origin) g.SetOrigin(x, y);
}

void AppData::DrawMiniWindow(Graphics& g, int x, int y, int width, int height) {
    // The frame lies mostly outside the given area. For a width of 100 it is 104 wide, and its
    // lines take 3 on each side, which leaves the 98 that the paper gets.
    DrawFrame(g, x - 2, y - 3, width + 4, height + 4);
    DrawPaper(g, *resCom_, x + 1, y, width - 2, height - 2);
}

void AppData::DrawMiniWindow(Graphics& g, int w, int h, int wipeRatio, bool center, int addOffsetY) {
    if (center) {
        GameView& view = GameView::GetInstance();
        miniWindowPos = Lib::GetAnchorPos(w, h, 0, GameForm::VIEW_Y + addOffsetY, view.GetGameWidth(),
                                          view.GetGameHeight(), Graphics::ANCHOR_CENTER);
    }
    // Without centring the window is drawn at the current origin, and the stored position stays as
    // it was.
    const auto [x, y] = center ? miniWindowPos : std::array{0, 0};
    // The window opens from its top left corner. With w = 98 and a ratio of 50 the clip is 50 *
    // 100 / 100 = 50 wide; at 100 it leaves a pixel of margin around the window. It isn't lifted
    // here, so the caller's contents are wiped as well.
    g.ClipRect(x - 1, y - 1, wipeRatio * (w + 2) / 100, wipeRatio * (h + 2) / 100, true);
    SubForm::FillRect(g, x, y, w, h, Rgb(0x57B0F8));
    DrawCorners(g, *GetInstance().resCom_, RESCOM_SEB_WND_CONNER2, 0, x, y, x + w, y + h);
    if (center) Lib::SetOffsetPos(g, x, y);
}

void AppData::DrawBoxOrignal(Graphics& g, int x1, int y1, int x2, int y2, int head) {
    const int width = x2 - x1, height = y2 - y1;
    if (width < 7 || height < 7) return;
    SubForm::FillRect(g, x1, y1, width, height, Rgb(0xF4F5F1));
    g.SetColor(Rgb(0xB9A89F));
    g.DrawRect2(x1, y1, width, height);
    g.SetColor(Rgb(0xEBE3E5));
    g.DrawRect2(x1 + 1, y1 + 1, width - 2, height - 2);
    // The corners come last because they cover the ends of both border lines.
    DrawCorners(g, *resCom_, RESCOM_SEB_WNDCORNER, head, x1, y1, x2, y2);
}

void AppData::DrawGradationBox(Graphics& g, int x, int y, int w, int h, int colorType, int topColor, int bottomColor) {
    // The two outlines take the outer two pixels, so the fill starts inside them.
    SubForm::FillRect(g, x + 2, y + 2, w - 4, h - 4, topColor, bottomColor, 2);
    // The colour type picks only this outline, and at() throws for one outside the table.
    SubForm::DrawRect(g, x, y, std::max(w - 1, 0), std::max(h - 1, 0), DEF_INFO_BAR_BORDER_COLORS.at(colorType));
    SubForm::DrawRect(g, x + 1, y + 1, std::max(w - 3, 0), std::max(h - 3, 0), Rgb(0xDFF5FF));
}

void AppData::DrawGradationBox(Graphics& g, int x, int y, int w, int h, int topColor, int bottomColor) {
    DrawGradationBox(g, x, y, w, h, INFO_BAR_COLOR_BLUE, topColor, bottomColor);
}

void AppData::DrawArcRect(Graphics& g, int x, int y, int w, int h, int r) {
    // The far sides lie at x + w and y + h, so the outline covers one pixel more than w and h.
    // DrawFillArcRect passes them less 1 for that reason.
    for (const int side : {x, x + w}) g.DrawLine(side, y + r, side, y + h - r);
    for (const int side : {y, y + h}) g.DrawLine(x + r, side, x + w - r, side);
    ForEachQuarter(x, y, w, h, r,
                   [&](int left, int top, int angle) { g.DrawArc(left, top, 2 * r, 2 * r, angle, 90, 1); });
}

void AppData::FillArcRect(Graphics& g, int x, int y, int w, int h, int r) {
    // A full-width band and two strips between the quarter circles make up the area: for a height
    // of 20 and r = 4 they are 12, 4 and 4 high. Above half the width or height, r would make
    // these sizes negative.
    g.FillRect(x, y + r, w, h - 2 * r);
    for (const int top : {y, y + h - r}) g.FillRect(x + r, top, w - 2 * r, r);
    ForEachQuarter(x, y, w, h, r, [&](int left, int top, int angle) { g.FillArc(left, top, 2 * r, 2 * r, angle, 90); });
}

void AppData::DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int fillColor, int lineColor) {
    g.SetColor(fillColor);
    FillArcRect(g, x + 1, y + 1, w - 2, h - 2, r);
    g.SetColor(lineColor);
    DrawArcRect(g, x, y, w - 1, h - 1, r);
}

void AppData::DrawFillArcRect(Graphics& g, int x, int y, int w, int h, int r, int r0, int g0, int b0, int r1, int g1,
                              int b1) {
    DrawFillArcRect(g, x, y, w, h, r, Graphics::GetColorOfRGB(r0, g0, b0), Graphics::GetColorOfRGB(r1, g1, b1));
}

void AppData::Draw3DBox(Graphics& g, int x, int y, int width, int height, const std::array<int, 4>& colors) {
    // The order of the four colours is fixed by this line.
    const auto [outline, face, lit, shaded] = colors;
    const int right = x + width - 2, bottom = y + height - 2;
    SubForm::DrawRect(g, x, y, width - 1, height - 1, outline);
    g.SetColor(lit);
    g.DrawLine(x + 1, y + 1, right, y + 1);
    // The sides leave out the rows that the lines above and below already cover, so the top keeps
    // both of its corners lit and the bottom both of its own shaded.
    g.DrawLine(x + 1, y + 2, x + 1, bottom - 1);
    g.SetColor(shaded);
    g.DrawLine(x + 1, bottom, right, bottom);
    g.DrawLine(right, y + 2, right, bottom - 1);
    SubForm::FillRect(g, x + 2, y + 2, width - 4, height - 4, face);
}

}  // namespace sorel::game
