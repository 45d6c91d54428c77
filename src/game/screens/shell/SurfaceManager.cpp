#include "game/screens/shell/SurfaceManager.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/math/Graph.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "game/MyConfig.h"
#include "game/battle/BattleForm.h"
#include "game/online/VarnuService.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/shell/GameBanner.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/screens/shell/ScreenUnits.h"
#include "game/screens/shell/TouchEffectManager.h"
#include "game/state/AppData.h"
#include "platform/ads/AdMobView.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/JarInflater.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

// Without them the buttons aren't seen, but can be touched.
void LoadPictures() {
    try {
        const std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, false, "system.dat");
        if (!archive) return;
        const JarInflater jar(*archive);
        GameView::Load(jar);
        GamePad::Load(jar);
    } catch (const std::exception& error) {
        Swallow(error, "system.dat can't be read.");
    }
}

// The banner takes room from an upright screen only, unless it is as wide as any screen.
int GetAdRoom(int width, int height) {
    const bool takesRoom = height > width || Config::AD_SIZE == varnu::ad::AdSize::SMART_BANNER;
    return Config::ADMOB_ENABLE && takesRoom ? AdMobView::GetAdHeight() : 0;
}

// The title and the full battle are made for the game's square alone. A battle takes over behind a curtain.
bool ShowsOnlyTheSquare() {
    const Ref<FormBase> bottom = FormManager::GetInstance().GetDownForm();
    if (const Ref<BattleForm> battle = bottom.As<BattleForm>()) {
        return battle->state_ != BattleForm::STATE_BATTLE_IN || battle->processStep_ > BattleForm::INTRO_CLOSE;
    }
    return bottom && (bottom->GetId() == FORMID_TITLE || bottom->GetId() == FORMID_BOOT);
}

// As large as the square fits a wide screen, and whole, so that pixels stay whole. NaN leaves it to the device.
float GetCloseUpRatio(int width, int height) {
    if (width <= height || !ShowsOnlyTheSquare()) return std::numeric_limits<float>::quiet_NaN();
    return 100.0F * std::max(std::min(height / GameView::DESIGN_SIZE, width / GamePad::DESIGN_WIDTH), 1);
}

int ChoosePadMode(bool isWide, int room, float padScale) {
    if (isWide || room < ToPixels(GamePad::SIZE_PLAIN_MIN, padScale)) return GamePad::MODE_OVERLAP;
    const Own<Property>& system = AppData::GetInstance().sysSave_;
    if (room < ToPixels(GamePad::SIZE_FULL(), padScale) || !system) return GamePad::MODE_PLAIN;
    return system->ints[SYSSAVEI_PADMODE] == GamePad::MODE_FULL ? GamePad::MODE_FULL : GamePad::MODE_PLAIN;
}

// aspect: the canvas's width in percent of its height. The plain pad is lower on a stout screen.
int GetPadHeight(int mode, int room, float padScale, int aspect) {
    constexpr int SIZE_STOUT = 65, SLIM_ASPECT = 55, ASPECT_SPAN = 10;
    if (mode == GamePad::MODE_OVERLAP) return 0;
    if (mode == GamePad::MODE_FULL) return ToPixels(GamePad::SIZE_FULL(), padScale);
    const int wanted = Graph::Easing(ToPixels(GamePad::SIZE_PLAIN, padScale), ToPixels(SIZE_STOUT, padScale),
                                     ASPECT_SPAN, aspect - SLIM_ASPECT, 0);
    return std::min(room - Canvas::GetInstance().GetStatusBarHeight(), wanted);
}

// Systems before release 10 keep their bars over a wide screen.
bool KeepsSystemBars() {
    int first = 0, second = 0, third = 0;
    std::sscanf(VarnuPlugin::GetReleaseNumber().c_str(), "%4d.%4d.%4d", &first, &second, &third);
    return first * 100 + second * 10 + third < 1000;
}

void UpdateFullscreen(bool isWide, bool isFirstLayout) {
    constexpr int SETTLE_MILLIS = 100;
    static const bool keepsBars = KeepsSystemBars();
    Canvas& canvas = Canvas::GetInstance();
    const bool wanted = keepsBars && isWide;
    if (wanted == canvas.IsFullscreen()) return;
    canvas.Fullscreen(wanted);
    if (isFirstLayout) IApplication::Sleep(SETTLE_MILLIS);
}

// The echoes of taps would lie at the wrong places afterwards.
void Resize(SurfaceBase& surface, int x, int y, int width, int height) {
    if (width != surface.GetWidth() || height != surface.GetHeight()) {
        TouchEffectManager::GetInstance().RemoveSurface(surface);
    }
    surface.SetLocation(x, y);
    surface.SetSize(width, height);
}

