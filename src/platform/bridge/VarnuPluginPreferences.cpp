#include "base/runtime/Config.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/StringUtil.h"

namespace sorel::varnu::native {

void VarnuPlugin::PutPreference(const std::string& key, const Bytes& data) {
    Tell("putPreference", Config::ROOT_FOLDER + key, data);
}

std::optional<Bytes> VarnuPlugin::GetPreference(const std::string& key) {
    return OnUiThread([&]() -> std::optional<Bytes> {
        const std::string name = Config::ROOT_FOLDER + key;
        if (!Ask("existPreference", false, name)) return std::nullopt;
        return host::JavaTable::CallStatic<std::optional<Bytes>>(UTILITY, "getPreference", name);
    });
}

void VarnuPlugin::RemovePreference(const std::string& key) { Tell("removePreference", Config::ROOT_FOLDER + key); }

// Those of other applications lie in folders of theirs.
std::vector<std::string> VarnuPlugin::GetPreferenceKeys() {
    const auto list = Ask("getPreferenceKeys", std::optional<std::string>());
    const std::string& folder = Config::ROOT_FOLDER;
    std::vector<std::string> keys;
    for (const auto& key : util::StringUtil::GetStrArray(list.value_or(""))) {
        if (!key || !key->starts_with(folder)) continue;
        if (folder.empty() && key->find('/') != std::string::npos) continue;
        keys.push_back(key->substr(folder.size()));
    }
    return keys;
}

}  // namespace sorel::varnu::native
