/*
 * Gathers the kinds of specials into one list, describes the JSON keys they are written with, and
 * creates a special from its id. The list is joined once from the families' rows and kept.
 * Special::Create fills its container from that list on the first call and looks ids up there
 * afterwards. The key tables are built anew on each call, one for the skill object and one for the
 * special object inside it.
 */
#include "dungeon/specials/SpecialRegistry.h"

#include "dungeon/specials/kinds/Lua.h"

namespace RogueLib {

const SpecialKinds& SpecialRegistry::Kinds() {
  using namespace Specials;
  static const SpecialKinds kinds = [] {
    SpecialKinds all;
    for (const auto family :
         {GenericKinds, AttackKinds, AilmentKinds, CureKinds, VitalityKinds, BoonKinds, SightKinds,
          MovementKinds, ArrowKinds, ExplosionKinds, FloorDamageKinds, GaugeKinds, SpeechKinds,
          LootKinds, SummoningKinds}) {
      // Each family returns its rows by value and the temporary lives as long as the loop, so they
      // can be moved out.
      for (KindOf<Special>& kind : family()) all.push_back(std::move(kind));
    }
    return all;
  }();
  return kinds;
}

SkillKeys SpecialRegistry::KeysOfSkills() {
  using namespace Key;
  // Taken from the tables that SpecialScope parses with, so a name added there becomes a word here
  // too.
  const auto scopes = SpecialScope::ScopeNames();
  const auto targets = SpecialScope::TargetNames();
  SkillKeys keys = {
      Word("scope", {scopes.begin(), scopes.end()}).Needed(),
      Word("target", {targets.begin(), targets.end()}),
      Of(Form::Special, "special").Needed(),
      Of(Form::Shown, "effect"),
      Of(Form::Skill, "next"),
      Chance("prob"),
      Truth("is_arrow"),
      Whole("need_brave"),
      Of(Form::Kinds, "protect_type"),
      Cells("range"),
      Truth("center"),
      Truth("pierce"),
      Word("order", {"hp", "-hp"}),
      Whole("limit"),
      Whole("max_num"),
      Of(Form::Traits, "priority"),
      Of(Form::Traits, "only"),
      Of(Form::Traits, "without"),
      Truth("only_rock"),
      Truth("without_rock"),
      // These three are for the screens that show the skill.
      Of(Form::Element, "element"),
      Of(Form::Picture, "scope_image"),
      Of(Form::Sound, "skill_sound"),
  };
  // It is a word of both, but a skill that has it fails.
  for (SkillKey& key : keys) std::erase(key.words, "FLOOR");
  return keys;
}

// "prob", "effect", "element" and "need_brave" are in both tables. Here they stand in the special
// object, there in the skill around it.
SkillKeys SpecialRegistry::KeysOfAllKinds() {
  using namespace Key;
  return {
      Text("type").Needed(),
      Whole("pow"),
      Between("turn", 0, 255),
      Whole("amount"),
      Whole("rand"),
      Whole("direct"),
      Between("max_hp_rate", 0, 1'000'000),
      Chance("prob"),
      Chance("hit_rate"),
      Of(Form::Effect, "effect"),
      Of(Form::Sound, "sound"),
      Text("option"),
      Truth("no_wakeup"),
      Whole("need_brave"),
      Whole("flight_response_pow"),
      Whole("flight_response_amount"),
      Of(Form::Traited, "amplify"),
      Of(Form::Factors, "amplify_area"),
      Of(Form::Element, "element"),
      Text("attack_type"),
      Object("floor_effect", {Of(Form::Effect, "color"), Number("speed"), Truth("fpoint")}),
  };
}

std::shared_ptr<Special> Special::Create(std::string_view type) {
  static const auto container = SpecialRegistry::ContainerOf(SpecialRegistry::Kinds());
  if (container.Contains(type)) return container.CreateEmptyObject(type);
  // The scripted kind receives the id, so a misspelled one raises no error at this point.
  return std::make_shared<Lua>(std::string(type));
}

}  // namespace RogueLib
