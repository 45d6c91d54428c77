#pragma once

#include <array>
#include <span>
#include <vector>

#include "host/draw/Color.h"
#include "host/draw/Matrix4.h"
#include "host/draw/Shader.h"
#include "host/draw/gl/Gl.h"

namespace sorel::host::gl {

struct Vertex {
    float x, y, z, u, v;
    std::array<uint16_t, 4> color;

    static std::array<uint16_t, 4> Pack(const Color& color);
};

// All that neighbours must have in common to be drawn together.
struct Pass {
    GLuint texture = 0;
    int program = 0;
    Shader::Blend blend = Shader::Blend::NORMAL;
    Shader::Stencil stencil = Shader::Stencil::IGNORE;
    bool depthTest = false;
    bool depthWrite = false;
    bool clipped = false;
    std::array<int, 4> clip = {};  // x, y, width, height from the bottom left
    Color blendColor = {};

    bool operator==(const Pass&) const = default;
};

// Collects what is drawn in one stream of vertices and sends it off as few draw calls, in order.
class Batch {
public:
    enum class Shape { QUADS, TRIANGLES, LINES };
    static constexpr int MAX_VERTICES = 65532;  // quads are drawn through 16-bit indices

    // Told of all that goes to the graphics card, while its target is bound. The benches take their yardstick from it.
    class Listener {
    public:
        virtual void OnVertices(const Pass& pass, const Matrix4& transform, Shape shape, std::span<const Vertex>) = 0;
        virtual void OnMesh(const Pass& pass, const Matrix4& transform, int firstIndex, int indexCount) = 0;
        virtual void OnClear(bool color, bool depth, bool stencil, const Color& value) = 0;

    protected:
        ~Listener() = default;
    };
    inline static Listener* listener = nullptr;

    Batch();

    // Room for some vertices, to be filled before the next call.
    Vertex* Add(const Pass& pass, Shape shape, int count);
    void DrawMesh(const Pass& pass, GLuint vertexArray, const Matrix4& matrix, int firstIndex, int indexCount);
    void Flush();

    void SetProjection(const Matrix4& projection) { projection_ = projection; }  // after Flush
    void Forget() { known_ = false; }  // somebody else changed the library's state

    // The number of the running batch; what a texture of an earlier one showed is already on its way.
    inline static uint32_t number = 1;

    // Describes the vertices of the bound buffer to the bound vertex array.
    static void DescribeVertices();

private:
    struct Run {
        Pass pass;
        Shape shape;
        int first;
        int count;
    };

    void Use(const Pass& pass, const Matrix4& transform);

    std::vector<Vertex> vertices_;
    int vertexCount_ = 0;
    std::vector<Run> runs_;
    Matrix4 projection_;

    GLuint vertexArray_ = 0;
    GLuint vertexBuffer_ = 0;

    bool known_ = false;  // the library's state is that of the last pass
    Pass last_;
    Matrix4 lastTransform_;
};

}  // namespace sorel::host::gl
