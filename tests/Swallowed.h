#pragma once

#include <string>

namespace sorel {

// A test fails on every swallowed failure that it hasn't announced. This announces those whose description, or the
// text that they were swallowed with, contains these words; the test fails too when none of them comes.
void ExpectSwallowed(const std::string& words);
void AllowSwallowed(const std::string& words);  // the same for those that may come

// For the test program: listens from now on, and turns what has come since into failures of the running test.
void WatchForSwallowed();
void ReportSwallowed();

}  // namespace sorel
