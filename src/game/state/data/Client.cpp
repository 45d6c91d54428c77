/*
 * Reads a speaker's row and draws the picture that u_ and v_ pick from a sheet.
 */
#include "game/state/data/Client.h"

#include "game/ids/ResGame.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {

Ref<Client> Client::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Client> row = MakeRef<Client>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->u_ = cells.GetInt();
    row->v_ = cells.GetInt();
    return row;
}

void Client::Draw(Graphics& g, int x, int y) const {
    const IconSheet sheet(apdat_->resGame_, RESGAME_SEB_CLIENT);
    // The cell's own offset is added here, since the sheet is given the final position.
    sheet.Draw(g, u_, v_, x + sheet.Cell().X(), y + sheet.Cell().Y());
}

}  // namespace sorel::game
