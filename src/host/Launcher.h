#pragma once

#include <functional>

#include "core/Ref.h"

namespace sorel::host {

class Application;

// The program from its command line to its exit code: answers the options, checks settings and packaged files, takes
// the data folder for itself, and runs the application. What goes wrong before that is told in one sentence.
// The version 237 is shown as 2.37.
int Launch(int argc, char** argv, int version, const std::function<Own<Application>()>& create);

}  // namespace sorel::host
