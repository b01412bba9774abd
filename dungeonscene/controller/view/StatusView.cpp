/*
 * Brings the player's values to the status display in two stages. updateStatusNow copies level,
 * hit points, gold and vorn into the now_ fields, and updateStatus draws from those copies, so
 * calling the second alone shows the values last copied. Rest turns, arrows and the item count are
 * read afresh at drawing time. The foot button and the warning for time running out are handled
 * here too, each by its own calls.
 */
#include "dungeon/Run.h"
#include "dungeonscene/bag/ItemMenuManager.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/HPGaugeController.h"
#include "dungeonscene/hud/RestTurnGearManager.h"
#include "dungeonscene/hud/StatusManager.h"
#include "dungeonscene/input/FootOnButtonManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "services/widgets/Parts.h"

namespace {

void ShowRestTurns(GameManager& gm) {
  const int turns = run::Player().satiety;
  // The new number is stored before the routine starts, because tweenRestTurn runs only while
  // last_rest_turn equals its target.
  const int before = std::exchange(gm.last_rest_turn, turns);
  if (turns == before) return;
  if (auto* gear = parts::Find<RestTurnGearManager>(gm.gearRestTurn))
    gear->RotateGear(turns - before);
  // A gain is counted up, a loss is shown at once: 50 to 80 starts the routine, 50 to 49 just sets
  // the label. The gear turns by the signed difference in both cases.
  if (turns > before) {
    gm.StartRoutine(gm.tweenRestTurn(before, turns));
  } else {
    parts::SetNumber(gm.labelRestTurn, turns);
  }
}

void UncoverItem(GameManager& gm, int itemNo) {
  auto* figure = parts::Find<ItemSpriteManager>(gm.itemObjectArray[itemNo]);
  // Scale zero is how makeItemObject hides an item. Once the scale is 1 this test fails, so
  // standing on the item again does not repeat the effect or the minimap mark.
  if (!figure || figure->Owner().LocalScale().x != 0) return;
  figure->Owner().SetLocalScale({1, 1, 1});
  figure->SetEffect(1);
  gm.miniMapManager->remakeItem(itemNo, figure->x, figure->y);
}

// Starting and ending the warning both go through this one list, so whatever is set blinking is
// also reset.
std::array<engine::Ref<engine::Widget>, 2> WarningWidgets(const GameManager& gm) {
  return {gm.mainTimerLabel, gm.spriteMessageWindow};
}

}  // namespace

void GameManager::updateStatusNow() {
  if (!engineObject) return;
  const RogueLib::PlayerClass& player = run::Player();
  now_level = player.level;
  now_hitpoint = player.hitPoint;
  now_maxhitpoint = player.maxHitPoint;
  now_gold = player.gold;
  now_vorn = player.vorn;
}

void GameManager::updateStatus() {
  if (!engineObject) return;
  // The copy itself is clamped, so a blow that leaves -3 is drawn as 0 by both the status line and
  // the gauge.
  now_hitpoint = std::max(now_hitpoint, 0);
  _statusManager->SetStatus(stageNo, maxStageNo, now_level, now_hitpoint, now_maxhitpoint,
                            isStairUp);
  parts::SetNumber(labelGold, now_gold);
  parts::SetNumber(labelVorn, now_vorn);
  _hpGaugeController->SetMaxHP(now_maxhitpoint, 300);
  _hpGaugeController->SetNowHP(now_hitpoint);
  ShowRestTurns(*this);
  updateArrowInfo();
  updateItemInfo();
}

void GameManager::UpdateStatus(int) { updateStatus(); }

// The copy must come first, or the old values would be drawn.
void GameManager::UpdateStatusAll() {
  updateStatusNow();
  updateStatus();
}

