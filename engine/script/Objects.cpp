/*
 * Shows C++ objects to Lua as userdata that hold a Thing. A Thing of level 0 has a Reference of
 * its own, and PushObject finds it again by address so that one object stays one Lua value. A
 * deeper Thing is a part of another: it stores only its holder and key, and ObjectAt reads it anew
 * at each use. PushMember decides which of the two a member becomes.
 */
#include "engine/script/Core.h"

namespace engine::script {
namespace {

// What a thing keeps beside its reference.
constexpr int kParts = 1;   // the parts of it that scripts hold, by key
constexpr int kHolder = 2;  // of a part
constexpr int kKey = 3;
// Bounds the recursion of ObjectAt, which goes one call deeper for each level.
constexpr int kMostLevels = 200;

int LevelAt1(lua_State* lua) { return static_cast<Thing*>(lua_touserdata(lua, 1))->level; }

void NewThing(lua_State* lua, const ClassInfo& type, Thing thing) {
  // Only a part needs the slots for holder and key; an object of level 0 has just the one for its
  // parts.
  void* place = lua_newuserdatauv(lua, sizeof(Thing), thing.level > 0 ? kKey : kParts);
  new (place) Thing(std::move(thing));
  // The metatable comes after the Thing is built, so no metamethod can meet raw memory.
  PushClass(lua, type);
  lua_setmetatable(lua, -2);
}

// The part of the thing at index 1 that stands under the key at index 2.
void PushPart(lua_State* lua, const ClassInfo& type) {
  if (LevelAt1(lua) == kMostLevels) throw Error("a thing is nested too deeply");
  // The table of parts is made on first need. It is weak, so being listed there does not keep a
  // part alive.
  if (lua_getiuservalue(lua, 1, kParts) == LUA_TNIL) {
    PushWeakTable(lua);
    lua_pushvalue(lua, -1);
    lua_setiuservalue(lua, 1, kParts);
  }
  int parts = lua_gettop(lua);
  lua_pushvalue(lua, 2);
  if (lua_rawget(lua, parts) != LUA_TNIL) return;
  // The Reference stays empty on purpose, as the address may change. Holder and key go into user
  // values, so the part keeps its holder alive.
  NewThing(lua, type, {{}, LevelAt1(lua) + 1});
  lua_pushvalue(lua, 1);
  lua_setiuservalue(lua, -2, kHolder);
  lua_pushvalue(lua, 2);
  lua_setiuservalue(lua, -2, kKey);
  lua_pushvalue(lua, 2);
  lua_pushvalue(lua, -2);
  lua_rawset(lua, parts);
}

}  // namespace

// Leaves exactly one value, in the slot where the class was first pushed.
void PushObject(lua_State* lua, const Reference& reference) {
  PushClass(lua, *reference.type);
  lua_rawgeti(lua, -1, kObjectsOfClass);
  lua_replace(lua, -2);
  int objects = lua_gettop(lua);
  if (lua_rawgetp(lua, objects, reference.pointer) != LUA_TNIL) {
    Reference& known = static_cast<Thing*>(lua_touserdata(lua, -1))->reference;
    if (known.IsAlive()) {
      if (!known.owner && !known.guarded) known = reference;  // it may keep more alive than before
      lua_replace(lua, objects);
      return;
    }
    // Another object has taken the place of a destroyed one.
  }
  NewThing(lua, *reference.type, {reference});
  lua_pushvalue(lua, -1);
  lua_rawsetp(lua, objects, reference.pointer);
  lua_replace(lua, objects);
  lua_settop(lua, objects);
}

// Needs the holder at index 1 and the key at index 2, where PushPart looks for them.
void PushMember(lua_State* lua, const Reference& holder, const TypeInfo& type,
                const Value& member) {
  const Reference* part = member.AsReference();
  bool standsThere = part && part->owner == holder.owner && type.kind != TypeKind::Reference;
  // Elements of lists and maps can change their address, and so can whatever lies within a part.
  // In list[0].position, the element becomes a part of level 1 and its position, if stored in
  // place, one of level 2.
  bool mayMove = holder.type->list || holder.type->map || LevelAt1(lua) > 0;
  if (standsThere && mayMove) {
    PushPart(lua, *part->type);
  } else {
    Push(lua, member);
  }
}

// The result may refer to `room`, so the caller must keep that as long as the result. The index
// must count from the bottom, because it is used again after a push.
const Reference& ObjectAt(lua_State* lua, int index, Reference& room) {
  static const Reference nothing;
  if (lua_type(lua, index) != LUA_TUSERDATA) return nothing;
  const Thing& thing = *static_cast<Thing*>(lua_touserdata(lua, index));
  if (thing.level == 0) return thing.reference;
  Reserve(lua, 0);
  StackTop top(lua);
  lua_getiuservalue(lua, index, kKey);
  Value key = Pull(lua, lua_gettop(lua));
  lua_getiuservalue(lua, index, kHolder);
  Reference holder;
  // Resolves the holder first, up to the object of level 0, then reads the element under the key.
  // If nothing is there, `room` comes back as it was given.
  Value part = ReadElement(ObjectAt(lua, lua_gettop(lua), holder), key);
  if (const Reference* found = part.AsReference()) room = *found;
  return room;
}

int FreeThing(lua_State* lua) {
  // Lets go of the object but leaves an empty Reference, which later finalizers can still meet.
  static_cast<Thing*>(lua_touserdata(lua, 1))->reference = {};
  return 0;
}

}  // namespace engine::script
