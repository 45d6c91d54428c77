/*
 * Draws small figures with the process's one painter into a target of 32 × 32 pixels, then
 * compares single pixels or the bounds of what was drawn. The fixture puts that target on the
 * painter's stack before each test and takes it off afterwards, and Fill sets a pass before it
 * draws with it. Figures count y upwards while the picture read back counts rows from the top, so
 * y 0 shows in row 31. Expected pixels are written as alpha, red, green, blue.
 */
#include "host/draw/Painter.h"

#include <gtest/gtest.h>

#include <vector>

#include "Pixels.h"
#include "host/draw/HostMaterial.h"
#include "host/draw/HostMesh.h"
#include "host/draw/Matrix4.h"
#include "host/draw/RenderTarget.h"
#include "host/draw/Screen.h"
#include "host/draw/Texture2D.h"

namespace sorel::host {
namespace {

using Blend = Shader::Blend;
using Stencil = Shader::Stencil;

HostMaterial Plain(Shader::Rules rules = {}) { return {MakeRef<Shader>("test", rules)}; }

// The corners of a rectangle, from its top left one around.
std::array<Vec3, 4> Box(float x, float y, float width, float height, float z = 0) {
    // As y grows upwards, the top edge is y + height: Box(3, 4, 5, 2) starts at (3, 6) and runs
    // clockwise to (3, 4).
    return {{{x, y + height, z}, {x + width, y + height, z}, {x + width, y, z}, {x, y, z}}};
}

class PainterTest : public testing::Test {
protected:
    Painter& painter = Painter::GetInstance();
    RenderTarget target{32, 32};

    // The painter outlives the fixture, so this push needs the pop in TearDown; else a target
    // whose life is over would stay on the stack.
    void SetUp() override { painter.PushTarget(target); }
    void TearDown() override { painter.PopTarget(); }

