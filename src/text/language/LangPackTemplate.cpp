/*
 * Turns the packaged template, one comma-separated line for each text, into records that can be
 * found by number or by data file. Load fetches the bytes, and Read walks the lines and cuts them
 * with CutLine. A line with a number starts a record and lines without one add texts to it, so the
 * order of the lines matters.
 */
#include "text/language/LangPackTemplate.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/java/JInteger.h"
#include "base/java/StringEx.h"
#include "base/util/StringUtil.h"
#include "core/Text.h"
#include "storage/Storage.h"
#include "text/language/PackText.h"

namespace sorel::varnu::util {
namespace {

// Limit is the next multiple of this above the highest number: 511 gives 512, and 512 gives 1024.
constexpr int LIMIT_STEP = 512;

// Removes the field and its comma from the front of the line, so repeated calls yield the fields
// in order. What is left after the third call is the text, which may hold commas itself.
std::string TakeField(std::string& line) {
    const size_t comma = line.find(',');
    if (comma == std::string::npos) throw FormatException("A line needs four fields.");
    std::string field = line.substr(0, comma);
    line.erase(0, comma + 1);
    return field;
}

LangPackRecord::Position ReadPosition(const std::string& text) {
    const Array<std::string> numbers = StringUtil::Split(text, "-");
    if (numbers.Length() < 2) throw FormatException("\"" + text + "\" is no position.");
    return {JInteger::ParseInt(numbers[0]), JInteger::ParseInt(numbers[1])};
}

Ref<LangPackRecord> ReadRecord(const std::string& id, const std::string& file, const std::string& positions) {
    const auto record = MakeRef<LangPackRecord>(LangPackRecord{JInteger::ParseInt(id), file});
    if (record->Id < 0) throw FormatException("A record number is below 0.");
    for (const std::string& position : StringUtil::Split(positions, "&")) {
        record->Positions.push_back(ReadPosition(position));
    }
    return record;
}

}  // namespace

LangPackTemplate LangPackTemplate::Load(const std::string& language) { return Read(LoadSource(language)); }

Bytes LangPackTemplate::LoadSource(const std::string& language) {
    const std::string file = "language_pack_template_" + language + ".txt";
    const std::optional<Bytes> source = Storage::Read(Storage::MEDIA_RESOURCE, false, file);
    if (!source) throw IOException("Language packs need the packaged file \"" + file + "\".");
    return *source;
}

// For "7,Menu,3-0&5-1,Yes, sir" the id is "7", the file "menu", the positions "3-0&5-1" and the
// text "Yes, sir". Spaces around the text are kept.
LangPackTemplate::Line LangPackTemplate::CutLine(std::string line) {
    const std::string id(text::Trim(TakeField(line)));
    const std::string file = StringEx::ToLowerCase(TakeField(line));
    const std::string positions = TakeField(line);
    return {id, file, positions, line};
}

LangPackTemplate LangPackTemplate::Read(const Bytes& source) {
    LangPackTemplate result;
    Ref<LangPackRecord> record;
    int number = 0;
    for (const std::string& line : SplitLines(StringUtil::GetString(source))) {
        // Counted before empty lines are skipped, so that an error names the line's place in the
        // file.
        number++;
        if (line.empty()) continue;
        try {
            const auto [id, file, positions, text] = CutLine(line);
            if (!id.empty()) {
                record = ReadRecord(id, file, positions);
                // Both maps share one record, so the texts that later lines add appear in both.
                result.Records[record->Id] = record;
                result.Files[record->File].push_back(record);
                result.Limit = std::max(result.Limit, (record->Id / LIMIT_STEP + 1) * LIMIT_STEP);
            }
            // Lines without a number before the first record are dropped, though they too need all
            // four fields.
            if (record) record->From.push_back(text);
        } catch (const FormatException& e) {
            throw FormatException(fmt::format("Line {} of a language pack template: {}", number, e.Message()));
        }
    }
    return result;
}

}  // namespace sorel::varnu::util
