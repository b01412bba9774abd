/*
 * Passes each request on to the manager that has the window or the data, so that callers need only
 * the HomeWindows interface. What goes through HomeManager asks for its instance on each call and
 * is passed over when there is none. The detail window of a vorn is the exception: it is built
 * here under the caller's parent and destroyed when it closes.
 */
#include "home/controller/WindowsOfHome.h"

#include "engine/motion/ClipPlayer.h"
#include "engine/resource/Resources.h"
#include "engine/screen/Camera.h"
#include "foundation/json/Json.h"
#include "home/armaments/box/ArmamentInfoManager.h"
#include "home/controller/HomeManager.h"
#include "home/presents/PresentRewardManager.h"
#include "home/shop/BuyTicketListManager.h"
#include "home/vorns/box/VornListManager2.h"
#include "home/vorns/detail/MonsterDetailManager.h"

HomeWindows::Closed WindowsOfHome::ShowReward(const std::string& title,
                                              const Master::PresentAction& action) {
  return PresentRewardManager::Open(title, action);
}

HomeWindows::Closed WindowsOfHome::OpenArmamentDetail(const std::shared_ptr<Armament>& armament,
                                                      bool withEffect) {
  return ArmamentInfoManager::Open(armament, withEffect, true, false);
}

engine::SceneObject* WindowsOfHome::OpenVornDetail(engine::SceneObject& parent, const Vorn& vorn,
                                                   VornView view) {
  using Window = MonsterDetailManager;
  // Checked before the panel is created, so an empty vorn leaves nothing behind; the caller gets
  // null.
  if (!vorn) return nullptr;
  const engine::Ref panel(engine::Resources::Create("Vorns/DetailPanel", &parent));
  // It fills the screen, wherever its parent stands.
  if (const auto* camera = engine::Camera::OfLayer(parent.layer)) {
    // (0.5, 0.5) is the middle of the viewport. Only x and y are taken from it; the panel keeps
    // its own z, and with it its depth.
    const engine::Vector3 middle = camera->FromViewport({0.5f, 0.5f});
    panel->SetWorldPosition({middle.x, middle.y, panel->WorldPosition().z});
  }
  Window& window = *panel->GetInChildren<Window>(true);
  // Subscribed before Open, so that no close can be missed. The subscription ends with the panel.
  window.closed.Subscribe([panel] { panel->Destroy(); }).EndWith(panel);
  window.is_burst = view == VornView::InRunBursted;
  // InRunBursted has no mode of its own: it falls to kInGame, and is_burst, set before Open, makes
  // the difference.
  window.Open(vorn, view == VornView::NewCard ? Window::kDiscovered
                    : view == VornView::InBox ? Window::kInList
                                              : Window::kInGame);
  if (view == VornView::NewCard) window.Owner().Get<engine::ClipPlayer>()->Play();
  return panel.Get();
}

engine::Stream<HomeWindows::Vorn> WindowsOfHome::PickedVorns(engine::SceneObject& listFrame) {
  return engine::Ref(listFrame.Get<VornListManager2>())->OnVornSelect();
}

engine::Stream<engine::Unit> WindowsOfHome::RefreshAccount() {
  // Without a home the caller still gets a stream to wait on.
  HomeManager* home = HomeManager::Instance();
  return home ? home->RequestUpdate().As<engine::Unit>() : engine::Done();
}

void WindowsOfHome::BuyTicket(const std::string& emeraldShopItemId) {
  if (HomeManager* home = HomeManager::Instance()) {
    home->dialogBuyTicketList->GetInChildren<BuyTicketListManager>(true)->BuyTicket(
        emeraldShopItemId, true);
  }
}

void WindowsOfHome::OpenNoEmeraldDialog() {
  if (HomeManager* home = HomeManager::Instance()) home->OpenNoEmeraldDialog();
}

void WindowsOfHome::DispLoginBonusSheet(const std::string& sheetId) {
  if (HomeManager* home = HomeManager::Instance()) home->DispLoginBonusSheet(sheetId);
}

void WindowsOfHome::HideInformation() {
  if (HomeManager* home = HomeManager::Instance()) home->ShowInformation(false);
}
