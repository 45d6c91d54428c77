#pragma once

#include <vector>

#include "app/task/Task.h"

namespace sorel::varnu::task {

// A script that is stepped once a frame: a chain of tasks, each of which may have chains of children. One callback does
// the work of them all. A task is done when it has finished and has no children left; the next one then begins in the
// same frame. Save the TextTable with a script that has payloads, and load it first.
class TaskController : public ISerializable {
public:
    using DoTaskMethod = std::function<void(TaskController& controller, Task& task, bool& finish)>;

    explicit TaskController(DoTaskMethod doTask = nullptr) : DoTask(std::move(doTask)) {}
    void SetDoTaskMethod(DoTaskMethod doTask) { DoTask = std::move(doTask); }  // without one every task finishes

    void Update();

    // After the task that was added last; in a step, after the one that is stepped; else at the end.
    virtual Ref<Task> Add(const Ref<Task>& task);
    void BeginInsert() { beginInsert_ = true; }  // the next one goes before all others
    void BeginChilds();                          // until EndChilds, Add builds a new chain below that task
    void EndChilds();
    void Remove(Task& task) { task.Id = Id::Empty; }
    virtual void Clear();

    // A task comes before its children, and they before its Next.
    Ref<Task> Search(int id) const;
    Vector<Ref<Task>> SearchAll(int id) const;

    const Ref<Task>& First() const { return first_; }
    const Id& FirstId() const { return first_ ? first_->Id : Id::Empty; }
    bool Empty() const { return !first_; }
    Ref<Task> Last() const;
    int GetTotal() const;  // of the top chain

    virtual std::string ToString() const;
    void Serialize(java::io::OutputStream& stream) const override;
    void Deserialize(java::io::InputStream& stream) override;  // an empty script leaves the tasks as they are

protected:
    virtual void OnBeginTask() {}  // around each Update that has a task
    virtual void OnEndTask() {}

private:
    bool Step(const Ref<Task>& task);
    void StepChildren(Task& parent);
    void Perform(const Ref<Task>& task);

    DoTaskMethod DoTask;
    Ref<Task> first_;
    Ref<Task> pointer_;  // where Add inserts
    std::vector<Ref<Task>> stack_;
    bool beginInsert_ = false;
};

}  // namespace sorel::varnu::task
