#pragma once

#include <string>

namespace sorel::varnu::io {

// Small values that outlive the process, by key. While one application runs inside another, every key gets a prefix, so
// that the two keep their values apart.
class PlayerPrefs {
public:
    static bool HasKey(const std::string& key);
    static int GetInt(const std::string& key, int defaultValue = 0);
    static float GetFloat(const std::string& key, float defaultValue = 0);
    static std::string GetString(const std::string& key, const std::string& defaultValue = {});
    static void SetInt(const std::string& key, int value);
    static void SetFloat(const std::string& key, float value);
    static void SetString(const std::string& key, const std::string& value);
    static void DeleteKey(const std::string& key);

    // Writes the values to disk.
    static void Save();

    // Clears the values of all applications. Throws where several share them (Config::MULTIPLE_PACKAGE).
    static void DeleteAll();

    static bool IsFileSystem() { return false; }

    // The key under which the host stores the value.
    static std::string GetKey(const std::string& key);
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::PlayerPrefs;
}
