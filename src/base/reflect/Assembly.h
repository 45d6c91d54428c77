#pragma once

#include <deque>
#include <memory>

#include "base/reflect/Members.h"
#include "core/Ref.h"

namespace sorel::varnu::util {

class Assembly;

// A class that can be found by its name. Classes enter by hand (Register.h), before threads look for them.
class Type {
public:
    struct Base {
        const std::type_info* type;  // needn't be registered itself
        void* (*cast)(void* object);
    };

    const std::type_info& id;
    Assembly& assembly;
    std::string fullName;  // "harbour.Boat", and "harbour.Boat+Sail" for a nested one
    std::vector<Base> bases;
    std::deque<FieldInfo> fields;  // those that it declares itself, as all below
    std::deque<PropertyInfo> properties;
    std::deque<MethodInfo> methods;
    std::function<std::shared_ptr<void>()> construct;  // empty when none can be made
    std::function<std::any(int)> toEnum;               // of an enumeration

    static Ptr<Type> Find(const std::type_info& id);  // null for a class that isn't registered
    static bool IsOrDerivesFrom(const std::type_info& id, const std::string& className);

    std::string Name() const;                      // without namespaces and outer classes
    std::vector<Ptr<const Type>> Lineage() const;  // itself, then its registered bases
    bool IsA(const std::type_info& base) const;
    void* Cast(void* object, const std::type_info& base) const;  // null when it is none

    // A new object as one of its bases; null when it is none, or can't be made.
    template <class T>
    Ref<T> Create() const {
        if (!construct || !IsA(typeid(T))) return nullptr;
        const std::shared_ptr<void> object = construct();
        return std::shared_ptr<T>(object, static_cast<T*>(Cast(object.get(), typeid(T))));
    }
};

// An object of a registered class, by reference.
struct Instance {
    Ptr<const Type> type;  // null, as the address, for no object
    void* address = nullptr;

    Instance(std::nullptr_t) {}
    Instance(const Type& objectType, void* object) : type(&objectType), address(object) {}
    template <class T>
    Instance(T* object) requires std::is_class_v<T> {
        if (object == nullptr) return;
        type = Type::Find(typeid(*object));
        address = object;
        if constexpr (std::is_polymorphic_v<T>) {
            if (type) address = dynamic_cast<void*>(object);
        }
        if (!type) type = &Registered(typeid(T));
    }

    void* As(const Type& base) const { return type->Cast(address, base.id); }

private:
    static const Type& Registered(const std::type_info& id);  // an ArgumentException when it isn't
};

// The registered classes of one module: the game, a game that it contains, or a part of the host.
class Assembly {
public:
    static constexpr const char* GAME = "Sorel";

    explicit Assembly(std::string name) : name_(std::move(name)) {}

    static Ptr<Assembly> Find(const std::string& name);  // null when no class has entered it
    static Assembly& Get(const std::string& name);       // makes it when it isn't there

    const std::string& Name() const { return name_; }
    const std::deque<Type>& Types() const { return types_; }  // as they entered
    Ptr<const Type> GetType(const std::string& fullName) const;
    Type& Add(const std::type_info& id, const std::string& fullName);

private:
    friend class Type;

    std::string name_;
    std::deque<Type> types_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Assembly;
}
