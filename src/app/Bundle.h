#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sorel::varnu::ui {

// Texts by key, read from a list like: a=1, b="x y" c=2. A key without value at the end of the text is dropped.
class Bundle {
public:
    Bundle() = default;
    explicit Bundle(const std::string& data);

    // Reads one token from index on. Gives the index behind it, or -1 when the text has ended.
    static int GetBundleString(std::u32string_view src, int index, std::string& result);

    std::vector<std::string> Keys() const;
    bool ContainsKey(const std::string& key) const { return data_.count(key) != 0; }
    bool IsEmpty() const { return data_.empty(); }

    // A missing key throws an ArgumentException, a value that is no number a FormatException.
    const std::string& GetString(const std::string& key) const;
    int GetInt(const std::string& key) const;
    long long GetLong(const std::string& key) const;
    float GetFloat(const std::string& key) const;

    std::string GetString(const std::string& key, const std::string& defaultValue) const;

    // The default stands for a value that is no number; a missing key throws all the same.
    int GetInt(const std::string& key, int defaultValue) const;
    long long GetLong(const std::string& key, long long defaultValue) const;
    float GetFloat(const std::string& key, float defaultValue) const;

private:
    std::map<std::string, std::string> data_;
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::Bundle;
}
