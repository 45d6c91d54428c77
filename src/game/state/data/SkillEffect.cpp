/*
 * Plays an effect script frame by frame. PushScript cuts the pattern in scriptData_ into commands
 * of fixed length, then every Updata runs commands up to a pending wait and moves the sprites on,
 * and DrawEffect shows them relative to an offset. Commands and sprites are both plain int arrays
 * whose places are named by the structs below, so a sprite begins as its command with some room
 * added for its progress.
 */
#include "game/state/data/SkillEffect.h"

#include "base/math/Graph.h"
#include "game/MyConfig.h"
#include "game/battle/BattleForm.h"
#include "game/state/AppData.h"
#include "game/state/lib/Lib.h"
#include "game/state/lib/StringArrayStream.h"

namespace sorel::game {
namespace {

// SEB shares place 1 with WAIT_FRAMES: which one it is depends on the kind in place 0.
enum { KIND, SEB };  // of commands and sprites alike
enum { WAIT_FRAMES = 1 };

// The places in each kind of sprite. The values of its command come first, in their order.
struct Played {
    // The command fills places 0 to 3; FRAME and STARTED are progress and must begin at 0.
    enum { X = 2, Y, FRAME, STARTED, END };
};
struct Still {
    // Here FRAME belongs to the command, as the picture stays the same during the move. Progress
    // starts at X, place 8.
    enum { FRAME = 2, LENGTH, START_X, START_Y, END_X, END_Y, X, Y, COUNT, END };
};
struct Moved {
    enum { LENGTH = 2, START_X, START_Y, END_X, END_Y, COUNT, FRAME, END };
};
struct Curved {
    enum { LENGTH = 2, START_X, START_Y, POW_X, POW_Y, END_X, END_Y, COUNT, FRAME, END };
};

// Each length must equal the first progress place of its struct: 4 is Played::FRAME, 8 is
// Still::X, 7 is Moved::COUNT and 9 is Curved::COUNT. Otherwise script values would land in the
// progress, or be cut off.
const Array<int> COMMAND_LENGTHS = {4, 2, 8, 1, 7, 9};  // by SCR_

Array<int> MakeSprite(Array<int> command, int kind, int length) {
    command.Resize(length);
    // The kind has to be rewritten because the two numberings differ: SCR_SEB_MOVE is 4 but
    // EFF_TYPE_SEB_MOVE is 2.
    command[KIND] = kind;
    return command;
}

Array<int> MakeStill(const Array<int>& command) {
    Array<int> sprite = MakeSprite(command, SkillEffect::EFF_TYPE_STOP_MOVE, Still::END);
    sprite[Still::X] = sprite[Still::START_X];
    sprite[Still::Y] = sprite[Still::START_Y];
    return sprite;
}

// 0 after the last frame, and for an animation without any.
int NextFrame(int seb, int frame) {
    const int frames = AppData::GetInstance().GetEffectMaxFrame(seb);
    // With 3 frames this runs 0, 1, 2, 0. Play takes the return to 0 as the end, while moving
    // sprites simply loop.
    return frames > 0 ? (frame + 1) % frames : 0;
}

// Each of these answers whether the sprite stays.
bool Play(Array<int>& sprite, bool& hit) {
    // The first update only marks the sprite, so that frame 0 can be drawn before it is passed. An
    // animation of 3 frames thus goes on its fourth update.
    if (sprite[Played::STARTED] == 0) {
        sprite[Played::STARTED] = 1;
        return true;
    }
    // Asks about the frame being left, so this has to come before NextFrame.
    hit = AppData::GetInstance().CheckEffectHit(sprite[SEB], sprite[Played::FRAME]);
    sprite[Played::FRAME] = NextFrame(sprite[SEB], sprite[Played::FRAME]);
    return sprite[Played::FRAME] != 0;
}

template <class Places>
bool Move(Array<int>& sprite) {
    // Compares before it counts: with a LENGTH of 3 the sprite survives four updates and goes on
    // the fifth.
    return sprite[Places::COUNT]++ <= sprite[Places::LENGTH];
}

template <class Places>
bool AnimateAndMove(Array<int>& sprite) {
    // The frames loop for as long as the move lasts; LENGTH alone decides when the sprite goes.
    sprite[Places::FRAME] = NextFrame(sprite[SEB], sprite[Places::FRAME]);
    return Move<Places>(sprite);
}

struct Look {
    int x, y, frame;
};

template <class Places>
Look OnLine(const Array<int>& sprite) {
    constexpr int EDGING = 80;
    // Takes places in the sprite, not coordinates.
    const auto ease = [&](int from, int to) {
        return Graph::Easing(sprite[from], sprite[to], sprite[Places::LENGTH], sprite[Places::COUNT], EDGING);
    };
    return {ease(Places::START_X, Places::END_X), ease(Places::START_Y, Places::END_Y), sprite[Places::FRAME]};
}

Look OnCurve(const Array<int>& sprite) {
    constexpr int WHOLE_WAY = 4096;
    // The way is measured in 4096ths. With a LENGTH of 16 a step is 256, so a COUNT of 8 gives
    // 2048, the middle.
    const int t = sprite[Curved::COUNT] * Div(WHOLE_WAY, sprite[Curved::LENGTH]);
    const auto [x, y] = Graph::Bezier(sprite[Curved::START_X], sprite[Curved::START_Y], sprite[Curved::POW_X],
                                      sprite[Curved::POW_Y], sprite[Curved::END_X], sprite[Curved::END_Y], t);
    return {x, y, sprite[Curved::FRAME]};
}

std::optional<Look> LookOf(const Array<int>& sprite) {
    // Applies to EFF_TYPE_SEB alone; moving sprites use their coordinates as written.
    const int scale = MyConfig::sebScaleDraw_ ? 2 : 1;
    switch (sprite[KIND]) {
        case SkillEffect::EFF_TYPE_SEB:
            return Look{sprite[Played::X] * scale, sprite[Played::Y] * scale, sprite[Played::FRAME]};
        case SkillEffect::EFF_TYPE_STOP_MOVE:
            return OnLine<Still>(sprite);
        case SkillEffect::EFF_TYPE_SEB_MOVE:
            return OnLine<Moved>(sprite);
        case SkillEffect::EFF_TYPE_BEZIER:
            return OnCurve(sprite);
        default:
            return std::nullopt;
    }
}

void WriteList(OutputStream& os, const Vector<Array<int>>& list) {
    StreamUtil::WriteInt(os, list.Size());
    for (const Array<int>& entry : list) Lib::WriteIntArray(os, entry);
}

Vector<Array<int>> ReadList(InputStream& in) {
    Vector<Array<int>> list;
    for (int left = Lib::ReadCount(in); left > 0; left--) list.Add(Lib::ReadIntArray(in));
    return list;
}

}  // namespace

Ref<SkillEffect> SkillEffect::UnPack(const std::string& text) {
    const Ref<SkillEffect> effect = MakeRef<SkillEffect>();
    effect->scriptData_ = StringArrayStream(text, ",").GetDoubleArray();
    return effect;
}

// Script, sprites, target and user stay at their defaults, so a copy taken from a running effect
// starts afresh.
Ref<SkillEffect> SkillEffect::GetCopy() const {
    const Ref<SkillEffect> copy = MakeRef<SkillEffect>();
    copy->scriptData_ = scriptData_;
    return copy;
}

void SkillEffect::SetTarget(int type, int index, float x, float y, float z) {
    hitType_ = type;
    hitIndex_ = index;
    x_ = x;
    y_ = y;
    z_ = z;
}

void SkillEffect::SetUserInfo(int type, int index, int skillID, float x, float y, float z) {
    userType_ = type;
    userIndex_ = index;
    userSkillID_ = skillID;
    userX_ = x;
    userY_ = y;
    userZ_ = z;
}

// Starts over, dropping whatever still runs. A command that CheckLength refuses is left out, and
// cells beyond the length of a command are ignored.
void SkillEffect::PushScript() {
    script_.Clear();
    effect_.Clear();
    for (const Array<int>& line : scriptData_) {
        if (!AppData::CheckLength(COMMAND_LENGTHS, line[KIND])) continue;
        // A new array, because Script counts waits down in place and the pattern must keep its
        // numbers.
        Array<int> command(COMMAND_LENGTHS[line[KIND]]);
        for (int i = 0; i < command.Length(); i++) command[i] = line[i];
        script_.Add(std::move(command));
    }
}

// Delays the whole script. Call it after PushScript, which would clear it away.
void SkillEffect::InsertCommandWait(int wait) { script_.InsertElementAt({SCR_WAIT, wait}, 0); }

// Script runs before UpdataEffect, so a new sprite gets its first update in the same frame. A wait
// left at the end of the script also keeps the effect going.
bool SkillEffect::Updata() {
    hitTiming_ = false;
    Script();
    UpdataEffect();
    return script_.IsEmpty() && effect_.IsEmpty();
}

void SkillEffect::Script() {
    // A break drops the command and goes on to the next in the same frame; a return keeps it for
    // the next update.
    for (; !script_.IsEmpty(); script_.RemoveElementAt(0)) {
        Array<int>& command = script_[0];
        switch (command[KIND]) {
            case SCR_SEB:
                effect_.Add(MakeSprite(command, EFF_TYPE_SEB, Played::END));
                break;
            case SCR_SEB_STOP_MOVE:
                effect_.Add(MakeStill(command));
                break;
            case SCR_SEB_MOVE:
                effect_.Add(MakeSprite(command, EFF_TYPE_SEB_MOVE, Moved::END));
                break;
            case SCR_BEZIER:
                effect_.Add(MakeSprite(command, EFF_TYPE_BEZIER, Curved::END));
                break;
            case SCR_FLASH:
                BattleForm::flash_ = 2;
                break;
            case SCR_WAIT:
                // A wait of 3 returns twice and lets the script go on at the third update. A wait
                // of 1 doesn't hold it up at all.
                if (--command[WAIT_FRAMES] > 0) return;
                break;
            default:
                return;
        }
    }
}

void SkillEffect::UpdataEffect() {
    // Runs backwards, since a removal shifts just the entries behind it, which are already done.
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        Array<int>& sprite = effect_[i];
        bool stays = false;
        switch (sprite[KIND]) {
            case EFF_TYPE_SEB:
                stays = Play(sprite, hitTiming_);
                break;
            case EFF_TYPE_STOP_MOVE:
                stays = Move<Still>(sprite);
                break;
            case EFF_TYPE_SEB_MOVE:
                stays = AnimateAndMove<Moved>(sprite);
                break;
            case EFF_TYPE_BEZIER:
                stays = AnimateAndMove<Curved>(sprite);
                break;
            default:
                break;
        }
        if (!stays) effect_.RemoveElementAt(i);
    }
}

