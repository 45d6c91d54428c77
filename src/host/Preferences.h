#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace sorel::host {

// Stored values by key. A value is an int, a float or a text; reading it as another kind gives the default. Changes
// reach the disk with Save and when the program ends.
class Preferences {
public:
    static Preferences& GetInstance();
    explicit Preferences(std::string file);  // its name under the root folder

    bool HasKey(const std::string& key);
    std::vector<std::string> Keys();  // in order
    int GetInt(const std::string& key, int defaultValue = 0);
    float GetFloat(const std::string& key, float defaultValue = 0);
    std::string GetString(const std::string& key, const std::string& defaultValue = {});
    void SetInt(const std::string& key, int value);
    void SetFloat(const std::string& key, float value);
    void SetString(const std::string& key, const std::string& value);  // any bytes
    void DeleteKey(const std::string& key);
    void DeleteAll();
    void Save();

private:
    std::map<std::string, std::string>& Values();  // read at the first use
    std::optional<std::string> Find(const std::string& key, char kind);
    void Set(const std::string& key, std::string value);

    std::string file_;
    std::map<std::string, std::string> values_;  // the kind's letter, then the text
    std::mutex mutex_;
    bool loaded_ = false;
    bool changed_ = false;
};

}  // namespace sorel::host
