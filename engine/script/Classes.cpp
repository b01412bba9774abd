/*
 * Turns the engine's class descriptions into what Lua scripts see. For each listed class,
 * BindClasses fills a table under the class's name with entries, operations, static fields and a
 * constructor call. PushClass makes the metatable of a class's objects on first demand and keeps
 * it in Lua's registry under the address of its ClassInfo. The closures carry bare pointers to
 * Field and Operation, so the descriptions must neither move nor go while the Lua state lives.
 * Calls take their arguments from the Lua stack, go through ClassInfo and push the result.
 */
#include "engine/object/Registry.h"
#include "engine/script/Core.h"

namespace engine::script {
namespace {

constexpr int kMostArguments = 16;

// The arguments of a call from `first` on.
class Arguments {
 public:
  // Delegating to the empty constructor makes the object count as constructed, so if Pull throws
  // midway the destructor still runs and destroys the count_ values made so far. With `first` 2, a
  // top of 17 gives 16 arguments and passes, 18 throws, and 1 gives an empty span.
  Arguments(lua_State* lua, int first) : Arguments() {
    int last = lua_gettop(lua);
    if (last - first >= kMostArguments) throw Error("too many arguments");
    for (; first <= last; ++first, ++count_) new (&values_[count_]) Value(Pull(lua, first));
  }
  ~Arguments() {
    while (count_ > 0) values_[--count_].~Value();
  }
  operator std::span<const Value>() const { return {values_, count_}; }

 private:
  // The union leaves the values raw: only the first count_ of them exist.
  Arguments() {}

