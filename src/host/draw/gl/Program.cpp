#include "host/draw/gl/Program.h"

#include <fmt/format.h>

#include <string>

#include "core/Exception.h"

namespace sorel::host::gl {
namespace {

enum Bit { TEXTURE = 1, BLEND = 2, VERTEX_COLOR = 4, ALPHA_TEST = 8 };  // the test takes two bits
constexpr int COUNT = 32;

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

GLuint Compile(GLenum type, const std::string& source) {
    GLuint shader = glCreateShader(type);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char log[1000] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        throw Exception(fmt::format("The graphics driver rejects a shader: {}", log));
    }
    return shader;
}

Program Make(int number) {
    std::string head = "#version 300 es\nprecision highp float;\n";
    if (number & TEXTURE) head += "#define TEXTURE\n";
    if (number & BLEND) head += "#define BLEND\n";
    if (number & VERTEX_COLOR) head += "#define VERTEX_COLOR\n";
    switch (static_cast<Shader::AlphaTest>(number / ALPHA_TEST)) {
        case Shader::AlphaTest::NONE:
            break;
        case Shader::AlphaTest::VISIBLE:
            head += "#define KEEP color.a >= 0.01\n";
            break;
        case Shader::AlphaTest::OPAQUE:
            head += "#define KEEP color.a > 0.99\n";
            break;
        case Shader::AlphaTest::TRANSLUCENT:
            head += "#define KEEP color.a <= 0.99\n";
            break;
    }

    Program program{glCreateProgram()};
    for (GLuint shader :
         {Compile(GL_VERTEX_SHADER, head + VERTEX_SHADER), Compile(GL_FRAGMENT_SHADER, head + FRAGMENT_SHADER)}) {
        glAttachShader(program.name, shader);
        glDeleteShader(shader);
    }
    glBindAttribLocation(program.name, POSITION, "position");
    glBindAttribLocation(program.name, TEXCOORD, "texcoord");
    glBindAttribLocation(program.name, COLOR, "color");
    glLinkProgram(program.name);
    GLint done = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &done);
    if (!done) throw Exception("The graphics driver can't link a shader.");
    program.transform = glGetUniformLocation(program.name, "transform");
    program.blendColor = glGetUniformLocation(program.name, "blendColor");
    return program;  // the picture is sampled from unit 0, where every uniform starts
}

}  // namespace

int Program::Number(const Shader::Rules& rules) {
    int number = static_cast<int>(rules.alphaTest) * ALPHA_TEST;
    if (rules.texture) number |= TEXTURE;
    if (rules.texture && rules.blendColor) number |= BLEND;
    if (rules.vertexColor) number |= VERTEX_COLOR;
    return number;
}

const Program& Program::Get(int number) {
    static Program programs[COUNT];
    Program& program = programs[number];
    if (program.name == 0) program = Make(number);
    return program;
}

}  // namespace sorel::host::gl
