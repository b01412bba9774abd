#pragma once

// The events that are running, in the server's order; or the towers.

#include <optional>

#include "account/UserRecords.h"
#include "home/dungeons/DungeonList.h"

class DungeonButtonEventManager : public DungeonList {
 public:
  bool IsSoloDuel = false;

  void SetEventButtons(bool is_force);  // without force, at most once a second
  void AdjustButtonPosition() { Arrange(true); }
  void SetDebugEventButtons();
  void OnEquipButton();

  void OnStart() override;
  void OnFrame() override;

  static void Register();

 private:
  void Build() override { SetEventButtons(true); }
  void AddEvent(int index, const UserRecords::EventArea& event);

  float last_update_time = 0;
  std::optional<DateTime> nextOpening_;  // of an event that is still hidden
};
