/*
 * Runs scripts of tasks frame by frame, saves and loads them, and checks the table that holds
 * their texts. A TaskController hands the running tasks to a callback, which says through finish
 * whether a task is done; children run along with their parent, and the task after it waits for
 * them too. A payload is stored with its class name as an id from TextTable, so the table has to
 * be loaded before the script.
 */
#include <gtest/gtest.h>

#include "app/task/TaskController.h"
#include "app/task/TextTable.h"
#include "base/reflect/Register.h"
#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "codec/StreamUtil.h"
#include "packer/ArchiveWriter.h"
#include "storage/JarInflater.h"

namespace sorel {
namespace {

using varnu::task::Task;
using varnu::task::TaskController;
using varnu::ui::TextTable;

const Id WALK(1, "play.Deeds", "WALK"), WAVE(2, "play.Deeds", "WAVE"), SAY(3, "play.Deeds", "SAY");

struct Line : ISerializable {
    std::string text;

    explicit Line(std::string words = {}) : text(std::move(words)) {}
    void Serialize(OutputStream& stream) const override { StreamUtil::WriteString(stream, text); }
    void Deserialize(InputStream& stream) override { text = StreamUtil::ReadString(stream).value(); }
};

Ref<Task> Timed(const Id& id, int frames) { return MakeRef<Task>(id, Array<int>{frames}); }

Ref<Task> Saying(const std::string& words) {
    const auto task = MakeRef<Task>(SAY);
    task->Opt = MakeRef<Line>(words);
    return task;
}

// Notes what it does: "." for a frame of getting ready, the number of each step, "~" for waving, and what it says.
struct Figure {
    std::string deeds;
    TaskController script{[this](TaskController&, Task& task, bool& finish) {
        // The Check calls lay the phases of a task end to end, so their order matters: WALK gets
        // ready for one frame and then walks task[0] frames, with Frame counting from 0. SAY
        // checks nothing and is finished at its first call.
        auto& phases = task.FrameChecker;
        if (task.Id == SAY) deeds += task.Opt.As<Line>()->text;
        if (task.Id == WAVE && phases.Check(task[0])) deeds += '~';
        if (task.Id == WALK && phases.Check(1)) deeds += '.';
        if (task.Id == WALK && phases.Check(task[0])) deeds += std::to_string(phases.Frame);
        finish = phases.IsFinished();
    }};

