#pragma once

#include "game/autoplay/Screens.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"

// The keys for items, equipment and tools.
namespace sorel::game::play {

Ptr<Consumables> FindItem(const std::function<bool(const Consumables&)>& test);  // the last in the table; or null
bool CanMake(const Consumables& item, int count);

void MakeItem(Hands& hands, Consumables& item, int count);
void UseItem(Hands& hands, Consumables& item, const Enemy& monster);
void ImproveTool(Hands& hands, Survival& tool);
void ComposePiece(Hands& hands, Equip& piece);
void Wear(Hands& hands, const Enemy& monster, Equip& piece, int place);  // a place past the last one adds it
void TakeOffAll(Hands& hands, const Enemy& monster);
Ref<SubForm> OpenStatus(Hands& hands, const Enemy& monster, int page);
void ChooseCompanion(Hands& hands, const Enemy& monster);  // in the list that is about to open

}  // namespace sorel::game::play
