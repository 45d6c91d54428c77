/*
 * Draws one sample text against red cross-hairs, in three sizes with nine alignments each, then
 * shorter texts that are plain, bold, italic, translucent and clipped. Measure gives the size of a
 * label, and the label is moved back by a part of that size so that an edge or its middle meets
 * the cross. One running top carries the height from row to row, so a change to a step moves what
 * follows.
 */
#include <array>

#include "gallery/PainterPage.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/RenderTarget.h"

namespace sorel::gallery {
namespace {

using namespace host;

// Labels that touch their cross-hairs from nine sides, in three sizes, and the looks of a line.
class LabelsPage : public PainterPage {
    static constexpr const char* SAMPLE = "国語 Ag";

    void Draw(Painter& painter) override {
        float top = 30;
        for (int scale : {1, 2, 3}) {
            const TextStyle style = {.size = 12 * scale, .color = {1, 1, 1, 1}};
            const Vec2 size = style.Measure(SAMPLE);
            for (int row = 0; row < 3; row++) {
                for (int column = 0; column < 3; column++) {
                    const float x = 20 + static_cast<float>(column) * 220;
                    CrossHair(painter, x, top);
                    // Column and row count halves of the label's size: 0 leaves the left or top
                    // edge on the cross, 1 brings the middle there, 2 the right or bottom edge.
                    painter.DrawLabel(SAMPLE, style, x - size.x * static_cast<float>(column) / 2,
                                      top - size.y * static_cast<float>(row) / 2);
                }
                top += size.y + 28;
            }
            top += 12;
        }
        TextStyle style = {.size = 20, .color = {1, 0.9f, 0.5f, 1}};
        painter.DrawLabel("普通 ﾌﾂｳ plain", style, 12, top);
        style.weight = TextStyle::Weight::BOLD;
        painter.DrawLabel("太字 ﾌﾄｼﾞ bold", style, 170, top);
        style.weight = TextStyle::Weight::ITALIC;
        painter.DrawLabel("斜体 ｼｬﾀｲ italic", style, 325, top);
        // A whole new style is assigned, so the italic weight set above doesn't carry over.
        style = {.size = 16, .color = {0.6f, 0.9f, 1, 0.6f}};
        painter.DrawLabel("二行\nの文字", style, 12, top + 40);
        painter.BeginGroup(170, static_cast<int>(top) + 44, 130, 20);
        painter.DrawLabel("枠で切れる長い文字の列", style, -8, -4);
        painter.EndGroup();
    }

    static void CrossHair(Painter& painter, float x, float y) {
        static const HostMaterial PLAIN = {MakeRef<Shader>("page", Shader::Rules{})};
        painter.SetPass(PLAIN);
        // Line points count their height from the bottom of the target, labels from the top, hence
        // the flip. The added half aims at pixel centres.
        const float up = static_cast<float>(painter.Target().Height()) - y;
        const std::array<Vec3, 4> lines = {
            {{x - 12, up + 0.5f, 0}, {x + 12, up + 0.5f, 0}, {x + 0.5f, up - 12, 0}, {x + 0.5f, up + 12, 0}}};
        painter.DrawLines(lines, {1, 0.3f, 0.3f, 1});
    }
};

const Register PAGE({"labels", 1, [] { return MakeOwn<LabelsPage>(); }});

}  // namespace
}  // namespace sorel::gallery
