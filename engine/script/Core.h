#pragma once

// What the files of this folder share. It includes Lua itself; everybody else uses LuaState.h.
//
// Lua raises an error by a jump that skips destructors. So nothing here lets it raise one while C++
// has something to destroy:
// - A function that scripts call is an Entry. Its body may throw; what it threw is raised only when
//   the body has ended.
// - C++ runs scripts, and whatever may call their metatables, with RunScript, which throws.
// - All else that the bodies ask of Lua can only fail for want of memory, and the limit on that
//   holds only while a script runs.

#include <ctime>
#include <mutex>
#include <span>
#include <thread>
#include <utility>

#include <lua.hpp>

#include "engine/script/LuaState.h"

namespace engine::script {

class Core : public std::enable_shared_from_this<Core> {
 public:
  static Core& Of(lua_State* lua) { return **static_cast<Core**>(lua_getextraspace(lua)); }

  Core();
  ~Core();
  void Close();
  // The thread of the state that C++ may use now. Throws when the state is closed.
  lua_State* Lua() const;

  int Keep(lua_State* lua, int index);  // the number of a Hold
  void Drop(int number);                // from any thread

  lua_State* current = nullptr;          // where C++ works; null while a script runs
  static inline Core* asking = nullptr;  // whose script has called the C++ that works

  // A call from C++ may take so many instructions, with all that it calls, and no more.
  int depth = 0;  // of such calls
  int64_t instructionsLeft = 0;
  // Nor may it hold up a frame for long. A road of the tests is one call that lets frames pass:
  // what the game does in them is not the script's work.
  std::clock_t start = 0;  // of what it has done in `frame`
  int frame = 0;
  void StartClock();
  // For work that Lua doesn't count. Raises an error in the script when too little is left.
  void Spend(lua_State* lua, int64_t instructions);
  static int64_t ToRead(size_t bytes);  // the instructions that take as long
  // Whether a coroutine has ended so. In what it would still do Lua counts nothing.
  static bool HasCutOff(lua_State* coroutine);

 private:
  static void* Allocate(void* core, void* block, size_t size, size_t wanted);

  lua_State* main_ = nullptr;
  size_t bytes_ = 0;
  const std::thread::id thread_ = std::this_thread::get_id();
  std::mutex mutex_;
  std::vector<int> dropped_;  // by other threads
};

// The stack as it was, however the block is left.
class StackTop {
 public:
  explicit StackTop(lua_State* lua) : lua_(lua), top_(lua_gettop(lua)) {}
  ~StackTop() { lua_settop(lua_, top_); }

 private:
  lua_State* lua_;
  int top_;
};

// Room on the stack for `count` values and a bit of work with them.
void Reserve(lua_State* lua, size_t count);

void PushError(lua_State* lua);  // the exception that is being handled

template <int (*body)(lua_State*)>
int Caught(lua_State* lua) noexcept {
  try {
    return body(lua);
  } catch (...) {
    PushError(lua);
    return -1;
  }
}

template <int (*body)(lua_State*)>
int Entry(lua_State* lua) {
  Core& core = Core::Of(lua);
  lua_State* before = std::exchange(core.current, lua);
  Core* askingBefore = std::exchange(Core::asking, &core);
  int results = Caught<body>(lua);
  Core::asking = askingBefore;
  core.current = before;
  return results >= 0 ? results : lua_error(lua);
}

// Calls the function below `arguments` on the stack, in whose place its first result comes.
void RunScript(lua_State* lua, int arguments);
// Replaces a thing and a key on the stack by the member, as a script would see it.
void GetMember(lua_State* lua);

// Lets the functions of Lua's library count what they do.
void CountLibrary(lua_State* lua);

// --- values ---
void Push(lua_State* lua, const Value& value);
void PushText(lua_State* lua, std::string text);
Value Pull(lua_State* lua, int index);

// --- objects ---
// A thing of the game, as scripts hold it. A record, list or map that stands within a list or map
// may move: it is looked up anew at each use, under its key in the thing that holds it.
struct Thing {
  Reference reference;
  int level = 0;  // of such a part: how many things it stands within
};

void PushObject(lua_State* lua, const Reference& reference);
// Pushes what was read from the thing at index 1 under the key at index 2.
void PushMember(lua_State* lua, const Reference& holder, const TypeInfo& type, const Value& member);
// The thing at an index from the bottom of the stack, an empty reference when there is none. `room`
// holds the answer for those that are looked up.
const Reference& ObjectAt(lua_State* lua, int index, Reference& room);
int FreeThing(lua_State* lua);

// --- classes ---
void BindClasses(lua_State* lua);
// Pushes what all things of a class have in common: their metatable.
void PushClass(lua_State* lua, const ClassInfo& info);
constexpr int kObjectsOfClass = 1;  // there: those that scripts hold, by address
void PushWeakTable(lua_State* lua);

// --- lists and maps ---
// Fills the metatable on top of the stack.
void DescribeContainer(lua_State* lua, const ClassInfo& info);
Value ReadElement(const Reference& holder, const Value& key);
void SetFunction(lua_State* lua, const char* name, lua_CFunction function, int upvalues = 0);

}  // namespace engine::script
