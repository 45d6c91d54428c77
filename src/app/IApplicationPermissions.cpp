/*
 * Asks the platform for permissions and hands each answer to the callback of the request that
 * waits for it. A request is answered at once if the permission is held or is known to be refused;
 * otherwise it waits in a table until OnPermit or OnNotPermit takes it out by name. Depending on
 * the request, the answer also ends the application for a restart. The mutex covers the table and
 * the two last names, but not the callbacks.
 */
#include <algorithm>
#include <mutex>
#include <vector>

#include "app/IApplication.h"
#include "app/form/Dialog.h"
#include "app/form/FormManagerBase.h"
#include "host/Preferences.h"
#include "platform/bridge/VarnuPlugin.h"

namespace sorel::varnu::ui {
namespace {

struct RequestPermissionRecord {
    std::string name_;
    bool reboot_;        // after a grant
    bool alwaysReboot_;  // also after a refusal
    IApplication::OnRequestPermissionResult method_;
};

std::mutex mutex;
std::vector<RequestPermissionRecord> requestPermissionTable;  // they wait for their answer
std::string lastPermitted, lastRefused;

std::optional<RequestPermissionRecord> TakeRequest(const std::string& name, std::string& last) {
    const std::lock_guard hold(mutex);
    // The name is noted even if no request waits for it.
    last = name;
    const auto found = std::ranges::find(requestPermissionTable, name, &RequestPermissionRecord::name_);
    if (found == requestPermissionTable.end()) return std::nullopt;
    // The record is moved out and erased under the lock, so it is answered once. Its callback then
    // runs without the lock and may itself request a permission. Of two requests for one name, the
    // older is taken first.
    RequestPermissionRecord request = std::move(*found);
    requestPermissionTable.erase(found);
    return request;
}

Dialog MakeNotice(const std::string& title, const std::string& text) {
    Dialog dialog(Dialog::DIALOG_INFO, title);
    dialog.SetText(text);
    return dialog;
}

// The number of this request for the permission, counted over all runs.
int CountRequest(const std::string& name) {
    host::Preferences& preferences = host::Preferences::GetInstance();
    // Only the part after the last dot is used: "android.permission.WRITE_EXTERNAL_STORAGE" counts
    // under "REQUEST_WRITE_EXTERNAL_STORAGE". A name without a dot is used whole, since npos + 1
    // is 0.
    const std::string key = "REQUEST_" + name.substr(name.rfind('.') + 1);
    const int number = preferences.GetInt(key, 1);
    preferences.SetInt(key, number + 1);
    preferences.Save();
    return number;
}

void EndForRestart(IApplication& app) {
    const Ptr<form::FormManagerBase> forms = app.GetFormManager();
    if (forms) forms->RemoveAllForms();
    // Forms may still be there after the removal, and then the application goes on.
    if (!forms || forms->GetFormsNum() == 0) app.Terminate();
}

}  // namespace

std::string IApplication::GetPermissionName(Permissions permission) {
    return permission == Permissions::WRITE_EXTERNAL_STORAGE ? "android.permission.WRITE_EXTERNAL_STORAGE" : "";
}

void IApplication::RequestPermission(Permissions permission, const std::optional<std::string>& message, bool reboot,
                                     OnRequestPermissionResult method) {
    RequestPermission(GetPermissionName(permission), message, reboot, std::move(method));
}

void IApplication::RequestPermission(const std::string& permissionName, const std::optional<std::string>& message,
                                     bool reboot, OnRequestPermissionResult method, bool alwaysReboot) {
    if (VarnuPlugin::HasPermission(permissionName)) {
        if (method) RunOnUiThread([&] { method(true); }, true);
        return;
    }
    // The first request returns 1 and so is not a repeat; from the second on, in this run or a
    // later one, the platform is asked whether the refusal is final. An empty name is not counted.
    const bool askedBefore = !permissionName.empty() && CountRequest(permissionName) > 1;
    if (askedBefore && VarnuPlugin::CheckPermissionConfirmAfter(permissionName)) {
        const auto refuse = [&] {
            // The callback decides by returning true that the user is told about the refusal.
            if (method(false)) ShowPermissionError(permissionName, message);
        };
        if (method) RunOnUiThread(refuse, true);
        return;
    }
    if (message) MakeNotice("確認", *message).ShowSelection();
    {
        // The record has to be in the table before the platform is asked, or a quick answer would
        // find nobody waiting.
        const std::lock_guard hold(mutex);
        requestPermissionTable.push_back({permissionName, reboot, alwaysReboot, std::move(method)});
    }
    VarnuPlugin::RequestPermission2(permissionName);
}

void IApplication::OnPermit(const std::string& permissionName) {
    const std::optional<RequestPermissionRecord> request = TakeRequest(permissionName, lastPermitted);
    if (!request) return;
    if (request->method_) request->method_(true);
    if (!request->reboot_ && !request->alwaysReboot_) return;
    // The application ends only once the notice has been answered, whichever button that was.
    MakeNotice("確認", "アプリを再起動してください。").Show([this](int) { EndForRestart(*this); });
}

void IApplication::OnNotPermit(const std::string& permissionName) {
    const std::optional<RequestPermissionRecord> request = TakeRequest(permissionName, lastRefused);
    if (!request) return;
    if (request->method_ && request->method_(false)) ShowPermissionError(permissionName, std::nullopt);
    // A plain reboot_ does nothing here, because without the grant there is nothing to restart
    // for.
    if (request->alwaysReboot_) EndForRestart(*this);
}

void IApplication::ShowPermissionError(const std::string&, const std::optional<std::string>& message) {
    if (message) {
        MakeNotice("確認", *message).ShowSelection();
        VarnuPlugin::ShowDetailsSettings();
    } else {
        MakeNotice("ｴﾗｰ", "アプリ情報>権限から権限を許可して頂く必要があります。").ShowSelection();
    }
}

std::string IApplication::GetLastPermitPermissionName() const {
    const std::lock_guard hold(mutex);
    return lastPermitted;
}

std::string IApplication::GetLastNotPermitPermissionName() const {
    const std::lock_guard hold(mutex);
    return lastRefused;
}

}  // namespace sorel::varnu::ui
