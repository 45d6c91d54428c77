#pragma once

#include <string>

namespace sorel::varnu::util {

class Uuid {
public:
    static std::string Random();  // lower-case hexadecimal digits, 8-4-4-4-12; can't be guessed
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Uuid;
}
