#pragma once

#include <deque>
#include <random>
#include <string>
#include <vector>

#include "app/TestApplication.h"
#include "core/Array.h"
#include "gallery/SampleSprites.h"

namespace sorel {

// What a play at random shares: its dice, its forms and what it did last. On the virtual clock a seed always plays the
// same, workers included.
class Play {
public:
    static constexpr int WIDTH = 240;
    static constexpr int HEIGHT = 400;

    Play(int seed, FormManagerBase& manager);

    FormManagerBase& forms;
    TestSurfaces surfaces;
    gallery::SampleSprites sprites;
    Array<Bytes> files;  // encoded pictures

    int Roll(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }
    bool Chance(int oneIn) { return Roll(oneIn) == 0; }

    // Remembers the last steps, which are printed with the seed when the program breaks down.
    void Step(std::string what);
    std::string LastSteps() const;

    // Runs a hook of a form. What fails in it is remembered, since the form manager may go on.
    template <class Hook>
    void Guarded(const char* what, Hook hook) {
        try {
            hook();
        } catch (const std::exception& error) {
            Fail(what, error);
        }
    }
    void Fail(const char* what, const std::exception& error);
    std::vector<std::string> failures;

    Ref<FormBase> MakeForm();
    int FormsLeft() const;             // of all that were made
    void ChangeStack(FormBase* self);  // pushes, pops or changes something; self is the form that does it, or null

private:
    int CountAlive() const;

    int seed_;
    std::mt19937 random_;
    std::deque<std::string> steps_;
    std::vector<Weak<FormBase>> made_;
};

}  // namespace sorel
