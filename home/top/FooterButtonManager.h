#pragma once

// The tabs at the bottom of the home scene. This folder has what stands around and on the home top:
// footer, house, banners, stamina and the scrolling line.

#include <string_view>
#include <vector>

#include "foundation/scene/Singletons.h"

class FooterButtonManager : public ScnSingleton<FooterButtonManager> {
 public:
  // The names of the tabs; kTabs in the source file has them in the order of their modes.
  static constexpr std::string_view kHome = "ButtonSprite(01_Home)";
  static constexpr std::string_view kDungeon = "ButtonSprite(02_Dungeon)";
  static constexpr std::string_view kMonster = "ButtonSprite(03_Monster)";
  static constexpr std::string_view kShop = "ButtonSprite(04_Shop)";
  static constexpr std::string_view kGacha = "ButtonSprite(05_Gacha)";
  static constexpr std::string_view kOption = "ButtonSprite(06_Etc)";
  static constexpr std::string_view kPvp = "ButtonSprite(07_Pvp)";
  static constexpr std::string_view kSoloDuel = "ButtonSprite(08_SoloDuel)";

  std::vector<engine::Ref<engine::SceneObject>> footerButton;  // each beside its "Sprite(On)"
  engine::Ref<engine::SceneObject> objAlertDungeon;            // a dungeon has not been entered yet

  void OnPushButton();
  void OnChangeButton(std::string_view target_name);     // as a tap would, also while disabled
  void OnSelectingButton(std::string_view target_name);  // only marks the tab
  bool IsChanging() const { return is_wait_next; }       // a tab is about to open
  void changeNextModeNow(int mode);
  void SetFooterDisable() { SetUsable(false); }
  void SetFooterEnable() { SetUsable(true); }

  void OnEnable() override;
  void OnPause(bool paused) override;

  static void Register();

 private:
  void SetUsable(bool usable);
  bool checkMoveMode(std::string_view tab);
  void ChangeMode(std::string_view tab);

  bool is_wait_next = false;
  bool is_footer_disable = false;
};
