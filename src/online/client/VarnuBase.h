#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/Ref.h"
#include "host/threads/Lock.h"
#include "host/threads/Thread.h"
#include "online/client/GameAppli.h"
#include "online/http/HttpObject.h"

namespace sorel::java::io {
class InputStream;
class OutputStream;
}  // namespace sorel::java::io
namespace sorel::varnu::system::offerwall::ui {
class IOfferWall;
}

namespace sorel::varnu::util {
class Progress;
}

namespace sorel::varnu::system {

class GameDataRecord;

// The client of the makers' game server; the game derives its own from it. Whatever is named Connect… or Cgi… blocks,
// belongs on a worker and raises its failures; Http tells that worker their code and text. The rest may be called from
// any thread and never waits for a request.
class VarnuBase {
public:
    using InputStream = java::io::InputStream;
    using OutputStream = java::io::OutputStream;

    virtual ~VarnuBase();

    static VarnuBase& GetInstance();  // a placeholder that is never set up, until the game has made its client
    static bool Exists() { return instance_ != nullptr; }

    // --- Set-up and start (VarnuBaseInit.cpp, VarnuBaseStart.cpp) ---

    // How badly the game needs a network: not at all, at the start, or also the server itself.
    enum : int { NETLEVEL_LOW = 0, NETLEVEL_MIDDLE = 1, NETLEVEL_HIGH = 2 };

    void Init(int ver, const std::string& devHost, const std::string& pubHost, const Bytes& data, int networkLevel);
    void Start();  // on the boot worker; after a failure it goes on with the step that failed
    virtual void Finish() { start_ = false; }
    virtual void Update() { UpdateBackupReserve(); }  // once a frame, before the top form; may change the forms
    bool IsInit() const { return init_; }
    bool IsStart() const { return start_; }

    void AddStartProcess(const std::string& name, int taskCount = 1) { AddStartProcess(name, taskCount, taskCount); }
    void AddStartProcess(const std::string& name, int taskCount, int weight);
    int GetStartProgress() const;  // percent
    void SetSystemStartProgress(int progress);
    void SetOnStartProgress(int progress);

    static void Reset();  // the next Init ignores the stored record
    void Restart(const std::string& userId = {});
    void Reboot() { init_ = false; }  // the next Init runs in full

    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }
    static bool CheckNetwork();
    static bool IsDebugLike();  // such a build talks to the development servers

    inline static std::atomic<bool> OfflineMode = false;
    inline static std::atomic<bool> IsUpdateAppList = true;
    inline static std::atomic<bool> IsUpdateLineup = true;
    static void SetOfflineMode(bool offline);

