#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "foundation/json/JsonFwd.h"

namespace RogueLib {
class StatusCounters;
}

// The sprite over a figure that shows its statuses, one after the other. It knows them as of the
// last refresh, which can be earlier than the engine's state.
class StatusIconManager : public engine::Component {
 public:
  enum class MODE : int { PLAYER = 0, ENEMY = 1 };

  MODE Mode = MODE::PLAYER;
  int EnemyNo = 0;
  std::vector<std::string> Icons;  // in the order in which they came
  float animDurationTime = 0.6f;   // of each picture

  void UpdateStatusIcon();
  void UpdateStatusIcon(const Json& json);  // counters by name; a missing one stays as it is
  void UpdateEnemyStatusIcons(const RogueLib::StatusCounters& enemy);

  bool IsFreeze() const;
  bool IsDormant() const;

  void OnAwake() override;
  void OnFrame() override;
  static void Register();

 private:
  struct Status;
  static constexpr size_t kStatusCount = 18;
  static const std::array<Status, kStatusCount> kStatuses;

  void Refresh(MODE mode, const std::function<std::optional<int>(const Status&)>& counterOf);
  void checkStatus(int& counter, int value, std::string_view icon);
  void EraseOverlap(std::string_view first, std::string_view second);
  bool Runs(int RogueLib::StatusCounters::*counter) const;

  std::array<int, kStatusCount> counters_{};
  int icon_counter = 0;
  float animStartTime = 0;
};
