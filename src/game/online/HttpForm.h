#pragma once

#include <any>
#include <atomic>
#include <exception>
#include <functional>
#include <map>
#include <string>

#include "game/screens/shell/MyFormBase.h"

namespace sorel::game {

// Covers the screen with a spinner while its connect method runs on a worker. Then it closes, and hands the result to
// its result method on the UI thread or shows the request's error.
class HttpForm : public MyFormBase {
public:
    static constexpr int FORMID_HTTP = 909;

    struct ResultData {
        void Add(const std::string& key, std::any value) { data_[key] = std::move(value); }
        bool HasKey(const std::string& key) const { return data_.contains(key); }
        template <class T>
        std::optional<T> Get(const std::string& key) const {  // none also for a value of another type
            const T* const value = HasKey(key) ? std::any_cast<T>(&data_.at(key)) : nullptr;
            return value ? std::optional(*value) : std::nullopt;
        }
        auto begin() const { return data_.begin(); }
        auto end() const { return data_.end(); }

        std::map<std::string, std::any> data_;
        std::exception_ptr Exception;
        std::string Error;  // for the player
        bool Succeed = false;
    };
    using HttpMethod = std::function<void(HttpForm& form, ResultData& data)>;

    HttpForm(HttpMethod connectMethod, HttpMethod resultMethod);
    void SetConnectMethod(HttpMethod method) { connectMethod_ = std::move(method); }
    void SetResultMethod(HttpMethod method) { resultMethod_ = std::move(method); }
    bool ProcessError = true;  // off: a failure goes to the result method too

    bool Init() override;
    bool Update() override;
    void Draw(varnu::ui::Graphics& g) override;
    bool CheckMainWindow() override { return false; }
    std::string ToString() override { return "HttpForm"; }

    static void DrawConnect(varnu::ui::Graphics& g);

private:
    enum State { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };

    // The result is the worker's until it has changed the state.
    struct Job {
        ResultData resultData_;
        std::atomic<State> threadState_ = THSTATE_RUN;
    };
    void Run(const HttpMethod& connect, Job& job);

    HttpMethod connectMethod_, resultMethod_;
    Ref<Job> job_;
};

}  // namespace sorel::game
