#pragma once

#include <functional>
#include <vector>

#include "core/Ref.h"
#include "host/draw/RenderTarget.h"

namespace sorel::host {

// Has something drawn into a target of its own once a frame, before the window's picture. All cameras of the frame
// take their turn by ascending order. One unit is one pixel with the origin at the bottom left, so there is nothing to
// place.
class Camera {
public:
    explicit Camera(int order = 0);
    ~Camera();
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

    // The window's. It is never rendered itself, and it is as large as the screen.
    static Camera& Main();

    int PixelWidth() const;
    int PixelHeight() const;

    Ref<RenderTarget> target;          // without one the camera rests
    bool clears = false;               // starts each time with transparent black; else the last colours stay
    std::function<void()> lateUpdate;  // once a frame, after all updates
    std::function<void()> draw;        // with the target bound

    int Order() const { return order_; }
    void Render();  // now

    // For the loop: all that live, by ascending order, and whether one still does.
    static void ListInOrder(std::vector<Camera*>& cameras);
    static bool IsAlive(const Camera* camera);

private:
    int order_;
};

}  // namespace sorel::host
