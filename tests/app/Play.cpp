/*
 * Holds the shared state of a random play: it makes the test pictures and forms, changes the form
 * stack by dice and remembers recent steps and failures. Exceptions caught in hooks or workers end
 * up in the failures, which the test reads. When the process dies by a signal, a handler prints
 * the seed and the last steps, so that the same play can be started again.
 */
#include "app/Play.h"

#include <fmt/format.h>

#include <csignal>

#include "app/PlayForm.h"
#include "host/draw/Texture2D.h"

namespace sorel {
namespace {

constexpr size_t REMEMBERED = 40;

const Play* running = nullptr;

void Report() {
    if (running) std::fputs(running->LastSteps().c_str(), stderr);
    // Forgotten after the first report, so that a second way out, such as an abort after the
    // sanitizer's callback, doesn't print it again.
    running = nullptr;
}

void ReportSignal(int number) {
    Report();
    // With the default handler back in place, raising the signal again ends the process with the
    // status it would have had anyway.
    std::signal(number, SIG_DFL);
    std::raise(number);
}

// Widths run from 16 for picture 0 to 41 for picture 5, and the height is 24 for all.
// PlayForm::DrawImages counts on that height when it picks a pixel. Pictures 0 and 3 get varying
// alpha, the others are opaque.
Bytes MakePicture(int number) {
    host::Texture2D picture(16 + number * 5, 24);
    for (int y = 0; y < picture.Height(); y++) {
        for (int x = 0; x < picture.Width(); x++) {
            const float wave = static_cast<float>((x * number + y) % 16) / 16;
            picture.SetPixel(x, y, {wave, 1 - wave, 0.5F, number % 3 == 0 ? wave : 1});
        }
    }
    return picture.EncodePng();
}

}  // namespace

#ifdef SOREL_SANITIZED
extern "C" void __sanitizer_set_death_callback(void (*callback)());
#endif

Play::Play(int seed, FormManagerBase& manager)
    : forms(manager), files(6), seed_(seed), random_(static_cast<unsigned>(seed)) {
    for (int i = 0; i < files.Length(); i++) files[i] = MakePicture(i);
    running = this;
#ifdef SOREL_SANITIZED
    __sanitizer_set_death_callback(Report);
#endif
    for (const int number : {SIGABRT, SIGSEGV, SIGFPE, SIGTERM}) std::signal(number, ReportSignal);
}

void Play::Fail(const char* what, const std::exception& error) {
    // Only the program's own exceptions carry a stack trace; for others that part stays empty.
    const auto* own = dynamic_cast<const Exception*>(&error);
    failures.push_back(fmt::format("{}: {}\n{}", what, Describe(error), own ? own->StackTrace() : ""));
    Step("a failure");
}

void Play::Step(std::string what) {
    steps_.push_back(fmt::format("{}: {}", IApplication::TotalFrames(), std::move(what)));
    if (steps_.size() > REMEMBERED) steps_.pop_front();
}

std::string Play::LastSteps() const {
    std::string text = fmt::format("Seed {}. The last steps, each after the number of its frame:\n", seed_);
    for (const std::string& step : steps_) text += "  " + step + "\n";
    return text;
}

Ref<FormBase> Play::MakeForm() {
    const Ref<FormBase> form = MakeRef<PlayForm>(*this, Roll(PlayForm::KINDS), !Chance(3));
    // The list holds weak references, so it keeps no form alive. Dropping the dead ones here keeps
    // it from growing with every form made.
    std::erase_if(made_, [](const Weak<FormBase>& other) { return !other; });
    made_.emplace_back(form);
    return form;
}

int Play::FormsLeft() const {
    return static_cast<int>(std::count_if(made_.begin(), made_.end(), [](const auto& form) { return !!form; }));
}

int Play::CountAlive() const {
    int alive = 0;
    for (int i = 0; i < forms.GetFormsNum(); i++) alive += forms.GetForm(i)->CheckUsable() ? 1 : 0;
    return alive;
}

// One usable form always stays, since the program ends without.
void Play::ChangeStack(FormBase* self) {
    // There has to be at least one form, since Roll(0) would divide by zero. The reference keeps
    // the chosen form alive through whatever follows.
    const Ref<FormBase> other = forms.GetForm(Roll(forms.GetFormsNum()));
    const int action = Roll(12);
    Step(fmt::format("stack action {} on {} forms{}", action, forms.GetFormsNum(), self ? " by a form" : ""));
    switch (action) {
        case 0:
        case 1:
        case 2:
            // The limit of 8 applies to these three actions. Actions 3 and 4 push without it, so
            // the stack can grow higher.
            if (forms.GetFormsNum() < 8) {
                forms.Push(MakeForm());
            } else if (forms.GetDownForm()->CheckUsable()) {
                forms.RemoveAllDialogs();
            }
            break;
        case 3:
            if (self && self->CheckUsable()) self->Push(MakeForm());
            break;
        case 4:
            forms.Push(other.Get(), MakeForm(), Chance(2));
            break;
        case 5:
        case 6:
            // Counts usable forms rather than all, since forms on their way out are still in the
            // stack.
            if (CountAlive() > 1) self ? self->Pop() : forms.Pop();
            break;
        case 7:
            if (CountAlive() > 1) other->Pop();
            break;
        case 8:
            forms.ChangeCurrentForm(MakeForm());
            break;
        case 9:
            if (other->CheckUsable()) forms.ChangeCurrentForm(other);
            break;
        case 10:
            if (!forms.IsFormChanging()) forms.ChangeCurrentForm(MakeForm(), true);
            break;
        default:
            if (Chance(2)) {
                forms.MoveToTop(other);
            } else {
                forms.MoveToDown(other);
            }
            break;
    }
}

}  // namespace sorel
