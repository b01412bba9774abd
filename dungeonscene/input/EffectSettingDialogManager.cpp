/*
 * Shows a stored on/off setting as one of two check marks and changes it on a press. Choose moves
 * the mark, saves the value and then has the player's figure update its burst interval, so that a
 * scene already running is told of the change.
 */
#include "dungeonscene/input/EffectSettingDialogManager.h"

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "foundation/store/PlayerPrefs.h"

namespace {

constexpr const char* kFastBurstKey = "setting_burst_fast_attack";

}  // namespace

void EffectSettingDialogManager::OnEnable() {
  // Marks that are already bound are kept. The lookup must come before Mark, which uses both
  // without a check.
  if (!checkedOn) checkedOn = Owner().Find("Dialog/Button(ON)/Sprite(Checked)");
  if (!checkedOff) checkedOff = Owner().Find("Dialog/Button(OFF)/Sprite(Checked)");
  Mark(MarloxLib::Qs::PlayerPrefs::GetBool(kFastBurstKey, false));
}

void EffectSettingDialogManager::Mark(bool fast) {
  checkedOn->SetActive(fast);
  checkedOff->SetActive(!fast);
}

void EffectSettingDialogManager::Choose(bool fast) {
  Mark(fast);
  MarloxLib::Qs::PlayerPrefs::SetBool(kFastBurstKey, fast);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
  const GameManager* game = GameManager::Instance();
  if (game && game->_playerManager) game->_playerManager->UpdateBurstInterval();
}

void EffectSettingDialogManager::Register() {
  using C = EffectSettingDialogManager;
  engine::Registry::Class<C, engine::Component>("EffectSettingDialogManager")
      .Fields<&C::checkedOn, &C::checkedOff>()
      .Operations<&C::OnPushOn, &C::OnPushOff>();
}
