#pragma once

#include <array>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "packer/Converter.h"

namespace sorel::packer::model {

// A line of a model, with the more indented lines below it.
struct Line {
    const std::filesystem::path* file = nullptr;
    int number = 0;
    std::vector<std::string> words;
    std::vector<Line> children;

    [[noreturn]] void Fail(const std::string& message) const;
};

using Grid = std::vector<std::string>;  // rows of equal length
using Ramp = std::array<uint32_t, 6>;   // line, deep, shade, body, light, gleam

// What a model and the files that it includes define.
class Library {
public:
    explicit Library(const Source& source);
    Library(const Library&) = delete;

    const std::vector<Line>& Pictures() const { return pictures_; }  // the source's own

    // The line that asks is the one that an error names.
    const Line& Find(const std::string& kind, const std::string& name, const Line& asking) const;
    Grid FindGrid(const std::string& kind, const std::string& name, const Line& asking) const;
    const Ramp* FindRamp(const std::string& name, const Line& asking) const;  // "clear" has one too

private:
    void Read(const std::filesystem::path& path, const Bytes& data, bool isOwn);
    void Define(Line line);
    void CheckAssignments(const Line& line) const;

    std::set<std::filesystem::path> files_;
    std::map<std::pair<std::string, std::string>, Line> definitions_;  // by kind and name
    std::map<std::string, Ramp> ramps_ = {{"clear", {}}};
    std::set<std::string> readNames_ = {"across"};  // all that stand behind a "$"
    std::vector<Line> pictures_;
};

}  // namespace sorel::packer::model
