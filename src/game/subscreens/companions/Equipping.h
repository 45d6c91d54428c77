#pragma once

#include "game/state/data/Equip.h"
#include "game/subscreens/companions/CompanionParts.h"

// Putting a piece on, from the list of equipment or from the list of companions.
namespace sorel::game::companions {

// True when the piece may go on, in place of the one at that index; else the form tells why not.
bool ApproveEquip(SubForm& form, const Enemy& wearer, Ptr<Equip> piece, int replaced = -1);

// The window that shows what the piece gives. It counts in frame_; true when the player has confirmed it.
bool ProEquipResult(SubForm& form);
void DrawEquipResult(Graphics& g, const Equip& piece, Enemy& wearer, int frame);

// The slots that the piece would take, behind those of the slot bar at x, y. Nothing when it doesn't fit.
void DrawSlotPreview(Graphics& g, const Enemy& wearer, Ptr<Equip> piece, int x, int y, int replaced = -1);

}  // namespace sorel::game::companions
