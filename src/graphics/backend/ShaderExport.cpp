/*
 * Writes the source texts of the usual shaders to the data folder, one file for each set of
 * feature bits. ExportedBits lists the sets as products of alternatives, GetCode builds the shader
 * of a set and takes its text, and Indent lays it out before OutputShaders stores it under the
 * shader's name.
 */
#include <fmt/format.h>

#include <set>
#include <vector>

#include "base/util/StringUtil.h"
#include "graphics/backend/ShaderBuilder.h"
#include "host/draw/ShaderSource.h"
#include "storage/Storage.h"

namespace sorel::varnu::graphics {
namespace {

using B = ShaderBuilder;
using Levels = std::vector<std::vector<int>>;  // of each level one alternative is chosen

// Goes one level deeper for each choice and joins the chosen bits with OR. The set drops what is
// reached twice.
void Collect(std::set<int>& found, const Levels& levels, size_t level = 0, int bits = 0) {
    if (level == levels.size()) {
        found.insert(bits);
        return;
    }
    for (const int alternative : levels[level]) Collect(found, levels, level + 1, bits | alternative);
}

std::set<int> ExportedBits() {
    const std::vector<int> clear = {B::NAMEBIT_CLEAR_COLOR, B::NAMEBIT_CLEAR_DEPTH, B::NAMEBIT_CLEAR_STENCIL};
    const std::vector<int> gui = {B::NAMEBIT_GUI};
    const std::vector<int> texture = {0, B::NAMEBIT_TEXTURE};
    const std::vector<int> clipped = {0, B::NAMEBIT_USECLIP};
    const std::vector<int> color = {0, B::NAMEBIT_BLEND, B::NAMEBIT_UNTICOLOR};
    const std::vector<int> operation = {B::NAMEBIT_ADD, B::NAMEBIT_SUB};
    const std::vector<int> index = {B::NAMEBIT_INDEX0, B::NAMEBIT_INDEX1, B::NAMEBIT_INDEX2};
    const std::vector<int> opaque = {B::NAMEBIT_OPAQUE};
    const std::vector<int> alpha = {0, B::NAMEBIT_TRANSPARENT, B::NAMEBIT_ALPHATEST};
    const std::vector<int> pass = {0, B::NAMEBIT_OPATRANS1, B::NAMEBIT_OPATRANS2};

    std::set<int> found;
    // The same three bits on three levels give each mix of one, two or three of them: 27 ways, but
    // 7 results.
    Collect(found, {clear, clear, clear});
    Collect(found, {{0, B::NAMEBIT_GUI}, texture, {B::NAMEBIT_SETCLIP}, {0, B::NAMEBIT_MASKMODE}});
    Collect(found, {gui, texture, clipped, color, operation, index});
    Collect(found, {gui, texture, clipped, color, opaque});
    Collect(found, {texture, clipped, color, operation, index, alpha, pass});
    // With alpha on two levels, TRANSPARENT and ALPHATEST also occur together. All six calls yield
    // 891 sets.
    Collect(found, {texture, clipped, color, opaque, alpha, alpha, pass});
    return found;
}

// One tab for each open brace, and no empty lines.
std::string Indent(const std::string& code) {
    std::string text;
    int depth = 0;
    for (const std::string& line : StringUtil::Split(StringUtil::Replace(code, "\t", "    "), "\n", true)) {
        // A closing brace stands one tab further left than what it encloses. The braces must
        // balance, as a line that starts with one at depth 0 would ask for a negative number of
        // tabs.
        text += std::string(static_cast<size_t>(depth - line.starts_with('}')), '\t') + line + '\n';
        for (const char character : line) depth += (character == '{') - (character == '}');
    }
    return text;
}

}  // namespace

std::string ShaderBuilder::GetCode(int nameBits) { return host::ShaderSource::Of(*ToShader(nameBits)); }

void ShaderBuilder::OutputShaders() {
    for (const int bits : ExportedBits()) {
        const std::string code = Indent(GetCode(bits));
        // The slashes in the name become folders, as in "shader/Varnu/GUI/Texture-Opaque.shader".
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, fmt::format("shader/{}.shader", GetName(bits)),
                       Bytes(code.begin(), code.end()));
    }
}

}  // namespace sorel::varnu::graphics
