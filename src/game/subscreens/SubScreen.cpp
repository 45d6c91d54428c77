/*
 * Finds the screen for a form type through a table that the screens fill from their own
 * constructors, with a stand-by for types that have none.
 */
#include "game/subscreens/SubScreen.h"

#include "game/subscreens/SubForm.h"

namespace sorel::game {

namespace {

// Screens are globals of other files and may be constructed before this file's are; constinit has
// the table ready by then.
constinit std::array<const SubScreen*, SubForm::TYPE_END> screens{};

}  // namespace

SubScreen::SubScreen(std::initializer_list<int> types, Action init, Step step, Paint draw, Hooks hooks)
    : init(std::move(init)), step(std::move(step)), draw(std::move(draw)), hooks(std::move(hooks)) {
    for (const int type : types) {
        if (IsRegistered(type)) throw InvalidOperationException(fmt::format("Two screens have the type {}.", type));
        // IsRegistered is also false for a type outside the table, so at() is what stops such a
        // type by throwing. The table keeps a bare pointer, so the screen must outlive its use.
        screens.at(type) = this;
    }
}

bool SubScreen::IsRegistered(int type) { return type >= 0 && type < SubForm::TYPE_END && screens[type] != nullptr; }

// A type without a screen closes at once, since nothing else could close it.
const SubScreen& SubScreen::Missing() {
    static const SubScreen none(
        {}, nullptr, [](SubForm& form) { return form.Pop(); }, nullptr);
    return none;
}

const SubScreen& SubScreen::Of(int type) { return IsRegistered(type) ? *screens[type] : Missing(); }

}  // namespace sorel::game
