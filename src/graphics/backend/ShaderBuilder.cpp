/*
 * Turns the drawing state of one primitive into a shader in two steps. The constructor reads the
 * context and settles the cases that depend on each other, and GetNameId packs the result into
 * bits. From there on only the bits count: GetName spells them out and GetRules translates them,
 * so equal bits give the same name and the same rules. A new feature therefore needs its bit in
 * all three places, or two different shaders would share a name.
 */
#include "graphics/backend/ShaderBuilder.h"

#include <algorithm>
#include <unordered_map>

#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "graphics/GraphicsState.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::graphics {
namespace {

using host::Shader;
using ui::Graphics;
using ui::GraphicsState;
using ui::Image;

// Lower queues are drawn first.
constexpr int QUEUE_OPAQUE = 2000;
constexpr int QUEUE_ALPHATEST = 2450;
constexpr int QUEUE_TRANSPARENT = 3000;

bool IsWhite(const host::Color& color) { return color.r >= 1 && color.g >= 1 && color.b >= 1; }

// Any operator but plain replacing needs what lies below, so it counts as transparent. When
// replacing, an opaque image becomes alpha tested at alpha 0, transparent at 0.5 and stays opaque
// at 0.995. The unary plus turns the enum constants into int, so that both branches have one type.
int AdjustAlphaType(int alphaType, int op, float alpha) {
    if (op != Graphics::OP_REPL) return Image::ALPHATYPE_TRANSPARENT;
    if (alpha < 0.01F) return alphaType == Image::ALPHATYPE_OPAQUE ? +Image::ALPHATYPE_ALPHATEST : alphaType;
    return alpha <= 0.99F ? +Image::ALPHATYPE_TRANSPARENT : alphaType;
}

// The order of the words is fixed, so a set of bits has one spelling: TEXTURE, GUI and OPAQUE give
// "Varnu/GUI/Texture-Opaque", ADD with INDEX0 and TRANSPARENT gives "Varnu/Shape-Add0-Trans". One
// clear bit is enough for a clear name, which ignores the bits that aren't for clearing.
std::string MakeName(int bits) {
    struct Word {
        int bits;
        const char* text;
    };
    static constexpr Word CLEAR_WORDS[] = {
        {ShaderBuilder::NAMEBIT_CLEAR_COLOR, "Color"},
        {ShaderBuilder::NAMEBIT_CLEAR_DEPTH, "Depth"},
        {ShaderBuilder::NAMEBIT_CLEAR_STENCIL, "Stencil"},
    };
    static constexpr Word STATE_WORDS[] = {
        {ShaderBuilder::NAMEBIT_BLEND, "Blend"},      {ShaderBuilder::NAMEBIT_ADD, "-Add"},
        {ShaderBuilder::NAMEBIT_SUB, "-Sub"},         {ShaderBuilder::NAMEBIT_INDEX0, "0"},
        {ShaderBuilder::NAMEBIT_INDEX1, "1"},         {ShaderBuilder::NAMEBIT_INDEX2, "2"},
        {ShaderBuilder::NAMEBIT_OPAQUE, "-Opaque"},   {ShaderBuilder::NAMEBIT_TRANSPARENT, "-Trans"},
        {ShaderBuilder::NAMEBIT_ALPHATEST, "-Alpha"}, {ShaderBuilder::NAMEBIT_OPATRANS1, "OT1"},
        {ShaderBuilder::NAMEBIT_OPATRANS2, "OT2"},
    };
    const auto has = [&](int bit) { return (bits & bit) != 0; };
    std::string name = "Varnu/";
    if (has(ShaderBuilder::NAMEBIT_CLEAR)) {
        name += "Clear/";
        for (const Word& word : CLEAR_WORDS) {
            if (has(word.bits)) name += word.text;
        }
        return name;
    }
    if (has(ShaderBuilder::NAMEBIT_GUI)) name += "GUI/";
    if (has(ShaderBuilder::NAMEBIT_SETCLIP)) name += has(ShaderBuilder::NAMEBIT_MASKMODE) ? "Mask/" : "Clip/";
    if (has(ShaderBuilder::NAMEBIT_UNTICOLOR)) name += "Unc/";
    if (has(ShaderBuilder::NAMEBIT_USECLIP)) name += "Clipped";
    name += has(ShaderBuilder::NAMEBIT_TEXTURE) ? "Texture" : "Shape";
    for (const Word& word : STATE_WORDS) {
        if (has(word.bits)) name += word.text;
    }
    return name;
}

}  // namespace

