#pragma once

#include <vector>

namespace sorel::game {

enum : int { ZLIST_NORMAL, ZLIST_OFFSCREEN1, ZLIST_OFFSCREEN2, ZLIST_TMP, ZLIST_END };

// The kinds of things in a depth list.
enum : int {
    GOBJTYPE_FUKIDASHI,
    GOBJTYPE_HUMAN,  // id: its place in the inhabitant list `seb`
    GOBJTYPE_MAPCHIP,
    GOBJTYPE_VEHICLE,
    GOBJTYPE_GAME,
    GOBJTYPE_EFFECT,
    GOBJTYPE_ENEMY,         // as GOBJTYPE_HUMAN
    GOBJTYPE_HARVEST_ICON,  // id: chip model * HARVEST_ICON_MODEL + harvest entry
    GOBJTYPE_WORLD_CHIP,
    GOBJTYPE_INVEST_HELI,
    GOBJTYPE_MAP_VEHICLE,   // id: the vehicle model; flag: its height; layer: its direction
    GOBJTYPE_MAIN_VEHICLE,  // likewise; alpha: the character who rides it, or -1
};
constexpr int GOBJTYPEBITS_ALL = 0xFFFFFFF;
constexpr int HARVEST_ICON_MODEL = 1000;

struct GameObject {
    int type, id, depth, seb, frame, x, y, flag, layer;
    int alpha;  // 255: opaque; 1000 to 1255: blended
};

// What one picture shows, from back to front. It keeps its memory from frame to frame.
class DepthList {
public:
    void Clear();
    void Add(const GameObject& object);
    int Size() const { return static_cast<int>(objects_.size()); }
    const GameObject& At(int place) const;  // in the order of the last sort

    // The quick sort isn't stable, and the way in which it orders equal depths decides the picture.
    void Sort(bool quick);

private:
    struct Key {
        int depth, index;
    };

    static void QuickSort(Key* keys, int first, int last);

    std::vector<GameObject> objects_;
    std::vector<Key> order_;
};

}  // namespace sorel::game
