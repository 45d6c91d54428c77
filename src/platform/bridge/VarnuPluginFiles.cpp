#include <filesystem>

#include "base/java/JCalendar.h"
#include "base/util/StringUtil.h"
#include "host/Files.h"
#include "platform/bridge/JavaCall.h"

namespace sorel::varnu::native {
namespace {

using host::Files;
using host::JavaTable;
using std::filesystem::path;

constexpr int FIRST_SDK_WITH_USERS = 17;

std::string DatedName(const std::string& file) {
    const std::string stamp = JCalendar().GetString("[YYYY][MM][DD]-[HH][mm][ss]");
    return StringUtil::Replace(file.find('.') == std::string::npos ? stamp + "." + file : file, "{date}", stamp);
}

// With a slash at its end, so that "save2" doesn't lie in "save".
std::string RealFolder(const std::string& folder) {
    return (std::filesystem::weakly_canonical(path(Files::Root()) / folder) / "").string();
}

}  // namespace

bool VarnuPlugin::FileExists(const std::string& path) {
    return IsDevice() ? Ask("fileExists", false, path) : Files::Exists(path);
}

std::optional<Bytes> VarnuPlugin::ReadFile(const std::string& path) {
    if (!FileExists(path)) return std::nullopt;
    return IsDevice() ? Ask("readFile", std::optional<Bytes>(), path) : Files::Read(path);
}

bool VarnuPlugin::SaveToSd(const std::string& file, const Bytes& data, std::optional<std::string>& save) {
    save.reset();
    const std::string name = DatedName(file);
    if (Ask("saveToSd", false, name, data)) save = name;
    return save.has_value();
}

bool VarnuPlugin::SaveToSd(const std::string& file, const Bytes& data) {
    std::optional<std::string> save;
    return SaveToSd(file, data, save);
}

bool VarnuPlugin::SaveToTmpCaptureDirectory(const std::string&, const Bytes&, std::optional<std::string>& save) {
    save.reset();
    return false;
}

bool VarnuPlugin::ExistsSaveDirectory(const std::string& dirName) {
    return Files::IsFolder(Files::DataPath() + "/" + dirName);
}

void VarnuPlugin::CopyDirectory(const std::string& src, const std::string& dst) {
    if (!Files::IsFolder(src)) return;
    const std::string from = RealFolder(src);
    const std::string to = RealFolder(dst);
    // Clearing the destination would take the source with it.
    if (from.starts_with(to) || to.starts_with(from)) {
        throw ArgumentException("The folder " + src + " can't be copied to " + dst + ": one lies in the other.");
    }
    Files::Delete(dst);
    Files::CreateFolder(dst);
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
}

bool VarnuPlugin::IsOwner() { return GetSerialNumberForUser() == 0; }

long long VarnuPlugin::GetSerialNumberForUser() {
    if (!IsDevice() || GetSDK() < FIRST_SDK_WITH_USERS) return 0;
    return OnUiThread([] {
        const auto context = JavaTable::Call<JavaRef>(CurrentActivity(), "getApplicationContext");
        const auto service = JavaTable::GetStatic<std::string>({context->ClassName()}, "USER_SERVICE");
        const auto users = JavaTable::Call<JavaRef>(context, "getSystemService", service);
        const auto user = JavaTable::CallStatic<JavaRef>({"android.os.Process"}, "myUserHandle");
        return JavaTable::Call<int64_t>(users, "getSerialNumberForUser", user);
    });
}

}  // namespace sorel::varnu::native
