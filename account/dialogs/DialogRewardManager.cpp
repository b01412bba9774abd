/*
 * Puts the picture and the name of a present into the dialog and then lets a script hook work on
 * it. There are two ways out: one goes through DialogManager, the other only plays a sound and
 * deactivates the object.
 */
#include "account/dialogs/DialogRewardManager.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/tables/meta/PresentAction.h"
#include "services/screens/DialogManager.h"
#include "services/sound/SoundManager.h"

void DialogRewardManager::SetReward(std::shared_ptr<UserRecords::Present> present) {
  if (!present) throw engine::Error("there is no present to show");
  prst = std::move(present);
  // Without display info the sprite and the label keep what they had; the hook below runs either
  // way.
  if (const auto reward = prst->ActionInfo().GetDisplayInfo()) {
    spriteReward->SetAtlas(reward->atlas);
    spriteReward->SetSpriteName(reward->spriteName);
    labelReward->SetText(reward->itemName);
  }
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnSetReward", {&Owner()});
}

void DialogRewardManager::OnClose() { DialogManager::Close(); }

void DialogRewardManager::OnCloseDeactive() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
}

void DialogRewardManager::Register() {
  using Self = DialogRewardManager;
  engine::Registry::Class<Self, FrameWindowBase>("DialogRewardManager")
      .ForScripts()
      .Fields<&Self::spriteReward, &Self::labelReward, &Self::prst>()
      .Operations<&Self::SetReward, &Self::OnClose, &Self::OnCloseDeactive>();
}
