#pragma once

#include <exception>
#include <string>

namespace sorel {

// The base of every failure that code may catch and survive. Code that swallows errors catches
// const std::exception&, so that the libraries' own failures are caught too.
class Exception : public std::exception {
public:
    explicit Exception(std::string message = {}, std::exception_ptr cause = nullptr);

    const char* what() const noexcept override { return message_.c_str(); }
    const std::string& Message() const { return message_; }
    const std::exception_ptr& Cause() const { return cause_; }

    std::string TypeName() const;    // without namespaces
    std::string StackTrace() const;  // where it was raised, one function a line

    // Type, message and cause in one line. Overridden by kinds that show something else.
    virtual std::string ToString() const;

private:
    static constexpr int MAX_FRAMES = 24;

    std::string message_;
    std::exception_ptr cause_;
    void* frames_[MAX_FRAMES];
    int frameCount_;
};

// The text of any failure: ToString of an Exception, else its type and what().
std::string Describe(const std::exception& error);
std::string Describe(const std::exception_ptr& error);

struct NullReferenceException : Exception {
    using Exception::Exception;
};
struct IndexOutOfRangeException : Exception {
    using Exception::Exception;
};
struct ArgumentException : Exception {
    using Exception::Exception;
};
struct ArgumentOutOfRangeException : ArgumentException {
    using ArgumentException::ArgumentException;
};
struct InvalidCastException : Exception {
    using Exception::Exception;
};
struct InvalidOperationException : Exception {
    using Exception::Exception;
};
struct NotSupportedException : Exception {
    using Exception::Exception;
};
struct FormatException : Exception {
    using Exception::Exception;
};
struct OverflowException : Exception {
    using Exception::Exception;
};
struct IOException : Exception {
    using Exception::Exception;
};
struct EndOfStreamException : IOException {
    using IOException::IOException;
};

// Ends a worker thread that sleeps or waits after the application has terminated. It is no std::exception, so
// nothing that swallows errors stops it; a catch (...) has to throw it on.
struct ThreadAbort {};

// The throwing half of the checked accesses, kept out of line.
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowIndexOutOfRange(long long index, long long size);
[[noreturn]] void ThrowArgumentOutOfRange(long long value, long long limit);

}  // namespace sorel
