/*
 * Finds saved games, copies them to and from the device's folder, and leads a running program from
 * one game to the next. A folder counts as a saved game when it has a "sorel" subfolder, which
 * holds the device's files. Within one start a game goes through TakeRecord, the caller's loading,
 * ShowLoadedGame and LeaveForTitle, which ends at the title, where the next can begin.
 */
#include "game/autoplay/SavedGames.h"

#include <filesystem>

#include "game/autoplay/Sight.h"
#include "game/screens/shell/FormManager.h"
#include "game/screens/start/TitleForm.h"
#include "host/Files.h"
#include "storage/RecordStore.h"
#include "storage/Storage.h"

namespace sorel::game::play {
namespace {

namespace fs = std::filesystem;

fs::path Device(const fs::path& savedGame) { return savedGame / "sorel"; }
bool IsSavedGame(const fs::path& folder) { return fs::is_directory(Device(folder)); }

}  // namespace

std::vector<std::string> ListSavedGames(const std::string& folder) {
    if (IsSavedGame(folder)) return {folder};
    std::vector<std::string> games;
    // With an error code the iterator doesn't throw for a folder that can't be opened, so that
    // case ends in the same exception as an empty one.
    std::error_code missing;
    for (const fs::path& entry : fs::directory_iterator(folder, missing)) {
        if (IsSavedGame(entry)) games.push_back(entry);
    }
    if (games.empty()) throw IOException("Name a folder with saved games by --from; --moments leaves one.");
    // The order in which a directory is listed is unspecified.
    std::ranges::sort(games);
    return games;
}

void PutOnDevice(const std::string& savedGame) {
    // Copying alone would leave files of the previous game among the new ones.
    fs::remove_all(host::Files::Root());
    fs::copy(Device(savedGame), host::Files::Root(), fs::copy_options::recursive);
}

void CopyDevice(const std::string& savedGame) {
    fs::create_directories(savedGame);
    fs::copy(host::Files::Root(), Device(savedGame),
             fs::copy_options::recursive | fs::copy_options::overwrite_existing);
}

void AwaitTitle(Hands& hands) {
    // The instance is checked first, since World() is used right after it.
    while (!AppData::CheckInstance() || Top() != World().frmTitle_ || !World().frmTitle_->IsAlive()) {
        if (hands.sitting.HasEnded()) throw Failure("The program has ended before its title.");
        hands.Wait();
    }
}

Bytes TakeRecord(const std::string& savedGame, int record) {
    const std::string file =
        Storage::GetFolder(Storage::MEDIA_RECORDSTORE) + "/" + RecordStore::GetFileName(RS_SYSTEM, record);
    host::Files::Copy(Device(savedGame) / file, file);
    return RecordStore::ReadRecord(RS_SYSTEM, record);
}

void ShowLoadedGame(Hands& hands) {
    FormManager::GetInstance().ChangeCurrentForm(World().frmGame_);
    while (!IslandScreen().init_) hands.Wait();
}

void LeaveForTitle(Hands& hands) {
    FormManager::GetInstance().ChangeCurrentForm(World().frmTitle_);
    AwaitTitle(hands);
    // Dropped only once the title is on top, not while the island is still on show.
    World().DropGame();
    hands.Wait();
}

}  // namespace sorel::game::play
