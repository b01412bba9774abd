#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"
#include "foundation/json/JsonFwd.h"

namespace RogueLib {
class CharacterData;
class StatusCounters;
}

// The sprite above a figure that shows its statuses, one after the other. It knows the counters as
// they were at its last refresh, which may be earlier than the rules are.
class StatusIconManager : public engine::Component {
 public:
  enum class MODE { PLAYER, ENEMY };

  MODE Mode = MODE::PLAYER;
  int EnemyNo = 0;
  std::vector<std::string> Icons;  // in the order in which they began

  void UpdateStatusIcon();                  // from the record of the player or of enemy EnemyNo
  void UpdateStatusIcon(const Json& json);  // {"sleepRateCount": 3}; other counters stay
  void UpdateEnemyStatusIcons(const RogueLib::CharacterData& enemy);

  bool IsFreeze() const;
  bool IsDormant() const;

  void OnAwake() override;
  void OnFrame() override;

  static void Register();

 private:
  static constexpr size_t kStatusCount = 18;

  template <class Read>
  void Refresh(MODE mode, Read read);
  void checkStatus(int& counter, int value, std::string_view icon);
  void EraseOverlap(std::string_view first, std::string_view second);
  bool Has(std::string_view icon) const;
  bool Runs(int RogueLib::StatusCounters::*counter) const;
  void ShowIcon();

  std::array<int, kStatusCount> counters_{};
  size_t icon_counter = 0;
  float animStartTime = 0;
};
