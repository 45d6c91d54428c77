#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "host/Settings.h"
#include "online/VarnuClub.h"
#include "platform/bridge/AsyncThread.h"
#include "platform/bridge/JavaCall.h"
#include "platform/bridge/StringUtil.h"

namespace sorel::varnu::native {
namespace {

using host::JavaTable;
using host::Settings;
using system::VarnuClub;

constexpr int LOBI_DATA_VERSION = 100;

std::string LobiAction(int type) {
    enum { CHAT, RANKING };
    if (type == CHAT) return Settings::Get("club-chat-action");
    if (type == RANKING) return Settings::Get("club-ranking-action");
    return JavaTable::GetStatic<std::string>(INTENT, "ACTION_MAIN");
}

// False when no application answers it.
bool StartActivity(const JavaRef& intent) {
    const JavaRef activity = CurrentActivity();
    const auto packages = JavaTable::Call<JavaRef>(activity, "getPackageManager");
    const auto answering = JavaTable::Call<JavaRef>(packages, "queryIntentActivities", intent, 0);
    if (JavaTable::Call<int>(answering, "size") == 0) return false;
    JavaTable::Call(activity, "startActivity", intent);
    return true;
}

}  // namespace

bool VarnuPlugin::IsInstalledVarnuClub() { return IsInstalledApplication(VarnuClub::PACKAGE_NAME()); }
bool VarnuPlugin::CloseVarnuClub() { return Ask("closeVarnuClub", Config::HOST_EDITOR); }

VarnuPlugin::BonusAnswer VarnuPlugin::LaunchBonusFlow(const std::string& data, int requestCode) {
    if (!IsDevice()) return {"-2", "", std::nullopt};
    const std::optional<std::string> text =
        util::AsyncThread::CallStatic(UTILITY, "launchBonusFlowAsync", {data, requestCode});
    const util::StringUtil::List list = util::StringUtil::GetStrArray(text.value_or(""));
    if (list.size() <= BONUS_INFORMATION) throw FormatException("The companion application's answer is incomplete.");
    BonusAnswer answer = {list[BONUS_RESPONSE].value_or(""), list[BONUS_MESSAGE].value_or(""), list[BONUS_INFORMATION]};
    if (answer[BONUS_INFORMATION] == "") answer[BONUS_INFORMATION].reset();
    return answer;
}

void VarnuPlugin::LaunchLobi(const std::string& data, int type, int number) {
    OnUiThread([&] {
        if (IsDevice() && StartActivity(CreateLobiIntent(data, type, number))) return;
        ui::Canvas::OpenBrowser(VarnuClub::SITE_URL());
    });
}

JavaRef VarnuPlugin::CreateLobiIntent(const std::string& data, int type, int /*number*/) {
    if (!IsDevice()) return nullptr;
    return OnUiThread([&] {
        const JavaRef intent = JavaTable::New(INTENT);
        JavaTable::Call(intent, "setAction", LobiAction(type));
        JavaTable::Call(intent, "setClassName", VarnuClub::PACKAGE_NAME(), VarnuClub::LOBI_CLASS_NAME());
        JavaTable::Call(intent, "setFlags",
                        JavaTable::GetStatic<int>(INTENT, "FLAG_ACTIVITY_NEW_TASK") |
                            JavaTable::GetStatic<int>(INTENT, "FLAG_ACTIVITY_CLEAR_TASK"));
        JavaTable::Call(intent, "putExtra", Settings::Get("club-version-extra"), LOBI_DATA_VERSION);
        JavaTable::Call(intent, "putExtra", Settings::Get("club-data-extra"), data);
        return intent;
    });
}

}  // namespace sorel::varnu::native
