/*
 * Writes the source files of a tiny game into a sandbox, for tests that change its texts with
 * language packs. The tables hold the texts, and the templates tie record numbers to places in
 * them, so table rows and template records have to be changed together. A test may add sources of
 * its own, then packs everything before it initialises Language.
 */
#pragma once

#include <string>

#include "storage/JarInflater.h"
#include "storage/Sandbox.h"
#include "storage/Storage.h"
#include "text/language/Language.h"

namespace sorel {

// A small game in Japanese and English, whose texts language packs may change.
class SampleLanguages : public Sandbox {
public:
    SampleLanguages() {
        Source("Data/xls.dat/English.lproj/text.txt",
               "剣をください\tA sword, please\n盾\tShield\n"
               "長い話\tOnce upon a time a smith lived on a very small island.\n");
        Source("Data/xls.dat/English.lproj/softkey.txt", "売る\tSell\n");
        Source("Data/xls.dat/English.lproj/item.txt", "0\tSword\tSharp\n1\tSword +1\tSharper\n2\tShield\\\t!\tRound\n");
        Source("Data/xls.dat/Japanese.lproj/item.txt", "0\t剣\t鋭い\n1\t剣 +1\tもっと鋭い\n2\t盾\t丸い\n");
        // The third line of the format file has no numbers on purpose, so the complaint about it
        // is allowed.
        AllowSwallowed("language_pack_format.txt:3");
        Source("Data/language_pack_format.txt", "Item,10,9\n\nno format\ntext,10,9\n");
        // A record gives its number, table, places as row-segment, and text. Record 10 at 0-1 is
        // "Sword", and the line without a number carries on with segment 2, "Sharp". Record 14
        // points to a segment that row 0 doesn't have.
        Source("Data/language_pack_template_en.txt",
               "0,text,0-1,A sword, please\n1,text,1-1,Shield\n"
               "2,text,2-1,Once upon a time a smith lived on a very small island.\n"
               "10,Item,0-1,Sword\n,,,Sharp\n11,Item,1-1,Sword +1\n12,Item,1-2&2-2,Round\n13,Item,2-1,Shield\\\t!\n"
               "14,Item,0-9,gone\n20,lib.language,0-0,Yes\n21,lib.language,1-0,No\n");
        Source("Data/language_pack_template_ja.txt", "20,lib.language,0-0,はい\n21,lib.language,1-0,いいえ\n");
    }

    // Reads the table the way the game does, through Storage, so the current language and pack
    // show in the result.
    static std::string ItemTable() {
        const JarInflater archive(Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat").value());
        return ToText(archive.GetData("item.txt").value());
    }
};

}  // namespace sorel
