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
        std::string positive;  // the buttons' labels
        std::string negative;
        int maxLength = 0;  // characters; 0 or less for no limit
    };

    static void Open(const Request& request);
    static bool IsOpen();
    static void WaitForEnd();  // no pass of the application runs meanwhile

    // Afterwards.
    static bool IsConfirmed();  // by the positive button
    static std::string Text();

    // What the next entry gets at once, without a person. None leaves it with the negative button.
    static void Answer(std::optional<std::string> text);

    // For the screen: shows the panel over the last finished picture; false when there is none.
    static bool Show();
};

}  // namespace sorel::host
