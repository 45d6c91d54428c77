#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/Ref.h"
#include "host/draw/HostMaterial.h"

namespace sorel::varnu::ui {
class Graphics;
class Image;
}  // namespace sorel::varnu::ui

namespace sorel::varnu::graphics {

class Material;

// The cache of materials. One is known by its image, the feature bits of its shader, the blend colour and the render
// queue, all of them numbers, since every primitive asks here.
class MaterialManager {
public:
    static MaterialManager& GetInstance();

    // What the context's state asks for; a shape has no image. Ask for each pass, while it has begun.
    const Ref<Material>& GetMaterial(const ui::Graphics& g, const Ref<ui::Image>& image, float alpha,
                                     bool clipRegion = false, int opaTransOrder = -1);
    const Ref<Material>& GetMaterial(const ui::Graphics& g, const Ref<ui::Image>& image,
                                     std::span<const host::Color> colors, float alpha, bool clipRegion = false,
                                     int opaTransOrder = -1);
    // A shader with values of its own, by their names (see HostMaterial).
    using Arg = std::pair<std::string, host::HostMaterial::Value>;
    const Ref<Material>& GetMaterial(const Ref<const host::Shader>& shader, const Ref<ui::Image>& image,
                                     std::span<const Arg> args);
    // A given material for another image.
    const Ref<Material>& GetMaterial(const Ref<Material>& material, const Ref<ui::Image>& image);

    void RemoveInvalidMaterials();                 // once a painted frame: drops what has not been used for long
    void RemoveMaterials(const ui::Image& image);  // its end
    void ReleaseTextures(const ui::Image& image);  // it gives its texture back
    void Clear();

private:
    struct Key {
        int bits;
        int renderQueue;
        int blendColor;
        Ref<Material> from;  // the given one
        bool operator==(const Key&) const = default;
    };
    struct Entry {
        Key key;
        Ref<Material> material;
    };
    template <class Make>
    const Ref<Material>& Find(const Ref<ui::Image>& image, const Key& key, Make make);

    std::unordered_map<int, std::vector<Entry>> materials_;        // by the serial number of the image, 0 without one
    std::unordered_map<std::string, Ref<Material>> givenShaders_;  // by their names and values
};

}  // namespace sorel::varnu::graphics
