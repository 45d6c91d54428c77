/*
 * Keeps the converters by the ending of the names they take. The constructors of Converter fill
 * this registry, and GetTurn and Run look in it. Run returns a source of unregistered ending
 * unchanged, goes through the cache if the converter allows it and a cache is given, and calls the
 * converter directly otherwise.
 */
#include "packer/Converter.h"

#include <map>

#include "packer/Cache.h"

namespace sorel::packer {

namespace {

struct Kind {
    Convert convert;
    Converter::Turn turn;
    std::optional<Converter::Cached> cached;
};

std::map<std::string, Kind>& Converters() {
    // Made at the first call, so that Converter objects at namespace scope can register in
    // whatever order their files are initialized.
    static std::map<std::string, Kind> converters;
    return converters;
}

}  // namespace

Converter::Converter(const std::string& ending, Convert convert, Turn turn) {
    Converters()[ending] = {std::move(convert), turn};
}

Converter::Converter(const std::string& ending, Convert convert, Cached cached) {
    Converters()[ending] = {std::move(convert), FIRST, std::move(cached)};
}

Converter::Turn Converter::GetTurn(const std::filesystem::path& path) {
    const auto converter = Converters().find(path.extension());
    return converter == Converters().end() ? FIRST : converter->second.turn;
}

FileMap Converter::Run(const Source& source, const Cache* cache) {
    const auto converter = Converters().find(source.path.extension());
    if (converter == Converters().end()) return {{source.name, source.data}};
    const Kind& kind = converter->second;
    if (kind.cached && cache != nullptr) return cache->Convert(source, kind.cached->codeFolder, kind.convert);
    FileMap results;
    kind.convert(source, results);
    return results;
}

std::string WithEnding(const std::string& name, const std::string& ending) {
    // A name without a dot is kept whole, since substr takes npos as no limit.
    return name.substr(0, name.rfind('.')) + ending;
}

}  // namespace sorel::packer
