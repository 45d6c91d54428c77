#pragma once

#include "base/reflect/Assembly.h"
#include "base/reflect/ValueKinds.h"

namespace sorel::varnu::util {

// Reaches the public members of registered classes by their names. A class is named "harbour.Boat", where "harbour" is
// its module too, or "[Sorel] harbour.Boat". What isn't found is an Exception that names it.
class ReflectionUtil {
public:
    using Arguments = std::optional<MethodInfo::Arguments>;  // none: any parameters, and a call without arguments

    // A member with the class that declares it, which may be a base of the one asked.
    template <class Member>
    struct Found {
        const Type& owner;
        const Member& member;
    };

    // What a call acts on: an object, or by its name a class.
    struct Target : Instance {
        using Instance::Instance;
        Target(const std::string& typeName) : Instance(GetType(typeName), nullptr) {}
        Target(const char* typeName) : Target(std::string(typeName)) {}
    };

    static Assembly& GetAssembly(const std::string& typeName);
    static const Type& GetType(const std::string& typeName);

    // A static one before that of an object.
    static Found<FieldInfo> GetField(const Type& type, const std::string& name);
    static Found<PropertyInfo> GetProperty(const Type& type, const std::string& name);
    static Found<MethodInfo> GetMethod(const Type& type, const std::string& name, const Arguments& arguments = {});

    // The field, and where that fails the property.
    template <class T>
    static T GetValue(const Target& target, const std::string& name) {
        return kinds::Unbox<T>(Read(target, name, typeid(T)));
    }
    static void SetValue(const Target& target, const std::string& name, const std::any& value);

    template <class T = void>
    static T Invoke(const Target& target, const std::string& name, const Arguments& arguments = {}) {
        [[maybe_unused]] const std::any result = Call(target, name, arguments);
        if constexpr (!std::is_void_v<T>) return kinds::Unbox<T>(result);
    }

    static std::any GetEnum(const std::string& typeName, int value);

private:
    static std::any Read(const Target& target, const std::string& name, const std::type_info& wanted);
    static std::any Call(const Target& target, const std::string& name, const Arguments& arguments);
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::ReflectionUtil;
}
