#pragma once

#include <map>
#include <string>
#include <vector>

#include "dungeon/specials/SpecialUtil.h"
#include "engine/system/Log.h"
#include "tests/dungeon/support/TestRun.h"

namespace RogueLib {

// The lines of the log during its life.
class LogLines {
 public:
  LogLines();
  ~LogLines() { engine::Log::RemoveListener(listener_); }
  std::vector<std::string> Take();

 private:
  std::vector<std::string> lines_;
  int listener_;
};

// The player, who looks east, enemy a next to him, who looks at him, and enemy b three cells away.
// All have 100 hit points. There is a second room to be teleported to.
class SkillStage : public TestRun {
 public:
  void Begin();

  EnemyClass* a = nullptr;
  EnemyClass* b = nullptr;

  std::shared_ptr<Special> Build(const std::string& skill);
  void Use(const CharacterData& caster, const std::string& skill);

  // What differs from the last Remember, by name: "a.hp=70 p.poison=3". Cells count from where the
  // player began; a jump to the other room is "away".
  void Remember() { remembered_ = Facts(); }
  std::string Changes() const;

 private:
  std::map<std::string, std::string> Facts() const;

  std::map<std::string, std::string> remembered_;
};

}  // namespace RogueLib
