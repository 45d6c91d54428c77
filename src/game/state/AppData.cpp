/*
 * Creates the game's one state object on the first GetInstance call and brings it up in a fixed
 * order: canvas and platform, configuration, storage, surfaces, then the four main forms. Later
 * calls return the same object without running any of this again.
 */
#include "game/state/AppData.h"

#include "app/IApplication.h"
#include "app/canvas/Canvas.h"
#include "base/runtime/Config.h"
#include "codec/Encrypter.h"
#include "core/Swallow.h"
#include "game/battle/BattleForm.h"
#include "game/ids/Sounds.h"
#include "game/screens/island/GameForm.h"
#include "game/screens/shell/SurfaceManager.h"
#include "game/screens/start/BootForm.h"
#include "game/screens/start/TitleForm.h"
#include "game/state/RecordStoreResume.h"
#include "host/Settings.h"
#include "storage/AssetReader.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game {
namespace {

void SetUpStorage() {
    // Static, as the record store is given its address and the listener has to outlive this
    // function.
    static RecordStoreResume resume;
    RecordStore::SetListener(&resume);
    RecordStore::SetResourceFiles(AppData::RSFILENAMESS[RS_RESOURCE]);
    // When Setup returns false a new store is created. An exception from either call goes to
    // Swallow, and start-up carries on with the steps below.
    try {
        if (!RecordStore::Setup()) RecordStore::CreateRecordStore();
    } catch (const std::exception& error) {
        Swallow(error, "RecordStore::Setup");
    }
    Storage::Setup(Storage::ACCESS_PLATFORM, Storage::SHARE_APPLICATION, "pemberlow/" + Config::APPLI_NAME);
    Encrypter::SetEncryptionKey(host::Settings::GetKey("record-key"));
    RecordStore::PreferencesToFile();
    AssetReader::SetSecurity({}, true);
}

}  // namespace

// Makes RESSOUND_SND_END entries, so sound IDs from 0 to RESSOUND_SND_END - 1 each have a place.
AppData::AppData() : soundEffects_(RESSOUND_SND_END) {}

// It is never destroyed, as workers may still ask for it while the program ends. The forms that Init makes ask for it
// too, so the pointer is set first.
AppData& AppData::GetInstance() {
    if (!apdat_) {
        apdat_ = new AppData;
        apdat_->Init();
    }
    return *apdat_;
}

void AppData::Init() {
    canvas_ = &Canvas::GetInstance();
    platform_ = Config::GetPlatform();
    // Stays ahead of SetUpStorage, which builds its storage path from Config::APPLI_NAME.
    Config::Init(IApplication::GetProperty("MIDlet-Jar-URL").value_or(""));
    SetUpStorage();
    SurfaceManager::Setup();
    // The forms come last because they ask for this object while being made, and should find the
    // canvas, platform and storage ready.
    frmBoot_ = MakeRef<BootForm>();
    frmTitle_ = MakeRef<TitleForm>();
    frmGame_ = MakeRef<GameForm>();
    frmBattle_ = MakeRef<BattleForm>();
}

}  // namespace sorel::game
