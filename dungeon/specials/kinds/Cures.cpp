// Kinds that end ailments, and the one that ends an enemy's protection against them.

#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"

namespace RogueLib::Specials {
namespace {

// What lives on poison is hurt by it.
class Antidote final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (target.IsDriverParam("POISON_DAMAGE")) {
      target.AddDamage(fromCharacter.Get(), amount);
    } else {
      // ClearPoison cures and answers in one call, and the answer picks the message.
      Say(target.ClearPoison() ? Message::PoisonCured : Message::NotPoisoned, target.Name());
    }
  }
  void ShowEffect() override { Delay = ShowAlongPath("24_EffectAntidote"); }
};

// Ends the good conditions with the bad ones.
class ClearStatus final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    // The flag silences only the effect and its text; the reset below runs either way.
    if (!Flag("no_effect")) {
      SpecialUtil::ShowEffect(target.position, "33_EffectSilence", "heal_damage", 0.5f,
                              TextOf(Message::StatusCured, target.Name()));
    }
    target.ResetStatusAilment();
  }
};

// The lambdas capture nothing, so they convert to plain function pointers and the table can be
// constexpr.
struct Cure {
  std::string_view name;
  void (*apply)(CharacterData&);
};

// Names must be in upper case, for CureListed raises an entry to upper case before it searches
// here. A new row also joins the cure for all ailments and the words accepted in "element".
constexpr Cure kCures[] = {
    {"SLEEP", [](CharacterData& target) { target.WakedUp(); }},
    {"BIND", [](CharacterData& target) { target.ClearBind(); }},
    {"POISON", [](CharacterData& target) { target.ClearPoison(); }},
    {"BLIND", [](CharacterData& target) { target.ClearBlind(); }},
    {"HALLUCINATORY", [](CharacterData& target) { target.ClearHallucinatory(); }},
    {"CONFUSE", [](CharacterData& target) { target.ClearConfuse(); }},
    {"ACID", [](CharacterData& target) { target.ClearWeakened(); }},
    {"SILENCE", [](CharacterData& target) { target.ClearSilence(); }},
    {"SLOW", [](CharacterData& target) { target.ClearSlow(); }},
    // Content spells it so.
    {"SLEEP_PARALYSYS", [](CharacterData& target) { target.ClearSleepParalysis(false); }},
};

// The ailments listed as "element", or all.
class CureStatus final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    // Only a missing "element" means all ailments. A list, once found, is followed to the letter,
    // and the general message is left out.
    if (const Json* names = Find("element")) return CureListed(target, *names);
    for (const Cure& cure : kCures) cure.apply(target);
    SpecialUtil::ShowEffect(target.position, {}, {}, -1,
                            TextOf(Message::AilmentsCured, target.Name()));
  }

  void CureListed(CharacterData& target, const Json& names) const {
    std::string lastShown;
    for (const Json& entry : SkillJson::Entries(&names)) {
      const std::string name = AsciiUpper(SkillJson::TextOf(entry));
      const Cure* cure = std::ranges::find(kCures, name, &Cure::name);
      // The search returns the end of the table for a name without a row, so this test must come
      // before the use of the pointer.
      if (cure != std::end(kCures)) cure->apply(target);
      // lastShown is empty only until a status name has been shown, so a list of three named
      // ailments queues one effect and three messages.
      if (lastShown.empty()) QueueEffect(target.position, "24_EffectAntidote", "recoveryHp", 0.5f);
      lastShown = ELEMENT::Element::GetStatusName(name);
      Say(Message::StatusResisted, target.Name(), lastShown);
    }
  }
};

// Takes the driver parameter "driver_param" from an enemy.
class DisProtect final : public Kind {
  static constexpr std::string_view kAll = "PROTECT_STATUS";
  // The single protections that kAll stands for. The same list serves to split kAll up and to
  // clear them all.
  static constexpr std::string_view kEach[] = {
      "PROTECT_ACID",          "PROTECT_BIND",   "PROTECT_BLIND",   "PROTECT_CONFUSE",
      "PROTECT_HALLUCINATORY", "PROTECT_POISON", "PROTECT_SILENCE", "PROTECT_SLEEP_PARALYSIS",
      "PROTECT_SLEEP",         "PROTECT_SLOW"};

  void EffectToCharacter(CharacterData& target) override {
    EnemyClass* enemy = AsEnemy(&target);
    if (!enemy || enemy->IsStatus("INVINCIBLE")) return;
    const std::string key = Text("driver_param");
    // One protection can't be taken out of kAll, so kAll is first replaced by the ten single ones.
    // With the key "PROTECT_SLEEP", Strip then removes that one and nine remain. This must come
    // before the test for the key below, which looks for the single parameter.
    if (enemy->IsDriverParam(kAll) && std::ranges::count(kEach, key) > 0) {
      enemy->RemoveDriverParam(kAll);
      for (const std::string_view one : kEach) enemy->AddDriverParam(one);
    }
    if (enemy->IsDriverParam(key)) Strip(*enemy, key);
    // Taking kAll takes the single protections as well, even where the enemy had only some of
    // them. Strip's message is not repeated for these.
    if (key != kAll) return;
    for (const std::string_view one : kEach) enemy->RemoveDriverParam(one);
  }

  void Strip(EnemyClass& enemy, const std::string& key) const {
    std::string message;
    // Flying is held in two places, walkflyType and the driver parameter, so this branch changes
    // the first and the shared end of the method removes the second.
    if (key == "FLY") {
      enemy.walkflyType = WALKFLY::WALK;
      message = TextOf(Message::Grounded, enemy.Name());
    } else {
      message = TextOf(Message::ProtectionRemoved, enemy.Name(),
                       "[FF00FF]" + ELEMENT::Element::GetStatusName(key) + "[FFFFFF]");
    }
    QueueEffect(enemy.position, "Effect131_AmaterasuLight", "banish", 1, message);
    enemy.RemoveDriverParam(key);
  }
};

}  // namespace

SpecialKinds CureKinds() {
  using namespace Key;
  // The accepted words are drawn from kCures, so the key check and the cures stay in step.
  std::vector<std::string_view> curable;
  for (const Cure& cure : kCures) curable.push_back(cure.name);
  return {
      {Listed<Antidote>("antidote")},
      {Listed<ClearStatus>("clear_status"), {Truth("no_effect")}},
      {Listed<CureStatus>("cure_status"), {Words("element", curable)}},
      {Listed<DisProtect>("disprotect"), {Of(Form::Driver, "driver_param").Needed()}},
  };
}

}  // namespace RogueLib::Specials
