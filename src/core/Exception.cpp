#include "core/Exception.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <cstdlib>
#include <memory>

#include "core/TypeName.h"

namespace sorel {
namespace {

std::string Demangle(const char* name) {
    int status = 0;
    std::unique_ptr<char, decltype(&std::free)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status), &std::free);
    return status == 0 ? text.get() : name;
}

}  // namespace

std::string TypeName(const std::type_info& type) {
    std::string name = Demangle(type.name());
    const size_t colon = name.rfind("::");
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

Exception::Exception(std::string message, std::exception_ptr cause)
    : message_(std::move(message)), cause_(std::move(cause)), frameCount_(backtrace(frames_, MAX_FRAMES)) {}

std::string Exception::TypeName() const { return sorel::TypeName(typeid(*this)); }

std::string Exception::StackTrace() const {
    std::string text;
    for (int i = 1; i < frameCount_; i++) {
        Dl_info info;
        if (dladdr(frames_[i], &info) != 0 && info.dli_sname != nullptr)
            text += "  at " + Demangle(info.dli_sname) + "\n";
    }
    return text;
}

std::string Exception::ToString() const {
    std::string text = TypeName();
    if (!message_.empty()) text += ": " + message_;
    if (cause_) text += " (" + Describe(cause_) + ")";
    return text;
}

std::string Describe(const std::exception& error) {
    if (const auto* own = dynamic_cast<const Exception*>(&error)) return own->ToString();
    return TypeName(typeid(error)) + ": " + error.what();
}

std::string Describe(const std::exception_ptr& error) {
    if (!error) return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return Describe(e);
    } catch (...) {
        return "unknown failure";
    }
}

void ThrowNullReference() { throw NullReferenceException("A reference is null where an object is needed."); }

void ThrowIndexOutOfRange(long long index, long long size) {
    throw IndexOutOfRangeException(fmt::format("Index {} is outside an array of {}.", index, size));
}

void ThrowArgumentOutOfRange(long long value, long long limit) {
    throw ArgumentOutOfRangeException(fmt::format("Argument {} is out of range (limit {}).", value, limit));
}

}  // namespace sorel
