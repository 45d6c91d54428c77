#pragma once

#include "core/Ref.h"

namespace sorel::varnu::util {

class JarInflater;

// The archive of the installed languages; null when there is none. It is read once for all who hold it at a time.
Ref<JarInflater> OpenLanguageArchive();

// Preference keys.
inline constexpr const char* PREF_LANG_PACK = "_language_pack";                      // the file of the chosen language
inline constexpr const char* PREF_LANG_MATCH = "_language_pack_match";               // 1: it follows the device
inline constexpr const char* PREF_LAST_LOCALE = "_language_pack_locale";             // of the device at the last start
inline constexpr const char* PREF_CUSTOM_LANG_LOCATION = "_language_pack_location";  // whence the player's pack came
inline constexpr const char* PREF_LANG_NEW = "_language_pack_new";                   // packs that the player has seen
inline constexpr const char* PREF_USER_CHANGED = "_language_pack_userchanged";       // 1: the player chose once

inline constexpr const char* CUSTOM_LANG_FILE = "_custom_lang_pack.csv";  // the player's own pack, in the data folder
inline constexpr const char* PACK_AUTHOR = "Pemberlow";                   // of what isn't the player's own

// Whether the start is over: what is chosen from then on is the player's choice.
inline bool languageInitialized = false;

}  // namespace sorel::varnu::util
