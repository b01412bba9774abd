/*
 * Translates orders between text, the Order struct and calls on a run. One table serves all three
 * ways: a row's position is the value of its Kind, its word is what Parse and ToString use, and
 * its function is what CarryOut calls. A new Kind therefore needs a row at the same position.
 */
#include "tests/dungeon/support/Order.h"

#include <algorithm>
#include <iterator>

#include "account/MonsterVorn.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/core/input/InputManager.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {
namespace {

constexpr std::string_view kCompass[] = {"W", "E", "N", "S", "NW", "NE", "SW", "SE"};  // as dir8

using Given = const Order&;

void UseVornSkill(TestRun& run, Given order) {
  run.playerManager.setSkill(order.number);
  // The number has been passed on as it is by now; the check only guards the access to the slot,
  // whose cooldown is set here.
  if (order.number < 0 || order.number >= std::ssize(run.player.equippedVorns)) return;
  PLAYER::VORN& slot = run.player.equippedVorns[order.number];
  if (slot.vorn && slot.vorn->Skill)
    slot.skillCooldown = slot.vorn->Skill->GetTurn(slot.vorn->SkillLevel);
}

void GiveItem(TestRun& run, Given order) {
  run.engine.ItemAdd(ExcelDataManager::Instance()->GetItemData(order.number)->ItemCode);
}

void SummonEnemy(TestRun& run, Given order) {
  const POINT cell = run.player.position + order.direction;
  // On a cell that cannot be walked on now, the order does nothing and reports nothing.
  if (run.map.FloorIsWalkableNow(cell)) {
    run.enemies.Create(cell, ExcelDataManager::Instance()->GetEnemyData(order.number), 0);
  }
}

void LayTrap(TestRun& run, Given order) {
  const POINT cell = run.player.position + order.direction;
  if (run.map.IsItemPutDownReady(cell.x, cell.y)) run.PutTrap(cell, order.number);
}

struct OrderRow {
  std::string_view word;
  // A plain function pointer, so the lambdas in the table must not capture anything.
  void (*ask)(TestRun&, Given);
};

// In the order of Order::Kind.
constexpr OrderRow kOrders[] = {
    {"wait", [](TestRun& run, Given) { run.Wait(); }},
    {"walk", [](TestRun& run, Given o) { run.Walk(o.direction); }},
    {"attack", [](TestRun& run, Given o) { run.Attack(o.direction); }},
    {"shoot", [](TestRun& run, Given) { run.Press(InputManager::kShot); }},
    {"skill", UseVornSkill},
    {"use", [](TestRun& run, Given o) { run.engine.ItemUse(o.number); }},
    {"swing", [](TestRun& run, Given o) { run.engine.ItemSwing(o.number); }},
    {"throw", [](TestRun& run, Given o) { run.engine.ItemThrow(o.number); }},
    {"drop", [](TestRun& run, Given o) { run.engine.ItemDrop(o.number); }},
    {"swap", [](TestRun& run, Given o) { run.engine.FloorItemPickupAndPutDownBagItem(o.number); }},
    {"stow", [](TestRun& run, Given o) { run.engine.ItemPlayerFolderItem(o.number, o.other); }},
    {"stow-underfoot",
     [](TestRun& run, Given o) { run.engine.FloorItemPlayerFolderItem(o.other); }},
    {"pick-up", [](TestRun& run, Given) { run.engine.ItemPickUp(); }},
    {"underfoot", [](TestRun& run, Given) { run.playerManager.setUnderFoot(); }},
    {"use-underfoot", [](TestRun& run, Given) { run.engine.FloorItemUse(); }},
    {"throw-underfoot", [](TestRun& run, Given) { run.engine.FloorItemThrow(); }},
    {"tap", [](TestRun& run, Given o) { run.engine.PlayerAutoMoveRelative(o.number, o.other); }},
    {"leave", [](TestRun& run, Given) { run.TakeGoal(); }},
    {"continue", [](TestRun& run, Given) { run.Continue(); }},
    {"give", GiveItem},
    {"summon", SummonEnemy},
    {"set-trap", LayTrap},
};

}  // namespace

Order Order::Parse(std::string_view text) {
  const auto words = Split(text, " ");
  const auto row = std::ranges::find(kOrders, words.at(0), &OrderRow::word);
  if (row == std::end(kOrders)) throw engine::Error("No order: " + std::string(text));
  Order order{static_cast<Kind>(row - kOrders)};
  size_t next = 1;
  // The direction may be left out, and a second word that is no number is taken for one. "throw NW
  // 3" gives a direction and a number, "tap 0 3" two numbers. An unknown direction finds the end
  // of kCompass, an index that `at` refuses by throwing.
  if (next < words.size() && !ToInt32(words[next])) {
    order.direction =
        DirectionHelper::dir8.at(std::ranges::find(kCompass, words[next++]) - kCompass);
  }
  if (next < words.size()) order.number = ToInt32(words[next++]).value();
  if (next < words.size()) order.other = ToInt32(words[next]).value();
  return order;
}

std::string Order::ToString() const {
  std::string text(kOrders[static_cast<int>(kind)].word);
  if (direction != DIRECTION::NONE) {
    text.append(" ").append(kCompass[DirectionHelper::ConvDirectionToIndex(direction)]);
  }
  // A zero is left out, as Parse fills it in, with two exceptions. Slot 0 is written to name the
  // skill, and a zero before a non-zero `other` keeps its place: without it "tap 0 3" would read
  // back as number 3.
  if (number != 0 || other != 0 || kind == Kind::Skill) text += " " + std::to_string(number);
  if (other != 0) text += " " + std::to_string(other);
  return text;
}

void Order::CarryOut(TestRun& run) const {
  if (kind != Kind::Leave) run.DeclineGoal();
  // Compares positions in the enum, so moving a Kind changes who turns. Walk and Attack pass their
  // direction on themselves, and from Give on it names the neighbouring cell to fill.
  const bool turnsFirst = direction != DIRECTION::NONE && kind > Kind::Attack && kind < Kind::Give;
  if (turnsFirst) run.Press(InputManager::kTurn | InputManager::MoveBits(direction));
  const bool isDue = kind == Kind::Leave || kind == Kind::Continue;
  // Checked after declining the goal and turning, since either may leave the run in another state.
  // The order is then dropped, except for Leave and Continue, which are meant for states other
  // than Deciding.
  if (run.state != TestRun::State::Deciding && !isDue) return;
  kOrders[static_cast<int>(kind)].ask(run, *this);
  // The first few play by themselves.
  if (kind > Kind::Shoot && !isDue) run.Play();
}

}  // namespace RogueLib
