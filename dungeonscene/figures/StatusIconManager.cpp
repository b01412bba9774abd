/*
 * Turns the status counters of the player or an enemy into icon names and shows them one after
 * another on a single sprite. Counters come from the run's records or from JSON; either way
 * Refresh reads them through a small function, and checkStatus compares each with counters_ and
 * adds its icon to Icons or removes it. OnFrame moves icon_counter on and ShowIcon draws the
 * picture it points to. IsFreeze and IsDormant answer from counters_, so they tell the state at
 * the last refresh.
 */
#include "dungeonscene/figures/StatusIconManager.h"

#include <algorithm>
#include <optional>

#include "dungeon/core/run/Battle.h"
#include "dungeon/enemy/EnemyRoster.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/JsonExtension.h"

namespace {

using RogueLib::StatusCounters;

constexpr float kIconSeconds = 0.6f;

enum class Shown { Both, Player, Enemy };

// The name is the key looked up in JSON, while the member pointer reads the same counter from a
// record. An empty icon means the counter is kept but not pictured.
struct WatchedStatus {
  std::string_view name;
  int StatusCounters::*counter;
  std::string_view icon;
  Shown on = Shown::Both;
};

// A row's place is also its index in counters_, so the two must be equally long. Two rows may
// share one picture, as stun and sleep paralysis do.
constexpr WatchedStatus kWatched[] = {
    {"sleepRateCount", &StatusCounters::sleepRateCount, "status_sleeping"},
    {"deepSleepRateCount", &StatusCounters::deepSleepRateCount, "status_sleeping", Shown::Enemy},
    {"poisonRateCount", &StatusCounters::poisonRateCount, "status_poisoned"},
    {"bindRateCount", &StatusCounters::bindRateCount, "status_fixed"},
    {"stunRateCount", &StatusCounters::stunRateCount, "status_bound"},
    {"hasteRateCount", &StatusCounters::hasteRateCount, "status_quick"},
    {"slowRateCount", &StatusCounters::slowRateCount, "status_slow"},
    {"blindRateCount", &StatusCounters::blindRateCount, "status_blind"},
    {"weakenedRateCount", &StatusCounters::weakenedRateCount, "status_attack_down"},
    {"protectRateCount", &StatusCounters::protectRateCount, "status_defende_up"},
    {"silenceRateCount", &StatusCounters::silenceRateCount, "status_sealed"},
    {"invincibleRateCount", &StatusCounters::invincibleRateCount, "status_invincible"},
    {"confuseRateCount", &StatusCounters::confuseRateCount, "status_confused"},
    {"hallucinatoryRateCount", &StatusCounters::hallucinatoryRateCount, "status_feared"},
    {"powerUpRateCount", &StatusCounters::powerUpRateCount, "status_attack_up"},
    {"dormantRateCount", &StatusCounters::dormantRateCount, "", Shown::Enemy},
    {"sleepParalysisRateCount", &StatusCounters::sleepParalysisRateCount, "status_bound",
     Shown::Enemy},
    {"keepBraveRateCount", &StatusCounters::keepBraveRateCount, "status_keep_brave", Shown::Player}};

// Some areas picture confusion in their own way.
std::string_view IconOf(const WatchedStatus& status) {
  const GameManager* game = GameManager::Instance();
  if (status.counter != &StatusCounters::confuseRateCount || !game) return status.icon;
  return game->IsLobi ? "status_lobi" : game->IsUnity ? "status_music" : status.icon;
}

auto CountersOf(const StatusCounters& record) {
  // Holds the record by reference, so it must be used while the record lives. The value is wrapped
  // in an optional to match the JSON reader, which may have none.
  return [&record](const WatchedStatus& status) { return std::optional(record.*status.counter); };
}

}  // namespace

template <class Read>
void StatusIconManager::Refresh(MODE mode, Read read) {
  static_assert(std::size(kWatched) == kStatusCount);
  // Rows meant for the other side alone are passed over, and their counters stay as they were.
  const Shown other = mode == MODE::PLAYER ? Shown::Enemy : Shown::Player;
  for (size_t i = 0; i < kStatusCount; ++i) {
    if (kWatched[i].on == other) continue;
    // No value means no news: the counter and its icon are left alone.
    if (const auto value = read(kWatched[i])) checkStatus(counters_[i], *value, IconOf(kWatched[i]));
  }
  // An enemy that is both hastened and slowed shows neither icon.
  if (mode == MODE::ENEMY) EraseOverlap("status_quick", "status_slow");
  ShowIcon();
}