ShaderBuilder::ShaderBuilder(const Graphics& g, Image* image, std::span<const host::Color> colors, float alpha,
                             bool clipRegion, int order) {
    const GraphicsState& s = g.State();
    useTexture = image != nullptr;
    renderOperator = s.renderMode_.op;
    renderSrcAlpha = s.renderMode_.srcRatio;
    renderDstAlpha = s.renderMode_.dstRatio;
    // The whole source and nothing of the destination is plain replacing. This has to come before
    // the tests below, which compare the operator with OP_REPL.
    if (renderOperator == Graphics::OP_ADD && renderSrcAlpha >= 255 && renderDstAlpha == 0) {
        renderOperator = Graphics::OP_REPL;
    }
    isGUI = g.IsRenderGUIMode();
    setClip = clipRegion || s.setFigureClip_;
    maskMode = s.setFigureClip_ && s.isFigureClipMask_;
    useBlendColor = !setClip && s.blendMode_.mode == Graphics::BLEND_COLOR;
    // The screen's clip rectangle needs no stencil.
    useClip = s.clipEnable_ && (!s.isGUI_ || s.useFigureClip_);
    // An empty span passes as white, so a caller that leaves out differing colours would lose them
    // in the shader.
    untiColor = !setClip && image && alpha >= 0.99F && renderOperator == Graphics::OP_REPL && renderSrcAlpha >= 255 &&
                s.blendMode_.mode == Graphics::BLEND_NONE && std::all_of(colors.begin(), colors.end(), IsWhite);
    opaTransOrder = order;
    // An order of 1 or 2 serves as the alpha type itself, whatever the image's own is, so it
    // relies on the numbers of the ALPHATYPE constants.
    alphaType = order == 1 || order == 2 ? order : image ? image->GetAlphaType() : +Image::ALPHATYPE_UNKNOWN;
    alphaType = AdjustAlphaType(alphaType, renderOperator, alpha);
}

int ShaderBuilder::GetNameId() const {
    int bits = (isGUI ? NAMEBIT_GUI : 0) | (useTexture ? NAMEBIT_TEXTURE : 0);
    // Writing the clip puts out no colours, so operator and alpha type are left out, and states
    // that differ only in them share a shader.
    if (setClip) return bits | NAMEBIT_SETCLIP | (maskMode ? NAMEBIT_MASKMODE : 0);
    bits |= (useClip ? NAMEBIT_USECLIP : 0) | (useBlendColor ? NAMEBIT_BLEND : 0) | (untiColor ? NAMEBIT_UNTICOLOR : 0);

    // Ratios that add up to 255 fit into one pass, such as 128 and 127. Otherwise adding with 200
    // and 100 gives the destination pass, and with 200 and 255 the source pass, as the destination
    // stays whole. Subtracting goes by the source instead: a ratio of 0 gives the destination
    // pass.
    const bool onePass = renderSrcAlpha + renderDstAlpha == 255;
    if (renderOperator == Graphics::OP_SUB) {
        bits |= NAMEBIT_SUB | (onePass ? NAMEBIT_INDEX0 : renderSrcAlpha < 1 ? NAMEBIT_INDEX2 : NAMEBIT_INDEX1);
    } else if (renderOperator == Graphics::OP_ADD) {
        bits |= NAMEBIT_ADD | (onePass ? NAMEBIT_INDEX0 : renderDstAlpha == 255 ? NAMEBIT_INDEX1 : NAMEBIT_INDEX2);
    } else if (alphaType == Image::ALPHATYPE_OPAQUE) {
        bits |= NAMEBIT_OPAQUE;
    }
    // GetRules doesn't read the remaining bits for the GUI; setting them would only make more
    // names for the same rules.
    if (isGUI) return bits;

    if (alphaType == Image::ALPHATYPE_TRANSPARENT) bits |= NAMEBIT_TRANSPARENT;
    if (alphaType == Image::ALPHATYPE_ALPHATEST) bits |= NAMEBIT_ALPHATEST;
    if (opaTransOrder == 1) bits |= NAMEBIT_OPATRANS1;
    if (opaTransOrder == 2) bits |= NAMEBIT_OPATRANS2;
    return bits;
}

