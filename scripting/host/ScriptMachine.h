#pragma once

// The host of the game's Lua scripts. It loads them from the content store, calls their functions
// by name, and runs those that take many frames. One component of the first scene, which lives as
// long as the program.
//
//   ScriptMachine::Instance()->LoadFile("all.lua");
//   ScriptMachine::Instance()->Execute("GetEyeCatchVorn").To<Master::VornTemplate*>();
//
// Optional hooks such as "Hooks.OnRequest" are called through Port<ScriptHooks>, from any
// library: that works without a host, too.
//
// What goes wrong in a script never stops the game: such a call is logged, reported to the server,
// and gives none. Main thread only.

#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/Convert.h"
#include "engine/script/LuaState.h"
#include "engine/stream/Stream.h"
#include "foundation/scene/Singletons.h"

namespace engine {
template <class T>
class ClassBuilder;
}

class ScriptMachine : public SoleComponent<ScriptMachine> {
 public:
  using Value = engine::Value;
  using Arguments = std::span<const Value>;
  using Values = std::vector<Value>;
  using Action = std::function<void()>;
  class Subscriber;  // in a header of its own

  bool IsUpdateReady = false;  // whether optional hooks are called; not so during a scene change
  void StopUpdate() { IsUpdateReady = false; }

  static inline bool IsScreenLock = false;  // by a script
  static inline std::optional<std::string> SceneType;

  // --- loading ---
  // Runs a script of the content store: the variant for the player's language, such as
  // "enemy.en.lua", or else the file itself. Nothing happens when there is neither.
  void LoadFile(std::string_view filename);
  bool OriginalLoadFile(std::string_view filename);  // without the variant; false: not there
  // Runs a text as one chunk. False when it failed, which is logged for developers.
  bool DoExecute(std::string_view script, const std::string& filename);

  // --- calling ---
  bool HasFunction(std::string_view funcName) const { return lua_->HasFunction(funcName); }
  // None when there is no such function, or when it fails.
  Value Execute(std::string_view funcName, Arguments parameters);
  Value Execute(std::string_view funcName, std::initializer_list<Value> parameters = {}) {
    return Execute(funcName, Arguments(parameters.begin(), parameters.size()));
  }
  // The same for an optional hook: none as well while scripts are not ready.
  Value ExecuteSafe(std::string_view funcName, Arguments parameters);

  // --- tasks: functions that run over many frames ---
  // `func` is a function, or the dotted name of one. The task goes on once a frame, beginning now;
  // `onFinished` is called in the frame after its last step, or at once when there is no such
  // function. An error is logged and ends the task, which counts as finished.
  void ExecuteThread(const Value& func, Values args = {}, Action onFinished = {});
  void ExecuteThreadWithString(std::string_view code, Action onFinished = {});
  engine::Routine ExecuteInCoroutine(Value func, Values args, Action onFinished);

  // Each subscription runs the function anew. The stream gives a none when the task has ended, and
  // fails when the task does.
  static engine::Stream<Value> ExecuteThreadWithFunction(Value func, Values param);
  static engine::Stream<Value> ExecuteThreadWithFunctionName(std::string_view funcName,
                                                             Values param);

  engine::LuaState& GetLua() { return *lua_; }

  // What scripts call as functions of this class. Later libraries add theirs, each in its
  // Register function:
  //
  //   ScriptMachine::Services().Operations<&SoundManager::PlayBGM>();
  static engine::ClassBuilder<ScriptMachine> Services();

  void OnAwake() override;

 private:
  engine::Routine RunFor(engine::Observer<Value> listener, Value func, Values args);
  Value StartTask(const Value& func, const Values& args) const;
  bool ResumeTask(const Value& thread) const;  // false when it has ended

  std::unique_ptr<engine::LuaState> lua_;
};
