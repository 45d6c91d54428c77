/*
 * Keeps two maps of texts by number, one read from a file in the jar and one filled at run time by
 * Regist. Get picks the map by comparing the id with USERHEAD; the keys of the run-time map are
 * stored without that offset. The current tag is shared state: Regist and Clear work on whatever
 * SetTag named last.
 */
#include "app/task/TextTable.h"

#include <map>

#include "base/java/JString.h"
#include "base/java/NumberText.h"
#include "base/util/StringUtil.h"
#include "codec/StreamUtil.h"
#include "storage/JarInflater.h"

namespace sorel::varnu::ui {
namespace {

constexpr const char* FILE_NAME = "strtbl.txt";

struct TextData {
    std::optional<std::string> tag_;
    std::optional<std::string> text_;
};

std::map<int, TextData> systemTable_;
std::map<int, TextData> userTable_;  // by id - USERHEAD
std::string tag_;

int CheckIndex(int64_t index) {
    if (index < 0 || index >= TextTable::USERHEAD) {
        throw FormatException("The text table has no place " + std::to_string(index) + ".");
    }
    return static_cast<int>(index);
}

void LoadLine(const std::string& line) {
    // Without any tab, first is npos and first + 1 wraps to 0, so the second search fails too and
    // the line is skipped.
    const size_t first = line.find('\t'), second = line.find('\t', first + 1);
    if (second == std::string::npos) return;
    const auto withBreaks = [](const std::string& text) { return StringUtil::Replace(text, "\\n", "\n"); };
    try {
        const int id = CheckIndex(numbers::ParseInteger(line.substr(0, first), 10, 32));
        systemTable_[id] = {withBreaks(line.substr(first + 1, second - first - 1)),
                            withBreaks(line.substr(second + 1))};
    } catch (const Exception&) {
        // A heading or a remark: no id stands before its first tab.
    }
}

}  // namespace

void TextTable::Load(const JarInflater& jar) {
    systemTable_.clear();
    const std::optional<Bytes> data = jar.GetData(FILE_NAME);
    if (!data) return;
    for (const std::string& line : StringUtil::Split(JString::New(*data), "\n", false, false, false)) LoadLine(line);
}

std::optional<std::string> TextTable::Get(int id) {
    const auto& table = id >= USERHEAD ? userTable_ : systemTable_;
    const auto found = table.find(id >= USERHEAD ? id - USERHEAD : id);
    return found == table.end() ? std::nullopt : found->second.text_;
}

void TextTable::SetTag(const std::string& tag) { tag_ = tag; }

// A text that already stands under the current tag keeps its id. Under another tag it gets one of
// its own, so that clearing one tag can't take it from the other. The map is in index order, so
// one pass finds the lowest gap: with 0, 1 and 3 taken, firstEmpty stops at 2 and the id is
// 1,000,002.
int TextTable::Regist(const std::string& text) {
    int firstEmpty = 0;
    for (const auto& [index, entry] : userTable_) {
        if (entry.tag_ == tag_ && entry.text_ == text) return USERHEAD + index;
        if (index == firstEmpty) firstEmpty++;
    }
    userTable_[CheckIndex(firstEmpty)] = {tag_, text};
    return USERHEAD + firstEmpty;
}

void TextTable::Clear() {
    std::erase_if(userTable_, [](const auto& slot) { return slot.second.tag_ == tag_; });
}

void TextTable::Serialize(OutputStream& stream) {
    StreamUtil::WriteInt(stream, static_cast<int>(userTable_.size()));
    for (const auto& [index, entry] : userTable_) {
        StreamUtil::WriteInt(stream, index);
        StreamUtil::WriteString(stream, entry.tag_);
        StreamUtil::WriteString(stream, entry.text_);
    }
}

void TextTable::Deserialize(InputStream& stream) {
    userTable_.clear();
    if (stream.Available() <= 0) return;
    for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
        const int index = CheckIndex(StreamUtil::ReadInt(stream));
        // Braces evaluate from left to right, so the tag is read before the text, as Serialize
        // wrote them.
        userTable_[index] = {StreamUtil::ReadString(stream), StreamUtil::ReadString(stream)};
    }
}

}  // namespace sorel::varnu::ui
