#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "home/armaments/parts/ArmamentDescManager.h"
#include "services/screens/FrameWindowBase.h"
#include "services/widgets/lists/PoolBehavior.h"

// The modal frame "ArmamentMergeEffect?mode=…": plays what the server has made of an armament. The
// screen is locked meanwhile, and a tap hurries it. With "debug" in its address it shows a sample,
// with "fail" as well one that went wrong.
class ArmamentMergeEffectManager : public FrameWindowBase {
 public:
  using Step = WindowManager::Step;
  enum class Mode : int32_t { MergeAbility, Powerup, AppendAbility };
  // The frame's parameter.
  struct Option {
    armoury::Arm Item = nullptr, AfterItem = nullptr;
    armoury::Arm MergeItem = nullptr;  // what was used up, when that is an armament
    int32_t AppendAbilityIndex = 0;
  };

  view::Object background;  // above the rows; it places them
  view::Label afterName, afterStatus;
  view::Sprite largeIcon, mergeLargeIcon;
  engine::Ref<ArmamentDescManager> armDesc;
  engine::Ref<PoolBehavior> normalAbilityBase, nativeAbilityBase, noneAbilityBase, blankAbilityBase,
      sealedAbilityBase;
  view::Object closeButton;  // shown when all has been played

  void Redraw();
  void OnCloseClick();

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  Step OnFrameActivate() override;
  void OnAwake() override;

  static void Register();

 private:
  Option Sample() const;
  engine::SceneObject& CreateAbilityInfo(const Ability& ability, const Ability& after);

  engine::Routine Animate();
  engine::Routine AnimateMergeAbility();
  engine::Routine AnimateAppendAbility();
  engine::Routine AnimatePowerup();

  Mode mode = Mode::MergeAbility;
  bool isDebug = false, isFail = false;
  armoury::Arm item, afterItem, mergeItem;
  size_t appendAbilityIndex = 0;
  std::vector<view::Object> abilityInfoObjects;  // by slot
};
