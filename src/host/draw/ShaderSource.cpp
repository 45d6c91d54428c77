/*
 * Builds GLSL ES 3 text from a shader's rules. The two bodies are fixed, and a head of defines,
 * made from the rules, switches their parts on. Blending, stencil and depth don't change the code;
 * they only appear as comments in the combined text.
 */
#include "host/draw/ShaderSource.h"

#include <fmt/format.h>

namespace sorel::host {
namespace {

constexpr const char* VERTEX_SHADER = R"(
in vec3 position;
in vec2 texcoord;
in vec4 color;
uniform mat4 transform;
out vec2 place;
out vec4 tint;
void main() {
    gl_Position = transform * vec4(position, 1.0);
    place = texcoord;
    tint = color;
}
)";

// With a blendColor alpha of 0 the texture stays as it is; at 0.5, a red of 1 over an opaque texel
// of 0.2 gives 0.6. The alpha test comes last and so sees the alpha after tinting.
constexpr const char* FRAGMENT_SHADER = R"(
in vec2 place;
in vec4 tint;
uniform sampler2D picture;
uniform vec4 blendColor;
out vec4 result;
void main() {
#ifdef TEXTURE
    vec4 color = texture(picture, place);
#ifdef BLEND
    color.rgb = blendColor.a * blendColor.rgb * color.a + (1.0 - blendColor.a) * color.rgb;
#endif
#ifdef VERTEX_COLOR
    color *= tint;
#endif
#else
#ifdef VERTEX_COLOR
    vec4 color = tint;
#else
    vec4 color = vec4(1.0);
#endif
#endif
#ifdef KEEP
    if (!(KEEP)) discard;
#endif
    result = color;
}
)";

// In the order of Shader's enumerations.
constexpr const char* BLENDS[] = {"none", "normal", "add", "fade", "subtract", "subtract-half", "keep"};
constexpr const char* STENCILS[] = {"ignore", "inside", "set", "reset"};
// The empty first entry leaves KEEP undefined, and with it the discard.
constexpr const char* ALPHA_TESTS[] = {"", "#define KEEP color.a >= 0.01\n", "#define KEEP color.a > 0.99\n",
                                       "#define KEEP color.a <= 0.99\n"};

std::string Head(const Shader::Rules& rules) {
    // GLSL wants #version on the very first line, so the head goes before everything else.
    std::string head = "#version 300 es\nprecision highp float;\n";
    if (rules.texture) head += "#define TEXTURE\n";
    if (rules.texture && rules.blendColor) head += "#define BLEND\n";
    if (rules.vertexColor) head += "#define VERTEX_COLOR\n";
    return head + ALPHA_TESTS[static_cast<int>(rules.alphaTest)];
}

}  // namespace

std::string ShaderSource::Vertex(const Shader::Rules& rules) { return Head(rules) + VERTEX_SHADER; }
std::string ShaderSource::Fragment(const Shader::Rules& rules) { return Head(rules) + FRAGMENT_SHADER; }

std::string ShaderSource::Of(const Shader& shader) {
    const Shader::Rules& rules = shader.GetRules();
    // Each body starts and ends with a line break, which keeps the directives around it on lines
    // of their own.
    return fmt::format(
        "{}// {}\n// queue {}, blend {}, stencil {}, depth test {}, depth write {}\n"
        "#ifdef VERTEX{}#else{}#endif\n",
        Head(rules), shader.Name(), rules.queue, BLENDS[static_cast<int>(rules.blend)],
        STENCILS[static_cast<int>(rules.stencil)], rules.depthTest, rules.depthWrite, VERTEX_SHADER, FRAGMENT_SHADER);
}

}  // namespace sorel::host
