// The client's one-time set-up, with the choice between the public and the development server.
#include <climits>

#include "app/IApplication.h"
#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "base/runtime/Config.h"
#include "core/Swallow.h"
#include "host/Settings.h"
#include "online/client/VarnuBase.h"
#include "online/http/Http.h"
#include "storage/PlayerPrefs.h"

namespace sorel::varnu::system {
namespace {

using ui::Dialog;

constexpr const char* RESET_PREFERENCE = "_qz_reset";

int Ask(int type, const std::string& text) {
    Dialog dialog(type, "ﾒｯｾｰｼﾞ");
    dialog.SetText(text);
    return dialog.ShowSelection();
}

bool Confirm(const std::string& text) { return Ask(Dialog::DIALOG_YESNO, text) == Dialog::BUTTON_YES; }

// Yes for the public server, no for the development server, or cancel.
int AskForPublicServer() {
    while (true) {
        const int answer =
            Ask(Dialog::DIALOG_YESNOCANCEL, "本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？");
        if (answer == Dialog::BUTTON_CANCEL) return answer;
        if (answer == Dialog::BUTTON_YES && Confirm("本番サーバーへ接続します。")) return answer;
        if (answer == Dialog::BUTTON_NO && Confirm("開発サーバーへ接続します。")) return answer;
    }
}

std::string Normalised(std::string host) {
    if (!host.starts_with("http")) host = "http://" + host;
    if (!host.ends_with('/')) host += '/';
    return Http::GetHttpsUrl(host);
}

}  // namespace

void VarnuBase::Init(int ver, const std::string& devHost, const std::string& pubHost, const Bytes& data,
                     int networkLevel) {
    if (init_) return;
    const bool reset = PlayerPrefs::GetInt(RESET_PREFERENCE) == 1;
    Finish();
    appliVersion_ = ver;
    networkLevel_ = networkLevel;
    accountType_ = ACCOUNT_UNKNOWN;
    Store(publicHost_, pubHost);
    Store(developHost_, devHost);
    Store(accessCounter_, {});
    Store(userCounter_, {});
    ListStartProcesses();
    LoadAppList();
    try {
        if (!reset) Load(data);
    } catch (const std::exception& damage) {
        SwallowAsError(damage, "The client's record is damaged");  // what was read before the damage stays
    }

    if (!OfflineMode && !ConfirmServer()) {
        form::FormManagerBase::GetInstance()->RemoveAllForms();
        IApplication::GetCurrentApp()->Terminate();
        init_ = true;
        return;
    }
    ChooseServer();
    CountBoot();
    init_ = true;
    Save();
    if (reset) {
        PlayerPrefs::DeleteKey(RESET_PREFERENCE);
        PlayerPrefs::Save();
    }
}

// A user id is only known to the server that issued it, which may not be this build's own. False when the user cancels.
bool VarnuBase::ConfirmServer() {
    if (!IsDebugLike() && accountType_ == ACCOUNT_DEVELOP) {
        Ask(Dialog::DIALOG_INFO, "開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
    }
    if (!IsDebugLike() || accountType_ != ACCOUNT_PUBLIC) return true;
    if (Config::GUI_DIALOG) {
        Ask(Dialog::DIALOG_INFO, "本番サーバーのユーザーIDです。\n本番サーバーへ接続します。");
        return true;
    }
    const int answer = AskForPublicServer();
    if (answer == Dialog::BUTTON_NO) accountType_ = ACCOUNT_DEVELOP;
    return answer != Dialog::BUTTON_CANCEL;
}

void VarnuBase::ChooseServer() {
    const bool develop = accountType_ == ACCOUNT_DEVELOP || (accountType_ != ACCOUNT_PUBLIC && IsDebugLike());
    Store(host_, Normalised(Locked(develop ? developHost_ : publicHost_)));
    Store(COMMON_SERVER, host::Settings::GetServer("common-server", develop));
}

std::string VarnuBase::GetCommonServer() {
    if (Locked(COMMON_SERVER).empty()) {
        Store(COMMON_SERVER, host::Settings::GetServer("common-server", IsDebugLike()));
    }
    return Locked(COMMON_SERVER);
}

// The counters reach the record with the save that ends Init; before it the client writes nothing.
void VarnuBase::CountBoot() {
    if (startCount_ == 0) AccessCounter(ACCESSCOUNT_COMMON, "first_boot", 1, false);
    AccessCounter(ACCESSCOUNT_COMMON, "boot", 1, false);
    if (startCount_ != INT_MAX) startCount_++;
}

void VarnuBase::Reset() {
    IApplication::RunOnUiThread(
        [] {
            PlayerPrefs::SetInt(RESET_PREFERENCE, 1);
            PlayerPrefs::Save();
        },
        true);
}

void VarnuBase::Restart(const std::string& userId) {
    const bool wasInit = init_;
    ExecuteAsyncConnects();
    Reset();
    if (!wasInit) return;
    init_ = start_ = login_ = false;
    Store(userId_, userId);
    Store(friendId_, "");
    Store(netUserId_, "");
    flag_ = 0;
    IApplication::RunOnUiThread(
        [this] { Init(appliVersion_, Locked(developHost_), Locked(publicHost_), {}, networkLevel_); }, true);
    const Ptr<IApplication> app = IApplication::GetCurrentApp();
    if (app && app->IsTermination()) return;
    Start();
    Save();
}

}  // namespace sorel::varnu::system
