/*
 * Finds or makes the material for a drawing request. All ways of asking end in Find, which
 * searches a short list of entries kept for each image and calls the given maker only on a miss.
 * Shaders with values of their own take two steps: a base material without an image is kept by a
 * text key, and a copy of it is then cached for each image. Use sets a counter back to 0, and
 * sweeps raise it until the material is dropped.
 */
#include "graphics/backend/MaterialManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "graphics/GraphicsState.h"
#include "graphics/backend/Material.h"
#include "graphics/backend/ShaderBuilder.h"
#include "graphics/backend/ShaderManager.h"
#include "graphics/image/Image.h"

namespace sorel::varnu::graphics {
namespace {

// Sweeps without use after which a material goes.
constexpr int KEEP_SWEEPS = 51;
// Counted in a row: a material without vertex colours goes at the 500th unused sweep, another at
// the 51st.
constexpr int KEEP_SWEEPS_UNTICOLOR = 500;

// The name made from the bits is the key, so a shader is built only the first time its combination
// is asked for and then registered for later calls.
Ref<const host::Shader> FindShader(int nameBits) {
    ShaderManager& shaders = ShaderManager::GetInstance();
    Ref<const host::Shader> shader = shaders.Find(ShaderBuilder::GetName(nameBits));
    if (!shader) {
        shader = ShaderBuilder::ToShader(nameBits);
        shaders.Regist(shader);
    }
    return shader;
}

// Writes an argument's value into the text key. A texture is told apart by its address, not by its
// contents.
struct ToText {
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(const host::Color& c) const { return fmt::format("{},{},{},{}", c.r, c.g, c.b, c.a); }
    std::string operator()(const Ref<host::Texture>& texture) const {
        return fmt::format("{}", fmt::ptr(texture.Get()));
    }
    std::string operator()(auto number) const { return fmt::format("{}", number); }
};

int SerialOf(const Ref<ui::Image>& image) { return image ? image->Serial() : 0; }

}  // namespace

MaterialManager& MaterialManager::GetInstance() {
    static MaterialManager instance;
    return instance;
}

const Ref<Material>& MaterialManager::GetMaterial(const ui::Graphics& g, const Ref<ui::Image>& image, float alpha,
                                                  bool clipRegion, int opaTransOrder) {
    return GetMaterial(g, image, {}, alpha, clipRegion, opaTransOrder);
}

const Ref<Material>& MaterialManager::GetMaterial(const ui::Graphics& g, const Ref<ui::Image>& image,
                                                  std::span<const host::Color> colors, float alpha, bool clipRegion,
                                                  int opaTransOrder) {
    const ui::GraphicsState& s = g.State();
    const ShaderBuilder builder(g, image.Get(), colors, alpha, clipRegion, opaTransOrder);
    const int bits = builder.GetNameId();
    const bool blends = (bits & ShaderBuilder::NAMEBIT_BLEND) != 0;
    // The blend colour counts only if the shader blends. Otherwise it is 0, so that requests which
    // differ only in an unused colour share one material.
    const Key key = {bits, s.renderQueue_, blends ? s.blendMode_.color : 0, nullptr};
    return Find(image, key, [&] {
        Ref<Material> material = MakeRef<Material>(FindShader(bits), image);
        material->UntiColor = builder.UntiColor();
        material->SetRenderQueueOffset(s.renderQueue_);
        if (blends) {
            host::HostMaterial& values = material->GetMaterial();
            // Alpha travels on its own in blendAlpha, so the colour is given a fixed 1.
            values.blendColor = {s.blendColor_.r, s.blendColor_.g, s.blendColor_.b, 1};
            values.blendAlpha = s.blendColor_.a;
        }
        return material;
    });
}

const Ref<Material>& MaterialManager::GetMaterial(const Ref<const host::Shader>& shader, const Ref<ui::Image>& image,
                                                  std::span<const Arg> args) {
    // A shader named Blur with the argument radius of 2.5 gives "Blur:radius:2.5". The order of
    // the arguments counts, so the same values in another order make another base material.
    std::string key = shader->Name();
    for (const auto& [name, value] : args) key += ":" + name + ":" + std::visit(ToText(), value);
    Ref<Material>& material = givenShaders_[key];
    if (!material) {
        // A shader already registered under this name stays; this one is added only if the name is
        // free.
        if (!ShaderManager::GetInstance().Find(shader->Name())) ShaderManager::GetInstance().Regist(shader);
        // Made without an image, as the same base serves every image. The sweep doesn't touch
        // these, and they last until Clear.
        material = MakeRef<Material>(shader, nullptr);
        for (const auto& [name, value] : args) material->GetMaterial().Set(name, value);
    }
    return GetMaterial(material, image);
}

const Ref<Material>& MaterialManager::GetMaterial(const Ref<Material>& material, const Ref<ui::Image>& image) {
    // The given material itself is the key, and its presence keeps such entries apart from those
    // known by shader bits, which have null there. The key also holds a reference to it for as
    // long as the entry lives.
    return Find(image, {0, 0, 0, material}, [&] {
        // The values are copied when the entry is made. What is set on the given material
        // afterwards doesn't reach a copy that is already cached.
        Ref<Material> copy = MakeRef<Material>(material->GetMaterial(), image);
        copy->SetRenderQueueOffset(material->RenderQueueOffset());
        return copy;
    });
}

template <class Make>
const Ref<Material>& MaterialManager::Find(const Ref<ui::Image>& image, const Key& key, Make make) {
    // Creates the image's list if there is none yet. The result refers into this list, so it holds
    // only until the list next changes; whoever keeps the material longer needs a Ref of their
    // own. For the same reason make must not ask the cache for this image.
    std::vector<Entry>& entries = materials_[SerialOf(image)];
    auto found = std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.key == key; });
    if (found == entries.end()) found = entries.insert(found, {key, make()});
    found->material->NotAccessFrame = 0;
    return found->material;
}

void MaterialManager::RemoveInvalidMaterials() {
    for (auto image = materials_.begin(); image != materials_.end();) {
        std::vector<Entry>& entries = image->second;
        std::erase_if(entries, [](const Entry& entry) {
            Material& material = *entry.material;
            if (++material.NotAccessFrame < (material.UntiColor ? KEEP_SWEEPS_UNTICOLOR : KEEP_SWEEPS)) return false;
            // Mesh builders may still hold the material, and they learn from the disposed mark
            // that it has left the cache.
            material.Dispose();
            return true;
        });
        // Erasing gives the next position, so the loop moves on only when the image keeps some
        // materials.
        image = entries.empty() ? materials_.erase(image) : std::next(image);
    }
}

void MaterialManager::RemoveMaterials(const ui::Image& image) {
    const auto found = materials_.find(image.Serial());
    if (found == materials_.end()) return;
    // Disposed before the list goes, so that other holders notice it, as in the sweep.
    for (const Entry& entry : found->second) entry.material->Dispose();
    materials_.erase(found);
}

void MaterialManager::ReleaseTextures(const ui::Image& image) {
    const auto found = materials_.find(image.Serial());
    if (found == materials_.end()) return;
    // The entries stay, unlike in RemoveMaterials. A later GetMaterial on one of them fetches the
    // texture that the image has by then.
    for (const Entry& entry : found->second) entry.material->ReleaseTexture();
}

void MaterialManager::Clear() {
    // Base materials in givenShaders_ are only let go, not marked as disposed.
    for (const auto& [serial, entries] : materials_) {
        for (const Entry& entry : entries) entry.material->Dispose();
    }
    materials_.clear();
    givenShaders_.clear();
}

}  // namespace sorel::varnu::graphics
