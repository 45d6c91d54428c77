/*
 * The battle screen here has no battle in it: Init defers to the base form, Update and Finish
 * return true at once, and drawing and setting touch values do nothing.
 */
#include "game/battle/BattleForm.h"
#include "game/standins/NotYet.h"

namespace sorel::game {

NOT_YET BattleForm::BattleForm() : MyFormBase(FORMID_BATTLE) {}
NOT_YET BattleForm::~BattleForm() = default;
NOT_YET bool BattleForm::Init() { return MyFormBase::Init(); }
NOT_YET bool BattleForm::Update() { return true; }
NOT_YET bool BattleForm::Finish() { return true; }
NOT_YET void BattleForm::Draw(Graphics&) {}
NOT_YET std::string BattleForm::ToString() { return {}; }
NOT_YET int BattleForm::GetTouchValue(int, int) { return -1; }
NOT_YET void BattleForm::SetTouchValue(int, int) {}
NOT_YET bool BattleForm::_updata() { return false; }
// Writes no bytes, and Load reads none. The two have to change together, or whatever follows in
// the stream is read from the wrong place.
NOT_YET void BattleForm::Save(OutputStream&) const {}
NOT_YET void BattleForm::Load(InputStream&) {}

}  // namespace sorel::game
