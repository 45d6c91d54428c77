/*
 * Draws the view's frame and holds the pictures that controls use. Draw puts the forms down first,
 * then the side pad, then the debugging overlays, which rely on the scale of 100 that DrawForms
 * leaves behind. After the forms, the game's size is compared with that of the last frame, and a
 * change redraws all forms. The picture functions share one table, indexed by the TEX_ values, and
 * one sheet, which Load fills from the archive.
 */
#include "game/screens/shell/GameView.h"

#include "app/IApplication.h"
#include "base/java/JRuntime.h"
#include "base/runtime/Config.h"
#include "core/Guard.h"
#include "game/ids/ResCom.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/SurfacePictures.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "graphics/sprite/Balloon.h"

namespace sorel::game {
namespace {

// Scales offset and size alike: the 15 by 20 piece of TEX_LEFT_ARW is drawn 11.25 by 15.
constexpr float PICTURE_SIZE = 0.75F;

// The rows stand in the order of the TEX_ values, which index them directly, so a new picture
// needs its row at the same position.
const Array<SurfacePictures::Piece> TEXTURES = {
    {0, -5, -8, 0, 57, 15, 20},     // TEX_LEFT_ARW
    {0, -4, -8, 15, 57, 15, 20},    // TEX_RIGHT_ARW
    {0, -9, -12, 31, 57, 20, 26},   // TEX_LEFT_ARW_L
    {0, -6, -12, 52, 57, 20, 26},   // TEX_RIGHT_ARW_L
    {0, -11, -11, 1, 85, 22, 21},   // TEX_MINUS
    {0, -11, -11, 24, 85, 22, 21},  // TEX_PLUS
    {0, -14, -14, 47, 85, 28, 28},  // TEX_MINUS_L
    {0, -14, -14, 76, 85, 28, 28},  // TEX_PLUS_L
    {0, 0, 0, 70, 1, 7, 26},        // TEX_MARKER_LEFT
    {0, 0, 0, 78, 1, 8, 26},        // TEX_MARKER_CENTER
    {0, 0, 0, 87, 1, 7, 26},        // TEX_MARKER_RIGHT
    {0, -2, -13, 73, 57, 9, 23},    // TEX_TRACK_BAR
    {0, -8, -15, 0, 0, 20, 18},     // TEX_UP_ARW
    {0, -8, 0, 0, 19, 20, 18},      // TEX_DOWN_ARW
    {0, -13, -15, 21, 0, 26, 19},   // TEX_UP_ARW_L
    {0, -13, -4, 21, 20, 26, 19},   // TEX_DOWN_ARW_L
};

// Created at the first use and never deleted, so no destructor runs at exit while something may
// still draw.
SurfacePictures& ViewPictures() {
    static SurfacePictures* const pictures = new SurfacePictures{{{"buttoneffect.png", 128}}};
    return *pictures;
}

// Touches are kept in game units, and the ratio is a percentage: at 200, a touch at 50 lies 100 to
// the right of the view's edge.
void DrawTouchLines(Graphics& g, const GameView& view) {
    const float x = view.GetX() + view.LastTouchX() * view.GetScaleRatio() / 100;
    const float y = view.GetY() + view.LastTouchY() * view.GetScaleRatio() / 100;
    g.DrawLine(view.GetX(), y, view.GetX() + view.GetWidth(), y, 1, Graphics::RED);
    g.DrawLine(x, view.GetY(), x, view.GetY() + view.GetHeight(), 1, Graphics::RED);
}

void DrawShadedText(Graphics& g, const std::string& text, int x, int y, int width) {
    g.SetRenderMode(Graphics::OP_ADD, 128, 128);
    g.FillRect(x, y, width, 14, Graphics::BLACK);
    // Back to the default mode before the text, or it would be blended with what lies beneath like
    // the box.
    g.SetRenderMode();
    g.DrawString(text, x + 1, y + 1, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
}

void DrawFrameRate(Graphics& g, int x, int y) {
    const std::string memory = std::to_string(JRuntime::FreeMemory());
    DrawShadedText(g, std::to_string(FormManager::GetInstance().GetFps()), x, y, 14);
    DrawShadedText(g, memory, x + 15, y, g.StringWidth(memory) + 2);
}

}  // namespace

const Ref<GameView>& GameView::Instance() {
    static const Ref<GameView>* const instance = new Ref<GameView>(MakeRef<GameView>());
    return *instance;
}

// Reads the ratio from the running application, which must therefore exist before Instance is
// first called.
GameView::GameView() { SetScaleRatio(IApplication::GetCurrentApp()->GetScaleRatio(false)); }
GameView::~GameView() = default;

void GameView::Draw(Graphics& g) {
    DrawForms(g);
    DrawSidePad(g);
    const GamePad& pad = GamePad::GetInstance();
    // Pausing or hiding the pad drops only the overlays; forms and side pad are already drawn.
    if (FormManager::GetInstance().IsPause() || pad.hide_) return;
    if (pad.visibleTouchRange_) DrawTouchLines(g, *this);
    if (Config::SHOW_FPS) DrawFrameRate(g, GetX(), GetY());
}

void GameView::DrawForms(Graphics& g) {
    const Font before = g.GetFont();
    // Runs on every way out, also when a form throws, so that the clip, font and scale of the game
    // never reach the side pad.
    const Guard restore([&] {
        g.SetFont(before);
        g.Scale(100);
        g.ClearRenderRect();
    });
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    g.Scale(GetScaleRatio());
    g.SetFont(font_);
    FormManager::GetInstance().Draw(g);
    g.Scale(GetScaleRatio());  // the game's size is counted at the scale in force
    WatchGameSize();
}

void GameView::WatchGameSize() {
    const std::array size = {GetGameWidth(), GetGameHeight()};
    if (size == drawnSize_) return;
    // Stored before the redraw, so that a nested call would find the size unchanged and stop. The
    // initial zeros make the first real size count as a change.
    drawnSize_ = size;
    FormManager& forms = FormManager::GetInstance();
    forms.DrawAllForms();
    if (const Ref<GameForm> island = forms.GetDownForm().As<GameForm>()) island->InitOffscreen();
}

int GameView::GetSideSoftWidth() {
    const GamePad& pad = GamePad::GetInstance();
    if (pad.GetMode() != GamePad::MODE_OVERLAP) return 0;
    // Converts from the pad's scale to the view's: a side of 60 at 200 is 40 units at 300. The
    // small addend keeps a quotient that falls just short of a whole number from losing a unit.
    return ToInt(pad.GetScaleRatio() * pad.GetSideSize() / GetScaleRatio() + 0.01F);
}

// --- Pictures ---

void GameView::Load(const varnu::util::JarInflater& jar) { ViewPictures().Load(jar); }

// The offset leads from the point given to DrawImage to the picture's upper left corner, and is
// mostly negative so that the picture surrounds the point.
RectF GameView::GetImageRect(int tex) {
    const SurfacePictures::Piece& piece = TEXTURES[tex];
    return Rect(piece.x, piece.y, piece.w, piece.h) * PICTURE_SIZE;
}

void GameView::DrawImage(Graphics& g, float x, float y, int tex) {
    const RectF rect = GetImageRect(tex);
    DrawScaledImage(g, x, y, rect.Width, rect.Height, tex);
}

// Only the size is free; the offset stays that of the normal picture, so a larger w or h grows it
// to the right and downwards.
void GameView::DrawScaledImage(Graphics& g, float x, float y, float w, float h, int tex) {
    const RectF rect = GetImageRect(tex);
    ViewPictures().Draw(g, TEXTURES[tex], x + rect.X, y + rect.Y, w, h);
}

TouchEffect& GameView::AddEffect(int id, float x, float y, int tex, Ptr<const TouchComponent> area) {
    TouchEffectManager& effects = TouchEffectManager::GetInstance();
    // Has to come before GetImageRect, which would index the table with -1.
    if (tex == -1) return effects.AddEffect(*this, id, x, y, area);
    const RectF rect = GetImageRect(tex);
    return effects.AddEffect(*this, id, x + rect.X, y + rect.Y, area,
                             ViewPictures().GetEcho(TEXTURES[tex], PICTURE_SIZE));
}

// Every frame but the two left ones counts as a right arrow.
int GameView::GetArrowTexture(int frame, bool pressed) {
    if (frame == FRAME_ARROW_LEFT || frame == FRAME_PAGE_ARROW_LEFT) return pressed ? TEX_LEFT_ARW_L : TEX_LEFT_ARW;
    return pressed ? TEX_RIGHT_ARW_L : TEX_RIGHT_ARW;
}

}  // namespace sorel::game
