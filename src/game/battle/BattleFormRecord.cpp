// A background battle as a part of the player's record. It has no menus, so none are stored.
#include "game/battle/BattleForm.h"
#include "game/battle/RecordFields.h"
#include "game/island/player/Player.h"
#include "game/screens/shell/GamePad.h"
#include "game/screens/shell/GameView.h"
#include "game/state/data/Course.h"
#include "game/state/data/Enemy.h"
#include "game/state/data/Group.h"
#include "game/state/data/SkillEffect.h"
#include "game/state/lib/SavedCommands.h"

namespace sorel::game {
namespace {

using S = StreamUtil;

// Writes a battle to a stream and reads it back. Save and Load have to go through the same parts
// in the same order, so runs of plain fields are listed once, in functions that take either a
// writer or a reader. A fighter that appears in several lists is written whole once and by its
// index elsewhere, so that after loading the lists share one object again. Load builds the whole
// battle first, then checks its state and its queued commands, and loads the resources last.
constexpr auto STATE = IsWithin<0, BattleForm::STATE_BATTLE_END>;
// The surprised side is used as an index into force_.
constexpr auto SIDE = IsWithin<Fighter::TYPE_PLAYER, Fighter::TYPE_ENEMY>;
constexpr auto ITEM = IsRow<&AppData::consList_>;
// Also used for the frame of SCR_FIRST_SURPRISE. No upper bound is needed: a line past the end of
// the talk, or a frame past the last fighter, just ends the command.
constexpr auto LINE = IsWithin<0, INT_MAX>;

// The checks stand for the numbers after the command's own. SCR_ITEM_EFFECT has its phase, then a
// row of consList_, then the target. A handler that gets another number needs another entry here.
const CommandFormat COMMANDS[] = {
    {BattleForm::SCR_BATTLE_IN},
    {BattleForm::SCR_CHANGE_STATE, {STATE}},
    {BattleForm::SCR_INPUT_COMMAND, {ANY}},
    {BattleForm::SCR_ITEM_EFFECT, {ANY, ITEM, ANY}},
    {BattleForm::SCR_CHANGE_CHAR, {ANY}},
    {BattleForm::SCR_WIN, {ANY}},
    {BattleForm::SCR_FIRST_SURPRISE, {ANY, LINE, SIDE}},
    {BattleForm::SCR_FIRST_TALK, {LINE}},
    {BattleForm::SCR_END_TALK, {LINE}},
    {BattleForm::SCR_CHECK_END_SCRIPT, {ITEM}},
};

// The runs of plain fields, in the order of the record.

void ListSeaCourse(auto& course, auto fields) {
    // Saving passes a const object and loading a new one; auto& fits both, so the order is written
    // down once.
    fields(course.areaTmpLv_, course.attribute_, course.battleBack_, course.areaIndex_);
}

void ListState(auto& form, auto fields) {
    fields(form.state_, form.processStep_, form.farPos_, form.groundPos_, form.nearPos_);
}

void ListProgress(auto& form, auto fields) {
    fields(form.loopFrame_, form.totalExp_, form.fadeFrame_, form.fadeType_, form.autoBattle_, form.drawRefreshCansel_);
    fields(form.endState_, form.sound_, form.battleIntroBgm_, form.effect_, form.enemyNumbar_);
    // The place for inserted commands is kept along with the script.
    fields(form.script_.insertScriptIndex_, form.script_);
}

void ListRest(auto& form, auto fields) {
    // flash_ belongs to the class, so loading a battle sets it for the class as a whole.
    fields(form.friend_, form.firstActionState_, form.frameSkip_, BattleForm::flash_, form.timeZone_);
    fields(form.stageFadeMode_, form.stageFadeFrame_, form.stateErrReturnchar_, form.battleIn_, form.battleInFrame_);
}

// A count, then what the function makes of each item.
template <class T>
void WriteEach(OutputStream& os, const Vector<T>& list, auto write) {
    S::WriteInt(os, list.Size());
    for (const T& item : list) write(item);
}

void ReadEach(InputStream& is, auto read) {
    // The function passed in has to take exactly what was written for one item, or all that
    // follows is read from the wrong place.
    for (int left = Lib::ReadCount(is); left > 0; left--) read();
}

void WriteCourse(OutputStream& os, const Course& course) {
    // A course without an area is stored by its fields. One with an area is stored by its id and
    // found again in courseList_.
    const bool temporary = !course.GetArea();
    S::WriteBoolean(os, temporary);
    if (temporary) return ListSeaCourse(course, FieldWriter(os));
    S::WriteInt(os, course.id_);
}

Ref<Course> ReadCourse(InputStream& is) {
    if (!S::ReadBoolean(is)) return AppData::GetInstance().courseList_.Share(S::ReadInt(is));
    const Ref<Course> course = MakeRef<Course>();
    ListSeaCourse(*course, FieldReader(is));
    return course;
}

Ref<Fighter> ReadFighter(InputStream& is, BattleForm& form, int side) {
    const Ref<Fighter> fighter = MakeRef<Fighter>();
    fighter->Load(is, form);
    // The list that a fighter is read for decides its side, and the type in its own record has to
    // agree. Its commands can't be checked yet, as the other fighters may still be unread.
    if (fighter->type_ != side) throw FormatException("A saved fighter stands on the wrong side.");
    return fighter;
}

void WriteFighters(OutputStream& os, const BattleForm& form) {
    const auto writeWhole = [&](const Ref<Fighter>& fighter) { fighter->Save(os); };
    WriteEach(os, form.playerAllForce_, writeWhole);
    // The party is a choice from playerAllForce_, so indices into that list are enough.
    WriteEach(os, form.force_[Fighter::TYPE_PLAYER],
              [&](const Ref<Fighter>& member) { S::WriteInt(os, form.playerAllForce_.IndexOf(member)); });
    WriteEach(os, form.force_[Fighter::TYPE_ENEMY], writeWhole);
    WriteEach(os, form.process_, [&](const Ref<Fighter>& fighter) {
        // Each fighter gives one number per side, -1 where it doesn't stand. The second enemy
        // gives -1 for the party and 1 for the enemies.
        for (const Force& side : form.force_) S::WriteInt(os, side.IndexOf(fighter));
    });
}

void ReadFighters(InputStream& is, BattleForm& form) {
    // The order matters: the party is picked from playerAllForce_, and process_ from both sides,
    // so those have to be filled first.
    ReadEach(is, [&] { form.playerAllForce_.Add(ReadFighter(is, form, Fighter::TYPE_PLAYER)); });
    ReadEach(is, [&] { form.Party().Add(form.playerAllForce_[S::ReadInt(is)]); });
    ReadEach(is, [&] { form.Enemies().Add(ReadFighter(is, form, Fighter::TYPE_ENEMY)); });
    ReadEach(is, [&] {
        for (const Force& side : form.force_) {
            // The number is read for both sides even when the first has matched, which keeps the
            // stream in step.
            if (const int index = S::ReadInt(is); index >= 0) form.process_.Add(side[index]);
        }
    });
}

// A fighter's commands name others by side and place, and a skill by its place among its own.
bool IsPlaceThere(const Fighter& fighter, const Command& command) {
    // The side is looked up through the fighter itself, so its own way of finding a force is what
    // gets checked.
    const auto isFighter = [&](int side, int place) { return AppData::CheckLength(fighter.GetForce(side), place); };
    switch (command[0]) {
        case Fighter::SCR_ATTACK:
            return command[3] == 0 || isFighter(command[1], command[2]);  // one that hasn't begun looks for itself
        case Fighter::SCR_CAPTURE:
            return isFighter(command[2], command[3]);
        case Fighter::SCR_SKILL:
            // As with an attack, a skill that hasn't begun isn't checked. Later its number has to
            // be a place among the skills of the fighter's own model.
            return command[1] == 0 || AppData::CheckLength(fighter.model_->skill_, command[3]);
        default:
            return true;
    }
}

void CheckScripts(const BattleForm& form) {
    // Has to run after both sides are filled, since places are checked against their sizes.
    CheckCommands(form.script_, COMMANDS, "a battle");
    for (const Force& side : form.force_) {
        for (const Ref<Fighter>& fighter : side) {
            for (int i = 0; i < fighter->script_.Size(); i++) {
                if (!IsPlaceThere(*fighter, fighter->script_[i]))
                    throw FormatException("A saved fighter's command names nobody, or an unknown skill.");
            }
        }
    }
}

}  // namespace

bool BattleForm::IsWhole() const {
    for (const Ref<Fighter>& member : playerAllForce_) {
        // Each of the player's fighters has to be tied to a monster that is in the player's box.
        if (!apdat_->player_->enemyBox_.Contains(member->model_)) return false;
    }
    return true;
}

void BattleForm::Save(OutputStream& os) const {
    FieldWriter fields(os);
    WriteCourse(os, *course_);
    fields(group_->id_);
    WriteFighters(os, *this);
    ListState(*this, fields);
    WriteEach(os, telop_, [&](const Telop& line) { fields(line.text, line.y); });
    ListProgress(*this, fields);
    WriteEach(os, skillEffect_, [&](const Ref<SkillEffect>& effect) { effect->Save(os); });
    WriteEach(os, captureBox_, [&](const Ref<Fighter>& tamed) {
        // A captured enemy may still stand among the enemies; then its index is enough. If it has
        // left them, -1 is written and the whole fighter follows.
        const int index = force_[Fighter::TYPE_ENEMY].IndexOf(tamed);
        fields(index);
        if (index == -1) tamed->Save(os);
    });
    ListRest(*this, fields);
}

void BattleForm::Load(InputStream& is) {
    // These come first, because the fighters are handed this form while they load.
    apdat_ = &AppData::GetInstance();
    canvas_ = &Canvas::GetInstance();
    view_ = &GameView::GetInstance();
    pad_ = &GamePad::GetInstance();
    FieldReader fields(is);
    course_ = ReadCourse(is);
    group_ = &apdat_->groupList_[S::ReadInt(is)];
    ReadFighters(is, *this);
    ListState(*this, fields);
    ReadEach(is, [&] {
        Telop line;
        fields(line.text, line.y);
        telop_.Add(std::move(line));
    });
    ListProgress(*this, fields);
    ReadEach(is, [&] {
        skillEffect_.Add(MakeRef<SkillEffect>());
        skillEffect_.LastElement()->Load(is);
    });
    ReadEach(is, [&] {
        const int index = S::ReadInt(is);
        // An index gives the very object from Enemies(), not a copy of it.
        captureBox_.Add(index == -1 ? ReadFighter(is, *this, Fighter::TYPE_ENEMY) : Enemies()[index]);
    });
    ListRest(*this, fields);
    // Checked before the resources are loaded, so a record that is refused loads none.
    if (state_ < 0 || state_ > STATE_BATTLE_END) throw FormatException("The saved battle is in an unknown state.");
    CheckScripts(*this);
    LoadResource();
}

}  // namespace sorel::game
