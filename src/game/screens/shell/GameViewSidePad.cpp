/*
 * Draws and serves the on-screen keys in the bands beside the game's square: four directions on
 * the left, select on the right, and a tab that opens and closes them. Each DrawSidePad call moves
 * sideOpenFrame_ on or back, which decides how far the keys have slid in, and DrawSideKeys paints
 * them and registers their touch areas. OnSideKeyTouch turns touches into held keys of the Canvas
 * and notes releases in releasedSideKeys_, which the next DrawSideKeys answers with an effect and
 * clears.
 */
#include <algorithm>
#include <climits>

#include "app/canvas/Canvas.h"
#include "base/math/Graph.h"
#include "core/Guard.h"
#include "game/ids/ResCom.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/state/AppData.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

// The id serves as the touch value of the key's area and yields its Canvas bit. The offsets are
// added to the sprite's own position before scaling.
struct SideKey {
    int id;
    int offsetX, offsetY;  // pixels of the picture
};

// In the order of the sprite's layers.
const Array<SideKey> SIDE_KEYS = {{Canvas::KEYID_UP, -10, -115},
                                  {Canvas::KEYID_DOWN, -10, -105},
                                  {Canvas::KEYID_LEFT, -20, -110},
                                  {Canvas::KEYID_RIGHT, 0, -110},
                                  {Canvas::KEYID_SELECT, 0, -30}};
// Layers from this index on belong to the right band.
constexpr int DIRECTIONS = 4;  // the first of them
constexpr int SLIDE_FRAMES = 5;

bool IsBottomForm(int id) {
    const Ref<FormBase> bottom = FormManager::GetInstance().GetDownForm();
    return bottom && bottom->GetId() == id;
}

int Slide(int from, int to, int frame) { return Graph::Easing(from, to, SLIDE_FRAMES, frame, 100); }

// Where a finger that misses a direction key must not reach what lies below.
Rect GetSurroundings(int keyId, const Rect& key) {
    // An up key of 40 by 40 at 50, 100 gives 120 by 60 at 10, 90: a key's width more on either
    // side and 10 above and below.
    if (keyId == Canvas::KEYID_UP) return {key.X - key.Width, key.Y - 10, 3 * key.Width, key.Height + 20};
    if (keyId == Canvas::KEYID_DOWN) return {key.X - key.Width, key.Y, 3 * key.Width, key.Height + 10};
    return {key.X, key.Y - key.Height, key.Width + (keyId == Canvas::KEYID_RIGHT ? 10 : 0), 3 * key.Height};
}

}  // namespace

// The bands left and right of the game's square, in the screen's pixels.
struct GameView::SideBands {
    SideBands(GameView& view, ResourceManager& package) : common(package) {
        constexpr float KEYS_HEIGHT = 480;  // of the view that the keys are drawn for
        // A view 960 high shows the key pictures at twice their size.
        scale = view.GetHeight() / KEYS_HEIGHT;
        // At least 1, because DrawSideKeys divides by it.
        percent = std::max(ToInt(view.GetScaleRatio()), 1);
        square = percent * DESIGN_SIZE / 100;
        width = (view.GetWidth() - square) / 2;
    }

    Sprite Get(int seb, int frame, int layer = 0) const { return common.seb[seb]->GetSprite(frame, layer); }
    static Rect GetSource(const Sprite& sprite) { return {sprite.U(), sprite.V(), sprite.W(), sprite.H()}; }

    static Rect Place(const Sprite& sprite, float by, int offsetX = 0, int offsetY = 0) {
        return {ToInt(by * (sprite.X() + offsetX)), ToInt(by * (sprite.Y() + offsetY)), ToInt(by * sprite.W()),
                ToInt(by * sprite.H())};
    }

    void Draw(Graphics& g, const Sprite& sprite, const Rect& to) const {
        const Rect from = GetSource(sprite);
        g.DrawScaledImage(common.GetImage(sprite.TexId()), to.X, to.Y, to.Width, to.Height, from.X, from.Y, from.Width,
                          from.Height);
    }

