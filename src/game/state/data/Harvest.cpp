#include "game/state/data/Harvest.h"

#include "game/ids/ResGame.h"
#include "game/state/data/Pieces.h"
#include "game/state/data/RowTools.h"

namespace sorel::game {

Ref<Harvest> Harvest::UnPack(const std::string& line) {
    StringArrayStream cells(line);
    const Ref<Harvest> row = MakeRef<Harvest>();
    row->id_ = cells.GetInt();
    row->name_ = cells.GetString();
    row->u_ = cells.GetInt();
    row->v_ = cells.GetInt();
    row->script_ = cells.GetDoubleArray();
    row->price_ = cells.GetInt();
    row->type_ = cells.GetInt();
    return row;
}

Harvest::Yield Harvest::GetHarvest(int index) const {
    Yield gains;
    if (AppData::CheckLength(script_, index)) {  // a damaged save may name another
        const Array<int>& yield = script_[index];
        for (int kind = 0; kind < HARVEST_TYPE_END; kind++) {
            if (!BitCheck(yield[YIELD_KINDS], HARVEST_BIT_LIST[kind])) continue;
            gains.at(kind) = AppData::GetRand(yield[YIELD_LOW], yield[YIELD_HIGH]);
        }
    }
    if (gains == Yield()) {
        Log::Info("getHarvest() err デフォルトを返します");
        gains[HARVEST_TYPE_FOOD] = 1;
    }
    return gains;
}

Vector<Amount> Harvest::GetHarvestInfo() const {
    Vector<Amount> most;
    for (const Array<int>& yield : script_) {
        for (int kind = 0; kind < HARVEST_TYPE_END; kind++) {
            if (BitCheck(yield[YIELD_KINDS], HARVEST_BIT_LIST[kind])) most.Add({kind, yield[YIELD_HIGH]});
        }
    }
    return most;
}

void Harvest::DrawIcon(Graphics& g, int x, int y) const {
    IconSheet(apdat_->resGame_, RESGAME_SEB_HARVEST_ICON).Draw(g, u_, v_, x, y);
}

void Harvest::DrawCenterIcon(Graphics& g, int x, int y) const {
    const IconSheet sheet(apdat_->resGame_, RESGAME_SEB_HARVEST_ICON);
    sheet.Draw(g, u_, v_, x - sheet.Cell().W() / 2, y - sheet.Cell().H());
}

}  // namespace sorel::game
