#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "host/java/JavaValue.h"

namespace sorel::host {

// What a failing Java call throws.
struct JavaException : Exception {
    using Exception::Exception;
};

// A Java class by its full name; none when empty.
struct JavaClass {
    std::string name;

    explicit operator bool() const { return !name.empty(); }
};

// The device's Java side: one C++ function for each "class#method". Its own functions stand in java/, one file for
// each class. Methods of an object get it as their first argument; a field is a method without arguments, and with
// one when it is written; a constructor is the method "new". A name without a function throws a JavaException.
class JavaTable {
public:
    using Method = std::function<JavaValue(const JavaArguments&)>;

    static JavaClass Bind(const std::string& className);

    template <class T = void, class... Args>
    static T CallStatic(const JavaClass& javaClass, std::string_view method, const Args&... args) {
        return Result<T>(Invocation(javaClass.name, method).Run(args...));
    }
    template <class T = void, class... Args>
    static T Call(const Ref<JavaObject>& object, std::string_view method, const Args&... args) {
        return Result<T>(Invocation(object->ClassName(), method).Run(object, args...));
    }
    template <class T>
    static T GetStatic(const JavaClass& javaClass, std::string_view field) {
        return CallStatic<T>(javaClass, field);
    }
    template <class T>
    static void SetStatic(const JavaClass& javaClass, std::string_view field, const T& value) {
        CallStatic(javaClass, field, value);
    }
    template <class T>
    static T Get(const Ref<JavaObject>& object, std::string_view field) {
        return Call<T>(object, field);
    }
    template <class... Args>
    static Ref<JavaObject> New(const JavaClass& javaClass, const Args&... args) {
        return CallStatic<Ref<JavaObject>>(javaClass, "new", args...);
    }

    // The call behind all of them.
    static JavaValue Call(const std::string& name, const JavaArguments& arguments);
    // Adds or replaces a function; a test answers for the device this way.
    static void Set(const std::string& name, Method method);

private:
    // Some calls are made in every frame, so each leaves the memory of its name and arguments to the next.
    class Invocation {
    public:
        Invocation(const std::string& className, std::string_view method);
        ~Invocation();

        template <class... Args>
        JavaValue Run(const Args&... args) {
            (arguments_.push_back(JavaValue(args)), ...);
            return Call(name_, arguments_);
        }

    private:
        std::string name_;
        JavaArguments arguments_;
    };

    template <class T>
    static T Result(const JavaValue& value) {
        if constexpr (!std::is_void_v<T>) return value.As<T>();
    }
};

}  // namespace sorel::host
