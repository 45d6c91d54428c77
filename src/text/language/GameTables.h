#pragma once

namespace sorel::varnu::util {

struct LanguageData;

// Takes the game's texts and soft-key labels from the packaged "xls.dat", as the pack of that language changes them.
// A table that the archive lacks stays as it was. False when there is no such archive.
bool ReadGameTables(LanguageData& language);

void RunTranslateTableMethod();  // the game's own way to install them, if it has one

}  // namespace sorel::varnu::util
