#include "host/draw/Camera.h"

#include <algorithm>
#include <vector>

#include "core/Guard.h"
#include "host/draw/Painter.h"
#include "host/draw/Screen.h"

namespace sorel::host {
namespace {

std::vector<Camera*>& Live() {
    static std::vector<Camera*>& cameras = *new std::vector<Camera*>;
    return cameras;
}

}  // namespace

Camera::Camera(int order) : order_(order) { Live().push_back(this); }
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

std::vector<Camera*> Camera::InOrder() {
    std::vector<Camera*> cameras = Live();
    std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) { return a->order_ < b->order_; });
    return cameras;
}

bool Camera::IsAlive(const Camera* camera) { return std::find(Live().begin(), Live().end(), camera) != Live().end(); }

}  // namespace sorel::host
