#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <string>

#include "core/Array.h"

namespace sorel::varnu::io {

using Chunks = Array<Bytes>;        // the payload of a reply
using Body = std::optional<Bytes>;  // none makes a GET; an empty one is still a POST

// One exchange with a server's script at a time, on a worker; the host's request is made, polled and read on the UI
// thread. A failure is raised, and its code, text and address stay readable from any thread.
class HttpObject {
public:
    explicit HttpObject(bool retryEnable) : IsRetryEnable(retryEnable) {}

    // With check the reply has to begin with "OK" and a line end; with split it is cut into chunks that have their
    // length before them. Without split there is always exactly one.
    Chunks Connect(const std::string& url, const Body& send, bool check, bool split);
    Bytes Connect(const std::string& url, const Body& send, bool check) { return Connect(url, send, check, false)[0]; }
    Chunks _connect(std::string url, const Body& send, bool check, bool split);  // never asks for a retry

    void Interrupt();  // from any thread; the exchange fails at its next poll
    bool IsConnect() const { return connecting_; }

    int GetErrorCode() const;
    std::string GetErrorText() const;   // the server's, else a word on the network
    std::string GetErrorText2() const;  // the whole error reply
    std::string GetErrorUrl() const;
    int PopErrorCode();
    std::string PopErrorText();
    std::string PopErrorUrl();

    static std::string GetTimeStampParam();
    static Chunks CutChunks(std::span<const uint8_t> payload, bool split);

    bool IsRetryEnable;    // the player is asked whether to repeat a request that didn't get through
    bool PostMark = true;  // off: the body goes without the end mark, whatever Config says

private:
    struct Failure {
        int code = 0;
        std::optional<std::string> text;
        std::string reply;
        std::string url;
    };

    Bytes Exchange(const std::string& url, const Body& body);
    std::span<const uint8_t> CheckHeader(const Bytes& reply);
    [[noreturn]] void RaiseErrorReply(const Bytes& reply, int headerSize);

    mutable std::mutex mutex_;  // of failure_
    Failure failure_;
    std::atomic<bool> connecting_ = false;
    std::atomic<bool> interrupted_ = false;
    bool askRetry_ = false;
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::Body;
using varnu::io::Chunks;
using varnu::io::HttpObject;
}  // namespace sorel
