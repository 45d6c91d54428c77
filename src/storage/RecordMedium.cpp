#include "storage/RecordMedium.h"

#include <algorithm>
#include <charconv>

#include "base/util/StringUtil.h"
#include "platform/bridge/VarnuPlugin.h"
#include "storage/Storage.h"

namespace sorel::varnu::io {

Array<std::string> RecordMedium::Names() const {
    if (!UsePreference) return storage_->GetFiles();
    const std::vector<std::string> keys = VarnuPlugin::GetPreferenceKeys();
    return Array<std::string>(keys.begin(), keys.end());
}

bool RecordMedium::Exists(const std::string& name) const {
    return UsePreference ? VarnuPlugin::GetPreference(name).has_value() : storage_->Exists(name);
}

std::optional<Bytes> RecordMedium::Read(const std::string& name) const {
    return UsePreference ? VarnuPlugin::GetPreference(name) : storage_->Read(name);
}

void RecordMedium::Write(const std::string& name, const Bytes& data) const {
    if (Sealed) return;
    if (UsePreference) {
        VarnuPlugin::PutPreference(name, data);
    } else {
        storage_->Write(name, data);
    }
}

void RecordMedium::Delete(const std::string& name) const {
    if (UsePreference) {
        VarnuPlugin::RemovePreference(name);
    } else {
        storage_->Delete(name);
    }
}

int RecordMedium::Size(const std::string& name) const {
    if (!UsePreference) return storage_->GetSize(name);
    const std::optional<Bytes> data = VarnuPlugin::GetPreference(name);
    return data ? data->Length() : -1;
}

std::string RecordMedium::Name(int rsId, int rcId) { return std::to_string(rsId) + StringUtil::Format(rcId, 3, '0'); }

std::optional<int> RecordMedium::Number(const std::string& name) {
    const char* end = name.data() + std::min(name.rfind('.'), name.size());
    int number = 0;
    const auto [stop, error] = std::from_chars(name.data(), end, number);
    return error == std::errc() && stop == end && number >= 0 ? std::optional(number) : std::nullopt;
}

}  // namespace sorel::varnu::io
