/*
 * Reads, writes, merges and prints rows of any table by a list of columns that knows where in the
 * row object each member lies. The methods of Row hand over to ColumnList, which goes from column
 * to column; Column then works on the member at its offset, and rows inside rows come back through
 * the same path. The bytes are in the protobuf wire format, and fields that no column takes are
 * kept in unknownFields_ and written out again. Columns are first entered with Add, then Finish
 * builds the indexes that Find and Read depend on.
 */
#include "masterdata/tables/core/ColumnList.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <charconv>
#include <cstring>
#include <limits>

#include <google/protobuf/io/coded_stream.h>

#include "engine/system/Error.h"

namespace Master {

using google::protobuf::io::CodedInputStream;
using google::protobuf::io::CodedOutputStream;

namespace {

// The order matters: the values 0 to 5 are the wire types of protobuf, which stand in the lowest
// three bits of a tag.
enum WireType : uint32_t { kVarint, kFixed64, kBytes, kGroupStart, kGroupEnd, kFixed32 };
// Bounds the recursion of SkipField, so that deep nesting ends in an error and not in a full
// stack. 64 groups inside one another pass, the next one fails.
constexpr int kDeepestGroup = 64;

// Lists of numbers fall under the default as well, since they are written packed, as one run of
// bytes.
WireType WireTypeOf(ColumnKind kind) {
  switch (kind) {
    case ColumnKind::Int:
    case ColumnKind::Bool:
    case ColumnKind::Enum:
      return kVarint;
    case ColumnKind::Float:
      return kFixed32;
    default:
      return kBytes;
  }
}

[[noreturn]] void FailMalformed() { throw engine::Error("Malformed record"); }

void Require(bool isRead) {
  if (!isRead) FailMalformed();
}

// ReadVarint32 takes in the whole varint and keeps its lower 32 bits, so a negative number that
// WriteInt spread over ten bytes comes back unchanged.
int32_t ReadInt(CodedInputStream& input) {
  uint32_t value;
  Require(input.ReadVarint32(&value));
  return static_cast<int32_t>(value);
}

// Returns a view into bytes, not a copy. The stream must have been opened on these same bytes,
// because its position serves as an index into them: at position 4 of 10, a length of up to 6
// passes.
std::string_view ReadBytes(CodedInputStream& input, std::string_view bytes) {
  int length;
  Require(input.ReadVarintSizeAsInt(&length));
  const auto start = static_cast<size_t>(input.CurrentPosition());
  if (static_cast<size_t>(length) > bytes.size() - start) FailMalformed();
  input.Skip(length);
  return bytes.substr(start, length);
}

// Leaves the stream just behind the field, so that ColumnList::Read can cut out the bytes it
// covered.
void SkipField(CodedInputStream& input, uint32_t tag, int depth = 0) {
  uint64_t varint;
  int length;
  // ReadTag also gives 0 at the end of the input, so a group that is never closed fails here and
  // does not loop on.
  if (tag >> 3 == 0) FailMalformed();
  switch (tag & 7) {
    case kVarint:
      return Require(input.ReadVarint64(&varint));
    case kFixed64:
      return Require(input.Skip(8));
    case kFixed32:
      return Require(input.Skip(4));
    case kBytes:
      return Require(input.ReadVarintSizeAsInt(&length) && input.Skip(length));
    case kGroupStart:
      if (depth == kDeepestGroup) FailMalformed();
      // The closing tag has the same field number and the next wire type: group 5 opens with 43
      // and closes with 44. Another closing tag in between belongs to no open group.
      for (uint32_t inner = input.ReadTag(); inner != tag + 1; inner = input.ReadTag()) {
        if ((inner & 7) == kGroupEnd) FailMalformed();
        SkipField(input, inner, depth + 1);
      }
      return;
    default:
      FailMalformed();
  }
}

void WriteVarint(uint64_t value, std::string& bytes) {
  // A varint holds seven bits in each byte, so 64 bits need at most ten.
  uint8_t buffer[10];
  const uint8_t* end = CodedOutputStream::WriteVarint64ToArray(value, buffer);
  bytes.append(reinterpret_cast<const char*>(buffer), end - buffer);
}

// The sign is extended to 64 bits, as protobuf does for int32; -1 therefore takes ten bytes.
void WriteInt(int32_t value, std::string& bytes) {
  WriteVarint(static_cast<uint64_t>(static_cast<int64_t>(value)), bytes);
}

void WriteBytes(std::string_view value, std::string& bytes) {
  WriteVarint(value.size(), bytes);
  bytes += value;
}

// DriverParam -> driver_param, Desc2ZhTw -> desc2_zh_tw
std::string NameInFiles(std::string_view property) {
  std::string name;
  for (char c : property) {
    const bool isCapital = c >= 'A' && c <= 'Z';
    // Capitals in a row are split one by one, so UseHP would become use_h_p. A column that needs
    // another name gets it through the last argument of ColumnList::Add.
    if (isCapital && !name.empty()) name += '_';
    name += isCapital ? static_cast<char>(c - 'A' + 'a') : c;
  }
  return name;
}

std::string Quoted(std::string_view text) {
  std::string quoted = "\"";
  for (char c : text) {
    // Where char is signed, the bytes of UTF-8 characters are negative and would be escaped as
    // control characters without this cast.
    const auto byte = static_cast<unsigned char>(c);
    if (c == '"' || c == '\\') {
      quoted += {'\\', c};
    } else if (c == '\n') {
      quoted += "\\n";
    } else if (byte < 0x20 || byte == 0x7f) {
      // Three octal digits in any case, so that a digit after them is not taken for part of the
      // escape. A tab, 9, becomes \011.
      quoted += {'\\', static_cast<char>('0' + byte / 64), static_cast<char>('0' + byte / 8 % 8),
                 static_cast<char>('0' + byte % 8)};
    } else {
      quoted += c;
    }
  }
  return quoted + '"';
}

// to_chars ignores the locale and gives a float the shortest form that reads back as the same
// value. 32 characters are enough for both types used here.
template <class Number>
std::string Decimal(Number number) {
  char buffer[32];
  return {buffer, std::to_chars(buffer, std::end(buffer), number).ptr};
}

// The whole text must be the number. "12a", " 12", "+12" and an empty text fail, and so does a
// value that does not fit the type.
template <class Number>
Number ParseNumber(std::string_view text, const char* expected) {
  Number number;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) {
    throw engine::Error("Expected " + std::string(expected) + ", not \"" + std::string(text) + '"');
  }
  return number;
}

int32_t ParseInt(std::string_view text) {
  return ParseNumber<int32_t>(text, "a whole number of 32 bits");
}

}  // namespace

