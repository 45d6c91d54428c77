/*
 * Reads texts in three threads while the main thread switches between a French pack and English,
 * and counts the reads that show anything but one whole language. Readers convert a table row and
 * look up a text over and over until stop is set. The main thread checks its own view after each
 * switch, and at the end mixed must be 0.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "base/java/JThread.h"
#include "text/SampleLanguages.h"

namespace sorel {
namespace {

TEST(LanguageThreads, ReadersKeepAWholeLanguageWhileItChanges) {
    const SampleLanguages sample;
    sample.Pack();
    Config::LANGUAGE = Language::ENGLISH;
    Language::Init();
    constexpr int READERS = 3;
    std::atomic<int> reads = 0, mixed = 0, ended = 0;
    std::atomic<bool> stop = false;
    for (int i = 0; i < READERS; i++) {
        JThread([&] {
            while (!stop) {
                const std::string item = ToText(Language::ConvertLanguagePack("item.txt", ToBytes("0\tSword\tSharp")));
                const std::string text = Language::LT("剣をください");
                // The row has two texts that must change together. Row and text are checked apart,
                // as a switch may fall between the two reads.
                const bool known = item == "0\tSword\tSharp" || item == "0\tÉpée\tTranchant";
                if (!known || (text != "A sword, please" && text != "Une épée")) mixed++;
                Language::GetLanguageCode();
                reads++;
            }
            ended++;
        }).Start();
    }
    const Bytes pack = ToBytes("@language,fr-FR\n#0,Une épée\n#10,Épée\n,Tranchant\n");
    // Goes on past 50 rounds until there were 100 reads, so that a slow start of the threads can't
    // leave the test without any overlap.
    for (int i = 0; i < 50 || reads < 100; i++) {
        ASSERT_TRUE(Language::SetLanguagePack("french", pack, false));
        ASSERT_EQ(Language::LT("剣をください"), "Une épée");
        ASSERT_TRUE(Language::SetLanguagePack("*English", {}, false));
        ASSERT_EQ(Language::LT("剣をください"), "A sword, please");
    }
    // The threads hold this test's locals by reference, so it waits until each has counted itself
    // in ended, its last use of them.
    stop = true;
    while (ended < READERS) JThread::Sleep(1);
    EXPECT_EQ(mixed, 0);
}

}  // namespace
}  // namespace sorel
