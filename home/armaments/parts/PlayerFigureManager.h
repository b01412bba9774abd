#pragma once

#include <array>

#include "home/armaments/parts/Armoury.h"
#include "services/icons/EnemyFigureManager.h"

// Shows the hero outside the dungeon, with weapon and shield drawn over the body. It makes its own
// sprites, and names their pictures as the figures of monsters do.
class PlayerFigureManager : public engine::Component {
 public:
  using Animation = EnemyFigureManager::Animation;

  RogueLib::DIRECTION Dir() const { return dir; }
  void SetDir(RogueLib::DIRECTION value);
  Animation Anim() const { return anim; }
  void SetAnim(Animation value);
  int AnimNum() const { return animNum; }  // the frame, from 1
  void SetAnimNum(int value);

  // Slot 0 is the weapon, 1 the shield. The picture is loaded once the stream is subscribed to.
  engine::Stream<engine::Unit> SetArm(int idx, armoury::Arm arm);
  void WearCurrentSet();

  static std::string GetSpriteName(RogueLib::DIRECTION direction, Animation animation, int num) {
    return EnemyFigureManager::GetSpriteName(direction, animation, num);
  }
  static std::string_view DirectionToSpriteName(RogueLib::DIRECTION direction) {
    return EnemyFigureManager::DirectionToSpriteName(direction);
  }

  void OnAwake() override;
  void OnFrame() override;
  void OnLateFrame() override;

  static void Register();

 private:
  engine::Sprite& AddSprite(const std::string& name, int size, int depth);
  void Dress(size_t slot, engine::Ref<engine::Atlas> atlas);

  bool dirty = true;
  view::Sprite mainSprite;
  std::array<view::Sprite, 2> armSprites;
  RogueLib::DIRECTION dir = RogueLib::DIRECTION::NONE;
  Animation anim = Animation::Move;
  int animNum = 0;
  float animCount = 0;  // seconds
  std::array<armoury::Arm, 2> arms;
};
