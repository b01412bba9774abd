#pragma once

#include <optional>
#include <vector>

#include "engine/ui/ParticleEffect.h"
#include "home/armaments/parts/ArmamentSlotsFrame.h"

// The modal frame "ArmamentInfo": one armament in full, with its slots and its lock. The server
// hears of the lock when the frame closes.
class ArmamentInfoManager : public ArmamentSlotsFrame {
 public:
  using Step = WindowManager::Step;
  enum class Mode : int32_t { Normal };

  view::Sprite lockIcon, largeIconSprite, raritySprite;
  std::vector<engine::Ref<engine::ParticleEffect>> effectAuraObjects;  // common, and rare

  // Opens it once the stream is subscribed to, and gives a value when all is over that the player
  // has done there: the account may have changed. `withEffect`: the armament is new to the player.
  static Step Open(armoury::Arm item, bool withEffect, bool viewonly, bool nolockedit);

  void Redraw();
  void CreateEffect(const std::string& effect_name);

  void OnCloseClick();
  void OnLockClick();
  // Armaments are sold from the list: the first only asks, and the second does nothing.
  void OnSellClick();
  void SellArmament(armoury::Arm) {}

  Step OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  Step OnFrameActivate() override;
  Step OnFrameDeactivate() override;
  Step OnFrameFinish() override;

  static void Register();

 private:
  void CreateAbilityInfo(const Ability& ability, size_t slotIdx);
  void ShowAura();
  void RemoveAbility(int32_t slot) override;

  Mode mode = Mode::Normal;
  bool nolockedit = false;
  bool changed = false;  // the lock has been touched
  engine::Ref<engine::ParticleEffect> effectAura;
  armoury::Arm given_;  // the opener's record, which may not be the account's
  std::optional<int32_t> slotToEmpty_;
};
