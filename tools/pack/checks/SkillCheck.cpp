/*
 * Compares the JSON and the short word lists of skills, passives, enemies and items with the
 * tables of keys that the game reads. Object is the centre: it looks each name up in a list of
 * keys and hands the value to Value. Value tests the form and goes on from there, into nested
 * objects, specials and skills, or down to Word for a single word. So these methods call each
 * other as deep as the data is nested. Faults go to one Place; what is thrown instead is left to
 * the caller's Try.
 */
#include "tools/pack/checks/SkillCheck.h"

#include "dungeon/combat/Ailments.h"
#include "dungeon/combat/PassiveEvents.h"
#include "dungeon/core/characters/ElementType.h"
#include "dungeon/enemy/DriverKeys.h"
#include "dungeon/map/events/EventLanguage.h"
#include "dungeon/map/events/EventText.h"
#include "dungeon/specials/SkillJson.h"
#include "dungeon/specials/SpecialRegistry.h"
#include "dungeon/specials/SpecialScope.h"
#include "dungeon/specials/items/SpecialItem.h"
#include "engine/script/LuaState.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"

namespace Packing {
namespace {

using RogueLib::SkillJson;
using RogueLib::SkillKey;
using RogueLib::SpecialRegistry;
using Form = SkillKey::Form;

// Of two keys with one name the first counts.
SkillCheck::Keys Joined(SkillCheck::Keys keys, const SkillCheck::Keys& more) {
  // Callers put the keys of their own case first, so that these override the general ones.
  keys.insert(keys.end(), more.begin(), more.end());
  return keys;
}

template <class Rows>
Words NamesOf(const Rows& rows) {
  Words names;
  for (const auto& row : rows) names.push_back(row.name);
  return names;
}

template <class Kinds>
Words IdsOf(const Kinds& kinds) {
  Words ids;
  for (const auto& kind : kinds)
    ids.insert(ids.end(), kind.listed.keys.begin(), kind.listed.keys.end());
  return ids;
}

// The result points into `kinds`, which must outlive it; null means that none lists the id. A kind
// may have several ids.
template <class Kinds>
const SkillCheck::Keys* KeysOf(const Kinds& kinds, std::string_view id) {
  for (const auto& kind : kinds) {
    if (std::ranges::count(kind.listed.keys, id) > 0) return &kind.keys;
  }
  return nullptr;
}

// Tries each number below `count` and keeps those that have a name. Element passes the number of
// elements instead, to suggest elements alone.
Words AttackKindWords(int count = 256) {
  Words words;
  for (int i = 0; i < count; ++i) {
    const auto word = RogueLib::ELEMENT::Element::GetName(static_cast<RogueLib::ELEMENT::TYPE>(i));
    if (!word.empty()) words.push_back(word);
  }
  return words;
}

// A special is answered by its id, "sleep" as SLEEPMAGIC, or by the "protect_type" of its skill.
std::vector<std::string> AnsweredWords() {
  std::vector<std::string> words = {"MISSILE"};
  for (const std::string_view id : IdsOf(SpecialRegistry::Kinds())) {
    words.push_back(AsciiUpper(id) + "MAGIC");
  }
  return words;
}

// The test comes first because a missing key of a constant object may not be read with []. On what
// is no object `contains` is false, so null gives an empty text.
std::string MemberText(const Json& object, const char* key) {
  return object.contains(key) ? SkillJson::TextOf(object[key]) : "";
}

// Also "true" in quotes, and 1.
std::optional<bool> TruthOf(const Json& value) {
  try {
    return MarloxLib::Qs::JsonUtil::Deserialize<bool>(value);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

bool IsNumberByName(const Json& value) {
  return value.is_object() && std::ranges::all_of(value, &Json::is_number);
}

// A number, or a name as it was set: without blanks around it, and without another comparison.
bool IsOperand(std::string_view text) {
  // In "a==1==2" the right side is "1==2", which fails here for its second comparison; the blank
  // in "a ==1" makes the left side fail.
  return ToInt32(text) ||
         (!text.empty() && Trim(text) == text && text.find_first_of("!<=>&|") == text.npos);
}

bool IsCondition(std::string_view text) {
  if (EqualIgnoringCase(text, "true") || EqualIgnoringCase(text, "false")) return true;
  const size_t sign = text.find_first_of("!<=>");
  if (sign == text.npos) return false;
  // For "hp>=3" the sign is at 2 and '=' follows, so the sides are "hp" and, from 4 on, "3". For
  // "hp<3" the right side begins at 3.
  const bool orEqual = text.substr(sign + 1).starts_with('=');
  // A single '<' or '>' compares, but a single '=' or '!' does not: "a=1" is refused.
  if (!orEqual && text[sign] != '<' && text[sign] != '>') return false;
  return IsOperand(text.substr(0, sign)) && IsOperand(text.substr(sign + (orEqual ? 2 : 1)));
}

// "a+=1" and "a==1" would set something else.
bool IsSetting(std::string_view text) {
  const std::vector<std::string_view> nameAndValue = Split(text, "=");
  const std::string_view name = Trim(nameAndValue.front());
  // "a==1" splits into three parts; "a+=1" into two, but its name ends with '+'. The test for an
  // empty name must come before back().
  return nameAndValue.size() == 2 && !name.empty() &&
         std::string_view("+-*/%!<>").find(name.back()) == name.npos;
}

// What a value must be, when it is not; else empty.
std::string Misfit(const SkillKey& key, const Json& value) {
  // Several forms below go through TextOf and would take a bare number; a key with `isText` must
  // have a string, whatever its form.
  if (key.isText && !value.is_string()) return "a text in quotes";
  switch (key.form) {
    case Form::Condition:
      return IsCondition(SkillJson::TextOf(value)) ? ""
                                                   : "true, false or a comparison as in 'a==1'";
    case Form::Setting:
      return IsSetting(SkillJson::TextOf(value)) ? "" : "a name and its value, as in 'a=1'";
    case Form::Whole: {
      const std::optional<int> number = ToInt32(SkillJson::TextOf(value));
      if (!number) return "a whole number";
      if (*number >= key.least && *number <= key.most) return "";
      return "a number from " + std::to_string(key.least) + " to " + std::to_string(key.most);
    }
    case Form::Number:
      return ToFloat(SkillJson::TextOf(value)) ? "" : "a number";
    case Form::Seconds: {  // milliseconds would hold the turn up for minutes
      const std::optional<float> seconds = ToFloat(SkillJson::TextOf(value));
      return seconds && *seconds <= 60 ? "" : "a time in seconds, up to 60";
    }
    case Form::Truth:
      return TruthOf(value) ? "" : "true or false";
    case Form::Count:
      return RogueLib::SpecialItem::BoundsOf(SkillJson::TextOf(value)) ? "" : "a count, or 1~3";
    case Form::Factors:
    case Form::Traited:
      return IsNumberByName(value) ? "" : "an object of numbers";
    case Form::Word:
    case Form::Element:
      return value.is_primitive() ? "" : "one word";
    // The other forms have no test here; Value and Word go on with them.
    default:
      return "";
  }
}

}  // namespace

void SkillCheck::Object(const Json& object, const Keys& keys) const {
  if (!object.is_object()) return place_.Report("an object is needed, not " + object.dump());
  for (const auto& [name, value] : object.get_ref<const Json::object_t&>()) {
    // An unknown key is reported and left, as there is no form to test its value by.
    if (!place_.Expect("key", name, NamesOf(keys))) continue;
    Value(*std::ranges::find(keys, name, &SkillKey::name), value);
  }
  for (const SkillKey& key : keys) {
    if (key.isNeeded && !object.contains(key.name)) {
      place_.Report("the key '" + std::string(key.name) + "' is missing");
    }
  }
}

void SkillCheck::Skill(const Json& skill, const Keys& more) const {
  Object(skill, Joined(more, SpecialRegistry::KeysOfSkills()));
  // Object has reported it already; `value` below would throw on anything but an object.
  if (!skill.is_object()) return;
  // A missing 'special', or a list of them, gives an empty type and passes the next test.
  const std::string type = AsciiLower(MemberText(skill.value("special", Json()), "type"));
  if (skill.contains("next") && (type == "breakdownwall" || type == "breakdownrockwall")) {
    place_.Report("digging ends a skill: its 'next' never happens");
  }
  if (skill.contains("enemyId")) return;  // whose target is named
  const std::string scope = MemberText(skill, "scope");
  // Reach is a range above 0 or a true 'center'. A range that is missing or no number counts as 0
  // here.
  const bool hasReach = ToInt32(MemberText(skill, "range")).value_or(0) > 0 ||
                        TruthOf(skill.value("center", Json(false))).value_or(false);
  if (RogueLib::SpecialScope::NeedsRange(scope) && !hasReach) {
    place_.Report("the scope '" + scope + "' reaches nothing without a 'range'");
  }
}

void SkillCheck::AskedSpecials(const Json& specials, const Keys& more) const {
  for (const Json& special : SkillJson::Entries(&specials)) Special(special, more, true);
}

// Skills have their types in any case; those that are asked by themselves, as they are written.
void SkillCheck::Special(const Json& special, const Keys& more, bool isAsked) const {
  const std::string type = MemberText(special, "type");
  if (type.empty()) return place_.Report("the key 'type' is missing");
  // "Sleep" is looked up as "sleep" in a skill, but as "Sleep" when asked, and then only that
  // exact spelling is found.
  const std::string id = isAsked ? type : AsciiLower(type);
  const auto moreTypes = std::ranges::find(more, "type", &SkillKey::name);
  const Keys* own = KeysOf(SpecialRegistry::Kinds(), id);
  const bool isScripted = !own && content_.ScriptsMention("Specials." + id);
  if (type == "lua" || isScripted) {  // a script reads what keys it likes
    const std::string function = "Specials." + MemberText(special, "lua_type");
    if (!isScripted && !content_.ScriptsMention(function))
      place_.Report("no script has " + function);
  } else if (own) {
    Keys keys = Joined(Joined(more, *own), SpecialRegistry::KeysOfAllKinds());
    // An optional 'type' from `more` would come first and judge the type by its own words. Once it
    // is gone, a needed one has to remain in the lists, or Object would call 'type' unknown.
    std::erase_if(keys, [](const SkillKey& key) { return key.name == "type" && !key.isNeeded; });
    Object(special, keys);
  } else if (moreTypes != more.end() && std::ranges::count(moreTypes->words, type) > 0) {
    // The type is none of the registry's but one that the caller's keys list themselves. Here the
    // 'type' key of `more` stays, as it holds those words.
    Object(special, Joined(more, SpecialRegistry::KeysOfAllKinds()));
  } else {
    place_.Expect("effect", type, IdsOf(SpecialRegistry::Kinds()));
  }
}

void SkillCheck::Passive(const Json& events) const {
  // The types ENCHANT and COUNTER have one skill, and no event.
  if (events.contains("special")) return Skill(events, {RogueLib::Key::Truth("for_dead")});
  const std::vector<RogueLib::PassiveEvent>& known = RogueLib::PassiveEvents();
  // What is no object makes get_ref throw, for the caller to catch.
  for (const auto& [name, entry] : events.get_ref<const Json::object_t&>()) {
    if (!place_.Expect("event", name, NamesOf(known))) continue;
    const RogueLib::PassiveEvent& event =
        *std::ranges::find(known, name, &RogueLib::PassiveEvent::name);
    event.isSkill ? Skill(entry, event.keys) : AskedSpecials(entry, event.keys);
  }
}

// "BIND:100,SLOW:40". What only announces itself (MAP) needs no words.
void SkillCheck::PlainPassive(std::string_view type, std::string_view words) const {
  if (words.empty() || type == "MAP") return;
  const std::vector<RogueLib::PassiveWords>& plain = RogueLib::PlainPassives();
  // A type fits by its whole name or, where the entry allows kinds, by having that name somewhere
  // in it.
  const auto own = std::ranges::find_if(plain, [&](const RogueLib::PassiveWords& one) {
    return one.type == type || (one.withKinds && type.find(one.type) != type.npos);
  });
  // The words of the first entry are accepted with each type, so the table must not be empty.
  Words known = plain.front().words;
  const auto add = [&](const Words& more) { known.insert(known.end(), more.begin(), more.end()); };
  if (own != plain.end()) add(own->words);
  if (own != plain.end() && own->withKinds) add(AttackKindWords());
  for (const std::string_view item : Split(words, ",")) {
    // From "BIND:100" only "BIND" is compared; the number is not tested.
    const std::string_view word = Trim(item.substr(0, item.find(':')));
    // With an entry for the type, the word is judged against the list. Without one, only the
    // common words pass, and the report names the type as well, since that may be what is
    // misspelt.
    if (own != plain.end() || std::ranges::count(known, word) > 0) {
      place_.Expect("word", word, known);
      continue;
    }
    Words types;
    for (const RogueLib::PassiveWords& one : plain) types.push_back(one.type);
    place_.Report("'" + std::string(word) + "' does nothing with the type '" + std::string(type) +
                  "'" + DidYouMean(type, types));
  }
}

// "SLEEP,3,HPDRAIN,10", or one of the enemies' own: "SHOTARROW,70", "STEALITEM".
void SkillCheck::PlainEnemySkill(std::string_view text) const {
  if (text.empty() || content_.ScriptsMention(text)) return;
  const Words alone = {"STEALITEM", "STEALGOLD", "BOMB", "DRAGON", "ARCHER"};
  if (std::ranges::count(alone, Trim(text)) > 0) return;
  Words known = RogueLib::EnemyEffectNames();
  known.insert(known.end(), {"SHOTARROW", "DRAGONBLESS"});
  known.insert(known.end(), alone.begin(), alone.end());
  const std::vector<std::string_view> pieces = Split(text, ",");
  // Names stand at even places, each with its number behind it: in "SLEEP,3,HPDRAIN,10" at 0 and
  // 2. In "SLEEP,3,HPDRAIN" the last has none, as 2 + 1 is the size.
  for (size_t i = 0; i < pieces.size(); i += 2) {
    const std::string name(Trim(pieces[i]));
    if (!place_.Expect("effect", name, known)) continue;
    if (i + 1 == pieces.size() || !ToInt32(pieces[i + 1]))
      place_.Report("behind " + name + " stands a number, as in " + name + ",3");
  }
}

// A skill, what the item does at its events, and bonuses and properties, which have readers of
// their own.
void SkillCheck::ItemParam(const Json& param) const {
  const Keys skillKeys = SpecialRegistry::KeysOfSkills();
  const Words names = NamesOf(skillKeys);
  // The keys of a skill are sorted out first, so that Skill does not report bonuses and properties
  // as unknown.
  Json skill = Json::object();
  for (const auto& [name, value] : param.get_ref<const Json::object_t&>()) {
    if (std::ranges::count(names, name) > 0) {
      skill[name] = value;
    } else {
      place_.Suspect("key", name, names);
    }
  }
  // Other keys of skills, without a scope or a special, are not judged as a skill, and its needed
  // keys are not asked for.
  if (skill.contains("scope") || skill.contains("special")) Skill(skill);
  if (!param.contains("action")) return;
  for (const auto& [event, action] : param["action"].get_ref<const Json::object_t&>()) {
    place_.Expect("event", event,
                  {RogueLib::SpecialItem::kEvents.begin(), RogueLib::SpecialItem::kEvents.end()});
    for (const Json& command : SkillJson::Entries(&action)) ItemCommand(command);
  }
}

void SkillCheck::ItemCommand(const Json& command) const {
  if (command.contains("damage") && !command.contains("command")) return;  // of a thrown item
  const std::string id = AsciiLower(MemberText(command, "command"));
  const Keys* keys = KeysOf(SpecialRegistry::ItemKinds(), id);
  if (!keys) {
    // An empty id must be caught first, as ScriptsMention would find it almost anywhere.
    if (id.empty() || !content_.ScriptsMention(id)) {
      place_.Expect("command", id, IdsOf(SpecialRegistry::ItemKinds()));
    }
    return;
  }
  // Either name is read, 'param' before 'params'; with neither, the empty object lets Object
  // report the keys that are needed.
  Json param = command.value("param", command.value("params", Json::object()));
  if (id == "lua") {  // the rest is the script's
    param = Json::object({{"function", MemberText(param, "function")}});
  }
  // The parameters may be wrapped once more in a 'param' of their own.
  Object(param.contains("param") ? param["param"] : param, *keys);
}

void SkillCheck::Shown(const Json& entry) const {
  const std::string type = entry.contains("type") ? MemberText(entry, "type") : "none";
  const std::vector<RogueLib::ShownType> types = SpecialRegistry::ShownTypes();
  if (content_.ScriptsMention("Effects." + type)) return;
  if (!place_.Expect("type of effect", type, NamesOf(types))) return;
  Object(entry, std::ranges::find(types, type, &RogueLib::ShownType::name)->keys);
}

void SkillCheck::Value(const SkillKey& key, const Json& value) const {
  // Must come first: the branches below rely on the form, as get_ref for Traited does on an
  // object.
  if (const std::string needed = Misfit(key, value); !needed.empty()) {
    return place_.Report("'" + std::string(key.name) + "' is " + needed + ", not " + value.dump());
  }
  if (key.form == Form::Skill) {
    return Skill(value.is_string() ? ReadJson(value.get<std::string>()) : value);
  }
  if (key.form == Form::Traited) {
    for (const auto& member : value.get_ref<const Json::object_t&>()) Trait(member.first);
    return;
  }
  if (key.form == Form::Groups) {
    // Groups throws when there are too many; the Try puts the key in front of that report.
    return place_.Try([&] { Groups(key, SkillJson::TextOf(value)); }, key.name);
  }
  for (const Json& entry : SkillJson::Entries(&value)) {
    if (key.form == Form::Object) {
      Object(entry, key.members);
    } else if (key.form == Form::Special) {
      Special(entry, {}, false);
    } else if (key.form == Form::Shown) {
      Shown(entry);
    } else if (const std::string word = SkillJson::TextOf(entry);
               !word.empty() || (key.isExact && key.isNeeded)) {  // others have a default
      // An empty word gets here only if the key is both needed and exact, and is then judged like
      // any other.
      Word(key, word);
    }
  }
}

void SkillCheck::Groups(const SkillKey& key, const std::string& list) const {
  const auto groups = RogueLib::EventText::Groups(list, key.members.size());
  // `most` counts groups, while the report counts items: with pairs and a `most` of 3, the first 6
  // items are read.
  if (std::ssize(groups) > key.most) {
    const size_t read = key.members.size() * static_cast<size_t>(key.most);
    throw engine::Error("only its first " + std::to_string(read) + " items are read");
  }
  for (const auto& group : groups) {
    for (size_t i = 0; i < group.size(); ++i) Value(key.members[i], std::string(group[i]));
  }
}

void SkillCheck::Word(const SkillKey& key, const std::string& word) const {
  const auto isWord = [&](std::string_view known) {
    return key.isExact ? known == word : EqualIgnoringCase(known, word);
  };
  // Words that the key lists itself are good whatever its form and end the check; only others are
  // looked up by form.
  if (std::ranges::any_of(key.words, isWord)) return;
  const auto expectRow = [&](const char* what, const char* table, const char* column) {
    place_.Expect(what, word, content_.Values(table, column));
  };
  switch (key.form) {
    case Form::Word:
    case Form::Words:
      // Reached only without a match above, so for an exact key a word that differs in case alone
      // is reported.
      return void(place_.Expect(key.name, word, key.words));
    case Form::Element:
      return Element(AsciiUpper(word));
    case Form::Kinds:
      return place_.Suspect("kind of attack", AsciiUpper(word), AttackKindWords());
    case Form::Answered: {
      const auto isOfSkill = [&](std::string_view text) {
        const RogueLib::SharedJson skill = RogueLib::EventText::Object(text);
        return skill && MemberText(*skill, "protect_type") == word;
      };
      if (std::ranges::any_of(content_.Values("enemy", "skill_attack_command"), isOfSkill)) return;
      static const std::vector<std::string> words = AnsweredWords();
      return void(place_.Expect("magic to answer", word, {words.begin(), words.end()}));
    }
    case Form::Traits:
      return Trait(word);
    case Form::Driver:
      return DriverKey(word);
    case Form::Sound:
      return expectRow("sound", "sound_list", "name");
    case Form::Message:
      return expectRow("text", "string_data", "id");
    case Form::EnemyIds:
      return expectRow("enemy", "enemy", "id");
    case Form::ItemCode:
      return void(place_.Expect("item", AsciiUpper(word), content_.Values("item", "item_code")));
    case Form::Effect:
      return void(
          place_.Expect("effect to show", word,
                        {content_.sources.bundles.begin(), content_.sources.bundles.end()}));
    case Form::Picture:
      return void(place_.Expect(
          "picture", word, {content_.sources.sprites.begin(), content_.sources.sprites.end()}));
    case Form::Movie:
      return void(place_.Expect("movie", word,
                                {content_.sources.movies.begin(), content_.sources.movies.end()}));
    case Form::Messages:
      for (const std::string_view code : Split(word, ",")) {
        place_.Expect("text", code, content_.Values("string_data", "id"));
      }
      return;
    case Form::Dormant:
      return Dormant(word);
    case Form::Source:
      if (const auto fault = engine::LuaState::SyntaxError(word, "lua"); !fault.empty())
        place_.Report(fault);
      return;
    case Form::Function:
      if (!content_.ScriptsMention(word)) place_.Report("no script has " + word);
      return;
    default:
      return;
  }
}

// "gate", or "gate:open=1" with a key that it gets.
void SkillCheck::Dormant(std::string_view text) const {
  // "gate:open=1" gives "gate" and "open=1"; the sign is at 4 there, and the key is "open". "gate"
  // alone has no change to check.
  const std::vector<std::string_view> typeAndChange = Split(Trim(text), ":");
  if (!content_.ScriptsMention(typeAndChange[0])) {
    place_.Expect("type of event", typeAndChange[0], content_.EventWords("type"));
  }
  if (typeAndChange.size() < 2) return;
  const size_t sign = typeAndChange[1].find('=');
  if (sign == text.npos)
    return place_.Report("behind the type stands a key and its value: 'key=value'");
  place_.Suspect("key", Trim(typeAndChange[1].substr(0, sign)),
                 NamesOf(RogueLib::EventLanguage::Keys("action")));  // scripts may read others
}

// The game reads "WOOD" as TREE in some places and as nothing in others.
void SkillCheck::Element(std::string_view word) const {
  const Words kinds = AttackKindWords();
  // Any kind of attack is accepted, but the suggestion below comes from the elements alone.
  if (std::ranges::count(kinds, word) > 0) return;
  place_.Expect("element", word, AttackKindWords(RogueLib::ELEMENT::kElementCount));
}

void SkillCheck::DriverKey(std::string_view key) const {
  if (RogueLib::IsDriverKey(key) || content_.ScriptsMention(key)) return;
  place_.Expect("driver parameter", key, NamesOf(RogueLib::DriverKeys()));
}

void SkillCheck::DriverParams(std::string_view list) const {
  for (const std::string_view item : Split(list, ",")) {
    // From "a:1,,b:2" come "a" and "b"; the empty item is passed over, and the values are not
    // tested.
    if (!item.empty()) DriverKey(item.substr(0, item.find(':')));
  }
}

void SkillCheck::Trait(std::string_view word) const {
  if (RogueLib::IsDriverKey(word)) return;
  Words traits = AttackKindWords();
  // Races come from the enemy table, where one value may hold several with commas, so a race that
  // is added there is known here.
  for (const std::string_view races : content_.Values("enemy", "race_type")) {
    for (const std::string_view race : Split(races, ",")) traits.push_back(Trim(race));
  }
  for (const auto& key : RogueLib::DriverKeys()) traits.push_back(key.name);
  place_.Suspect("race, status or driver parameter", AsciiUpper(word), traits);
}

}  // namespace Packing
