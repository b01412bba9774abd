/*
 * Loads Lua scripts, calls their functions by name and drives their tasks, all on the one Lua
 * state that OnAwake makes. Loading goes from LoadFile through OriginalLoadFile to DoExecute,
 * which turns a script's exception into false. Execute turns errors into none and a report. Tasks
 * are threads made by StartTask and moved on by ResumeTask once a frame, either with a callback at
 * the end or as a stream. The scripts must have defined the CoroutineWrapper functions before the
 * first task starts.
 */
#include "scripting/host/ScriptMachine.h"

#include <algorithm>

#include "contentstore/Cfs.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/GameServer.h"
#include "foundation/text/Text.h"

using engine::LuaState;
using engine::Routine;
using engine::Stream;
using engine::Value;

namespace {

std::string LocaleVariant(std::string_view filename) {
  const engine::Path file = filename;
  return file.stem().string() + "." + pqLocalization::Locale() + file.extension().string();
}

// Only by the settings with which a developer has started the program: servers and scripts change
// the others.
bool IsLocalAllowed() { return Configure::GetOwn("LuaRequireLocal") == "true"; }

// The scripts of developers, outside of the content store.
std::optional<std::string> ReadLocalFile(std::string_view filename) {
  static bool isFirst = true;
  // The notice that scripts come from local files is written once, at the first read.
  if (std::exchange(isFirst, false)) {
    engine::Log::Write(
        "<color=yellow>RequireDebugが指定されているため,ローカルファイルから読み込みます</color>");
  }
  std::string path = engine::Files::ProgramFolder().string();
  // The parts are joined as plain text, so a folder given in the setting must bring its own
  // separators, as the default does at both ends.
  path += Configure::GetOwn("LuaRequireLocalPath").value_or("/../../tavrolindata/Assets/DataLua/");
  if (!engine::Files::StaysInside(filename)) return std::nullopt;
  return engine::Files::Read(path.append(filename));
}

std::optional<std::string> ReadStoredFile(std::string_view filename) {
  // The store keeps scripts as text files: "all.lua" is found there as "all.lua.txt".
  const std::string stored = std::string(filename) + ".txt";
  if (!_G::Cfs || !_G::Cfs->ExistsInBucket(stored)) return std::nullopt;
  return _G::Cfs->GetString(stored);
}

// Whether the name begins with an entry of the setting KEY.Start or, without that setting, ends
// with one of KEY.End.
bool IsListed(const std::string& key, std::string_view name, bool withoutSettings) {
  const auto hasMatch = [](std::string_view list, const auto& matches) {
    const auto entries = Split(list, ",");
    return std::any_of(entries.begin(), entries.end(),
                       [&](std::string_view entry) { return matches(Trim(entry)); });
  };
  const std::string_view starts = Configure::Get(key + ".Start", "");
  // A filled Start list decides alone, and End is not read. With Start "Hooks., Get" the name
  // "GetEyeCatchVorn" matches the second entry, since the blank is trimmed.
  if (!starts.empty()) return hasMatch(starts, [=](auto entry) { return name.starts_with(entry); });
  const std::string_view ends = Configure::Get(key + ".End", "");
  if (!ends.empty()) return hasMatch(ends, [=](auto entry) { return name.ends_with(entry); });
  return withoutSettings;
}

// What developers read of a call, if they have asked for it.
class Trace {
 public:
  explicit Trace(std::string_view name) {
    if (!Configure::GetBool("Debug.LuaCallName")) return;
    // Without lists every call is traced, and the exclusion below leaves out none; hence the
    // different last arguments.
    if (!IsListed("Debug.LuaCallName", name, true)) return;
    if (IsListed("Debug.LuaCallName.Exclusion", name, false)) return;
    line_ = "<color=lime><b>" + std::string(name) + "</b></color>";
  }
  void Write(std::string_view outcome = {}) const {
    if (!line_.empty()) engine::Log::Write(line_ + std::string(outcome));
  }

 private:
  // Empty when this call is not traced, which makes Write do nothing.
  std::string line_;
};

void ReportCallError(std::string_view name, ScriptMachine::Arguments parameters) {
  engine::Log::Exception(name);
  // The answer to a report calls the same hook again, which would go on for ever.
  if (name == "Hooks.OnRequest" && !parameters.empty() && parameters[0] == Value("query/log"))
    return;
  Port<GameServer>::Get().SendLog("func call error:" + std::string(name) + " ", Json());
}

}  // namespace

void ScriptMachine::OnAwake() {
  SoleComponent::OnAwake();
  // A second host gets no Lua state and does not touch the shared screen lock.
  if (Instance() != this) return;
  Owner().SurviveSceneLoads();
  IsScreenLock = false;
  lua_ = std::make_unique<LuaState>();
}

// --- loading ---

void ScriptMachine::LoadFile(std::string_view filename) {
  // Only a missing variant leads to the plain file. A variant that is there but fails to run still
  // counts as loaded, so the plain file is not run after it.
  if (!OriginalLoadFile(LocaleVariant(filename))) OriginalLoadFile(filename);
}

bool ScriptMachine::OriginalLoadFile(std::string_view filename) {
  const std::string name(filename);
  Configure::Log("Debug.LuaDoScript", "LoadFile:" + name);
  const bool isLocal = IsLocalAllowed();
  const auto script = isLocal ? ReadLocalFile(name) : ReadStoredFile(name);
  // A stored script that fails is dropped from the store's keeping; a developer's local file is
  // left alone. The result tells whether the script was found, not whether it ran.
  if (script && !DoExecute(*script, name) && !isLocal) _G::Cfs->Forget(name + ".txt");
  return script.has_value();
}

