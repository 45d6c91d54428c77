/*
 * Defines members of SoundPlayer and ResourceManager with empty bodies: stopping, updating,
 * loading and closing the cache return at once and change nothing. Only GetInstance does any work,
 * creating the single player on the first call and returning that same one from then on.
 */
#include "base/NotYet.h"
#include "storage/ResourceManager.h"
#include "storage/SoundPlayer.h"

namespace sorel::varnu::ui {

NOT_YET SoundPlayer::SoundPlayer() {}
NOT_YET SoundPlayer::~SoundPlayer() {}
NOT_YET SoundPlayer& SoundPlayer::GetInstance() {
    static SoundPlayer player;
    return player;
}
NOT_YET void SoundPlayer::StopAll() {}
NOT_YET void SoundPlayer::UpdateJingle() {}

NOT_YET ResourceManager::ResourceManager(const std::optional<std::string>&, const std::optional<std::string>&,
                                         const std::optional<std::string>&, const std::optional<std::string>&,
                                         const std::optional<std::string>&, const std::optional<std::string>&,
                                         const std::optional<std::string>&) {}
NOT_YET ResourceManager::~ResourceManager() {}
NOT_YET void ResourceManager::Load(const std::string&, const std::string&) {}
NOT_YET void ResourceManager::CloseJarCache() {}

}  // namespace sorel::varnu::ui
