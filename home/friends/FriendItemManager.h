#pragma once

#include <vector>

#include "account/FriendInfo.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

class VornButtonManager;

enum class FriendItemMode : int32_t { Normal, SoloDuel };

// The cell of one other player, named "Friend:" and the id. Every part of it may be absent.
class FriendItemManager : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Label = engine::Ref<engine::Label>;

  engine::Ref<engine::Sprite> backgroundSprite, friendMarkSprite;
  Label nameLabel, friendMarkLabel, gradeSprite, effectLabel;
  Label homeLevelLabel, lastAccessLabel, assistLevelLabel;
  std::vector<engine::Ref<VornButtonManager>> vornButtons;
  Object newMark, firstFaceMark;
  Object nothingModePanel, linkedModePanel, signaledModePanel, signalingModePanel,
      soloDuelModePanel;

  const std::shared_ptr<Master::FriendInfo>& Friend() const { return friend_; }
  void SetFriend(std::shared_ptr<Master::FriendInfo> shown);
  FriendItemMode Mode() const { return mode; }
  void SetMode(FriendItemMode shown);
  void Redraw();  // when something has changed

  void OnLateFrame() override { Redraw(); }

  static void Register();

 private:
  void ShowPanels();
  void ShowMark();
  void ShowTexts();

  std::shared_ptr<Master::FriendInfo> friend_;
  FriendItemMode mode = FriendItemMode::Normal;
  bool dirty = false;
};

// A vorn of a lent party, with its name and its skill in party battles.
class FriendInfoVornManager : public engine::Component {
 public:
  engine::Ref<engine::Label> nameLabel, skillNameLabel;
  engine::Ref<VornButtonManager> vornButton;

  void SetVorn(std::shared_ptr<MonsterVorn> shown);

  void OnLateFrame() override;

 private:
  std::shared_ptr<MonsterVorn> vorn;
  bool dirty = true;
};
