#pragma once

#include <string>

namespace sorel::host {

// What happens to the pixels of a triangle. Rules take the place of source text: the system names its shaders and
// says what each does, and few programs serve them all.
class Shader {
public:
    // s is the source colour with its alpha a, d the target's.
    enum class Blend {
        NONE,           // s
        NORMAL,         // s·a + d·(1 − a)
        ADD,            // s·a + d
        FADE,           // d·(1 − a)
        SUBTRACT,       // d − s·a, and the target's alpha sinks by a·a
        SUBTRACT_HALF,  // d − s·a, and the target's alpha becomes d·(1 − a) − a
        KEEP,           // d: only depth or stencil are written
    };
    enum class Stencil {
        IGNORE,
        INSIDE,  // draws only where it is not 0
        SET,     // writes 1
        RESET,   // writes 0
    };

    enum class AlphaTest {
        NONE,
        VISIBLE,      // keeps 0.01 and more
        OPAQUE,       // keeps more than 0.99
        TRANSLUCENT,  // keeps up to 0.99
    };

    struct Rules {
        bool texture = false;
        bool blendColor = false;  // the texture's colours are mixed with the material's blend colour
        bool vertexColor = true;  // else white
        Blend blend = Blend::NORMAL;
        Stencil stencil = Stencil::IGNORE;
        bool depthTest = true;  // nearer or equal
        bool depthWrite = false;
        AlphaTest alphaTest = AlphaTest::NONE;
        int queue = 3000;  // a number for the caller's sorting: 2000 opaque, 2450 alpha test, 3000 transparent
    };

    Shader(std::string name, const Rules& rules) : name_(std::move(name)), rules_(rules) {}

    const std::string& Name() const { return name_; }
    int Queue() const { return rules_.queue; }
    const Rules& GetRules() const { return rules_; }

private:
    std::string name_;
    Rules rules_;
};

}  // namespace sorel::host
