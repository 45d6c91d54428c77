#pragma once

#include <string>
#include <vector>

#include "packer/ArchiveWriter.h"
#include "packer/tables/StoredTable.h"

namespace sorel::packer {

// The language packs' templates: each text of the game with its number, its file and its place in it. Every file has
// a block of numbers of its own, so that rows can be appended without spoiling the packs that exist.
class Templates {
public:
    explicit Templates(const FileMap& translations);  // what lies in "Data/xls.dat"

    void Add(const std::string& file, const std::vector<StoredTable::Place>& texts);
    void WriteTo(FileMap& package) const;

private:
    void AddTranslations(const std::string& file, const FileMap& translations);
    void AddFramework();
    void BeginBlock();
    void AddRecord(const std::string& file, const std::string& places, const Wording& wording);

    Wording templates_;
    std::string formats_;
    int next_ = 0;
};

}  // namespace sorel::packer
