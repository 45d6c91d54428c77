/*
 * Tests message boxes, the name entry and their parts with answers from a script or with keys,
 * touches and mouse buttons sent by hand. Boxes and entry are called through JavaTable, by class
 * and method name. LoopEntry steps an EntryApplication until its entry is open; each test then
 * sends input and steps on, and HostUpdate polls for the end and stores the result for the test to
 * compare.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "host/Application.h"
#include "host/Loop.h"
#include "host/dialogs/Dialogs.h"
#include "host/dialogs/Panel.h"
#include "host/dialogs/TextEntry.h"
#include "host/dialogs/TextField.h"
#include "host/input/Input.h"
#include "host/java/JavaTable.h"
#include "host/threads/Clock.h"

namespace sorel::host {
namespace {

const JavaClass UTILITY = {"varnu.android.plugin.Utility"};

int Ask(int type) { return JavaTable::CallStatic<int>(UTILITY, "showDialog", type, "title", "text", nullptr); }

TEST(Dialogs, AreAnsweredByTheScriptAndElseByTheirType) {
    Dialogs::Answer({Dialogs::YES, Dialogs::CANCEL});
    EXPECT_EQ(Ask(Dialogs::YES_NO), Dialogs::YES);
    EXPECT_EQ(Ask(Dialogs::YES_NO_CANCEL), Dialogs::CANCEL);
    // The two scripted answers are used up, so from here each type gives its own: OK, NO and
    // CANCEL.
    EXPECT_EQ(Ask(Dialogs::ERROR), Dialogs::OK);
    EXPECT_EQ(Ask(Dialogs::YES_NO), Dialogs::NO);
    EXPECT_EQ(Ask(Dialogs::YES_NO_CANCEL), Dialogs::CANCEL);
    Dialogs::ExpectNone();
    Dialogs::Answer({Dialogs::YES});
    // A scripted answer still counts after ExpectNone; only the next question, which has none,
    // throws.
    EXPECT_EQ(Ask(Dialogs::YES_NO), Dialogs::YES);
    EXPECT_THROW(Ask(Dialogs::INFO), InvalidOperationException);
    Dialogs::Close();
}

// An application that opens the entry in its third frame and waits for its end.
struct EntryApplication : Application {
    void HostUpdate() override {
        frame++;
        if (frame == 3) {
            JavaTable::CallStatic(UTILITY, "startInputPanel", "title", "島", 2, "決定", "戻る", 5);
        } else if (frame > 3 && result.empty() && JavaTable::CallStatic<bool>(UTILITY, "isInputPanelFinish")) {
            // A result that isn't empty stops the polling, so it is fetched once.
            result = JavaTable::CallStatic<std::string>(UTILITY, "getInputPanelResult");
        }
        // Stays true once set, so a test can tell after several frames whether a key got past the
        // entry to the application.
        keySeen = keySeen || Input::GetInstance().Frame().AnyHeld();
    }
    int frame = 0;
    bool keySeen = false;
    std::string result;
};

struct LoopEntry : testing::Test {
    LoopEntry() {
        Clock::UseVirtual();
        loop.Start(application);
        // The entry opens in frame 3, so 27 more frames pass before a test sends anything.
        loop.Step(30);  // it takes no answer at once
    }
    ~LoopEntry() override { loop.Finish(); }

    EntryApplication application;
    Loop& loop = Loop::GetInstance();
    Input& input = Input::GetInstance();
};

TEST_F(LoopEntry, TakesAllKeysWhileFramesGoOn) {
    input.KeyDown(HostKey::END);
    // With 島 in front, "a", the comma, the line break's place and "b" fill the five places, and 漢字
    // is dropped. LEFT and BACKSPACE then take away what stands before the "b".
    input.Type("a,\nb漢字");  // more than there is room for
    input.KeyDown(HostKey::LEFT);
    input.KeyDown(HostKey::BACKSPACE);
    // A key alone writes no letter, as text comes through Type; the result has no "x".
    input.KeyDown('x');
    loop.Step(2);
    EXPECT_TRUE(application.result.empty());
    input.KeyDown(HostKey::RETURN);
    loop.Step(2);
    // The typed comma is escaped, so it can't be taken for the one that parts the two fields.
    EXPECT_EQ(application.result, "\"島a\\,b\",\"島a\\,b\"");
    EXPECT_FALSE(application.keySeen);
    // The entry is closed by now, so keys reach the application again.
    input.KeyDown('x');
    loop.Step();
    EXPECT_TRUE(application.keySeen);
}

TEST_F(LoopEntry, WhatIsTypedFirstTakesTheOldNamesPlace) {
    // Without END before it the old name is still marked: "a" replaces it, and "b" is added.
    for (const char* letter : {"a", "b"}) input.Type(letter);
    input.KeyDown(HostKey::RETURN);
    loop.Step(2);
    EXPECT_EQ(application.result, R"("ab","ab")");
}

TEST(TextField, BackspaceRemovesAMarkedLineWhole) {
    TextField field("Eversummer", 14);
    field.Mark(true);
    field.KeyDown(HostKey::BACKSPACE);
    EXPECT_EQ(field.Text(), "");
}

TEST_F(LoopEntry, AKeyThatIsStillHeldDoesntAnswerIt) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    // SDL sets repeat on the events of a key that is held down.
    event.key.repeat = 1;
    for (const int key : {SDLK_BACKSPACE, SDLK_RETURN, SDLK_ESCAPE}) {
        event.key.keysym.sym = key;
        input.Handle(event);
    }
    loop.Step();
    EXPECT_TRUE(application.result.empty());
    input.KeyDown(HostKey::RETURN);
    loop.Step();
    // Of the three repeated keys only Backspace took effect and emptied the marked name; the
    // repeated Return and Escape ended nothing.
    EXPECT_EQ(application.result, R"("","")");  // but it edits
}

TEST_F(LoopEntry, ItsButtonsAreTouched) {
    input.TouchDown(0, 340, 470);  // the right one
    // The finger slides off before it lifts, so the button isn't pressed.
    input.TouchMove(0, 100, 100);
    input.TouchUp(0);
    loop.Step();
    EXPECT_TRUE(application.result.empty());
    input.TouchDown(0, 340, 470);
    input.TouchUp(0);
    loop.Step();
    // Going back leaves the first field empty and gives the old name in the second.
    EXPECT_EQ(application.result, ",\"島\"");
}

TEST_F(LoopEntry, TheRightMouseButtonGoesBack) {
    input.MouseDown(1);
    loop.Step();
    EXPECT_EQ(application.result, ",\"島\"");
}

TEST(TextEntry, TakesAnAnswerFromTheScript) {
    TextEntry::Answer("name");
    // No value stands for going back. Each Open takes the next answer and is finished at once.
    TextEntry::Answer(std::nullopt);
    TextEntry::Open({.title = "title", .text = "old"});
    EXPECT_FALSE(TextEntry::IsOpen());
    EXPECT_TRUE(TextEntry::IsConfirmed());
    EXPECT_EQ(TextEntry::Text(), "name");
    TextEntry::Open({.title = "title", .text = "old"});
    EXPECT_FALSE(TextEntry::IsConfirmed());
    EXPECT_EQ(TextEntry::Text(), "old");
}

TEST(Panel, ReturnPressesTheButtonThatTheArrowsMarked) {
    Panel panel("title", "message", {"Yes", "No", "Cancel"});
    for (const int key : {HostKey::LEFT, HostKey::LEFT, HostKey::RETURN}) panel.KeyDown(key, false);
    // Buttons count from 0, so two steps to the left end on "No".
    EXPECT_EQ(panel.Pressed(), 1);
}

}  // namespace
}  // namespace sorel::host
