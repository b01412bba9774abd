/*
 * Draws a party's hit points as a bar and as a text such as "120/300". The setters store their
 * number and call UpdateGueage, which draws only if the value differs from the one last drawn.
 */
#include "partybattle/scene/hud/PVPPartyHitPointGuage.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "partybattle/scene/hud/UIProgressBar2.h"
#include "services/widgets/Parts.h"

void PVPPartyHitPointGuage::OnAwake() {
  progressBar = Owner().Get<UIProgressBar2>();
  labelHitPoint = parts::Find<engine::Label>(Owner(), "Label(HitPoint)");
  now_value = -1;
}

// The -1 makes the first value draw even if it equals the last one shown, and the highest value
// starts over for the new battle.
void PVPPartyHitPointGuage::Initialize(int most, int nowValue) {
  now_value = -1;
  maxValue = most;
  highestValue = 0;
  SetValue(nowValue);
}

void PVPPartyHitPointGuage::SetMaxValue(int points) {
  maxValue = points;
  UpdateGueage();
}

void PVPPartyHitPointGuage::SetValue(int points) {
  value = points;
  highestValue = std::max(highestValue, points);
  UpdateGueage();
}

void PVPPartyHitPointGuage::UpdateGueage() {
  if (!progressBar || value == now_value) return;
  now_value = value;
  // With a maximum of 300 and a start at 450 the bar is full at "450/450"; a fall to 300 then
  // shows "300/450", two thirds, and not a full bar.
  const int end = std::max(maxValue, highestValue);
  progressBar->SetRealValue(parts::Share(float(value), float(end)));
  parts::SetText(labelHitPoint, std::to_string(value) + "/" + std::to_string(end));
}

void PVPPartyHitPointGuage::Register() {
  using C = PVPPartyHitPointGuage;
  engine::Registry::Class<C, engine::Component>("PVPPartyHitPointGuage")
      .ForScripts()
      .Property<&C::MaxValue, &C::SetMaxValue>("MaxValue")
      .Property<&C::Value, &C::SetValue>("Value")
      .Operations<&C::Initialize, &C::UpdateGueage>();
}
