#pragma once

#include <optional>
#include <string>

#include "core/Array.h"
#include "core/Ref.h"

namespace sorel::java::io {
class InputStream;
}

namespace sorel::varnu::util {

// A resource archive, opened whole, whose entries are read by name. Names ignore case. Where the archive holds variants
// of an entry for a screen density or a display language, the best one answers. Text entries come out in the language
// of the loaded language pack. An open archive may be read from several threads.
class JarInflater {
public:
    // Whose built-in archives the last constructor opens.
    static constexpr const char* FRAMEWORK = "VarnuLibrary";

    // Throws a JarFormatException when the archive is damaged, an EOFException when it is cut off.
    explicit JarInflater(Bytes data);
    explicit JarInflater(java::io::InputStream& stream);

    // A folder of single packaged files. The archive of the folder's name, if there is one, answers for the names that
    // have no file of their own.
    explicit JarInflater(const std::string& directory);

    // An archive that is built into a code module. Packaged files in "lib/" and the archive's name replace its entries.
    JarInflater(const std::string& module, const std::string& name);
    ~JarInflater();

    // None when there is no such entry.
    std::optional<Bytes> GetData(const std::string& name) const;
    Ref<java::io::InputStream> GetInputStream(const std::string& name) const;
    long long GetSize(const std::string& name) const;  // as the packer noted it; -1 when there is no such entry
    bool Exist(const std::string& name) const;

    Array<std::string> GetFiles() const;  // in lower case, in the archive's order; empty for a folder
    const std::string& GetDirectory() const { return directory_; }

    // Whether text entries are translated on their way out.
    bool UseLanguagePack() const { return useLanguagePack_; }
    void SetUseLanguagePack(bool use) { useLanguagePack_ = use; }

    // Afterwards there are no entries.
    void Close();
    void Dispose() { Close(); }

    // A packaged file, or its twin with ".bytes" behind its name.
    static Ref<java::io::InputStream> GetResourceAsStream(const std::string& file);
    static bool CheckResourceAsStream(const std::string& file);

private:
    struct Contents;

    std::string ConvertExtension(const std::string& name) const;

    std::shared_ptr<const Contents> contents_;
    std::string directory_;
    std::string customFolder_;
    bool useLanguagePack_ = true;
};

}  // namespace sorel::varnu::util

namespace sorel {
using varnu::util::JarInflater;
}
