/*
 * An Exception with status codes from 0 to 4 beside it; GetStatus answers -1 for every instance,
 * which is none of them.
 */
#pragma once

#include "core/Exception.h"

namespace sorel::varnu::ui {

struct UIException : Exception {
    static constexpr int UNDEFINED = 0;
    static constexpr int ILLEGAL_STATE = 1;
    static constexpr int NO_RESOURCES = 2;
    static constexpr int BUSY_RESOURCE = 3;
    static constexpr int UNSUPPORTED_FORMAT = 4;

    using Exception::Exception;
    int GetStatus() const { return -1; }
};

}  // namespace sorel::varnu::ui

namespace sorel {
using varnu::ui::UIException;
}
