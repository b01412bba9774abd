// An item that is thrown or slung at an enemy.

#include "dungeon/core/damage/CalculationBattle.h"
#include "dungeon/enemy/World.h"
#include "dungeon/specials/Special.h"
#include "dungeon/specials/items/SpecialItem.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonPath.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/PassiveSkill.h"

namespace RogueLib {
namespace {

// A value of the row's parameters; the fallback where there is none of that kind.
template <class T>
T ItemParam(const Master::Item& row, std::string_view path, T fallback) {
  const Json* value = row.ParamJson() ? FindJsonPath(*row.ParamJson(), path) : nullptr;
  const Json model = fallback;
  // Numbers of either sort pass for each other, while other values must have the type of the
  // fallback. With a fallback of 0, 12.0 is read as 12, but the text "12" gives 0.
  const bool fits =
      value && (model.is_number() ? value->is_number() : value->type() == model.type());
  return fits ? value->get<T>() : fallback;
}

int ThrowDamage(const Master::Item& row, int fallback = 0) {
  return ItemParam(row, "action.throw_hit.damage.val", fallback);
}

// What is in a container adds to its damage, and more when it is made for that container.
int ContentsDamage(const Master::Item& container, std::span<const ItemData* const> items) {
  if (!container.IsFolder() || !ItemParam(container, "action.throw_hit.child_enable", false)) {
    return 0;
  }
  const std::string tag = ItemParam(container, "property.tag", std::string());
  const int usual = ItemParam(container, "action.throw_hit.child_damage_val", 0);
  int damage = 0;
  for (const ItemData* item : items) {
    const auto row = item->ExcelData();
    // Containers within the container add nothing, nor do items without a row.
    if (!row || row->IsFolder()) continue;
    // The empty tag is ruled out first, or a container without a tag would match each item without
    // one.
    const bool belongs =
        !tag.empty() && tag == ItemParam(*row, "action.throw_hit.damage.folder.tag", std::string());
    // With a usual value of 2, a matching item worth 5, one with its own throw damage of 3 and one
    // with none add 5 + 3 + 2 = 10.
    damage += belongs ? ItemParam(*row, "action.throw_hit.damage.folder.val", usual)
                      : ThrowDamage(*row, usual);
  }
  return damage;
}

// The percentages are not added up: the highest of the base rate, the BOW passives and the
// "on_bow" passives counts.
int SlingPercent(EnemyClass& enemy, bool wasAsleep) {
  int percent = static_cast<int>(CONST::DAMAGE_ARROW_RATE);
  if (!run::InDungeon()) return percent;
  for (const PLAYER::VORN& slot : run::Player().equippedVorns) {
    if (slot.Passive() && slot.Passive()->Param.find("BOW") != std::string::npos) {
      percent = std::max(percent, slot.PassivePow());
    }
  }
  // NoticeItem has already ended the sleep, so it is put back for the length of the loop and ended
  // again below.
  if (wasAsleep) enemy.UpdateSleep(Calculation::ContinuousState);  // for the passives to see
  for (const auto& passive :
       run::PlayerSide().CollectPassiveSkills("on_bow", PlayerManager::kAllVorns)) {
    const AmplifyDamageInfo bonus = passive.Special->AmplifyDamage(enemy);
    const Json* isQuiet = passive.Special->Find("no_effect");
    // The soul is announced only if the passive states no_effect as false; without the entry it
    // stays quiet.
    if (bonus.ShowFlash && isQuiet && *isQuiet == false) {
      world::AnnounceSoul(*passive.Vorn, *passive.PSkill);
    }
    // An amplifier of 1.5 becomes 150, to compare with the other percentages.
    percent = std::max(percent, Calculation::Truncate(bonus.Amplifier * 100));
  }
  // This ends the sleep that was put back, and also one counted in turns that NoticeItem had let
  // run on.
  if (enemy.IsSleep()) enemy.WakedUp();
  return percent;
}

int SlingDamage(EnemyClass& enemy, bool wasAsleep) {
  int base = CalculationBattle::CalcTotalDamageToEnemy(enemy, false);
  if (run::InDungeon()) base = run::PlayerSide().VornSlingAttackCorrection(base, enemy, wasAsleep);
  return Calculation::CalcPercent(base, SlingPercent(enemy, wasAsleep));
}

}  // namespace

// Returns whether this has woken it.
bool EnemyClass::NoticeItem() {
  // The facing is only planned here, and only for an enemy that is able to turn.
  if (CanTurnToAttacker()) {
    PlanFacing(DirectionHelper::CalcHeadToward(position, PlayerData().position));
  }
  IsBeforeWasAttacked();
  ClearSleepParalysis(false);
  IsAttackedPlayer = true;
  // Callers must keep this result: the enemy is awake from here on, and SlingDamage needs to know
  // that it slept.
  return IsBeforeWasAttackedSleep();
}

// The hit is noticed in any case. An item with a "throw_hit" command then leaves everything else
// to its special; other items go through TakeItem with their own damage and that of their
// contents.
void EnemyClass::WasAttackedEatItem(std::span<const ItemData* const> itemDatas,
                                    const ItemData& parentItemData, bool isBag, int count) {
  const bool wasAsleep = NoticeItem();
  const auto row = parentItemData.ExcelData();
  if (!row) return;

  if (const auto special = SpecialItemUtil::CreateSpecial(row->ActionCommand("throw_hit"))) {
    // The special is given the contents by number, and the container apart from them, as 0 if the
    // item is none.
    for (const ItemData* item : itemDatas) special->ItemNo.push_back(item->itemNo);
    special->FolderItemNo = row->IsFolder() ? parentItemData.itemNo : 0;
    special->ItemTarget =
        isBag ? SpecialItem::ITEM_TARGET::PLAYERBAG : SpecialItem::ITEM_TARGET::MAPITEM;
    special->Position = position;
    special->ExecuteStart();
    return;
  }
  TakeItem(*row, ThrowDamage(*row) + ContentsDamage(*row, itemDatas), count, wasAsleep);
}

void EnemyClass::WasAttackedForItem(int itemId, int) {
  const bool wasAsleep = NoticeItem();
  if (const auto row = ExcelDataManager::Instance()->GetItemData(itemId)) {
    TakeItem(*row, ThrowDamage(*row), 1, wasAsleep);
  }
}

// The type of the row decides: a sling works out its own damage, a wand does none here, and an
// item does what was passed in. Other types have no effect.
void EnemyClass::TakeItem(const Master::Item& row, int damage, int count, bool wasAsleep) {
  if (row.Type == "SLING") {
    if (IsInvincible()) return world::ShowInvincible(*this);
    // The damage passed in is replaced. Three shots of 12 make 36, and a count of 0 or less is
    // taken as 1.
    damage = SlingDamage(*this, wasAsleep) * std::max(count, 1);
    TakeItemDamage(damage);
    // TakeItemDamage shows nothing below 1, so the message of a harmless shot is queued here.
    if (damage >= 1) return;
    world::HitOn(*this, COMMAND::ACTION::ATTACK, Message::ItemDidNoDamage,
                 Params(PlayerData().Name()), world::HitPoints(*this).Add("damage", 0))
        .Queue();
  } else if (row.Type == "WAND") {
    // Called only to show invincibility; the answer does not matter, as no damage follows.
    ShrugsOff(ELEMENT::TYPE::NONE);
  } else if (row.Type == "ITEM") {
    if (IsDriverParam("BOMB")) {
      const bool wasDormant = IsDormant();
      SwitchBomb();
      // Only a bomb that really changed its state is woken.
      if (IsDormant() != wasDormant) WakedUp();
    }
    // Negative damage passes this test on purpose, and heals.
    if (!ShrugsOff(ELEMENT::TYPE::NONE) && damage != 0) TakeItemDamage(damage);
  }
}

// Less than nothing heals it, without a word.
void EnemyClass::TakeItemDamage(int damage) {
  LoseHitPoints(damage);
  if (damage < 1) return;
  world::HitOn(*this, COMMAND::ACTION::ATTACK, Message::ItemHitEnemy,
               Params(PlayerData().Name(), Name(), damage),
               world::HitPoints(*this).Add("damage", damage))
      .Queue();
  // With onlyStatus set, a thrown item provokes the enemy and calls its script, but does not make
  // a bomb burst or fall dormant by its hit points.
  AfterDamaged(true, true);
}

}  // namespace RogueLib
