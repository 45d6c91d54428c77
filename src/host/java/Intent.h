#pragma once

#include <map>
#include <string>

#include "host/java/JavaValue.h"

namespace sorel::host {

// What one application asks of another.
struct Intent : JavaObject {
    static constexpr const char* CLASS = "android.content.Intent";

    Intent() : JavaObject(CLASS) {}

    std::string action;
    std::string type;
    std::string package;
    std::string activity;
    int flags = 0;
    std::map<std::string, JavaValue> extras;
    Ref<Intent> target;  // of a chooser
};

// An object that is only a text: an address, a file.
struct JavaText : JavaObject {
    JavaText(std::string className, std::string value) : JavaObject(std::move(className)), text(std::move(value)) {}

    std::string text;
};

}  // namespace sorel::host
