/*
 * Keeps the player's text beside the base exception; the form with one argument hands the base no
 * message or cause.
 */
#include "base/runtime/VarnuException.h"

namespace sorel::varnu::util {

VarnuException::VarnuException(std::string displayMessage) : displayMessage_(std::move(displayMessage)) {}

VarnuException::VarnuException(std::string message, std::string displayMessage, std::exception_ptr cause)
    : Exception(std::move(message), std::move(cause)), displayMessage_(std::move(displayMessage)) {}

}  // namespace sorel::varnu::util
