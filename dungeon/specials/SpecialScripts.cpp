// What scripts may use of specials. They get copies of the JSON, which is shared.

#include "account/MonsterVorn.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/Surroundings.h"
#include "dungeon/specials/kinds/Ailments.h"
#include "dungeon/specials/kinds/Lua.h"
#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "foundation/json/JsonValue.h"
#include "foundation/scene/SingletonRepository.h"

namespace RogueLib {
namespace {

using Name = std::optional<std::string>;
using ScopePointer = std::shared_ptr<SpecialScope>;

// SpecialUtil as scripts call it: a name may be nil, and JSON may be a text.
struct ScriptedUtil {
  // A nil map stands for the floor of the current run, which is looked up in that case alone. The
  // JSON goes through Shared, so a script may hand over either a table or its text.
  static std::shared_ptr<Special> Create(Json skill, MapManager* map, SpecialScope::TargetType type,
                                         std::shared_ptr<MonsterVorn> vorn) {
    return SpecialUtil::CreateSpecialFromSkillJson(Shared(std::move(skill)),
                                                   map ? *map : run::Map(), type, std::move(vorn));
  }
  static std::vector<std::shared_ptr<Special>> CreatePassive(Json specials, CharacterData* from) {
    return SpecialUtil::CreatePassiveSpecial(Shared(std::move(specials)), from);
  }
  // SpecialUtil has two overloads of ShowMessage, and a template argument cannot choose between
  // them. This one name fixes the version that takes a code.
  static void ShowMessage(std::string_view code, std::vector<std::string> texts) {
    SpecialUtil::ShowMessage(code, texts);
  }
  // The local pointer keeps the JSON alive for the whole call. If there is none, nothing is shown
  // and the scene has 0 seconds to wait.
  static float ShowJsonEffect(const ScopePointer& scope, Json effect) {
    const SharedJson shared = Shared(std::move(effect));
    return shared ? SpecialUtil::ShowJsonEffect(scope, *shared) : 0;
  }
  // A script can pass a special of whatever kind, while the C++ function takes only an ailment.
  // The kind is therefore tested at run time, before any damage is dealt.
  static void FloorDamageAndStatus(const Special& floor, Special& status, CharacterData& target) {
    auto* ailment = dynamic_cast<Specials::Ailment*>(&status);
    if (!ailment) throw engine::Error("a floor brings an ailment, and this special is none");
    SpecialUtil::ExecuteFloorDamageAndStatus(floor, *ailment, target);
  }

  // A JSON string is taken as text to parse, so a script cannot pass a bare string as the value
  // itself. Everything else is moved into shared ownership unchanged.
  static SharedJson Shared(Json json) {
    return json.is_string() ? SkillJson::Parse(json.get<std::string>())
                            : SkillJson::Share(std::move(json));
  }
};

// Calls a function of SpecialUtil with nil in place of any of its names.
template <auto function>
struct WithNil;
// Matching on the function's type yields its parameter list, so Call has the same parameters with
// only the names exchanged. ShowSelfEffect(scope, string_view, string_view, float) thus becomes
// Call(scope, const Name&, const Name&, float). Default arguments are not part of a function's
// type, so Call has none, not even for the message of ShowEffect.
template <class Result, class... Parameters, Result (*function)(Parameters...)>
struct WithNil<function> {
  template <class P>
  using Given = std::conditional_t<std::is_same_v<P, std::string_view>, const Name&, P>;

