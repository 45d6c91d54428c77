/*
 * Makes the shader programs that the rules call for and keeps them for reuse. Number packs rules
 * into an index, and Get compiles and links the program of that index when it is first asked for,
 * which needs a current graphics context.
 */
#include "host/draw/gl/Program.h"

#include <fmt/format.h>

#include <string>

#include "core/Exception.h"
#include "host/draw/ShaderSource.h"

namespace sorel::host::gl {
namespace {

// Number 13, for example, is 8 + 4 + 1: a texture, vertex colours and the alpha test with value 1.
// Three flags and two bits for the test give the 32 programs of COUNT.
enum Bit { TEXTURE = 1, BLEND = 2, VERTEX_COLOR = 4, ALPHA_TEST = 8 };  // the test takes two bits
constexpr int COUNT = 32;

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

// All that a program's text depends on.
Shader::Rules RulesOf(int number) {
    return {.texture = (number & TEXTURE) != 0,
            .blendColor = (number & BLEND) != 0,
            .vertexColor = (number & VERTEX_COLOR) != 0,
            .alphaTest = static_cast<Shader::AlphaTest>(number / ALPHA_TEST)};
}

Program Make(int number) {
    const Shader::Rules rules = RulesOf(number);
    Program program{glCreateProgram()};
    for (GLuint shader : {Compile(GL_VERTEX_SHADER, ShaderSource::Vertex(rules)),
                          Compile(GL_FRAGMENT_SHADER, ShaderSource::Fragment(rules))}) {
        glAttachShader(program.name, shader);
        // An attached shader is only marked here and lives on as long as the program holds it.
        glDeleteShader(shader);
    }
    // Locations take effect only when they are bound before linking. With the same ones in every
    // program, one vertex layout serves them all.
    glBindAttribLocation(program.name, POSITION, "position");
    glBindAttribLocation(program.name, TEXCOORD, "texcoord");
    glBindAttribLocation(program.name, COLOR, "color");
    glLinkProgram(program.name);
    GLint done = 0;
    glGetProgramiv(program.name, GL_LINK_STATUS, &done);
    if (!done) throw Exception("The graphics driver can't link a shader.");
    // A uniform that the program doesn't use gets -1, and the library ignores values set there.
    program.transform = glGetUniformLocation(program.name, "transform");
    program.blendColor = glGetUniformLocation(program.name, "blendColor");
    return program;  // the picture is sampled from unit 0, where every uniform starts
}

}  // namespace

int Program::Number(const Shader::Rules& rules) {
    int number = static_cast<int>(rules.alphaTest) * ALPHA_TEST;
    if (rules.texture) number |= TEXTURE;
    // Without a texture the blend colour makes no difference to the number, so such rules share a
    // program.
    if (rules.texture && rules.blendColor) number |= BLEND;
    if (rules.vertexColor) number |= VERTEX_COLOR;
    return number;
}

const Program& Program::Get(int number) {
    static Program programs[COUNT];
    Program& program = programs[number];
    // Name 0 means not made yet. If Make throws, it stays 0 and the next call tries again.
    if (program.name == 0) program = Make(number);
    return program;
}

}  // namespace sorel::host::gl
