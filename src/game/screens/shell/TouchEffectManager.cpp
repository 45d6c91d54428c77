/*
 * Keeps the running echoes of all surfaces in one list. AddEffect appends to it, the Remove
 * methods end echoes early, and Frame drops those whose time is up. SurfaceManager calls Draw and
 * then Frame each time it draws.
 */
#include "game/screens/shell/TouchEffectManager.h"

#include "core/Swallow.h"

namespace sorel::game {

TouchEffectManager& TouchEffectManager::GetInstance() {
    static TouchEffectManager* const instance = new TouchEffectManager;
    return *instance;
}

TouchEffect& TouchEffectManager::AddEffect(SurfaceBase& surface, int id, float x, float y,
                                           Ptr<const TouchComponent> area, TouchEffect::Argument arg) {
    TouchEffect& effect = effects.emplace_back();
    effect.Init(surface, id, x, y, area, std::move(arg));
    // Init has cleared the speeds, so the caller can set a motion through this reference.
    return effect;
}

void TouchEffectManager::RemoveId(int id) {
    effects.remove_if([&](const TouchEffect& effect) { return effect.id_ == id; });
}

void TouchEffectManager::RemoveComponentId(const SurfaceBase& surface, int componentId) {
    effects.remove_if([&](const TouchEffect& effect) {
        // The id is taken out of the key, so this can match several keys; RemoveComponentKey wants
        // the exact one.
        return effect.surface_ == &surface && TouchComponent::GetId(effect.key_) == componentId;
    });
}

void TouchEffectManager::RemoveComponentKey(const SurfaceBase& surface, long long componentKey) {
    effects.remove_if(
        [&](const TouchEffect& effect) { return effect.surface_ == &surface && effect.key_ == componentKey; });
}

void TouchEffectManager::RemoveSurface(const SurfaceBase& surface) {
    effects.remove_if([&](const TouchEffect& effect) { return effect.surface_ == &surface; });
}

void TouchEffectManager::Draw(Graphics& g) const {
    for (const TouchEffect& effect : effects) {
        // Caught for each echo, so that one failure doesn't keep the others from being drawn.
        try {
            effect.Draw(g);
        } catch (const std::exception& error) {
            Swallow(error, "The echo of a tap can't be drawn.");
        }
    }
}

void TouchEffectManager::Frame() {
    // The test also moves the echo, so it does more than ask.
    effects.remove_if([](TouchEffect& effect) { return effect.Frame(); });
}

}  // namespace sorel::game
