#pragma once

#include <vector>

#include "game/autoplay/Sight.h"
#include "game/state/data/ChipModel.h"

namespace sorel::game::play {

// The home island as it stands just now, and where things belong on it: shops around the ports, homes with room for
// crops further in, and the rest wherever it is least in the way. A place is null when there is none.
class TownPlan {
public:
    using Cells = std::vector<Ref<MapChip>>;

    TownPlan();

    static int Distance(const MapChip& a, const MapChip& b);
    static Cells Around(const MapChip& cell);  // the eight that a dweller works
    static bool IsFree(const MapChip& cell);
    static bool IsHome(const MapChip& cell);
    int Count(int model) const;  // also those that were rebuilt from it
    Cells WithType(int type) const;
    Cells GuestBuildingsOf(const MapChip& port) const;

    Ref<MapChip> PlaceForHome() const;
    Ref<MapChip> PlaceBeside(const MapChip& home) const;       // for a crop
    Ref<MapChip> PlaceTouching(const Cells& receivers) const;  // beside as many of them as can be
    Ref<MapChip> PlaceForGuests(const MapChip& port) const;
    Ref<MapChip> PlaceOutOfTheWay() const;

    Cells built, homes;
    Cells servedPorts;

private:
    Ref<MapChip> Best(const Cells& cells, const std::function<int(const MapChip&)>& score) const;
    int NearnessToPorts(const MapChip& cell) const;

    Cells free_, ports_;
};

// The dearest building of that type that can be built now for so much wood.
Ptr<const ChipModel> BestModel(int type, int mostWood = INT_MAX);
bool CanBuild(const ChipModel& model);

}  // namespace sorel::game::play
