/*
 * Joins a host material with the image whose texture it draws. GetMaterial brings the texture up
 * to date each time, and SetPass goes through it, so callers needn't notice when the image changes
 * its texture.
 */
#include "graphics/backend/Material.h"

#include <fmt/format.h>

#include "graphics/image/Image.h"
#include "host/draw/Painter.h"

namespace sorel::varnu::graphics {

Material::Material(const Ref<const host::Shader>& shader, const Ref<ui::Image>& image) : image_(image) {
    material_.shader = shader;
}
Material::Material(const host::HostMaterial& material, const Ref<ui::Image>& image)
    : material_(material), image_(image) {}

host::HostMaterial& Material::GetMaterial() {
    // Asking for the values brings a disposed material back into use.
    isDisposed_ = false;
    // An image loses its texture when it isn't drawn for a while, and gets another one later.
    if (image_ && material_.texture != image_->GetImage()) material_.texture = image_->GetImage();
    return material_;
}

void Material::SetPass(int /*pass*/) { host::Painter::GetInstance().SetPass(GetMaterial()); }

// Gives up only the texture; the shader, the values and the image stay, which is what lets
// GetMaterial revive it.
void Material::Dispose() {
    ReleaseTexture();
    isDisposed_ = true;
}

std::string Material::Key() const {
    const host::Color& blend = material_.blendColor;
    std::string key = material_.shader->Name();
    if (material_.shader->GetRules().blendColor) {
        key += fmt::format(":RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", blend.r, blend.g, blend.b, material_.blendAlpha);
    }
    // The sign is always written: an offset of 2 adds ",q+2", one of -1 adds ",q-1".
    if (renderQueueOffset_ != 0) key += fmt::format(",q{:+}", renderQueueOffset_);
    return key;
}

}  // namespace sorel::varnu::graphics
