#pragma once

#include <array>
#include <vector>

#include "base/java/Vector.h"
#include "core/Ref.h"

namespace sorel::varnu::ui {
class Graphics;
class KeyEvent;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::surface {

class SurfaceBase;
class TouchComponent;

// The surfaces of the application. It lays them out, draws them, and once a frame lets the touch areas of all of them
// compete for the pointer: the highest priority first, and among equal ones the one that was registered last.
class SurfaceManagerBase {
public:
    virtual ~SurfaceManagerBase();

    Vector<Ref<SurfaceBase>>& GetSurfaceList() { return surfaceList_; }
    static Ptr<SurfaceBase> CurrentSurface() { return currentSurface_; }  // the one that is being drawn, or null

    virtual void AdjustSurfaceLayout() = 0;
    void DoAdjustSurfaceLayout();
    std::array<int, 4> GetBoundingRect() const;  // of all surfaces: x, y, width, height in pixels

    void ClearTouchComponent();
    void BeginTouchRegist(ui::Graphics& g);
    void EndTouchRegist(ui::Graphics& g);
    virtual void Draw(ui::Graphics& g);
    virtual void DrawComponents(ui::Graphics& g);  // shows all registered areas

    void DoEvents();  // the frame's touches, to the areas of the last draw
    bool CheckTouchRightComponent(int x, int y);
    void OnKeyDown(int key);
    void OnKeyUp(int key);
    void OnKeyDown(int hostKey, const ui::KeyEvent& event);
    void OnKeyUp(int hostKey, const ui::KeyEvent& event);

    // Collects the drawing of each surface in a batched section.
    static void SetAutoGLRender(bool use, bool clip) { autoGLRender_ = use, autoGLRenderClipEnable_ = clip; }
    static bool IsAutoGLRender() { return autoGLRender_; }

    // The strip at the bottom of a screen with a notch.
    static void UpdateAutoSafeArea();
    static bool IsDrawAutoSafeArea();
    static int GetAutoSafeArea(int index);

    // There is no animation of a turning screen.
    void CheckScreenRotation() {}
    bool IsRotating() const { return false; }

private:
    void CollectAreas();

    Vector<Ref<SurfaceBase>> surfaceList_;
    std::vector<Ptr<TouchComponent>> components_;  // of all surfaces, by ascending priority

    inline static bool autoGLRender_ = false;
    inline static bool autoGLRenderClipEnable_ = false;
    inline static Ptr<SurfaceBase> currentSurface_;
};

}  // namespace sorel::varnu::surface

namespace sorel {
using varnu::surface::SurfaceManagerBase;
}