// Adds to what the row holds: single values are replaced, lists grow. For a fresh reading the row
// has to be empty.
void Row::MergeFrom(std::string_view bytes) { Columns().Read(*this, bytes); }

void Row::MergeFrom(const Row& row) { Columns().Merge(*this, row); }

void Row::WriteTo(std::string& bytes) const { Columns().Write(*this, bytes); }

// Writes out the whole row just to count, so it costs as much as WriteTo.
size_t Row::SerializedSize() const {
  std::string bytes;
  WriteTo(bytes);
  return bytes.size();
}

// Cuts one record off the front: from 3, "abc" and more it returns "abc" and leaves the rest. The
// result points into the caller's bytes. Empty input throws, so a loop has to stop before that; if
// the record is cut short, its length is already taken off when the error comes.
std::string_view Row::TakeDelimited(std::string_view& bytes) {
  // A length takes at most ten bytes, and the record is as long as it says.
  const std::string_view head = bytes.substr(0, 10);
  CodedInputStream input(reinterpret_cast<const uint8_t*>(head.data()),
                         static_cast<int>(head.size()));
  int length;
  Require(input.ReadVarintSizeAsInt(&length));
  bytes.remove_prefix(static_cast<size_t>(input.CurrentPosition()));
  if (static_cast<size_t>(length) > bytes.size()) FailMalformed();
  const std::string_view record = bytes.substr(0, static_cast<size_t>(length));
  bytes.remove_prefix(record.size());
  return record;
}

std::string Row::ToString() const {
  std::string text;
  Columns().Print(*this, 0, text);
  return text;
}

void Column::Expect(bool isRight) const {
  if (!isRight) throw engine::Error("Column \"" + name + "\" is of another kind");
}

// Enums have types of their own, so their numbers are copied in and out.
int32_t Column::EnumNumber(const Row& row) const {
  // Four bytes are copied, so the enum of a column must be 32 bits wide.
  int32_t value;
  std::memcpy(&value, reinterpret_cast<const char*>(&row) + offset_, sizeof value);
  return value;
}

const EnumWord* Column::EnumWordOf(int32_t value) const {
  const auto word = std::find_if(words_->begin(), words_->end(),
                                 [value](const EnumWord& word) { return word.value == value; });
  return word == words_->end() ? nullptr : &*word;
}

