#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "core/Ref.h"
#include "host/draw/Color.h"
#include "host/draw/Vec2.h"
#include "host/draw/Vec3.h"

namespace sorel::host {

class HostMesh;
class RenderTarget;
class Texture;
struct HostMaterial;
struct Matrix4;
struct TextStyle;

// Draws in call order, at once, into the window's picture or into another target. Neighbours that differ in nothing
// but their vertices go to the graphics card together.
//
// One unit is one pixel of the target, with the origin at its bottom left and y pointing up; no projection has to be
// set. Depth runs from z 1 (front) to −100 (back) in the window's picture, and from 0 (front) to 1,500,000 (back) in
// other targets. UI thread only.
class Painter {
public:
    struct Vertex {
        Vec3 position;
        Vec2 texcoord;
        Color color;
    };

    static Painter& GetInstance();

    // What follows goes into this target. Its depth and stencil are cleared, its colours stay; it starts without a
    // clip. PopTarget puts everything back as it was.
    void PushTarget(RenderTarget& target);
    void PopTarget();
    RenderTarget& Target();

    // Starts the window's picture of this frame with a plain colour. In a frame without this call the last picture
    // stays and is drawn on.
    void BeginPicture(const Color& background);
    bool HasPicture() const;  // this frame's was started

    // The whole target, whatever the clip. The colour is only read where colours are cleared.
    void Clear(bool color, bool depth, bool stencil, const Color& value = {});

    // Limits shapes to a rectangle of the target. Groups, with what is drawn in them, are not limited by it.
    void SetClip(int x, int y, int width, int height);
    void ResetClip();

    // The material of all that follows, up to DrawMesh. NullReferenceException without shader.
    void SetPass(const HostMaterial& material);

    // Quads take four corners each, in turn around the edge. The texture coordinates of a textured one are those of its
    // first (u0, v1) and third corner (u1, v0).
    void DrawQuads(std::span<const Vec3> corners, const Color& color);
    void DrawQuad(std::span<const Vec3, 4> corners, float u0, float v0, float u1, float v1, const Color& color);
    void DrawTriangles(std::span<const Vec3> corners, const Color& color);
    void DrawTriangles(std::span<const Vertex> corners);
    void DrawLines(std::span<const Vec3> ends, const Color& color);

    // The mesh, or some of its indices, through a matrix.
    void DrawMesh(const HostMesh& mesh, const Matrix4& matrix, int firstIndex = 0, int indexCount = -1);

    // The host's own labels and pictures. Here y points down from the top of the target, and an open group moves the
    // origin to its corner and clips to its rectangle. One group is open at a time.
    void BeginGroup(int x, int y, int width, int height);
    void EndGroup();
    // Texture coordinates count from the bottom: (u, v) is the lower left corner of what is shown.
    void DrawTexture(const Ref<Texture>& texture, float x, float y, float width, float height, float u, float v,
                     float uWidth, float vHeight, bool blend);
    // One line from its upper left corner, on whole pixels.
    void DrawLabel(std::string_view text, const TextStyle& style, float x, float y);

    // Sends off what is still waiting. The host does it by itself wherever it matters.
    void Flush();

    // For the loop: back to the window's picture, whatever was left open. A frame that nobody looks at drops what is
    // meant for it.
    void BeginFrame(bool drops);
    bool Drops() const;  // nothing that is drawn now reaches the graphics card
    // For the screen: blackens the window, and copies the colours of a whole target into another one, or into the
    // window when there is none.
    void ClearWindow();
    void CopyTarget(RenderTarget& from, Ptr<RenderTarget> to, int x, int y, int width, int height);

private:
    Painter();
    ~Painter();

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace sorel::host
