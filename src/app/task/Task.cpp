/*
 * Stores tasks with all that hangs on them, and holds small helpers for painting and frame
 * counting. Serialize and Deserialize pass to WriteChain and ReadChain, which follow Next in a
 * loop and recurse only into children, so the length of a chain costs no stack. The writing and
 * reading functions form pairs: the stream names no fields, so a change of order or type in one
 * needs the same in the other.
 */
#include "app/task/Task.h"

#include <vector>

#include "codec/StreamUtil.h"

namespace sorel::varnu::task {
namespace {

// Writing and reading must use the same width, so a change makes stored tasks unreadable.
constexpr int LENGTH_BYTES = 4;
constexpr int MAX_DEPTH = 256;  // of children below children, so that a damaged stream can't exhaust the stack

void CheckDepth(int depth) {
    // The outermost chain has depth 0, so depth 256 still passes and 257 throws. Writing is
    // checked as well, so no stream is produced that reading would refuse for its depth.
    if (depth > MAX_DEPTH) throw FormatException(fmt::format("Tasks are nested deeper than {} levels.", MAX_DEPTH));
}

void WriteOwnFields(OutputStream& stream, const Task& task) {
    // Tells the reader that an id follows. ReadOwnFields accepts false too, and then leaves the id
    // empty.
    StreamUtil::WriteBoolean(stream, true);
    task.Id.Serialize(stream);
    StreamUtil::WriteInt(stream, task.Frame);
    StreamUtil::WriteInt(stream, task.Count);
    StreamUtil::WriteArray(stream, task.I, LENGTH_BYTES);
    StreamUtil::WriteArray(stream, task.L, LENGTH_BYTES);
    StreamUtil::WriteArray(stream, task.F, LENGTH_BYTES);
    StreamUtil::WriteArray(stream, task.S, LENGTH_BYTES);
    task.Opt.Serialize(stream);
}

void ReadOwnFields(InputStream& stream, Task& task) {
    // Cleared first because the task may be in use already and would otherwise keep its former id
    // when none is stored.
    task.Id = Id::Empty;
    if (StreamUtil::ReadBoolean(stream)) task.Id.Deserialize(stream);
    task.Frame = StreamUtil::ReadInt(stream);
    task.Count = StreamUtil::ReadInt(stream);
    task.I = StreamUtil::ReadArray<XInt>(stream, LENGTH_BYTES);
    task.L = StreamUtil::ReadArray<XLong>(stream, LENGTH_BYTES);
    task.F = StreamUtil::ReadArray<float>(stream, LENGTH_BYTES);
    task.S = StreamUtil::ReadArray<std::optional<std::string>>(stream, LENGTH_BYTES);
    task.Opt.Deserialize(stream);
}

}  // namespace

// Keeps a pointer to the task rather than a copy, so IsFinished follows its Frame as it grows; the
// task must outlive that use. Length starts at 0 in each step and has to be set again before
// asking.
void TaskFrameChecker::Init(const Task& task) {
    task_ = &task;
    frame_ = task.Frame;
    Length = 0;
}

// With a Length of 30, frames 0 to 29 answer false and frame 30 is the first to answer true.
bool TaskFrameChecker::IsFinished() const { return Length <= task_->Frame; }

// Args, AutoReset and Render survive, so only the values that a step sets anew are lost.
void Task::PaintInfo::Reset() {
    Pos = {};
    Seb = Frame = Dir = State = -1;
}

void Task::PaintInfo::SetSeb(int seb, int frame) {
    Seb = seb;
    Frame = frame;
}

Task::PaintInfo& Task::PaintInfo::SetArgs(Registers<int> args) {
    Args = std::move(args);
    return *this;
}

Task::PaintInfo& Task::PaintInfo::SetRender(Renderer render) {
    Render = std::move(render);
    return *this;
}

void Task::PaintInfo::Serialize(OutputStream& stream) const {
    StreamUtil::WritePointF(stream, Pos);
    for (const int number : {Seb, Frame, Dir, State}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteArray(stream, Args, LENGTH_BYTES);
    StreamUtil::WriteBoolean(stream, AutoReset);
}

// Render is left as it was, so a PaintInfo newly made for reading has none until SetRender is
// called.
void Task::PaintInfo::Deserialize(InputStream& stream) {
    Pos = StreamUtil::ReadPointF(stream);
    for (int* number : {&Seb, &Frame, &Dir, &State}) *number = StreamUtil::ReadInt(stream);
    Args = StreamUtil::ReadArray<int>(stream, LENGTH_BYTES);
    AutoReset = StreamUtil::ReadBoolean(stream);
}

// Frame and Count keep their initial -1, which the controller raises to 0 in the first step.
Task::Task(const ui::Id& id, const Registers<int>& ints, const Registers<int64_t>& longs, Registers<float> floats,
           Registers<std::optional<std::string>> texts, TaskPayload opt)
    : Id(id),
      I(XInt::ToArray(ints)),
      L(XLong::ToArray(longs)),
      F(std::move(floats)),
      S(std::move(texts)),
      Opt(std::move(opt)) {}

// A long chain would exhaust the stack if each task ended the next one.
Task::~Task() {
    while (Next.Shared().use_count() == 1) Next = std::exchange(Next->Next, nullptr);
}

XInt& Task::operator[](int index) {
    // A task made without these registers throws here, while Length answers 0 for it. The result
    // is a reference, so callers can change a register in place.
    if (!I) ThrowNullReference();
    return (*I)[index];
}

std::string Task::ToString() const { return fmt::format("[{},Frame={}] ", Id.ToString(), Frame); }

void Task::Serialize(OutputStream& stream) const { WriteChain(stream, 0); }
void Task::Deserialize(InputStream& stream) { ReadChain(stream, 0); }

// The whole next task is stored between a task's own fields and its children. So a chain is the fields of its tasks
// from first to last, then their children and paint from last to first.
void Task::WriteChain(OutputStream& stream, int depth) const {
    CheckDepth(depth);
    std::vector<Ptr<const Task>> chain;
    // For a task A followed by B the stream gets A's fields, true, B's fields, false, B's children
    // and paint, then A's children and paint.
    for (Ptr<const Task> task = this; task; task = task->Next) {
        WriteOwnFields(stream, *task);
        StreamUtil::WriteBoolean(stream, task->Next != nullptr);
        chain.push_back(task);
    }
    for (; !chain.empty(); chain.pop_back()) {
        const Task& task = *chain.back();
        StreamUtil::WriteInt(stream, task.Childs.Size());
        // Each child is the head of a chain and writes all of it, so the count covers heads only.
        for (const Ref<Task>& child : task.Childs) child->WriteChain(stream, depth + 1);
        StreamUtil::WriteObject(stream, task.Paint);
    }
}

void Task::ReadChain(InputStream& stream, int depth) {
    CheckDepth(depth);
    std::vector<Ptr<Task>> chain;
    for (Ptr<Task> task = this; task; task = task->Next) {
        ReadOwnFields(stream, *task);
        // Replaces whatever followed the task before. The new task is still blank; the next pass
        // of the loop fills it.
        task->Next = StreamUtil::ReadBoolean(stream) ? MakeRef<Task>() : nullptr;
        chain.push_back(task);
    }
    // Taken from the back, because the last task's children come first in the stream.
    for (; !chain.empty(); chain.pop_back()) {
        Task& task = *chain.back();
        // Without this, reading into a used task would add the stored children to the present
        // ones.
        task.Childs.Clear();
        // A count of zero or less leaves the task without children.
        for (int left = StreamUtil::ReadInt(stream); left > 0; left--) {
            task.Childs.Add(MakeRef<Task>());
            task.Childs.LastElement()->ReadChain(stream, depth + 1);
        }
        task.Paint = StreamUtil::ReadObject<PaintInfo>(stream);
    }
}

}  // namespace sorel::varnu::task
