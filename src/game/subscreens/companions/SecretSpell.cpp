/*
 * Turns a master into a short text and such a text back into values. Writing packs kind, level,
 * personality and wisdom as four shorts and encodes the bytes. Reading decodes, unpacks in the
 * same order and checks the ranges, so the lists in Read and Write have to stay alike.
 */
#include "game/subscreens/companions/SecretSpell.h"

#include "codec/ByteArrayInputStream.h"
#include "codec/ByteArrayOutputStream.h"
#include "game/state/AppData.h"
#include "game/state/data/Enemy.h"

namespace sorel::game {
namespace {

// Four values of two bytes each.
constexpr int PAYLOAD_SIZE = 8;
constexpr int WISDOM_MAX = 99;

bool IsPossible(const SecretSpell& spell) {
    return AppData::GetInstance().enemyList_.Has(spell.kind) && spell.level >= 1 && spell.level <= Enemy::LV_MAX &&
           AppData::CheckLength(Enemy::personalityStr, spell.personality) && spell.wisdom >= 0 &&
           spell.wisdom <= WISDOM_MAX;
}

}  // namespace

SecretSpell SecretSpell::Of(const Player::Master& master) {
    return {master[Player::MASTER_PARAM_MODEL_ID], master[Player::MASTER_PARAM_LV],
            master[Player::MASTER_PARAM_PERSONALITY], master[Player::MASTER_PARAM_WISE]};
}

std::optional<SecretSpell> SecretSpell::Read(const std::string& text) {
    // The whole message may be pasted that was copied with it. The spell is its last word.
    const std::string_view message = text::Trim(text);
    Bytes payload;
    try {
        // Without a space rfind gives npos, and npos + 1 is 0, so the whole text is decoded.
        payload = AppData::PassworDecode(std::string(message.substr(message.rfind(' ') + 1)));
    } catch (const FormatException& error) {
        Log::Info(error.what());
    }
    // A failed decoding leaves the payload empty and ends here too.
    if (payload.Length() < PAYLOAD_SIZE) return std::nullopt;
    ByteArrayInputStream in(payload);
    SecretSpell spell;
    for (int* value : {&spell.kind, &spell.level, &spell.personality, &spell.wisdom})
        *value = StreamUtil::ReadShort(in);
    return IsPossible(spell) ? std::optional(spell) : std::nullopt;
}

std::string SecretSpell::Write() const {
    ByteArrayOutputStream out;
    for (const int value : {kind, level, personality, wisdom}) StreamUtil::WriteShort(out, value);
    return AppData::PasswordEncode(out.ToByteArray());
}

}  // namespace sorel::game
