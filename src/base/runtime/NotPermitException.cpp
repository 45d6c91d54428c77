/*
 * Builds the text a player reads when a permission is refused, with an instruction chosen by
 * permission type in front of the technical message, and takes the text for the log from the cause
 * when there is one.
 */
#include "base/runtime/NotPermitException.h"

#include "text/language/Language.h"

namespace sorel::varnu::util {
namespace {

std::string Advice(NotPermitException::PermissionType type) {
    return Language::LT(type == NotPermitException::PermissionType::Storage
                            ? "デバイスに設定済みのメインアカウントに切り替えてゲームを再起動してください。"
                            : "アプリの設定画面から「アプリの権限」をすべてオンにして再起動して下さい。");
}

}  // namespace

// The message is used twice, alone as the technical text and behind the advice, so it is copied.
NotPermitException::NotPermitException(PermissionType type, const std::string& message, std::exception_ptr cause)
    : NotPermitException(type, message, Advice(type) + "<br>" + message, std::move(cause)) {}

NotPermitException::NotPermitException(PermissionType type, std::string message, std::string displayMessage,
                                       std::exception_ptr cause)
    : VarnuException(std::move(message), std::move(displayMessage), std::move(cause)), type_(type) {}

std::string NotPermitException::ToString() const { return Cause() ? Describe(Cause()) : VarnuException::ToString(); }

}  // namespace sorel::varnu::util
