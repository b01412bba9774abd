/*
 * Puts a copy of a template on a struck figure and sets it going. A number gets its colours from
 * the element of the damage, its clip from the kind of amplification and a short tween upwards; a
 * miss gets just a place and a depth.
 */
#include "dungeonscene/figures/DamageNumbers.h"

#include "dungeonscene/hud/labels/DispNumber.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/ui/Widget.h"
#include "masterdata/TavrolinUtil.h"
#include "services/widgets/Parts.h"

void ShowDamageNumber(engine::SceneObject& figure, const engine::SceneObject& numberTemplate,
                      const RogueLib::DamageInfo& damage, float rise, bool flashes) {
  const engine::Vector3 start = numberTemplate.LocalPosition();
  engine::SceneObject& object = parts::Place(numberTemplate, figure, start, parts::kPlainSize);
  auto& number = object.GetOrAdd<DispNumber>();
  const auto [body, outline] = TavrolinUtil::GetElementFontColors(damage.Element);
  number.SetNumber(damage.Num());
  number.SetColor(body.r, body.g, body.b, body.a, outline.r, outline.g, outline.b, outline.a);
  number.EnableFlash = flashes;

  // The attribute is asked first, so damage amplified by both attribute and element plays
  // "AnimationDamageNumberAmplified".
  const char* style = damage.IsAmplifiedByAttribute ? "Amplified"
                      : damage.IsAmplifiedByElement ? "Good"
                                                    : "Normal";
  object.GetOrAdd<engine::ClipPlayer>().Play(std::string("AnimationDamageNumber") + style);
  // The tween takes an end point and not a distance: from a start at y 40, a rise of 30 ends at
  // 70.
  engine::Tween::Begin<engine::PositionTween>(object, 0.2f, start + engine::Vector3{0, rise, 0});
}

void ShowMiss(engine::SceneObject& figure, const engine::SceneObject& numberTemplate,
              const engine::SceneObject& missTemplate) {
  engine::SceneObject& miss =
      parts::Place(missTemplate, figure, numberTemplate.LocalPosition(), parts::kPlainSize);
  // A miss template without this child is shown with the depths it came with.
  if (engine::SceneObject* word = miss.Find("Sprite0"))
    word->GetOrAdd<engine::Widget>().SetDepth(50);
}
