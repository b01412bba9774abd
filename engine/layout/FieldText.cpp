/*
 * Turns the text of outline lines into values, guided by the TypeInfo of the field that takes
 * them. Read chooses by kind; records take their words field by field, lists item by item, and
 * lines below a record set its fields by name, which leads back to Read. Text that does not fit
 * throws an Error. List items and field lines run one by one in problems_.Try with their line
 * numbers.
 */
#include "engine/layout/FieldText.h"

#include <charconv>

namespace engine {
namespace {

// The whole text has to be the number: "12px" fails, though `number` may then already hold 12.
template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
  const char* end = text.data() + text.size();
  auto [stop, error] = std::from_chars(text.data(), end, number);
  return error == std::errc() && stop == end;
}

bool ReadTruth(std::string_view text, bool& truth) {
  truth = text == "yes" || text == "true";
  return truth || text == "no" || text == "false";
}

std::string ReadText(std::string_view text) {
  if (text.size() >= 2 && text.front() == '"' && text.back() == '"') {
    text = text.substr(1, text.size() - 2);
  }
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    // A backslash counts only before n or another backslash and otherwise stays as it is. Stepping
    // over the second character keeps two backslashes and an n from becoming a line break.
    bool escape =
        text[i] == '\\' && i + 1 < text.size() && (text[i + 1] == 'n' || text[i + 1] == '\\');
    result += !escape ? text[i] : text[++i] == 'n' ? '\n' : '\\';
  }
  return result;
}

int64_t ReadInteger(std::string_view text, int bytes) {
  int64_t number = 0;
  if (!ReadNumber(text, number)) throw Error(Quoted(text) + " is no whole number");
  // Signed and unsigned fields share one range: with 1 byte the limit is 256, and -128 to 255 are
  // let through.
  const int64_t limit = bytes < 8 ? int64_t{1} << (8 * bytes) : INT64_MAX;
  if (number >= limit || number < -limit / 2) throw Error(Quoted(text) + " is too large");
  return number;
}

double ReadReal(std::string_view text) {
  double number = 0;
  if (!ReadNumber(text, number)) throw Error(Quoted(text) + " is no number");
  return number;
}

int64_t ReadEntry(const ClassInfo& info, std::string_view text) {
  if (const int64_t* value = info.EntryValue(text)) return *value;
  std::string known;
  for (const auto& [name, value] : info.entries) known += (known.empty() ? "" : ", ") + name;
  throw Error("unknown word " + Quoted(text) + "; there are " + known);
}

bool ReadHexadecimal(std::string_view text, Colour& colour) {
  uint32_t digits = 0;
  const char* end = text.data() + text.size();
  if (text.size() != 6 && text.size() != 8) return false;
  if (std::from_chars(text.data(), end, digits, 16).ptr != end) return false;
  // Six digits get full opacity: FF8000 becomes FF8000FF, read as 1, about 0.5, 0 and 1.
  if (text.size() == 6) digits = digits << 8 | 0xFF;
  auto part = [&](int shift) { return static_cast<float>(digits >> shift & 0xFF) / 255; };
  colour = {part(24), part(16), part(8), part(0)};
  return true;
}

// Starts from a copy of the present value where there is one, so what the text leaves out is kept
// and the original is not touched. The Reference holds the shared pointer, which keeps the record
// alive.
Reference NewRecord(const ClassInfo& info, const Value& present = {}) {
  if (!info.create) throw Error("no value of the class " + info.name + " can be made");
  const Reference* old = info.copy ? present.AsReference() : nullptr;
  std::shared_ptr<void> record = old ? info.copy(old->pointer) : info.create();
  return {&info, record.get(), record, {}, false};
}

}  // namespace

Value ReadConstant(std::string_view text) {
  bool truth = false;
  int64_t integer = 0;
  double real = 0;
  if (ReadTruth(text, truth)) return truth;
  // The order decides: 3 is an integer, 3.5 fails that and becomes a real, and what is left is
  // text. With quotes around it, 3 is a text too.
  if (ReadNumber(text, integer)) return integer;
  if (ReadNumber(text, real)) return real;
  return ReadText(text);
}

Value FieldText::Read(const TypeInfo& type, std::string_view text, const Value& present) const {
  switch (type.kind) {
    case TypeKind::Truth: {
      bool truth = false;
      if (!ReadTruth(text, truth)) throw Error(Quoted(text) + " is neither yes nor no");
      return truth;
    }
    case TypeKind::Integer:
      return ReadInteger(text, type.bytes);
    case TypeKind::Real:
      return ReadReal(text);
    case TypeKind::Text:
      return ReadText(text);
    case TypeKind::Enumeration:
      return ReadEntry(type.classInfo(), text);
    case TypeKind::Record:
      return ReadRecord(type.classInfo(), text, present);
    case TypeKind::Reference: {
      if (text.empty() || text == "none") return {};
      Value found = find_ ? find_(type.classInfo(), text) : Value();
      if (found.IsNone()) throw Error("nothing that fits is named " + Quoted(text));
      return found;
    }
    case TypeKind::Any:
      return ReadConstant(text);
    default:
      throw Error("such a field cannot be set here");
  }
}

