#pragma once

#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::host {

// An object of the device's Java side: its class, and what the functions of that class keep in it.
class JavaObject {
public:
    explicit JavaObject(std::string className) : className_(std::move(className)) {}
    virtual ~JavaObject() = default;

    const std::string& ClassName() const { return className_; }

private:
    std::string className_;
};

// What crosses the Java bridge, null included.
class JavaValue {
public:
    JavaValue() = default;
    JavaValue(std::nullptr_t) {}
    JavaValue(const char* text) : value_(std::string(text)) {}
    template <class T>
    JavaValue(std::optional<T> value) {
        if (value) value_ = std::move(*value);
    }
    template <class T>
    requires std::is_base_of_v<JavaObject, T> JavaValue(const Ref<T>& object) {
        if (object) value_ = Ref<JavaObject>(object);
    }
    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, JavaValue> &&
             std::is_constructible_v<std::variant<std::monostate, bool, int, int64_t, float, std::string, Bytes,
                                                  Array<int>, Array<int64_t>, Array<std::string>>,
                                     std::in_place_type_t<std::remove_cvref_t<T>>, T>) JavaValue(T&& value)
        : value_(std::in_place_type<std::remove_cvref_t<T>>, std::forward<T>(value)) {}

    bool IsNull() const { return value_.index() == 0; }

    // The value as exactly that type, an optional where it may be null. InvalidCastException when it is another one.
    template <class T>
    T As() const {
        if constexpr (IsOptional<T>::value) {
            return IsNull() ? T() : T(As<typename T::value_type>());
        } else if constexpr (std::is_same_v<T, Ref<JavaObject>>) {
            return IsNull() ? nullptr : Check<T>();
        } else {
            return Check<T>();
        }
    }

private:
    template <class T>
    struct IsOptional : std::false_type {};
    template <class T>
    struct IsOptional<std::optional<T>> : std::true_type {};

    template <class T>
    const T& Check() const {
        if (const T* value = std::get_if<T>(&value_)) return *value;
        throw InvalidCastException("A value from the Java side is not of the expected type.");
    }

    std::variant<std::monostate, bool, int, int64_t, float, std::string, Bytes, Array<int>, Array<int64_t>,
                 Array<std::string>, Ref<JavaObject>>
        value_;
};

using JavaArguments = std::vector<JavaValue>;

}  // namespace sorel::host
