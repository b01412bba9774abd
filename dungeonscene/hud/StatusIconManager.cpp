/*
 * Keeps a copy of a figure's status counters and turns it into a list of icon names, which the
 * sprite shows in turn. The update methods take the counters from the run, from Json or from an
 * enemy and hand them to Refresh, which has checkStatus add or remove an icon where a counter has
 * changed. IsFreeze and IsDormant answer from the same copy. OnFrame steps through the list and
 * hides the sprite by its scale while the list is empty.
 */
#include "dungeonscene/hud/StatusIconManager.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "services/widgets/Parts.h"

// One row ties a counter's name in Json to its member and its icon. With an empty icon the counter
// is kept but not shown; who can limit the row to the hero or to enemies.
struct StatusIconManager::Status {
  using Of = RogueLib::StatusCounters;
  enum Who { kBoth, kHero, kEnemies };

  const char* key;
  int Of::*counter;
  std::string_view icon;
  Who who = kBoth;
};

// A row's position is also its index in counters_. The number of rows must equal kStatusCount: too
// many do not compile, and too few leave rows with null pointers at the end.
const std::array<StatusIconManager::Status, StatusIconManager::kStatusCount>
    StatusIconManager::kStatuses = {{
        {"sleepRateCount", &Status::Of::sleepRateCount, "status_sleeping"},
        {"deepSleepRateCount", &Status::Of::deepSleepRateCount, "status_sleeping",
         Status::kEnemies},
        {"poisonRateCount", &Status::Of::poisonRateCount, "status_poisoned"},
        {"bindRateCount", &Status::Of::bindRateCount, "status_fixed"},
        {"stunRateCount", &Status::Of::stunRateCount, "status_bound"},
        {"hasteRateCount", &Status::Of::hasteRateCount, "status_quick"},
        {"slowRateCount", &Status::Of::slowRateCount, "status_slow"},
        {"blindRateCount", &Status::Of::blindRateCount, "status_blind"},
        {"weakenedRateCount", &Status::Of::weakenedRateCount, "status_attack_down"},
        {"protectRateCount", &Status::Of::protectRateCount, "status_defende_up"},
        {"silenceRateCount", &Status::Of::silenceRateCount, "status_sealed"},
        {"invincibleRateCount", &Status::Of::invincibleRateCount, "status_invincible"},
        {"confuseRateCount", &Status::Of::confuseRateCount, "status_confused"},
        {"hallucinatoryRateCount", &Status::Of::hallucinatoryRateCount, "status_feared"},
        {"powerUpRateCount", &Status::Of::powerUpRateCount, "status_attack_up"},
        {"dormantRateCount", &Status::Of::dormantRateCount, "", Status::kEnemies},
        {"sleepParalysisRateCount", &Status::Of::sleepParalysisRateCount, "status_bound",
         Status::kEnemies},
        {"keepBraveRateCount", &Status::Of::keepBraveRateCount, "status_keep_brave", Status::kHero},
    }};

namespace {

// Confusion looks different in two kinds of area.
std::string_view IconInThisArea(std::string_view icon) {
  // The GameManager is asked only for the confused icon, and without one the plain icon stays. If
  // both flags are set, IsLobi wins.
  const GameManager* game = icon == "status_confused" ? GameManager::Instance() : nullptr;
  return !game ? icon : game->IsLobi ? "status_lobi" : game->IsUnity ? "status_music" : icon;
}

}  // namespace

void StatusIconManager::UpdateStatusIcon() {
  // An enemy that is not found in the roster leaves the icons as they were.
  if (Mode == MODE::PLAYER) {
    Refresh(Mode, [](const Status& status) { return run::Player().*status.counter; });
  } else if (const RogueLib::EnemyClass* enemy = run::Roster().Find(EnemyNo)) {
    UpdateEnemyStatusIcons(*enemy);
  }
}

void StatusIconManager::UpdateStatusIcon(const Json& json) {
  Refresh(Mode, [&](const Status& status) -> std::optional<int> {
    const auto counter = json.find(status.key);
    // A value that is not a number is treated like a missing one.
    if (counter == json.end() || !counter->is_number()) return std::nullopt;
    return counter->get<int>();
  });
}

