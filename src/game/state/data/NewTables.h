#pragma once

#include <functional>
#include <vector>

namespace sorel::varnu::util {
class JarInflater;
}

namespace sorel::game {

class AppData;

// All data tables, read beside those in use. A worker may read them; they take their places together, or not at all.
class NewTables {
public:
    static constexpr int PROGRESS_STEPS = 20;

    explicit NewTables(AppData& game) : game_(game) {}

    void ReadSkillEffects(varnu::util::JarInflater& archive);
    void ReadTables(varnu::util::JarInflater& archive, const std::function<void()>& progress);

    // On the UI thread, while no game is loaded: the old rows end here.
    void PutInPlace();

private:
    template <class T>
    void Keep(T& place, T value);

    AppData& game_;
    std::vector<std::function<void()>> moves_;
};

}  // namespace sorel::game
