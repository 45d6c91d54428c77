/*
 * Shows each way of blending in a row of its own, over the same three bands of colour. For each
 * row Draw lays the opaque ground, then a disc from a texture, then a ramp coloured by its corners
 * alone. SetPass decides how the drawing after it blends, so it has to be called again before each
 * of these steps.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "gallery/PainterPage.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Texture2D.h"

namespace sorel::gallery {
namespace {

using namespace host;
using Blend = Shader::Blend;

// Every way of blending: a picture with a soft edge, and a colour that grows from transparent to opaque.
class BlendPage : public PainterPage {
    static constexpr int DISC = 80;

    void Draw(Painter& painter) override {
        const struct {
            Blend blend;
            const char* title;
        } ROWS[] = {{Blend::NONE, "Off: the picture as it is, edges and all"},
                    {Blend::NORMAL, "Normal: laid over"},
                    {Blend::ADD, "Add: always brighter"},
                    {Blend::FADE, "Fade: what was there goes dark"},
                    {Blend::SUBTRACT, "Subtract: always darker"},
                    {Blend::SUBTRACT_HALF, "Subtract in one pass: the same colours"},
                    {Blend::KEEP, "Keep: no colour at all"}};
        float top = 10;
        for (const auto& row : ROWS) {
            Title(painter, 12, top, row.title);
            Ground(painter, top + 20);
            // Drawn in plain white at the texture's own size, so the disc keeps its colours and
            // isn't scaled.
            painter.SetPass({MakeRef<Shader>("page", Shader::Rules{.texture = true, .blend = row.blend}), disc_});
            painter.DrawQuad(Box(painter, 40, top + 21, DISC, DISC), 0, 0, 1, 1, {1, 1, 1, 1});
            painter.SetPass({MakeRef<Shader>("page", Shader::Rules{.blend = row.blend})});
            Ramp(painter, 150, top + 30, 300, 62);
            top += 120;
        }
    }

    // The page counts y downwards from the top, the painter upwards from the bottom: on a target
    // 854 high, y = 10 becomes 844. The corners go round from the top left by way of the top
    // right, the order Ramp relies on.
    static std::array<Vec3, 4> Box(Painter& painter, float x, float y, float width, float height) {
        const float up = static_cast<float>(painter.Target().Height()) - y;
        return {{{x, up, 0}, {x + width, up, 0}, {x + width, up - height, 0}, {x, up - height, 0}}};
    }

    static void Ground(Painter& painter, float y) {
        static const HostMaterial PLAIN = {MakeRef<Shader>("page", Shader::Rules{})};
        painter.SetPass(PLAIN);
        // From dark to bright, so that both brightening and darkening find a band on which they
        // show.
        const Color COLORS[] = {{0.1f, 0.3f, 0.1f, 1}, {0.2f, 0.4f, 0.7f, 1}, {0.9f, 0.9f, 0.8f, 1}};
        for (int i = 0; i < 3; i++) {
            painter.DrawQuads(Box(painter, 12, y + static_cast<float>(i) * 28, 456, 28), COLORS[i]);
        }
    }

    static void Ramp(Painter& painter, float x, float y, float width, float height) {
        const auto corners = Box(painter, x, y, width, height);
        // Just the opacity differs between the ends, so what changes along the ramp is due to
        // blending and not to another colour.
        const Color clear = {1, 0.5f, 0, 0}, full = {1, 0.5f, 0, 1};
        const Painter::Vertex a = {corners[0], {}, clear}, b = {corners[1], {}, full}, c = {corners[2], {}, full},
                              d = {corners[3], {}, clear};
        // Two triangles that share the diagonal from top left to bottom right.
        painter.DrawTriangles(std::array{a, b, c, a, c, d});
    }

    static Ref<Texture2D> MakeDisc() {
        auto texture = MakeRef<Texture2D>(DISC, DISC);
        for (int y = 0; y < DISC; y++) {
            for (int x = 0; x < DISC; x++) {
                // Pixels 0 to 79 have their middle at 39.5.
                const float far = std::hypot(static_cast<float>(x) - 39.5f, static_cast<float>(y) - 39.5f);
                // Opaque up to 23 from the middle, half at 31 and clear from 39 on. The colour is
                // the same even where it is clear, so without blending the whole square appears.
                texture->SetPixel(x, y, {0.8f, 0.2f, 0.3f, std::clamp((39 - far) / 16, 0.0f, 1.0f)});
            }
        }
        return texture;
    }

    Ref<Texture2D> disc_ = MakeDisc();
};

const Register PAGE({"blend", 1, [] { return MakeOwn<BlendPage>(); }});

}  // namespace
}  // namespace sorel::gallery
