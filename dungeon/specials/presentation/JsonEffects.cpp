// The "effect" of a skill: which type of entry is shown in which way.

#include "dungeon/Run.h"
#include "dungeon/specials/SpecialRegistry.h"
#include "dungeon/specials/SpecialUtil.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonValue.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib {
namespace {

// One entry of the JSON with its common keys already read. It holds references, so it must not
// outlive the call that shows it.
struct ShownEntry {
  const SpecialScope& scope;
  const Json& json;

  template <class T>
  T Get(std::string_view key, T fallback) const {
    return MarloxLib::Qs::JsonExtension::GetOrDefault(json, key, fallback);
  }
  std::string Text(std::string_view key) const { return Get<std::string>(key, ""); }

  // These initializers read json, which therefore has to stay declared above them.
  std::string effect = Text("effect");
  std::string sound = Text("sound");
  // -1 stands for "not given": the effects then run at speed 1, and add no delay.
  float speed = Get("speed", -1.0f);
  float delay = Get("delay", -1.0f);
};

struct Showing {
  ShownType type;
  float (*show)(const ShownEntry&);
};

const std::vector<Showing>& Showings() {
  using U = SpecialUtil;
  using E = const ShownEntry&;
  // The lambdas capture nothing, which lets them be stored as plain function pointers. A type
  // belongs here with its own keys only; ShownTypes adds those common to all.
  static const std::vector<Showing> showings = {
      {{"none", {}}, [](E) { return 0.0f; }},
      {{"self", {}}, [](E e) { return U::ShowSelfEffect(e.scope, e.effect, e.sound, e.delay); }},
      {{"rotate", {Key::Whole("rotate"), Key::Between("num", 0, 20)}},
       [](E e) {
         return U::ShowRotateEffect(e.scope, e.effect, e.Get("rotate", 0), e.Get("num", 1), e.speed,
                                    e.sound, e.delay);
       }},
      {{"wave", {}},
       [](E e) { return U::ShowWaveEffect(e.scope, e.effect, e.speed, e.sound, e.delay); }},
      {{"throw", {Key::Of(Key::Form::Effect, "hit_effect"), Key::Truth("rotate")}},
       [](E e) {
         return U::ShowThrowEffect(e.scope, e.effect, e.Text("hit_effect"), e.Get("rotate", false),
                                   e.speed, e.sound, e.delay);
       }},
      {{"around", {}},
       [](E e) { return U::ShowAroundEffect(e.scope, e.effect, e.speed, e.sound, e.delay); }},
      {{"room", {}},
       [](E e) { return U::ShowRoomEffect(e.scope, e.effect, e.speed, e.sound, e.delay); }},
      {{"team_wave", {Key::Between("num", -1, 40)}},
       [](E e) {
         return U::ShowTeamWaveEffect(e.scope, e.effect, e.speed, e.Get("num", -1), e.sound,
                                      e.delay);
       }},
      {{"team_rotate", {}},
       [](E e) { return U::ShowTeamRotateEffect(e.scope, e.effect, e.sound, e.delay); }},
  };
  return showings;
}

// The scene waits until the script has ended, well or badly.
void ShowByScript(const std::string& type, const std::shared_ptr<SpecialScope>& scope,
                  const Json& entry) {
  if (run::Scene().IsSilentDemo()) return;  // a script reaches the screen by itself
  const auto release = [] { run::Scene().EndScriptWait(); };
  // The type is the function's name: an entry of type "rain" would run "Effects.rain".
  const std::string function = "Effects." + type;
  // The wait begins before the script starts, as a script that ends at once would otherwise
  // release a wait not yet begun.
  run::Scene().BeginScriptWait();
  ScriptMachine::ExecuteThreadWithFunctionName(function, {scope, entry})
      .Subscribe([](const engine::Value&) {},
                 [=](const std::exception_ptr& error) {
                   // Released first, so that nothing in the logging can keep the scene waiting.
                   release();
                   try {
                     // The exception is thrown again to make it the current one, since the log is
                     // handed only the function's name.
                     std::rethrow_exception(error);
                   } catch (...) {
                     engine::Log::Exception(function);
                   }
                 },
                 release);
}

}  // namespace

std::vector<ShownType> SpecialRegistry::ShownTypes() {
  using namespace Key;
  std::vector<ShownType> types;
  for (const Showing& showing : Showings()) {
    // The keys are added to the copy in types; the shared table stays as it is.
    SkillKeys& keys = types.emplace_back(showing.type).keys;
    keys.insert(keys.end(), {Text("type"), Of(Form::Effect, "effect"), Of(Form::Effect, "invoke"),
                             Of(Form::Sound, "sound"), Number("speed"), Number("delay")});
  }
  return types;
}

// Entries start together, so the answer is the longest time and not the sum: 0.5 and 1.2 seconds
// give 1.2.
float SpecialUtil::ShowJsonEffect(const std::shared_ptr<SpecialScope>& scope, const Json& effect) {
  if (!scope) throw engine::Error("an effect is shown along a scope");
  float longest = 0;
  for (const Json& json : SkillJson::Entries(&effect)) {
    // An entry without a type counts as "none", which shows nothing and takes 0 seconds.
    const std::string type = MarloxLib::Qs::JsonExtension::GetOrDefault(json, "type", "none");
    const auto showing =
        std::ranges::find(Showings(), type, [](const Showing& row) { return row.type.name; });
    if (showing == Showings().end()) {
      // A script adds nothing to the answer, because its length is unknown here; the scene waits
      // for it through BeginScriptWait.
      ShowByScript(type, scope, json);
    } else {
      longest = std::max(longest, showing->show({*scope, json}));
    }
  }
  return longest;
}

}  // namespace RogueLib
