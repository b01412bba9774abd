// Passive skills that are read by their type or their parameter, and not by an event.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/player/Tools.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// Reads the equipped vorns by passive type or parameter and turns them into status bonuses,
// arrows, wand charges and single powers. calcStatusByVornSkill resets the adjustments and lets
// addStatusByVornSkill add each slot, which finds the field to raise in a table of member
// pointers. The query methods differ in whether they sum the matching slots or stop at the first,
// and in when they announce. The Actuate methods change the player or the run's enemies directly
// and report it.
struct StatusPassive {
  std::string_view param;
  int PLAYER::PLAYERADJUST::*bonus;
};

constexpr StatusPassive kStatusPassives[] = {
    {"HP", &PLAYER::PLAYERADJUST::cureRate},       {"TURN", &PLAYER::PLAYERADJUST::satiety},
    {"ATTACK", &PLAYER::PLAYERADJUST::attack},     {"DEFENSE", &PLAYER::PLAYERADJUST::defense},
    {"CRITICAL", &PLAYER::PLAYERADJUST::critical}, {"UPGOLD", &PLAYER::PLAYERADJUST::getGold},
    {"SNEAK", &PLAYER::PLAYERADJUST::sneak},       {"MISSUP", &PLAYER::PLAYERADJUST::miss},
};

void Unmask(EnemyClass& mimic) {
  const bool isSeen = DirectionHelper::CheckVisibility(run::Player(), mimic);
  // Queued before the state below changes, so the command is built from the mimic's name and
  // facing while it is still hidden.
  COMMAND::DATA(Message::MimicExposed, Params(mimic.Name()), JsonText().Add("viewFlag", isSeen))
      .Target(mimic.enemyNo)
      .Facing(mimic.direction)
      .Queue();
  mimic.WakedUp();
  mimic.actionMode = ENEMY::ACTION_MODE::ACTIVE;
  mimic.RevelationFlag(true);
  mimic.IsMinimap = false;
}

}  // namespace

PlayerManager::SoulTable PlayerManager::calcStatusByVornSkill(bool isReset, bool isContinue) {
  // addStatusByVornSkill only adds, so without this reset each recalculation would pile onto the
  // last.
  playerClass.adjust.Reset(isReset, isContinue);
  SoulTable souls;
  for (int i = 0; i < PLAYER::CONST::VORN_SLOTS; ++i) addStatusByVornSkill(i, souls);
  return souls;
}

void PlayerManager::addStatusByVornSkill(int vorn_no, SoulTable& skillSoulInvokeTableList) {
  if (vorn_no < 0 || vorn_no >= PLAYER::CONST::VORN_SLOTS) return;
  const PLAYER::VORN& slot = playerClass.equippedVorns[vorn_no];
  if (slot.PassiveType() != "STATUS") return;
  const std::string_view param = slot.PassiveParam();
  const auto* status = std::ranges::find(kStatusPassives, param, &StatusPassive::param);
  if (status == std::end(kStatusPassives)) return;
  AddTo(playerClass.adjust.*status->bonus, slot.PassivePow());
  skillSoulInvokeTableList.push_back({std::string(param), slot.vorn->Name(), slot.Passive()->Name});
}

void PlayerManager::vornMapCheck() {
  // The start skills and their messages belong to a stage with no steps taken yet; on_floor runs
  // at each call, after them.
  if (run::Engine().SystemData().stageStepCount == 0) {
    CollectInvokePskills("on_start");
    if (CheckFloorStartSoulInvoke("on_awake")) Say(Message::Sneaking);
    if (CheckFloorStartSoulInvoke("on_critical_check")) {
      Say(Message::CriticalBoosted);
    }
  }
  CollectInvokePskills("on_floor");
}

// "BOW:5" gives five arrows on each floor.
void PlayerManager::vornBowPlus() {
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (!Contains(slot.PassiveParam(), "BOW")) continue;
    const auto parts = Split(slot.PassiveParam(), ":");
    // A missing or unreadable number counts as 0 and the slot is skipped: BOW alone adds nothing.
    const int count = parts.size() < 2 ? 0 : ToInt32(parts[1]).value_or(0);
    const int added = count > 0 ? playerClass.AddArrow(count) : 0;
    if (added <= 0) continue;
    AnnounceSoul(slot);
    Say(Message::ArrowsAdded, added);
  }
}

int PlayerManager::GetAppendWandNum(const Master::Item& item) {
  int charges = 0;
  for (const SpecialVornPair& soul : CollectPassiveSkills("on_get_wand", kAllVorns)) {
    const std::optional<float> more = AskNumber(*soul.Special);
    const Json* codes = MemberOf(soul.Special->param.get(), "code");
    if (!more) continue;
    // Without a code list the skill serves every item; with one, the item's code must be in it.
    if (codes && !AnyText(codes, [&](const auto& code) { return code == item.ItemCode; })) continue;
    AnnounceSoul(soul);
    // Truncated one by one, so two skills of 1.5 give 2 charges, not 3.
    AddTo(charges, Calculation::Truncate(*more));
  }
  return charges;
}

// Sums all matching slots; is_command decides only whether they are announced.
int PlayerManager::vornAppendCheck(std::string_view name, bool is_command) {
  int sum = 0;
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (slot.PassiveType() != "APPEND" || slot.PassiveParam() != name) continue;
    if (is_command) AnnounceSoul(slot);
    AddTo(sum, slot.PassivePow());
  }
  return sum;
}

// Stops at the first slot with this parameter, whatever its passive type. A result of 0 means no
// match or a power of 0.
int PlayerManager::VornPowerCheck(std::string_view name) {
  for (const PLAYER::VORN& slot : playerClass.equippedVorns) {
    if (!slot.Passive() || slot.PassiveParam() != name) continue;
    AnnounceSoul(slot);
    return slot.PassivePow();
  }
  return 0;
}

// True when every neighbouring cell in vec8 is flyable; a single one that is not makes it false,
// and vornEnchantCheck then passes over the ENCHANT:SAMURAI slots.
bool PlayerManager::isSamurai() const {
  const MapManager& map = run::Map();
  return std::ranges::all_of(DirectionHelper::vec8, [&](const POINT& step) {
    return map.FloorIsFlyable(playerClass.position + step);
  });
}

void PlayerManager::ActuateNIGHTEYE() {
  Say(Message::TrapsRevealed);
  playerClass.trapEyeRateCount = Calculation::ContinuousState;
}

void PlayerManager::ActuateVIEWINVISIBLE() {
  bool hasExposed = false;
  for (EnemyClass& enemy : run::Roster().enemyClasses) {
    if (enemy.excelId > 0 && enemy.ClearInvisible()) hasExposed = true;
  }
  if (hasExposed) Say(Message::InvisibleExposed);
}

void PlayerManager::ActuateVIEWMIMIC(std::string_view monster_name, std::string_view skill_name) {
  bool isToAnnounce = !monster_name.empty() && !skill_name.empty();
  for (EnemyClass& enemy : run::Roster().enemyClasses) {
    if (enemy.excelId <= 0 || enemy.IsDead() || !enemy.IsHiddenAsGold()) continue;
    // The exchange announces the skill once, before the first mimic is unmasked, and not at all if
    // none is found.
    if (std::exchange(isToAnnounce, false)) soulInvoke(monster_name, skill_name);
    Unmask(enemy);
  }
}

}  // namespace RogueLib
