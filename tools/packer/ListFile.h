#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "packer/ArchiveWriter.h"

namespace sorel::packer {

struct ListItem {
    std::string text;  // the file and its options
    int line;

    std::string File() const { return text.substr(0, text.find(',')); }
};

// img.inf, seb.inf and snd.txt, also with a number, as in img05.inf: an archive may hold several packages.
bool IsList(const std::string& name);

// The items of a list by their number. Throws a SourceError for lines that are none.
std::map<int, ListItem> ReadList(const std::filesystem::path& source, const Bytes& list);

// The lists of a package say which number each picture, animation and sound has: a number, a tab, the file and its
// options, one item a line; empty lines and lines that begin with "#" are for people. Checks the lists among the files
// and makes them ready for the program. A picture or animation that a list leaves out is drawn as the placeholder of
// its kind, "missing.png" or "missing.seb", since asking for a number that isn't there fails. The folder is where the
// lists' sources lie.
void FinishLists(const std::filesystem::path& folder, const FileMap& placeholders, FileMap& files);

}  // namespace sorel::packer
