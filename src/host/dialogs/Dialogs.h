#pragma once

#include <string>
#include <vector>

namespace sorel::host {

// The device's message boxes. A box holds its caller until it is answered; meanwhile no pass of the application runs.
class Dialogs {
public:
    enum Type { INFO, WARNING, ERROR, YES_NO, YES_NO_CANCEL };
    enum Button { OK = 1, CANCEL = 2, YES = 4, NO = 8 };

    // The button that was pressed. Labels of its own are separated by ','; empty for the usual ones. Once the window
    // was closed, every box answers itself with the button that refuses.
    static int Show(int type, const std::string& title, const std::string& message, const std::string& buttons = {});

    // A box without anybody to answer it takes the next of these buttons, and where there is none OK, NO or CANCEL by
    // its type.
    static void Answer(std::vector<int> buttons);
    // From now on a box without a scripted answer throws an InvalidOperationException.
    static void ExpectNone();

    static void Close();                     // the window was closed: answers the open box and all later ones
    static bool IsClosed();                  // nobody can be asked any more
    static void SetJapanese(bool japanese);  // the language of the usual buttons
    static bool IsJapanese();
};

}  // namespace sorel::host
