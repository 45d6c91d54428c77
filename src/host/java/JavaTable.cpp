/*
 * Finds a C++ function by its "class#method" key in one sorted map and runs it. The first Bind or
 * Call fills the map, and functions set before that win over the built-in ones. The template calls
 * build their key in an Invocation, which borrows its buffers from one shared spare.
 */
#include "host/java/JavaTable.h"

#include <map>
#include <mutex>

#include "host/java/JavaClassTable.h"

namespace sorel::host {
namespace {

using Methods = std::map<std::string, JavaTable::Method>;

Methods& AllMethods() {
    static Methods& methods = *new Methods;
    return methods;
}

const Methods& Filled() {
    [[maybe_unused]] static const bool filled = [] {
        // Set aside first, as the Add functions may write the same names, and put back after them.
        // None of those may call Bind or Call, which would enter this initialisation again.
        const Methods replaced = AllMethods();
        AddActivity();
        AddAdMobView();
        AddBuild();
        AddCustomTabs();
        AddGamePlugin();
        AddGles20();
        AddIntent();
        AddInterstitial();
        AddLocale();
        AddPluginApplications();
        AddPluginConfig();
        AddPluginFonts();
        AddPluginUtility();
        AddRuntime();
        AddTimeZone();
        for (const auto& [name, method] : replaced) AllMethods()[name] = method;
        return true;
    }();
    return AllMethods();
}

// Never destroyed, since a call may come while the program ends.
struct Spare {
    std::mutex mutex;
    std::string name;
    JavaArguments arguments;

    // Held for the swap only, not for the call. A nested call finds the spare empty and allocates
    // for itself.
    void Swap(std::string& otherName, JavaArguments& otherArguments) {
        const std::lock_guard hold(mutex);
        name.swap(otherName);
        arguments.swap(otherArguments);
    }
};

Spare& TheSpare() {
    static Spare& spare = *new Spare;
    return spare;
}

}  // namespace

JavaTable::Invocation::Invocation(const std::string& className, std::string_view method) {
    TheSpare().Swap(name_, arguments_);
    name_.assign(className).append("#").append(method);
}

JavaTable::Invocation::~Invocation() {
    // Cleared before it goes back, so that the spare keeps no Java object alive and the next call
    // starts without arguments.
    arguments_.clear();
    TheSpare().Swap(name_, arguments_);
}

JavaClass JavaTable::Bind(const std::string& className) {
    // The first key not below "X#" belongs to X if X has any function; the "#" keeps longer class
    // names from matching.
    const auto first = Filled().lower_bound(className + "#");
    if (first == Filled().end() || !first->first.starts_with(className + "#")) {
        throw JavaException("There is no Java class " + className + ".");
    }
    return {className};
}

JavaValue JavaTable::Call(const std::string& name, const JavaArguments& arguments) {
    const auto method = Filled().find(name);
    if (method == Filled().end()) throw JavaException("There is no Java method " + name + ".");
    return method->second(arguments);
}

void JavaTable::Set(const std::string& name, Method method) { AllMethods()[name] = std::move(method); }

}  // namespace sorel::host
