/*
 * Answers the buttons of the armament hub, mostly by playing a sound and pushing another frame by
 * its address. The two merge buttons take a detour through a list, whose callback adds the id of
 * the chosen armament to the next address. The hero's figure is dressed anew whenever the frame is
 * activated.
 */
#include "home/armaments/box/ArmamentTopManager.h"

#include "account/Armament.h"
#include "engine/object/Registry.h"
#include "home/armaments/box/ArmamentListManager.h"
#include "home/controller/HomeManager.h"
#include "services/sound/SoundManager.h"

namespace {

void GoToFrame(const std::string& url) {
  SoundManager::PlaySE("button_on");
  WindowManager::PushFrame(url);
}

// The list stays below the next frame, so the player can come back and choose another.
void ChooseMergeBase(const std::string& listUrl, const std::string& nextUrl) {
  SoundManager::PlaySE("button_on");
  // The next address is copied into the callback, which can then outlive the arguments of this
  // function. The id goes at the very end, so nextUrl has to stop right after its "=": base 42
  // gives "ArmamentMergeList?baseid=42".
  ArmamentListManager::Choose(listUrl, [nextUrl](const armoury::Arm& base) {
    WindowManager::PushFrame(nextUrl + std::to_string(base->Id));
  });
}

}  // namespace

WindowManager::Step ArmamentTopManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  armoury::SetHeader(*opt, "System:ARMAMENT_TOP_TITLE", "System:FRIEND_TOP_INFO");
  return engine::Done();
}

WindowManager::Step ArmamentTopManager::OnFrameActivate() {
  // Done here and not in OnFrameStart, so that the figure follows the current set at each
  // activation.
  Redraw();
  return engine::Done();
}

void ArmamentTopManager::OnEquipClick() { GoToFrame("ArmamentEquip"); }
void ArmamentTopManager::OnListClick() { GoToFrame("ArmamentList?mode=view"); }
void ArmamentTopManager::OnSellClick() { GoToFrame("ArmamentList?mode=sell"); }
void ArmamentTopManager::OnLeftClick() { SoundManager::PlaySE("button_on"); }

void ArmamentTopManager::OnMergeClick() {
  ChooseMergeBase("ArmamentList?mode=mergebase&disablemaxlevel=1", "ArmamentMergeList?baseid=");
}

void ArmamentTopManager::OnMergeAbilityClick() {
  ChooseMergeBase("ArmamentList?mode=mergebase", "ArmamentMerge?id=");
}

void ArmamentTopManager::OnSwitchToVornClick() {
  SoundManager::PlaySE("button_on");
  view::Home().OpenMonsterMenu();
}

void ArmamentTopManager::Register() {
  using C = ArmamentTopManager;
  engine::Registry::Class<C, FrameWindowBase>("ArmamentTopManager")
      .Fields<&C::player>()
      .Operations<&C::Redraw, &C::OnEquipClick, &C::OnListClick, &C::OnMergeClick,
                  &C::OnMergeAbilityClick, &C::OnSellClick, &C::OnLeftClick, &C::OnRightClick,
                  &C::OnSwitchToVornClick>();
}
