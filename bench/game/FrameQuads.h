#pragma once

#include <array>
#include <optional>
#include <vector>

#include "host/draw/gl/Batch.h"

namespace sorel::game::bench {

// Waits until the graphics card has drawn all that it was given.
void FinishDrawing();

// The yardstick of a frame: its quads as they reached the painter, in offscreens and in the window, to be sent again
// without the game, the sprites, the drawing context and the meshes. They are good until the game's next frame.
class FrameQuads final : private host::gl::Batch::Listener {
public:
    // Runs one frame of the game. Throws unless its quads, sent again, make the same picture.
    void RecordFrame();
    void Send();

    int Count() const;

private:
    using Batch = host::gl::Batch;
    using Vertex = host::gl::Vertex;

    struct Target {
        GLint framebuffer = 0;
        std::array<GLint, 4> viewport{};
        static Target Bound();
        void Bind() const;
    };
    struct Run {
        host::gl::Pass pass;
        Batch::Shape shape;
        std::vector<Vertex> vertices;
    };
    struct Clear {
        bool color, depth, stencil;
        host::Color value;
    };
    // What is drawn into one target through one matrix.
    struct Stretch {
        Target target;
        std::optional<Clear> clear;
        host::Matrix4 transform;
        std::vector<Run> runs;
    };

    void OnVertices(const host::gl::Pass& pass, const host::Matrix4& transform, Batch::Shape shape,
                    std::span<const Vertex> vertices) override;
    void OnMesh(const host::gl::Pass& pass, const host::Matrix4& transform, int firstIndex, int indexCount) override;
    void OnClear(bool color, bool depth, bool stencil, const host::Color& value) override;
    void CheckPicture();

    std::vector<Stretch> stretches_;
    Batch batch_;
};

}  // namespace sorel::game::bench
