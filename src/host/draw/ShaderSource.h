#pragma once

#include <string>

#include "host/draw/Shader.h"

namespace sorel::host {

// The text that the graphics driver compiles for some rules.
class ShaderSource {
public:
    static std::string Vertex(const Shader::Rules& rules);
    static std::string Fragment(const Shader::Rules& rules);

    // Both in one file, chosen by VERTEX, below the name and the rules that are the driver's state and not code.
    static std::string Of(const Shader& shader);
};

}  // namespace sorel::host
