#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::host {

// One GET or POST, which goes on by itself while its owner polls it. Only http and https are spoken, and certificates
// are always checked. Without the setting "game-server" every request fails before it leaves the machine.
class WebRequest {
public:
    WebRequest(const std::string& url, const std::optional<Bytes>& post);
    ~WebRequest();

    bool IsDone();
    std::string Error() const;  // empty unless it has failed; a status of 400 or more is named by its number
    Bytes Reply() const;        // empty until it is done
    void Dispose();             // aborts it, any number of times

    // The virtual clock stands still during a transfer, so that tests repeat themselves. There a request takes exactly
    // this latency, and one that isn't answered within the patience (real time) counts as never answered.
    inline static std::atomic<int64_t> virtualLatencyMillis = 0;
    inline static std::atomic<int64_t> virtualPatienceMillis = 30'000;

private:
    struct Transfer;
    std::unique_ptr<Transfer> transfer_;
};

}  // namespace sorel::host
