// Commands that set off an effect: items, staffs, arrows and the skills of vorns.

#include <algorithm>

#include "account/MonsterVorn.h"
#include "dungeon/combat/Notices.h"
#include "dungeon/combat/Specials.h"
#include "dungeon/player/Tools.h"
#include "dungeon/player/commands/Commands.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"

namespace RogueLib {
namespace {

// In percent.
constexpr int kFreeSwingChance = 50;

// Both conditions count: a row can have IsSwing without being a staff, and UseFloorItem treats the
// two differently.
bool IsStaff(const Master::Item& row) { return row.IsSwing && row.FittingType == "staff"; }

// Either spelling may stand anywhere in the text. RunDrinkSkills is stricter and wants the whole
// text to match.
bool IsDrink(const Master::Item& row) {
  return Contains(row.FittingType, "potion") || Contains(row.FittingType, "posion");
}

// One that only speaks can be used again and again.
bool IsUsedUp(const Master::Item& row) {
  // This searches the raw text of the parameters, so it matches only this exact spelling, without
  // spaces.
  return row.IsUse && !Contains(row.Param, R"("type":"serif")");
}

// Answers the notice without queueing it, so that a caller can still add to it, as SwingStaff does
// with its cells.
COMMAND::DATA UseNotice(Message message, const Master::Item& row, const std::string& name) {
  COMMAND::DATA notice = AtPlayer(message, Params(run::Player().name, name));
  notice.itemNo = row.Id;
  return notice;
}

void RunItemSkill(PlayerManager& m, const Master::Item& row) {
  // Without a target the effect starts from the player.
  if (row.IsSpecialSkill()) m.executeSpecialItem(row, nullptr);
}

void CountUse(const Master::Item& row) {
  if (IsDrink(row)) {
    run::Player().CountupDrinkPotion();
  } else if (Contains(row.FittingType, "scrool")) {
    run::Player().CountupReadScrool();
  }
}

void RunDrinkSkills(PlayerManager& m, const Master::Item& row) {
  if (row.FittingType == "potion" || row.FittingType == "posion")
    m.CollectInvokePskills("on_drink");
}

void Swing(PlayerManager& m, ItemData& staff, const Master::Item& row, const std::string& name) {
  // The effect comes first and the charge is settled afterwards.
  RunItemSkill(m, row);
  // The dice are thrown before the vorns are asked, so a swing uses this draw whether or not a
  // vorn could make it free.
  const bool isLucky = run::Dice().Probability(kFreeSwingChance);
  const bool isFree = isLucky && m.vornAppendCheck("WAND_S", true) > 0;
  if (isFree) COMMAND::Helper::AddSE("monsterSkillAttack");
  // A free swing passes false and gets 0 at once. Otherwise a passive skill may still save the
  // charge, and 1 means that it must be paid.
  if (m.WandCheck(!isFree) == 0) {
    COMMAND::DATA(Message::StaffChargeKept, Params(name)).Item(row.Id).Queue();
  } else if (staff.excelId == row.Id) {  // its own effect may have taken it out of the bag
    --staff.durability;
  }
  m.playerClass.CountupSwingStaff();
}

// Finds the equipped item with the lowest number whose row has IsSwing, or null. It does not look
// at FittingType, so SwingStaff still has to test for a staff.
PLAYER::BAG* EquippedStaff(PlayerManager& m) {
  for (int itemNo = 1; itemNo <= PLAYER::CONST::MAX_BAGSIZE; ++itemNo) {
    PLAYER::BAG* item = m.BagSlot(itemNo);
    const auto row = item && item->IsEquipment() ? item->ExcelData() : nullptr;
    if (row && row->IsSwing) return item;
  }
  return nullptr;
}

// He keeps facing a target that he has aimed at along a line.
void LockFacingOn(const SpecialScope& scope) {
  // A target on the player's own cell gives no direction, so it does not lock the facing.
  const auto isElsewhere = [](const POINT& cell) { return cell != run::Player().position; };
  if (scope.Scope == SpecialScope::ScopeType::STRAIGHT &&
      std::ranges::any_of(scope.Targets, isElsewhere)) {
    run::Player().isLockDirectionFlag = true;
  }
}

// What an item does to the enemy that it has hit.
SharedJson ThrownSkillOf(const Master::Item& row) {
  // A copy, so that the parameters shared through the row stay unchanged.
  Json skill = *row.ParamJson();
  // The enemy is the origin of a thrown effect, so the scope "self" means the enemy.
  skill["scope"] = "self";
  skill["is_arrow"] = false;
  // Without "special_throw" the item keeps its usual effect.
  if (const Json* thrown = MemberOf(row.ParamJson().get(), "special_throw")) {
    skill["special"] = *thrown;
  }
  return SkillJson::Share(std::move(skill));
}

}  // namespace

inline namespace player_side {

bool SwingStaff(PlayerManager& m, CommandArguments given) {
  // The number 0 stands for the equipped staff.
  PLAYER::BAG* staff = given.first == 0 ? EquippedStaff(m) : m.BagSlot(given.first);
  const auto row = staff ? staff->ExcelData() : nullptr;
  if (!row || !IsStaff(*row)) return false;

  Identify(*staff);
  // Copied now, because the swing may take the staff out of the bag before the name is used again.
  const std::string name = staff->JudgedName();
  COMMAND::Helper::AddSE(row->SoundName);
  // An empty staff is announced and answers true, but it sets no IsUsedItem, runs no effect and is
  // not counted as a swing.
  if (staff->durability < 1) {
    UseNotice(Message::StaffEmpty, *row, name).Queue();
    return true;
  }
  m.playerClass.IsUsedItem = true;
  const POINT cell = m.playerClass.position;
  UseNotice(Message::StaffSwung, *row, name).FromTo(cell, cell).Queue();
  Swing(m, *staff, *row, name);
  return true;
}

bool Shoot(PlayerManager& m, CommandArguments) {
  // The facing is locked before the arrows are checked, so it is locked even if the command
  // answers false.
  m.playerClass.isLockDirectionFlag = true;
  if (!m.playerClass.IsHaveArrow()) return false;
  m.shotArrow();
  return true;
}

bool UseBagItem(PlayerManager& m, CommandArguments given) {
  PLAYER::BAG* item = m.BagSlot(given.first);
  if (!item || !m.IsUseItem(m.FindItemInBag(given.first))) return false;
  const auto row = item->ExcelData();
  Identify(*item);
  m.playerClass.IsUsedItem = true;
  COMMAND::Helper::AddSE(row->SoundName);

  // Read before the item may be deleted below. After that only the name and the row are used.
  const std::string name = item->JudgedName();
  UseNotice(IsDrink(*row) ? Message::PotionDrunk : Message::ScrollRead, *row, name).Queue();
  // An item that has no effect here is neither used up nor counted, but the drink skills below
  // still run.
  if (m.IsUnavailableItem(*row)) {
    UseNotice(Message::NoEffectHere, *row, name).Queue();
  } else {
    // The item leaves the bag before its effect runs, so the effect finds the bag without it.
    if (IsUsedUp(*row)) m.deleteInventory(given.first, 1, false);
    RunItemSkill(m, *row);
    CountUse(*row);
  }
  RunDrinkSkills(m, *row);
  return true;
}

bool UseFloorItem(PlayerManager& m, CommandArguments given) {
  const PlayerManager::FloorItems items = ItemsUnderfoot(given.first);
  if (items.size() != 1 || !MapManager::IsUseItem(items)) return false;
  const POINT cell = m.playerClass.position;
  const auto item = run::Map().getItemData(cell.x, cell.y);
  const auto row = item->ExcelData();
  const std::string name = item->JudgedName();

  // An empty staff ends the command before it is announced as picked up.
  if (IsStaff(*row) && item->durability < 1) {
    COMMAND::Helper::AddSE(row->SoundName);
    UseNotice(Message::StaffEmpty, *row, name).Queue();
    return true;
  }
  // Something with IsSwing that is no staff is only announced as picked up: no effect follows, so
  // it is not marked as used.
  if (IsStaff(*row) || !row->IsSwing) {
    m.playerClass.IsUsedItem = true;
    COMMAND::Helper::AddSE(row->SoundName);
  }
  AnnounceLift(*row, Message::NamedPickedUpToUse, Message::PickedUpToUse);

  if (row->IsSwing) {
    // The staff stays on the floor and pays the charge there.
    if (IsStaff(*row)) Swing(m, *item, *row, name);
  } else if (m.IsUnavailableItem(*row)) {
    UseNotice(Message::NoEffectHere, *row, name).Queue();
  } else {
    // Works from the inside out: the cell is cleared and gives the number that lay there, the
    // number finds the item, and the item leaves the list.
    if (IsUsedUp(*row)) run::Map().RemoveItem(run::Map().FindItem(run::Map().RemoveItemMap(cell)));
    CountUse(*row);
    RunItemSkill(m, *row);
  }
  RunDrinkSkills(m, *row);
  return true;
}

bool UseVornSkill(PlayerManager& m, CommandArguments given) {
  // Valid slots are 0 to 2.
  if (given.first < 0 || given.first >= PLAYER::CONST::VORN_SLOTS) return false;
  PlayerClass& player = m.playerClass;
  const PLAYER::VORN& slot = player.equippedVorns[given.first];
  const auto skill = slot.vorn ? slot.vorn->Skill : nullptr;
  if (!skill) return false;
  const auto special =
      BuildSkill(SkillJson::Parse(slot.bursted ? skill->BurstParam : skill->Param));
  // A skill that cannot be built or aimed stops here, before it is announced, marked or counted.
  if (!special || !special->Aim(player.position, player.direction)) return false;

  // Needs the targets, so it comes after Aim.
  LockFacingOn(*special->Scope);
  player.IsUsedSkill = true;
  AtPlayer(Message::SkillUsed, Params(skill->Name)).Item(skill->Id).Queue();
  RunAimed(*special);
  player.CountupUseSkill();
  return true;
}

}  // namespace player_side

std::shared_ptr<Special> PlayerManager::executeSpecialItem(const Master::Item& excelItemData,
                                                           EnemyClass* target) {
  if (!excelItemData.ParamJson()) return nullptr;
  // On an enemy the thrown form of the effect is used, and it is aimed from the enemy's cell and
  // direction. Otherwise the row's own form starts from the player.
  auto special = BuildSkill(target ? ThrownSkillOf(excelItemData) : excelItemData.ParamJson());
  const CharacterData& origin = target ? static_cast<CharacterData&>(*target) : playerClass;
  if (special && special->Aim(origin.position, origin.direction)) {
    LockFacingOn(*special->Scope);
    RunAimed(*special);
  }
  // The special is returned even if Aim failed, so a result that is not null does not prove that
  // the effect ran.
  return special;
}

// Answers the charges to pay, 0 or 1. Each skill gets its own throw until one succeeds: with
// chances of 20 and 30 percent, both fail in 0.8 * 0.7 = 56 percent of cases and the charge is
// kept in 44.
int PlayerManager::WandCheck(bool use_durability) {
  if (!use_durability) return 0;
  for (const SpecialVornPair& soul : CollectPassiveSkills("on_get_wand", kAllVorns)) {
    const int chance = IntOf(soul.Special->param.get(), "durability");
    Configure::Log("Game.Debug.PassiveSkillLog",
                   "on_get_wand発動判定:" + std::to_string(chance) + "%");
    if (!run::Dice().Probability(chance)) continue;
    AnnounceSoul(soul);
    return 0;
  }
  return 1;
}

void PlayerManager::shotArrow() {
  // The first bow skill found replaces the ordinary arrow, and any further ones are ignored.
  if (const auto kinds = CollectSkills("on_bow_kind", kAllVorns); !kinds.empty()) {
    UseSkill(kinds.front().Special, false, kAllVorns);
  } else if (const auto arrow = ExcelDataManager::Instance()->GetItemDataforArrow()) {
    UseSkill(BuildSkill(arrow->ParamJson()), false, kAllVorns);
  }
}

}  // namespace RogueLib
