#pragma once

#include <string>

#include "core/Array.h"

namespace sorel::host {

// What whoever runs or packs the program can set: keys, server addresses, the window. They are read once from the
// file "settings" beside the program, then from the user's own, lines of "name = value"; the table of defaults stands
// in Settings.cpp. An unknown name throws an ArgumentException.
class Settings {
public:
    static std::string Get(const std::string& name);
    static int GetInt(const std::string& name);
    static Bytes GetKey(const std::string& name);  // written as hexadecimal digits
    // "https://host:port/" of a server that is the game server unless it is set; empty without either.
    static std::string GetServer(const std::string& name, bool development = false);

    static std::string UserFile();
    static void Check();  // FormatException for the first value that can't be used

    static void Set(const std::string& name, const std::string& value);  // for this run
    static void UseDefaults();                                           // whatever the files say
    static void Load(const std::string& file);                           // FormatException with file and line
};

}  // namespace sorel::host
