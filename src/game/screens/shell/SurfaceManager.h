#pragma once

#include "app/touch/SurfaceManagerBase.h"
#include "core/Ref.h"

namespace sorel::game {

class GameBanner;
class GamePad;
class GameView;

// Shares the screen out: the game view, the pad under it in the mode that there is room for, and the banner below both.
class SurfaceManager : public SurfaceManagerBase {
public:
    static void Setup();  // once; the canvas then draws through it

    void AdjustSurfaceLayout() override;
    void Draw(varnu::ui::Graphics& g) override;
    void DrawComponents(varnu::ui::Graphics& g) override;

    // For developers: the view is no higher than the application's viewport.
    void SetLayoutMode(bool on) { layoutMode_ = on; }
    bool IsLayoutMode() const { return layoutMode_; }

    inline static Ptr<SurfaceManager> instance_;
    inline static Ptr<GameView> view_;
    inline static Ptr<GamePad> gpad_;
    inline static Ptr<GameBanner> gban_;

private:
    void UpdateAdMobView();
    void PlaceView(int canvasWidth, int canvasHeight, int padHeight);

    bool wide_ = false;  // at the set-up
    bool layoutMode_ = false;
};

}  // namespace sorel::game
