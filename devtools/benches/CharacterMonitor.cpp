/*
 * Shows the speed numbers of one fighter on each frame and passes its buttons on to TestAgility.
 * The bench fills in the character when it starts; until then the labels stay untouched and the
 * buttons do nothing. Which of the bench's two turn flags counts, and which of its methods a
 * button calls, follows from the type of the character.
 */
#include "devtools/benches/CharacterMonitor.h"

#include "devtools/benches/TestAgility.h"
#include "dungeon/enemy/EnemyClass.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/Enemy.h"

namespace {

std::string Word(const std::string& name) {
  return StringManager::T("System:CHARACTER_MONITOR_" + name);
}

std::string Entry(const std::string& name, const engine::Value& value) {
  return Composed("{0}:{1}", Word(name), value);
}

// With both effects at once a single word stands for the pair, without a count. With neither the
// result is empty, so the status label ends after its colon.
std::string SpeedStatus(const RogueLib::CharacterData& character) {
  if (character.IsHaste() && character.IsSlow()) return Word("HASTE_AND_SLOW");
  if (character.IsHaste()) return Entry("HASTE", character.hasteRateCount);
  return character.IsSlow() ? Entry("SLOW", character.slowRateCount) : "";
}

}  // namespace

bool CharacterMonitor::IsPlayer() const {
  return character->Type() == RogueLib::CharacterType::Player;
}

bool CharacterMonitor::HasTurn() const {
  const TestAgility* bench = TestAgility::Instance();
  // The character is tested before IsPlayer, which dereferences it without a check of its own.
  return bench && character && (IsPlayer() ? bench->IsPlayerTurn : bench->IsEnemyTurn);
}

void CharacterMonitor::OnFrame() {
  if (!character) return;
  const std::string mark = HasTurn() ? "○ " : "";
  if (IsPlayer()) {
    title->SetText(mark + Word("PLAYER"));
  } else if (const auto* enemy = dynamic_cast<RogueLib::EnemyClass*>(character.Get())) {
    title->SetText(Composed("{0}{1}：{2}[{3}]", mark, Word("ENEMY"),
                            pqMasterDataPatch::pqNameOrBase(enemy->ExcelData()), enemy->excelId));
  } else {
    // Leaves early, so the other four labels keep their last text for a character that is neither
    // the player nor an enemy.
    return title->SetText(Word("UNKNOWN"));
  }
  agility->SetText(Entry("AGILITY", character->agility));
  nextAgility->SetText(Entry("REPEAT_AGILITY", character->agilityCounter));
  actionPoint->SetText(Entry("MOVE", character->turnCounter));
  status->SetText(Entry("STATUS", SpeedStatus(*character)));
}

void CharacterMonitor::OnTurn() {
  // HasTurn is true only if the bench exists, which is why its instance can be dereferenced below
  // without another test.
  if (!HasTurn()) return;
  TestAgility& bench = *TestAgility::Instance();
  IsPlayer() ? bench.OnTurnPlayer() : bench.OnTurnEnemy();
}

void CharacterMonitor::OnHaste() {
  if (!HasTurn()) return;
  TestAgility& bench = *TestAgility::Instance();
  IsPlayer() ? bench.OnHastePlayerToEnemy() : bench.OnHasteEnemyToPlayer();
}

void CharacterMonitor::OnSlow() {
  if (!HasTurn()) return;
  TestAgility& bench = *TestAgility::Instance();
  IsPlayer() ? bench.OnSlowPlayerToEnemy() : bench.OnSlowEnemyToPlayer();
}

void CharacterMonitor::Register() {
  using Monitor = CharacterMonitor;
  engine::Registry::Class<Monitor, engine::Component>("CharacterMonitor")
      .Fields<&Monitor::title, &Monitor::agility, &Monitor::nextAgility, &Monitor::actionPoint,
              &Monitor::status>()
      .Operations<&Monitor::OnTurn, &Monitor::OnHaste, &Monitor::OnSlow>();
}