    void Fill(const HostMaterial& material, const std::array<Vec3, 4>& box, const Color& color) {
        painter.SetPass(material);
        painter.DrawQuads(box, color);
    }
    Picture Read() { return Picture(target); }
};

TEST_F(PainterTest, BlendsAsTheRulesSay) {
    const Color source = {100 / 255.0f, 200 / 255.0f, 40 / 255.0f, 0.4f};
    const Color before = {200 / 255.0f, 100 / 255.0f, 50 / 255.0f, 0.8f};
    // Worked for red, 100 over 200 with alpha 0.4: NORMAL gives 100 × 0.4 + 200 × 0.6 = 160, or
    // A0. ADD keeps all that was there, 40 + 200 = 240, or F0. FADE takes no colour from the
    // source, 200 × 0.6 = 120, or 78. Both kinds of SUBTRACT give 200 - 40 = 160 and differ in
    // alpha alone. KEEP leaves the pixel as it was.
    const struct {
        Blend blend;
        uint32_t result;
    } CASES[] = {
        {Blend::NONE, 0x6664C828}, {Blend::NORMAL, 0xE0A08C2E},   {Blend::ADD, 0xF5F0B442},
        {Blend::FADE, 0xE0783C1E}, {Blend::SUBTRACT, 0xA3A01422}, {Blend::SUBTRACT_HALF, 0x14A01422},
        {Blend::KEEP, 0xCCC86432},
    };
    painter.Clear(true, false, false, before);
    float x = 0;
    // Each rule gets a pixel of its own, since a second one on the same pixel would blend with the
    // first one's result.
    for (const auto& rule : CASES) Fill(Plain({.blend = rule.blend}), Box(x++, 0, 1, 1), source);
    const Picture picture = Read();
    for (int i = 0; i < 7; i++) EXPECT_TRUE(picture.Shows(i, 31, CASES[i].result));
}

TEST_F(PainterTest, CoversExactlyThePixelsWhoseCentresLieInside) {
    Fill(Plain(), Box(3, 4, 5, 2), {1, 1, 1, 1});
    const Picture picture = Read();
    // The top row is 32 - 4 - 2 = 26. A pixel that is merely touched by an edge would make these
    // bounds larger.
    EXPECT_EQ(picture.Bounds(), (Picture::Box{3, 26, 5, 2}));
}

TEST_F(PainterTest, ThousandsOfQuadsComeAfterAHugeFigure) {
    painter.SetPass(Plain());
    // All corners lie at the origin, so the triangles have no area: they take up room in the
    // painter but leave no pixel.
    painter.DrawTriangles(std::vector<Vec3>(90'000), {1, 1, 1, 1});
    painter.Flush();
    // These have 80,000 corners, more than 16 bits can number. The one quad drawn after them lies
    // elsewhere, so the bounds reach from 0 to 10 only if the end of the row arrives too.
    for (int i = 0; i < 20'000; i++) painter.DrawQuads(Box(0, 0, 1, 1), {1, 1, 1, 1});
    painter.DrawQuads(Box(9, 9, 1, 1), {1, 1, 1, 1});
    EXPECT_EQ(Read().Bounds(), (Picture::Box{0, 22, 10, 10}));
}

TEST_F(PainterTest, TexturesStandUprightAndChangeOnlyWhatIsDrawnLater) {
    auto texture = MakeRef<Texture2D>(2, 2);
    const Texture2D::Pixel PIXELS[] = {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {255, 255, 255, 255}};
    // The first row given is the bottom one: red and green land in row 31, blue above red in row
    // 30.
    texture->SetPixels(0, 0, 2, 2, PIXELS);
    const HostMaterial material = {MakeRef<Shader>("test", Shader::Rules{.texture = true}), texture};
    painter.SetPass(material);
    painter.DrawQuad(Box(0, 0, 2, 2), 0, 0, 1, 1, {1, 1, 1, 1});
    // The first quad was drawn before this change and must still show red at its lower left, even
    // if the painter has only collected it so far. The second quad shows black there.
    texture->SetPixel(0, 0, {0, 0, 0, 1});
    texture->Apply();
    painter.DrawQuad(Box(4, 0, 2, 2), 0, 0, 1, 1, {1, 1, 1, 1});
    const Picture picture = Read();
    EXPECT_TRUE(picture.Shows(0, 31, 0xFFFF0000));
    EXPECT_TRUE(picture.Shows(1, 31, 0xFF00FF00));
    EXPECT_TRUE(picture.Shows(0, 30, 0xFF0000FF));
    EXPECT_TRUE(picture.Shows(4, 31, 0xFF000000));
}

TEST_F(PainterTest, BlendColourReplacesThePicturesColour) {
    auto texture = MakeRef<Texture2D>(1, 1);
    texture->SetPixel(0, 0, {1, 0, 0, 1});
    const Shader::Rules rules = {.texture = true, .blendColor = true, .blend = Blend::NONE};
    // The share of 0.8 mixes the picture's red with the blue: 0.2 × 255 = 51, or 33, of red and
    // 0.8 × 255 = 204, or CC, of blue. Alpha comes from the quad's own colour, 0.6 × 255 = 153, or
    // 99.
    painter.SetPass({MakeRef<Shader>("test", rules), texture, {0, 0, 1, 1}, 0.8f});
    painter.DrawQuad(Box(0, 0, 1, 1), 0, 0, 1, 1, {1, 1, 1, 0.6f});
    EXPECT_TRUE(Read().Shows(0, 31, 0x993300CC));
}

TEST_F(PainterTest, StencilLimitsToAFigureAndMasksCutHoles) {
    // KEEP leaves the colours alone, so the first two figures mark only the stencil. Their order
    // matters: the hole has to be cut after the figure is set, and the large fill then shows in
    // what is left.
    Fill(Plain({.blend = Blend::KEEP, .stencil = Stencil::SET}), Box(2, 2, 10, 10), {1, 1, 1, 1});
    Fill(Plain({.blend = Blend::KEEP, .stencil = Stencil::RESET}), Box(4, 4, 2, 2), {1, 1, 1, 1});
    Fill(Plain({.stencil = Stencil::INSIDE}), Box(0, 0, 32, 32), {1, 1, 1, 1});
    const Picture picture = Read();
    EXPECT_EQ(picture.Bounds(), (Picture::Box{2, 20, 10, 10}));
    // Row 27 is y 4, the lower left pixel of the hole.
    EXPECT_TRUE(picture.Shows(4, 27, 0));
}

TEST_F(PainterTest, DepthKeepsNeighbouringStepsApart) {
    const HostMaterial material = Plain({.blend = Blend::NONE, .depthWrite = true});
    constexpr float STEP = 0.1575f;  // the smallest that meshes use
    // Floats near 1.5 million are 0.125 apart, so the distance of 2 × 0.1575 = 0.315 is only two
    // or three such units there. The depth buffer must still tell the two apart.
    for (float depth : {1498976.0f, 750000.0f, 1000.0f}) {
        painter.Clear(true, true, false);
        // The smaller z is nearer. It is drawn first, so red stays only if the depth test turns
        // the later green away; drawn the other way round, red would win without any test.
        Fill(material, Box(0, 0, 1, 1, depth - 2 * STEP), {1, 0, 0, 1});
        Fill(material, Box(0, 0, 1, 1, depth), {0, 1, 0, 1});
        EXPECT_TRUE(Read().Shows(0, 31, 0xFFFF0000)) << depth;
    }
}

TEST_F(PainterTest, MeshesGoThroughTheirMatrixInCallOrder) {
    HostMesh mesh;
    const Vec3 POSITIONS[] = {{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    const Color COLORS[] = {{1, 0, 0, 1}, {1, 0, 0, 1}, {1, 0, 0, 1}, {1, 0, 0, 1}};
    const int TRIANGLES[] = {0, 1, 2, 0, 2, 3};
    mesh.Set(POSITIONS, {}, COLORS, TRIANGLES);
    Fill(Plain(), Box(0, 0, 32, 32), {0, 0, 1, 1});
    // The right matrix works first: the unit square grows to 4 × 2 and then moves by 3, so it
    // covers x 3 to 6 in the two lowest rows. It is drawn with the pass that the Fill before it
    // set, and lies above that fill and below the next one.
    painter.DrawMesh(mesh, Matrix4::Translate(3, 0, 0) * Matrix4::TranslateScale({}, {4, 2, 1}));
    Fill(Plain(), Box(5, 0, 1, 1), {0, 1, 0, 1});
    const Picture picture = Read();
    EXPECT_TRUE(picture.Shows(2, 31, 0xFF0000FF));
    EXPECT_TRUE(picture.Shows(3, 30, 0xFFFF0000));
    EXPECT_TRUE(picture.Shows(5, 31, 0xFF00FF00));
    EXPECT_TRUE(picture.Shows(7, 31, 0xFF0000FF));
    // Four positions have the indices 0 to 3, so 4 is refused when the mesh is set, before
    // anything is drawn.
    const int BAD[] = {0, 1, 4};
    EXPECT_THROW(mesh.Set(POSITIONS, {}, COLORS, BAD), ArgumentException);
}

TEST_F(PainterTest, ClipsAndGroupsAreApartAndComeBackWithTheTarget) {
    auto white = MakeRef<Texture2D>(1, 1);
    white->SetPixel(0, 0, {1, 1, 1, 1});
    painter.SetClip(1, 1, 2, 2);
    // The clip counts from the bottom and limits figures; the group counts from the top and limits
    // textures. Neither may touch the other, nor what is drawn into a target that is pushed
    // meanwhile.
    painter.BeginGroup(10, 10, 3, 3);
    RenderTarget inner(8, 8, Texture::Format::RGB24);
    painter.PushTarget(inner);
    Fill(Plain(), Box(0, 0, 32, 32), {0, 0, 1, 0.5f});
    painter.PopTarget();
    // The far corner is filled, so no clip held in the inner target. Blue is halved by its alpha
    // to 80, while the pixel itself reads as opaque because RGB24 has no alpha.
    EXPECT_TRUE(Picture(inner).Shows(7, 0, 0xFF000080));

    Fill(Plain(), Box(0, 0, 32, 32), {1, 0, 0, 1});
    // Placed from the group's corner, it begins at 10 + 1 = 11 and is cut where the group ends, at
    // 13, though it is 9 wide.
    painter.DrawTexture(white, 1, 1, 9, 9, 0, 0, 1, 1, true);
    painter.EndGroup();
    const Picture picture = Read();
    EXPECT_TRUE(picture.Shows(1, 30, 0xFFFF0000));
    EXPECT_TRUE(picture.Shows(11, 11, 0xFFFFFFFF));
    EXPECT_TRUE(picture.Shows(10, 10, 0));
    EXPECT_TRUE(picture.Shows(13, 11, 0));
    EXPECT_TRUE(picture.Shows(3, 30, 0));
}

}  // namespace
}  // namespace sorel::host
