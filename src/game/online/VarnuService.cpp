#include "game/online/VarnuService.h"

#include "base/java/JThread.h"
#include "game/online/VarnuText.h"
#include "game/online/install/MyInstall.h"
#include "game/online/lineup/LineupForm.h"
#include "game/online/lineup/MyLineup.h"
#include "game/online/migration/MyMigration.h"
#include "game/online/notification/FCMReceiver.h"
#include "game/online/notification/MyNotify.h"
#include "game/online/offerwall/MyOfferWall.h"
#include "game/screens/shell/FormManager.h"
#include "game/state/AppData.h"
#include "game/subscreens/SubForm.h"

namespace sorel::game {
namespace {

// The flags are stored before the blocks are written, so they are on from the set-up, and again after a load.
constexpr int ALL_BLOCKS =
    VarnuService::FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA | VarnuService::FLAG_MIGRATION_SYSTEM_SAVE_DATA;

const Ref<FCMReceiver>& PushReceiver() {
    static const Ref<FCMReceiver>& receiver = *new Ref<FCMReceiver>(MakeRef<FCMReceiver>());
    return receiver;
}

// On the boot's loader: returns when the player has closed the form.
void ShowAndWait(const std::function<Ref<FormBase>()>& make) {
    Ref<FormBase> form = IApplication::RunOnUiThread(make, true);
    FormManager::GetInstance().Push(form);
    while (form->CheckUsable()) JThread::Sleep(10);
    // This is often the form's last reference, and its images and layouts belong to the UI thread.
    IApplication::RunOnUiThread([&] { form = nullptr; }, true);
}

void SendToStore() {
    ShowAndWait([] { return SubForm::MakeDialog(VarnuText::LT("ｱﾌﾟﾘのﾊﾞｰｼﾞｮﾝｱｯﾌﾟを行います")); });
    Canvas::OpenBrowser(fmt::format(
        "market://details?id={0}&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D{0}_lite"
        "%26utm_campaign%3Dbanner",
        IApplication::GetCurrentApp()->GetPackageName()));
    FormManager::GetInstance().RemoveAllForms();
}

// Without a server the terms can't be read; they are asked for as soon as there is one.
bool IsAgreementDue() {
    const auto isOpen = [] { return AppData::GetInstance().sysSave_->ints[SYSSAVEI_USER_AGREEMENT] == 1; };
    return !VarnuBase::OfflineMode && IApplication::RunOnUiThread(isOpen, true);
}

}  // namespace

VarnuService& VarnuService::GetInstance() {
    static VarnuService& service = *new VarnuService;  // workers may outlive the program's end
    return service;
}

VarnuService::VarnuService() {
    MyNotify::GetInstance();  // the application calls it from now on
    instance_ = this;
}

void VarnuService::AddComponents() {
    host::SceneObject& main = host::Scene::Create("Main");
    host::Scene::AddComponent(main, MyOfferWall::Instance());
    host::Scene::AddComponent(main, PushReceiver());
    IOfferWall::component = &MyOfferWall::GetInstance();
}

void VarnuService::QuitComponents() {
    MyOfferWall::GetInstance().Quit();
    PushReceiver()->Quit();
}

void VarnuService::OnInit() {
    MyInstall::GetInstance().Init();
    MyMigration::GetInstance().Init();
    On(ALL_BLOCKS);
}

void VarnuService::OnStart() {
    if (GetAppliVersion() < GetLatestVersion()) return SendToStore();
    if (IsAgreementDue()) ShowAndWait([] { return MakeRef<SubForm>(SubForm::TYPE_USER_AGREEMENT); });
    MyLineup& lineup = MyLineup::GetInstance();
    if (GetStartCount() > 1) lineup.Start();
    if (!lineup.CheckShowableLineup()) return;
    ShowAndWait([] { return MakeRef<LineupForm>(); });
    JThread::Sleep(500);
}

bool VarnuService::CheckAppliVersion() {
    ConnectVersion();
    return GetAppliVersion() < GetLatestVersion();
}

void VarnuService::Save() { AppData::GetInstance().SaveSystem(); }

void VarnuService::SaveAll() {
    IApplication::RunOnUiThread(
        [] {
            AppData& apdat = AppData::GetInstance();
            if (apdat.save_) {
                apdat.SaveGame(true);
                apdat.SaveGame(false);
            }
            apdat.SaveSystem();
        },
        true);
}

void VarnuService::OnWrite(OutputStream& os) {
    StreamUtil::Write(os, MyMigration::GetInstance().Write(), true);
    StreamUtil::Write(os, Bytes(), true);  // reserved
    StreamUtil::Write(os, MyLineup::GetInstance().Write(), true);
    StreamUtil::Write(os, MyInstall::GetInstance().Write(), true);
}

void VarnuService::OnLoad(InputStream& in) {
    const Guard complete([this] { On(ALL_BLOCKS); });
    if (Check(FLAG_MIGRATION_SYSTEM_SAVE_DATA)) MyMigration::GetInstance().Load(StreamUtil::Read(in, true));
    StreamUtil::Read(in, true);  // reserved
    MyLineup::GetInstance().Load(StreamUtil::Read(in, true));
    if (Check(FLAG_INSTALL_BONUS_SYSTEM_SAVE_DATA)) MyInstall::GetInstance().Load(StreamUtil::Read(in, true));
}

// A game's record has one reserved block.
void VarnuService::OnWriteGame(OutputStream& os) { StreamUtil::Write(os, Bytes(), true); }
void VarnuService::OnLoadGame(InputStream& in) { StreamUtil::Read(in, true); }

}  // namespace sorel::game
