/*
 * Runs a small https server on the local machine for tests. Certificate writes a fresh key and a
 * certificate signed by it into one file, which the listener loads. The listener turns an incoming
 * GET or POST into a Request, hands it to the caller's function on a pool thread, and sends back
 * the Reply. That function can run on several threads at once, so it must guard the state it
 * shares.
 */
#include "server/Listener.h"

#include <httplib.h>
#include <openssl/pem.h>

#include <filesystem>
#include <future>

namespace sorel::server {
namespace {

constexpr long VALID_SECONDS = 30 * 86'400;
constexpr int THREADS = 6;

// The function that frees the object is part of the pointer and must be given when it is made.
template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

Owned<X509> Sign(EVP_PKEY* key) {
    Owned<X509> certificate(X509_new(), X509_free);
    X509* const x = certificate.get();
    X509_set_version(x, X509_VERSION_3);
    ASN1_INTEGER_set(X509_get_serialNumber(x), 1);
    // Starts 30 days in the past, so a client whose clock is behind still accepts it.
    X509_gmtime_adj(X509_getm_notBefore(x), -VALID_SECONDS);
    X509_gmtime_adj(X509_getm_notAfter(x), VALID_SECONDS);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                               reinterpret_cast<const unsigned char*>("Sorel test server"), -1, -1, 0);
    // Issuer and subject are the same, which makes it self-signed; the subject has to be filled in
    // first.
    X509_set_issuer_name(x, X509_get_subject_name(x));
    X509_set_pubkey(x, key);
    // Clients that connect to an address look for it here and not in the common name.
    const Owned<X509_EXTENSION> address(X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"),
                                        X509_EXTENSION_free);
    X509_add_ext(x, address.get(), -1);
    // Comes last, because the signature covers the fields set above.
    X509_sign(x, key, EVP_sha256());
    return certificate;
}

}  // namespace

Certificate::Certificate() : file_(std::filesystem::temp_directory_path() / "sorel-serverXXXXXX") {
    const Owned<EVP_PKEY> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    // mkstemp replaces the XXXXXX inside file_ itself, so file_ then holds the real name for File
    // and the destructor. If it fails, fdopen gets -1 and returns null.
    FILE* const file = fdopen(mkstemp(file_.data()), "w");
    if (file == nullptr) throw std::runtime_error("The certificate " + file_ + " can't be written.");
    PEM_write_X509(file, Sign(key.get()).get());
    PEM_write_PrivateKey(file, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    std::fclose(file);
}

Certificate::~Certificate() { std::remove(file_.c_str()); }

struct Listener::Inside {
    // The same file serves twice, as it holds both the certificate and the key.
    explicit Inside(const char* pem) : server(pem, pem) {}

    httplib::SSLServer server;
    std::thread thread;
    std::promise<void> stop;
};

Listener::Listener(int port, const Certificate& certificate, std::function<Reply(const Request&)> serve)
    : inside_(std::make_unique<Inside>(certificate.File().c_str())) {
    // A shared future, since both handlers hold a copy of this function and several silent
    // requests may wait for the same stop.
    const auto answer = [serve, stopped = inside_->stop.get_future().share()](
                            const httplib::Request& in, std::optional<std::string> post, httplib::Response& out) {
        const Reply reply = serve(Request::Read(in.target, std::move(post)));
        // A silent reply keeps the client waiting, and one pool thread with it, until the listener
        // is destroyed.
        if (reply.silent) stopped.wait();
        out.status = reply.silent ? 503 : reply.status;
        if (!reply.location.empty()) out.set_header("Location", reply.location);
        out.set_content(reply.body, "application/octet-stream");
    };
    httplib::SSLServer& server = inside_->server;
    server.Get(".*", [answer](const httplib::Request& in, httplib::Response& out) { answer(in, std::nullopt, out); });
    // The library would take every body for a form, and refuse a long one.
    server.Post(".*", [answer](const httplib::Request& in, httplib::Response& out, const httplib::ContentReader& read) {
        std::string post;
        // Returning true asks for the next piece of the body.
        read([&](const char* bytes, size_t size) { return post.append(bytes, size), true; });
        answer(in, std::move(post), out);
    });
    server.new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    // One request per connection, so an idle client doesn't occupy one of the few threads.
    server.set_keep_alive_max_count(1);
    server.set_tcp_nodelay(true);
    server.set_socket_options([](int socket) {
        const int on = 1;
        // Lets a new listener take the port while connections of an earlier one are still winding
        // down.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    });
    // Binding happens on the caller's thread, so a port in use throws from the constructor before
    // a thread exists.
    if (!server.bind_to_port("127.0.0.1", port)) {
        throw std::runtime_error("The server can't listen on port " + std::to_string(port) + ".");
    }
    inside_->thread = std::thread([&server] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();  // a stop before that would be lost
}

Listener::~Listener() {
    // Silent requests must be released first: the server thread waits for its handlers to end, and
    // join would never return.
    inside_->stop.set_value();
    inside_->server.stop();
    inside_->thread.join();
}

}  // namespace sorel::server
