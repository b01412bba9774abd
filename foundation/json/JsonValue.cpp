/*
 * Lets scripts work on a JSON tree in place. ReadInPlace turns the node at an address into a
 * script value: plain kinds are copied out, while objects and arrays become references that share
 * the holder's owner. Describe gives such a reference both kArray and kObject, since one class
 * stands for both kinds. Whatever a script stores goes through Branch and Convert's To, so the
 * tree receives a copy, and only one that passes the depth check.
 */
#include "foundation/json/JsonValue.h"

#include "engine/script/LuaState.h"
#include "engine/system/JsonTree.h"

namespace engine {

namespace {

Json& Token(void* place) { return *static_cast<Json*>(place); }
const Json& Token(const void* place) { return *static_cast<const Json*>(place); }

// A string counts one node plus its characters, anything else 16 nodes plus what it holds. So [1,
// "abc"] comes to 16 + 16 + 1 = 33 nodes and 3 bytes.
size_t BytesOf(const Json& tree) {
  if (tree.is_string()) return sizeof tree + tree.get_ref<const Json::string_t&>().size();
  size_t bytes = 16 * sizeof tree;  // with its name, and the time that it takes
  if (tree.is_structured()) {
    for (const Json& inner : tree) bytes += BytesOf(inner);
  }
  return bytes;
}

// What a script puts into a tree, which may be a tree itself.
Json Branch(const Value& value) {
  Json branch = value.To<Json>();
  // One level is kept back for the array or object that takes the branch.
  if (!IsShallow(branch, kMostJsonDepth - 1)) throw Error("The JSON is nested too deeply");
  return branch;
}

Json& Element(void* array, int index) {
  Json& token = Token(array);
  // Tested first because the library's [] would turn a null into an array and fill a gap with
  // nulls instead of failing.
  if (!token.is_array() || index < 0 || size_t(index) >= token.size()) {
    throw ConversionError("The JSON array has no such element");
  }
  return token[size_t(index)];
}

const ListOperations kArray{
    [](const void* array) { return Token(array).is_array() ? int(Token(array).size()) : 0; },
    [](void* array, int index, const Reference& holder) {
      return ReadInPlace<Json>(&Element(array, index), holder);
    },
    [](void* array, int index, const Value& value) { Element(array, index) = Branch(value); },
    [](void* array, int index, const Value& value) {
      Json& token = Token(array);
      if (token.is_null()) token = Json::array();
      // The index may equal the size, which appends: an array of 3 takes 0 to 3.
      if (!token.is_array() || index < 0 || size_t(index) > token.size()) {
        throw ConversionError("The JSON array has no such place");
      }
      token.insert(token.begin() + index, Branch(value));
    },
    [](void* array, int index) {
      // Called only for its check, so that a bad index throws a ConversionError here too.
      Element(array, index);
      Token(array).erase(size_t(index));
    },
    &TypeOf<Json>()};

const MapOperations kObject{
    [](const void* object) { return Token(object).is_object() ? int(Token(object).size()) : 0; },
    [](void* object, int index) -> Value { return std::next(Token(object).begin(), index).key(); },
    [](void* object, const Value& key, const Reference& holder) -> Value {
      Json& token = Token(object);
      if (!token.is_object()) return {};
      const auto found = token.find(key.ToText());
      // A missing member and one that holds null both read as none.
      return found == token.end() ? Value() : ReadInPlace<Json>(&*found, holder);
    },
    [](void* object, const Value& key, const Value& value) {
      Json& token = Token(object);
      if (!token.is_object() && !token.is_null()) {
        throw ConversionError("Only a JSON object has members");
      }
      // A null turns into an object here. Storing none leaves a member with null rather than
      // removing it.
      token[key.ToText()] = Branch(value);
    },
    [](void* object, const Value& key) {
      return Token(object).is_object() && Token(object).erase(key.ToText()) > 0;
    },
    &TypeOf<Json>()};

}  // namespace

Value Convert<Json>::From(Json value) {
  // The tree moves to shared ownership, so a reference to it outlives this call; for a plain value
  // it is freed on return.
  auto copy = std::make_shared<Json>(std::move(value));
  Reference holder;
  holder.owner = copy;
  return ReadInPlace<Json>(copy.get(), holder);
}

Json Convert<Json>::To(const Value& value) {
  if (value.IsNone()) return {};
  if (const auto* truth = std::get_if<bool>(&value.content)) return *truth;
  if (const auto* integer = std::get_if<int64_t>(&value.content)) return *integer;
  if (const auto* real = std::get_if<double>(&value.content)) return *real;
  if (const auto* text = std::get_if<std::string>(&value.content)) return *text;
  const auto* token = static_cast<const Json*>(value.ToPointer(ClassOf<Json>()));
  if (!token) return {};
  LuaState::CountCopy(BytesOf(*token));
  return *token;
}

template <>
Value ReadInPlace<Json>(void* place, const Reference& holder) {
  const Json& token = Token(place);
  switch (token.type()) {
    case Json::value_t::boolean:
      return Value::Of(token.get<bool>());
    case Json::value_t::number_integer:
    case Json::value_t::number_unsigned:
      return Value::Of(token.get<int64_t>());
    case Json::value_t::number_float:
      return Value::Of(token.get<double>());
    case Json::value_t::string:
      return Value::Of(token.get<std::string>());
    case Json::value_t::object:
    case Json::value_t::array:
      return ToValue({&ClassOf<Json>(), place, holder.owner, holder.guard, holder.guarded});
    default:
      return {};
  }
}

void Describe<Json>::In(ClassInfo& info) {
  info.list = &kArray;
  info.map = &kObject;
}

}  // namespace engine
