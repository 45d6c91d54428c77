#pragma once

#include <algorithm>
#include <string_view>

namespace sorel::host {

// The axes of a pad in the order of the system's numbers for them, under the names that the system asks for.
enum PadAxis { LEFT_X, LEFT_Y, RIGHT_X, RIGHT_Y, LEFT_TRIGGER, RIGHT_TRIGGER, CROSS_X, CROSS_Y, PAD_AXIS_COUNT };

inline constexpr std::string_view PAD_AXIS_NAMES[PAD_AXIS_COUNT] = {"leftstick1horizontal",
                                                                    "leftstick1vertical",
                                                                    "joystick1_right_trigger",
                                                                    "rightstick1horizontal",
                                                                    "axis13",
                                                                    "axis12",
                                                                    "rightstick1vertical",
                                                                    "dpad1_horizontal"};

}  // namespace sorel::host
