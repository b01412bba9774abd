#pragma once

#include "dungeon/specials/SkillKey.h"
#include "foundation/json/JsonFwd.h"
#include "tools/pack/checks/Place.h"

namespace Packing {

// Holds the JSON of one place against the keys that the game reads there.
class SkillCheck {
 public:
  using Keys = RogueLib::SkillKeys;

  SkillCheck(const Content& content, Place place) : content_(content), place_(std::move(place)) {}

  // `more` are the keys that this kind of place has beside the usual ones.
  void Skill(const Json& skill, const Keys& more = {}) const;
  void AskedSpecials(const Json& specials, const Keys& more) const;  // without a skill around them
  void Passive(const Json& events) const;
  void PlainPassive(std::string_view type, std::string_view words) const;
  void PlainEnemySkill(std::string_view text) const;
  void ItemParam(const Json& param) const;
  void Object(const Json& object, const Keys& keys) const;

  void DriverParams(std::string_view list) const;  // "BOSS,HP_UP:20"
  void Element(std::string_view word) const;

 private:
  void Special(const Json& special, const Keys& more, bool isAsked) const;
  void ItemCommand(const Json& command) const;
  void Shown(const Json& entry) const;
  void Value(const RogueLib::SkillKey& key, const Json& value) const;
  void Word(const RogueLib::SkillKey& key, const std::string& word) const;
  void Groups(const RogueLib::SkillKey& key, const std::string& list) const;
  void Dormant(std::string_view text) const;
  void DriverKey(std::string_view key) const;
  void Trait(std::string_view word) const;

  const Content& content_;
  const Place place_;
};

}  // namespace Packing
