#pragma once

#include "core/Ref.h"

namespace sorel::host {
class Texture2D;
}

namespace sorel::gallery {

struct Page;

// Runs a page for its frames and gives the last one's picture. Throws an Exception when a call of the page failed. Only
// one page can run in a process, since much of the system exists once.
Ref<host::Texture2D> Render(const Page& page);

// The gallery as a program:
//     system_gallery                        the pages in a window; Page Down and Page Up turn them
//     system_gallery --save FOLDER [PAGE…]  their pictures as PNG, without a window
int View(int argc, char** argv);

}  // namespace sorel::gallery
