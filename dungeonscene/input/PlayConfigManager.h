#pragma once

#include <string_view>

#include "foundation/scene/Singletons.h"

class ActionButtonManager;

// The settings of play and their menu. They last from run to run, in the plain preferences.
class PlayConfigManager : public ScnSingleton<PlayConfigManager> {
 public:
  engine::Ref<engine::SceneObject> objMenu;
  engine::Ref<ActionButtonManager> mgrActionButton;
  bool IsPlaySound = false;

  bool game_play_config_autoattack = false;
  // What automatic play does.
  bool game_autoplay_config_move = false;
  bool game_autoplay_config_enemy = false;
  bool game_autoplay_config_item = false;
  bool game_autoplay_config_autostair = false;
  bool game_autoplay_config_demoskip = false;

  // Each puts what is stored in force; with `initial` the menu shows it too.
  void UpdateSpeedSetting(bool initial);
  void UpdateFairyButtonSetting(bool initial);
  void UpdateReverseSetting(bool initial);
  void UpdateAutoAttackSetting(bool initial);
  void UpdateAutoPlaySetSetting(bool initial);
  void UpdateAutoPlaySetting(bool initial);

  // The toggles of the menu.
  void OnChangeSpeedSetting();
  void OnChangeFairyButtonSetting();
  void OnChangeReverseSetting();
  void OnChangeAutoAttackSetting();
  void OnChangeAutoPlaySetSetting();
  void OnChangeAutoPlaySetting();
  void ChooseCustomAutoPlay();  // what follows when one of its switches is changed by hand

  static void Register();

 private:
  void ShowToggle(std::string_view path, bool on);
  bool AcceptsChange(bool needsRun = true) const;

  bool isShowing_ = false;  // toggles are being set from the store: that is no choice of the player
};
