/*
 * Fills in the banner and plays its clip, whose events call back into this component: one adds the
 * "VS" effect, the other tells the controller that the battle may start. The texts and plates can
 * be set before StartAnimation makes the object active.
 */
#include "partybattle/scene/hud/OpeningAnimation.h"

#include "dungeonscene/effects/GameEffectCreator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "partybattle/scene/PVPManager.h"
#include "services/widgets/Parts.h"

void OpeningAnimation::SetTitle(const std::string& title) {
  parts::SetText(battleTitleText, title);
}

void OpeningAnimation::SetPlayerName(const std::string& name1, const std::string& name2) {
  parts::SetText(labelPlayer1, name1);
  parts::SetText(labelPlayer2, name2);
}

void OpeningAnimation::SetGradeName(const std::string& name1, const std::string& name2) {
  parts::SetText(labelGrade1, name1);
  parts::SetText(labelGrade2, name2);
}

void OpeningAnimation::SetPlate(int plate1, int plate2) {
  // Plates count from 0 and the sprites from 1, so plate 0 shows "pvp_banner_player_1". A missing
  // sprite is passed over.
  for (const auto& [sprite, plate] : {std::pair(spritePlate1, plate1), {spritePlate2, plate2}}) {
    if (sprite) sprite->SetSpriteName("pvp_banner_player_" + std::to_string(plate + 1));
  }
}

void OpeningAnimation::StartAnimation() {
  auto* clip = Owner().Get<engine::ClipPlayer>();
  // Without a clip no event would ever come and the battle would wait for good, so it is started
  // at once.
  if (!clip) return OnStartBattle();
  clip->Stop();
  Owner().SetActive(true);
  clip->Play();
}

void OpeningAnimation::OnDispVS() {
  if (GameEffectCreator* effects = GameEffectCreator::Instance()) {
    effects->CreateEffectOnParent("Effect174_PvpVS", &Owner());
  }
}

void OpeningAnimation::OnStartBattle() {
  // Outside the scene of party battles there is no controller to tell, and the event has no
  // effect.
  if (PVPManager* scene = PVPManager::GetPVPInstance()) scene->OnStartBattle();
}

void OpeningAnimation::Register() {
  using C = OpeningAnimation;
  engine::Registry::Class<C, engine::Component>("OpeningAnimation")
      .Fields<&C::battleTitleText, &C::labelPlayer1, &C::labelPlayer2, &C::labelGrade1,
              &C::labelGrade2, &C::spritePlate1, &C::spritePlate2>()
      .Operations<&C::SetTitle, &C::OnDispVS, &C::OnStartBattle>();
}
