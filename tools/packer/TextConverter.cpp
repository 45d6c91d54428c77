// Tables and other texts: the reader takes every line feed for the start of a row and every other character for part of
// a cell, so a carriage return or a last, empty line of an editor must go.
#include <algorithm>

#include "core/Text.h"
#include "packer/Converter.h"
#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

void ConvertText(const Source& source, FileMap& files) {
    std::string text(source.data.begin(), source.data.end());
    if (!text::IsValid(text)) {
        int line = 1;
        for (size_t begin = 0, end = 0; begin < text.size(); begin = end + 1, line++) {
            end = std::min(text.find('\n', begin), text.size());
            if (!text::IsValid(std::string_view(text).substr(begin, end - begin))) break;
        }
        throw SourceError(source.path, line, "is no UTF-8");
    }
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    std::erase(text, '\r');
    if (text.ends_with('\n')) text.pop_back();
    files[source.name] = Bytes(text.begin(), text.end());
}

const Converter TXT(".txt", ConvertText);
const Converter INF(".inf", ConvertText);
const Converter CSV(".csv", ConvertText);

}  // namespace

}  // namespace sorel::packer
