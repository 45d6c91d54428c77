/*
 * Turns calls and field reads on Java classes and objects into lookups in JavaTable under the key
 * "class#member". The public templates wrap the lookup in a lambda, and Run passes it to
 * OnUiThread and converts what comes back.
 */
#pragma once

#include <functional>
#include <string>

#include "host/java/JavaTable.h"

namespace sorel::java::native {

// Any Java call or field, on the UI thread and waited for. What fails there is thrown here.
class PluginBase {
public:
    template <class T = void, class... Args>
    static T CallStatic(const host::JavaClass& javaClass, const std::string& method, const Args&... args) {
        // The lambda borrows its arguments by reference, so OnUiThread must not return before it
        // has run.
        return Run<T>([&] { return host::JavaTable::Call(javaClass.name + "#" + method, {host::JavaValue(args)...}); });
    }
    template <class T = void, class... Args>
    static T Call(const Ref<host::JavaObject>& object, const std::string& method, const Args&... args) {
        return Run<T>([&] {
            // The object goes first in the argument list, ahead of the method's own arguments.
            return host::JavaTable::Call(object->ClassName() + "#" + method,
                                         {host::JavaValue(object), host::JavaValue(args)...});
        });
    }
    template <class T>
    static T GetStatic(const host::JavaClass& javaClass, const std::string& field) {
        // A field is read as a call without arguments, so it shares its key with a method of the
        // same name.
        return CallStatic<T>(javaClass, field);
    }
    template <class T>
    static T Get(const Ref<host::JavaObject>& object, const std::string& field) {
        return Call<T>(object, field);
    }

private:
    static host::JavaValue OnUiThread(const std::function<host::JavaValue()>& call);

    template <class T>
    static T Run(const std::function<host::JavaValue()>& call) {
        const host::JavaValue value = OnUiThread(call);
        if constexpr (!std::is_void_v<T>) return value.As<T>();
    }
};

}  // namespace sorel::java::native
