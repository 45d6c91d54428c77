/*
 * Moves and draws a single tap echo. Init starts its clock, Frame moves it and tells when its time
 * is over, and Draw derives size and brightness from its age alone, in steps of 50 ms. What is
 * drawn depends on the argument, except for the build tab, which is chosen by id and fetches its
 * own picture.
 */
#include "game/screens/shell/TouchEffect.h"

#include "core/Guard.h"
#include "game/ids/ResCom.h"
#include "game/island/people/Human.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/SurfacePictures.h"
#include "game/state/AppData.h"
#include "graphics/sprite/Seb.h"
#include "host/threads/Clock.h"
#include "storage/ResourceManager.h"

namespace sorel::game {
namespace {

constexpr int LIFE_MILLIS = 400;
constexpr int STEP_MILLIS = 50;
constexpr int LAST_STEP = LIFE_MILLIS / STEP_MILLIS;

// Braking ends at rest.
void Drift(float& position, float& speed, float acceleration, float seconds) {
    // The position still advances at the old speed. A change of sign counts as a stop: speed 10
    // with acceleration -30 over half a second would become -5, and is set to 0.
    const float next = speed + acceleration * seconds;
    position += speed * seconds;
    speed = (speed < 0) == (next < 0) ? next : 0;
}

void DrawSwollen(Graphics& g, const SurfaceBase& surface, const TouchEffect::Button& button, float x, float y,
                 float grow, int alpha) {
    // Half of the growth goes to each side, so the centre stays put: 80 wide and grown by 20, it
    // starts 10 further left. The surface's location is in pixels and is therefore added after
    // scaling.
    RectF to =
        RectF(x - grow / 2, y - grow / 2, button.width + grow, button.height + grow) * (surface.GetScaleRatio() / 100);
    to.X += surface.GetX();
    to.Y += surface.GetY();
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    DrawImagePart(g, button.image, to, button.source);
}

void DrawBuildTab(Graphics& g, const TouchEffect& effect, int step) {
    const ResourceManager& common = *AppData::GetInstance().resCom_;
    const Sprite tab = common.seb[RESCOM_SEB_BUILD_UI]->GetSprite(FRAME_TAB_SHOWN, 0);
    const RectF source = Rect(tab.U(), tab.V(), tab.W(), tab.H());
    DrawSwollen(g, *effect.surface_, {common.GetImage(tab.TexId()), source.Width, source.Height, source},
                effect.x_ + tab.X(), effect.y_ + tab.Y(), 3 * step, 180 - 20 * step);
}

// The echo's own reference keeps a figure alive after it has left the lists, so being alive
// doesn't prove that it is still on the island.
bool LivesOnIsland(const Ref<Human>& human) {
    const Array<Vector<Ref<Human>>>& lists = AppData::GetInstance().humans_;
    return std::ranges::any_of(lists, [&](const Vector<Ref<Human>>& list) { return list.Contains(human); });
}

// The figure grows about its feet, where the zoomed island shows them.
void DrawHuman(Graphics& g, const SurfaceBase& surface, Human& human, int step) {
    const auto [x, y] = human.paint_;
    const float screen = surface.GetScaleRatio() / 100;
    const float zoom = AppData::GetInstance().frmGame_->scale_ / 100.0F;
    const float feetX = surface.GetX() + zoom * ToInt(screen * x);
    // The last term makes VIEW_Y the fixed line of the zoom, as zoom * VIEW_Y + (1 - zoom) *
    // VIEW_Y is VIEW_Y again.
    const float feetY = surface.GetY() + zoom * ToInt(screen * y) + screen * (1 - zoom) * GameForm::VIEW_Y;
    const float before = g.GetScale();
    const bool filtered = g.IsLinearFilter();
    const float size = screen * zoom * (1.5F + 0.42F * step);
    g.Scale(100 * size);
    // Cancels the figure's own position, so that its feet stay in place at any size. With size 2,
    // feetX 300 and x 40 the origin is 110, and (110 + 40) * 2 is 300.
    g.PushOrigin(feetX / size - x, feetY / size - y, false);
    // Restores on an exception too. The manager catches it and goes on to the next echo, which
    // would otherwise inherit this scale and origin.
    const Guard restore([&] {
        g.PopOrigin();
        g.Scale(before);
        g.LinearFilter(filtered);
    });
    g.LinearFilter(true);
    g.SetRenderMode(Graphics::OP_ADD, 128 - 15 * step, 127 + 15 * step);
    human.Draw(g, x, y);
}

}  // namespace

// Everything is reset first, speeds and accelerations included, so a caller must set those
// afterwards. Without an area the key is 0.
void TouchEffect::Init(SurfaceBase& surface, int id, float x, float y, Ptr<const TouchComponent> area, Argument arg) {
    *this = {};
    surface_ = &surface;
    id_ = id;
    x_ = x;
    y_ = y;
    arg_ = std::move(arg);
    key_ = area ? area->GetKey() : 0;
    time_ = lastFrameTime_ = host::Clock::SteadyMillis();
}

bool TouchEffect::Frame() {
    const int64_t now = host::Clock::SteadyMillis();
    if (now - time_ >= LIFE_MILLIS) return true;
    const float seconds = (now - lastFrameTime_) / 1000.0F;
    Drift(x_, vx_, ax_, seconds);
    Drift(y_, vy_, ay_, seconds);
    lastFrameTime_ = now;
    return false;
}

void TouchEffect::Draw(Graphics& g) const {
    const int step = static_cast<int>((host::Clock::SteadyMillis() - time_) / STEP_MILLIS);
    // An echo can be drawn once more before Frame removes it. Past step 8 the brightness would
    // fall below zero: 160 - 18 * 9 is -2.
    if (step > LAST_STEP) return;
    const Guard restore([&] { g.SetRenderMode(); });
    if (id_ == ID_BUILDTAB) {
        DrawBuildTab(g, *this, step);
    } else if (const Button* button = std::get_if<Button>(&arg_)) {
        DrawSwollen(g, *surface_, *button, x_, y_, 2.5F * step, 160 - 18 * step);
    } else if (const Ref<Human>* human = std::get_if<Ref<Human>>(&arg_)) {
        if ((*human)->Visible() && LivesOnIsland(*human)) DrawHuman(g, *surface_, **human, step);
    }
}

}  // namespace sorel::game
