#include "gallery/Gallery.h"

namespace sorel::gallery {
namespace {

std::vector<Page>& All() {
    static std::vector<Page> pages;
    return pages;
}

}  // namespace

const std::vector<Page>& Pages() { return All(); }

Register::Register(Page page) { All().push_back(std::move(page)); }

}  // namespace sorel::gallery
