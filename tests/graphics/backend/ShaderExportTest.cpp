/*
 * Writes out the shaders once and searches some of the files for a text that belongs to their
 * particular rules, such as a queue, a blend or a define.
 */
#include <gtest/gtest.h>

#include "graphics/backend/ShaderBuilder.h"
#include "storage/Storage.h"

namespace sorel {
namespace {

std::string Exported(const std::string& name) {
    const Bytes file = Storage::Read(Storage::MEDIA_DATAFOLDER, false, "shader/Varnu/" + name + ".shader").value();
    return std::string(file.begin(), file.end());
}

TEST(ShaderExport, WritesEachShaderWithItsOwnRules) {
    varnu::graphics::ShaderBuilder::OutputShaders();
    const std::pair<const char*, const char*> CASES[] = {
        {"Clear/DepthStencil", "blend keep, stencil reset, depth test false, depth write true"},
        {"GUI/Mask/Texture", "#define KEEP color.a >= 0.01\n"},
        {"GUI/TextureBlend-Opaque", "#define BLEND\n"},
        {"ClippedShape-Add2-Trans", "queue 2999, blend fade, stencil inside"},
        {"Unc/Texture-Opaque-AlphaOT1", "void main() {\n\tgl_Position"},
    };
    // Looks for a part of the file, so the rest of it may change freely. The name in the message
    // tells which shader failed.
    for (const auto& [name, text] : CASES) EXPECT_NE(Exported(name).find(text), std::string::npos) << name;
}

}  // namespace
}  // namespace sorel