// The edge, or the pad, cuts the last unit. Else a line of pixels would stay bare.
int ToWholeUnits(int pixels, float scale) {
    return ToPixels(std::ceil(static_cast<float>(pixels) * 100 / scale - 0.01F), scale);
}

bool IsTurned(IApplication& app) {
    return app.IsSide() ? app.GetWidth() < app.GetHeight() : app.GetWidth() > app.GetHeight();
}

}  // namespace

void SurfaceManager::Setup() {
    if (instance_) return;
    instance_ = new SurfaceManager;
    instance_->wide_ = IsTurned(*IApplication::GetCurrentApp());
    Canvas::GetInstance().SetSurfaceManager(instance_);
    LoadPictures();
    view_ = GameView::Instance();
    gpad_ = GamePad::Instance();
    gban_ = GameBanner::Instance();
    instance_->GetSurfaceList().Add(GameView::Instance());
    instance_->GetSurfaceList().Add(GamePad::Instance());
    instance_->GetSurfaceList().Add(GameBanner::Instance());
}

void SurfaceManager::AdjustSurfaceLayout() {
    if (FormManager::GetInstance().GetFormsNum() == 0) return;
    IApplication& app = *IApplication::GetCurrentApp();
    Canvas& canvas = Canvas::GetInstance();
    UpdateAdMobView();

    // While a device turns, it tells its new orientation before its new size.
    int width = app.GetWidth(), height = app.GetHeight();
    int canvasWidth = canvas.GetWidth2(), canvasHeight = canvas.GetHeight2();
    if (width != height && IsTurned(app) != wide_) {
        std::swap(width, height);
        std::swap(canvasWidth, canvasHeight);
    }
    const int adRoom = GetAdRoom(width, height);
    height -= adRoom;

    app.SetScaleRatio(GetCloseUpRatio(width, height));
    view_->SetScaleRatio(app.GetScaleRatio(false));
    gpad_->SetScaleRatio(GamePad::GetAutoScaleRatio());
    const int room = height - ToPixels(GameView::DESIGN_SIZE, view_->GetScaleRatio());
    gpad_->SetMode(ChoosePadMode(width > height, room, gpad_->GetScaleRatio()));
    const int aspect = Div(canvasWidth * 100, canvasHeight - adRoom);
    const int padHeight = GetPadHeight(gpad_->GetMode(), room, gpad_->GetScaleRatio(), aspect);
    UpdateFullscreen(height < width, gpad_->GetHeight() == 0);

    const int bottom = canvas.GetHeight2() - adRoom;
    PlaceView(canvas.GetWidth2(), bottom, padHeight);
    Resize(*gpad_, 0, 0, canvas.GetWidth2(), bottom);
    Resize(*gban_, 0, bottom, width, AdMobView::GetAdHeight());
}

// The view is as wide as the game's square and rests on the pad; without a pad below it has all of the canvas.
void SurfaceManager::PlaceView(int canvasWidth, int canvasHeight, int padHeight) {
    const float scale = view_->GetScaleRatio();
    if (gpad_->GetMode() == GamePad::MODE_OVERLAP) {
        return Resize(*view_, 0, 0, ToWholeUnits(canvasWidth, scale), ToWholeUnits(canvasHeight, scale));
    }
    const int free = canvasHeight - padHeight;
    const int limit = layoutMode_ ? ToPixels(IApplication::GetCurrentApp()->GetViewport()[1], scale) : 0;
    const int width = ToPixels(GameView::DESIGN_SIZE, scale);
    const int height = limit > 0 ? std::min(limit, free) : free;
    Resize(*view_, (canvasWidth - width) / 2, free - height, width, ToWholeUnits(height, scale));
}

// The pad keeps a gap to the banner, so that a thumb doesn't slip onto it.
void SurfaceManager::UpdateAdMobView() {
    constexpr int GAP = 6;
    if (VarnuService::GetInstance().IsInit()) Config::ADMOB_ENABLE = !FormManager::GetInstance().IsCapturing();
    const bool keepsGap = Config::ADMOB_ENABLE && Config::Platform() == Config::Android;
    MyConfig::PAD_AD_OFF_H = keepsGap ? ToInt(gpad_->GetScaleRatio() * GAP / 100) : 0;
    Canvas::GetInstance().UpdateAdMobView();
}

void SurfaceManager::Draw(Graphics& g) {
    SurfaceManagerBase::Draw(g);
    TouchEffectManager& effects = TouchEffectManager::GetInstance();
    effects.Draw(g);
    effects.Frame();
}

void SurfaceManager::DrawComponents(Graphics& g) {
    if (gpad_->visibleTouchRange_ && (gpad_->IsTouch() || view_->IsTouch())) SurfaceManagerBase::DrawComponents(g);
}

}  // namespace sorel::game
