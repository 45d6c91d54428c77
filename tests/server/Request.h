#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

// The server reads and writes by code of its own, so that a fault of the client's can't cancel itself out.
// Bytes are held in strings.
namespace sorel::server {

using Fields = std::map<std::string, std::string>;

struct Request {
    // From the address behind the host, and the body as it came.
    static Request Read(const std::string& target, std::optional<std::string> post);

    std::string path;
    std::string script;  // the path's last name, such as "login.php"
    bool scrambled = false;
    bool sound = true;                // the check values "_2" and "_3" fit, and a scrambled post has its end mark
    Fields query;                     // decoded: the scrambled one, if there is one
    Fields clear;                     // what stood in the address as it is
    std::optional<std::string> body;  // without the end mark; none for a GET
    bool marked = false;              // it had the end mark

    bool Has(const std::string& name) const { return query.contains(name); }
    std::string operator[](const std::string& name) const { return Has(name) ? query.at(name) : ""; }
    std::string ToString() const;
};

struct Reply {
    static Reply Ok() { return {"OK"}; }
    static Reply Ok(const std::string& payload) { return {"OK\n" + payload}; }
    static Reply Chunks(const std::vector<std::string>& chunks);
    static Reply Error(int code, const std::string& text) { return {"NG\n" + std::to_string(code) + "\n" + text}; }
    static Reply Raw(const std::string& bytes) { return {bytes}; }
    static Reply Status(int status) { return {.status = status}; }
    static Reply Redirect(const std::string& url) { return {.status = 302, .location = url}; }
    static Reply Silence() { return {.silent = true}; }  // lower WebRequest's virtualPatienceMillis with it

    std::string body;
    int status = 200;
    std::string location;
    bool silent = false;
};

Fields ReadFields(const std::string& query);  // "a=1&b=%32"; also a posted form
std::string FromBase64(const std::string& text);
std::string Xor(std::string bytes, const std::string& key);
std::string BigEndian(long long number, int size = 4);
long long ReadBigEndian(const std::string& bytes, size_t offset, int size = 4);
inline std::string WithLength(const std::string& bytes) { return BigEndian(bytes.size()) + bytes; }

}  // namespace sorel::server
