#pragma once

#include "core/Exception.h"

namespace sorel::varnu::util {

// A failure with a message for the player beside the technical one.
class VarnuException : public Exception {
public:
    explicit VarnuException(std::string displayMessage);
    VarnuException(std::string message, std::string displayMessage, std::exception_ptr cause = nullptr);

    const std::string& DisplayMessage() const { return displayMessage_; }

private:
    std::string displayMessage_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::VarnuException;
}
