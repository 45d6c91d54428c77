#pragma once

#include <any>
#include <functional>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

#include "base/runtime/VarnuFrameworkFieldAttribute.h"

namespace sorel::varnu::util {

// The members of a registered class. Values travel as std::any and have to be of exactly the member's type. An object
// is the address of one of the class that declares the member; a static member ignores it.
struct MemberInfo {
    std::string name;
    bool isStatic = false;
    bool isPublic = true;
};

struct PropertyInfo : MemberInfo {
    std::function<std::any(void* object)> get;
    std::function<void(void* object, const std::any& value)> set;  // empty for one that is only read
};

// What can be done with the values of a field without knowing their type.
struct ValueKind {
    std::type_index type;
    std::string name;
    bool isPlain;  // a number, a truth value, a text, or an array of one of these
    bool isArray;
    bool (*isNull)(const std::any& value);
    bool (*equals)(const std::any& a, const std::any& b);  // objects that aren't null count as equal
    std::string (*toString)(const std::any& value);
};

struct FieldInfo : PropertyInfo {
    const ValueKind* kind = nullptr;
    std::optional<behaviour::VarnuFrameworkFieldAttribute> attribute;
};

struct MethodInfo : MemberInfo {
    using Arguments = std::vector<std::any>;

    std::vector<std::type_index> parameters;
    std::function<std::any(void* object, const Arguments& arguments)> invoke;  // empty for a method without result
};

}  // namespace sorel::varnu::util
