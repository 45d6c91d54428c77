#pragma once

#include <functional>
#include <string>

namespace sorel {

// One application fits into a process. A test that needs several starts ("play, quit, start again, load") runs each
// in a child, and itself opens no screen and starts no thread. The child works in that data folder, or in the test's
// own; what fails in it fails the test.
std::string AskOneStart(const std::function<std::string()>& start, const std::string& dataFolder = {});
void RunOneStart(const std::function<void()>& start, const std::string& dataFolder = {});

}  // namespace sorel
