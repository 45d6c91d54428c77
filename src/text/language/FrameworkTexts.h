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

// The texts that the framework itself has in the language's code; null for Japanese.
Ref<const TextTable> MakeBuiltInMultiLangTable(const LanguageData& language);

// Line breaks as tables write them: "<br>".
std::string WithMarkedBreaks(const std::string& text);

}  // namespace sorel::varnu::util
