#pragma once

#include <optional>
#include <string>

namespace sorel::host {

// The device's text entry: a panel over the picture that takes all keys and pointers while it is open. Frames go on.
class TextEntry {
public:
    struct Request {
        std::string title;
        std::string text;
        int mode = 0;
        std::string positive;
        std::string negative;
        int maxLength = 0;  // characters; 0 or less for no limit
    };

    static void Open(const Request& request);
    static bool IsOpen();
    static std::optional<std::string> Result();  // none when it was left with the negative button

    static void Answer(std::optional<std::string> text);  // what the next entry gets, without a person
};

}  // namespace sorel::host
