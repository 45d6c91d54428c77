#pragma once

#include <string>
#include <unordered_map>

#include "core/Ref.h"
#include "host/draw/Shader.h"

namespace sorel::varnu::graphics {

// The shaders by name.
class ShaderManager {
public:
    static ShaderManager& GetInstance();

    Ref<const host::Shader> Find(const std::string& name) const;  // null for an unknown name
    void Regist(const Ref<const host::Shader>& shader);

private:
    std::unordered_map<std::string, Ref<const host::Shader>> shaders_;
};

}  // namespace sorel::varnu::graphics
