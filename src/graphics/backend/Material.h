#pragma once

#include <string>

#include "core/Ref.h"
#include "host/draw/HostMaterial.h"

namespace sorel::varnu::ui {
class Image;
}

namespace sorel::varnu::graphics {

// A shader with its values and the image that it draws. The material cache and the mesh builders share it. A disposed
// one can be used again.
class Material {
public:
    Material(const Ref<const host::Shader>& shader, const Ref<ui::Image>& image);
    Material(const host::HostMaterial& material, const Ref<ui::Image>& image);

    const Ref<const host::Shader>& GetShader() const { return material_.shader; }
    const Ref<ui::Image>& GetImage() const { return image_; }
    host::HostMaterial& GetMaterial();  // with the texture that the image has now
    void SetPass(int pass = 0);         // for what is drawn at once from here on
    void ReleaseTexture() { material_.texture = nullptr; }

    int RenderQueueOffset() const { return renderQueueOffset_; }
    void SetRenderQueueOffset(int offset) { renderQueueOffset_ = offset; }
    int RenderQueue() const { return material_.shader->Queue() + renderQueueOffset_; }

    bool IsDisposed() const { return isDisposed_; }
    void Dispose();

    std::string Key() const;  // the shader's name, the blend colour where it counts, the queue offset

    int NotAccessFrame = 0;  // sweeps of the cache since it was last used
    bool UntiColor = false;  // needs no vertex colours

private:
    host::HostMaterial material_;
    Ref<ui::Image> image_;
    int renderQueueOffset_ = 0;
    bool isDisposed_ = false;
};

}  // namespace sorel::varnu::graphics
