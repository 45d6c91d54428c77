#include "storage/PlayerPrefs.h"

#include <algorithm>

#include "base/runtime/Config.h"
#include "core/Exception.h"
#include "host/Preferences.h"

namespace sorel::varnu::io {

using host::Preferences;

bool PlayerPrefs::HasKey(const std::string& key) { return Preferences::GetInstance().HasKey(GetKey(key)); }
int PlayerPrefs::GetInt(const std::string& key, int defaultValue) {
    return Preferences::GetInstance().GetInt(GetKey(key), defaultValue);
}
float PlayerPrefs::GetFloat(const std::string& key, float defaultValue) {
    return Preferences::GetInstance().GetFloat(GetKey(key), defaultValue);
}
std::string PlayerPrefs::GetString(const std::string& key, const std::string& defaultValue) {
    return Preferences::GetInstance().GetString(GetKey(key), defaultValue);
}
void PlayerPrefs::SetInt(const std::string& key, int value) { Preferences::GetInstance().SetInt(GetKey(key), value); }
void PlayerPrefs::SetFloat(const std::string& key, float value) {
    Preferences::GetInstance().SetFloat(GetKey(key), value);
}
void PlayerPrefs::SetString(const std::string& key, const std::string& value) {
    Preferences::GetInstance().SetString(GetKey(key), value);
}
void PlayerPrefs::DeleteKey(const std::string& key) { Preferences::GetInstance().DeleteKey(GetKey(key)); }
void PlayerPrefs::Save() { Preferences::GetInstance().Save(); }

void PlayerPrefs::DeleteAll() {
    if (Config::MULTIPLE_PACKAGE) throw Exception("DeleteAll は使えません。");
    Preferences::GetInstance().DeleteAll();
}

std::string PlayerPrefs::GetKey(const std::string& key) {
    if (!Config::ROOT_FOLDER.empty()) {
        std::string prefix = Config::ROOT_FOLDER;
        std::replace(prefix.begin(), prefix.end(), '/', '_');
        return prefix + key;
    }
    return Config::MULTIPLE_PACKAGE ? "root_" + key : key;
}

}  // namespace sorel::varnu::io
