#pragma once

#include <vector>

#include "home/friends/FriendItemManager.h"
#include "services/screens/FrameWindowBase.h"

// The frame "FriendEquip": the three vorns that the player lends to friends. It edits the account's
// party in place, and stores it when the player leaves.
class FriendEquipManager : public FrameWindowBase {
 public:
  std::vector<engine::Ref<VornButtonManager>> vornButtons;
  std::vector<engine::Ref<FriendInfoVornManager>> friendInfoVorns;

  void Redraw();
  void OnVornClick();
  void OpenEquip(size_t slot);
  void OnAutoEquipClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  static void Register();

 private:
  void Put(size_t slot, const std::shared_ptr<MonsterVorn>& vorn);

  bool changed = false;
  Records<MonsterVorn> oldVorns;  // as the party was at the start
};
