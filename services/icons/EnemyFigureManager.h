#pragma once

// Shows a monster outside the dungeon: one sprite out of the monster's own atlas, which the
// direction, the animation and its frame choose. Walking, it steps by itself.

#include <string>

#include "engine/object/Component.h"
#include "engine/ui/Sprite.h"
#include "masterdata/tables/dungeon/DIRECTION.h"

class EnemyFigureManager : public engine::Component {
 public:
  enum class Animation {
    Move = 0,
    Attack = 1,
    Arrow = 2,
    Damage = 3,
    Down = 4,
    Drink = 5,
    VornGet = 6,
    Read = 7,
    Sleep = 8,
    Wand = 9
  };

  engine::Ref<engine::Sprite> mainSprite;

  RogueLib::DIRECTION Dir() const { return dir; }
  void SetDir(RogueLib::DIRECTION value);
  Animation Anim() const { return anim; }
  void SetAnim(Animation value);
  int AnimNum() const { return animNum; }  // the frame, from 1
  void SetAnimNum(int value);

  int EnemyNo() const { return _enemyNo; }
  void SetEnemyNo(int no);  // 0: none

  static std::string AtlasName(int no);  // "Enemy0012Atlas"
  // "move_BC_1"; animations without directions "damage_1".
  static std::string GetSpriteName(RogueLib::DIRECTION direction, Animation animation, int num);
  static std::string_view DirectionToSpriteName(RogueLib::DIRECTION direction);
  // The direction whose pictures, mirrored, stand in for those of this one.
  static RogueLib::DIRECTION MirrorOf(RogueLib::DIRECTION direction);

  void OnFrame() override;
  void OnLateFrame() override;

  static void Register();

 private:
  void Show(engine::Ref<engine::Atlas> atlas);

  bool dirty = true;
  bool isNew = false;  // the sprite has yet to take the size of its pictures
  RogueLib::DIRECTION dir = RogueLib::DIRECTION::NONE;
  Animation anim = Animation::Move;
  int animNum = 0;
  float animCount = 0;  // seconds
  int _enemyNo = 0;
};
