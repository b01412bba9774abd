// An enemy in words: for the scene's status icons, and for developers.

#include "dungeon/enemy/World.h"
#include "foundation/Configure.h"

namespace RogueLib {
namespace {

// Pairs a label with a pointer to a member, not with a value, so one constant table serves every
// enemy: the counter is looked up in whichever enemy is being described.
struct NamedCounter {
  const char* name;
  int StatusCounters::*counter;
};

using S = StatusCounters;

// The order here is the order of the words in StatusToString.
constexpr NamedCounter kStatusWords[] = {
    {"睡眠", &S::sleepRateCount},
    {"熟睡", &S::deepSleepRateCount},
    {"休眠", &S::dormantRateCount},
    {"バインド", &S::bindRateCount},
    {"バインド２", &S::bind2RateCount},
    {"スタン", &S::stunRateCount},
    {"ポイズン", &S::poisonRateCount},
    {"パライズ", &S::paralysisRateCount},
    {"ブライン", &S::blindRateCount},
    {"幻覚", &S::hallucinatoryRateCount},
    {"混乱", &S::confuseRateCount},
    {"石化", &S::petrificationRateCount},
    {"衰弱", &S::weakenedRateCount},
    {"パワーアップ", &S::powerUpRateCount},
    {"パワーダウン", &S::powerDownRateCount},
    {"バーサク", &S::berserkRateCount},
    {"プロテス", &S::protectRateCount},
    {"サイレス", &S::silenceRateCount},
    {"サイレス２", &S::silence2RateCount},
    {"シェル", &S::shellRateCount},
    {"スニーク", &S::sneakRateCount},
    {"インビジ", &S::invisibleRateCount},
    {"リジェネ", &S::regenRateCount},
    {"ヘイスト", &S::hasteRateCount},
    {"スロウ", &S::slowRateCount},
    {"無敵", &S::invincibleRateCount},
    {"かなしばり", &S::sleepParalysisRateCount},
    {"キープブレイブ", &S::keepBraveRateCount},
};

// The names become keys of the icon message, so its receiver depends on their spelling. This is a
// narrower choice than the words above: regenRateCount, for one, is not sent.
constexpr NamedCounter kIconCounters[] = {
    {"sleepRateCount", &S::sleepRateCount},
    {"deepSleepRateCount", &S::deepSleepRateCount},
    {"poisonRateCount", &S::poisonRateCount},
    {"bindRateCount", &S::bindRateCount},
    {"stunRateCount", &S::stunRateCount},
    {"hasteRateCount", &S::hasteRateCount},
    {"slowRateCount", &S::slowRateCount},
    {"blindRateCount", &S::blindRateCount},
    {"weakenedRateCount", &S::weakenedRateCount},
    {"protectRateCount", &S::protectRateCount},
    {"silenceRateCount", &S::silenceRateCount},
    {"invincibleRateCount", &S::invincibleRateCount},
    {"confuseRateCount", &S::confuseRateCount},
    {"hallucinatoryRateCount", &S::hallucinatoryRateCount},
    {"powerUpRateCount", &S::powerUpRateCount},
    {"dormantRateCount", &S::dormantRateCount},
    {"sleepParalysisRateCount", &S::sleepParalysisRateCount},
};

}  // namespace

// Sends the listed counters whether or not they are zero, so each message describes the whole
// state and an ended status shows up as 0.
void EnemyClass::UpdateStatusIcon() {
  JsonText icons;
  for (const auto& [name, counter] : kIconCounters) icons.Add(name, this->*counter);
  icons.Add("enemy", true).Add("enemyNo", enemyNo);
  COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::StatusIcons, icons).Queue();
}

std::string EnemyClass::StatusToString() const {
  std::string text = "HP=" + std::to_string(hitPoint) + '/' + std::to_string(maxHitPoint) + ' ';
  for (const auto& [name, counter] : kStatusWords) {
    // Only a counter above zero counts as active. Every part ends in a space, the last one too: 12
    // of 30 hit points and sleep give "HP=12/30 睡眠 ".
    if (this->*counter > 0) text.append(name).push_back(' ');
  }
  return text;
}

std::string EnemyClass::ToString() const {
  return Name() + " No:" + std::to_string(enemyNo) + " Id:" + std::to_string(excelId) +
         " Card:" + std::to_string(ExcelData().CardId) +
         " Figure:" + std::to_string(ExcelData().PrefabId) + " HP:" + std::to_string(hitPoint) +
         '/' + std::to_string(maxHitPoint);
}

// Writes number, name and message joined by colons, and returns before building that line when
// this is not a development run.
void EnemyClass::DebugPrint(std::string_view message) const {
  if (!world::IsDev()) return;
  world::DevLog(std::to_string(enemyNo) + ':' + Name() + ':' + std::string(message));
}

// Passes two gates: the setting here and the development check in DebugPrint. The caller has
// already built its message by then, so costly texts are paid for even when nothing is logged.
void EnemyClass::DebugPrintThinking(std::string_view message) const {
  if (Configure::GetBool("Game.DebugEnemy.ThinkingLog")) DebugPrint(message);
}

}  // namespace RogueLib
