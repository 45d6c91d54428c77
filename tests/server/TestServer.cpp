/*
 * Answers the game's requests over https on a loopback port and remembers what came in. Serve
 * records a request, has Dispatch choose and run an answer, then tells the listener. Answers given
 * by a test go before the scripts that registered themselves. One recursive mutex guards requests,
 * answers and states, so scripts run one at a time and may call back into the server.
 */
#include "server/TestServer.h"

#include <arpa/inet.h>
#include <unistd.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include "host/Settings.h"
#include "server/Listener.h"

namespace sorel::server {
namespace {

constexpr int ERROR_CHECK_SUM = 3;
constexpr int ERROR_PARAM_MISSING = 5;

struct Entry {
    std::string pathEnd;
    Script::Run run;
    Script::Form form = Script::RAW;
    bool once = false;
};

// A static inside a function is made at the first call, so Script constants can register from
// other files, whatever order their statics are made in.
std::vector<Entry>& Registered() {
    static std::vector<Entry> scripts;
    return scripts;
}

// For "/a/b.csv" both "" and ".csv" fit, and the latter wins with 4 characters against 0. Null if
// nothing fits.
const Entry* FindScript(const std::string& path) {
    const Entry* best = nullptr;
    for (const Entry& script : Registered()) {
        if (path.ends_with(script.pathEnd) && (!best || script.pathEnd.size() > best->pathEnd.size())) best = &script;
    }
    return best;
}

// The check values count for both forms, and for a test's answers too, since those also run
// through here. Such answers have the form RAW and so accept a plain query.
Reply Run(const Entry& script, const Request& request, TestServer& server) {
    if (!request.sound) return Reply::Error(ERROR_CHECK_SUM, "A check value is wrong.");
    if (script.form == Script::SCRAMBLED && !request.scrambled) return Reply::Error(ERROR_PARAM_MISSING, "No query.");
    return script.run(request, server);
}

}  // namespace

// A socket that is bound but doesn't listen keeps others from being given its port, and lets the server share it.
Port::Port(int number) : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // Must be set before bind. On Linux, sockets that all have this option can bind the same port
    // while none of them listens.
    const int on = 1;
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address = {.sin_family = AF_INET, .sin_port = htons(number), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    // For number 0 the system picks a free port, and getsockname writes the picked one over the 0
    // in the address.
    if (bind(socket_, any, size) != 0 || getsockname(socket_, any, &size) != 0) {
        throw std::runtime_error("The port " + std::to_string(number) + " isn't free.");
    }
    number_ = ntohs(address.sin_port);
}

Port::~Port() { close(socket_); }

Script::Script(const std::string& pathEnd, Form form, Run run) {
    Registered().push_back({pathEnd, std::move(run), form});
}

// Members are destroyed from the last to the first: the listener goes before the mutex and the
// lists that its calls use, and the port is let go after them.
struct TestServer::Inside {
    explicit Inside(int number) : port(number) {}

