/*
 * Reads the picture and sound packages and then the game's tables, and counts each step for the
 * bar. ThreadLoadResource does the loading and calls back into Replace, which swaps each finished
 * package into AppData on the UI thread. The atlas layouts that come out are stored in the system
 * record when they have changed, and go in again at the next start. The tables are built aside on
 * this thread and put in place in one go at the end, so the UI thread doesn't meet them half read.
 */
#include "game/ids/Sounds.h"
#include "game/screens/start/BootForm.h"
#include "game/state/AppData.h"
#include "game/state/data/NewTables.h"
#include "storage/JarInflater.h"
#include "storage/RecordStore.h"
#include "storage/SoundBase.h"
#include "storage/SoundPlayer.h"
#include "storage/ThreadLoadResource.h"

namespace sorel::game {
namespace {

struct Package {
    int id;
    // A pointer to member, so that one table serves both to list the packages and to find the
    // place in AppData for each.
    Ref<ResourceManager> AppData::*field;
    int atlasSize = -1;
};

constexpr std::array<Package, 13> PACKAGES = {{
    {RSRES_COM, &AppData::resCom_},
    {RSRES_CHIP, &AppData::resChip_, 512},
    {RSRES_VEHICLE, &AppData::resVehicle_},
    {RSRES_BODY, &AppData::resBody_},
    {RSRES_HEAD, &AppData::resHead_},
    {RSRES_GAME, &AppData::resGame_},
    {RSRES_EFFECT, &AppData::resEffect_},
    {RSRES_ENEMY, &AppData::resEnemy_},
    {RSRES_WORLD_CHIP, &AppData::resWorldChip_},
    {RSRES_WINDOW_ITEM, &AppData::resWindowItem_},
    {RSRES_VORLETT, &AppData::resVorlett_},
    {RSRES_INSTALL_BONUS, &AppData::resInstallBonus_},
    {RSRES_SOUND, &AppData::resSound_},
}};

void LoadSounds(ResourceManager& package) {
    package.Load(std::string("sound"));
    for (int id = 0; id < package.sound.Length(); id++) {
        const Ref<SoundBase>& sound = package.sound[id];
        // An id may have no sound behind it.
        if (!sound) continue;
        const bool music = AppData::Search(AppData::BGM, id) != -1;
        const bool intro = id == RESSND_BGM_BATLLE_INTRO || id == RESSND_BGM_TITLE_MAE || id == RESSND_BGM_MAIN_INTORO;
        sound->SetSoundType(music ? SoundPlayer::TYPE_BGM : SoundPlayer::TYPE_SE);
        // An intro plays once, to be followed by its main piece; other music loops without end.
        // Effects keep their own setting.
        if (music) sound->SetLoop(intro ? SoundPlayer::LOOP_NONE : SoundPlayer::LOOP_INFINITY);
    }
}

// After a change of language the old packages are still drawn from, so each goes on the UI thread once the new one is
// there.
void Replace(int id, const Ref<ResourceManager>& fresh) {
    const auto package = std::ranges::find(PACKAGES, id, &Package::id);
    if (package == PACKAGES.end()) throw ArgumentException("未対応のリソースID : " + std::to_string(id));
    UiThread::Run(
        [&] {
            // The field gets the new package before the old one is disposed of, so AppData isn't
            // left pointing at a dead one. Null on the first start, when there is nothing to
            // dispose of.
            if (const Ref<ResourceManager> old = std::exchange(AppData::GetInstance().*package->field, fresh))
                old->Dispose();
        },
        true);
}

// Gives the layouts of the atlases, for the next start.
Bytes LoadPackages(const Bytes& layouts, std::atomic<int>& count, std::atomic<int>& max) {
    std::vector<AtlasArchive> archives;
    for (const Package& package : PACKAGES) archives.push_back({package.id, package.atlasSize});

    // The loader disposes of what it is given before it loads, so it is given only this run's packages.
    const auto loaded = MakeRef<std::map<int, Weak<ResourceManager>>>();
    // An id that isn't in the map yet gets an empty entry, which locks to null: nothing of this
    // run to dispose of. Both functions share the map and keep it alive, but its weak entries
    // don't keep a package alive.
    const auto get = [loaded](int id) { return (*loaded)[id].Lock(); };
    const auto set = [loaded](int id, const Ref<ResourceManager>& package) {
        Replace(id, package);
        (*loaded)[id] = package;
    };
    ThreadLoadResource::Init(std::move(archives), get, set);
    // Has to be registered before Load, which uses it for the sound package.
    ThreadLoadResource::RegistLoadSound(RSRES_SOUND, LoadSounds);
    return ThreadLoadResource::Load(layouts, count, max);
}

}  // namespace

void BootForm::Load() {
    constexpr int OWN_STEPS = 2;
    loadCnt_ = 0;
    // One step for each of the 13 packages, the two counted in this method, and those that the
    // tables report themselves. A new step needs its place in this sum, or the bar fills too
    // early.
    loadMax_ = static_cast<int>(PACKAGES.size()) + OWN_STEPS + NewTables::PROGRESS_STEPS;

    AppData& game = AppData::GetInstance();
    Bytes layouts = LoadPackages(game.SystemBlock(SYSSAVEB_IMG_ATLAS), loadCnt_, loadMax_);
    // With unchanged pictures the layouts come back the same, and the record needn't be written.
    if (!(layouts == game.SystemBlock(SYSSAVEB_IMG_ATLAS))) {
        UiThread::Run([&] { game.sysSave_->bins[SYSSAVEB_IMG_ATLAS] = std::move(layouts); }, true);
        game.SaveSystem();
    }
    loadCnt_++;

    NewTables tables(game);
    JarInflater skills(RecordStore::ReadRecord(RS_RESOURCE, RSRES_SKILL));
    tables.ReadSkillEffects(skills);
    JarInflater data(RecordStore::ReadRecord(RS_RESOURCE, RSRES_XLS));
    loadCnt_++;
    tables.ReadTables(data, [this] { loadCnt_++; });
    // The old tables are swapped out on the thread that draws, so no frame sees a mixture. The
    // call waits, which keeps the local tables alive until it is done.
    UiThread::Run([&] { tables.PutInPlace(); }, true);
}

}  // namespace sorel::game
