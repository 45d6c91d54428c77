#pragma once

#include "host/draw/Shader.h"
#include "host/draw/gl/Gl.h"

namespace sorel::host::gl {

// One of the few programs that serve all shaders.
struct Program {
    GLuint name = 0;
    GLint transform = -1;
    GLint blendColor = -1;

    // The number of the program for some rules, and the program of a number, made at first use.
    static int Number(const Shader::Rules& rules);
    static const Program& Get(int number);
};

// Where the vertices' values go.
enum Attribute : GLuint { POSITION, TEXCOORD, COLOR };

}  // namespace sorel::host::gl
