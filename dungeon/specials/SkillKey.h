#pragma once

// A key that a piece of skill JSON may have, and what may stand there. Every kind lists its keys
// beside its id; the content packer refuses all others.

#include <limits>
#include <string_view>
#include <vector>

namespace RogueLib {

struct SkillKey {
  enum class Form {
    Whole,     // from `least` to `most`
    Number,    // with a fraction or without
    Seconds,   // a number, up to a minute
    Truth,     // true or false
    Text,      // any
    Word,      // one of `words`, in any case unless it `isExact`
    Words,     // one of them, or a list
    Object,    // with `members`
    Factors,   // an object of numbers
    Count,     // "3", or "1~3"
    Element,   // a word of ELEMENT::TYPE
    Kinds,     // what can be guarded against; one or a list
    Answered,  // what "on_revenge" is asked by; one or a list
    Traits,    // races, statuses, properties and driver parameters; one or a list
    Traited,   // an object of numbers by such traits
    Driver,    // the name of a driver parameter
    Effect,    // names of resources and of rows
    Sound,     //
    Message,   //
    ItemCode,  //
    EnemyIds,  // one or a list
    Function,  // of a script
    Picture,   // the name of a sprite
    Movie,     //
    Special,   // a special object, or a list
    Skill,     // a whole skill, as an object or as a text
    Shown,     // the "effect" of a skill

    // Texts in the events of floors.
    Groups,     // a list by commas, in up to `most` groups of `members`: "1,0,-1,0"
    Condition,  // "true", "false" or a comparison
    Setting,    // "name=value"
    Dormant,    // the type of another event, perhaps with "key=value" behind a colon
    Messages,   // codes of texts
    Source,     // a piece of Lua
  };

  std::string_view name;
  Form form = Form::Text;
  bool isNeeded = false;
  bool isText = false;  // also a number or a truth value stands in quotes
  bool isExact = false;
  int least = std::numeric_limits<int>::min();
  int most = std::numeric_limits<int>::max();
  std::vector<std::string_view> words = {};
  std::vector<SkillKey> members = {};

  SkillKey Needed() const {
    SkillKey key = *this;
    key.isNeeded = true;
    return key;
  }
  SkillKey Exact() const {
    SkillKey key = *this;
    key.isExact = true;
    return key;
  }
};

using SkillKeys = std::vector<SkillKey>;

namespace Key {

using Form = SkillKey::Form;

inline SkillKey Of(Form form, std::string_view name) { return {name, form}; }
inline SkillKey Whole(std::string_view name) { return {name, Form::Whole}; }
inline SkillKey Between(std::string_view name, int least, int most) {
  return {.name = name, .form = Form::Whole, .least = least, .most = most};
}
inline SkillKey Chance(std::string_view name) { return Between(name, 0, 100); }
inline SkillKey Cells(std::string_view name) { return Between(name, 0, 99); }
inline SkillKey Number(std::string_view name) { return {name, Form::Number}; }
inline SkillKey Truth(std::string_view name) { return {name, Form::Truth}; }
inline SkillKey Text(std::string_view name) { return {name, Form::Text}; }
inline SkillKey Word(std::string_view name, std::vector<std::string_view> words) {
  return {.name = name, .form = Form::Word, .words = std::move(words)};
}
inline SkillKey Words(std::string_view name, std::vector<std::string_view> words) {
  return {.name = name, .form = Form::Words, .words = std::move(words)};
}
inline SkillKey Effect(std::string_view name, std::vector<std::string_view> otherWords) {
  return {.name = name, .form = Form::Effect, .words = std::move(otherWords)};
}
inline SkillKey Object(std::string_view name, SkillKeys members) {
  return {.name = name, .form = Form::Object, .members = std::move(members)};
}
inline SkillKey Groups(std::string_view name, SkillKeys members) {
  return {.name = name, .form = Form::Groups, .members = std::move(members)};
}

}  // namespace Key
}  // namespace RogueLib
