/*
 * Shows a banner for a special kill and lets the rate beside it count up. Display sets the target
 * and asks for the banner, which arrives later through a callback; OnFrame moves the shown number
 * towards the target. Clear fades both out, and the next Display then starts afresh. bonusEffect
 * holds the banner that arrived last, so that a newer one can push it away.
 */
#include "dungeonscene/hud/KillBonusManager.h"

#include <algorithm>
#include <string>

#include "dungeon/player/records/PlayerData.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "engine/frame/Beats.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kLongestChainBanner = 5;

std::string BannerName(int killtype, int chain) {
  // Indexed by killtype, so the order has to match the KILLTYPE values. Only chains carry a
  // length: a chain of 7 gives "KillBonus(5CHAIN)", a multi kill "KillBonus(MULTI)". Types outside
  // the table take its nearest end.
  constexpr const char* kKinds[] = {"NONE",   "NORMAL",   "MULTI",  "CHAIN",
                                    "DANGER", "OVERKILL", "SAMURAI"};
  const bool isChain = killtype == int(RogueLib::PLAYER::DATA::KILLTYPE::CHAIN);
  const std::string length =
      isChain ? std::to_string(std::clamp(chain, 1, kLongestChainBanner)) : "";
  return "KillBonus(" + length + kKinds[std::clamp<int>(killtype, 0, std::size(kKinds) - 1)] + ")";
}

void FadeAway(engine::SceneObject& banner, float seconds) {
  engine::Tween::Begin<engine::AlphaTween>(banner, seconds, 0);
  // The same time as the fade, so the object goes when it has become invisible.
  banner.DestroyAfter(seconds);
}

}  // namespace

void KillBonusManager::OnStart() {
  // Display may have run before the start; its label must not be hidden again.
  if (!IsDisplayed) LabelRate->SetAlpha(0);
}

void KillBonusManager::OnFrame() {
  if (rateNum == 0 || curRateNum == rateNum) return;
  // Five percent a beat: from 100 to 150 takes ten beats. The minimum keeps it from overshooting,
  // and also drops it at once to a target lower than the number shown.
  curRateNum = std::min(rateNum, curRateNum + 5 * float(engine::Beats::Passed()));
  LabelRate->SetText("×" + std::to_string(std::lround(curRateNum)));
}

void KillBonusManager::Display(int killtype, int chain, int rate) {
  if (bonusEffect) {
    engine::Tween::Begin<engine::PositionTween>(*bonusEffect, 0.3f, {0, 80, 0});
    FadeAway(*bonusEffect, 2);
    // Let go here, so that the callback of the next banner does not fade this one a second time.
    bonusEffect = nullptr;
  }
  rateNum = float(rate);
  // Counting starts from 100 only when the rate was hidden; a further kill goes on from the number
  // on show.
  if (!IsDisplayed) {
    IsDisplayed = true;
    curRateNum = 100;
    LabelRate->SetText("×100");
    engine::Tween::Begin<engine::AlphaTween>(LabelRate->Owner(), 1, 1);
  }
  for (engine::ClipPlayer* flourish :
       {LabelRate->Owner().Get<engine::ClipPlayer>(), KillBonusFlash.Get(), BeltFire.Get()}) {
    if (flourish) flourish->Play();
  }

  if (GameEffectCreator* effects = GameEffectCreator::Instance()) {
    // The manager may be gone when the banner arrives, which the captured Ref reveals.
    effects->CreateEffectOnParent(
        BannerName(killtype, chain), &Owner(),
        [self = engine::Ref(this), chain](engine::Ref<engine::SceneObject> banner) {
          if (!self || !banner) return;
          if (self->bonusEffect) FadeAway(*self->bonusEffect, 0.3f);  // both were on their way
          self->bonusEffect = banner;
          engine::SceneObject* number = banner->Find("Container/LabelNum");
          if (number) parts::Part<engine::Label>(*number).SetText(std::to_string(chain));
        });
  }
  // Chains of 0 to 4 play "combo1" to "combo5", and longer ones stay at "combo5".
  SoundManager::PlaySE("combo" + std::to_string(std::clamp(chain, 0, kLongestChainBanner - 1) + 1));
}

void KillBonusManager::Clear() {
  if (!bonusEffect || !IsDisplayed) return;
  FadeAway(*bonusEffect, 1);
  engine::Tween::Begin<engine::AlphaTween>(LabelRate->Owner(), 1, 0);
  IsDisplayed = false;
}

void KillBonusManager::Register() {
  using C = KillBonusManager;
  engine::Registry::Class<C, engine::Component>("KillBonusManager")
      .ForScripts()
      .Fields<&C::LabelRate, &C::KillBonusFlash, &C::BeltFire, &C::IsDisplayed>()
      .Operations<&C::Display, &C::Clear>();
}
