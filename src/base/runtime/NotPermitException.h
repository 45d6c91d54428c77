#pragma once

#include "base/runtime/VarnuException.h"

namespace sorel::varnu::util {

// The device refuses something that the game needs. Its text is that of the cause, for the log.
class NotPermitException : public VarnuException {
public:
    enum class PermissionType { Storage };

    // Tells the player what to do, and the technical message.
    NotPermitException(PermissionType type, const std::string& message, std::exception_ptr cause = nullptr);
    NotPermitException(PermissionType type, std::string message, std::string displayMessage, std::exception_ptr cause);

    PermissionType Type() const { return type_; }
    std::string ToString() const override;

private:
    PermissionType type_;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::NotPermitException;
}
