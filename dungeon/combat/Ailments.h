#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "dungeon/core/commands/Message.h"

namespace RogueLib {

class StatusCounters;

// A status that traps and the fixed effects of enemies lay on the player.
struct Ailment {
  std::string_view name;
  int StatusCounters::*counter;
  Message message;
  bool sparesSleeper;
  bool hasSound;  // when an enemy causes it
  bool isCommon;  // one of those that a protection against "ALL" wards off

  static std::span<const Ailment> All();
  static const Ailment* Find(std::string_view name);

  // `turns` is asked only when the status really begins, since it may draw.
  void Inflict(const std::function<int()>& turns) const;
};

// The names in the plain skills of enemies, "SLEEP,3,HPDRAIN,10".
std::vector<std::string_view> EnemyEffectNames();

}  // namespace RogueLib