const std::string& ShaderBuilder::GetName(int nameBits) {
    static std::unordered_map<int, std::string> names;
    std::string& name = names[nameBits];
    // A finished name is never empty, so an empty one was just inserted. References into the map
    // stay valid when it grows.
    if (name.empty()) name = MakeName(nameBits);
    return name;
}

Shader::Rules ShaderBuilder::GetRules(int nameBits) {
    const auto has = [&](int bit) { return (nameBits & bit) != 0; };
    Shader::Rules rules;
    if (has(NAMEBIT_CLEAR)) {
        // Without the depth test a clear reaches every pixel it covers, whatever was drawn there
        // before.
        return {.blend = has(NAMEBIT_CLEAR_COLOR) ? Shader::Blend::NONE : Shader::Blend::KEEP,
                .stencil = has(NAMEBIT_CLEAR_STENCIL) ? Shader::Stencil::RESET : Shader::Stencil::IGNORE,
                .depthTest = false,
                .depthWrite = has(NAMEBIT_CLEAR_DEPTH),
                .queue = QUEUE_OPAQUE};
    }
    rules.texture = has(NAMEBIT_TEXTURE);
    if (has(NAMEBIT_SETCLIP)) {
        rules.blend = Shader::Blend::KEEP;
        rules.stencil = has(NAMEBIT_MASKMODE) ? Shader::Stencil::RESET : Shader::Stencil::SET;
        rules.alphaTest = Shader::AlphaTest::VISIBLE;
        rules.queue = QUEUE_TRANSPARENT;
        return rules;
    }

    rules.blendColor = has(NAMEBIT_TEXTURE) && has(NAMEBIT_BLEND);
    rules.vertexColor = !has(NAMEBIT_UNTICOLOR);
    rules.stencil = has(NAMEBIT_USECLIP) ? Shader::Stencil::INSIDE : Shader::Stencil::IGNORE;
    // Comes before the operators because adding and subtracting share the same destination pass.
    if (has(NAMEBIT_INDEX2)) {
        rules.blend = Shader::Blend::FADE;
    } else if (has(NAMEBIT_ADD)) {
        rules.blend = has(NAMEBIT_INDEX0) ? Shader::Blend::NORMAL : Shader::Blend::ADD;
    } else if (has(NAMEBIT_SUB)) {
        rules.blend = has(NAMEBIT_INDEX0) ? Shader::Blend::SUBTRACT_HALF : Shader::Blend::SUBTRACT;
    } else if (has(NAMEBIT_OPAQUE)) {
        rules.blend = Shader::Blend::NONE;
    }

    if (has(NAMEBIT_GUI)) {
        rules.queue = QUEUE_OPAQUE;
        return rules;
    }
    rules.depthWrite = !has(NAMEBIT_TRANSPARENT);
    // Transparent wins over alpha tested when both bits are set. Such pieces write no depth, so
    // they don't hide what is drawn behind them later.
    if (has(NAMEBIT_TRANSPARENT)) {
        rules.queue = QUEUE_TRANSPARENT;
    } else if (has(NAMEBIT_ALPHATEST)) {
        rules.queue = QUEUE_ALPHATEST;
        rules.alphaTest = Shader::AlphaTest::VISIBLE;
    } else {
        rules.queue = QUEUE_OPAQUE;
    }
    // These replace the VISIBLE test that an alpha tested piece got above.
    if (has(NAMEBIT_OPATRANS1)) rules.alphaTest = Shader::AlphaTest::OPAQUE;
    if (has(NAMEBIT_OPATRANS2)) rules.alphaTest = Shader::AlphaTest::TRANSLUCENT;
    // For a transparent piece this is 2999 instead of 3000.
    if (has(NAMEBIT_INDEX2)) rules.queue--;  // before the source pass of the same piece
    return rules;
}

// Makes a new shader on each call and keeps none.
Ref<const Shader> ShaderBuilder::ToShader(int nameBits) {
    const std::string name = GetName(nameBits);
    if (Config::PRINT) Log::Info("ｼｪｰﾀﾞｰのﾗﾝﾀｲﾑ生成:" + name);
    return MakeRef<const Shader>(name, GetRules(nameBits));
}

}  // namespace sorel::varnu::graphics
