/*
 * Turns textures and text, placed in pixels from the top left of a group or the target, into quads
 * for the batch, whose y counts from the bottom. An open group shifts and clips what is drawn
 * after it, until it is ended. Measuring walks through characters and lines as drawing does, but
 * adds nothing to the batch.
 */
#include <algorithm>
#include <cmath>

#include "core/Numbers.h"
#include "core/Text.h"
#include "host/draw/Painter.h"
#include "host/draw/TextStyle.h"
#include "host/draw/gl/Glyphs.h"
#include "host/draw/gl/PainterState.h"
#include "host/draw/gl/Program.h"

namespace sorel::host {
namespace {

int Program(bool tinted) {
    // Each number is asked for once, at the first call. The plain program ignores the vertex
    // colour, so its vertices can leave it empty.
    static const int PLAIN = gl::Program::Number({.texture = true, .vertexColor = false});
    static const int TINTED = gl::Program::Number({.texture = true});
    return tinted ? TINTED : PLAIN;
}

}  // namespace

void Painter::BeginGroup(int x, int y, int width, int height) {
    // Groups don't nest: a second one replaces the first, and its place counts from the target,
    // not from the first.
    State::Context& now = state_->Now();
    now.grouped = true;
    now.groupX = x;
    now.groupY = y;
    // The clip counts from the bottom: in a target 800 high, y 100 and height 50 give a lower edge
    // of 650.
    now.groupClip = {x, Target().Height() - y - height, std::max(width, 0), std::max(height, 0)};
}

void Painter::EndGroup() {
    State::Context& now = state_->Now();
    now.grouped = false;
    now.groupX = now.groupY = 0;
    now.groupClip = {};
}

void Painter::DrawTexture(const Ref<Texture>& texture, float x, float y, float width, float height, float u, float v,
                          float uWidth, float vHeight, bool blend) {
    if (state_->Drops()) return;
    const State::Context& now = state_->Now();
    const gl::Pass pass = {.texture = state_->Use(*texture),
                           .program = Program(false),
                           .blend = blend ? Shader::Blend::NORMAL : Shader::Blend::NONE,
                           .clipped = now.grouped,
                           .clip = now.groupClip};
    const float left = x + static_cast<float>(now.groupX);
    // y grows downwards, this value upwards: in a target 800 high, a group at 100 and y 20 give
    // 680.
    const float top = static_cast<float>(Target().Height() - now.groupY) - y;
    gl::Vertex* vertex = state_->batch.Add(pass, gl::Batch::Shape::QUADS, 4);
    // Clockwise from the top left. v counts from the bottom too, so the upper edge takes v +
    // vHeight.
    vertex[0] = {left, top, 0, u, v + vHeight, {}};
    vertex[1] = {left + width, top, 0, u + uWidth, v + vHeight, {}};
    vertex[2] = {left + width, top - height, 0, u + uWidth, v, {}};
    vertex[3] = {left, top - height, 0, u, v, {}};
}

void Painter::DrawLabel(std::string_view text, const TextStyle& style, float x, float y) {
    if (state_->Drops()) return;
    const State::Context& now = state_->Now();
    gl::Glyphs& glyphs = gl::Glyphs::Get(style);
    gl::Pass pass = {.program = Program(true), .clipped = now.grouped, .clip = now.groupClip};
    const auto color = gl::Vertex::Pack(style.color);
    // Rounded to whole pixels, halves upwards, so that the glyphs' texels fall on pixels: 10.5
    // becomes 11 and -0.5 becomes 0.
    const int left = ToInt(std::floor(x + 0.5f)) + now.groupX;
    int pen = left;
    int baseline = Target().Height() - now.groupY - ToInt(std::floor(y + 0.5f)) - glyphs.Baseline();
    while (!text.empty()) {
        const char32_t character = text::TakeFirst(text);
        if (character == U'\n') {
            pen = left;
            baseline -= glyphs.Size();
            continue;
        }
        const gl::Glyph& glyph = glyphs.Draw(character);
        // A glyph without a page has nothing to draw and only moves the pen.
        if (glyph.page) {
            // Set for each glyph, as the glyphs of one label may lie on different pages.
            pass.texture = state_->Use(*glyph.page->texture);
            gl::Vertex* vertex = state_->batch.Add(pass, gl::Batch::Shape::QUADS, 4);
            const auto x0 = static_cast<float>(pen + glyph.left), x1 = x0 + static_cast<float>(glyph.width);
            const auto y1 = static_cast<float>(baseline + glyph.top), y0 = y1 - static_cast<float>(glyph.height);
            const float pixel = 1.0f / static_cast<float>(glyph.page->Size());
            const float u0 = static_cast<float>(glyph.x) * pixel,
                        u1 = static_cast<float>(glyph.x + glyph.width) * pixel;
            const float v0 = static_cast<float>(glyph.y) * pixel,
                        v1 = static_cast<float>(glyph.y + glyph.height) * pixel;
            vertex[0] = {x0, y1, 0, u0, v1, color};
            vertex[1] = {x1, y1, 0, u1, v1, color};
            vertex[2] = {x1, y0, 0, u1, v0, color};
            vertex[3] = {x0, y0, 0, u0, v0, color};
        }
        pen += glyph.advance;
    }
}

Vec2 TextStyle::Measure(std::string_view text) const {
    gl::Glyphs& glyphs = gl::Glyphs::Get(*this);
    // An empty text still has one line, and a line break at the end adds another: "ab\n" is two
    // lines high.
    int widest = 0, width = 0, lines = 1;
    while (!text.empty()) {
        const char32_t character = text::TakeFirst(text);
        if (character == U'\n') {
            lines++;
            width = 0;
            continue;
        }
        width += glyphs.Advance(character);
        widest = std::max(widest, width);
    }
    return {static_cast<float>(widest), static_cast<float>(lines * glyphs.Size())};
}

}  // namespace sorel::host
