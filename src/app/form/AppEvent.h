#pragma once

#include <string>
#include <utility>
#include <vector>

namespace sorel::varnu::ui {

enum class AppEventType { Hidden = 0, Sleep = 1, Browser = 2, Exit = 3, Resume = 4 };

// What happens to the whole application, handed down the form stack.
struct AppEvent {
    AppEventType Type;
    std::vector<std::string> Args;  // the page of a Browser event; else empty

    explicit AppEvent(AppEventType type, std::vector<std::string> args = {}) : Type(type), Args(std::move(args)) {}
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::AppEvent;
using varnu::ui::AppEventType;
}  // namespace sorel
