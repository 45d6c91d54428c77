/*
 * The game state is fetched through AppData::GetInstance() each time apdat_ is followed.
 */
#include "game/state/data/BaseData.h"

#include "game/state/AppData.h"

namespace sorel::game {

AppData* BaseData::GameState::operator->() const { return &AppData::GetInstance(); }

}  // namespace sorel::game
