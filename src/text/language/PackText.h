#pragma once

#include <optional>
#include <string>

#include "core/Array.h"
#include "text/language/LangPackRecord.h"
#include "text/language/Language.h"

// What the readers and writers of language packs and of the framework's text lists share.
namespace sorel::varnu::util {

Array<std::string> SplitLines(const std::string& text);  // untrimmed, without carriage returns
Array<std::string> SplitCells(const std::string& text);  // at tabs, untrimmed
std::string Unquote(const std::string& text);            // out of one pair of double quotes
std::string TrimQuotes(std::string text);                // out of all at its ends
std::optional<int> ToNumber(const std::string& text);

// The lines of a record, without a line feed at their end. The texts have their quotes doubled already.
std::string WriteRecordLines(int number, const LangPackRecord::Texts& texts);

// The names and texts of the files of a new pack: one, or the pack and its companion.
std::vector<std::pair<std::string, std::string>> ListPackFiles(const Language::NewPack& pack);

}  // namespace sorel::varnu::util
