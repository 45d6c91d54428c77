/*
 * Checks that a render target keeps its picture between frames. The camera draws into the target
 * through a callback that adds a single dot, and the page then shows the target at its own size
 * and doubled. The dots form a spiral that changes colour, so a lost frame shows as a gap.
 */
#include <array>
#include <cmath>

#include "gallery/PainterPage.h"
#include "host/draw/Camera.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/RenderTarget.h"

namespace sorel::gallery {
namespace {

using namespace host;

// A target that keeps its colours from frame to frame: each frame adds one dot to it, and the window shows it twice.
class TargetPage : public PainterPage {
public:
    TargetPage() {
        camera_.draw = [this] { AddDot(); };
    }

private:
    static constexpr int SIZE = 220;

    void HostCreate() override { camera_.target = MakeRef<RenderTarget>(SIZE, SIZE); }

    void AddDot() {
        const float angle = static_cast<float>(frame_++) * 0.3f;
        // The spiral winds outwards from the middle at 110. In the 40th frame the angle is 39 *
        // 0.3 = 11.7 and the radius 103.6; with the dot's half width of 5 it just stays within
        // 220.
        const float x = 110 + std::cos(angle) * (10 + angle * 8), y = 110 + std::sin(angle) * (10 + angle * 8);
        const std::array<Vec3, 4> corners = {
            {{x - 5, y + 5, 0}, {x + 5, y + 5, 0}, {x + 5, y - 5, 0}, {x - 5, y - 5, 0}}};
        Painter& painter = Painter::GetInstance();
        painter.SetPass({MakeRef<Shader>("page", Shader::Rules{})});
        // Green fades into blue as the angle nears 12; a longer run would leave the range of 0 to
        // 1.
        painter.DrawQuads(corners, {1, 1 - angle / 12, angle / 12, 1});
    }

    void Draw(Painter& painter) override {
        Title(painter, 12, 16, "40 frames drew a dot each into a target that is never cleared");
        painter.DrawTexture(camera_.target, 10, 50, SIZE, SIZE, 0, 0, 1, 1, true);
        Title(painter, 12, 300, "The same target, twice as large");
        painter.DrawTexture(camera_.target, 10, 330, SIZE * 2, SIZE * 2, 0, 0, 1, 1, true);
    }

    Camera camera_;
    int frame_ = 0;
};

const Register PAGE({"target", 40, [] { return MakeOwn<TargetPage>(); }});

}  // namespace
}  // namespace sorel::gallery
