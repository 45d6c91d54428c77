/*
 * Checks that texts read from a stream are looked up in a translation table, and that a
 * developer's run collects them into such a table instead. Both depend on static switches in
 * Config and StreamUtil, so the order of the assignments matters.
 */
#include <gtest/gtest.h>

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/Property.h"
#include "codec/StreamUtil.h"
#include "host/Settings.h"
#include "storage/Sandbox.h"

namespace sorel {
namespace {

std::string StoreAndRead(const std::string& text) {
    ByteArrayOutputStream out;
    StreamUtil::WriteString(out, text);
    ByteArrayInputStream in(out.View());
    return StreamUtil::ReadString(in).value();
}

TEST(StoredTexts, AreReadThroughTheTable) {
    const Sandbox sandbox;
    const std::string tooLong(128, 'x');
    sandbox.Source(
        "Data/translate_table.txt",
        "こんにちは\tHi\nこんにちは\tHello\tmore\nalone\na\\nb\tx\\ny\n123\tno\nGPA.1\tno\n" + tooLong + "\tno");
    sandbox.Pack();
    EXPECT_EQ(StoreAndRead("こんにちは"), "こんにちは");
    Config::SAVEDATA_LOCALIZE = true;
    EXPECT_EQ(StoreAndRead("こんにちは"), "Hello");
    // The carriage return and the backspace are dropped before the lookup, so this matches the key
    // with a plain line break.
    EXPECT_EQ(StoreAndRead("a\r\n\bb"), "x\ny");
    for (const std::string text : {"alone", "c\nd", "123", "GPA.1", "", tooLong.c_str()})
        EXPECT_EQ(StoreAndRead(text), text);

    Property bag, copy;
    bag.strs = Array<std::string>{"こんにちは"};
    copy.Load(bag.ToByteArray());
    // Strings inside a bag come back as stored, and the switch must be on again after the load.
    EXPECT_EQ(copy.strs[0], "こんにちは");
    EXPECT_TRUE(StreamUtil::TranslateEnable);
}

TEST(StoredTexts, AreCollectedInADevelopersRun) {
    host::Settings::Set("data-sources", host::Files::Root());
    Config::SAVEDATA_LOCALIZE = true;
    for (const char* text : {"b\tb", "42", "a", "b\tb"}) StoreAndRead(text);
    StreamUtil::TranslateEnable = false;
    StoreAndRead("secret");
    // Each text is listed once as its own translation, in the order first read, with tabs escaped
    // and numbers left out.
    EXPECT_EQ(ToText(host::Files::Read("translate_table.txt").value()), "b\\tb\tb\\tb\na\ta");
}

}  // namespace
}  // namespace sorel
