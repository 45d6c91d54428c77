#pragma once

#include <span>
#include <string>

#include "core/Ref.h"
#include "host/draw/Color.h"
#include "host/draw/Shader.h"

namespace sorel::varnu::ui {
class Graphics;
class Image;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::graphics {

// Condenses the drawing state into feature bits; a shader's name and what it does follow from the bits alone.
class ShaderBuilder {
public:
    enum {
        NAMEBIT_GUI = 1 << 0,      // drawn at once on the screen
        NAMEBIT_SETCLIP = 1 << 1,  // writes the clip instead of colours
        NAMEBIT_USECLIP = 1 << 2,
        NAMEBIT_MASKMODE = 1 << 3,  // with SETCLIP: cuts a hole
        NAMEBIT_TEXTURE = 1 << 4,
        NAMEBIT_BLEND = 1 << 5,  // the image's colours move towards the blend colour
        NAMEBIT_ADD = 1 << 6,
        NAMEBIT_SUB = 1 << 7,
        NAMEBIT_OPAQUE = 1 << 8,
        NAMEBIT_TRANSPARENT = 1 << 9,
        NAMEBIT_ALPHATEST = 1 << 10,
        NAMEBIT_OPATRANS1 = 1 << 11,  // only the opaque pixels of an image
        NAMEBIT_OPATRANS2 = 1 << 12,  // only its translucent ones
        NAMEBIT_INDEX0 = 1 << 13,     // an operator in one pass
        NAMEBIT_INDEX1 = 1 << 14,     // the source pass
        NAMEBIT_INDEX2 = 1 << 15,     // the destination pass
        NAMEBIT_UNTICOLOR = 1 << 16,  // all vertex colours are white
        NAMEBIT_CLEAR_COLOR = 1 << 17,
        NAMEBIT_CLEAR_DEPTH = 1 << 18,
        NAMEBIT_CLEAR_STENCIL = 1 << 19,
        NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL
    };

    // The context's state for one primitive; a shape has no image. Give the vertex colours where they may differ.
    ShaderBuilder(const ui::Graphics& g, ui::Image* image, std::span<const host::Color> colors, float alpha,
                  bool clipRegion, int opaTransOrder);

    int GetNameId() const;
    std::string GetName() const { return GetName(GetNameId()); }
    bool UntiColor() const { return untiColor; }

    static const std::string& GetName(int nameBits);
    static host::Shader::Rules GetRules(int nameBits);
    static Ref<const host::Shader> ToShader(int nameBits);

    // For developers: the text that a shader is compiled from, and those of the usual ones as files below "shader/" of
    // the data folder.
    std::string GetCode() const { return GetCode(GetNameId()); }
    static std::string GetCode(int nameBits);
    static void OutputShaders();

private:
    bool setClip;
    bool useClip;
    bool maskMode;
    bool useTexture;
    bool useBlendColor;
    bool isGUI;
    bool untiColor;
    int renderOperator;
    int renderSrcAlpha;
    int renderDstAlpha;
    int alphaType;
    int opaTransOrder;
};

}  // namespace sorel::varnu::graphics
