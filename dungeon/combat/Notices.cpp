/*
 * Tells the player of souls, invincibility, protection and defeat in one form for the rules that
 * share these notices. Both forms of AnnounceSoul end in soulInvoke, which adds the sound before
 * the message. WardsOff both asks for protection and tells of it, so a caller need not announce it
 * again.
 */
#include "dungeon/combat/Notices.h"

#include "account/MonsterVorn.h"
#include "dungeon/player/Tools.h"
#include "dungeon/specials/SpecialUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {

void PlayerManager::soulInvoke(std::string_view monster_name, std::string_view skill_name,
                               const Master::PassiveSkill* skill) {
  COMMAND::Helper::AddSE("monsterSkillAttack");
  // The event number is 1 only for a skill of type "MAP"; callers that pass just the two names get
  // 0.
  COMMAND::DATA(Message::SoulInvoked, Params(monster_name, skill_name))
      .Event(skill && skill->Type == "MAP" ? 1 : 0)
      .Queue();
}

inline namespace player_side {

void AnnounceSoul(const PLAYER::VORN& slot) {
  // A slot without a passive skill is passed over silently. The other form has no such check and
  // needs both the vorn and the skill.
  if (slot.Passive()) run::PlayerSide().soulInvoke(slot.vorn->Name(), slot.Passive()->Name);
}

void AnnounceSoul(const PlayerManager::SpecialVornPair& soul) {
  run::PlayerSide().soulInvoke(soul.Vorn->Name(), soul.PSkill->Name);
}

void AnnounceInvincible() {
  const std::string text = StringManager::Format(IdOf(Message::InvincibleUnharmed),
                                                 {engine::Value::Of(run::Player().name)});
  SpecialUtil::ShowEffect(run::Player().position, {}, "protected", -1, text);
}

bool AnnounceDefeat() {
  // The flag is read and set in one step, so of several calls only the first queues the message.
  if (std::exchange(run::PlayerSide().isSendDeadCommandFlag, true)) return false;
  AtPlayer(Message::PlayerFell).Queue();
  return true;
}

void RefreshBraveGauge() {
  const PlayerClass& player = run::Player();
  run::Scene().SetBraveGauge(player.maxBraveGuage, player.braveChainCount,
                             player.braveChainBonus());
}

bool WardsOff(std::string_view kind, bool checkAllFlag) {
  return WardsOff(kind, checkAllFlag, AtPlayer(Message::Protected));
}

bool WardsOff(std::string_view kind, bool checkAllFlag, COMMAND::DATA notice) {
  const int protection = run::PlayerSide().VornProtectCheck(kind, checkAllFlag, true, false);
  // The result is true for an armament too, but the notice is dropped then.
  if (IsByVorn(protection)) notice.Queue();
  return protection != 0;
}

}  // namespace player_side
}  // namespace RogueLib