// A single value counts 0 or 1, and zero, false and the empty text count as not set. Write, Merge
// and Print rely on this, so a 0 given on purpose cannot be told from a missing one.
size_t Column::Count(const Row& row) const {
  switch (kind) {
    case ColumnKind::Int:
      return At<int32_t>(row) != 0;
    case ColumnKind::Bool:
      return At<bool>(row);
    case ColumnKind::Float:
      return At<float>(row) != 0;
    case ColumnKind::Text:
      return !At<std::string>(row).empty();
    case ColumnKind::Enum:
      return EnumNumber(row) != 0;
    case ColumnKind::Ints:
      return At<std::vector<int32_t>>(row).size();
    case ColumnKind::Texts:
      return At<std::vector<std::string>>(row).size();
    case ColumnKind::Row:
    case ColumnKind::Rows:
      break;
  }
  return nested_->count(&At<char>(row));
}

// The index matters for lists and nested rows; single values ignore it. An enum number without a
// word is shown as a number, which SetText would not take back.
std::string Column::ToText(const Row& row, size_t index) const {
  switch (kind) {
    case ColumnKind::Int:
      return Decimal(At<int32_t>(row));
    case ColumnKind::Bool:
      return At<bool>(row) ? "true" : "false";
    case ColumnKind::Float:
      return Decimal(At<float>(row));
    case ColumnKind::Text:
      return At<std::string>(row);
    case ColumnKind::Enum: {
      const EnumWord* word = EnumWordOf(EnumNumber(row));
      return word ? word->name : Decimal(EnumNumber(row));
    }
    case ColumnKind::Ints:
      return Decimal(At<std::vector<int32_t>>(row).at(index));
    case ColumnKind::Texts:
      return At<std::vector<std::string>>(row).at(index);
    case ColumnKind::Row:
    case ColumnKind::Rows:
      break;
  }
  return NestedRow(row, index).ToString();
}

// Replaces a single value but appends to a list. The text is checked before anything is stored, so
// the member stays as it was when this throws.
void Column::SetText(Row& row, std::string_view text) const {
  switch (kind) {
    case ColumnKind::Int:
      At<int32_t>(row) = ParseInt(text);
      return;
    case ColumnKind::Bool:
      if (text != "true" && text != "false") {
        throw engine::Error("Expected true or false, not \"" + std::string(text) + '"');
      }
      At<bool>(row) = text == "true";
      return;
    case ColumnKind::Float:
      At<float>(row) = ParseNumber<float>(text, "a number");
      return;
    case ColumnKind::Text:
      At<std::string>(row) = text;
      return;
    case ColumnKind::Enum: {
      const auto word = std::find_if(words_->begin(), words_->end(),
                                     [text](const EnumWord& word) { return word.name == text; });
      if (word == words_->end()) {
        throw engine::Error('"' + std::string(text) + "\" is no value of the column");
      }
      std::memcpy(&At<char>(row), &word->value, sizeof word->value);
      return;
    }
    case ColumnKind::Ints:
      At<std::vector<int32_t>>(row).push_back(ParseInt(text));
      return;
    case ColumnKind::Texts:
      At<std::vector<std::string>>(row).emplace_back(text);
      return;
    case ColumnKind::Row:
    case ColumnKind::Rows:
      throw engine::Error("Expected a row, not \"" + std::string(text) + '"');
  }
}

const Row& Column::NestedRow(const Row& row, size_t index) const {
  Expect(HoldsRows());
  return nested_->at(&At<char>(row), index);
}

Row& Column::AddNestedRow(Row& row) const {
  Expect(HoldsRows());
  return nested_->add(&At<char>(row));
}

void Column::Merge(Row& row, const Row& from) const {
  // The argument serves only to tell the compiler the type of the list.
  const auto append = [&]<class V>(const V&) {
    At<V>(row).insert(At<V>(row).end(), At<V>(from).begin(), At<V>(from).end());
  };
  // What is not set in the other row leaves this one alone: 12 merged with 0 stays 12.
  if (!IsSet(from)) return;
  switch (kind) {
    case ColumnKind::Int:
    case ColumnKind::Float:
    case ColumnKind::Enum:
      // All three kinds are four bytes wide, so one copy does for them without knowing the enum's
      // type.
      std::memcpy(&At<char>(row), &At<char>(from), sizeof(int32_t));
      return;
    case ColumnKind::Bool:
      At<bool>(row) = true;
      return;
    case ColumnKind::Text:
      At<std::string>(row) = At<std::string>(from);
      return;
    case ColumnKind::Ints:
      return append(At<std::vector<int32_t>>(from));
    case ColumnKind::Texts:
      return append(At<std::vector<std::string>>(from));
    case ColumnKind::Row:
    case ColumnKind::Rows:
      nested_->merge(&At<char>(row), &At<char>(from));
  }
}