    void DrawOpenButton(Graphics& g, int x, int y, bool open) const {
        const Sprite tab = Get(RESCOM_SEB_SIDE_VIEW_PAD_OPEN, open ? 1 : 0);
        // A view at 200 percent shows the tab at its picture's own size.
        Rect rect = Place(tab, percent / 200.0F);  // as large as the text beside it, whatever the zoom
        rect.X += x;
        rect.Y += y;
        Draw(g, tab, rect);
        AddTouch(g, ID_SIDE_PAD_OPEN, rect.X, rect.Y, rect.Width, rect.Height);
    }

    // The direction keys shrink until they fit their band.
    float GetKeyScale() const {
        float left = INT_MAX, right = INT_MIN;
        // Select is not measured, though it is drawn with the resulting scale too.
        for (int layer = 0; layer < DIRECTIONS; layer++) {
            const Sprite key = Get(RESCOM_SEB_SIDE_VIEW_PAD_BUTTON, 0, layer);
            const float x = scale * (key.X() + SIDE_KEYS[layer].offsetX);
            left = std::min(left, x);
            right = std::max(right, x + scale * key.W());
        }
        // Keys that span 200 at scale 2 in a band of 150 come down to scale 1.5.
        return right - left > width ? scale * width / (right - left) : scale;
    }

    // Only borrowed: a SideBands must not outlive the package it was made from.
    ResourceManager& common;
    float scale;  // of the keys' pictures
    int percent;  // the view's own scale
    int square;
    int width;
};

int GameView::GetSidePadX() {
    if (GamePad::GetInstance().GetMode() != GamePad::MODE_OVERLAP) return 0;
    // Uses the same frame count as the keys, so whatever is placed by this offset moves in step
    // with them.
    return Slide(0, (GetGameWidth() - DESIGN_SIZE) / 2, sideOpenFrame_);
}

void GameView::DrawSidePad(Graphics& g) {
    // The boot form is shown while the common package is loaded or replaced.
    const Ref<ResourceManager>& common = AppData::GetInstance().resCom_;
    // The package has to be tested before SideBands is built from it. sidePadOpen_ stays as it is,
    // so a pad that was open slides in again from the start.
    if (GamePad::GetInstance().GetMode() != GamePad::MODE_OVERLAP || IsBottomForm(FORMID_BOOT) || !common) {
        sideOpenFrame_ = 0;
        return;
    }
    // Closing counts down before the drawing and opening counts up after it. So an opening pad is
    // first drawn at frame 0, while a closing one is no longer drawn once it gets there.
    if (!sidePadOpen_) sideOpenFrame_ = std::max(sideOpenFrame_ - 1, 0);

    constexpr int TAB_Y = 26;  // below the top bar, and clear of what the menu shows there
    const SideBands bands(*this, *common);
    bands.DrawOpenButton(g, GetWidth(), ToInt(GetScaleRatio() * (GameForm::VIEW_Y + TAB_Y) / 100), sidePadOpen_);
    if (sideOpenFrame_ == 0 && !sidePadOpen_) return;

    const bool filtered = g.IsLinearFilter();
    const Guard restore([&] { g.LinearFilter(filtered); });
    g.LinearFilter(true);
    DrawSideKeys(g, bands);
    if (sidePadOpen_) sideOpenFrame_ = std::min(sideOpenFrame_ + 1, SIDE_PAD_OPEN_MAX);
}