void StatusIconManager::UpdateEnemyStatusIcons(const RogueLib::StatusCounters& enemy) {
  Refresh(MODE::ENEMY, [&](const Status& status) { return enemy.*status.counter; });
}

void StatusIconManager::Refresh(MODE mode,
                                const std::function<std::optional<int>(const Status&)>& counterOf) {
  // Rows for the other kind of figure are skipped, not set to zero: a refresh for the hero leaves
  // dormantRateCount alone.
  const Status::Who other = mode == MODE::PLAYER ? Status::kEnemies : Status::kHero;
  for (size_t i = 0; i < kStatusCount; ++i) {
    const auto value = kStatuses[i].who == other ? std::nullopt : counterOf(kStatuses[i]);
    if (value) checkStatus(counters_[i], *value, kStatuses[i].icon);
  }
  // An enemy that is both quick and slow shows neither icon. Its two counters are kept all the
  // same.
  if (mode == MODE::ENEMY) EraseOverlap("status_quick", "status_slow");
}

void StatusIconManager::checkStatus(int& counter, int value, std::string_view icon) {
  // The value is stored before the icon is looked at, so that Runs also knows counters without a
  // picture. From 3 to 2 the icon stays; from 1 to 0 it goes.
  if (std::exchange(counter, value) == value || icon.empty()) return;
  icon = IconInThisArea(icon);
  if (value < 1) {
    std::erase(Icons, icon);
  } else if (std::ranges::count(Icons, icon) == 0) {
    Icons.emplace_back(icon);
  }
}

void StatusIconManager::EraseOverlap(std::string_view first, std::string_view second) {
  const auto isEither = [&](const std::string& icon) { return icon == first || icon == second; };
  // checkStatus adds no icon twice, so a count of 2 means that both are in the list.
  if (std::ranges::count_if(Icons, isEither) == 2) std::erase_if(Icons, isEither);
}

bool StatusIconManager::Runs(int RogueLib::StatusCounters::*counter) const {
  // The row's place in the table gives the counter's place in the copy. The counter must have a
  // row, or the index would lie past the end.
  return counters_[std::ranges::find(kStatuses, counter, &Status::counter) - kStatuses.begin()] > 0;
}

bool StatusIconManager::IsFreeze() const {
  // Being bound by bindRateCount does not count as frozen.
  return Runs(&Status::Of::sleepRateCount) || Runs(&Status::Of::deepSleepRateCount) ||
         Runs(&Status::Of::stunRateCount) || Runs(&Status::Of::sleepParalysisRateCount);
}

bool StatusIconManager::IsDormant() const { return Runs(&Status::Of::dormantRateCount); }

void StatusIconManager::OnAwake() {
  animStartTime = engine::Clock::Time();
  // Starts hidden, so that the first icon counts as appearing in OnFrame.
  Owner().SetLocalScale({0, 0, 0});
}

void StatusIconManager::OnFrame() {
  const float scale = Icons.empty() ? 0 : 1;
  // True in the first frame with icons after one without. The first picture then comes at once,
  // without waiting for animDurationTime.
  const bool appears = scale > Owner().LocalScale().x;
  Owner().SetLocalScale({scale, scale, scale});
  if (Icons.empty() || (!appears && engine::Clock::Time() <= animStartTime + animDurationTime))
    return;

  animStartTime = engine::Clock::Time();
  // Each icon has two pictures, so three icons make the counter run from 0 to 5; at 3 it shows
  // Icons[1] with the ending "2". The comparison with >= also brings it back to 0 when the list
  // has become shorter, which keeps the index valid.
  if (appears || ++icon_counter >= 2 * std::ssize(Icons)) icon_counter = 0;
  auto& spriteStatus = parts::Part<engine::Sprite>(Owner());
  spriteStatus.SetSpriteName(Icons[icon_counter / 2] + std::to_string(icon_counter % 2 + 1));
  spriteStatus.MakePixelPerfect();
}

void StatusIconManager::Register() {
  using C = StatusIconManager;
  engine::Registry::Class<C, engine::Component>("StatusIconManager")
      .Fields<&C::EnemyNo, &C::animDurationTime>();
}
