#pragma once

#include <optional>
#include <string>

#include "core/Array.h"
#include "graphics/Graphics.h"

namespace sorel::game {

// A page that fills the screen with an error's text and offers to send the save. The game doesn't open it.
class ErrorPage {
public:
    enum : int { SEND_WAITING = 0, SEND_RUNNING = 1 };

    void Draw(const std::optional<std::string>& err, bool copy = false);  // a frame of its own, outside the forms
    void Paint(Graphics& g, const std::optional<std::string>& err, bool copy);

    // Sends one piece of a file to a script whose address has a query already. It blocks.
    static void Post(const std::string& url, const std::string& file, const std::string& index, const std::string& date,
                     const Bytes& data);
    static std::string GetPostUrl(const std::string& url, const std::string& file, const std::string& index,
                                  const std::string& date);

    int sendState_ = SEND_WAITING;
};

}  // namespace sorel::game
