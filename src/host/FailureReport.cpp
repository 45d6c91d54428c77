#include "host/FailureReport.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <mutex>
#include <set>

#include "core/Exception.h"
#include "host/Files.h"
#include "host/dialogs/Dialogs.h"

namespace sorel::host {
namespace {

constexpr const char* FILE_NAME = "last-error.txt";
constexpr size_t LONGEST = 64 * 1024, MOST_NOTES = 100;

std::mutex reportsMutex;
std::string reports;  // of this run: the first failure is usually the cause of the others
std::set<std::string> noted;

}  // namespace

std::string FailureReport::Write(const std::exception& error, const std::string& what) {
    const auto* own = dynamic_cast<const Exception*>(&error);
    const std::string text =
        (what.empty() ? "" : what + ": ") + Describe(error) + "\n" + (own != nullptr ? own->StackTrace() : "");
    std::fputs(text.c_str(), stderr);  // it may lie on the disk that is full, and fmt::print would throw
    const std::lock_guard hold(reportsMutex);
    if (reports.size() < LONGEST) reports += fmt::format("{:%F %T}  {}\n", fmt::localtime(std::time(nullptr)), text);
    try {
        Files::Write(FILE_NAME, Bytes(reports.begin(), reports.end()));
    } catch (const IOException&) {
        return error.what();  // the disk may be what has failed
    }
    return fmt::format("{}{}/{}", Dialogs::IsJapanese() ? "記録: " : "Details: ", Files::Root(), FILE_NAME);
}

void FailureReport::Note(const std::exception& error, const std::string& what) {
    const std::string line = (what.empty() ? "" : what + ": ") + Describe(error) + "\n";
    const std::lock_guard hold(reportsMutex);
    if (noted.size() < MOST_NOTES && noted.insert(line).second) std::fputs(line.c_str(), stderr);
}

int FailureReport::ExitCode() {
    const std::lock_guard hold(reportsMutex);
    return reports.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace sorel::host
