#include <benchmark/benchmark.h>

#include <unordered_map>

#include "Allocations.h"
#include "base/runtime/Config.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/Language.h"

// The texts of a full screen, asked for again and again as drawing does it. Beside it, a plain look into a hash map of
// finished translations.
namespace sorel {
namespace {

std::vector<std::string> Sources() {
    std::vector<std::string> sources;
    for (const auto& [japanese, english] : varnu::util::BUILTIN_TRANSLATE_TABLE) sources.emplace_back(japanese);
    return sources;
}

void Ours(benchmark::State& state) {
    Config::LANGUAGE = Language::ENGLISH;
    const std::vector<std::string> sources = Sources();
    for (const std::string& source : sources) Language::Translated(source);
    const long before = Allocations();
    for (auto _ : state) {
        for (const std::string& source : sources) benchmark::DoNotOptimize(Language::Translated(source));
    }
    if (Allocations() > before) state.SkipWithError("allocates");
}
BENCHMARK(Ours)->Name("Translation/ours")->Unit(benchmark::kMicrosecond);

void HashMap(benchmark::State& state) {
    std::unordered_map<std::string, std::string> translations;
    const std::vector<std::string> sources = Sources();
    for (const std::string& source : sources) translations[source] = source;
    for (auto _ : state) {
        for (const std::string& source : sources) benchmark::DoNotOptimize(std::string(translations.at(source)));
    }
}
BENCHMARK(HashMap)->Name("Translation/hash map")->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace sorel
