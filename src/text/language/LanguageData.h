#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "text/language/LangPackRecord.h"
#include "text/language/TextTable.h"

namespace sorel::varnu::util {

class TranslateCache;
struct ForceRules;

// Everything that the chosen language consists of. It is made as a LanguageDraft beside the one in use, which it then
// replaces whole. Nothing changes it afterwards: readers on any thread keep the one that they took. Its tables are
// shared, so a copy with one table replaced costs little.
struct LanguageData {
    // A place of a data file's line at which a pack puts other texts.
    struct RecordPosition {
        int Segment;
        Ref<const LangPackRecord> Record;
    };
    using Lines = std::unordered_map<int, std::vector<RecordPosition>>;  // by line; ascending segments

    int priority = -1;      // the display language that the choice asks for, -1: the device's
    bool translate = true;  // texts are translated at all
    std::string file;       // "*Japanese", "*English", a pack, or where the player's own pack came from
    std::string code;       // such as ja-JP; empty before the first choice
    std::string title;
    std::string author;
    int scale = -1;              // of fonts, in percent; -1 for the built-in languages
    Array<std::string> folders;  // of the pack's own resources, the most specific first

    Ref<const std::unordered_map<std::string, Lines>> lines;             // by data file; null without a pack
    Ref<const std::unordered_map<std::string, LangPackFormat>> formats;  // by data file
    Ref<const std::unordered_set<std::string>> defines;                  // source texts that the pack translates

    // Tables may be null.
    Ref<const TextTable> textTable;              // of the game
    Ref<const TextTable> softlabelTable;         // of the game
    Ref<const TextTable> builtInTextTable;       // of the framework, with the pack's texts; null: in English
    Ref<const TextTable> builtInSoftlabelTable;  // the same
    Ref<const TextTable> builtInMultiLangTable;  // texts of the framework in many languages
    Ref<const TextTable> consoleTextTable;       // wording while a controller is in use

    bool forceTranslateEnable = false;  // a developer's aid
    Ref<const ForceRules> forceTranslateTable;

    Ref<TranslateCache> cache;  // what these tables answered lately

    LanguageData();
    bool HasPack() const { return static_cast<bool>(lines); }
    int Get() const;  // the display language: 0 Japanese, 1 any other
    bool Japanese() const { return Get() == 0; }
    std::string GetCode() const;

    static void ForgetDeviceLanguage();  // it is asked once
};

}  // namespace sorel::varnu::util
