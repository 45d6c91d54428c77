#pragma once

#include <map>
#include <string>

namespace sorel::server {

// The news and the lineup of other games. At first there are none.
struct Adverts {
    std::string news;                             // "a.png#introduction#caption#link|…|frame.png###"
    std::string lineup, lineupMark;               // the compressed list, and the mark of its age
    std::map<std::string, std::string> pictures;  // of both, by file name
};

}  // namespace sorel::server
