#pragma once

#include <atomic>
#include <deque>
#include <exception>
#include <optional>
#include <string>
#include <vector>

#include "game/online/ReceivedSave.h"
#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// The support form: sends saves and the error log to the makers' support, and fetches a save by its inquiry code. It
// also opens after a failure, so it has to do without the game's pictures, its tables and even its system record.
class SpForm : public MyFormBase {
public:
    static constexpr int FORMID_SUPPORT = 4;
    enum : int { STATE_MAIN = 0, STATE_SEND = 1, STATE_RECV = 2 };
    enum : int { COMMAND_SHOW_ERROR = -3, COMMAND_RECEIVE = -4 };  // the other rows send their kind of SaveContainer
    static constexpr int NO_SIZE = -1;
    inline static int partSize = 5'120'000;

    struct Command {
        bool IsSlot() const { return id >= 0; }

        int id;
        std::string label;
        bool enabled = true;  // not an empty slot
        std::string size, island, date, money;
    };

    explicit SpForm(const std::exception_ptr& error = nullptr);

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    std::string ToString() override { return "SpForm:" + std::to_string(state_); }
    int GetTouchValue(int type, int index) override;
    void SetTouchValue(int type, int value) override;

    int state_ = STATE_MAIN;
    std::vector<Command> commands_;
    int select_ = 0;
    std::optional<std::string> text_;  // the report of the failure that opened it

private:
    // A piece to send, or the place of one to fetch.
    struct Task {
        std::string file;
        int position = 0;  // a piece that is sent: its number
        int length = 0;
        Bytes data;
    };

    void AddCommands();
    void AddCommand(int id, const std::string& label);
    void ChangeState(int state);
    bool HasPictures() const;
    bool UpdateList();
    void Choose(const Command& command);
    void AskForCode();
    void AskToReplace();
    void ShowDialog(const std::string& text, const std::string& buttons, int marked = 0);
    void TakeAnswer(bool yes);
    void StartTransfer(int state);
    void StartWorker();
    void EndSend();
    void EndReceive();
    void Tell(const std::string& title, const std::string& text, bool close);

    // SpFormTransfer.cpp: on the worker.
    void Run();
    void Send();
    void Receive();
    void MakeSendDataTask();
    void SetTasks(std::deque<Task> tasks);
    void EndTask();

    // SpFormDraw.cpp
    WindowRect DrawFrame(Graphics& g);
    void DrawList(Graphics& g, const WindowRect& box);
    void DrawRow(Graphics& g, const WindowRect& box, int index, int y);
    void DrawProgress(Graphics& g, const WindowRect& box);

    int frame_ = 0;
    std::string date_;  // the same in all parts of a send
    int send_ = 0;      // the row of the running transfer
    std::string recvDataId_;
    std::string progressLabel_;

    // These belong to the worker while th_ is set. The tasks outlive a failure, so that a retry goes on from there.
    std::atomic<bool> th_ = false;
    bool succeed_ = false;
    std::optional<std::deque<Task>> task_;
    int taskMax_ = 0;
    Bytes recv_;
    std::optional<ReceivedSave> received_;  // none when recv_ doesn't load
    std::atomic<int> percent_ = 0;
};

}  // namespace sorel::game
