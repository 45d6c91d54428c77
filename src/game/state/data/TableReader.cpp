/*
 * Loads a text file from an archive and feeds its lines to the UnPack of a row type. The text is
 * read once in the constructor, and every query splits it again.
 */
#include "game/state/data/TableReader.h"

#include "base/java/JString.h"
#include "base/util/StringUtil.h"
#include "storage/JarInflater.h"

namespace sorel::game {

TableReader::TableReader(JarInflater& archive, std::string file) : file_(std::move(file)) {
    const std::optional<Bytes> data = archive.GetData(file_);
    if (!data) throw IOException(file_ + " is missing from its archive.");
    text_ = JString::New(*data);
}

Array<std::string> TableReader::Lines() const { return StringUtil::Split(text_, "\n", false, true, false); }

std::string TableReader::FirstLine() const {
    const Array<std::string> lines = Lines();
    return lines.empty() ? std::string() : lines[0];
}

void TableReader::ForEachLine(const std::function<void(const std::string&)>& read) const {
    // Empty lines are skipped in the loop, not dropped beforehand, so that i + 1 is the line
    // number in the file.
    const Array<std::string> lines = StringUtil::Split(text_, "\n", false, false, false);
    for (int i = 0; i < lines.Length(); i++) {
        if (lines[i].empty()) continue;
        try {
            read(lines[i]);
        } catch (const std::exception& error) {
            Fail(fmt::format("{}, line {}", file_, i + 1), error);
        }
    }
}

void TableReader::Fail(const std::string& place, const std::exception& error) {
    // An exception may carry no message; Describe then supplies the reason.
    const std::string reason = *error.what() != '\0' ? error.what() : Describe(error);
    throw FormatException(place + ": " + reason);
}

}  // namespace sorel::game
