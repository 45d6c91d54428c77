/*
 * Keeps shaders by name in one shared instance that is made at first use.
 */
#include "graphics/backend/ShaderManager.h"

namespace sorel::varnu::graphics {

ShaderManager& ShaderManager::GetInstance() {
    static ShaderManager instance;
    return instance;
}

Ref<const host::Shader> ShaderManager::Find(const std::string& name) const {
    const auto found = shaders_.find(name);
    return found == shaders_.end() ? nullptr : found->second;
}

// A later shader of the same name replaces the earlier one.
void ShaderManager::Regist(const Ref<const host::Shader>& shader) { shaders_[shader->Name()] = shader; }

}  // namespace sorel::varnu::graphics
