/*
 * Collects changes to the brave chain during a frame and draws them together at its end. The
 * setters store their value and raise a flag; OnLateFrame takes the flag down and calls Redraw
 * once, however many setters ran. Redraw compares the count with the one it drew last, and from
 * that decides whether the column slides and which clip PlayChange starts. Only the copying of
 * missing sockets happens at once, in SetMaxGuage.
 */
#include "dungeonscene/hud/BraveChainGuage.h"

#include <algorithm>
#include <utility>

#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "services/widgets/Parts.h"

namespace {

constexpr int kSocketPitch = 20;
constexpr int kMostSockets = 30;  // that the screen has room for

}  // namespace

void BraveChainGuage::SetMaxGuage(int value) {
  maxGuage = value;
  changed = true;
  // The layout has the lowest socket; the others are copies of it.
  while (!Balls.empty() && std::ssize(Balls) < std::min(value, kMostSockets)) {
    // The whole socket is copied 20 units above the last one, and the ball is then found in the
    // copy by its name. Sockets are never taken away here: when the maximum falls, Redraw hides
    // the surplus.
    const engine::SceneObject& below = *Balls.back()->Parent();
    const auto place = below.LocalPosition() + engine::Vector3{0, kSocketPitch, 0};
    Balls.emplace_back(parts::Place(below, *below.Parent(), place).Find(Balls.back()->name));
  }
}

void BraveChainGuage::SetGuage(int value) {
  guage = value;
  LastChangedAt = engine::Clock::FrameCount();
  changed = true;
}

void BraveChainGuage::SetAttackBonus(float value) {
  attackBonus = value;
  changed = true;
}

void BraveChainGuage::SetBraveEnabled(bool value) {
  braveEnabled = value;
  changed = true;
}

void BraveChainGuage::Show() { shown = changed = true; }

void BraveChainGuage::OnLateFrame() {
  if (std::exchange(changed, false)) Redraw();
}

void BraveChainGuage::Redraw() {
  LabelAttack->SetText("+" + std::to_string(parts::Percent(attackBonus)));
  // A maximum of 5 gives 5 * 20 + 140 = 240; one of 40 is held at 30 and gives 740.
  BraveFrame->SetHeight(std::clamp(maxGuage, 0, kMostSockets) * kSocketPitch + 140);
  for (int i = 0; i < std::ssize(Balls); ++i) {
    Balls[i]->Parent()->SetActive(i < maxGuage);
    Balls[i]->SetActive(i < guage);
    parts::Part<engine::AlphaTween>(*Balls[i], "Sprite(BackLight)").PlayForward();
  }

  const bool isAsked = std::exchange(shown, false);
  // prevGuage starts at -1, so the first redraw counts as a change even when the count is 0.
  if (isAsked || guage != prevGuage) {
    parts::Part<engine::PositionTween>(*Container).Play(isAsked || guage != 0);
  }
  if (guage != prevGuage) PlayChange();
  prevGuage = guage;
}

void BraveChainGuage::PlayChange() {
  // The order decides: with a maximum of 5, going from 4 to 5 plays the Max clip, 5 to 4 MaxEnd, 2
  // to 3 Change, and 3 to 2 nothing.
  const char* clip = guage == maxGuage       ? "Animation(BraveChainGaugeMax)"
                     : prevGuage == maxGuage ? "Animation(BraveChainGaugeMaxEnd)"
                     : prevGuage < guage     ? "Animation(BraveChainGaugeChange)"
                                             : nullptr;
  if (clip) parts::Part<engine::ClipPlayer>(Owner()).Play(clip);
}

void BraveChainGuage::Register() {
  using C = BraveChainGuage;
  engine::Registry::Class<C, engine::Component>("BraveChainGuage")
      .ForScripts()
      .Fields<&C::Container, &C::LabelAttack, &C::BraveFrame, &C::Balls, &C::LastChangedAt>()
      .Property<&C::MaxGuage, &C::SetMaxGuage>("MaxGuage")
      .Property<&C::Guage, &C::SetGuage>("Guage")
      .Property<&C::AttackBonus, &C::SetAttackBonus>("AttackBonus")
      .Property<&C::BraveEnabled, &C::SetBraveEnabled>("BraveEnabled")
      .Operations<&C::Show>();
}
