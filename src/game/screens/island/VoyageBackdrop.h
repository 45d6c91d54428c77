#pragma once

#include "core/Ref.h"
#include "storage/ResourceManager.h"

namespace sorel::game {

// The sea or the sky seen from the side, behind the sailing strip and the arrival: one sprite of three layers.
struct VoyageBackdrop {
    enum : int { LAYER_FAR, LAYER_CLOUD, LAYER_NEAR };
    static constexpr int CLOUDS = 6;

    static Ref<ResourceManager> Load(bool sky);
    static int Wave(int time);  // -2 to 2 pixels
    // Every other cloud bobs twice as fast.
    static void DrawCloud(Graphics& g, ResourceManager& backdrop, int index, int x, int y, int time);
};

}  // namespace sorel::game
