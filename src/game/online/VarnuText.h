#pragma once

#include <string>

namespace sorel::game {

// The texts of the online forms: the language's translation, else a small English table of their own.
class VarnuText {
public:
    static std::string LT(const std::string& text);
    static std::string LT(const std::string& text, const std::string& arg);  // arguments separated by tabs
    static std::string LT(const std::string& text, long long arg) { return LT(text, std::to_string(arg)); }
};

}  // namespace sorel::game
