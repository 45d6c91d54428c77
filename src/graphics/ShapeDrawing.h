#pragma once

#include <span>
#include <string_view>

#include "graphics/Graphics.h"

// What the shape primitives share. Corners are mesh coordinates; the name is for the log of draw calls.
namespace sorel::varnu::ui {

// Four corners for each quad, in turn around its edge. The forms with a colour draw what isn't counted as a shape.
void DrawQuads(Graphics& g, std::span<const host::Vec3> corners, std::string_view name);
void DrawQuads(Graphics& g, std::span<const host::Vec3> corners, std::string_view name, int color);
void DrawTriangles(Graphics& g, std::span<const host::Vec3> corners, std::string_view name);
void DrawTriangles(Graphics& g, std::span<const host::Vec3> corners, std::string_view name, int color);
void DrawThinLines(Graphics& g, std::span<const host::Vec3> ends, std::string_view name);  // a mesh has none

// Another current colour for a while.
class InColor {
public:
    InColor(Graphics& g, int color) : g_(g), before_(g.GetColor()) { g.SetColor(color); }
    ~InColor() { g_.SetColor(before_); }
    InColor(const InColor&) = delete;
    InColor& operator=(const InColor&) = delete;

private:
    Graphics& g_;
    const int before_;
};

}  // namespace sorel::varnu::ui
