#pragma once

#include <deque>
#include <string>
#include <vector>

#include "app/canvas/MouseFrame.h"
#include "core/Array.h"

namespace sorel::varnu::ui {

// A recording as it is stored: the mouse in each frame, and the record files that it began with.
struct ReplayFile {
    struct File {
        std::string name;
        Bytes content;
    };

    std::deque<MouseFrame> frames;
    std::vector<File> files;
    bool isOld = false;  // of the first format, which has neither files nor the right button

    // An EOFException when it is cut off, a FormatException for a file whose name leads to another folder.
    static ReplayFile Read(const Bytes& data);
    Bytes ToBytes() const;

    static bool IsPlainName(const std::string& name);
};

}  // namespace sorel::varnu::ui