void SkillEffect::DrawEffect(Graphics& g) const { DrawEffect(g, ToInt(x_), ToInt(y_)); }

void SkillEffect::DrawEffect(Graphics& g, int ofx, int ofy) const {
    // Sprites added earlier are painted later, and so lie on top.
    for (int i = effect_.Size() - 1; i >= 0; i--) {
        const std::optional<Look> look = LookOf(effect_[i]);
        if (look) AppData::GetInstance().DrawEffect(g, ofx + look->x, ofy + look->y, effect_[i][SEB], look->frame);
    }
}

// Load must keep this order. A loaded effect can play on from script_ and effect_, but PushScript
// would leave it empty, as scriptData_ isn't written.
void SkillEffect::Save(OutputStream& os) const {
    StreamUtil::WriteFloat(os, x_);
    StreamUtil::WriteFloat(os, y_);
    StreamUtil::WriteFloat(os, z_);
    StreamUtil::WriteBoolean(os, hitTiming_);
    StreamUtil::WriteInt(os, hitType_);
    StreamUtil::WriteInt(os, hitIndex_);
    StreamUtil::WriteInt(os, userType_);
    StreamUtil::WriteInt(os, userIndex_);
    StreamUtil::WriteInt(os, userSkillID_);
    StreamUtil::WriteFloat(os, userX_);
    StreamUtil::WriteFloat(os, userY_);
    StreamUtil::WriteFloat(os, userZ_);
    WriteList(os, script_);
    WriteList(os, effect_);
}

void SkillEffect::Load(InputStream& in) {
    x_ = Lib::ReadFloat(in);
    y_ = Lib::ReadFloat(in);
    z_ = Lib::ReadFloat(in);
    hitTiming_ = StreamUtil::ReadBoolean(in);
    hitType_ = StreamUtil::ReadInt(in);
    hitIndex_ = StreamUtil::ReadInt(in);
    userType_ = StreamUtil::ReadInt(in);
    userIndex_ = StreamUtil::ReadInt(in);
    userSkillID_ = StreamUtil::ReadInt(in);
    userX_ = Lib::ReadFloat(in);
    userY_ = Lib::ReadFloat(in);
    userZ_ = Lib::ReadFloat(in);
    script_ = ReadList(in);
    effect_ = ReadList(in);
}

}  // namespace sorel::game
