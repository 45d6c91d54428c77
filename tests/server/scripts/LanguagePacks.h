#pragma once

#include <map>
#include <string>

namespace sorel::server {

// The templates that games have sent and the packs that translators have made of them. Each is handed out under any
// path that ends in its name, and as the spreadsheet's sheet of its name without ".csv".
struct LanguagePacks {
    struct File {
        std::string text;
        std::string hash;  // as its sender gave it
    };
    std::map<std::string, File> files;
};

}  // namespace sorel::server