// The row is a sample that contains the member. The distance between their addresses becomes the
// offset, which then holds for other rows of the same type.
void ColumnList::Add(const Row& row, const void* member, Column column, std::string_view memberName,
                     std::string_view name) {
  constexpr std::string_view kList = "List";
  // A list member ItemList gets the property "Item" and, unless a name is given, the name "item".
  if (column.IsList() && memberName.ends_with(kList)) memberName.remove_suffix(kList.size());
  column.property = memberName;
  column.name = name.empty() ? NameInFiles(memberName) : name;
  column.offset_ = static_cast<const char*>(member) - reinterpret_cast<const char*>(&row);
  // The field number stands above the three bits of the wire type: a text in column 5 gets 5 * 8 +
  // 2 = 42.
  column.tag_ = static_cast<uint32_t>(column.number) << 3 | WireTypeOf(column.kind);
  columns_.push_back(std::move(column));
}

// To be called once after the last Add; columns added later would be found neither by name nor by
// number. Places count from 1 because 0 stands for no column, and as they are kept in a byte, a
// table can have 255 columns at most.
void ColumnList::Finish() {
  placeByNumber_.resize(kLastColumnNumber + 1);
  for (size_t i = 0; i < columns_.size(); ++i) {
    const auto place = static_cast<uint8_t>(i + 1);
    placeByNumber_[columns_[i].number] = place;
    byName_.emplace_back(columns_[i].name, place);
    byName_.emplace_back(columns_[i].property, place);
  }
  std::sort(byName_.begin(), byName_.end());
}

const Column* ColumnList::Find(std::string_view name) const {
  // Real places start at 1, so a pair with 0 sorts just before the entries of that name and the
  // search lands on the first of them.
  const auto found = std::lower_bound(byName_.begin(), byName_.end(), std::pair(name, uint8_t{0}));
  return found == byName_.end() || found->first != name ? nullptr : &columns_[found->second - 1];
}

std::string* ColumnList::FindText(Row& row, std::string_view name) const {
  const Column* column = Find(name);
  return column && column->kind == ColumnKind::Text ? &column->At<std::string>(row) : nullptr;
}

// Returns true if the value went into the member, false if the caller should keep the bytes as an
// unknown field. Either way the stream stands behind the field.
bool Column::Read(Row& row, uint32_t tag, CodedInputStream& input, std::string_view bytes) const {
  if (tag != tag_) {
    // Lists of numbers are also accepted unpacked, one tag for each number. Column 4 has the tag
    // 34 when packed and 32 when not.
    const bool isUnpacked = kind == ColumnKind::Ints && tag == (tag_ & ~7u);
    if (isUnpacked) {
      At<std::vector<int32_t>>(row).push_back(ReadInt(input));
    } else {
      SkipField(input, tag);
    }
    return isUnpacked;
  }
  switch (kind) {
    case ColumnKind::Int:
      At<int32_t>(row) = ReadInt(input);
      return true;
    case ColumnKind::Bool: {
      uint64_t value;
      Require(input.ReadVarint64(&value));
      At<bool>(row) = value != 0;
      return true;
    }
    case ColumnKind::Float: {
      uint32_t bits;
      Require(input.ReadLittleEndian32(&bits));
      At<float>(row) = std::bit_cast<float>(bits);
      return true;
    }
    case ColumnKind::Text:
      At<std::string>(row) = ReadBytes(input, bytes);
      return true;
    case ColumnKind::Enum: {
      const int32_t value = ReadInt(input);
      // The member keeps its value, and the unknown number survives among the unknown fields.
      if (!EnumWordOf(value)) return false;
      std::memcpy(&At<char>(row), &value, sizeof value);
      return true;
    }
    case ColumnKind::Ints: {
      // The numbers get a stream of their own that ends with the run, so a number cut off at its
      // end fails and does not read on into the next field.
      const std::string_view packed = ReadBytes(input, bytes);
      const int size = static_cast<int>(packed.size());
      CodedInputStream values(reinterpret_cast<const uint8_t*>(packed.data()), size);
      while (values.CurrentPosition() < size) {
        At<std::vector<int32_t>>(row).push_back(ReadInt(values));
      }
      return true;
    }
    case ColumnKind::Texts:
      At<std::vector<std::string>>(row).emplace_back(ReadBytes(input, bytes));
      return true;
    case ColumnKind::Row:
    case ColumnKind::Rows:
      break;
  }
  AddNestedRow(row).MergeFrom(ReadBytes(input, bytes));
  return true;
}

