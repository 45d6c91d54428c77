/*
 * Supplies the operations that let a field's value be handled while its type is hidden in
 * std::any. Traits answers at compile time what a type is called, whether a value is null and how
 * it reads as text; Of gathers this in a table of plain functions. Every access to a value passes
 * through Unbox, which insists on the exact type.
 */
#pragma once

#include <fmt/format.h>

#include <cstdint>

#include "base/reflect/Members.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "core/TypeName.h"

// The ValueKind of each type that a field can have.
namespace sorel::varnu::util::kinds {

template <class T>
struct Traits {
    static constexpr bool PLAIN = std::is_arithmetic_v<T> || std::is_same_v<T, std::string>;
    static constexpr bool ARRAY = false;

    static std::string Name() {
        if constexpr (std::is_same_v<T, std::string>) return "string";
        // By size and sign: a 32-bit signed number is "int32", an unsigned byte "uint8". A bool is
        // integral too and has to be excluded.
        if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
            return fmt::format("{}int{}", std::is_signed_v<T> ? "" : "u", sizeof(T) * 8);
        }
        return TypeName(typeid(T));
    }
    static bool IsNull(const T&) { return false; }
    static std::string Text(const T& value) {
        if constexpr (PLAIN) return fmt::format("{}", value);
        return Name();
    }
};

template <class T>
struct Traits<Array<T>> {
    // An array of arrays isn't plain: its elements are plain but arrays themselves. It then
    // compares by nullness only, so two of them count as equal.
    static constexpr bool PLAIN = Traits<T>::PLAIN && !Traits<T>::ARRAY;
    static constexpr bool ARRAY = true;

    static std::string Name() { return Traits<T>::Name() + "[]"; }
    static bool IsNull(const Array<T>&) { return false; }
    static std::string Text(const Array<T>& array) {
        std::string text;
        for (int i = 0; i < array.Length(); i++) text += (i == 0 ? "" : ", ") + Traits<T>::Text(array[i]);
        return "{" + text + "}";
    }
};

template <class Holder, class T>
struct Nullable {
    static constexpr bool PLAIN = false;
    static constexpr bool ARRAY = false;

    static std::string Name() { return TypeName(typeid(T)); }
    static bool IsNull(const Holder& value) { return !value; }
    static std::string Text(const Holder& value) { return value ? Name() : "null"; }
};

template <class T>
struct Traits<Ref<T>> : Nullable<Ref<T>, T> {};
template <class T>
struct Traits<Ptr<T>> : Nullable<Ptr<T>, T> {};
// Inherits PLAIN from T, so an optional number is compared by value, and two empty ones are equal.
template <class T>
struct Traits<std::optional<T>> : Traits<T> {
    static bool IsNull(const std::optional<T>& value) { return !value; }
    static std::string Text(const std::optional<T>& value) { return value ? Traits<T>::Text(*value) : "null"; }
};

template <class T>
const T& Unbox(const std::any& value) {
    // No conversion takes place: an int isn't accepted as an int64_t. The reference points into
    // the given value, which has to outlive it.
    if (const T* typed = std::any_cast<T>(&value)) return *typed;
    // For references and pointers an empty std::any stands for null. Texts are excluded by name,
    // as they may count as constructible from nullptr.
    if constexpr (std::is_constructible_v<T, std::nullptr_t> && !std::is_same_v<T, std::string> && std::is_class_v<T> &&
                  !Traits<T>::PLAIN) {
        static const T null = nullptr;
        if (!value.has_value()) return null;
    }
    throw InvalidCastException(TypeName(value.type()) + " is no " + Traits<T>::Name() + ".");
}

template <class T>
bool Equals(const std::any& a, const std::any& b) {
    if constexpr (Traits<T>::PLAIN) return Unbox<T>(a) == Unbox<T>(b);
    return Traits<T>::IsNull(Unbox<T>(a)) == Traits<T>::IsNull(Unbox<T>(b));
}

template <class T>
const ValueKind& Of() {
    // One table per type, at an address that lasts, so fields can keep a pointer to it. It is
    // built on first use, which also works during static initialisation.
    static const ValueKind kind{typeid(T),
                                Traits<T>::Name(),
                                Traits<T>::PLAIN,
                                Traits<T>::ARRAY,
                                [](const std::any& value) { return Traits<T>::IsNull(Unbox<T>(value)); },
                                Equals<T>,
                                [](const std::any& value) { return Traits<T>::Text(Unbox<T>(value)); }};
    return kind;
}

}  // namespace sorel::varnu::util::kinds
