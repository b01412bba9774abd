// Kinds without an effect of their own: several as one, the answers of passive skills, a mere show.

#include "dungeon/specials/kinds/Kind.h"
#include "dungeon/specials/kinds/Lua.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib::Specials {
namespace {

// Each member acts on each target, after a hit roll of its own. The first one is shown.
class Mix final : public Kind {
 public:
  bool IsAttack() const override { return true; }

  void Execute(POINT cell, std::vector<POINT> targets, DIRECTION dir) override {
    BuildMembers(cell);
    Special::Execute(cell, std::move(targets), dir);
  }

  void ShowEffect() override {
    if (specials.empty()) return;
    specials.front()->ShowEffect();
    Delay = specials.front()->Delay;
  }

  void EffectToCharacter(CharacterData& target) override {
    if (specials.empty()) BuildMembers(from);  // it is a member itself, or a script calls it
    for (const std::shared_ptr<Special>& member : std::vector(specials)) {
      member->fromCharacter = fromCharacter;
      const bool hits = run::Dice().Probability(member->HitRate);
      if (!hits || target.IsDead()) continue;
      if (!member->IsAttack() && target.IsDriverParam("ExcludeScope_WithoutAttack")) continue;
      member->EffectToCharacter(target);

      // The skill's protection is answered once, for the whole.
      std::string protection = std::exchange(NeededScope().ProtectType, "");
      CheckOnRevenge(target, *member);
      Scope->ProtectType = std::move(protection);
    }
  }

 private:
  void BuildMembers(const POINT& cell) {
    const Json* entries = Find("specials");
    if (!entries || !entries->is_array()) throw engine::Error("\"specials\" is no list");
    specials.clear();
    for (const Json& entry : *entries) {
      const auto type = MarloxLib::Qs::JsonExtension::Get<std::string>(entry, "type");
      Special& member = *specials.emplace_back(Create(AsciiLower(type)));
      member.SetParam(SkillJson::Inside(param, entry));
      member.SetScope(Scope);
      member.SetFrom(cell);
    }
  }

  std::vector<std::shared_ptr<Special>> specials;
};

// Factors by what the target is, by the area, and by how low the player's hit points are.
class Amplify final : public Kind {
 public:
  AmplifyDamageInfo AmplifyDamage(const CharacterData& target) override {
    AmplifyDamageInfo info;
    Add(info, "target", [&](const std::string& trait) {
      if (IsPlayer(&target)) return false;
      info.ShowFlash |= target.IsStatus(trait);
      return target.HasAttribute(trait);
    });
    Add(info, "area", [](const std::string& area) { return area == AreaKey(); });
    Add(info, "hp", [&](const std::string& text) {
      const PlayerClass* player = DungeonPlayer();
      const std::optional<int> percent = ToInt32(text);
      const bool isLow =
          player && percent && PercentOf(player->maxHitPoint, *percent) >= player->hitPoint;
      info.ShowFlash |= isLow;
      return isLow;
    });
    return info;
  }

 private:
  template <class Applies>
  void Add(AmplifyDamageInfo& info, std::string_view key, Applies applies) const {
    const Json* factors = Find(key);
    if (!factors || !factors->is_object()) return;
    for (const auto& [name, factor] : factors->get_ref<const Json::object_t&>()) {
      if (applies(name)) info.Amplifier += MarloxLib::Qs::JsonUtil::Deserialize<float>(factor) - 1;
    }
  }
};

// Answers true, by chance, when it is asked about one of its "element".
class Guard final : public Kind {
 public:
  Json OnEvent(const Json& arg) override {
    const int rate = pow != 0 ? pow : Prob;
    const std::string kind = SkillJson::TextOf(arg);
    const auto isKind = [&](const Json& name) {
      return AsciiUpper(SkillJson::TextOf(name)) == kind;
    };
    if (std::ranges::none_of(SkillJson::Entries(Find("element")), isKind)) return nullptr;
    if (Configure::GetBool("Game.Debug.PassiveSkillLog")) {
      engine::Log::Write("on_guard判定");
      engine::Log::Write("判定対象:" + kind);
      engine::Log::Write("発動確率:" + std::to_string(rate) + "%");
    }
    const bool guards = run::Dice().Probability(rate);
    return guards || Configure::GetBool("Game.DebugAlwaysInvokeSoul") ? Json(true) : Json();
  }
};

class Value final : public Kind {
 public:
  Json OnEvent(const Json&) override {
    const bool isBrave = Find("pow_brave") && SpecialUtil::CheckNeedBrave(Int("need_brave"));
    return isBrave ? Int("pow_brave") : pow;
  }
};

// "pow" is the size of the effect in percent.
class EffectOnly final : public Kind {
 public:
  void ShowEffect() override {
    if (pow == 0) pow = 100;
    Play({.name = GetEffectName(""), .cell = from, .scale = static_cast<float>(pow) / 100});
    Delay = static_cast<float>(Int("delay"));
  }
};

class None final : public Kind {};

}  // namespace

SpecialKinds GenericKinds() {
  using namespace Key;
  return {
      {Listed<Mix>("mix"), {Of(Form::Special, "specials").Needed()}},
      {Listed<Amplify>("amplify"),
       {Of(Form::Traited, "target"), Of(Form::Factors, "area"), Of(Form::Factors, "hp")}},
      {Listed<Guard>("guard"), {Of(Form::Kinds, "element")}},
      {Listed<Value>("value"), {Whole("pow_brave")}},
      {Listed<EffectOnly>("effect_only"), {Whole("delay")}},
      {Listed<None>("none")},
      {Listed<Lua>("lua"), {Text("lua_type").Needed()}},
  };
}

}  // namespace RogueLib::Specials
