#pragma once

#include <string>

namespace sorel::game {

// The game's own Java classes. Any thread may call; it waits for the UI thread.
class AppPlugin {
public:
    static void Init(int language, bool log, const std::string& key);
    static void Finish();
    static void LaunchMailer(const std::string& subject, const std::string& text);
};

}  // namespace sorel::game