void StatusIconManager::UpdateStatusIcon() {
  // Without a battle there are no records to read, so the icons stay as they are.
  if (!RogueLib::Battle::HasCurrent()) return;
  if (Mode == MODE::PLAYER && RogueLib::PlayerManager::HasInstance()) {
    Refresh(Mode, CountersOf(RogueLib::PlayerManager::Instance().playerClass));
  }
  const RogueLib::EnemyClass* enemy = RogueLib::EnemyRoster::Current().Find(EnemyNo);
  if (Mode == MODE::ENEMY && enemy) UpdateEnemyStatusIcons(*enemy);
}

void StatusIconManager::UpdateStatusIcon(const Json& json) {
  using MarloxLib::Qs::JsonExtension;
  Refresh(Mode, [&](const WatchedStatus& status) -> std::optional<int> {
    // A missing key differs from a 0: the first changes nothing, the second removes the icon.
    if (!JsonExtension::Contains(json, status.name)) return std::nullopt;
    return JsonExtension::Get<int>(json, status.name);
  });
}

void StatusIconManager::UpdateEnemyStatusIcons(const RogueLib::CharacterData& enemy) {
  Refresh(MODE::ENEMY, CountersOf(enemy));
}

void StatusIconManager::checkStatus(int& counter, int value, std::string_view icon) {
  // The value is stored before anything else is decided, so dormancy, which has no icon, is still
  // known to IsDormant.
  if (std::exchange(counter, value) == value || icon.empty()) return;
  // Going from 0 to 3 adds the icon, 3 to 2 keeps it and 1 to 0 removes it.
  if (value < 1) {
    std::erase(Icons, icon);
  } else if (!Has(icon)) {
    Icons.emplace_back(icon);
  }
}

void StatusIconManager::EraseOverlap(std::string_view first, std::string_view second) {
  if (!Has(first) || !Has(second)) return;
  std::erase(Icons, first);
  std::erase(Icons, second);
}

bool StatusIconManager::Has(std::string_view icon) const {
  return std::find(Icons.begin(), Icons.end(), icon) != Icons.end();
}

bool StatusIconManager::Runs(int StatusCounters::*counter) const {
  for (size_t i = 0; i < kStatusCount; ++i) {
    // Finds the counter's row, since counters_ is known by position alone.
    if (kWatched[i].counter == counter) return counters_[i] > 0;
  }
  return false;
}

bool StatusIconManager::IsFreeze() const {
  return Runs(&StatusCounters::sleepRateCount) || Runs(&StatusCounters::deepSleepRateCount) ||
         Runs(&StatusCounters::stunRateCount) || Runs(&StatusCounters::sleepParalysisRateCount);
}

bool StatusIconManager::IsDormant() const { return Runs(&StatusCounters::dormantRateCount); }

void StatusIconManager::OnAwake() { ShowIcon(); }

void StatusIconManager::OnFrame() {
  if (Icons.empty() || engine::Clock::Time() <= animStartTime + kIconSeconds) return;
  ++icon_counter;
  animStartTime = engine::Clock::Time();
  ShowIcon();
}

// Each status has two pictures.
void StatusIconManager::ShowIcon() {
  // Hidden by a scale of zero, the object stays active.
  Owner().SetLocalScale(Icons.empty() ? engine::Vector3() : engine::Vector3{1, 1, 1});
  if (Icons.empty()) return;
  // The list may have shrunk since the last picture. With two icons the counter runs from 0 to 3;
  // if one goes while it stands at 3, it starts again at 0.
  if (icon_counter >= 2 * Icons.size()) icon_counter = 0;
  auto& sprite = Owner().GetOrAdd<engine::Sprite>();
  // Half the counter picks the icon and the remainder its picture: 3 gives the second icon with 2
  // at the end of its name.
  sprite.SetSpriteName(Icons[icon_counter / 2] + std::to_string(icon_counter % 2 + 1));
  sprite.MakePixelPerfect();
}

void StatusIconManager::Register() {
  using engine::Registry;
  Registry::Enumeration<MODE>("StatusIconManager+MODE")
      .Entry("PLAYER", MODE::PLAYER)
      .Entry("ENEMY", MODE::ENEMY);
  // Mode and EnemyNo choose whose counters are read; the counters and icons are not registered, as
  // Refresh fills them.
  Registry::Class<StatusIconManager, engine::Component>("StatusIconManager")
      .Field("Mode", &StatusIconManager::Mode)
      .Field("EnemyNo", &StatusIconManager::EnemyNo);
}
