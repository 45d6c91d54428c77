// Stored texts in the player's language: a save that was made in another one is read through a table.
#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <unordered_map>
#include <unordered_set>

#include "base/java/JString.h"
#include "base/java/StringEx.h"
#include "base/runtime/Config.h"
#include "base/runtime/Log.h"
#include "base/util/StringUtil.h"
#include "codec/StreamUtil.h"
#include "core/Swallow.h"
#include "core/Text.h"
#include "host/Files.h"
#include "host/Settings.h"
#include "storage/Storage.h"

namespace sorel::varnu::util {
namespace {

constexpr const char* TABLE_FILE = "translate_table.txt";
// As text::Length counts it: a text of 127 is still looked up, one of 128 is not.
constexpr int LONGEST = 127;

// Its texts are escaped.
struct TranslateTable {
    // From a text to its translation.
    std::unordered_map<std::string, std::string> texts;
    // Lets WriteTranslate recognise a text that is already translated.
    std::unordered_set<std::string> translations;
    // The texts in the order of the file, which the map doesn't keep.
    std::vector<std::string> order;

    void Set(const std::string& text, const std::string& translation) {
        // A text that comes again gets the new translation but keeps its place, so it isn't saved
        // twice.
        if (texts.insert_or_assign(text, translation).second) order.push_back(text);
        translations.insert(translation);
    }
};

// Guards translateTable.
std::mutex mutex;
// Empty until first needed. A load that fails still leaves a table here, so it isn't tried again.
std::optional<TranslateTable> translateTable;

// Numbers, addresses and the ids of purchases are no language.
bool Qualifies(const std::string& text) {
    // An empty text fails here as well, having no character that isn't a digit. "12" fails, but
    // "1.5" passes.
    return text::Length(text) <= LONGEST && text.find_first_not_of("0123456789") != std::string::npos &&
           !text.starts_with("http://") && !text.starts_with("https://") && !text.starts_with("GPA.");
}

std::string Escape(const std::string& text) {
    // "\r\n" goes first, or its "\r" would be left over. Line breaks and tabs separate the entries
    // and fields of the file, so neither may stand in a text.
    std::string escaped = StringUtil::Replace(StringUtil::Replace(text, "\r\n", "\n"), "\n", "\\n");
    std::erase(escaped, '\b');
    return StringUtil::Replace(escaped, "\t", "\\t");
}

TranslateTable Load() {
    TranslateTable table;
    try {
        // A missing file gives no bytes and so an empty table.
        const std::string file =
            JString::New(Storage::Read(Storage::MEDIA_RESOURCE, false, TABLE_FILE).value_or(Bytes()));
        for (const std::string& line : StringUtil::Split(file, "\n", false, false, false)) {
            const Array<std::string> fields = StringUtil::Split(line, "\t", false, false, false);
            // A line without a tab is skipped, and fields after the second are ignored.
            if (fields.Length() >= 2) table.Set(fields[0], fields[1]);
        }
    } catch (const std::exception& e) {
        Swallow(e, TABLE_FILE);
    }
    return table;
}

// Writes the whole file anew, so its cost grows with the table.
void Save(const TranslateTable& table) {
    std::string file;
    for (const std::string& text : table.order) file += (file.empty() ? "" : "\n") + text + "\t" + table.texts.at(text);
    const std::filesystem::path folder = std::filesystem::absolute(host::Settings::Get("data-sources"));
    host::Files::Write(folder / (Config::ROOT_FOLDER + TABLE_FILE), StringEx::GetBytes(file));
}

}  // namespace

std::string StreamUtil::ReadTranslate(const std::string& text) {
    if (!TranslateEnable) return text;
    std::unique_lock lock(mutex);
    if (!translateTable) {
        lock.unlock();  // reading may wait for the UI thread, which may be reading a record itself
        TranslateTable loaded = Load();
        lock.lock();
        // Another thread may have loaded it while the lock was open. The first table stays and
        // this one is dropped.
        if (!translateTable) translateTable = std::move(loaded);
    }
    if (!Qualifies(text)) return text;
    const auto found = translateTable->texts.find(Escape(text));
    // An unknown text comes back as it was given, not in its escaped form.
    if (found == translateTable->texts.end()) return text;
    return StringUtil::Replace(StringUtil::Replace(found->second, "\\n", "\n"), "\\t", "\t");
}

void StreamUtil::WriteTranslate(const std::string& text) {
    if (!Config::HOST_EDITOR || !TranslateEnable) return;
    const std::lock_guard lock(mutex);
    if (!translateTable) translateTable.emplace();
    if (!Qualifies(text)) return;
    const std::string escaped = Escape(text);
    // With an entry from "Ja" to "Yes", neither of the two is added again.
    if (translateTable->texts.contains(escaped) || translateTable->translations.contains(escaped)) return;
    Log::Info(fmt::format("{}:{}", text::Length(escaped), escaped));
    // It is its own translation until the file gives another, so reading returns the same words.
    translateTable->Set(escaped, escaped);
    Save(*translateTable);
}

}  // namespace sorel::varnu::util
