#pragma once

#include <functional>
#include <memory>
#include <string>

#include "server/Request.h"

namespace sorel::server {

// A certificate for 127.0.0.1 that signs itself, with its key. It lies in a temporary file while this lives.
class Certificate {
public:
    Certificate();
    ~Certificate();
    Certificate(const Certificate&) = delete;
    Certificate& operator=(const Certificate&) = delete;

    const std::string& File() const { return file_; }

private:
    std::string file_;
};

// Takes https requests on threads of its own for as long as it lives.
class Listener {
public:
    Listener(int port, const Certificate& certificate, std::function<Reply(const Request&)> serve);
    ~Listener();

private:
    struct Inside;
    std::unique_ptr<Inside> inside_;
};

}  // namespace sorel::server
