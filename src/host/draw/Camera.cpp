/*
 * Keeps a sorted list of the living cameras and lets each draw into its target through a callback.
 * The constructor enters a camera and the destructor takes it out, so the list holds no dead ones.
 * Render does nothing unless both target and draw are set.
 */
#include "host/draw/Camera.h"

#include <algorithm>
#include <vector>

#include "core/Guard.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"

namespace sorel::host {
namespace {

// By ascending order, and of equal ones the older first.
std::vector<Camera*>& Live() {
    // Never destroyed, so a camera that dies while the program exits can still take itself out.
    static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
    return cameras;
}

}  // namespace

Camera::Camera(int order) : order_(order) {
    Live().insert(std::ranges::upper_bound(Live(), order, {}, &Camera::Order), this);
}
Camera::~Camera() { std::erase(Live(), this); }

Camera& Camera::Main() {
    static Camera camera;
    return camera;
}

int Camera::PixelWidth() const { return target ? target->Width() : Screen::GetInstance().Width(); }
int Camera::PixelHeight() const { return target ? target->Height() : Screen::GetInstance().Height(); }

void Camera::Render() {
    if (!target || !draw) return;
    Painter& painter = Painter::GetInstance();
    const Ref<RenderTarget> bound = target;  // a callback may exchange it
    painter.PushTarget(*bound);
    if (clears) painter.Clear(true, false, false);
    const Guard restore([&] { painter.PopTarget(); });
    draw();
}

// Hands out a copy, so the caller can walk it while callbacks create or destroy cameras; IsAlive
// then tells whether an entry may still be used.
void Camera::ListInOrder(std::vector<Camera*>& cameras) { cameras = Live(); }

bool Camera::IsAlive(const Camera* camera) { return std::find(Live().begin(), Live().end(), camera) != Live().end(); }

}  // namespace sorel::host
