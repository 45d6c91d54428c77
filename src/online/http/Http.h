#pragma once

#include <atomic>
#include <string>

#include "online/http/HttpObject.h"

namespace sorel::varnu::io {

// Requests to a server's scripts, as HttpObject makes them. They block, so they belong on a worker. The error accessors
// tell of the calling thread's last request: read them on that worker.
class Http {
public:
    enum : int { HTTP_OK = 0, HTTP_NOMYMENU = -1, HTTP_NG = -98, HTTP_PERMISSION = -99 };

    // What one request wants otherwise than all the others.
    struct Options {
        bool retry = false;  // as IsRetryEnable
        bool postMark = true;
    };
    inline static std::atomic<bool> IsRetryEnable = false;

    static Chunks Connect(const std::string& url, const Body& send, bool check, bool split, Options options);
    static Chunks Connect(const std::string& url, const Body& send, bool check, bool split);
    static Bytes Connect(const std::string& url, const Body& send, bool check);
    static void Interrupt();  // every running request

    static std::string GetHttpsUrl(std::string url);

    // A thread that has sent nothing is told of another one's request; before the first of all, 0 and empty texts.
    static int GetErrorCode();
    static std::string GetErrorText();
    static std::string GetErrorText2();
    static std::string GetErrorUrl();
    static int PopErrorCode();
    static std::string PopErrorText();
    static std::string PopErrorUrl();
};

}  // namespace sorel::varnu::io

namespace sorel {
using varnu::io::Http;
}
