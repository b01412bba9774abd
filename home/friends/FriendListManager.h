#pragma once

#include <optional>

#include "account/FriendInfo.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "services/screens/FrameWindowBase.h"
#include "services/widgets/lists/PooledRows.h"

// The frame "FriendList?mode=…": friends, the requests of others, the player's own, or those who
// may come along into the tower.
class FriendListManager : public FrameWindowBase {
 public:
  enum class Mode : int32_t { Linked, Signaled, Signaling, SoloDuel };

  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::SceneObject> scrollPanel, itemNotFound;
  engine::Ref<engine::Label> itemNotFoundLabel, bottomPanel;
  engine::Ref<PoolBehavior> itemPool, soloDuelItemPool;

  engine::Stream<engine::Unit> ReloadItems();  // once it is subscribed to; ends also when refused
  void Redraw();
  // A key to sort by; the list itself keeps the order of the server.
  static std::string GetFriendOrder(const Master::FriendInfo& other) {
    return std::to_string(other.Id);
  }

  void OnItemClick();
  void OnApproveClick();
  void OnDenyClick() { EndRelation(Master::FriendStatus::Signaled); }
  void OnCancelClick() { EndRelation(Master::FriendStatus::Signaling); }
  void OnSelectClick();  // opens "SoloDuelReady", which gets the Master::FriendInfo as its Param

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override { return ReloadItems(); }

  static void Register();

 private:
  void EndRelation(Master::FriendStatus status);
  void OpenWithPressedFriend(const std::string& url);

  std::optional<Records<Master::FriendInfo>> items;  // none before the first answer
  PooledRows cells_;
  Mode mode = Mode::Linked;
  bool firstActivate = true;
};
