#pragma once

// Where emeralds are spent: the shop's panel, its list of items, and the window of the draws.
// Prices are the server's; what is checked here only spares the player a refusal.

#include <string>
#include <vector>

#include "engine/stream/Stream.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Singletons.h"

class DialogController;

class ShopManager : public ScnSingleton<ShopManager> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<DialogController> dialogWaring;  // comes with the first look at the emerald panel
  Object panelEmerald;
  Object containerPackButton, containerEmeraldButton;
  engine::Ref<engine::Sprite> spritePackButton;  // the banner of the next numbered pack
  Object offerWallButton, regalButton, debugButton;

  void OpenEmeraldMenu();
  void CloseEmeraldMenu(bool is_imediate);
  bool IsEmeraldMenuOpen() const { return is_emerald_open; }
  void SetTopMenuMode();
  void CheckPack();
  void OpenPackURL();
  void OpenPackSpUrl();
  void showOfferWall();
  void OnRegalButtonCLick();
  void ExtentArmamentBox();
  void CloseShopPanel() { Owner().Parent()->SetActive(false); }
  void DebugPlusEmerald();

  void OnStart() override;

  static void Register();

 private:
  void ShowPacks(const engine::Ref<engine::Atlas>& atlas);
  void GrowArmamentBox();

  bool is_disp_warning = false;
  bool is_emerald_open = false;
  std::vector<std::string> pack_items;  // that are on offer and in the table
  std::vector<Object> button_packs;
  engine::Subscription atlasLoading_;
};
