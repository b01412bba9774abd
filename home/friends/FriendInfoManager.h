#pragma once

#include <vector>

#include "home/friends/FriendItemManager.h"
#include "services/screens/FrameWindowBase.h"

// The frame "FriendInfo": one other player, handed over or named by "?id=", with what can be done
// about the relation.
class FriendInfoManager : public FrameWindowBase {
 public:
  enum class Mode : int32_t { Normal, SoloDuel };

  engine::Ref<FriendItemManager> friendItem;
  std::vector<engine::Ref<FriendInfoVornManager>> vorns;
  engine::Ref<engine::SceneObject> nothingPanel, signalingPanel, signaledPanel, linkedPanel,
      soloDuelPanel;

  void OnCloseClick();
  void OnSignalingClick();
  void OnLinkedClick();
  void OnUnlinkClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;

  static void Register();

 private:
  void Redraw();

  Mode mode = Mode::Normal;
  std::shared_ptr<Master::FriendInfo> friend_;  // none until the server has answered
};
