/*
 * Turns the source folder "world" into the archives of the package. PackWorld reads the tables and
 * checks them, then each island map and the chart, and last whether everything can be reached, so
 * a fault throws before any archive is written. Only then do the helpers turn tables, effects and
 * maps into file maps, which WriteArchive packs. The world's rows are shared by all steps, because
 * the maps refer to them.
 */
#include "packer/tables/PackWorld.h"

#include "packer/maps/MapChecks.h"
#include "packer/tables/Checks.h"
#include "packer/tables/Templates.h"
#include "packer/tables/Translations.h"

namespace fs = std::filesystem;

namespace sorel::packer {

namespace {

Bytes ToFile(const std::string& text) { return Bytes(text.begin(), text.end()); }

// Tables with texts are stored once for each language and handed to the templates; the others have
// one file at the top. Effects are left out because PackEffects gives them an archive of their
// own.
void AddTables(const World& world, FileMap& files, Templates& templates) {
    std::string list;
    for (size_t i = 0; i < Schemas().size(); i++) {
        const Schema& schema = Schemas()[i];
        if (schema.name == "effects") continue;
        const StoredTable table(world, schema);
        const std::string file = schema.name + ".txt";
        // Only the first LOADED_TABLES schemas are listed; "install" comes after them, so its file
        // is stored without being named in scr.inf.
        if (i < LOADED_TABLES) list += file + "\n";
        if (table.GetTexts().empty()) {
            files[file] = ToFile(table.GetFile(&Wording::japanese));
        } else {
            files["Japanese.lproj/" + file] = ToFile(table.GetFile(&Wording::japanese));
            files["English.lproj/" + file] = ToFile(table.GetFile(&Wording::english));
            templates.Add(schema.name, table.GetTexts());
        }
    }
    // Cuts the line break after the last name. The list is never empty here, as the first thirty
    // schemas all add to it.
    list.pop_back();
    files["scr.inf"] = ToFile(list);
}

// Each script becomes one row of numbers: how many lines, then for each line its length and its
// numbers. Lines {1, 30} and {3} give "2,2,1,30,1,3".
FileMap PackEffects(const World& world) {
    FileMap files;
    std::string list;
    for (const Row& effect : world["effects"]) {
        std::string script = std::to_string(effect["script"].lines.size());
        for (const Numbers& line : effect["script"].lines) {
            script += "," + std::to_string(line.size());
            for (const int number : line) script += "," + std::to_string(number);
        }
        files[effect.name + ".txt"] = ToFile(script);
        list += (list.empty() ? "" : "\n") + effect.name + ".txt";
    }
    files["list.inf"] = ToFile(list);
    return files;
}

// Island maps and their list are split at CR LF, the chart at LF.
FileMap PackIslands(const World& world, const std::vector<GridMap>& maps) {
    FileMap files;
    std::string list;
    for (const Row& island : world["islands"]) {
        // PackWorld fills the maps in row order, so an island's id must be its position among the
        // rows.
        files[island.name + ".map"] = ToFile(maps[static_cast<size_t>(island.id)].GetStored("\r\n"));
        list += (list.empty() ? "" : "\r\n") + island.name + ".map";
    }
    files["list.inf"] = ToFile(list);
    return files;
}

}  // namespace

FileMap PackWorld(const fs::path& sources) {
    const fs::path folder = sources / "world";
    if (!fs::exists(folder)) return {};
    const World world = ReadWorld(sources);
    CheckTables(world);
    std::vector<GridMap> maps;
    for (const Row& island : world["islands"]) {
        const fs::path file = folder / "maps" / (island.name + ".map");
        CheckIslandMap(world, island, maps.emplace_back(file, world.tables.at("buildings"), world.tables.at("areas")));
    }
    const GridMap chart(folder / "chart.map", world.tables.at("chart-cells"), world.tables.at("islands"));
    CheckChart(world, chart);
    CheckReach(world, maps);

    FileMap tables = ReadTranslations(sources / "Data/xls.dat");
    Templates templates(tables);
    // Files of the same name are replaced, and the rest of what was read from the old archive
    // stays.
    AddTables(world, tables, templates);
    FileMap package = {{"Data/xls.dat", WriteArchive(tables)},
                       {"Data/skill.dat", WriteArchive(PackEffects(world))},
                       {"Data/map.dat", WriteArchive(PackIslands(world, maps))},
                       {"Data/worldmap.dat", WriteArchive({{"map.map", ToFile("0," + chart.GetStored("\n"))}})}};
    templates.WriteTo(package);
    return package;
}

}  // namespace sorel::packer
