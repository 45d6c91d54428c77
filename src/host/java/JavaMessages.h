#pragma once

#include <functional>
#include <string>

namespace sorel::host {

// The way back from the Java side: texts sent to a receiver by name. For the UI thread only.
class JavaMessages {
public:
    using Receiver = std::function<void(const std::string& text)>;

    static void Listen(const std::string& object, const std::string& message, Receiver receiver);
    // Arrives after the frame's update. Without a receiver it is lost.
    static void Send(const std::string& object, const std::string& message, const std::string& text);
};

}  // namespace sorel::host
