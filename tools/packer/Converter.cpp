#include "packer/Converter.h"

#include <map>

#include "packer/SourceError.h"

namespace sorel::packer {

namespace {

struct Kind {
    Convert convert;
    Converter::Turn turn;
};

std::map<std::string, Kind>& Converters() {
    static std::map<std::string, Kind> converters;
    return converters;
}

}  // namespace

Converter::Converter(const std::string& ending, Convert convert, Turn turn) {
    Converters()[ending] = {std::move(convert), turn};
}

Converter::Turn Converter::GetTurn(const std::filesystem::path& path) {
    const auto converter = Converters().find(path.extension());
    return converter == Converters().end() ? FIRST : converter->second.turn;
}

void Converter::Run(const Source& source, FileMap& files) {
    const auto converter = Converters().find(source.path.extension());
    FileMap results;
    if (converter == Converters().end()) {
        results[source.name] = source.data;
    } else {
        converter->second.convert(source, results);
    }
    for (auto& [name, data] : results) {
        if (files.contains(name))
            throw SourceError(source.path, 0, "makes \"" + name + "\", which another file makes too");
        files[name] = std::move(data);
    }
}

std::string WithEnding(const std::string& name, const std::string& ending) {
    return name.substr(0, name.rfind('.')) + ending;
}

}  // namespace sorel::packer
