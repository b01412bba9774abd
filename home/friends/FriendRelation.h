#pragma once

#include <functional>

#include "account/FriendInfo.h"
#include "engine/object/Ref.h"

// Changes the relation with another player, and tells how it went. `told` runs when the player has
// closed that notice, unless `life` has ended.
class FriendRelation {
 public:
  using Life = engine::Ref<engine::Object>;
  using Told = std::function<void()>;

  static void Ask(int32_t id, Life life, Told told);
  static void Accept(int32_t id, Life life, Told told);
  static void End(int32_t id, Master::FriendStatus status, Life life, Told told);
};
