#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/Array.h"
#include "core/Ref.h"
#include "text/language/LanguageConfig.h"

namespace sorel::java::util {
class JLocale;
}
namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::util {

// The language in which the system speaks. Texts are written in Japanese in the code and translated when they are
// drawn; a text that must stay as it is holds a U+0008. Queries and translations may come from every thread, changes
// come from the UI thread.
class Language {
public:
    enum : int { JAPANESE = 0, ENGLISH = 1 };
    enum class Languages {
        Japanese,
        English,
        Chinese,
        TraditionalChinese,
        Korean,
        Thai,
        French,
        German,
        Italian,
        Spanish,
        Portuguese,
        Russian,
        Arabic,
        Hindi,
        Turkish,
        Indonesia,
        Other,
    };
    using TextRows = Array<Array<std::string>>;  // a text, its translation

    // --- The language in use ---

    static int Get();  // 0 Japanese, 1 any other
    static int Get(const java::util::JLocale& locale);
    static bool Japanese() { return Get() == JAPANESE; }
    static bool English() { return Get() == ENGLISH; }  // any but Japanese
    static bool IsUSA();
    static bool JapanesePackage();  // this is the Japanese edition
    static std::string GetLanguageCode();
    static Languages GetLanguage();
    static bool IsJapaneseStyleCalendar();
    static bool IsWakachiStyle();  // words are separated by spaces
    static bool IsJapaneseStyleTextLayout();
    static bool IsShortWords();      // texts are no longer than in Japanese
    static std::string GetFolder();  // of resources in this language
    static std::string GetFolder(int language);

    // --- Translation ---

    // With "<0>", "<1>" … filled from the tab-separated arguments.
    static std::string LT(const std::string& text, const std::string& arg = {});
    static std::string LT(const std::string& text, long long arg);
    static std::string LT(const std::string& text, const std::exception& arg);
    // With tabCheck, a text with tabs is translated cell by cell.
    static std::string TranslateText(const std::string& text, bool tabCheck = false);
    // The same with tabCheck, as it lies in the cache: for what is drawn or measured in every frame.
    static Ref<const std::string> Translated(const std::string& text);
    static std::string TranslateSoftLabel(const std::string& label);
    static std::optional<std::string> TranslateConsoleText(const std::string& text);  // none: the wording stays

    static bool TranslateEnable();
    static void SetTranslateEnable(bool enable);
    // Off while texts are drawn or measured that are translated already.
    inline static bool InternalTranslateEnable = true;
    static void ClearCache();

    // The tables of the game. Rows with less than two cells don't count.
    static void SetTextTable(const TextRows& rows);
    static void SetSoftLabelTable(const TextRows& rows);
    static void ClearTextTable();
    static void ClearSoftLabelTable();
    static void RegistTranslateTable(std::function<void()> method);  // installs them in place of "xls.dat"
    static void LoadTranslateTable();
    // For developers: shows the framework's own texts, two for each line of the view, and others with each frame.
    static void DrawDisplay_BUILTIN_TRANSLATE_TABLE(ui::Graphics& g, int viewW, int viewH, int frame);
    // For developers: also the tables' own texts, and what the rules of "force_translation.txt" match, are translated.
    static void StartForceTranslation();

    // --- Start and choice ---

    static constexpr const char* VARNU_JAPANESE = "*Japanese";  // the files of the two built-in languages
    static constexpr const char* VARNU_ENGLISH = "*English";

    struct PackEntry {
        std::string title;
        std::string file;  // a pack, or a pack and its companion, joined by a comma
        std::string code;
    };
    struct LanguagePackInfo {
        std::string Author, Code, Title, Appli, Version, Scale;
    };

    static void Init();              // once, before the first frame
    static void InitStaticFields();  // as if nothing had been chosen or loaded yet
    // Changes the language. False when the pack can't be loaded; the old language then stays. Saved, the choice holds
    // for the next start. A file that is none of the installed packs says where the player's own pack came from; its
    // data is kept with the choice.
    static bool SetLanguagePack(const std::optional<std::string>& file, const std::optional<Bytes>& data, bool save);
    static const std::vector<PackEntry>& GetSystemLanguagePackFiles();  // what the player can choose, the best first
    static std::string GetLanguagePackFile();
    static Array<std::string> GetLanguagePackFolders();
    static std::optional<std::string> GetCustomLanguagePackLocation();
    static LanguagePackInfo GetLanguagePackInfo(const Bytes& pack);
    static std::optional<std::string> GetTitle(const std::string& code);
    static LanguageConfig::Settings GetSettings();
    static bool IsLanguageSwitch();
    static bool IsLanguageCreate();

    // The mark that tells of languages which the player hasn't seen yet.
    enum : int { LANGUAGENEW_STATE_INIT = 0, LANGUAGENEW_STATE_NONE = 1, LANGUAGENEW_STATE_DISP = 2 };
    static void CheckNewLanguage();
    static void SaveNewLanguage();
    static void DeleteNewLanguage();
    static void SetNewLanguageState(int state);
    static void DrawNewLanguage(ui::Graphics& g, int x, int y, int yFrame, int sebFrame);

    // --- Packs for translators to fill in (LangPackMaker.cpp, LangPackOptimizer.cpp) ---

    struct NewPack {
        std::string file;  // a name for it
        std::string orgData;
        std::optional<std::string> copyData;  // with separate: what other titles have translated already
    };
    // With the Japanese or English texts, or in a development build with those of the loaded pack.
    static NewPack MakeLangPackTemplate(bool japanese, int version, bool separate = false);

    struct OptimizedPack {
        std::optional<std::string> fileFooter;  // the language's letters in the name of another title's pack
        std::string originalText;
        std::string copyText;
    };
    // Leaves less to translate: names that differ only in a number become formulas, and other titles lend their texts.
    static OptimizedPack OptimizeLanguagePack(const std::string& data, const std::string& templateSource,
                                              bool separate);

    // --- Hindi (Chanakya.cpp); for the UI thread ---

    // Devanagari in the codes and the glyph order of a Chanakya font, while the language's code is "hi".
    static std::string UnicodeToChanakya(const std::string& text);
    inline static bool UnicodeToChanakyaEnable = true;  // off for texts that are converted already
    static bool CheckHindi();                           // texts are converted now
    static std::optional<std::string> ExtractAlphabet(const std::string& text);  // its visible ASCII characters
    static bool IsAlphabetOnly(const std::string& text);
    static bool IsAlphabetInHindi(const std::string& text);

    // --- Data files ---

    // A text file of an archive with the pack's translations in place; other data unchanged.
    static Bytes ConvertLanguagePack(const std::string& file, Bytes data);
    // Whether archives look into the folders of the language first. For the calling thread.
    static bool UseResourceLanguage();
    static void SetUseResourceLanguage(bool use);

    // What a developer's run (HOST_EDITOR) pretends to be played with.
    static bool IsKeyboardEmulation();
    static bool IsJoystickEmulation();
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::Language;
}
