/*
 * Composes developers' texts from the state of the player or of an enemy and writes them to a
 * label on the overlay's own object. The player's overlay fetches its data itself on each frame,
 * while the enemy's is handed a record by its figure, which asks IsWanted first. Settings are read
 * anew each time, so a switch takes effect while the game runs.
 */
#include "dungeonscene/figures/DebugOverlays.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "masterdata/formats/CompositeFormat.h"

namespace {

using Foe = const RogueLib::EnemyClass&;

std::string PositionLine(const RogueLib::CharacterData& character) {
  return "Position:" + character.position.ToString();
}

std::string StepLine(const RogueLib::CharacterData& character) {
  return Composed("Step:{0}/{1}", character.turnCounter, character.agilityCounter);
}

std::string OrderLine(Foe enemy) {
  // Without a running dungeon the order is not asked for and 0 is shown.
  const bool isInDungeon = RogueLib::RogueEngine::HasInstance();
  return Composed(
      "Order:{0}",
      isInDungeon ? RogueLib::EnemyManager::Instance().GetActionOrder(enemy.enemyNo) : 0);
}

std::string ModeLine(Foe enemy) {
  // Looks for the mode's name among the registered entries of the enum; a value without an entry
  // is shown as its number, such as "Mode:42".
  for (const auto& [name, value] : engine::ClassOf<RogueLib::ENEMY::ACTION_MODE>().entries) {
    if (value == static_cast<int64_t>(enemy.actionMode)) return "Mode:" + name;
  }
  return Composed("Mode:{0}", static_cast<int>(enemy.actionMode));
}

// Pairs a setting with the function that writes its line. IsWanted and UpdateInfo both walk this
// table, so a new row works in both, and the order of rows is the order on the screen.
constexpr struct OverlayLine {
  std::string_view setting;
  std::string (*text)(Foe);
} kEnemyLines[] = {
    {"Game.DebugEnemy.Position", [](Foe enemy) { return PositionLine(enemy); }},
    {"Game.DebugEnemy.TargetPosition",
     [](Foe enemy) { return "Target:" + enemy.targetPosition.ToString(); }},
    {"Game.DebugEnemy.Agility", [](Foe enemy) { return Composed("Agility:{0}", enemy.agility); }},
    {"Game.DebugEnemy.StepCount", [](Foe enemy) { return StepLine(enemy); }},
    {"Game.DebugEnemy.ActionOrder", OrderLine},
    {"Game.DebugEnemy.ActionMode", ModeLine},
    {"Game.DebugEnemy.HitPoint",
     [](Foe enemy) { return Composed("HP:{0}/{1}", enemy.hitPoint, enemy.maxHitPoint); }},
};

// The label is made on the first write if the object has none, and found again afterwards.
void WriteOverlay(const engine::Component& overlay, const std::string& text) {
  auto& label = overlay.Owner().GetOrAdd<engine::Label>();
  label.SetText(text);
  label.SetDepth(30);
}

}  // namespace

void PlayerDebugPrefab::OnFrame() {
  if (!RogueLib::PlayerManager::HasInstance()) return;
  const RogueLib::PlayerClass& player = run::Player();
  std::string text;
  // A line brings its own break in front, so the text starts with an empty line. With both
  // settings off the empty text clears the label.
  if (Configure::GetBool("Game.DebugPlayer.Position")) text += '\n' + PositionLine(player);
  if (Configure::GetBool("Game.DebugPlayer.StepCount")) text += '\n' + StepLine(player);
  WriteOverlay(*this, text);
}

void PlayerDebugPrefab::Register() {
  engine::Registry::Class<PlayerDebugPrefab, engine::Component>("PlayerDebugPrefab");
}

bool EnemyDebugPrefab::IsWanted() {
  return std::ranges::any_of(
      kEnemyLines, [](const OverlayLine& line) { return Configure::GetBool(line.setting); });
}

void EnemyDebugPrefab::UpdateInfo(const RogueLib::EnemyClass& enemy) {
  // The number and the excelId come first whatever the settings are: enemy 3 with excelId 120 and
  // the hit point line on gives "No:3(120)" and below it "HP:5/8".
  std::string text = Composed("No:{0}({1})", enemy.enemyNo, enemy.excelId);
  for (const OverlayLine& line : kEnemyLines) {
    if (Configure::GetBool(line.setting)) text += '\n' + line.text(enemy);
  }
  WriteOverlay(*this, text);
}

void EnemyDebugPrefab::Register() {
  engine::Registry::Class<EnemyDebugPrefab, engine::Component>("EnemyDebugPrefab");
}
