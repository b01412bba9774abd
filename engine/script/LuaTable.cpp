/*
 * Lets C++ hold a script's table and turn it into a list or map when a C++ type asks for one. A
 * Hold stands for a slot in Lua's registry, and each use fetches the table from there by its
 * number. Become creates the target, fills it through the operations its ClassInfo lists, and
 * keeps the result. Describe hooks Become into the class information, which is how conversions
 * reach it.
 */
#include "engine/script/LuaTable.h"

#include <algorithm>

#include "engine/script/Core.h"

namespace engine {
namespace script {

Hold::Hold(std::shared_ptr<Core> core, int number) : core(std::move(core)), number(number) {}
// Gives the registry slot back. Copying is deleted because two Holds with one number would drop it
// twice.
Hold::~Hold() { core->Drop(number); }

}  // namespace script

namespace {

// The keys of the table at an index: numbers, then texts. Lua's own order differs between runs.
std::vector<Value> SortedKeys(lua_State* lua, int table) {
  std::vector<Value> keys;
  // lua_next needs the untouched key on top for the next round, so only the value is popped. Pull
  // reads a key by its own type; turning a number key into a string in place would confuse
  // lua_next.
  for (lua_pushnil(lua); lua_next(lua, table); lua_pop(lua, 1)) {
    keys.push_back(script::Pull(lua, lua_gettop(lua) - 1));
  }
  // Compares the kind first, by its place in the variant: whole numbers precede reals, and those
  // precede texts. Keys 10, "b", 1.5 and 2 come out as 2, 10, 1.5, "b". Keys without an order,
  // such as tables, stay as lua_next gave them.
  std::stable_sort(keys.begin(), keys.end(), [](const Value& a, const Value& b) {
    if (a.content.index() != b.content.index()) return a.content.index() < b.content.index();
    if (auto* number = std::get_if<int64_t>(&a.content)) return *number < b.ToInteger();
    if (auto* real = std::get_if<double>(&a.content)) return *real < b.ToReal();
    if (auto* text = std::get_if<std::string>(&a.content)) return *text < b.ToText();
    return false;
  });
  return keys;
}

// Counts the tables within tables that are being converted: one may hold itself.
class Nesting {
 public:
  Nesting() {
    // Thrown before the count goes up, since no destructor runs for a constructor that throws. As
    // a plain Error it also passes Become's catch, so no other overload is tried.
    if (depth_ == kMostDepth) throw Error("a table is nested too deeply, or holds itself");
    ++depth_;
  }
  ~Nesting() { --depth_; }

 private:
  static constexpr int kMostDepth = 64;
  static inline thread_local int depth_ = 0;
};

void FillList(lua_State* lua, int table, const ListOperations& list, void* made) {
  auto count = static_cast<int>(lua_rawlen(lua, table));
  // Without insert the target has a fixed length, so its elements can only be set and the counts
  // must agree.
  if (!list.insert && count != list.size(made)) throw ConversionError("a table of another length");
  for (int i = 0; i < count; ++i) {
    // Lua counts from 1 and the target from 0: element 1 of the table goes to place 0.
    lua_rawgeti(lua, table, i + 1);
    (list.insert ? list.insert : list.set)(made, i, script::Pull(lua, lua_gettop(lua)));
    lua_pop(lua, 1);
  }
}

void FillMap(lua_State* lua, int table, const MapOperations& map, void* made) {
  // Going through sorted keys makes the order of insertion the same in every run, which shows in
  // maps that preserve it.
  for (const Value& key : SortedKeys(lua, table)) {
    script::Push(lua, key);
    lua_rawget(lua, table);
    map.set(made, key, script::Pull(lua, lua_gettop(lua)));
    lua_pop(lua, 1);
  }
}

}  // namespace

Value LuaTable::Get(const Value& key) const {
  lua_State* lua = core->Lua();
  script::StackTop top(lua);
  script::Reserve(lua, 0);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, number);
  script::Push(lua, key);
  script::GetMember(lua);
  return script::Pull(lua, lua_gettop(lua));
}

// The result belongs to copies_. It is valid until the table is asked for the same class again or
// is destroyed; null means that the table does not suit.
void* LuaTable::Become(const ClassInfo& target) {
  if (!target.create || (!target.list && !target.map)) return nullptr;
  const Nesting nesting;
  lua_State* lua = core->Lua();
  script::StackTop top(lua);
  script::Reserve(lua, 0);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, number);
  std::shared_ptr<void> made = target.create();
  try {
    // What can be both, such as a JSON value, becomes what the table looks like.
    if (target.list && (!target.map || lua_rawlen(lua, -1) > 0)) {
      FillList(lua, lua_gettop(lua), *target.list, made.get());
    } else {
      FillMap(lua, lua_gettop(lua), *target.map, made.get());
    }
  } catch (const ConversionError&) {
    return nullptr;  // another overload may suit
  }
  // Reached only after a successful fill, so a failed attempt leaves the earlier copy in place.
  // The pointer returned is to the object, not into the vector, and survives the vector's growth.
  std::erase_if(copies_, [&](const auto& copy) { return copy.first == &target; });
  return copies_.emplace_back(&target, std::move(made)).second.get();
}

void Describe<LuaTable>::In(ClassInfo& info) {
  info.name = "a table";
  info.become = [](void* self, const ClassInfo& target) {
    return static_cast<LuaTable*>(self)->Become(target);
  };
}

void Describe<LuaThread>::In(ClassInfo& info) { info.name = "a coroutine"; }

}  // namespace engine
