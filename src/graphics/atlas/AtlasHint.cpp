/*
 * Turns the layout of an atlas into text and back. The text holds the number of height points, a
 * line "x,y" for each, then the number of places and a line "name,x,y,width,height,alphaType" for
 * each. Parse walks through the lines with one running index, so ToString must write the parts in
 * just this order.
 */
#include "graphics/atlas/AtlasHint.h"

#include <fmt/format.h>

#include "base/java/JInteger.h"
#include "base/util/StringUtil.h"

namespace sorel::varnu::ui {
namespace {

constexpr int FARTHEST = 1 << 20;  // no picture is so large

int ParseCoordinate(const std::string& text) {
    const int number = JInteger::ParseInt(text);
    if (number < 0 || number > FARTHEST) throw FormatException("The layout of an atlas leads outside: " + text);
    return number;
}

Array<std::string> Fields(const std::string& line) { return StringUtil::Split(line, ",", false, false, false); }

}  // namespace

AtlasHint AtlasHint::Parse(const std::string& text) {
    const Array<std::string> lines = StringUtil::Split(text, "\n", false, false, false);
    int line = 0;
    AtlasHint hint;
    // A count of zero or less reads no lines, and the next line is then the count of places.
    for (int left = JInteger::ParseInt(lines[line++]); left > 0; left--) {
        const Array<std::string> fields = Fields(lines[line++]);
        hint.heightMap.push_back({ParseCoordinate(fields[0]), ParseCoordinate(fields[1])});
    }
    for (int left = JInteger::ParseInt(lines[line++]); left > 0; left--) {
        const Array<std::string> fields = Fields(lines[line++]);
        const auto number = [&](int field) { return JInteger::ParseInt(fields[field]); };
        // ParseInt lets through the -1 of an image without room, which ParseCoordinate would
        // refuse. A line of only five fields gets alpha type 0.
        hint.places.push_back(
            {fields[0], {number(1), number(2), number(3), number(4)}, fields.Length() > 5 ? number(5) : 0});
    }
    return hint;
}

std::string AtlasHint::ToString() const {
    std::string text = fmt::format("{}\n", heightMap.size());
    for (const AtlasMap::HeightPoint& point : heightMap) text += fmt::format("{},{}\n", point.X, point.Y);
    text += fmt::format("{}", places.size());
    for (const Place& place : places) {
        const Rect& area = place.area;
        text +=
            fmt::format("\n{},{},{},{},{},{}", place.name, area.X, area.Y, area.Width, area.Height, place.alphaType);
    }
    return text;
}

}  // namespace sorel::varnu::ui
