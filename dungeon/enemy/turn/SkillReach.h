#pragma once

#include <memory>
#include <string_view>

#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class EnemyClass;
class Special;

// Whom an enemy's skill would find if it turned toward a cell. It hopes that the skill pierces,
// unless it has "NotPIERCE"; the skill that it then uses is the one as written.
class SkillReach {
 public:
  // With `anyDirection` a straight skill is tried along all eight lines. May draw.
  SkillReach(EnemyClass& enemy, std::string_view skillJson, const POINT& toward, bool anyDirection);

  bool IsValid() const { return special_ != nullptr; }  // else the log says what is wrong
  bool IsOnItself() const;
  std::string_view TargetWord() const;  // the skill's "target"; empty without one
  bool Finds(const POINT& cell) const;
  const Special& Aimed() const { return *special_; }

 private:
  std::shared_ptr<Special> special_;
};

}  // namespace RogueLib
