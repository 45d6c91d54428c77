/*
 * Builds a class's registry entry through chained calls: the constructor adds the Type to its
 * assembly, and each further call appends a base or member to it. Typed pointers are wrapped in
 * functions over void* and std::any, so that callers needn't know T. For methods and properties
 * Wrap picks the pointer's form, Describe records the parameter types, and Unpack converts the
 * arguments. NonPublic changes the entry added last, so its place in the chain matters.
 */
#pragma once

#include <tuple>
#include <utility>

#include "base/reflect/Assembly.h"
#include "base/reflect/ValueKinds.h"

namespace sorel::varnu::util {

// Enters a class into the registry, with the members that are to be reached by name:
//
//     const auto BOAT = Register<Boat>("harbour.Boat")
//                           .Base<Vehicle>()
//                           .Constructor()
//                           .Field("speed_", &Boat::speed_).NonPublic()
//                           .Field("count", &Boat::count)
//                           .Property("Speed", &Boat::GetSpeed, &Boat::SetSpeed)
//                           .Method("Sail", &Boat::Sail);
//
// What is static, or only read, follows from the pointer's type.
template <class T>
class Register {
public:
    explicit Register(const std::string& fullName, const std::string& assembly = Assembly::GAME)
        : type_(&Assembly::Get(assembly).Add(typeid(T), fullName)) {
        // The cast checks no range: a number without an enumerator still gives a value.
        if constexpr (std::is_enum_v<T>) type_->toEnum = [](int value) { return std::any(static_cast<T>(value)); };
    }

    template <class B>
    Register& Base() {
        // The cast shifts the address where B doesn't lie at the start of T, so it can't be
        // replaced by passing the pointer on. B is noted by its type alone and needn't be
        // registered before.
        type_->bases.push_back({&typeid(B), [](void* object) -> void* { return static_cast<B*>(Self(object)); }});
        return *this;
    }

    Register& Constructor() {
        type_->construct = [] { return std::make_shared<T>(); };
        return *this;
    }

    template <class Pointer>
    Register& Field(const std::string& name, Pointer pointer,
                    std::optional<behaviour::VarnuFrameworkFieldAttribute> attribute = {}) {
        // Yields a reference for both forms of pointer. It keeps const, which is how Value below
        // tells whether the field can be set.
        const auto place = [pointer](void* object) -> auto& {
            if constexpr (std::is_member_pointer_v<Pointer>) {
                return Self(object)->*pointer;
            } else {
                return *pointer;
            }
        };
        using Value = std::remove_reference_t<decltype(place(nullptr))>;
        FieldInfo& field = Add(type_->fields, name, pointer);
        // Without const, because the Traits for texts, arrays and references are chosen by the
        // bare type.
        field.kind = &kinds::Of<std::remove_const_t<Value>>();
        field.attribute = std::move(attribute);
        field.get = [place](void* object) { return std::any(place(object)); };
        // A const field keeps an empty setter, which ReflectionUtil reports as an error and
        // FieldInitializer skips.
        if constexpr (!std::is_const_v<Value>) {
            field.set = [place](void* object, const std::any& value) { place(object) = kinds::Unbox<Value>(value); };
        }
        return *this;
    }

    template <class Getter, class Setter = std::nullptr_t>
    Register& Property(const std::string& name, Getter getter, Setter setter = nullptr) {
        // Whether the property is static is decided by the getter alone, so a setter has to be of
        // the same sort.
        PropertyInfo& property = Add(type_->properties, name, getter);
        // Goes through the same count check as a method: the getter must take no parameter, the
        // setter exactly one.
        property.get = [get = Wrap(getter).invoke](void* object) { return get(object, {}); };
        if constexpr (!std::is_null_pointer_v<Setter>) {
            property.set = [set = Wrap(setter).invoke](void* object, const std::any& value) { set(object, {value}); };
        }
        return *this;
    }

    template <class Function>
    Register& Method(const std::string& name, Function function) {
        MethodInfo& method = Add(type_->methods, name, function);
        MethodInfo wrapped = Wrap(function);
        method.parameters = std::move(wrapped.parameters);
        method.invoke = std::move(wrapped.invoke);
        return *this;
    }

    // The member entered last isn't found by ReflectionUtil; backups and settings still reach it.
    Register& NonPublic() {
        // Needs a member entered before it. Base and Constructor don't move the mark, so a call
        // after them still hits the earlier member.
        last_->isPublic = false;
        return *this;
    }

private:
    static T* Self(void* object) { return static_cast<T*>(object); }

    template <class Member, class Pointer>
    Member& Add(std::deque<Member>& members, const std::string& name, Pointer) {
        // A deque leaves its elements in place when it grows at the end. The mark here, and the
        // references that lookups and backups hold, rely on that.
        Member& member = members.emplace_back();
        member.name = name;
        member.isStatic = !std::is_member_pointer_v<Pointer>;
        last_ = &member;
        return member;
    }

    template <class Result, class... Parameters>
    static MethodInfo Wrap(Result (*function)(Parameters...)) {
        // Values arrive as const references, so a function with a non-const reference parameter
        // doesn't compile here.
        return Describe<Parameters...>([=](void*, const auto&... values) { return function(values...); });
    }
    template <class Result, class Owner, class... Parameters>
    static MethodInfo Wrap(Result (Owner::*function)(Parameters...)) {
        return Describe<Parameters...>([=](void* o, const auto&... values) { return (Self(o)->*function)(values...); });
    }
    template <class Result, class Owner, class... Parameters>
    static MethodInfo Wrap(Result (Owner::*function)(Parameters...) const) {
        return Describe<Parameters...>([=](void* o, const auto&... values) { return (Self(o)->*function)(values...); });
    }

    template <class... Parameters, class Call>
    static MethodInfo Describe(Call call) {
        MethodInfo method;
        // typeid drops references and outer const: a parameter "const std::string&" is recorded as
        // std::string and so matches an argument of that type.
        method.parameters = {std::type_index(typeid(Parameters))...};
        method.invoke = [call](void* object, const MethodInfo::Arguments& arguments) {
            // Has to precede Unpack, which reads the arguments by position without looking at
            // their number.
            if (arguments.size() != sizeof...(Parameters)) throw ArgumentException("The count of arguments is wrong.");
            return Unpack<std::decay_t<Parameters>...>(call, object, arguments,
                                                       std::index_sequence_for<Parameters...>());
        };
        return method;
    }

    template <class... Values, class Call, size_t... INDEX>
    static std::any Unpack(const Call& call, void* object, [[maybe_unused]] const MethodInfo::Arguments& arguments,
                           std::index_sequence<INDEX...>) {
        // A void result can't be put into std::any, so such calls return an empty one. Other
        // results are stored as copies.
        if constexpr (std::is_void_v<std::invoke_result_t<Call, void*, Values...>>) {
            call(object, kinds::Unbox<Values>(arguments[INDEX])...);
            return {};
        } else {
            return call(object, kinds::Unbox<Values>(arguments[INDEX])...);
        }
    }

    Ptr<Type> type_;
    Ptr<MemberInfo> last_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Register;
}
