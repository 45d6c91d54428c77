#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "server/Request.h"

namespace sorel::server {

class TestServer;

// A free port of 127.0.0.1, kept for as long as this lives. A test with several starts of the program makes one first,
// and a server on it within each start: what waits in a record names its port.
class Port {
public:
    explicit Port(int number = 0);
    ~Port();
    Port(const Port&) = delete;
    Port& operator=(const Port&) = delete;

    int Number() const { return number_; }

private:
    int socket_;
    int number_;
};

// A script registers itself for the end of a path, with a constant in a file of scripts/:
//     const Script TIME(GAME_SCRIPTS + "time.php", Script::SCRAMBLED, [](const Request&, TestServer&) { return …; });
// The longest end that fits wins; "" takes what no other does. Scripts run one at a time.
struct Script {
    enum Form { SCRAMBLED, RAW };  // a scrambled one refuses a plain query and wrong check values
    using Run = std::function<Reply(const Request& request, TestServer& server)>;
    Script(const std::string& pathEnd, Form form, Run run);
};
inline const std::string GAME_SCRIPTS = "/android/gm36/cgi/";
inline const std::string COMMON_SCRIPTS = "/com/cgi/";

// All the makers' servers in one, over https. Tests of the running game use it through game/online/ServedGame.h.
class TestServer {
public:
    TestServer();
    explicit TestServer(const Port& port);
    ~TestServer();

    std::string Host() const;  // "127.0.0.1:port"
    std::string Url(const std::string& path = "/") const { return "https://" + Host() + path; }
    Fields Settings() const;  // those that lead the game here
    void Use() const;         // sets them for this run

    void Stop();  // connections are refused until it is started again
    void Start();

    // Faults and other answers, in place of the script with that path's end. The last one given holds.
    void Answer(const std::string& pathEnd, const Reply& reply);
    void Answer(const std::string& pathEnd, Script::Run run);
    void AnswerOnce(const std::string& pathEnd, const Reply& reply);
    void AnswerAsUsual();

    std::vector<Request> Requests(const std::string& pathEnd = {}) const;  // in the order of their arrival
    std::string Scripts() const;                                           // their names: "login.php counter.php"
    void ForgetRequests();
    void Listen(std::function<void(const Request&, const Reply&)> listener);

    Reply Dispatch(const Request& request);  // for a script that runs others: this one isn't among the Requests

    // What a group of scripts keeps, made at its first use. A test reads and changes it between requests.
    template <class T>
    T& State() {
        return *static_cast<T*>(FindState(typeid(T), [] { return std::make_shared<T>(); }));
    }

private:
    struct Inside;

    void* FindState(std::type_index type, const std::function<std::shared_ptr<void>()>& make);
    Reply Serve(const Request& request);

    std::unique_ptr<Inside> inside_;
};

}  // namespace sorel::server
