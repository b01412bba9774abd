#pragma once

// Components on the roots of effects that point somewhere. The root of one that flies also has a
// PositionTween and a SelfDestroyer. Points are units of its parent; it flies eleven cells a
// second. Operations that return a time return that until it is gone.

#include <vector>

#include "engine/object/SceneObject.h"
#include "masterdata/tables/dungeon/DIRECTION.h"

// A table has a row for each direction, clockwise from the north. A missing row is all 0.
using ByDirection = std::vector<engine::Vector3>;
engine::Vector3 EntryOf(const ByDirection& table, int row);
void SetFirstSpriteDepth(engine::SceneObject& object, int depth);

class DirectedEffect : public engine::Component {
 public:
  using DIRECTION = RogueLib::DIRECTION;

  engine::Ref<engine::SceneObject> effectPrefab;
  ByDirection effectPos;  // where it goes without a target
  ByDirection effectRot;

  static void Register();

 protected:
  static constexpr int kBehindHero = 9;
  static int Row(DIRECTION direction);
  static bool IsNorthward(int row) { return row == 0 || row == 1 || row == 7; }

  engine::SceneObject& AddTurned(const engine::SceneObject& original, int row,
                                 engine::Vector3 position = {}, float moreDegrees = 0);
  // These set the flight up. It begins after `windUp`, and `unseen` appears with it.
  float Aim(engine::Vector3 from, engine::Vector3 to, float windUp);
  float AimOrGoStraight(int row, engine::Vector3 from, engine::Vector3 to, float windUp);
  void Launch(float windUp, engine::Ref<engine::SceneObject> unseen);
};

// An arrow or a magic bolt. The target (0, 0) is none.
class EffectArrowManager : public DirectedEffect {
 public:
  engine::Ref<engine::SceneObject> arrowPrefab, effectMagicPrefab;
  ByDirection effectAdjustPos, effectMagicAdjustPos;  // of the trail

  float Fire(DIRECTION direction, float from_x, float from_y, float to_x, float to_y,
             bool is_magic);
};

class EffectItemThrow : public DirectedEffect {
 public:
  static constexpr float kWindUp = 0.3f;

  engine::Ref<engine::SceneObject> itemPrefab;

  float Throw(DIRECTION direction, int item_excel_id, float from_x, float from_y, float to_x,
              float to_y);
};

class EffectFireBallManager : public DirectedEffect {
 public:
  float Fire(DIRECTION direction, float from_x, float from_y, float to_x, float to_y);
};

class EffectMagicBallManager : public DirectedEffect {
 public:
  void Shot(DIRECTION direction);
};

// It stays; its template carries an EffectManager.
class EffectFireBreathManager : public DirectedEffect {
 public:
  void Breath(DIRECTION direction);
};