  size_t count_ = 0;
  union {
    Value values_[kMostArguments];
  };
};

// Upvalues of the next two: the first overload, their number.
std::span<const Operation> Overloads(lua_State* lua) {
  return {static_cast<const Operation*>(lua_touserdata(lua, lua_upvalueindex(1))),
          static_cast<size_t>(lua_tointeger(lua, lua_upvalueindex(2)))};
}

int CallOperation(lua_State* lua) {
  std::span<const Operation> overloads = Overloads(lua);
  Reference room;
  const Reference* self = &room;
  // The first overload speaks for all of the same name. Without an object the arguments begin at
  // 1, otherwise at 2, behind the object.
  bool isStatic = overloads[0].isStatic;
  if (!isStatic) {
    self = &ObjectAt(lua, 1, room);
    if (!self->pointer) throw Error(overloads[0].name + " has no object: call it with ':'");
  }
  Push(lua, ClassInfo::Call(*self, overloads, Arguments(lua, isStatic ? 1 : 2)));
  return 1;
}

int Construct(lua_State* lua) {  // the class, the arguments
  Push(lua, ClassInfo::Call({}, Overloads(lua), Arguments(lua, 2)));
  return 1;
}

void PushOverloads(lua_State* lua, std::span<const Operation> overloads, lua_CFunction call) {
  lua_pushlightuserdata(lua, const_cast<Operation*>(overloads.data()));
  lua_pushinteger(lua, static_cast<lua_Integer>(overloads.size()));
  lua_pushcclosure(lua, call, 2);
}

// --- fields; upvalue 1: Field by name ---

const Field* FieldAt2(lua_State* lua) {
  // The lookup is raw, and a missing name gives nil, which lua_touserdata turns into null. The
  // stack ends as it was, so the object and the key stay at 1 and 2 for PushMember.
  lua_pushvalue(lua, 2);
  lua_rawget(lua, lua_upvalueindex(1));
  auto* field = static_cast<const Field*>(lua_touserdata(lua, -1));
  lua_pop(lua, 1);
  return field;
}

[[noreturn]] void FailUnknown(lua_State* lua, const Reference& object) {
  // Only a real string is read here, because lua_tostring would change a number on the stack into
  // text.
  std::string key = lua_type(lua, 2) == LUA_TSTRING ? lua_tostring(lua, 2) : "of this kind";
  throw Error(Value(object).KindName() + " has no member " + key + " for scripts");
}

int ReadField(lua_State* lua) {
  Reference room;
  const Reference& object = ObjectAt(lua, 1, room);
  const Field* field = FieldAt2(lua);
  if (!field) FailUnknown(lua, object);
  PushMember(lua, object, *field->type, ClassInfo::Read(object, *field));
  return 1;
}

// Upvalue 2: the class.
int IndexObject(lua_State* lua) {
  // Operations come first and hide a field of the same name. This part only looks up raw and
  // throws nothing, so it needs no Entry; ReadField does. Called directly, it still sees this
  // closure's upvalue 1, the fields.
  lua_pushvalue(lua, 2);
  if (lua_rawget(lua, lua_upvalueindex(2)) != LUA_TNIL) return 1;
  lua_settop(lua, 2);
  return Entry<ReadField>(lua);
}

int WriteField(lua_State* lua) {
  Reference room;
  const Reference& object = ObjectAt(lua, 1, room);
  const Field* field = FieldAt2(lua);
  if (!field) FailUnknown(lua, object);
  ClassInfo::Write(object, *field, Pull(lua, 3));
  return 0;
}

int ReadStaticField(lua_State* lua) {
  const Field* field = FieldAt2(lua);
  // Returning nothing makes an unknown name read as nil on a class, whereas on an object it is an
  // error.
  if (!field || !field->isStatic) return 0;
  Push(lua, ClassInfo::Read({}, *field));
  return 1;
}

int WriteStaticField(lua_State* lua) {
  const Field* field = FieldAt2(lua);
  if (field && field->isStatic) {
    ClassInfo::Write({}, *field, Pull(lua, 3));
  } else if (lua_type(lua, 2) == LUA_TSTRING) {
    lua_rawset(lua, 1);  // a script's own addition to the class
  } else {
    throw Error("members of a class have names");
  }
  return 0;
}

// --- tables ---

// The nested tables that "Namespace.Outer+Inner" names; makes those that are missing.
void PushNamed(lua_State* lua, std::string_view name) {
  // "A.B+C" goes through "A", "B" and "C", each table taking the place of the one before, so that
  // one table remains. Anything else than a table under such a name is replaced. An empty name
  // leaves the global table itself.
  lua_pushglobaltable(lua);
  while (!name.empty()) {
    std::string_view part = name.substr(0, name.find_first_of(".+"));
    // The last part has no separator behind it, hence the limit.
    name.remove_prefix(std::min(part.size() + 1, name.size()));
    lua_pushlstring(lua, part.data(), part.size());
    lua_pushvalue(lua, -1);
    if (lua_rawget(lua, -3) != LUA_TTABLE) {
      lua_pop(lua, 1);
      lua_newtable(lua);
      lua_pushvalue(lua, -2);
      lua_pushvalue(lua, -2);
      lua_rawset(lua, -5);
    }
    lua_replace(lua, -3);
    lua_pop(lua, 1);
  }
}

bool HasOwn(lua_State* lua, const std::string& name) {
  lua_pushstring(lua, name.c_str());
  bool has = lua_rawget(lua, -2) != LUA_TNIL;
  lua_pop(lua, 1);
  return has;
}

// Adds to the table on top what is not there yet: the own members hide those of the base.
void AddOperations(lua_State* lua, const ClassInfo& info) {
  for (const ClassInfo* from = &info; from; from = from->base) {
    for (const Operation& operation : from->operations) {
      // The first overload of a name binds all those of its class, so the later ones are skipped
      // here. Overloads in a base are not joined to them. The check is raw, so it never runs a
      // metatable's __index.
      if (HasOwn(lua, operation.name)) continue;
      lua_pushstring(lua, operation.name.c_str());
      PushOverloads(lua, from->FindOperations(operation.name), Entry<CallOperation>);
      lua_rawset(lua, -3);
    }
  }
}

void PushFields(lua_State* lua, const ClassInfo& info) {
  lua_newtable(lua);
  for (const ClassInfo* from = &info; from; from = from->base) {
    for (const Field& field : from->fields) {
      if (HasOwn(lua, field.name)) continue;
      lua_pushstring(lua, field.name.c_str());
      lua_pushlightuserdata(lua, const_cast<Field*>(&field));
      lua_rawset(lua, -3);
    }
  }
}

// Leaves the metatable of the things of a class. An unlisted class shows what it has from a base
// that is listed for scripts.
void MakeClass(lua_State* lua, const ClassInfo& info) {
  lua_newtable(lua);
  int metatable = lua_gettop(lua);
  lua_pushvalue(lua, metatable);
  lua_rawsetp(lua, LUA_REGISTRYINDEX, &info);
  PushWeakTable(lua);
  // The values are weak: being listed here does not keep an object alive.
  lua_rawseti(lua, metatable, kObjectsOfClass);
  lua_pushboolean(lua, false);
  lua_setfield(lua, metatable, "__metatable");  // hides it from scripts
  lua_pushstring(lua, Value(Reference{&info, &metatable, {}, {}, false}).KindName().c_str());
  lua_setfield(lua, metatable, "__name");
  SetFunction(lua, "__gc", Entry<FreeThing>);
  // Lists and maps get their elements and list functions instead of the fields and operations of
  // the class.
  if (info.list || info.map) return DescribeContainer(lua, info);

  const ClassInfo* listed = &info;
  while (listed && !listed->forScripts) listed = listed->base;
  static const ClassInfo opaque(typeid(void));
  if (!listed) listed = &opaque;
  PushFields(lua, *listed);
  // The fields are needed twice: IndexObject takes one copy along with the class table, WriteField
  // the other.
  lua_pushvalue(lua, -1);
  // PushNamed would give the global table for an empty name, and the operations would end up among
  // the globals.
  if (listed->name.empty()) {
    lua_newtable(lua);
  } else {
    PushNamed(lua, listed->name);
  }
  AddOperations(lua, *listed);
  for (const char* sign : {"__add", "__sub", "__eq"}) {  // Lua looks for these here alone
    lua_pushstring(lua, sign);
    lua_rawget(lua, -2);
    lua_setfield(lua, metatable, sign);
  }
  lua_pushcclosure(lua, IndexObject, 2);
  lua_setfield(lua, metatable, "__index");
  lua_pushcclosure(lua, Entry<WriteField>, 1);
  lua_setfield(lua, metatable, "__newindex");
}

// Static members, constructors and entries, in the class's own table.
void BindClass(lua_State* lua, const ClassInfo& info) {
  // For a class that is no container, this also puts the operations into the named table that the
  // next line fetches. Entries are set afterwards and win over an operation of the same name.
  PushClass(lua, info);
  PushNamed(lua, info.name);
  for (const auto& [name, value] : info.entries) {
    lua_pushinteger(lua, value);
    lua_setfield(lua, -2, name.c_str());
  }
  lua_newtable(lua);
  // Holds instance fields too; ReadStaticField and WriteStaticField sort them out at each use.
  PushFields(lua, info);
  lua_pushvalue(lua, -1);
  lua_pushcclosure(lua, Entry<ReadStaticField>, 1);
  lua_setfield(lua, -3, "__index");
  lua_pushcclosure(lua, Entry<WriteStaticField>, 1);
  lua_setfield(lua, -2, "__newindex");
  if (!info.constructors.empty()) {
    PushOverloads(lua, info.constructors, Entry<Construct>);
    lua_setfield(lua, -2, "__call");
  }
  lua_pushboolean(lua, false);
  lua_setfield(lua, -2, "__metatable");
  // Comes last: with the metatable in place, setting a new entry above would have gone through
  // WriteStaticField.
  lua_setmetatable(lua, -2);
}

}  // namespace

void PushWeakTable(lua_State* lua) {
  lua_newtable(lua);
  // All weak tables share one metatable, which is filled only when it has just been made.
  if (luaL_newmetatable(lua, "weak")) {
    lua_pushstring(lua, "v");
    lua_setfield(lua, -2, "__mode");
  }
  lua_setmetatable(lua, -2);
}

void SetFunction(lua_State* lua, const char* name, lua_CFunction function, int upvalues) {
  // The closure takes `upvalues` values off the top, so the table to fill must lie right below
  // them.
  lua_pushcclosure(lua, function, upvalues);
  lua_setfield(lua, -2, name);
}

void PushClass(lua_State* lua, const ClassInfo& info) {
  if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &info) != LUA_TNIL) return;
  lua_pop(lua, 1);
  // MakeClass needs more stack than a caller may have left; the usual way, with the metatable
  // found, does without.
  Reserve(lua, 0);
  MakeClass(lua, info);
}

void BindClasses(lua_State* lua) {
  for (const ClassInfo* info : Registry::All()) {
    if (!info->forScripts) continue;
    // BindClass leaves the metatable and the class table behind, and this drops them before the
    // next class.
    StackTop top(lua);
    BindClass(lua, *info);
  }
}

}  // namespace engine::script