    void Run(int frames) {
        for (; frames > 0; frames--, deeds += '|') script.Update();
    }
    void Learn() {
        script.Add(Timed(WALK, 3));
        script.BeginChilds();
        script.Add(Timed(WAVE, 2));
        script.Add(Saying("Hi"));
        script.Add(Timed(WAVE, 3));
        script.EndChilds();
        script.Add(Saying("Bye"));
    }
};

Bytes Stored(const ISerializable& record) {
    ByteArrayOutputStream out;
    record.Serialize(out);
    return out.ToByteArray();
}

void Load(ISerializable& record, const Bytes& bytes) {
    ByteArrayInputStream in(bytes);
    record.Deserialize(in);
}

TEST(Task, AFigureFollowsItsScriptAcrossASave) {
    Register<Line>("play.Line").Base<ISerializable>().Constructor();
    Figure figure;
    figure.Learn();
    EXPECT_EQ(figure.script.Search(SAY)->Opt.As<Line>()->text, "Hi");
    EXPECT_EQ(figure.script.SearchAll(WAVE).Size(), 2);
    figure.Run(2);
    // Frame counts from 0, so two updates make it 1, and -1 is a task that hasn't begun. Children
    // are not listed.
    EXPECT_EQ(figure.script.ToString(), "[0] [Deeds.WALK(1),Frame=1] \n[1] [Deeds.SAY(3),Frame=-1] ");
    figure.script.First()->Paint = MakeRef<Task::PaintInfo>(false);
    figure.script.First()->Paint->SetArgs(Array<int>{4}).SetSeb(12, 3);

    const Bytes script = Stored(figure.script);
    ByteArrayOutputStream texts;
    TextTable::Serialize(texts);
    TextTable::Clear();
    ByteArrayInputStream storedTexts(texts.ToByteArray());
    TextTable::Deserialize(storedTexts);

    Figure loaded;
    // Loading must replace what the script held: this word may not turn up in the deeds.
    loaded.script.Add(Saying("forgotten"));
    Load(loaded.script, script);
    EXPECT_EQ(Stored(loaded.script), script);
    loaded.script.Add(Saying("!"));
    loaded.Run(1);
    EXPECT_EQ(loaded.script.First()->Paint->Seb, 12);
    loaded.Run(3);
    // Children come before their parent. Hi takes no frame, so the next WAVE starts in the same
    // one. WALK is through after 1 + 3 = 4 frames, but Bye waits for 2 + 3 = 5 frames of waving
    // and comes in the sixth.
    EXPECT_EQ(figure.deeds + loaded.deeds, "~.|~0|Hi~1|~2|~|Bye!|");
    EXPECT_TRUE(loaded.script.Empty());
}

TEST(Task, AStepMayChangeTheScriptOrFail) {
    std::string steps;
    TaskController script([&](TaskController& self, Task& task, bool& finish) {
        steps += task.Id.Name() + std::to_string(task.Frame) + " ";
        finish = task.Id != WALK || task.Frame == 1;
        if (task.Id == SAY) throw IOException("mute");
        if (task.Id == WALK && task.Frame == 0) {
            // No task was added before this, so WAVE becomes a child of the running WALK. It runs,
            // and WALK is called again, all within the same Update.
            self.BeginChilds();
            self.Add(Timed(WAVE, 0));
            self.EndChilds();
        } else if (task.Id == WALK) {
            self.BeginInsert();
            self.Add(Saying(""));
        }
    });
    script.Add(Timed(WALK, 0));
    EXPECT_THROW(script.Update(), IOException);
    EXPECT_EQ(steps, "WALK0 WAVE0 WALK1 SAY0 ");
    // finish was already true when SAY threw, yet the script still has a first task. With that one
    // removed, the next Update leaves it empty.
    script.Remove(*script.First());
    script.Update();
    EXPECT_TRUE(script.Empty());
}

TEST(Task, StoresItsNextBeforeItsChildren) {
    Task task;
    task.Next = MakeRef<Task>();
    task.Childs.Add(MakeRef<Task>());
    ByteArrayOutputStream wanted;
    const auto fields = [&](bool hasNext) {
        StreamUtil::WriteObject(wanted, MakeRef<Id>());
        for (int i = 0; i < 6; i++) StreamUtil::WriteInt(wanted, -1);  // Frame, Count and four null arrays
        wanted.Write(Bytes{0, hasNext});
    };
    fields(true);
    fields(false);
    // A task is its fields, its next, a four-byte count of children, the children and one byte
    // more. These are the next's count 0 and last byte, then the outer task's count 1; the six
    // zeros further down are the child's count and last byte and the outer task's last byte.
    wanted.Write(Bytes{0, 0, 0, 0, 0, 0, 0, 0, 1});
    fields(false);
    wanted.Write(Bytes{0, 0, 0, 0, 0, 0});
    EXPECT_EQ(Stored(task), wanted.ToByteArray());

    TaskController longScript, loaded;
    // Each task hangs on the Next of the one before, so storing or loading by recursion along Next
    // would go 100,000 calls deep.
    for (int i = 0; i < 100'000; i++) longScript.Add(MakeRef<Task>());
    Load(loaded, Stored(longScript));
    EXPECT_EQ(loaded.GetTotal(), 100'000);
}

TEST(Task, OnlyRegisteredPayloadsAreMade) {
    struct Stranger {
        Stranger() { ADD_FAILURE(); }
    };
    const Ref<Task> task = Saying("Hi");
    EXPECT_THROW(Stored(*task), NotSupportedException);
    Register<Line>("play.Line").Base<ISerializable>().Constructor();
    Register<Stranger>("play.Stranger").Constructor();
    const Bytes stored = Stored(*task);
    TextTable::Clear();
    // Takes the id that play.Line had, so the stored bytes now name Stranger. It is registered,
    // but not as an ISerializable, and must be refused before its constructor runs.
    TextTable::Regist("play.Stranger");
    EXPECT_THROW(Load(*task, stored), FormatException);
}

TEST(TextTable, KeepsIdsAroundItsHoles) {
    const auto regist = [](const char* tag, const char* text) {
        TextTable::SetTag(tag);
        return TextTable::Regist(text) - TextTable::USERHEAD;
    };
    // Braces are evaluated from left to right, which fixes the ids. The same text gets an id for
    // each tag: x is 0 under B and 1 under A, and asking again gives 1 again.
    EXPECT_EQ((Array<int>{regist("B", "x"), regist("A", "x"), regist("B", "y"), regist("A", "x")}),
              (Array<int>{0, 1, 2, 1}));
    // Clears the texts of the tag set last, A: id 1 becomes a hole, 2 keeps y, and the next new
    // text fills the hole.
    TextTable::Clear();
    ByteArrayOutputStream out;
    TextTable::Serialize(out);
    for (const int number : {1, 1'000'000, -1, -1}) StreamUtil::WriteInt(out, number);
    ByteArrayInputStream in(out.ToByteArray());
    TextTable::Deserialize(in);
    EXPECT_EQ(TextTable::Get(TextTable::USERHEAD + 1), std::nullopt);
    EXPECT_EQ(TextTable::Get(TextTable::USERHEAD + 2), "y");
    EXPECT_EQ(regist("C", "z"), 1);
    EXPECT_THROW(TextTable::Deserialize(in), FormatException);
}

TEST(TextTable, LoadsTheLinesThatParse) {
    // The later line for id 2 wins. Its text keeps further tabs and the carriage return, while a
    // backslash and an n become a line break. The heading, the line with a column missing and the
    // negative id are passed over.
    const std::string file = "id\ttag\ttext\n2\tA\told\n3\tno text\n2\tA\ttwo\\nlines\t.\r\n-1\tA\tx\n999999\t\tlast";
    TextTable::Load(JarInflater(packer::WriteArchive({{"strtbl.txt", Bytes(file.begin(), file.end())}})));
    EXPECT_EQ(TextTable::Get(2), "two\nlines\t.\r");
    EXPECT_EQ(TextTable::Get(999'999), "last");
    for (const int id : {-1, 0, 3}) EXPECT_EQ(TextTable::Get(id), std::nullopt);
}

}  // namespace
}  // namespace sorel
