#pragma once

#include <string_view>
#include <type_traits>
#include <variant>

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

    // The same by name: "_MainTex", "_BlendColor" and "_BlendAlpha". The shaders read no others.
    using Value = std::variant<std::monostate, int, float, Color, Ref<Texture>>;
    void Set(std::string_view name, const Value& value) {
        const auto set = [&](std::string_view its, auto& field) {
            if (const auto* given = std::get_if<std::remove_reference_t<decltype(field)>>(&value); given && name == its)
                field = *given;
        };
        set("_MainTex", texture);
        set("_BlendColor", blendColor);
        set("_BlendAlpha", blendAlpha);
    }
};

}  // namespace sorel::host
