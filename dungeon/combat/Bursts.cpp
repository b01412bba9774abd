// Kills fill the gauges of the vorns one after the other. A full one bursts for the rest of the
// run, and each burst sets off the recoveries of all three. Some bursts hurt the player: once he
// has fallen, none follows and nothing heals him, since his defeat has been announced.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/player/Tools.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// "BURSTHP" heals by the skill's power; "BURSTHP:POWERUP:5" also gives a status for five turns.
void AddRecoveries(const PLAYER::VORN& slot, PlayerManager::SoulTable& recoveries) {
  const Master::PassiveSkill* skill = slot.Passive();
  if (!skill) return;
  const auto add = [&](std::string_view name, int value) {
    recoveries.push_back({std::string(name), slot.vorn->Name(), skill->Name, value});
  };

  if (skill->Param == "BURSTHP") return add("BURSTHP", slot.PassivePow());
  if (skill->Type == "PROTECT" && (skill->Param == "ACID" || skill->Param == "WEAKENDED")) {
    return add("PROTECTACID", 0);
  }
  const auto parts = Split(slot.PassiveParam(), ":");
  if (parts.size() < 2 || parts[0] != "BURSTHP") return;
  add("BURSTHP", slot.PassivePow());

  const std::string_view status = Trim(parts[1]);
  const std::optional<int> turns = parts.size() > 2 ? ToInt32(parts[2]) : std::nullopt;
  if (turns && (status == "POWERUP" || status == "PROTECT" || status == "INVISIBLE")) {
    add(status, *turns);
  }
}

void Recover(PlayerManager& m, const PlayerManager::SkillSoulInvokeTableData& recovery) {
  PlayerClass& player = m.playerClass;
  if (recovery.name == "BURSTHP") {
    if (recovery.value < 1) return;
    m.soulInvoke(recovery.monster_name, recovery.skill_name);
    const int healed = player.AddHitPoint(recovery.value);
    if (healed > 0) AtPlayer(Message::Healed, Params(player.name, healed)).Queue();
  } else if (recovery.name == "PROTECTACID") {
    if (!player.ClearWeakened()) return;
    m.soulInvoke(recovery.monster_name, recovery.skill_name);
    TellOfPlayer(Message::WeaknessCured);
  } else if (recovery.name != "POWERUP" || !player.IsPowerUp()) {
    const JsonText status =
        JsonText().Add("type", AsciiLower(recovery.name)).Add("turn", recovery.value);
    m.UseSkill(JsonText().Add("scope", "self").AddJson("special", status.Text()).Text(), false,
               PlayerManager::kAllVorns);
  }
}

}  // namespace

void PlayerManager::AddBurstPoint(int n) {
  for (int i = 0; i < PLAYER::CONST::VORN_SLOTS && n > 0 && !playerClass.IsDead(); ++i) {
    PLAYER::VORN& slot = playerClass.equippedVorns[i];
    if (slot.bursted || !slot.vorn) continue;
    const int added = std::min(n, Bounded(int64_t{slot.burstCost} - slot.burstPoint));
    AddTo(slot.burstPoint, added);
    AddTo(n, -int64_t{added});
    if (slot.burstPoint < slot.burstCost) {
      Show(
          [i, points = slot.burstPoint](RunPort& scene) { scene.UpdateVornBurstPoint(i, points); });
      continue;
    }

    COMMAND::DATA(Message::VornBursted, Params(slot.vorn->Name()))
        .Target(i)
        .Item(slot.burstPoint)
        .Queue();
    slot.bursted = true;
    calcEquipPlayer();
    calcStatusByVornSkill(false, false);
    checkBurstRecovery();
    RefreshCounters();
  }
}

void PlayerManager::checkBurstRecovery() {
  CollectInvokePskills("on_burst");
  if (playerClass.IsDead()) return;
  SoulTable recoveries;
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) AddRecoveries(slot, recoveries);
  for (const SkillSoulInvokeTableData& recovery : recoveries) Recover(*this, recovery);
}

}  // namespace RogueLib
