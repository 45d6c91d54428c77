#pragma once

#include <list>

#include "game/screens/shell/TouchEffect.h"

namespace sorel::game {

// The running echoes of taps.
class TouchEffectManager {
public:
    static TouchEffectManager& GetInstance();

    // The starter may set the effect's drift; it must not keep it.
    TouchEffect& AddEffect(SurfaceBase& surface, int id, float x, float y, Ptr<const TouchComponent> area,
                           TouchEffect::Argument arg = {});
    void RemoveId(int id);
    void RemoveComponentId(const SurfaceBase& surface, int componentId);
    void RemoveComponentKey(const SurfaceBase& surface, long long componentKey);
    void RemoveSurface(const SurfaceBase& surface);
    void Clear() { effects.clear(); }

    void Draw(Graphics& g) const;
    void Frame();

    std::list<TouchEffect> effects;  // in drawing order
};

}  // namespace sorel::game
