#pragma once

#include <exception>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::system {

// What the support form and the client's own transfers have in common. The requests block, and raise their failures.
class SupportDesk {
public:
    static constexpr int LARGEST_FILE = 64 << 20;  // hundreds of times a save

    struct Refusal : IOException {
        static constexpr int NO_SUCH_FILE = -200;
        explicit Refusal(int number)
            : IOException("The support server refuses: " + std::to_string(number)), code(number) {}
        int code;
    };

    // A file that waits on the server; without an inquiry code it is "save.bin".
    SupportDesk(int version, const std::string& code);
    int AskSize() const;
    void Fetch(Bytes& file, int position, int length) const;  // into its place
    void Delete() const;

    static std::string TimeStamp();                              // "2024.03.07_09.05.02", by the device's clock
    static std::string Report(const std::exception_ptr& error);  // the request that failed last, then that failure

private:
    Bytes Load(const std::string& query) const;

    std::string url_;
    std::string file_;
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::SupportDesk;
}
