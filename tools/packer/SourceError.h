#pragma once

#include <filesystem>
#include <string>

#include "core/Exception.h"

namespace sorel::packer {

// Something in a source file that a person has to mend. Its text is one line: file, line, and what is wrong.
class SourceError : public Exception {
public:
    SourceError(const std::filesystem::path& file, int line, const std::string& message)
        : Exception(file.string() + ":" + (line > 0 ? std::to_string(line) + ":" : "") + " " + message) {}
};

}  // namespace sorel::packer
