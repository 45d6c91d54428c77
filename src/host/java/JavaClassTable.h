#pragma once

#include <string>
#include <type_traits>
#include <utility>

#include "host/java/JavaTable.h"

namespace sorel::host {

// The functions of one Java class. Each is a plain C++ function; what crosses the bridge is taken apart by its types,
// and a call with other arguments fails.
class JavaClassTable {
public:
    explicit JavaClassTable(std::string name) : name_(std::move(name)) {}

    template <class Body>
    JavaClassTable& Add(const std::string& method, Body body) {
        const std::string name = name_ + "#" + method;
        JavaTable::Set(name, Wrap(name, body, &Body::operator()));
        return *this;
    }

private:
    template <class T>
    struct Taker {
        static T Take(const JavaValue& value) { return value.As<T>(); }
    };
    template <class T>
    struct Taker<Ref<T>> {
        static Ref<T> Take(const JavaValue& value) { return value.As<Ref<JavaObject>>().template Cast<T>(); }
    };

    template <class Body, class Result, class... Args>
    static JavaTable::Method Wrap(const std::string& name, Body body, Result (Body::*)(Args...) const) {
        return [name, body](const JavaArguments& arguments) -> JavaValue {
            if (arguments.size() != sizeof...(Args)) {
                throw JavaException("Wrong number of arguments for the Java method " + name + ".");
            }
            return [&]<size_t... I>(std::index_sequence<I...>)->JavaValue {
                if constexpr (std::is_void_v<Result>) {
                    body(Taker<std::remove_cvref_t<Args>>::Take(arguments[I])...);
                    return {};
                } else {
                    return body(Taker<std::remove_cvref_t<Args>>::Take(arguments[I])...);
                }
            }
            (std::index_sequence_for<Args...>());
        };
    }

    std::string name_;
};

// What the device's classes are, each in a file of its own.
void AddAdMobView();
void AddActivity();
void AddBuild();
void AddCustomTabs();
void AddGamePlugin();
void AddGles20();
void AddIntent();
void AddInterstitial();
void AddLocale();
void AddPluginApplications();
void AddPluginConfig();
void AddPluginFonts();
void AddPluginUtility();
void AddRuntime();
void AddTimeZone();

}  // namespace sorel::host