    virtual void Save() = 0;     // the system record
    virtual void SaveAll() = 0;  // the game's records too
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}
    virtual bool HandleActivityResult(int /*requestCode*/, int /*resultCode*/, const std::string& /*data*/) {
        return false;
    }
    void SetReserveSave(bool all);
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
    std::atomic<int> reserveSave = 0;  // 1: the system record is due, 2: all are
    std::atomic<bool> reserveSaveEnable = true;

    // --- Login (VarnuBaseLogin.cpp) ---

    // False when the network level lets the game go on after a failure, unless enforced. With retry the player is
    // asked.
    virtual bool ConnectLogin(bool enforce, bool retry);
    std::optional<Array<std::string>> CgiLogin(const std::string& userid, const std::string& c, const std::string& pkg,
                                               const std::string& r, Body send, bool retry = false);
    bool IsLogin() const { return login_; }

    // The ids are empty, and as numbers -1, before the first login.
    std::string GetUserId() const { return Locked(userId_); }
    std::string GetFriendId() const { return Locked(friendId_); }
    std::string GetNetUserId() const { return Locked(netUserId_); }
    int GetUserIdInt() const;
    int GetFriendIdInt() const;
    int GetNetUserIdInt() const;
    bool CheckUserId() const { return !GetUserId().empty(); }
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    bool CheckNetUserId() const { return !GetNetUserId().empty(); }
    void SetNetUserId(const std::string& id);

    int GetPackageId() const { return pkgId_; }
    int GetAppliVersion() const { return appliVersion_; }
    int GetLatestVersion() const { return latestVersion_ != 0 ? latestVersion_ : appliVersion_; }
    int GetArgumentsNum() const { return Locked(arguments_).Length(); }
    std::string GetArgument(int index) const;
    int GetArgumentInt(int index) const;

    // --- The makers' applications (VarnuBaseAppList.cpp) ---

    Array<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
    void LoadAppList();  // the newer of the packaged list and the one last fetched
    static Array<GameAppli> LoadAppList(const Bytes& data, int& date);
    std::optional<Bytes> ConnectAppList(int localFileDate);  // null when there is no newer one

    // --- Addresses (VarnuBaseUrls.cpp) ---

    static std::string MakeQuery(const std::string& query,
                                 const std::string& param);  // "&name=value"; no value, no pair
    static std::string MakeQuery(const std::string& query, int param) {
        return MakeQuery(query, std::to_string(param));
    }

    // Completes and scrambles the query of a script's name, of a path with a product of its own, or of a whole address.
    std::string MakeUrl(const std::string& cgi, const Body& send = std::nullopt);
    static std::string MakeUrl(Ptr<VarnuBase> client, int appliVersion, const std::string& userId,
                               const std::string& host, std::string cgi, const Body& send);
    void SetLogLevel(const std::string& cgi, int send, int recv, int query);  // what the server logs of that script
    std::string GetCommonServer();

    // For developers who don't want a text to stand in the program as it is.
    static std::string Encode(const std::string& src);
    static std::string Decode(const Array<int>& src);

    // --- Requests (VarnuBaseRequests.cpp) ---

    // With automatic login the client logs in first when it has to, and runs Connected after a success. Without a
    // script nothing is sent and the result is null.
    using Script = std::optional<std::string>;
    static std::optional<Chunks> Connect(const Script& cgi, const Body& send, bool split, bool autoLogin);
    static std::optional<Chunks> Connect(const Script& cgi, bool split) {
        return Connect(cgi, std::nullopt, split, true);
    }
    static std::optional<Bytes> Connect(const Script& cgi, const Body& send = std::nullopt);
    static std::optional<Bytes> SConnect(std::string host, const Script& cgi, const Body& send);  // to another host

    // One exchange with a finished address.
    Chunks HttpConnect(const std::string& url, const Body& send, bool check, bool split, bool retry = false);
    Bytes HttpConnect(const std::string& url, const Body& send, bool check);

    // While it lives, its thread's exchanges run on it and never ask the player for a retry.
    class ConnectObject : public HttpObject {
    public:
        explicit ConnectObject(VarnuBase& base);
        ~ConnectObject();

    private:
        friend class VarnuBase;
        host::Thread thread_;
        VarnuBase& base_;
    };
    [[nodiscard]] ConnectObject ReadyConnection() { return ConnectObject(*this); }

    virtual void ConnectTime();  // sets ClockTime
    std::string CgiTime();
    void ConnectVersion();
    std::string CgiVersion();
    Array<std::string> ConnectGift(const std::string& pw);
    bool ConnectUser(const std::string& operation_mode, const std::string& other = {});  // false without a user id
    std::optional<Chunks> ConnectLineupList(const std::string& time);                    // null: nothing new
    Chunks ConnectLineupImage(const std::string& files);
    void ConnectNotificationRegist(const std::string& token);
    void ConnectNotificationSend(const std::string& friendId, const std::string& body, const std::string& key);
    static Ptr<offerwall::ui::IOfferWall> GetOfferWall();

    // --- What waits for the server: counters and queued requests (VarnuBaseQueue.cpp) ---

    enum : int { ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1 };
    struct AccessCount {
        std::string name_;
        int64_t value_ = 0;
        std::string ToString() const;
    };
    void AccessCounter(int type, const std::string& name, int64_t up = 1, bool save = true);
    virtual void ConnectAccessCounter();

    static constexpr int NO_LIMIT = -1;
    struct ConnectTask {
        std::string url_;
        Body send_;
        int64_t time_ = 0;  // when it was queued
        int count_ = 0;     // of failed attempts
        int dayMax_ = NO_LIMIT;
        int countMax_ = NO_LIMIT;

        void Serialize(OutputStream& os) const;
        void Deserialize(InputStream& stream);
    };
    // Only queues, so any thread may call it. The request is given up after that many attempts or days.
    static void ConnectAsync(const std::string& cgi, const Body& send, int count = 2, int day = 1);
    void ExecuteConnectTask();  // on a worker; ends at the first failure
    static void ExecuteAsyncConnects();
    int GetAsyncConnectNum() const;

    // Sends a changed push token, the counters and the queue.
    virtual void Connected(const Script& cgi, const Body& send, bool split);

    // --- The log of medals (VarnuBaseCoinLog.cpp) ---

    struct CoinLogEntry {
        int64_t time, change;
    };
    void SendCoinLog(std::span<const CoinLogEntry> log, bool async);  // what is newer than the last entry handed over
    bool ConnectCoinLog(const Bytes& send, bool async);               // false without a user id

    // --- Its blocks in the system record and in a game record (VarnuBaseRecord.cpp) ---

    Bytes Write();  // empty before Init
    void Load(const Bytes& data);
    void NewGame(bool take);
    Bytes WriteGame();
    void LoadGame(const Bytes& data);

    // The low 16 flags belong to the system record, the high ones to the game's. Write stores them before OnWrite runs.
    bool Check(int bit) const { return (flag_ & bit) != 0; }
    void On(int bit) { flag_ |= bit; }
    void Off(int bit) { flag_ &= ~bit; }

    int GetStartCount() const { return startCount_; }
    static bool IsAutoBackup();
    static void SetAutoBackup(bool on);

    // --- Language packs ---

    static bool ConnectLangPackCheck(const std::string& file, int ver, int hash);
    static void ConnectLangPackSet(const std::string& file, int ver, int hash, const std::string& data);
    static void ConnectLangPackWeb(const std::string& file, const std::optional<std::string>& copyFile);
    static Chunks ConnectLangPackLib();
    static Chunks ConnectLangPackLib(const std::string& fromLang, const std::string& toLang);

    // --- Support transfer (VarnuBaseSupport.cpp) ---

    struct SpTask {
        Bytes Data;
        std::string File;
        int Position = 0;
    };
    static std::string URL_SP();

    // Hands data to the makers' support, with a name to find it by, a text and perhaps the failure that it is about.
    static void SpOut(Ptr<util::Progress> progress, const Bytes& data, const std::string& name,
                      const std::optional<std::string>& infomation, const std::exception_ptr& error);
    static void SpOut(const Bytes& data, const std::string& name, const std::optional<std::string>& infomation,
                      const std::exception_ptr& error) {
        SpOut(nullptr, data, name, infomation, error);
    }
    static std::vector<SpTask> MakeSendDataTask(const Bytes& data, const std::optional<std::string>& infomation,
                                                const std::exception_ptr& error);

    // Fetches the file with that inquiry code, which the server then deletes. Empty when there is no such file.
    static Bytes SpIn(Ptr<util::Progress> progress, const std::string& code);
    static Bytes SpIn(const std::string& code) { return SpIn(nullptr, code); }

    // --- Migration to another device (VarnuBaseMigration.cpp). Offline the answers are null or -1. ---

    std::optional<std::string> ConnectMigrationStart(const Bytes& data);  // the data code, which the others take as pw
    std::optional<Bytes> ConnectMigrationRead(const std::string& pw);
    int ConnectMigrationComplete(const std::string& pw);
    int ConnectMigrationCancel(const std::string& pw);  // the new state
    int ConnectMigrationState(const std::string& pw);
    int64_t ConnectMigrationCheck(const std::string& pw, int64_t backUserid);

    // Packed data begins with "ZIP". What doesn't shrink stays as it is.
    static Bytes Compress(const Bytes& data, bool verify);
    static Bytes Expand(const Bytes& data);

    // --- The players' shared tables, and scores (VarnuBaseGameData.cpp). Offline nothing is sent. ---

    using Records = Array<GameDataRecord>;
    using Given = std::optional<std::string>;  // null: the usual one
    static constexpr int64_t NO_VALUE = INT64_MIN;

    // Writes the set entries. Gives copies that have the get entries filled in, and exist where the server has the row.
    static Records ConnectGameData(const std::string& tbname, const Records& records);
    static Records ConnectGameData(const Records& records);
    static GameDataRecord ConnectGameData(const std::string& tbname, const GameDataRecord& record);
    static GameDataRecord ConnectGameData(const GameDataRecord& record);
    static Array<int> ConnectGameDataNumbers(const std::string& tbname);

    // Both give the columns as they came, in set entries.
    struct GameDataSearch {
        std::string tbname;
        Given get, where;
        std::string order;
        std::string column;  // empty: no range
        int64_t value = NO_VALUE, low = 0, high = 0;
        std::string count;
        int logic = 0;
    };
    static Records ConnectGameDataSearch(const GameDataSearch& search);
    struct GameDataRanking {
        std::string tbname, friendId;
        Given get, where;
        std::string column;
        Given top;
        bool self = false;
        Given order;
    };
    static std::array<std::optional<Records>, 2> ConnectGameDataRanking(
        const GameDataRanking& ranking);  // with "_rank"

    static std::optional<Bytes> ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r,
                                                   const std::string& all);
    static std::optional<Bytes> ConnectGetScore(const std::string& m);
    static std::optional<Bytes> ConnectRanking(const std::string& m, const std::string& r, const std::string& p);

    // --- The form in which a column travels, told by its name (VarnuBaseColumns.cpp) ---

    enum : int { COLUMN_NONE = -1, COLUMN_NUMBER = 0, COLUMN_TEXT = 1, COLUMN_DATA = 2 };
    static constexpr const char* GAMEDATA_TABLE = "t_gamedata";
    static int GetColumnType(const Given& table, const Given& column);
    static Body ToDBValue(const Given& table, const Given& column, const Body& value);
    static Body FromDBValue(const Given& table, const Given& column, const Body& value);
    static Given CorrectGetGameData(const Given& get);
    static Given CorrectWhereGameData(const Given& where);  // quotes the values of text columns

    // --- Batches (VarnuBaseBatch.cpp) ---

    // What is requested between start and end is noted, and at the next start asked for in advance, all in one request.
    // An entry is a regular expression for more such addresses; "1" and a tab before it keep them through a period
    // without one.
    void StartConnectBatching(const Array<std::string>& extCgiList = {});  // on a worker
    void EndConnectBatching();
    std::optional<Chunks> CgiBatch(const Bytes& post);
    static std::string DecodeUrl(const std::string& url);  // unscrambled

    struct ConnectCommand {
        std::string url_;
        std::string decodeUrl_;
        Body send_;
        std::optional<Bytes> result_;

        bool Equals(const std::string& url, const Body& send) const { return url_ == url && send_ == send; }
    };
    // The reply that a batch has brought in advance. Null when the request has to be sent, as always without batching.
    std::optional<Chunks> RegistConnectBatching(const std::string& url, const Body& send, bool check, bool split);
    std::optional<Bytes> RegistConnectBatching(const std::string& url, const Body& send, bool check);

    // --- Backup (VarnuBaseBackup.cpp) ---

    using BackupDelegate = std::function<std::optional<Bytes>()>;             // called on the backup's worker
    void SetBackupMethod(BackupDelegate method);                              // every three to seven days
    void SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval);  // in ms; 0: only when it is reserved
    void UpdateBackupReserve();
    static void BackupUploadReserve();  // makes one due
    bool BackupUpload();                // false without data
    static int64_t GetLastBackupTime();
    std::string ConnectSaveServer();
    void ConnectSaveSet(const Bytes& data);

