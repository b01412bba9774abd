/*
 * Lets scripts use the engine's lists and maps with Lua's own syntax: indexing, assignment, length
 * and pairs, plus named functions for plain lists. DescribeContainer puts these into a class's
 * metatable. Each function first gets a living container through ContainerAt, then works through
 * the list or map operations of its type. Elements are read with ReadElement and pushed with
 * PushMember, which expects the container at stack index 1 and the key at 2. List indices begin at
 * 0, unlike those of Lua tables.
 */
#include "engine/script/Core.h"

namespace engine::script {
namespace {

// Some things, such as JSON values, are a list or a map as it comes. The one that they are not has
// no elements then, and the kind of a key tells which one is meant.
int SizeAsList(const Reference& holder) {
  return holder.type->list ? holder.type->list->size(holder.pointer) : 0;
}

int SizeAsMap(const Reference& holder) {
  return holder.type->map ? holder.type->map->size(holder.pointer) : 0;
}

int Size(const Reference& holder) { return SizeAsList(holder) + SizeAsMap(holder); }

// The index may also be that of an upvalue, as in NextElement.
const Reference& ContainerAt(lua_State* lua, int index, Reference& room) {
  const Reference& holder = ObjectAt(lua, index, room);
  if (!holder.IsAlive() || (!holder.type->list && !holder.type->map)) throw MissingReference();
  return holder;
}

bool IsMeantAsList(const Reference& holder, const Value& key) {
  // With only one of the two the key does not matter. With both, the integer 2 means the list and
  // the text "2" the map.
  if (!holder.type->list || !holder.type->map) return holder.type->list;
  return std::holds_alternative<int64_t>(key.content);
}

// `end` is the first index refused. In a list of 3, reading passes 3 and so refuses index 3, while
// Insert passes 4 and accepts it as the place behind the last element.
int IndexIn(const Reference& list, const Value& key, int end) {
  int64_t index = key.ToInteger();
  if (index < 0 || index >= end) {
    throw Error("index " + std::to_string(index) + " is outside a list of " +
                std::to_string(SizeAsList(list)));
  }
  return static_cast<int>(index);
}

const TypeInfo& ElementType(const ClassInfo& info) {
  // A type that is both uses the list's element type for its map values too.
  return info.list ? *info.list->element : *info.map->value;
}

int Index(lua_State* lua) {  // the list or map, a key
  Reference room;
  const Reference& holder = ContainerAt(lua, 1, room);
  // As with a Lua table, reading under nil gives nil and no error.
  if (lua_isnil(lua, 2)) return 0;
  PushMember(lua, holder, ElementType(*holder.type), ReadElement(holder, Pull(lua, 2)));
  return 1;
}

// Upvalue: what lists can do, by name.
int IndexList(lua_State* lua) {
  // Text names a function here and never an element, so an unknown name gives nil. Everything else
  // is taken as an index.
  if (lua_type(lua, 2) != LUA_TSTRING) return Entry<Index>(lua);
  lua_rawget(lua, lua_upvalueindex(1));
  return 1;
}

int Assign(lua_State* lua) {  // the list or map, a key, a value
  Reference room;
  const Reference& holder = ContainerAt(lua, 1, room);
  Value key = Pull(lua, 2);
  if (IsMeantAsList(holder, key)) {
    // Assigning replaces an existing element. It cannot lengthen a list, as the index equal to the
    // size is refused.
    int index = IndexIn(holder, key, SizeAsList(holder));
    holder.type->list->set(holder.pointer, index, Pull(lua, 3));
  } else if (lua_isnil(lua, 3)) {
    holder.type->map->remove(holder.pointer, key);
  } else {
    holder.type->map->set(holder.pointer, key, Pull(lua, 3));
  }
  return 0;
}

int Length(lua_State* lua) {
  Reference room;
  lua_pushinteger(lua, Size(ContainerAt(lua, 1, room)));
  return 1;
}

// Upvalues: the list or map, the position of the next element. Arguments: anything, the last key.
int NextElement(lua_State* lua) {
  Reference room;
  const Reference& holder = ContainerAt(lua, lua_upvalueindex(1), room);
  int size = Size(holder);
  auto position = static_cast<int>(lua_tointeger(lua, lua_upvalueindex(2)));
  // A type that is both goes as a list if that has elements, otherwise as a map.
  const MapOperations* map = SizeAsList(holder) > 0 ? nullptr : holder.type->map;
  if (map && position > 0) {
    // The entry that was just visited may have been removed.
    bool stands = position <= size && map->key(holder.pointer, position - 1) == Pull(lua, 2);
    // Removal moves the later entries down by one. With keys a, b, c, position is 1 after a; if
    // the script removes a, b stands at 0, so stepping back keeps b from being skipped. If the
    // last entry was removed, position exceeds size and no key is read there.
    if (!stands) --position;
  }
  if (position >= size) return 0;
  lua_pushinteger(lua, position + 1);
  lua_replace(lua, lua_upvalueindex(2));

  Value key = map ? map->key(holder.pointer, position) : Value(position);
  // The last key has been compared by now, so the stack can be laid out for PushMember. The
  // container stays alive through the upvalue. Afterwards the key is put below the member, as a
  // for loop expects them.
  lua_settop(lua, 0);
  lua_pushvalue(lua, lua_upvalueindex(1));
  Push(lua, key);
  PushMember(lua, holder, ElementType(*holder.type), ReadElement(holder, key));
  lua_pushvalue(lua, 2);
  lua_insert(lua, -2);
  return 2;
}

int Pairs(lua_State* lua) {
  lua_settop(lua, 1);
  lua_pushinteger(lua, 0);
  // Each loop gets a closure with its own position, so loops over the same container can be
  // nested.
  lua_pushcclosure(lua, Entry<NextElement>, 2);
  return 1;
}

// --- what only lists can do ---

const Reference& ListAt1(lua_State* lua, Reference& room) {
  // Catches a call with '.', where the first argument stands in the list's place.
  if (lua_type(lua, 1) != LUA_TUSERDATA) throw Error("there is no list: call it with ':'");
  const Reference& list = ContainerAt(lua, 1, room);
  if (!list.type->list) throw Error("this is no list");
  return list;
}

const Reference& GrowingListAt1(lua_State* lua, Reference& room) {
  const Reference& list = ListAt1(lua, room);
  // A list type without an insert operation is an array of fixed length.
  if (!list.type->list->insert) throw Error("an array keeps its length");
  return list;
}

int Add(lua_State* lua) {
  Reference room;
  const Reference& list = GrowingListAt1(lua, room);
  list.type->list->insert(list.pointer, Size(list), Pull(lua, 2));
  return 0;
}

int Insert(lua_State* lua) {
  Reference room;
  const Reference& list = GrowingListAt1(lua, room);
  int index = IndexIn(list, Pull(lua, 2), Size(list) + 1);
  list.type->list->insert(list.pointer, index, Pull(lua, 3));
  return 0;
}

int RemoveAt(lua_State* lua) {
  Reference room;
  const Reference& list = GrowingListAt1(lua, room);
  list.type->list->remove(list.pointer, IndexIn(list, Pull(lua, 2), Size(list)));
  return 0;
}

int Clear(lua_State* lua) {
  Reference room;
  const Reference& list = GrowingListAt1(lua, room);
  // Going from the end, no removal shifts an element that is still to be removed.
  for (int size = Size(list); size > 0; --size) list.type->list->remove(list.pointer, size - 1);
  return 0;
}

int ToTable(lua_State* lua) {
  Reference room;
  const Reference& list = ListAt1(lua, room);
  lua_settop(lua, 2);  // PushMember wants the key there
  lua_newtable(lua);
  for (int i = 0; i < Size(list); ++i) {
    // The key at 2 is renewed for each element, as PushMember reads it there. Element 0 becomes
    // entry 1 of the table.
    lua_pushinteger(lua, i);
    lua_replace(lua, 2);
    PushMember(lua, list, *list.type->list->element, ReadElement(list, i));
    lua_rawseti(lua, 3, i + 1);
    lua_settop(lua, 3);
  }
  return 1;
}

}  // namespace

Value ReadElement(const Reference& holder, const Value& key) {
  if (!holder.IsAlive()) throw MissingReference();
  if (IsMeantAsList(holder, key)) {
    int index = IndexIn(holder, key, SizeAsList(holder));
    return holder.type->list->get(holder.pointer, index, holder);
  }
  if (const MapOperations* map = holder.type->map) return map->get(holder.pointer, key, holder);
  // The holder is neither list nor map, so the key names one of its fields; an unknown name gives
  // an empty value.
  const Field* field = holder.type->FindField(key.ToText());
  return field ? ClassInfo::Read(holder, *field) : Value();
}

void DescribeContainer(lua_State* lua, const ClassInfo& info) {
  // Only plain lists get named functions. In a type that is also a map, "Add" may be a key, so
  // every text has to reach the elements.
  if (info.list && !info.map) {
    lua_newtable(lua);
    SetFunction(lua, "Add", Entry<Add>);
    SetFunction(lua, "Insert", Entry<Insert>);
    SetFunction(lua, "RemoveAt", Entry<RemoveAt>);
    SetFunction(lua, "Clear", Entry<Clear>);
    SetFunction(lua, "ToTable", Entry<ToTable>);
    // Takes the table of functions off the stack as its upvalue, so the metatable is on top again
    // for the calls below.
    SetFunction(lua, "__index", IndexList, 1);
  } else {
    SetFunction(lua, "__index", Entry<Index>);
  }
  SetFunction(lua, "__newindex", Entry<Assign>);
  SetFunction(lua, "__len", Entry<Length>);
  SetFunction(lua, "__pairs", Entry<Pairs>);
}

}  // namespace engine::script