  // Nil becomes an empty view, which these functions read as no name. The view points into the
  // caller's string, so Name has to arrive by reference: a copy made here would be gone before the
  // function reads it.
  static std::string_view Pass(const Name& name) { return name ? *name : std::string_view(); }
  static const auto& Pass(const auto& other) { return other; }
  static Result Call(Given<Parameters>... given) { return function(Pass(given)...); }
};

// No JSON gives an empty value instead of a null pointer being followed.
Json CopyOf(const SharedJson& json) { return json ? *json : Json(); }

// None without a scene. They are asked for by name, since the port is silent while a battle is
// fought ahead: a script that failed only there would change the outcome.
engine::Value Effects() { return SingletonRepository::GetInstance("GameEffectCreator"); }

}  // namespace

// Each read makes a full copy. A script that edits the result changes nothing in the special until
// it hands the object back through SetParam.
Json Special::ParamCopy() const { return CopyOf(param); }
Json Special::EffectCopy() const { return CopyOf(Effect); }
void Special::SetParamCopy(Json object) { SetParam(SkillJson::Share(std::move(object))); }
// Asked anew on each read, so a script gets the floor of the moment and not the one on which the
// special was built.
MapManager* Special::Map() const { return &run::Map(); }
// Nil while no engine exists, so a script has to test it before use.
RogueEngine* Special::Rogue() const {
  return RogueEngine::HasInstance() ? &run::Engine() : nullptr;
}

// Follows the chain from the new scope through each Next and that special's own scope. If A is
// followed by B, giving B a scope whose Next is A leads to A, then to A's scope and back to B, and
// is refused. Such a ring would run without end, and its shared pointers would keep each other
// alive. The test comes before SetScope, so a refused scope leaves the old one in place.
void Special::SetScopeChecked(ScopePointer scope) {
  if (!scope) throw engine::Error("a special cannot lose its scope");
  for (const SpecialScope* link = scope.get(); link && link->Next; link = link->Next->Scope.get()) {
    if (link->Next.get() == this) throw engine::Error("a special cannot follow itself");
  }
  SetScope(std::move(scope));
}

void Special::Register() {
  engine::Registry::Class<AmplifyDamageInfo>("RogueLib.AmplifyDamageInfo")
      .ForScripts()
      .Fields<&AmplifyDamageInfo::Amplifier, &AmplifyDamageInfo::ShowFlash>();
  // The property "Scope" and the operation "SetScope" both go through SetScopeChecked, so neither
  // way lets a script close a chain into a ring. A new way to set the scope needs the same check.
  engine::Registry::Class<Special>("RogueLib.Special")
      .ForScripts()
      .Operations<&Special::Create>()
      .Property<&Special::Rogue>("rogue")
      .Property<&Special::Map>("map")
      .Property<&Effects>("effect")
      .Fields<&Special::fromCharacter, &Special::targetVorn>()
      .Property<&Special::ParamCopy>("param")
      .Property<&Special::EffectCopy>("Effect")
      .Fields<&Special::pow, &Special::turn, &Special::amount, &Special::rand, &Special::direct,
              &Special::maxHpRate, &Special::effectName, &Special::option, &Special::Prob,
              &Special::HitRate, &Special::IsArrow>()
      .Property<&Special::GetScope, &Special::SetScopeChecked>("Scope")
      .Fields<&Special::Delay, &Special::UsedEnemyNo>()
      .Property<&Special::IsMagicSquare>("IsMagicSquare")
      .Operation<&Special::SetParamCopy>("SetParam")
      .Operation<&Special::SetScopeChecked>("SetScope")
      .Operations<&Special::SetFrom, &Special::Execute, &Special::BeforeExecute,
                  &Special::EffectToCharacter, &Special::EffectToMap, &Special::CheckOnRevenge,
                  &Special::ShowPath, &Special::ShowEffect, &Special::AfterExecute,
                  &Special::AmplifyDamage, &Special::OnEvent, &Special::CalcBasicDamage,
                  &Special::CalcBasicDamage2, &Special::CalcBasicDamageNum,
                  &Special::ExecuteBraveStatus, &Special::GetParamStringFromLua,
                  &Special::GetSoundName, &Special::GetEffectName>();
  // This is the special named Lua, a subclass of Special, and not the item command of that name in
  // ItemKinds.cpp.
  engine::Registry::Class<Lua, Special>("RogueLib.Lua").ForScripts().Fields<&Lua::LuaType>();
}

// Needs a param that is set, since it is followed without a test. CreateSpecialFromSkillJson turns
// a missing one away before it makes a scope.
Json SpecialScope::ParamCopy() const { return *param; }

void SpecialScope::Register() {
  // The place of a word is its number: the word at index 3 is registered as 3, which is STRAIGHT.
  // The name lists must therefore keep the order of the enumerations and have no gaps. The first
  // argument serves only to pass the type.
  const auto registerWords = []<class E>(E, const char* name, auto words) {
    auto builder = engine::Registry::Enumeration<E>(name).ForScripts();
    for (size_t i = 0; i < words.size(); ++i) builder.Entry(std::string(words[i]), i);
  };
  registerWords(ScopeType(), "RogueLib.SpecialScope+ScopeType", ScopeNames());
  registerWords(TargetType(), "RogueLib.SpecialScope+TargetType", TargetNames());
  // Next has a getter and no setter here, so scripts can read the chain but not relink it. That
  // matters to SetScopeChecked, whose walk relies on the chain having an end.
  engine::Registry::Class<SpecialScope>("RogueLib.SpecialScope")
      .ForScripts()
      .Property<&SpecialScope::ParamCopy>("param")
      .Property<&SpecialScope::GetNext>("Next")
      .Fields<&SpecialScope::map, &SpecialScope::targetType, &SpecialScope::ProtectType,
              &SpecialScope::Order, &SpecialScope::Limit, &SpecialScope::UsedEnemyNo,
              &SpecialScope::Scope, &SpecialScope::Range, &SpecialScope::Dir, &SpecialScope::From,
              &SpecialScope::TeamDir>()
      .Property<&SpecialScope::CopyOf<&SpecialScope::Path>>("Path")
      .Property<&SpecialScope::CopyOf<&SpecialScope::StraightPaths>>("StraightPaths")
      .Property<&SpecialScope::CopyOf<&SpecialScope::IsHitStraightPathTargets>>(
          "IsHitStraightPathTargets")
      .Property<&SpecialScope::CopyOf<&SpecialScope::Targets>>("Targets")
      .Operation<&SpecialScope::FindTargetsCopy>("FindTargets");
}

// Functions that take JSON or need a check go through ScriptedUtil, those with optional names
// through WithNil, and the rest directly. The WithNil wrappers are all called Call, so each of
// their rows has to spell out the name for scripts.
void SpecialUtil::Register() {
  engine::Registry::Class<SpecialUtil>("RogueLib.SpecialUtil")
      .ForScripts()
      .Constructor<>()
      .Operation<&ScriptedUtil::Create>("CreateSpecialFromSkillJson")
      .Operation<&ScriptedUtil::CreatePassive>("CreatePassiveSpecial")
      .Operations<&copyFieldsToInheritedClass, &CheckNeedBrave>()
      .Operation<&ScriptedUtil::FloorDamageAndStatus>("ExecuteFloorDamageAndStatus")
      .Operations<&ScriptedUtil::ShowMessage, &ScriptedUtil::ShowJsonEffect>()
      .Operation<&WithNil<&ShowEffect>::Call>("ShowEffect")
      .Operation<&WithNil<&ShowFlashScreen>::Call>("ShowFlashScreen")
      .Operation<&WithNil<&TestEffect>::Call>("TestEffect")
      .Operation<&WithNil<&ShowSelfEffect>::Call>("ShowSelfEffect")
      .Operation<&WithNil<&ShowRotateEffect>::Call>("ShowRotateEffect")
      .Operation<&WithNil<&ShowWaveEffect>::Call>("ShowWaveEffect")
      .Operation<&WithNil<&ShowThrowEffect>::Call>("ShowThrowEffect")
      .Operation<&WithNil<&ShowRoomEffect>::Call>("ShowRoomEffect")
      .Operation<&WithNil<&ShowAroundEffect>::Call>("ShowAroundEffect")
      .Operation<&WithNil<&ShowTeamWaveEffect>::Call>("ShowTeamWaveEffect")
      .Operation<&WithNil<&ShowTeamRotateEffect>::Call>("ShowTeamRotateEffect");
}

}  // namespace RogueLib
