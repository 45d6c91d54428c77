#pragma once

namespace sorel::host {

// The codes of keys and pad buttons. Printable keys have the code of their lower-case character.
struct HostKey {
    enum Code {
        NONE = 0,
        BACKSPACE = 8,
        TAB = 9,
        RETURN = 13,
        ESCAPE = 27,  // also the device's back key
        SPACE = 32,
        DELETE = 127,
        KEYPAD_0 = 256,  // to 265 for 9
        KEYPAD_PERIOD = 266,
        KEYPAD_DIVIDE = 267,
        KEYPAD_MULTIPLY = 268,
        KEYPAD_MINUS = 269,
        KEYPAD_PLUS = 270,
        KEYPAD_ENTER = 271,
        KEYPAD_EQUALS = 272,
        UP = 273,
        DOWN = 274,
        RIGHT = 275,
        LEFT = 276,
        INSERT = 277,
        HOME = 278,
        END = 279,
        PAGE_UP = 280,
        PAGE_DOWN = 281,
        F1 = 282,  // to 293 for F12
        F6 = 287,
        F11 = 292,
        F12 = 293,
        RIGHT_SHIFT = 303,
        LEFT_SHIFT = 304,
        RIGHT_CONTROL = 305,
        LEFT_CONTROL = 306,
        PAD_BUTTON_0 = 400,  // to 419 for button 19
        LIMIT = 420
    };
};

}  // namespace sorel::host