void GameView::DrawSideKeys(Graphics& g, const SideBands& bands) {
    const float scale = bands.GetKeyScale();
    std::array<Rect, DIRECTIONS + 1> areas;
    for (int layer = 0; layer < SIDE_KEYS.Length(); layer++) {
        const SideKey& key = SIDE_KEYS[layer];
        const bool isSelect = layer >= DIRECTIONS;
        const bool pressed = isSelect ? CheckFirstTouch(ID_SIDE_KEY, key.id) : CheckTouch(ID_SIDE_KEY, key.id);
        const Sprite sprite = bands.Get(RESCOM_SEB_SIDE_VIEW_PAD_BUTTON, pressed ? 1 : 0, layer);
        Rect rect = bands.Place(sprite, scale, key.offsetX, key.offsetY);
        // A key starts one band's width further out: in a band of 200, a direction key bound for
        // -120 starts at -320.
        rect.X = Slide(rect.X + (isSelect ? bands.width : -bands.width), rect.X, sideOpenFrame_);
        // Up to here X counts from the square's left edge for directions and from its right edge
        // for select. Adding the band, and the square for select, makes it a position in the view:
        // -120 becomes 80.
        rect.X += bands.width + (isSelect ? bands.square : 0);
        bands.Draw(g, sprite, rect);

        // Back from screen pixels to the units of the touch areas: at 200 percent, 80 becomes 40.
        // A key added to SIDE_KEYS needs a larger array, or at() throws.
        const Rect area = areas.at(layer) = rect * 100 / bands.percent;
        if (releasedSideKeys_ & KeyBit(key.id)) {
            // The echo shows the lit picture whatever the key's present state, since the finger
            // has already let go.
            const Sprite lit = bands.Get(RESCOM_SEB_SIDE_VIEW_PAD_BUTTON, 1, layer);
            const TouchEffect::Button echo{bands.common.GetImage(lit.TexId()), static_cast<float>(area.Width),
                                           static_cast<float>(area.Height), bands.GetSource(lit)};
            TouchEffectManager::GetInstance().AddEffect(*this, TouchEffect::ID_BUTTON, area.X, area.Y, nullptr, echo);
        }
    }
    // Cleared once all keys have been looked at, so one release gives one echo.
    releasedSideKeys_ = 0;
    // Keys that are still sliding out are painted but get no touch areas.
    if (!IsSidePadOpen()) return;

    Rect around = Rect::Null;
    for (int i = 0; i < DIRECTIONS; i++)
        around = AppData::CompositeRect(around, GetSurroundings(SIDE_KEYS[i].id, areas[i]));
    // Value 0 makes OnSideKeyTouch ignore this area, so it does nothing but catch near misses
    // around the direction keys.
    AddTouchComponent(ID_SIDE_KEY, around.X, around.Y, around.Width, around.Height, 0, nullptr);
    for (int i = 0; i < SIDE_KEYS.Length(); i++) {
        AddTouchComponent(ID_SIDE_KEY, areas[i].X, areas[i].Y, areas[i].Width, areas[i].Height, SIDE_KEYS[i].id,
                          i < DIRECTIONS ? TouchOption::Create(TouchOption::FLAG_THROUGH) : nullptr);
    }
}

// Over the island a finger may slide from one direction to the next.
void GameView::OnSideKeyTouch(const TouchEvent& event) {
    const int keyId = event.component->value;
    if (keyId == 0) return;
    const int type = event.type;
    // For select, and over other forms, a key is pressed by DOWN alone, and UP or LEAVE does not
    // release it: that waits for LOST or CANCEL.
    const bool slides = keyId != Canvas::KEYID_SELECT && IsBottomForm(FORMID_GAME);
    const bool leaves = type == TouchEvent::TYPE_UP || type == TouchEvent::TYPE_LEAVE;
    // A finger that slides onto a key brings no DOWN with it, so these have to press the key
    // instead.
    const bool stays = type == TouchEvent::TYPE_ENTER || type == TouchEvent::TYPE_ON;
    if (type == TouchEvent::TYPE_LOST || type == TouchEvent::TYPE_CANCEL || (slides && leaves)) {
        releasedSideKeys_ |= KeyBit(keyId);  // also of a pad that has begun to close: the key would stay held
        Canvas::GetInstance().KeyUp(KeyBit(keyId));
    } else if (IsSidePadOpen() && (type == TouchEvent::TYPE_DOWN || (slides && stays))) {
        Canvas::GetInstance().KeyDown(KeyBit(keyId), true);
    }
}

}  // namespace sorel::game