protected:
    VarnuBase() = default;

    virtual void OnInit() {}   // before the record is read; may add steps of the start
    virtual void OnStart() {}  // the step "start"
    virtual void OnStartProcess(const std::string& /*processName*/) {}
    virtual void OnLoad(InputStream&) {}
    virtual void OnWrite(OutputStream&) {}
    virtual void OnNewGame(bool /*take*/) {}
    virtual void OnLoadGame(InputStream&) {}
    virtual void OnWriteGame(OutputStream&) {}
    virtual std::string Proc_changeUrl(const std::string& url, const std::string& /*cgi*/) { return url; }
    virtual void OnPreConnection(std::string& /*url*/, Body& /*send*/) {}  // around the login request
    virtual void OnPostConnection(const std::string& /*url*/, const Body& /*send*/, const Bytes& /*recv*/) {}

    inline static std::atomic<VarnuBase*> instance_ = nullptr;

private:
    enum : int { ACCOUNT_UNKNOWN = -1, ACCOUNT_DEVELOP = 0, ACCOUNT_PUBLIC = 1 };  // which server issued the user id
    struct StartProcess {
        std::string Name;
        int Weight;
        int TaskCount;
        int TaskIndex = 0;
    };
    using Counters = std::vector<AccessCount>;
    static constexpr int CLOCK_PRECISION = 10;  // ms

    template <class T>
    T Locked(const T& member) const {
        const std::lock_guard hold(mutex_);
        return member;
    }
    template <class T>
    void Store(T& member, std::type_identity_t<T> value) {
        const std::lock_guard hold(mutex_);
        member = std::move(value);
    }

    void ListStartProcesses();
    bool ConfirmServer();
    void ChooseServer();
    void CountBoot();
    bool AwaitNetwork();
    void RunStartProcess(const std::string& name);
    void SetLoginTask(int index);
    void ReadLoginReply(const Array<std::string>& lines);
    void UpdateAppList();
    Ptr<ConnectObject> FindConnection() const;
    int GetLastErrorCode() const;
    void RegistPushToken();
    void SendCounters(Counters& counters, const std::string& script, const std::string& moreQuery);
    void PutBack(const Ref<ConnectTask>& task);
    void RunBackup();

    std::atomic<bool> init_ = false;
    std::atomic<bool> start_ = false;
    std::atomic<bool> login_ = false;
    std::atomic<bool> isPlaying_ = false;
    std::atomic<int> appliVersion_ = 0;
    std::atomic<int> latestVersion_ = 0;
    std::atomic<int> pkgId_ = -1;
    std::atomic<int> networkLevel_ = NETLEVEL_LOW;
    std::atomic<int> accountType_ = ACCOUNT_UNKNOWN;
    std::atomic<int> startCount_ = 0;
    std::atomic<int> flag_ = 0;
    std::atomic<int64_t> lastCoinTime_ = 0;
    std::atomic<int64_t> autoBackupInterval_ = 0;
    std::atomic<bool> thBackupThread_ = false;  // that worker runs, or pauses before the next attempt
    std::atomic<int> failedBackupCount_ = 0;

    // A run of the queue holds this across its exchanges, which need the UI thread: the UI thread never takes it.
    host::Lock ExecuteConnectTask_Lock;

    // This one guards all below it. It is held for moments, and never while anything else is called.
    mutable std::mutex mutex_;
    std::string host_, publicHost_, developHost_, COMMON_SERVER;
    std::string userId_, friendId_, netUserId_;
    std::string gcmId_;  // the push token that was registered in this run
    Array<std::string> arguments_;
    std::map<std::string, int> cgiLogLevel_;
    Array<GameAppli> appList_;
    int appListDate_ = 0;
    Ref<BackupDelegate> backupMethod_;
    Counters accessCounter_, userCounter_;
    std::deque<Ref<ConnectTask>> connectTaskList_;  // with the one that is being sent
    std::vector<ConnectObject*> connects_;
    std::vector<StartProcess> processList_;
    size_t processNow_ = 0;
    bool processProgressOn_ = false;  // the game has added steps, so progress goes by their weights
    std::array<int, 2> prgStart_ = {};
};

}  // namespace sorel::varnu::system

namespace sorel {
using varnu::system::VarnuBase;
}
