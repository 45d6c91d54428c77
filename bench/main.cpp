#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "game/GameBench.h"
#include "host/draw/Screen.h"

// Things are measured in groups: "Quads/ours" beside "Quads/SDL". All take turns several times, and the best time of
// each counts, since other programs only ever add to it. The last column is what part of the other one's time ours
// takes. That is the framework; "system_bench --game [NAME …]" measures the game.
namespace {

class GroupReporter : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            if (run.run_type != Run::RT_Iteration) continue;
            const std::string& name = run.run_name.function_name;
            if (run.error_occurred) {
                fmt::print("{} failed: {}\n", name, run.error_message);
                continue;
            }
            const size_t slash = name.find('/');
            double& best = groups_[name.substr(0, slash)].try_emplace(name.substr(slash + 1), 1e300).first->second;
            best = std::min(best, run.GetAdjustedRealTime() / benchmark::GetTimeUnitMultiplier(run.time_unit) * 1e3);
        }
    }

    void Finalize() override {
        for (const auto& [group, times] : groups_) {
            const auto ours = times.find("ours");
            for (const auto& [name, time] : times) {
                const bool compares = ours != times.end() && name != "ours";
                fmt::print("{:<40}{:>10.3f} ms{}\n", group + "/" + name, time,
                           compares ? fmt::format("{:>8.2f}", ours->second / time) : "");
            }
        }
    }

private:
    std::map<std::string, std::map<std::string, double>> groups_;
};

}  // namespace

int main(int argc, char** argv) {
    sorel::host::Screen::headless = true;
    if (argc > 1 && std::string_view(argv[1]) == "--game")
        return sorel::game::bench::RunGameBenches({argv + 2, argv + argc});
    std::string repetitions = "--benchmark_repetitions=7", interleaved = "--benchmark_enable_random_interleaving=true";
    std::vector<char*> arguments = {argv[0], repetitions.data(), interleaved.data()};
    arguments.insert(arguments.end(), argv + 1, argv + argc);
    int count = static_cast<int>(arguments.size());
    benchmark::Initialize(&count, arguments.data());
    GroupReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
}