bool ScriptMachine::DoExecute(std::string_view script, const std::string& filename) {
  try {
    lua_->Run(script, filename);
    return true;
  } catch (const std::exception& error) {
    Configure::LogWarning("Dev", "DoExecute Error");
    Configure::LogWarning("Dev", error.what());
    Configure::LogWarning("Debug.LuaDoScript", "cannot load file");
    return false;
  }
}

// --- calling ---

Value ScriptMachine::Execute(std::string_view funcName, Arguments parameters) {
  const Trace trace(funcName);
  try {
    const Value function = lua_->Find(funcName);
    // A missing function is only traced, not reported to the server; the report is for calls that
    // throw.
    if (function.IsNone()) {
      trace.Write("<color=red><b> is not found</b></color>");
      return {};
    }
    trace.Write();
    return LuaState::CallWith(function, parameters);
  } catch (...) {
    trace.Write("<color=red><b> is call error</b></color>");
    ReportCallError(funcName, parameters);
    return {};
  }
}

Value ScriptMachine::ExecuteSafe(std::string_view funcName, Arguments parameters) {
  return IsUpdateReady && HasFunction(funcName) ? Execute(funcName, parameters) : Value();
}

// --- tasks ---

// The scripts themselves say how a function becomes a thread and how that goes on.
Value ScriptMachine::StartTask(const Value& func, const Values& args) const {
  // The wrapper gets the function first and then its arguments, all in one list.
  Values all = {func};
  all.insert(all.end(), args.begin(), args.end());
  return LuaState::CallWith(lua_->Find("CoroutineWrapper.Create"), all);
}

bool ScriptMachine::ResumeTask(const Value& thread) const {
  if (thread.IsNone()) return false;
  const Value status = LuaState::Call(lua_->Find("CoroutineWrapper.Status"), thread);
  const auto* text = std::get_if<std::string>(&status.content);
  if (!text) throw engine::Error("CoroutineWrapper.Status gives no text");
  if (*text != "suspended") return false;
  LuaState::Call(lua_->Find("CoroutineWrapper.Resume"), thread);
  // True even when this step was the last, so the end is noticed one frame later. A function that
  // yields twice is resumed in frames 1, 2 and 3, and in frame 4 its status is no longer
  // "suspended".
  return true;
}

// The parameters are taken by value because the routine outlives the call that starts it;
// references could dangle after the first wait.
Routine ScriptMachine::ExecuteInCoroutine(Value func, Values args, Action onFinished) {
  try {
    const Value thread = StartTask(func, args);
    while (ResumeTask(thread)) co_await engine::NextFrame();
  } catch (...) {
    engine::ReportError(std::current_exception(), "task of a script");
  }
  // Stands outside of the try, so that a failed task also lets the waiting caller go on.
  if (onFinished) onFinished();
}

Routine ScriptMachine::RunFor(engine::Observer<Value> listener, Value func, Values args) {
  try {
    const Value thread = StartTask(func, args);
    while (ResumeTask(thread)) co_await engine::NextFrame();
  } catch (...) {
    listener.Fail(std::current_exception());
    // A failed stream must give neither a value nor an end after its failure.
    co_return;
  }
  listener.Next({});
  listener.Complete();
}

void ScriptMachine::ExecuteThread(const Value& func, Values args, Action onFinished) {
  const auto* name = std::get_if<std::string>(&func.content);
  // Text is taken as the name of a function and looked up now; any other value goes to the task as
  // it is.
  if (!name || HasFunction(*name)) {
    StartRoutine(ExecuteInCoroutine(name ? lua_->Find(*name) : func, std::move(args),
                                    std::move(onFinished)));
  } else if (onFinished) {
    onFinished();
  }
}

void ScriptMachine::ExecuteThreadWithString(std::string_view code, Action onFinished) {
  const std::string name = "ExecuteStringThread";
  // The code becomes the body of a global function, which each call defines anew. A task already
  // running keeps the function it was started with. The code begins on the second line of the
  // chunk, so Lua's line numbers are one higher than in the given text.
  const bool isDefined = DoExecute("function " + name + "()\n" + std::string(code) + "\nend", name);
  // A faulty text must not run what the last one has defined.
  ExecuteThread(isDefined ? name : "", {}, std::move(onFinished));
}

Stream<Value> ScriptMachine::ExecuteThreadWithFunction(Value func, Values param) {
  // The function and its arguments are copied into the stream, since a subscription may come much
  // later. The host is looked up only then, so it must exist at that time.
  return Stream<Value>::From([=](const engine::Observer<Value>& listener) {
    ScriptMachine& host = *Instance();
    host.StartRoutine(host.RunFor(listener, func, param));
  });
}

Stream<Value> ScriptMachine::ExecuteThreadWithFunctionName(std::string_view funcName,
                                                           Values param) {
  const Value func = Instance() ? Instance()->lua_->Find(funcName) : Value();
  // A listener cannot tell a missing function from a finished task: both give a none. The name is
  // looked up when the stream is made, not at each subscription.
  if (func.IsNone()) return Stream<Value>::Of({});
  return ExecuteThreadWithFunction(func, std::move(param));
}

engine::ClassBuilder<ScriptMachine> ScriptMachine::Services() {
  return engine::ClassBuilder<ScriptMachine>(engine::ClassOf<ScriptMachine>());
}
