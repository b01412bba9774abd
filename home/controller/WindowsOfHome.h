/*
 * Implements the HomeWindows interface, which is declared on the side of the dungeon scene, so
 * that code there can open these windows without including the managers of home. It adds no
 * fields; every override finds its target when it is called.
 */
#pragma once

#include "dungeonscene/hud/HomeWindows.h"

// Opens the windows of home for a run, its result and the item box.
class WindowsOfHome : public HomeWindows {
 public:
  engine::SceneObject* OpenVornDetail(engine::SceneObject& parent, const Vorn& vorn,
                                      VornView view) override;
  engine::Stream<Vorn> PickedVorns(engine::SceneObject& listFrame) override;
  Closed ShowReward(const std::string& title, const Master::PresentAction& action) override;
  Closed OpenArmamentDetail(const std::shared_ptr<Armament>& armament, bool withEffect) override;
  engine::Stream<engine::Unit> RefreshAccount() override;
  void BuyTicket(const std::string& emeraldShopItemId) override;
  void OpenNoEmeraldDialog() override;
  void DispLoginBonusSheet(const std::string& sheetId) override;
  void HideInformation() override;
};
