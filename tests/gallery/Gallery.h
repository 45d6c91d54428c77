#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Ref.h"

namespace sorel::host {
class Application;
}

namespace sorel::gallery {

// A page of the gallery: a small application that runs in the real loop. Headless, its picture after the given
// number of frames is saved as NAME.png.
struct Page {
    std::string name;
    int frames;
    std::function<Own<host::Application>()> create;
};

const std::vector<Page>& Pages();

// A page registers itself: static const Register PAGE({"name", 20, [] { return MakeOwn<NamePage>(); }});
struct Register {
    explicit Register(Page page);
};

}  // namespace sorel::gallery
