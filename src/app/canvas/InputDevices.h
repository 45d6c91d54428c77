#pragma once

namespace sorel::varnu::ui {

// The device that the player used last.
enum class InputDevices { Unknown = 0, Touch = 1, Keyboard = 2, Mouse = 3, Joystick = 4 };

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::InputDevices;
}
