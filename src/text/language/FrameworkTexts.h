#pragma once

#include "core/Ref.h"
#include "text/language/TextTable.h"

namespace sorel::varnu::util {

struct LangPackTemplate;
struct LanguageData;

// The framework's own texts in English, as they are looked up.
const TextTable& EnglishTexts();
const TextTable& EnglishSoftLabels();

// Puts the texts of a loaded pack in the place of the English ones. What it lacks stays English.
void TranslateFramework(LanguageData& language, const LangPackTemplate& records);

// Gives a language the texts that the framework itself has for its code, and its wording for controllers.
void MakeBuiltInMultiLangTable(LanguageData& language);

// From Japanese, or else from English, to the language with that code, as far as the framework speaks it.
TextTable GetBuiltInLanguagePack(const std::string& code, bool jp);

// Line breaks as tables write them: "<br>".
std::string WithMarkedBreaks(const std::string& text);

}  // namespace sorel::varnu::util
