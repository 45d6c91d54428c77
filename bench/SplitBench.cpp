/*
 * Splits one generated table into lines and each line into cells, with the game's own function and
 * with standard streams. The table is built before the timing, and both ways produce the cells of
 * a line as a list of strings.
 */
#include <benchmark/benchmark.h>

#include <sstream>
#include <vector>

#include "base/util/StringUtil.h"

namespace sorel {
namespace {

// A data table as the game loads them: 5,000 lines of 20 cells, numbers and Japanese names.
std::string MakeTable() {
    std::string table;
    for (int line = 0; line < 5000; line++) {
        for (int cell = 0; cell < 20; cell++) {
            // Cells 1, 6, 11 and 16 of a line are names, so the table holds 20,000 names and
            // 80,000 numbers.
            table += cell % 5 == 1 ? "ヤシの木のいす" : std::to_string(line * cell);
            table += cell < 19 ? '\t' : '\n';
        }
    }
    return table;
}

void Ours(benchmark::State& state) {
    const std::string table = MakeTable();
    for (auto _ : state) {
        for (const std::string& line : StringUtil::Split(table, "\n", false, false, false))
            benchmark::DoNotOptimize(StringUtil::Split(line, "\t", false, false, false));
    }
}
BENCHMARK(Ours)->Name("Split/ours")->Unit(benchmark::kMillisecond);

void Plain(benchmark::State& state) {
    const std::string table = MakeTable();
    for (auto _ : state) {
        std::istringstream lines(table);
        // The table ends with a line break, after which getline finds nothing more, so this runs
        // 5,000 times without an empty last line.
        for (std::string line; std::getline(lines, line);) {
            std::vector<std::string> cells;
            std::istringstream stream(line);
            for (std::string cell; std::getline(stream, cell, '\t');) cells.push_back(cell);
            benchmark::DoNotOptimize(cells);
        }
    }
}
BENCHMARK(Plain)->Name("Split/getline")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace sorel
