#pragma once

#include <string>
#include <typeinfo>

namespace sorel {

// The name of a class without its namespaces, as typeid gives it: TypeName(typeid(object)).
std::string TypeName(const std::type_info& type);

}  // namespace sorel
