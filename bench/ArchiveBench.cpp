/*
 * Times two ways to fetch the same 500 pictures from one package on disk. Whichever benchmark runs
 * first builds the package in the temporary folder and sets the global package folder, key and
 * security settings, which both then read through. One opens the archive anew in each round and
 * asks it for every picture by name; the other reads the loose files one by one.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <random>

#include "codec/Encrypter.h"
#include "host/Files.h"
#include "packer/Packer.h"
#include "storage/AssetReader.h"
#include "storage/JarInflater.h"

// A package of 20 MB: all its 500 pictures out of the enciphered archive, and as files of a folder.
namespace sorel {
namespace {

constexpr int PICTURES = 500;
constexpr int SIZE = 40 * 1024;

std::string Name(int i) { return "picture" + std::to_string(i) + ".png"; }

void MakePackage() {
    static bool made = false;
    // The exchange hands back the old value, so the first call builds and later ones return at
    // once. The library may call a benchmark function several times while it settles the number of
    // rounds.
    if (std::exchange(made, true)) return;
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "sorel-bench";
    const Bytes key(52, 0x5A);
    packer::FileMap pictures;
    packer::FileMap package;
    // A fixed seed gives the same bytes in each run.
    std::mt19937 random(1);
    for (int i = 0; i < PICTURES; i++) {
        Bytes picture(SIZE);
        for (uint8_t& byte : picture) byte = static_cast<uint8_t>(random());
        pictures[Name(i)] = package["Data/pictures/" + Name(i)] = picture;
    }
    Bytes archive = packer::WriteArchive(pictures);
    // Works on the archive in place, so it has to come before the archive goes into the package,
    // and with the key that is set for reading below.
    varnu::util::Encrypter::Encode(archive, key);
    package["Data/pictures.dat"] = archive;
    packer::WriteFolder(folder, package);

    host::Files::SetPackageFolder(folder);
    varnu::util::Encrypter::SetEncryptionKey(key);
    AssetReader::SetSecurity({}, true);
}

void OpenArchive(benchmark::State& state) {
    MakePackage();
    for (auto _ : state) {
        const JarInflater archive(AssetReader::GetData("pictures.dat").value());
        for (int i = 0; i < PICTURES; i++) benchmark::DoNotOptimize(archive.GetData(Name(i)));
    }
}
BENCHMARK(OpenArchive)->Name("Package/ours")->Unit(benchmark::kMillisecond);

void ReadFolder(benchmark::State& state) {
    MakePackage();
    for (auto _ : state) {
        for (int i = 0; i < PICTURES; i++) {
            benchmark::DoNotOptimize(host::Files::ReadPackaged("Data/pictures/" + Name(i)));
        }
    }
}
BENCHMARK(ReadFolder)->Name("Package/folder")->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace sorel