Value FieldText::Read(const TypeInfo& type, const OutlineLine& line, const Value& present) const {
  if (type.kind == TypeKind::List) return ReadList(type.classInfo(), line);
  Value value = Read(type, line.Value(), present);
  if (line.below.empty()) return value;
  if (type.kind != TypeKind::Record) throw Error("nothing can stand below this line");
  // These come after the line's own words, so a field named below wins over its word above.
  SetFields(*value.AsReference(), line.below);
  return value;
}

Vector3 FieldText::ReadAngles(std::string_view text) const {
  const Vector3 angles = Read<Vector3>(text);
  // One number is a turn about z: "45" is read as x and moved, giving (0, 0, 45).
  return text.find(' ') == text.npos ? Vector3{0, 0, angles.x} : angles;
}

// "2" gives (2, 2, 2); "2 3" gives (2, 3, 1), as z keeps the 1 of the present value.
Vector3 FieldText::ReadScale(std::string_view text) const {
  if (text.find(' ') != text.npos)
    return Read(TypeOf<Vector3>(), text, Vector3{1, 1, 1}).To<Vector3>();
  const float all = Read<float>(text);
  return {all, all, all};
}

Value FieldText::ReadRecord(const ClassInfo& info, std::string_view text,
                            const Value& present) const {
  Reference record = NewRecord(info, present);
  if (&info == &ClassOf<Colour>()) {
    if (ReadHexadecimal(text, *static_cast<Colour*>(record.pointer))) return record;
  }
  for (const Field& field : info.fields) {
    if (text.empty()) return record;
    ClassInfo::Write(record, field, Read(*field.type, TakeWord(text)));
  }
  if (!text.empty()) throw Error("too many values: " + Quoted(text));
  return record;
}

Value FieldText::ReadList(const ClassInfo& info, const OutlineLine& line) const {
  Reference list = NewRecord(info);
  const ListOperations& operations = *info.list;
  const TypeInfo& type = *operations.element;
  int index = 0;
  auto add = [&](const Value& value) {
    // A list that can insert grows; one of fixed size is overwritten from the front, and its
    // further items stay as created.
    if (operations.insert) return operations.insert(list.pointer, index++, value);
    if (index >= operations.size(list.pointer)) throw Error("too many items");
    operations.set(list.pointer, index++, value);
  };
  std::string_view rest = line.Value();
  if (!rest.empty() && (type.kind == TypeKind::Record || type.kind == TypeKind::Text ||
                        type.kind == TypeKind::Reference)) {
    throw Error("the items of this list stand below it, each after a \"-\"");
  }
  while (!rest.empty()) add(Read(type, TakeWord(rest)));
  for (const OutlineLine& item : line.below) {
    // When ReadItem throws, add is not reached and index stays, so the next item takes this place.
    problems_.Try(item.number, [&] { add(ReadItem(type, item)); });
  }
  return list;
}

Value FieldText::ReadItem(const TypeInfo& type, const OutlineLine& line) const {
  const std::string_view text = line.After("-");
  // A lone "-" is an item with no text, such as a record whose fields all stand below.
  if (text.empty() && line.text != "-") throw Error("an item of a list begins with \"- \"");
  Value value = Read(type, text);
  if (line.below.empty()) return value;
  if (type.kind != TypeKind::Record) throw Error("nothing can stand below this line");
  SetFields(*value.AsReference(), line.below);
  return value;
}

void FieldText::SetField(const Reference& object, const OutlineLine& line) const {
  const std::string_view name = line.Key().empty() ? line.text : line.Key();
  const Field* field = object.type->FindField(name);
  if (!field) throw Error(object.type->name + " has no field " + Quoted(name));
  const bool isRecord = field->type->kind == TypeKind::Record;
  // A record is read, changed as a copy and written back whole, so the parts that the line does
  // not name keep their values.
  const Value present = isRecord ? ClassInfo::Read(object, *field) : Value();
  ClassInfo::Write(object, *field, Read(*field->type, line, present));
}

void FieldText::SetFields(const Reference& object, const std::vector<OutlineLine>& lines) const {
  for (const OutlineLine& line : lines) {
    problems_.Try(line.number, [&] { SetField(object, line); });
  }
}

}  // namespace engine
