#pragma once

#include <exception>
#include <string>

namespace sorel::host {

// The trace that a fatal failure leaves: its message and stack on stderr and in a file of the data folder, and the
// program's exit code.
class FailureReport {
public:
    // Gives a line for the player that names the file; the failure itself when that couldn't be written.
    static std::string Write(const std::exception& error, const std::string& what = {});
    // Tells of a failure that the program survives, once, for it may come again in every frame.
    static void Note(const std::exception& error, const std::string& what);
    static int ExitCode();  // 1 once there was a report
};

}  // namespace sorel::host
