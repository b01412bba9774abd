/*
 * Builds the set of functions that Lua scripts can call on the host class: loading and calling
 * scripts, tasks, JSON, master data tables and the scene. Functions that take a Host first work on
 * the host they are given, while the others reach it through TheHost, which throws when there is
 * none. Most wrappers only fit the host's methods to the arguments scripts pass.
 * RegisterScriptServices enters them all, beginning with the class itself.
 */
#include "scripting/host/ScriptServices.h"

#include "engine/object/Calls.h"
#include "engine/resource/Resources.h"
#include "engine/system/Clock.h"
#include "engine/ui/Picture.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/JsonPath.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/json/JsonValue.h"
#include "foundation/log/Debug.h"
#include "foundation/text/Text.h"
#include "foundation/text/ValueText.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/PvpUnificationRule.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/host/Subscriber.h"

using engine::Registry;
using engine::SceneObject;
using engine::Stream;
using engine::Taking;
using engine::Value;

namespace {

using Host = ScriptMachine;
using Values = Host::Values;

Host& TheHost() {
  if (!Host::Instance()) throw engine::Error("there is no script host");
  return *Host::Instance();
}

// --- scripts that call each other by name ---
// They may leave out what stands at the end.

void LoadFile(Host& host, std::string_view filename) { host.LoadFile(filename); }
// The flag changes nothing, because LoadFile passes over a missing file in any case. It is
// accepted so that scripts may pass it.
void LoadFileOrNot(Host& host, std::string_view filename, bool /*ignoreError*/) {
  host.LoadFile(filename);
}
engine::LuaState& GetLua() { return TheHost().GetLua(); }
void Require(std::string_view filename) { TheHost().LoadFile(filename); }

// A function pointer carries no default arguments, so the shorter form of a call needs a function
// of its own.
Value Execute(Host& host, std::string_view funcName) { return host.Execute(funcName); }
Value ExecuteWith(Host& host, std::string_view funcName, const Values& parameters) {
  return host.Execute(funcName, parameters);
}

// Stands for the answer of a hook that was not called: to a script, a nil would be an answer.
struct NoAnswer {};

// Does the checks of the host's ExecuteSafe itself, to tell a hook that was not called from one
// that gave none. A hook that is called and fails still gives none, through Execute.
Value ExecuteSafeWith(Host& host, std::string_view funcName, const Values& parameters) {
  if (!host.IsUpdateReady || !host.HasFunction(funcName)) return NoAnswer();
  return host.Execute(funcName, parameters);
}
Value ExecuteSafe(Host& host, std::string_view funcName) {
  return ExecuteSafeWith(host, funcName, {});
}
// Unlike Execute this catches nothing: an error in the function goes on to the caller.
Value ExecuteFunction(const Value& func, const Values& parameters) {
  return engine::LuaState::CallWith(func, parameters);
}

// --- tasks ---

void ExecuteThread(Host& host, const Value& func) { host.ExecuteThread(func); }
void ExecuteThreadWith(Host& host, const Value& func, const Values& args) {
  host.ExecuteThread(func, args);
}
void ExecuteThreadThen(Host& host, const Value& func, const Value& args, Host::Action onFinished) {
  // A none in the place of the arguments means no arguments, so that a script can pass nil there
  // and still give a callback.
  host.ExecuteThread(func, args.IsNone() ? Values() : args.To<Values>(), std::move(onFinished));
}
void ExecuteThreadWithString(Host& host, std::string_view code) {
  host.ExecuteThreadWithString(code);
}
void ExecuteThreadWithStringThen(Host& host, std::string_view code, Host::Action onFinished) {
  host.ExecuteThreadWithString(code, std::move(onFinished));
}
// Does not ask whether the function is there: its task then ends with an error that tells so.
void ExecuteThreadFromLua(std::string_view name) {
  TheHost().ExecuteThread(TheHost().GetLua().Find(name));
}
void ExecuteThreadWithFuncionFromLua(const Value& func) {
  // The stream runs the function only when it is subscribed to, so this is needed even though
  // nobody listens to the result.
  Host::ExecuteThreadWithFunction(func, {}).Subscribe();
}
Stream<Value> ConvertObservableUnitToObject(const Value& observable) {
  return Host::Subscriber::Convert(observable);
}
Stream<Value> WaitForSecondL(float sec) {
  return ObservableExtension::Delay(Stream<Value>::Of({}), sec);
}

// --- the program ---

void UpdateReady() { TheHost().IsUpdateReady = true; }
std::optional<std::string> GetSceneType() { return Host::SceneType; }
std::string GetOs() { return "android"; }
void Puts(const Value& obj) { Marlox::Qs::Debug::Log(ValueText(obj)); }

// Whether the version comes after that of the game. True as well when only one of them goes on, or
// when it is no number.
bool IsVersionReady(const Value& version) {
  const auto* text = std::get_if<std::string>(&version.content);
  if (!text) return false;
  const auto asked = Split(Trim(*text), ".");
  const auto own = Split(Trim(Configure::Get("Version", "0")), ".");
  for (size_t i = 0; i < std::min(asked.size(), own.size()); ++i) {
    // Parts are compared as numbers, the first difference decides. If the game is "2.10.0", then
    // "2.9.5" gives false, since 9 is less than 10, and "2.11" gives true. "2.10" and "2.10.0"
    // find no difference and give true as well.
    const auto a = ToInt32(asked[i]), b = ToInt32(own[i]);
    if (!a || !b) return true;
    if (*a != *b) return *a > *b;
  }
  return true;
}

// --- JSON ---

Json JsonFromString(std::string_view json) { return MarloxLib::Qs::JsonUtil::Deserialize(json); }

// An object comes as a copy, since the token may move it. None for a list, which scripts reach by
// its elements.
Value JsonSelect(const Value& token, std::string_view path) {
  Json* root = token.To<Json*>();
  Json* found = root ? FindJsonPath(*root, path) : nullptr;
  // A token that holds no JSON ends here too, with the same error as a path that leads nowhere.
  if (!found) throw engine::Error("the JSON has nothing at " + std::string(path));
  if (found->is_array()) return {};
  // Must come before the test for numbers, which is true for floats as well and would send them
  // through the conversion to integers.
  if (found->is_number_float()) return found->get<float>();
  if (found->is_number()) return MarloxLib::Qs::JsonUtil::Deserialize<int64_t>(*found);
  // What remains, such as objects, texts and booleans, is handed over as JSON.
  return *found;
}

// --- tables ---

template <class Row>
const auto& DictOf() {
  // Each table makes its own instance of this function, which RegisterTables can then enter under
  // a name of its own.
  return Row::Dict.All();
}

// --- the scene; what is no object of it is passed over ---

SceneObject* AsObject(const Value& obj) {
  const engine::Reference* reference = obj.AsReference();
  // A script can hold a reference for longer than its object lives, so this is asked before the
  // object is touched.
  if (!reference || !reference->IsAlive()) return nullptr;
  return static_cast<SceneObject*>(reference->As(engine::ClassOf<SceneObject>()));
}

// Among the children and their children.
SceneObject* FindChild(const Value& obj, std::string_view name) {
  const SceneObject* parent = AsObject(obj);
  if (!parent) return nullptr;
  for (SceneObject* child : parent->Children()) {
    if (child->name == name) return child;
    // A child's own children come before the next child. With the children A and X, where A also
    // holds an X, the X inside A is found. Anything deeper than this second level is not searched.
    for (SceneObject* grandchild : child->Children()) {
      if (grandchild->name == name) return grandchild;
    }
  }
  return nullptr;
}

void SetActive(const Value& obj, bool flag) {
  if (SceneObject* object = AsObject(obj)) object->SetActive(flag);
}

void SendCommand(const Value& obj, const std::string& name, const std::string& param) {
  if (SceneObject* object = AsObject(obj)) engine::Send(*object, name, param);
}

void SetUITexture(engine::Ref<engine::Picture> obj, std::shared_ptr<engine::Texture> tex) {
  obj->SetTexture(std::move(tex));
}

// Takes all touches. Made once and then shown or hidden; locks are not counted.
engine::Ref<SceneObject> screenBarrier;

void LockScreen() {
  if (!screenBarrier) {
    screenBarrier = engine::Resources::Create("Common/ScreenBarrier");
    // The barrier must outlast a scene change, or a lock set before it would no longer hold back
    // touches after it.
    screenBarrier->SurviveSceneLoads();
  }
  screenBarrier->SetActive(true);
  Host::IsScreenLock = true;
}

void UnlockScreen() {
  if (screenBarrier) screenBarrier->SetActive(false);
  // The flag is cleared even when no barrier was ever made. Two calls of LockScreen are undone by
  // one call of this.
  Host::IsScreenLock = false;
}

// Operations takes no names, so scripts see the C++ name of each function, and renaming one here
// breaks the scripts that call it. Operation gives the name as text. Several entries may share a
// name, such as the three for ExecuteThread, which differ in the arguments they take.
void RegisterHost() {
  Registry::Class<Host, engine::Component>("ScriptMachine")
      .ForScripts()
      .Property<&Host::Instance>("Instance")
      .Property<&Host::GetLua>("luaState")
      .Fields<&Host::IsUpdateReady, &Host::IsScreenLock, &Host::SceneType>()
      .Operations<&Host::StopUpdate, &LoadFile>()
      .Operation<&LoadFileOrNot>("LoadFile")
      .Operations<&Host::OriginalLoadFile, &Host::DoExecute, &Host::HasFunction, &Execute>()
      .Operation<&ExecuteWith>("Execute")
      .Operations<&ExecuteSafe>()
      .Operation<&ExecuteSafeWith>("ExecuteSafe")
      .Operation<&ExecuteThreadThen>("ExecuteInCoroutine")
      .Operations<&ExecuteThread>()
      .Operation<&ExecuteThreadWith>("ExecuteThread")
      .Operation<&ExecuteThreadThen>("ExecuteThread")
      .Operations<&ExecuteThreadWithString>()
      .Operation<&ExecuteThreadWithStringThen>("ExecuteThreadWithString");
  // Scripts can make a subscriber themselves from a value and then ask it for Finished and Result.
  Registry::Class<Host::Subscriber>("ScriptMachine+Subscriber")
      .ForScripts()
      .Constructor<const Value&>()
      .Property<&Host::Subscriber::Finished>("Finished")
      .Property<&Host::Subscriber::Result>("Result")
      .Operations<&Host::Subscriber::Convert>();
}

// Require also stands under RequireIfExist, since a missing file is no error for either.
void RegisterProgramServices() {
  Host::Services()
      .Operation<&Host::Instance>("GetInstance")
      .Operations<&GetLua, &Require>()
      .Operation<&Require>("RequireIfExist")
      .Operations<&ExecuteFunction, &ExecuteThreadFromLua, &Host::ExecuteThreadWithFunctionName,
                  &Host::ExecuteThreadWithFunction, &ExecuteThreadWithFuncionFromLua,
                  &ConvertObservableUnitToObject, &WaitForSecondL, &UpdateReady, &GetSceneType,
                  &GetOs>()
      .Operation<&engine::Clock::Time>("GetNow")
      .Operations<&Puts, &IsVersionReady, &JsonFromString, &JsonSelect>();
}

// The names for scripts do not always follow the row types: ActionSkill is reached as SkillDict.
void RegisterTables() {
  Host::Services()
      .Operation<&DictOf<Master::VornTemplate>>("VornTemplateDict")
      .Operation<&DictOf<Master::ActionSkill>>("SkillDict")
      .Operation<&DictOf<Master::PassiveSkill>>("PassiveSkillDict")
      .Operation<&DictOf<Master::PvpSkill>>("PvpSkillDict")
      .Operation<&DictOf<Master::PvpSoul>>("PvpSoulDict")
      .Operation<&DictOf<Master::StackItemTemplate>>("StackItemTemplateDict")
      .Operation<&DictOf<Master::PvpUnificationRule>>("PvpUnificationRuleDict")
      .Operation<&DictOf<Master::ArmamentTemplate>>("ArmamentTemplateDict")
      .Operation<&DictOf<Master::AbilityTemplate>>("AbilityTemplateDict");
}

void RegisterSceneServices() {
  Host::Services()
      .Operations<&FindChild, &SetActive, &SendCommand, &SetUITexture, &LockScreen,
                  &UnlockScreen>();
}

}  // namespace

void RegisterScriptServices() {
  // Goes first, as it registers the class to which the other three add their functions.
  RegisterHost();
  RegisterProgramServices();
  RegisterTables();
  RegisterSceneServices();
}
