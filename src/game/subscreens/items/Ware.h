#pragma once

#include <string>

#include "core/Ref.h"
#include "game/state/data/ChipModel.h"
#include "game/state/data/Consumables.h"
#include "game/state/data/Equip.h"
#include "game/state/data/Survival.h"

namespace sorel::game {

// A row of the item list or of a shop: exactly one of its four pointers is set.
class Ware {
public:
    Ware() = default;
    explicit Ware(Equip& row) : equip(&row), explain(*row.GetExplain()) {}
    explicit Ware(Consumables& row) : item(&row), explain(row.explain_) {}
    explicit Ware(Survival& row) : tool(&row), explain(row.explain_) {}
    explicit Ware(ChipModel& row) : chip(&row), explain(row.explain_) {}

    const std::string& Name() const {
        return Visit([](auto& row) -> const std::string& { return row.name_; });
    }
    int Stock() const { return equip ? equip->num_ : item ? item->num_ : chip->num_; }  // tools aren't counted
    void Add(int amount) const { equip ? equip->Add(amount) : item ? item->Add(amount) : chip->Add(amount); }

    // The NEW mark of a row that has been seen goes when its screen closes.
    bool IsNew() const {
        return Visit([](auto& row) { return row.new_ == YES; });
    }
    void MarkSeen() const {
        Visit([](auto& row) { row.newDelete_ = YES; });
    }

    void DrawIcon(Graphics& g, int x, int y) const {  // buildings have none
        if (equip) equip->DrawIcon(g, x, y);
        if (item) item->DrawIcon(g, x, y);
        if (tool) tool->DrawIcon(g, x, y);
    }

    Ptr<Equip> equip;
    Ptr<Consumables> item;
    Ptr<Survival> tool;
    Ptr<ChipModel> chip;
    std::string explain;

private:
    template <class Visitor>
    std::invoke_result_t<Visitor, Equip&> Visit(Visitor visit) const {
        return equip ? visit(*equip) : item ? visit(*item) : tool ? visit(*tool) : visit(*chip);
    }
};

}  // namespace sorel::game
