#pragma once

#include <string>
#include <vector>

#include "base/runtime/Log.h"

namespace sorel {

// What reaches the log's listener while this lives.
struct LogLines : LogListener {
    std::vector<std::string> lines;

    LogLines() { Log::SetListener(this); }
    ~LogLines() override { Log::SetListener(nullptr); }
    void OnRecvLog(const std::string& text) override { lines.push_back(text); }
};

}  // namespace sorel
