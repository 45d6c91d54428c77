#pragma once

#include <functional>

#include "app/Id.h"
#include "app/task/TaskFrameChecker.h"
#include "app/task/TaskPayload.h"
#include "base/java/Vector.h"
#include "base/value/Point.h"
#include "codec/XNumber.h"

namespace sorel::varnu::ui {
class Graphics;
}

namespace sorel::varnu::task {

// One entry in the script of a TaskController: what to do, its registers, what follows it, and the chains that run
// beside it. Storing a task stores all of these.
class Task : public ISerializable {
public:
    template <class T>
    using Registers = std::optional<Array<T>>;

    // How the task is to be drawn. With AutoReset it is reset before each step.
    struct PaintInfo : ISerializable {
        using Renderer = std::function<void(ui::Graphics& g, float x, float y, float h, int seb, int frame)>;

        PointF Pos;
        int Seb = -1, Frame = -1, Dir = -1, State = -1;
        Registers<int> Args;
        bool AutoReset;
        Renderer Render;  // isn't stored

        explicit PaintInfo(bool autoReset = true) : AutoReset(autoReset) {}
        void Reset();
        void SetSeb(int seb, int frame);
        PaintInfo& SetArgs(Registers<int> args);
        PaintInfo& SetRender(Renderer render);

        void Serialize(java::io::OutputStream& stream) const override;
        void Deserialize(java::io::InputStream& stream) override;
    };

    ui::Id Id;       // empty once it has finished
    int Frame = -1;  // 0 in its first step
    int Count = -1;  // grows with Frame
    Registers<XInt> I;
    Registers<XLong> L;
    Registers<float> F;
    Registers<std::optional<std::string>> S;
    TaskPayload Opt;
    Ref<Task> Next;
    Vector<Ref<Task>> Childs;  // the heads of chains, which are stepped before the task itself
    Ref<PaintInfo> Paint;
    TaskFrameChecker FrameChecker;

    Task() = default;
    explicit Task(const ui::Id& id, const Registers<int>& ints = {}, const Registers<int64_t>& longs = {},
                  Registers<float> floats = {}, Registers<std::optional<std::string>> texts = {}, TaskPayload opt = {});
    Task(const Task&) = delete;
    Task& operator=(const Task&) = delete;
    ~Task() override;

    XInt& operator[](int index);
    int Length() const { return I ? I->Length() : 0; }

    virtual std::string ToString() const;
    void Serialize(java::io::OutputStream& stream) const override;
    void Deserialize(java::io::InputStream& stream) override;

private:
    void WriteChain(java::io::OutputStream& stream, int depth) const;
    void ReadChain(java::io::InputStream& stream, int depth);
};

}  // namespace sorel::varnu::task
