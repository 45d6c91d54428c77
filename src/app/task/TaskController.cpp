/*
 * Runs a script of linked tasks. Update steps the head of the chain and moves on within the same
 * call as long as heads finish; Step covers a task with its children, and Perform makes the actual
 * call of DoTask. first_ is the head, and pointer_ the place behind which Add inserts: the running
 * task, or the one added last. BeginChilds moves pointer_ into a new chain of children and
 * EndChilds back to the parent kept on stack_, so the calls belong in pairs.
 */
#include "app/task/TaskController.h"

#include "base/runtime/Log.h"
#include "codec/StreamUtil.h"

namespace sorel::varnu::task {
namespace {

// Each task comes before its children, and these before the next task, which decides what Search
// returns among equal ids.
void Collect(Ref<Task> task, int id, Vector<Ref<Task>>& found) {
    for (; task; task = task->Next) {
        if (task->Id == id) found.Add(task);
        for (const Ref<Task>& child : task->Childs) Collect(child, id, found);
    }
}

}  // namespace

void TaskController::Update() {
    if (!first_) return;
    OnBeginTask();
    // If A finishes and B doesn't, both are stepped in this update and C waits for a later one.
    for (Ref<Task> task = first_; task && Step(task); task = first_) {
        // The step may have cleared the script, or have put a task before this one.
        if (first_ == task) first_ = task->Next;
    }
    OnEndTask();
}

bool TaskController::Step(const Ref<Task>& task) {
    bool gotChildren = true;
    while (gotChildren) {
        StepChildren(*task);
        // A finished task isn't performed again, but stays in the chain until its children are
        // done.
        if (task->Id == Id::Empty) break;
        const bool hadChildren = !task->Childs.IsEmpty();
        Perform(task);
        // Children that the task has just received get their first step in the same update. The
        // task is then performed once more, so its Frame can grow by two in one update.
        gotChildren = task->Id != Id::Empty && !hadChildren && !task->Childs.IsEmpty();
    }
    return task->Id == Id::Empty && task->Childs.IsEmpty();
}

void TaskController::StepChildren(Task& parent) {
    for (int i = 0; i < parent.Childs.Size();) {
        const Ref<Task> child = parent.Childs[i];
        if (!Step(child)) {
            i++;
        } else if (child->Next) {
            // The index stays, so the successor takes the slot and is stepped in this same pass.
            // After a removal the following child slides into it likewise.
            parent.Childs[i] = child->Next;
        } else {
            parent.Childs.RemoveElementAt(i);
        }
    }
}

void TaskController::Perform(const Ref<Task>& task) {
    // Tasks that DoTask adds thus land directly behind the running one.
    pointer_ = task;
    task->Frame++;
    task->Count++;
    if (task->Paint && task->Paint->AutoReset) task->Paint->Reset();
    // Without a DoTask each task finishes in its first step.
    bool finish = !DoTask;
    task->FrameChecker.Init(*task);
    try {
        if (DoTask) DoTask(*this, *task, finish);
    } catch (const std::exception& error) {
        Log::Info("タスクの実行に失敗しました:" + task->ToString() + " : " + Describe(error));
        // Otherwise a later Add would still insert behind the failed task.
        pointer_ = nullptr;
        throw;
    }
    if (finish) Remove(*task);
    pointer_ = nullptr;
}

Ref<Task> TaskController::Add(const Ref<Task>& task) {
    if (std::exchange(beginInsert_, false)) {
        task->Next = std::exchange(first_, task);
    } else if (!first_) {
        first_ = task;
    } else if (pointer_) {
        // With A, C in the chain and pointer_ at A, adding B and then D gives A, B, D, C: pointer_
        // moves along, so additions keep their order.
        task->Next = std::exchange(pointer_->Next, task);
    } else {
        Last()->Next = task;
    }
    return pointer_ = task;
}

// A chain of children begins with an empty task, which gives way to its Next in its first step.
void TaskController::BeginChilds() {
    // Add looks at first_ before pointer_, so in an empty script the first child would become the
    // head.
    if (!first_) Add(MakeRef<Task>());
    const Ref<Task> parent = pointer_ ? pointer_ : first_;
    stack_.push_back(parent);
    pointer_ = MakeRef<Task>();
    parent->Childs.Add(pointer_);
}

void TaskController::EndChilds() {
    if (stack_.empty()) return;
    // The next Add comes behind the parent, not behind its children.
    pointer_ = stack_.back();
    stack_.pop_back();
}

// A running task may call this: Update holds its own reference to the task and stops when it finds
// no head.
void TaskController::Clear() { first_ = pointer_ = nullptr; }

Ref<Task> TaskController::Search(int id) const { return SearchAll(id).FirstElement(); }

Vector<Ref<Task>> TaskController::SearchAll(int id) const {
    Vector<Ref<Task>> found;
    Collect(first_, id, found);
    return found;
}

Ref<Task> TaskController::Last() const {
    Ref<Task> task = first_;
    while (task && task->Next) task = task->Next;
    return task;
}

// Counts the main chain without children.
int TaskController::GetTotal() const {
    int total = 0;
    for (Ptr<Task> task = first_; task; task = task->Next) total++;
    return total;
}

std::string TaskController::ToString() const {
    std::string text;
    int index = 0;
    for (Ptr<Task> task = first_; task; task = task->Next, index++) {
        text += fmt::format("{}[{}] {}", index > 0 ? "\n" : "", index, task->ToString());
    }
    return text;
}

void TaskController::Serialize(OutputStream& stream) const { StreamUtil::WriteObject(stream, first_); }

void TaskController::Deserialize(InputStream& stream) {
    // Read into a local first, so an exception leaves the current script in place. A stream
    // without a script leaves it too.
    const Ref<Task> first = StreamUtil::ReadObject<Task>(stream);
    if (!first) return;
    first_ = first;
    pointer_ = nullptr;  // it lay in the old script, where an added task would be lost
}

}  // namespace sorel::varnu::task
