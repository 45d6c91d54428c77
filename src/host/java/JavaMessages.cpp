/*
 * Keeps one receiver for each pair of object and message, and delivers a text from a routine of
 * the loop instead of inside Send.
 */
#include "host/java/JavaMessages.h"

#include <map>

#include "host/Loop.h"

namespace sorel::host {
namespace {

using Receivers = std::map<std::pair<std::string, std::string>, JavaMessages::Receiver>;

Receivers& All() {
    static Receivers& receivers = *new Receivers;
    return receivers;
}

}  // namespace

void JavaMessages::Listen(const std::string& object, const std::string& message, Receiver receiver) {
    All()[{object, message}] = std::move(receiver);
}

void JavaMessages::Send(const std::string& object, const std::string& message, const std::string& text) {
    // Captures the three texts by value, since the caller's references may be gone when the
    // routine runs.
    Loop::GetInstance().StartRoutine([=] {
        // A copy, since a receiver may listen anew.
        if (const Receiver receiver = All()[{object, message}]) receiver(text);
        return false;
    });
}

}  // namespace sorel::host
