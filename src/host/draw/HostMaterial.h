#pragma once

#include "core/Ref.h"
#include "host/draw/Color.h"
#include "host/draw/Shader.h"
#include "host/draw/Texture.h"

namespace sorel::host {

// A shader with its values. Copy it to have another.
struct HostMaterial {
    Ref<const Shader> shader;
    Ref<Texture> texture;             // white where there is none
    Color blendColor = {1, 1, 1, 1};  // its alpha means nothing …
    float blendAlpha = 1;             // … this is how much of it is mixed in
};

}  // namespace sorel::host
