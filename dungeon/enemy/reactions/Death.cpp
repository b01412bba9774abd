// An enemy's end, and what it leaves. The rewards of a kill are the player's side's to book.

#include "dungeon/enemy/World.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// A message's code as the name of an entry: what separates driver parameters is written as in
// addresses.
std::string AsEntryName(std::string_view code) {
  std::string name(code);
  // The percent sign must go first, or it would escape the escapes: "a,b" becomes "a%2Cb", but
  // with the comma done earlier it would end as "a%252Cb".
  for (const auto& [from, to] :
       {std::pair("%", "%25"), std::pair(",", "%2C"), std::pair(":", "%3A"), std::pair("&", "%26"),
        std::pair("=", "%3D")}) {
    ReplaceAll(name, from, to);
  }
  return name;
}

}  // namespace

// True once per enemy, so that two causes of death in the same moment do not both run Die. Without
// an excelId the flag is left unset.
bool EnemyClass::ClaimDeath() { return excelId != 0 && !std::exchange(isDeathClaimed_, true); }

void EnemyClass::Dead() {
  if (run::Cell(position).enemyNo == enemyNo) {
    run::Cell(position).enemyNo = 0;
  } else {
    Configure::LogWarning("Dev", "EnemyDeadで異常データ発生(mapArray所定位置に発見出来ず！)");
    // If its own cell does not hold its number, the whole map is searched, so that no cell stays
    // taken by a dead enemy.
    for (MAP::FLOOR& cell : run::Map().mapArray) {
      if (cell.enemyNo == enemyNo) cell.enemyNo = 0;
    }
  }
  hitPoint = turnCounter = 0;
  isTurnEndedFlag = true;
}

void EnemyClass::Die() {
  if (!ClaimDeath()) return;
  // Cell and kind are copied before the roster is told, as the event command below needs them as
  // they were in life.
  const POINT cell = position;
  const int kind = excelId;
  // Invisibility is cleared here, when the closure is made, and its former state is kept for the
  // scene. The closure itself is handed over last, after the item and the events of the map.
  const auto fall = [number = enemyNo, wasInvisible = ClearInvisible()] {
    run::Scene().ShowEnemyDying(number, wasInvisible);
    return 0.0f;
  };
  run::Roster().Dead(enemyNo);
  // Reads position and haveItemNo after Roster().Dead, which must leave both in place for the item
  // to fall.
  GiveUpItem();
  run::Map().ExecuteEventCommandForEnemyDead(cell.x, cell.y, kind);
  COMMAND::Helper::Do(fall);
}

void EnemyClass::DieMessage() {
  if (!run::InDungeon()) return;
  const std::string usual =
      IdOf(IsRaceType("STONES") ? Message::StoneCrumbled : Message::EnemyPerished);
  // An entry for Die goes before one for Destroy, and the usual message of its race comes last.
  const std::string code(driverParams.Entry("Message", "Die")
                             .value_or(driverParams.Entry("Message", "Destroy").value_or(usual)));
  // This also counts the message, so a second call with the same code stays silent, without even
  // the sound.
  if (IsFindSerifOneShot(code)) return;
  COMMAND::Helper::AddSE(ExcelData().DeadSoundName);
  ShowDeath(code, 3000, PlayerData().position, PlayerData().direction);
}

void EnemyClass::ShowDeath(std::string_view messageId, int milliseconds, const POINT& killer,
                           DIRECTION facing) const {
  COMMAND::DATA(COMMAND::ACTION::NONE, Message::EnemyDefeated, Params(TrueName()),
                JsonText().Add("messageId", messageId).Add("addTime", milliseconds))
      .Target(enemyNo)
      .FromToDirection(killer, position, facing)
      .Queue();
}

std::string EnemyClass::DestroyMessageId() const {
  const auto own = driverParams.Entry("Message", "Destroy");
  return own ? std::string(*own) : IdOf(Message::EnemyDefeated);
}

// Counts how often this enemy has used a message and tells whether it had done so before. The
// count goes from 1 to 1000 and then back to 1.
bool EnemyClass::IsFindSerifOneShot(std::string_view messageId) {
  constexpr std::string_view kKey = "SERIFONESHOT";
  constexpr int kMostCounted = 1000;
  const std::string name = AsEntryName(messageId);
  // Read before SetNumber creates the entry. Presence decides, not the number, so the count
  // starting over does not make a message new again.
  const bool isKnown = driverParams.Entry(kKey, name).has_value();
  const int times = driverParams.Number(kKey, name).value_or(0);
  driverParams.SetNumber(kKey, name, times < kMostCounted ? times + 1 : 1);
  return isKnown;
}

void EnemyClass::CheckSkillOnDie(EnemyClass& target) {
  // Conditions, chance and skill are those of the target, not of the enemy this is called on.
  if (!target.IsDriverParam("SKILL_ON_DIE") || target.IsSilenced()) return;
  const Master::Enemy& row = target.ExcelData();
  if (!run::Dice().Probability(row.EnchantAttackStatusRate)) return;
  if (!row.EnchantAttackName.empty()) world::ShowEnchantName(target);
  target.UseSkill(row.EnchantAttackCommand, nullptr, false);
}

bool EnemyClass::DropHaveItem() {
  // All that can fail is tested before the map is changed, so after false the enemy still holds
  // its item.
  MapManager& map = run::Map();
  const MapManager::Items items = map.FindItem(haveItemNo);
  if (items.empty() || !map.IsItemPutDownReady(position.x, position.y)) return false;
  // What it holds may be several entries, and each needs a free number on the floor.
  if (map.FindNewItemNoForFloors(static_cast<int>(items.size())).empty()) return false;
  map.RemoveItem(items);
  map.ReleaseItem(items, position, position);
  haveItemNo = 0;
  return true;
}

// Enemies have few item numbers among them, so a dead one keeps none.
void EnemyClass::GiveUpItem() {
  if (haveItemNo == 0 || DropHaveItem()) return;
  // What cannot be put down is removed from the map for good; the exchange clears the enemy's own
  // number in the same step.
  run::Map().RemoveItem(run::Map().FindItem(std::exchange(haveItemNo, 0)));
}

}  // namespace RogueLib
