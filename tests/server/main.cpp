// The test server, run by hand: system_server [PORT] > settings, with the log of requests on the error output.
#include <fmt/format.h>
#include <signal.h>

#include <cstdlib>

#include "server/TestServer.h"

int main(int argc, char** argv) {
    using namespace sorel::server;
    sigset_t ending;
    sigemptyset(&ending);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&ending, signal);
    // Blocked before the server is made, as threads inherit the mask: the signals then wait for
    // sigwait below instead of ending the process.
    pthread_sigmask(SIG_BLOCK, &ending, nullptr);
    try {
        // Without an argument, or with one that isn't a number, this is 0 and a free port is
        // taken.
        TestServer server(Port(argc > 1 ? std::atoi(argv[1]) : 0));
        server.Listen([&](const Request& request, const Reply& reply) {
            fmt::print(stderr, "{} -> {}, {} bytes\n", request.ToString(), reply.status, reply.body.size());
            // Keeps the list from growing through a long run.
            server.ForgetRequests();
        });
        fmt::print("# These lines in the file \"settings\" beside the game make it use this server.\n");
        for (const auto& [name, value] : server.Settings()) fmt::print("{} = {}\n", name, value);
        // Output into a file is buffered, and the settings must be there while the server waits.
        std::fflush(stdout);
        int signal = 0;
        sigwait(&ending, &signal);
        return EXIT_SUCCESS;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return EXIT_FAILURE;
    }
}