// A turn may pass while it counts: then the newer number stays.
engine::Routine GameManager::tweenRestTurn(int before_turn, int after_turn) {
  constexpr float kSeconds = 0.6f;
  const float start = engine::Clock::Time();
  // A change of last_rest_turn ends the loop without another write, which leaves the label to
  // whoever made the change.
  while (last_rest_turn == after_turn) {
    // Counting from 40 to 100, 0.3 seconds give a share of 0.5 and the number 70. Past 1 the exact
    // target is written, so no rounding is left at the end.
    const float share = (engine::Clock::Time() - start) / kSeconds;
    if (share > 1) co_return parts::SetNumber(labelRestTurn, after_turn);
    parts::SetNumber(labelRestTurn,
                     int(float(before_turn) + float(after_turn - before_turn) * share));
    co_await engine::NextFrame();
  }
}

// Bit 1 marks attack and bit 2 defence, so 3 colours both and 0 neither. The main labels show the
// sum and the adjust labels the bonus alone: attack 12 with a bonus of 3 gives 15 and, beside it,
// 3.
void GameManager::UpdateStatusParam(int color_bit) {
  const RogueLib::PlayerClass& player = run::Player();
  const auto marked = [&](int bit, int64_t value) {
    return (color_bit & bit ? "[FFFF00]" : "") + std::to_string(value);
  };
  const int attack = player.adjust.WholeAttack(), defense = player.adjust.WholeDefense();
  parts::SetNumber(labelMaxHP, player.maxHitPoint);
  parts::SetBonus(labelMaxHP2Adjust, player.adjust.maxHP2);
  // Widening before the addition keeps the sum of two large values from overflowing.
  parts::SetText(labelAttack, marked(1, int64_t{player.attack} + attack));
  parts::SetBonus(labelAttackAdjust, attack);
  parts::SetText(labelDefense, marked(2, int64_t{player.defense} + defense));
  parts::SetBonus(labelDefenseAdjust, defense);
}

void GameManager::updateItemInfo() {
  if (!labelItem) return;
  labelItem->SetText(std::to_string(_itemManager->GetItemCount()) + "/" +
                     std::to_string(_itemManager->GetItemMaxCount()));
}

void GameManager::updateArrowInfo() {
  if (labelArrow) labelArrow->SetText("×" + std::to_string(run::Player().arrow));
}

// One button serves three things, in a fixed order: an item comes before a goal, and a goal before
// a trap. A trap counts only once it has been found, so the button does not give away a hidden
// one.
void GameManager::UpdateFootOnButton() {
  const RogueLib::MAP::FLOOR& cell = run::Underfoot();
  const bool hasFoundTrap = cell.trapExcelId != 0 && cell.isViewTrapBit;
  parts::Show(footonButton, cell.itemNo != 0 || !cell.goalCommand.empty() || hasFoundTrap);
  const Ref<FootOnButtonManager> button = parts::Find<FootOnButtonManager>(footonButton);
  if (cell.itemNo != 0) {
    // The argument is true when the bag has no room for the item.
    button->SetItemButton(!FootOnButtonManager::HasRoomForItemUnderfoot());
    UncoverItem(*this, cell.itemNo);
  } else if (!cell.goalCommand.empty()) {
    button->SetGoalButton();
  } else if (hasFoundTrap) {
    button->SetTrapButton();
  }
}

void GameManager::PlusGold(int gold) {
  run::Player().AddGold(gold);
  // AddGold changes only the player, so the copies have to be refreshed before the label can show
  // the new sum.
  UpdateStatusAll();
}

void GameManager::adjustCritical() { run::Player().adjust.critical = 70; }

void GameManager::SetTimeZeroEffect() {
  _statusManager->SetTimeZeroEffect();
  for (const auto& widget : WarningWidgets(*this)) {
    auto* blink = parts::Find<engine::ColourTween>(parts::ObjectOf(widget));
    if (blink) blink->PlayForward();
  }
}

void GameManager::UnsetTimeZeroEffect() {
  _statusManager->UnsetTimeZeroEffect();
  for (const auto& widget : WarningWidgets(*this)) {
    auto* blink = parts::Find<engine::ColourTween>(parts::ObjectOf(widget));
    if (blink) blink->Reset();
    // The tween may have stopped on a warning colour; the default colour clears it from the
    // widget.
    if (widget) widget->SetColour({});
  }
}
