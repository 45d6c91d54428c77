/*
 * Four kinds of reference wrap shared_ptr, unique_ptr, weak_ptr and a bare pointer behind one set
 * of habits. Following one with * or -> tests for null first and throws, while Get and the bool
 * conversion only look. Ref is the hub: a Weak is made from it and gives it back through Lock, and
 * a Ptr can be taken from a Ref or an Own without keeping the object alive. Conversions between
 * types are open only where the bare pointers convert, so derived goes to base by itself and the
 * way back needs As or Cast.
 */
#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "core/Exception.h"

namespace sorel {

template <class T>
class Ptr;
template <class T>
class Weak;

// A shared object. Like all four kinds of reference it throws a NullReferenceException where null is followed.
// Pass T& or const Ref<T>&, and copy it only to keep it.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(std::shared_ptr<U> object) : object_(std::move(object)) {}
    // Shares the count with the other Ref, so both keep the same object alive.
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object_(other.Shared()) {}

    T* operator->() const { return Check(); }
    T& operator*() const { return *Check(); }
    T* Get() const { return object_.get(); }
    explicit operator bool() const { return object_ != nullptr; }
    const std::shared_ptr<T>& Shared() const { return object_; }

    // The same object as another type: As gives null when it is none, Cast throws an InvalidCastException.
    template <class U>
    Ref<U> As() const {
        // The cast pointer shares ownership with this one. A null reference gives null as well.
        return std::dynamic_pointer_cast<U>(object_);
    }
    template <class U>
    Ref<U> Cast() const {
        Ref<U> other = As<U>();
        // Null passes through Cast as null; only an existing object of another type throws.
        if (!other && object_) throw InvalidCastException("An object is not of the asked type.");
        return other;
    }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Get() == other.Get();
    }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return object_ == nullptr; }

private:
    // The single place where the object is followed, so operator-> and operator* fail alike. The
    // throw itself is out of line, which keeps this small enough to inline.
    T* Check() const {
        if (!object_) [[unlikely]]
            ThrowNullReference();
        return object_.get();
    }

    std::shared_ptr<T> object_;
};

template <class T, class... Args>
Ref<T> MakeRef(Args&&... args) {
    // make_shared usually puts object and counts in one block, so a remaining Weak can hold the
    // memory after the object has been destroyed.
    return std::make_shared<T>(std::forward<Args>(args)...);
}

// An object with one owner.
template <class T>
class Own {
public:
    Own() = default;
    Own(std::nullptr_t) {}
    // Takes over the deletion. It is explicit so that a bare pointer never gains an owner
    // unnoticed.
    explicit Own(T* object) : object_(object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Own(std::unique_ptr<U> object) : object_(std::move(object)) {}
    // Leaves the other Own null. The object is later deleted as a T, so a base class used here
    // needs a virtual destructor; a Ref remembers the original type instead.
    template <class U>
    requires std::is_convertible_v<U*, T*> Own(Own<U>&& other) : object_(other.Release()) {}

    T* operator->() const { return Check(); }
    T& operator*() const { return *Check(); }
    T* Get() const { return object_.get(); }
    // Leaves this null and hands the duty to delete to the caller.
    T* Release() { return object_.release(); }
    explicit operator bool() const { return object_ != nullptr; }
    bool operator==(std::nullptr_t) const { return object_ == nullptr; }

private:
    T* Check() const {
        if (!object_) [[unlikely]]
            ThrowNullReference();
        return object_.get();
    }

    std::unique_ptr<T> object_;
};

template <class T, class... Args>
Own<T> MakeOwn(Args&&... args) {
    return std::make_unique<T>(std::forward<Args>(args)...);
}

// A shared object that may go away: null from then on.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Weak(const Ref<U>& object) : object_(object.Shared()) {}

    Ref<T> Lock() const { return object_.lock(); }
    // Returns a shared_ptr rather than T*, so the object stays alive until the whole expression
    // has ended, even if its last Ref goes away during the call.
    std::shared_ptr<T> operator->() const {
        std::shared_ptr<T> object = object_.lock();
        if (!object) [[unlikely]]
            ThrowNullReference();
        return object;
    }
    // Another thread may drop the last Ref right after this answer. To test and then use, take
    // Lock once and test its result.
    explicit operator bool() const { return !object_.expired(); }
    bool operator==(const Ref<T>& other) const { return object_.lock().get() == other.Get(); }
    bool operator==(std::nullptr_t) const { return object_.expired(); }

private:
    std::weak_ptr<T> object_;
};

// What surely outlives its holder: a parent, a manager, a single instance, a row of a table.
template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* object) : object_(object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ptr<U>& other) : object_(other.Get()) {}
    // Doesn't count as an owner: something else has to keep the Ref, or the Ptr is left dangling.
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ref<U>& other) : object_(other.Get()) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Own<U>& other) : object_(other.Get()) {}

    T* operator->() const { return Check(); }
    T& operator*() const { return *Check(); }
    T* Get() const { return object_; }
    explicit operator bool() const { return object_ != nullptr; }
    template <class U>
    bool operator==(const Ptr<U>& other) const {
        return object_ == other.Get();
    }
    bool operator==(const T* other) const { return object_ == other; }
    bool operator==(std::nullptr_t) const { return object_ == nullptr; }

private:
    // Only null is noticed here; the address of an object that is gone passes.
    T* Check() const {
        if (object_ == nullptr) [[unlikely]]
            ThrowNullReference();
        return object_;
    }

    T* object_ = nullptr;
};

}  // namespace sorel

// Hashes the address, in keeping with operator==, so two references to one object are the same key
// and equal contents in two objects are not.
template <class T>
struct std::hash<sorel::Ref<T>> {
    size_t operator()(const sorel::Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};
template <class T>
struct std::hash<sorel::Ptr<T>> {
    size_t operator()(const sorel::Ptr<T>& ptr) const { return std::hash<T*>()(ptr.Get()); }
};