    Port port;
    Certificate certificate;
    // Recursive because Serve holds it while Dispatch, and State or Dispatch called from a script,
    // lock it again on the same thread.
    std::recursive_mutex mutex;
    std::vector<Entry> answers;  // the last given first
    std::vector<Request> requests;
    std::function<void(const Request&, const Reply&)> heard;
    // One object for each type; the shared_ptr<void> remembers how to delete the real type.
    std::map<std::type_index, std::shared_ptr<void>> states;
    std::optional<Listener> listener;
};

// The temporary Port lives until the other constructor is done, so its number is still held when
// Inside binds it too.
TestServer::TestServer() : TestServer(Port()) {}

TestServer::TestServer(const Port& port) : inside_(std::make_unique<Inside>(port.Number())) {
    // Clients that heed the proxy variables would otherwise send requests for this address to a
    // proxy. The 1 replaces a value already set.
    setenv("no_proxy", "127.0.0.1", 1);
    Start();
}

// Ends the listener while inside_ is still whole, as its callback goes through inside_.
TestServer::~TestServer() { Stop(); }

// Number and certificate stay the same over a stop, so settings handed out before still lead here.
void TestServer::Start() {
    inside_->listener.emplace(inside_->port.Number(), inside_->certificate,
                              [this](const Request& request) { return Serve(request); });
}

void TestServer::Stop() { inside_->listener.reset(); }

std::string TestServer::Host() const { return "127.0.0.1:" + std::to_string(inside_->port.Number()); }

Fields TestServer::Settings() const {
    Fields settings = {{"trusted-certificate", inside_->certificate.File()}};
    for (const char* name : {"game-server", "spreadsheet-server"}) settings[name] = Host();
    for (const char* name :
         {"account-server", "account-server-development", "notification-server", "notification-server-development"}) {
        settings[name] = Url("");
    }
    return settings;
}

void TestServer::Use() const {
    for (const auto& [name, value] : Settings()) host::Settings::Set(name, value);
}

Reply TestServer::Serve(const Request& request) {
    const std::lock_guard hold(inside_->mutex);
    // Recorded before the answer is made, so a script that asks for the Requests finds its own
    // among them.
    inside_->requests.push_back(request);
    const Reply reply = Dispatch(request);
    if (inside_->heard) inside_->heard(request, reply);
    return reply;
}

Reply TestServer::Dispatch(const Request& request) {
    const std::lock_guard hold(inside_->mutex);
    std::vector<Entry>& answers = inside_->answers;
    const auto given = std::ranges::find_if(answers, [&](const Entry& e) { return request.path.ends_with(e.pathEnd); });
    Reply reply = Reply::Status(404);
    if (given != answers.end()) {
        // A copy, because erasing ends the entry and the script may itself change the answers. A
        // single answer is taken out before it runs, so a nested Dispatch can't meet it again.
        const Entry answer = *given;
        if (answer.once) answers.erase(given);
        reply = Run(answer, request, *this);
    } else if (const Entry* const script = FindScript(request.path)) {
        reply = Run(*script, request, *this);
    }
    return reply;
}

void TestServer::Answer(const std::string& pathEnd, Script::Run run) {
    const std::lock_guard hold(inside_->mutex);
    // Put in front, where Dispatch looks first. An older answer for the same path stays behind it
    // and holds again once a single one is used up.
    inside_->answers.insert(inside_->answers.begin(), {pathEnd, std::move(run)});
}

void TestServer::Answer(const std::string& pathEnd, const Reply& reply) {
    Answer(pathEnd, [reply](const Request&, TestServer&) { return reply; });
}

void TestServer::AnswerOnce(const std::string& pathEnd, const Reply& reply) {
    // Held over both steps, so that no request comes between them and finds an answer that isn't
    // yet marked as single.
    const std::lock_guard hold(inside_->mutex);
    Answer(pathEnd, reply);
    inside_->answers.front().once = true;
}

void TestServer::AnswerAsUsual() {
    const std::lock_guard hold(inside_->mutex);
    inside_->answers.clear();
}

// A copy, which later requests don't change. The empty end fits every path and so gives them all.
std::vector<Request> TestServer::Requests(const std::string& pathEnd) const {
    const std::lock_guard hold(inside_->mutex);
    std::vector<Request> found = inside_->requests;
    std::erase_if(found, [&](const Request& request) { return !request.path.ends_with(pathEnd); });
    return found;
}

std::string TestServer::Scripts() const {
    std::string names;
    for (const Request& request : Requests()) names += (names.empty() ? "" : " ") + request.script;
    return names;
}

void TestServer::ForgetRequests() {
    const std::lock_guard hold(inside_->mutex);
    inside_->requests.clear();
}

void TestServer::Listen(std::function<void(const Request&, const Reply&)> listener) {
    const std::lock_guard hold(inside_->mutex);
    inside_->heard = std::move(listener);
}

void* TestServer::FindState(std::type_index type, const std::function<std::shared_ptr<void>()>& make) {
    const std::lock_guard hold(inside_->mutex);
    // The first use makes an empty slot, which the next line fills. Later calls give the same
    // object, so changes to it last.
    std::shared_ptr<void>& state = inside_->states[type];
    if (!state) state = make();
    return state.get();
}

}  // namespace sorel::server
