/*
 * Tells which form is on top and what the game's calendar says, read from the form manager and the
 * save. The clock functions need a game; IsOnIsland and Date can be called without one.
 */
#include "game/autoplay/Sight.h"

#include "game/screens/shell/FormManager.h"

namespace sorel::game::play {
namespace {

constexpr int FIRST_MONTH = 4, FIRST_HOUR = 7;

int Clock(int place) { return World().save_->ints[place]; }

}  // namespace

Ref<FormBase> Top() { return FormManager::GetInstance().GetTopForm(); }
Ref<SubForm> TopScreen() { return Top().As<SubForm>(); }
int TopType() { return TopScreen() ? TopScreen()->type_ : -1; }
bool IsOnIsland() { return HasGame() && Top() == World().frmGame_; }

std::string DescribeForms() {
    const FormManager& forms = FormManager::GetInstance();
    std::string text;
    for (int i = 0; i < forms.GetFormsNum(); i++) text += (i > 0 ? " > " : "") + forms.GetForm(i)->ToString();
    // A form's text may contain line breaks, and the description is to stay on one line.
    std::erase(text, '\n');
    return text;
}

// Year 1, month 4 gives 0; year 2, month 1 gives 12 + 1 - 4 = 9.
int MonthsBegun() { return (Clock(SAVEI_YEAR) - 1) * 12 + Clock(SAVEI_MONTH) - FIRST_MONTH; }
// A calendar month lasts one TIME_WEEK on this clock, and counting starts at seven o'clock in the
// first.
int64_t Seconds() { return int64_t{MonthsBegun()} * TIME_WEEK + Clock(SAVEI_SEC) - FIRST_HOUR * TIME_HOUR; }
float Months() { return static_cast<float>(Seconds()) / static_cast<float>(TIME_WEEK); }

std::string Date() {
    if (!HasGame()) return "no game";
    const int minutes = Clock(SAVEI_SEC) / TIME_MINUTE;
    return fmt::format("Y{} M{:02} {:02}:{:02}", Clock(SAVEI_YEAR), Clock(SAVEI_MONTH), minutes / 60, minutes % 60);
}

}  // namespace sorel::game::play
