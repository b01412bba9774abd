#pragma once

#include <memory>
#include <string>

#include "engine/object/SceneObject.h"
#include "engine/stream/Stream.h"

class Armament;
class MonsterVorn;
namespace Master {
struct PresentAction;
}

// The windows of home that a run, its result and the item box open: Port<HomeWindows>::Get().
// Implemented by the home library, for all scenes.
class HomeWindows {
 public:
  using Closed = engine::Stream<engine::Unit>;  // ends when the window has been closed
  using Vorn = std::shared_ptr<MonsterVorn>;
  enum class VornView { InRun, InRunBursted, NewCard, InBox };

  virtual ~HomeWindows() = default;

  // Makes the window below `parent`. It destroys itself when it is closed.
  virtual engine::SceneObject* OpenVornDetail(engine::SceneObject& /*parent*/, const Vorn&,
                                              VornView) {
    return nullptr;
  }
  // What the player picks in the frame "WindowVornList".
  virtual engine::Stream<Vorn> PickedVorns(engine::SceneObject& /*listFrame*/) { return {}; }
  virtual Closed OpenArmamentDetail(const std::shared_ptr<Armament>&, bool /*withEffect*/) {
    return engine::Done();
  }
  virtual Closed ShowReward(const std::string& /*title*/, const Master::PresentAction&) {
    return engine::Done();
  }

  // The account as the server has it now. Without an answer nothing comes.
  virtual engine::Stream<engine::Unit> RefreshAccount() { return engine::Done(); }

  // These need the home scene.
  virtual void BuyTicket(const std::string& /*emeraldShopItemId*/) {}
  virtual void OpenNoEmeraldDialog() {}
  virtual void DispLoginBonusSheet(const std::string& /*sheetId*/) {}
  virtual void HideInformation() {}
};
