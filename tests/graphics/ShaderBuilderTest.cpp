/*
 * Checks how drawing state is condensed into a shader name. The first test turns bit sets straight
 * into names; the other two build a ShaderBuilder from a live Graphics, so the name there depends
 * on the calls made on that context before. Because the context keeps its state, the order of the
 * steps within those tests matters.
 */
#include "graphics/backend/ShaderBuilder.h"

#include <gtest/gtest.h>

#include "graphics/Painting.h"
#include "graphics/image/Image.h"

namespace sorel {
namespace {

using varnu::graphics::ShaderBuilder;

TEST(ShaderBuilder, NamesFollowFromTheBits) {
    using S = ShaderBuilder;
    // MASKMODE turns the Clip prefix into Mask, and a clear drops the GUI bit from its name. CLEAR
    // alone names all three buffers, while the separate bits name just their own.
    const std::pair<int, const char*> names[] = {
        {S::NAMEBIT_GUI | S::NAMEBIT_TEXTURE | S::NAMEBIT_OPAQUE, "Varnu/GUI/Texture-Opaque"},
        {S::NAMEBIT_USECLIP | S::NAMEBIT_TRANSPARENT, "Varnu/ClippedShape-Trans"},
        {S::NAMEBIT_TEXTURE | S::NAMEBIT_ADD | S::NAMEBIT_INDEX2 | S::NAMEBIT_TRANSPARENT, "Varnu/Texture-Add2-Trans"},
        {S::NAMEBIT_UNTICOLOR | S::NAMEBIT_TEXTURE | S::NAMEBIT_ALPHATEST | S::NAMEBIT_OPATRANS1,
         "Varnu/Unc/Texture-AlphaOT1"},
        {S::NAMEBIT_SETCLIP, "Varnu/Clip/Shape"},
        {S::NAMEBIT_SETCLIP | S::NAMEBIT_MASKMODE | S::NAMEBIT_TEXTURE, "Varnu/Mask/Texture"},
        {S::NAMEBIT_CLEAR | S::NAMEBIT_GUI, "Varnu/Clear/ColorDepthStencil"},
        {S::NAMEBIT_CLEAR_COLOR | S::NAMEBIT_CLEAR_DEPTH, "Varnu/Clear/ColorDepth"},
    };
    for (const auto& [bits, name] : names) EXPECT_EQ(ShaderBuilder::GetName(bits), name);
}

TEST(ShaderBuilder, CondensesTheStateOfTheContext) {
    Painting picture;
    Graphics& g = picture.G();
    // The builder is made anew on each call, so the name reflects the state of g at that moment.
    const auto shape = [&](float alpha = 1) { return ShaderBuilder(g, nullptr, {}, alpha, false, -1).GetName(); };
    EXPECT_EQ(shape(), "Varnu/GUI/Shape");
    // The suffix follows the two factors: 128 and 127 add up to 255 and give Add0, a target factor
    // of 255 gives Add1, and 128 with 64 fits neither and gives Add2.
    g.SetRenderMode(Graphics::OP_ADD, 128, 127);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape-Add0");
    g.SetRenderMode(Graphics::OP_ADD, 128, 255);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape-Add1");
    g.SetRenderMode(Graphics::OP_ADD, 128, 64);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape-Add2");
    g.SetRenderMode(Graphics::OP_SUB, 0, 200);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape-Sub2");
    g.SetRenderMode(Graphics::OP_SUB, 100, 100);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape-Sub1");
    // Adding with the whole source and nothing of the target is plain replacement, so the suffix
    // disappears.
    g.SetRenderMode(Graphics::OP_ADD, 255, 0);
    EXPECT_EQ(shape(), "Varnu/GUI/Shape");

    // From here to EndGLRender the names lose their GUI part, and an alpha below one shows up as
    // Trans.
    g.BeginGLRender(true);
    EXPECT_EQ(shape(0.5F), "Varnu/Shape-Trans");
    g.SetFigureClipBegin(true);
    EXPECT_EQ(shape(), "Varnu/Clip/Shape");
    g.SetFigureClipMode(false);
    EXPECT_EQ(shape(), "Varnu/Mask/Shape");
    g.SetFigureClipEnd();
    EXPECT_EQ(shape(), "Varnu/ClippedShape");
    g.EndGLRender(true);
}

TEST(ShaderBuilder, CondensesHowAnImageIsDrawn) {
    // Unc needs pure white: a green of 0.9 already drops it. An opaque image turns to Trans at
    // half alpha, but to Alpha at 0.005. For OPATRANS the order, 1 or 2, picks the name of the
    // pass.
    const struct {
        int alphaType;
        float alpha;
        host::Color color;
        int order;
        const char* name;
    } CASES[] = {
        {Image::ALPHATYPE_OPAQUE, 1, {1, 1, 1, 1}, -1, "Varnu/Unc/Texture-Opaque"},
        {Image::ALPHATYPE_OPAQUE, 1, {1, 0.9F, 1, 1}, -1, "Varnu/Texture-Opaque"},
        {Image::ALPHATYPE_OPAQUE, 0.5F, {1, 1, 1, 0.5F}, -1, "Varnu/Texture-Trans"},
        {Image::ALPHATYPE_OPAQUE, 0.005F, {1, 1, 1, 0}, -1, "Varnu/Texture-Alpha"},
        {Image::ALPHATYPE_ALPHATEST, 1, {1, 1, 1, 1}, -1, "Varnu/Unc/Texture-Alpha"},
        {Image::ALPHATYPE_TRANSPARENT, 1, {1, 1, 1, 1}, -1, "Varnu/Unc/Texture-Trans"},
        {Image::ALPHATYPE_OPATRANS, 1, {1, 1, 1, 1}, 1, "Varnu/Unc/Texture-AlphaOT1"},
        {Image::ALPHATYPE_OPATRANS, 1, {1, 1, 1, 1}, 2, "Varnu/Unc/Texture-TransOT2"},
    };
    Painting picture;
    Graphics& g = picture.G();
    const Ref<Image> image = Image::CreateImage(1, 1);
    image->SetAlphaType(Image::ALPHATYPE_TRANSPARENT);
    // Outside BeginGLRender the image's transparency leaves no trace in the name.
    EXPECT_EQ(ShaderBuilder(g, image.Get(), {}, 1, false, -1).GetName(), "Varnu/GUI/Unc/Texture");
    g.BeginGLRender(true);
    for (const auto& [alphaType, alpha, color, order, name] : CASES) {
        image->SetAlphaType(alphaType);
        EXPECT_EQ(ShaderBuilder(g, image.Get(), {&color, 1}, alpha, false, order).GetName(), name);
    }
    g.EndGLRender(true);
}

}  // namespace
}  // namespace sorel
