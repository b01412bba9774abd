/*
 * Converts between JSON trees and C++ values that a ValueType describes at run time. Read and
 * Write switch on its kind; simple kinds are handled at once, while lists, maps, pointers and
 * records go through helpers that call Read or Write again for their parts. A part is reached as a
 * void pointer that the type's description gives out. Values that do not fit are refused with a
 * JsonError, to which ReadRecord adds the member's name on the way up.
 */
#include "foundation/json/JsonUtil.h"

#include <charconv>
#include <cmath>

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/StringExtensions.h"
#include "foundation/text/Text.h"

namespace MarloxLib::Qs {

namespace {

// Unchecked: the kind of the ValueType must match the object behind the pointer, or the behaviour
// is undefined.
template <class T>
T& As(void* value) {
  return *static_cast<T*>(value);
}

template <class T>
const T& As(const void* value) {
  return *static_cast<const T*>(value);
}

[[noreturn]] void Refuse(const Json& json, const char* wanted) {
  throw JsonError(std::string("JSON has ") + json.type_name() + " where " + wanted + " belongs");
}

bool ReadTruth(const Json& json) {
  if (json.is_boolean()) return json.get<bool>();
  if (json.is_number()) return json.get<double>() != 0;
  if (json.is_string()) {
    const std::string_view text = Trim(json.get_ref<const std::string&>());
    if (EqualIgnoringCase(text, "true")) return true;
    if (EqualIgnoringCase(text, "false")) return false;
  }
  Refuse(json, "a truth value");
}

int64_t ReadInteger(const Json& json, int64_t least, int64_t most) {
  std::optional<int64_t> number;
  if (json.is_boolean()) {
    number = json.get<bool>();
  } else if (json.is_number_unsigned() && json.get<uint64_t>() > uint64_t(INT64_MAX)) {
    // get<int64_t> would wrap such a number to a negative one that might pass the limits.
    number = std::nullopt;
  } else if (json.is_number_integer()) {
    number = json.get<int64_t>();
  } else if (json.is_number_float()) {
    const double rounded = std::nearbyint(json.get<double>());  // a half goes to the even neighbour
    // Converting a real beyond int64_t is undefined; not-a-number and infinity fail the test as
    // well and end in Refuse.
    if (std::abs(rounded) < 0x1p63) number = int64_t(rounded);
  } else if (json.is_string()) {
    number = ToInt64(json.get_ref<const std::string&>());
  }
  // The limits are those of the target: where most is 255, 300 is refused, not cut down.
  if (!number || *number < least || *number > most) Refuse(json, "a whole number");
  return *number;
}

double ReadReal(const Json& json) {
  if (json.is_number()) return json.get<double>();
  if (json.is_boolean()) return json.get<bool>();
  if (json.is_string()) {
    if (const auto number = ToDouble(json.get_ref<const std::string&>())) return *number;
  }
  Refuse(json, "a number");
}

std::string ReadText(const Json& json) {
  if (json.is_string()) return json.get_ref<const std::string&>();
  if (json.is_null()) return {};
  if (json.is_boolean()) return json.get<bool>() ? "True" : "False";
  // Must stand before is_number, which holds for reals too.
  if (json.is_number_float()) return DoubleText(json.get<double>());
  if (json.is_number()) return json.dump();
  Refuse(json, "a text");
}

DateTime ReadDate(const Json& json) {
  if (json.is_string()) {
    if (const auto date = DateTime::Parse(json.get_ref<const std::string&>())) return *date;
  }
  Refuse(json, "a date");
}

void ReadElements(const Json& json, const ValueType& type, void* value) {
  // Clearing first makes reading replace the old contents instead of adding to them; a null stops
  // right after it.
  type.clear(value);
  if (json.is_null()) return;
  if (type.kind == ValueKind::Pointer) {
    // add returns the place that Read then fills; a pointer has one part and no key.
    JsonUtil::Read(json, *type.inner, type.add(value, {}));
  } else if (type.kind == ValueKind::Map) {
    if (!json.is_object()) Refuse(json, "an object");
    for (const auto& [key, item] : json.items()) {
      JsonUtil::Read(item, *type.inner, type.add(value, key));
    }
  } else {
    if (!json.is_array()) Refuse(json, "an array");
    for (const Json& item : json) JsonUtil::Read(item, *type.inner, type.add(value, {}));
  }
}

void ReadRecord(const Json& json, const RecordType& type, void* record) {
  if (!json.is_object()) Refuse(json, "an object");
  for (const auto& [key, item] : json.items()) {
    const Member* member = type.FindJson(key);
    // A null for a nested record leaves that member as it was, since ReadRecord would refuse it.
    // Unknown names are skipped, and the loop does not touch members that the JSON lacks.
    const bool absent = item.is_null() && member && member->type->kind == ValueKind::Record;
    if (!member || absent) continue;
    try {
      JsonUtil::Read(item, *member->type, member->Of(record));
    } catch (const JsonError& error) {
      // Nested records add a prefix at each level, so the message reads as a path from the
      // outermost record to the bad value.
      throw JsonError(std::string(type.Name()) + "." + std::string(member->name) + ": " +
                      error.what());
    }
  }
  // Reached only when no member threw.
  type.AfterRead(record);
}

// The shortest decimal number that is the same 32-bit real: 0.1, not 0.10000000149011612.
double WidenFloat(float value) {
  // 0.1f is written as 0.1 and read back as the double 0.1; a plain cast would show the float's
  // rounding error.
  char buffer[32];
  const auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  double wide = value;
  std::from_chars(buffer, end, wide);
  return wide;
}

Json WriteElements(const ValueType& type, void* value) {
  const size_t count = type.count(value);
  const auto element = [&](size_t i) { return JsonUtil::Write(*type.inner, type.at(value, i)); };
  // A count of 0 becomes null, for which ReadElements stops after clear.
  if (type.kind == ValueKind::Pointer) return count ? element(0) : Json();
  if (type.kind == ValueKind::List) {
    Json array = Json::array();
    for (size_t i = 0; i < count; ++i) array.push_back(element(i));
    return array;
  }
  Json object = Json::object();
  for (size_t i = 0; i < count; ++i) {
    // Keys that come out equal share one member, and the last value stays.
    object[StringExtensions::ToDelimitedString(type.key(value, i), '_')] = element(i);
  }
  return object;
}

Json WriteRecord(const RecordType& type, void* record) {
  Json object = Json::object();
  for (size_t i = 0; i < type.Members().size(); ++i) {
    const Member& member = type.Members()[i];
    object[type.JsonName(i)] = JsonUtil::Write(*member.type, member.Of(record));
  }
  return object;
}

std::string Dump(const Json& json) {
  // Broken UTF-8 is written as the replacement character; by default dump would throw.
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace

void JsonUtil::Read(const Json& json, const ValueType& type, void* value) {
  switch (type.kind) {
    case ValueKind::Truth:
      As<bool>(value) = ReadTruth(json);
      break;
    case ValueKind::Integer:
      type.setInteger(value, ReadInteger(json, type.least, type.most));
      break;
    case ValueKind::Float:
      As<float>(value) = float(ReadReal(json));
      break;
    case ValueKind::Double:
      As<double>(value) = ReadReal(json);
      break;
    case ValueKind::Text:
      // Without Qs:: the name would find the member function JsonUtil::ReadText, which hides the
      // free one.
      As<std::string>(value) = Qs::ReadText(json);
      break;
    case ValueKind::Date:
      As<DateTime>(value) = ReadDate(json);
      break;
    case ValueKind::Token:
      As<Json>(value) = json;
      break;
    case ValueKind::List:
    case ValueKind::Map:
    case ValueKind::Pointer:
      ReadElements(json, type, value);
      break;
    case ValueKind::Record:
      ReadRecord(json, type.record(), value);
      break;
  }
}

Json JsonUtil::Write(const ValueType& type, const void* value) {
  // Only looks: the way to a part of a value is the same for reading and writing.
  void* whole = const_cast<void*>(value);
  switch (type.kind) {
    case ValueKind::Truth:
      return As<bool>(value);
    case ValueKind::Integer:
      return type.integer(value);
    case ValueKind::Float:
      return WidenFloat(As<float>(value));
    case ValueKind::Double:
      return As<double>(value);
    case ValueKind::Text:
      return As<std::string>(value);
    case ValueKind::Date:
      return As<DateTime>(value).ToString();
    case ValueKind::Token:
      return As<Json>(value);
    case ValueKind::List:
    case ValueKind::Map:
    case ValueKind::Pointer:
      return WriteElements(type, whole);
    case ValueKind::Record:
      return WriteRecord(type.record(), whole);
  }
  return {};
}

// An empty text counts as null: read into a list it gives an empty list, while a record refuses
// it.
Json JsonUtil::Deserialize(std::string_view json) { return json.empty() ? Json() : ReadJson(json); }

void JsonUtil::ReadText(std::string_view json, const ValueType& type, void* value) {
  Read(Deserialize(json), type, value);
}

std::string JsonUtil::WriteText(const ValueType& type, const void* value) {
  return Dump(Write(type, value));
}

// Looks at the first character that is no white space and no further, so true does not mean that
// the JSON is well formed.
bool JsonUtil::StartWithJsonObjectChar(std::string_view str) {
  while (!str.empty()) {
    const char32_t first = TakeCodePoint(str);
    if (!IsWhiteSpace(first)) return first == '{';
  }
  return false;
}

}  // namespace MarloxLib::Qs
