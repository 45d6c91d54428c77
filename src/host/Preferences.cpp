/*
 * Keeps values by key in a sorted map and in one file. A value is stored as text behind a letter
 * for its kind, which the setters put there and Find checks and strips. The file is read at the
 * first use; changes stay in memory until Save writes the whole map. One mutex guards all of it,
 * and Values expects its caller to hold it.
 */
#include "host/Preferences.h"

#include <fmt/format.h>

#include <charconv>
#include <utility>

#include "core/Array.h"
#include "host/Files.h"

namespace sorel::host {
namespace {

// In the file an entry is a line: the key, a tab, the kind's letter and the value.
void AppendEscaped(std::string& line, const std::string& text) {
    // A raw tab or line break would split the entry, and the backslash is doubled so that Unescape
    // can tell it from an escape.
    for (const char c : text) {
        switch (c) {
            case '\\':
                line += "\\\\";
                break;
            case '\n':
                line += "\\n";
                break;
            case '\t':
                line += "\\t";
                break;
            default:
                line += c;
        }
    }
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); i++) {
        // A lone backslash at the end stays as it is. Before a letter other than n and t it is
        // dropped, which also turns a doubled one into one.
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
        } else {
            const char c = text[++i];
            result += c == 'n' ? '\n' : c == 't' ? '\t' : c;
        }
    }
    return result;
}

template <class Number>
Number Parse(const std::string& text, Number defaultValue) {
    Number number = defaultValue;
    // On empty, unreadable or too large text from_chars leaves the number alone, so the default
    // comes back.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

}  // namespace

Preferences& Preferences::GetInstance() {
    static Preferences& preferences = *new Preferences("preferences");
    return preferences;
}

Preferences::Preferences(std::string file) : file_(std::move(file)) {}

// The failure is told once. The box that tells it asks for the window's size.
std::map<std::string, std::string>& Preferences::Values() {
    // Marked as loaded before the reading, so if that throws, later calls get the empty map
    // instead of trying again.
    if (std::exchange(loaded_, true)) return values_;
    if (const std::optional<Bytes> data = Files::Read(file_)) {
        const std::string_view text(reinterpret_cast<const char*>(data->data()), data->size());
        for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
            // Without a line break at the end, find gives npos, and the minimum makes the last
            // line end with the text.
            end = std::min(text.find('\n', begin), text.size());
            const std::string_view line = text.substr(begin, end - begin);
            const size_t tab = line.find('\t');
            // Tabs within a key are escaped, so the first raw one is the separator. A line without
            // any is skipped; of two with the same key the later counts.
            if (tab != std::string_view::npos) values_[Unescape(line.substr(0, tab))] = Unescape(line.substr(tab + 1));
        }
    }
    return values_;
}

void Preferences::Save() {
    const std::lock_guard lock(mutex_);
    // A change is marked only after Values has loaded the file, so the map is complete here.
    if (!changed_) return;
    std::string text;
    for (const auto& [key, value] : values_) {
        AppendEscaped(text, key);
        text += '\t';
        AppendEscaped(text, value);
        text += '\n';
    }
    Files::Write(file_, Bytes(text.begin(), text.end()));
    // Cleared only after the write, so the next Save tries again if this one throws.
    changed_ = false;
}

std::optional<std::string> Preferences::Find(const std::string& key, char kind) {
    const std::lock_guard lock(mutex_);
    const auto value = Values().find(key);
    // An int 12 is stored as "i12", so asking for it with 'f' finds nothing.
    if (value == values_.end() || value->second.empty() || value->second[0] != kind) return std::nullopt;
    return value->second.substr(1);
}

void Preferences::Set(const std::string& key, std::string value) {
    const std::lock_guard lock(mutex_);
    std::string& slot = Values()[key];
    // A new slot is empty, but a value has at least its letter, so a new key counts as a change
    // even with an empty text.
    if (slot == value) return;
    slot = std::move(value);
    changed_ = true;
}

bool Preferences::HasKey(const std::string& key) {
    const std::lock_guard lock(mutex_);
    return Values().contains(key);
}

std::vector<std::string> Preferences::Keys() {
    const std::lock_guard lock(mutex_);
    std::vector<std::string> keys;
    for (const auto& [key, value] : Values()) keys.push_back(key);
    return keys;
}

int Preferences::GetInt(const std::string& key, int defaultValue) {
    return Parse(Find(key, 'i').value_or(std::string()), defaultValue);
}

float Preferences::GetFloat(const std::string& key, float defaultValue) {
    return Parse(Find(key, 'f').value_or(std::string()), defaultValue);
}

std::string Preferences::GetString(const std::string& key, const std::string& defaultValue) {
    return Find(key, 's').value_or(defaultValue);
}

void Preferences::SetInt(const std::string& key, int value) { Set(key, fmt::format("i{}", value)); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, fmt::format("f{}", value)); }
void Preferences::SetString(const std::string& key, const std::string& value) { Set(key, "s" + value); }

void Preferences::DeleteKey(const std::string& key) {
    const std::lock_guard lock(mutex_);
    changed_ |= Values().erase(key) > 0;
}

void Preferences::DeleteAll() {
    const std::lock_guard lock(mutex_);
    // This loads the file too. Otherwise the next use would read the old entries back in.
    changed_ |= !Values().empty();
    values_.clear();
}

}  // namespace sorel::host