void ColumnList::Read(Row& row, std::string_view bytes) const {
  if (bytes.size() > std::numeric_limits<int>::max()) FailMalformed();
  const int size = static_cast<int>(bytes.size());
  CodedInputStream input(reinterpret_cast<const uint8_t*>(bytes.data()), size);
  // The start is taken before the tag, so that an unknown field is kept together with its tag and
  // can be written out as it came.
  for (int start = 0; start < size; start = input.CurrentPosition()) {
    const uint32_t tag = input.ReadTagNoLastTag();
    if ((tag & 7) == kGroupEnd) return;
    const uint32_t number = tag >> 3;
    // Numbers beyond the index count as unknown and must not be looked up.
    const uint8_t place = number <= kLastColumnNumber ? placeByNumber_[number] : 0;
    if (place == 0) {
      SkipField(input, tag);
    } else if (columns_[place - 1].Read(row, tag, input, bytes)) {
      continue;
    }
    row.unknownFields_ += bytes.substr(start, input.CurrentPosition() - start);
  }
}

void Column::Write(const Row& row, std::string& bytes) const {
  const auto writeNested = [&](size_t index) {
    std::string nested;
    NestedRow(row, index).WriteTo(nested);
    WriteBytes(nested, bytes);
  };
  const size_t count = Count(row);
  if (count == 0) return;
  // All numbers share one tag and one length: 1, 2, 3 in column 4 become the bytes 34, 3, 1, 2, 3.
  if (kind == ColumnKind::Ints) {
    std::string packed;
    for (int32_t value : At<std::vector<int32_t>>(row)) WriteInt(value, packed);
    WriteVarint(tag_, bytes);
    return WriteBytes(packed, bytes);
  }
  for (size_t i = 0; i < count; ++i) {
    WriteVarint(tag_, bytes);
    switch (kind) {
      case ColumnKind::Int:
        WriteInt(At<int32_t>(row), bytes);
        break;
      case ColumnKind::Enum:
        WriteInt(EnumNumber(row), bytes);
        break;
      case ColumnKind::Bool:
        WriteVarint(1, bytes);
        // Count lets only a true value get here.
        break;
      case ColumnKind::Float: {
        uint8_t buffer[4];
        CodedOutputStream::WriteLittleEndian32ToArray(std::bit_cast<uint32_t>(At<float>(row)),
                                                      buffer);
        bytes.append(reinterpret_cast<const char*>(buffer), sizeof buffer);
        break;
      }
      case ColumnKind::Text:
        WriteBytes(At<std::string>(row), bytes);
        break;
      case ColumnKind::Texts:
        WriteBytes(At<std::vector<std::string>>(row)[i], bytes);
        break;
      default:
        writeNested(i);
    }
  }
}

void ColumnList::Write(const Row& row, std::string& bytes) const {
  for (const Column& column : columns_) column.Write(row, bytes);
  // Unknown fields come after all columns, so their order among the known ones is not kept.
  bytes += row.unknownFields_;
}

void ColumnList::Merge(Row& row, const Row& from) const {
  // The address of the list identifies the table. Offsets of one table would point to wrong places
  // in a row of another.
  if (&from.Columns() != this) throw engine::Error("Rows of different tables cannot be merged");
  for (const Column& column : columns_) column.Merge(row, from);
  row.unknownFields_ += from.unknownFields_;
}

// Columns that are not set are left out, and unknown fields are not shown. A list prints one line
// or block for each element, with rows inside rows two blanks deeper.
void ColumnList::Print(const Row& row, int indent, std::string& text) const {
  const std::string margin(indent, ' ');
  for (const Column& column : columns_) {
    for (size_t i = 0; i < column.Count(row); ++i) {
      text += margin + column.name;
      if (column.HoldsRows()) {
        text += " {\n";
        const Row& nested = column.NestedRow(row, i);
        nested.Columns().Print(nested, indent + 2, text);
        text += margin + "}\n";
      } else {
        const bool isText = column.kind == ColumnKind::Text || column.kind == ColumnKind::Texts;
        const std::string value = column.ToText(row, i);
        text += ": " + (isText ? Quoted(value) : value) + '\n';
      }
    }
  }
}

}  // namespace Master
