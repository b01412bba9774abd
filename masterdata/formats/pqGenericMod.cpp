/*
 * Reads replacement texts from a JSON patch file into a table by row id and writes them into the
 * named columns of rows. Bind fills JsonTable through Json2Table, and PatchField then looks up the
 * row's id and the source field in it; without a match the column stays.
 */
#include "masterdata/formats/pqGenericMod.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/locale/pqHelper.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/core/ColumnList.h"

namespace {

// The second parameter only selects the overload for the key type. A name that ToInt32 cannot read
// gives no key, and its entry is skipped.
std::optional<int32_t> KeyOf(const std::string& name, int32_t) { return ToInt32(name); }
std::optional<std::string> KeyOf(const std::string& name, const std::string&) { return name; }

}  // namespace

template <class KeyType>
pqGenericMod<KeyType> pqGenericMod<KeyType>::FromFile(std::string_view patchFilename) {
  pqGenericMod mod;
  mod.Bind(patchFilename);
  return mod;
}

template <class KeyType>
bool pqGenericMod<KeyType>::Bind(std::string_view patchFilename) {
  const std::string text = pqHelper::LoadPatchData(patchFilename);
  // Returning here leaves an earlier JsonTable in place.
  if (text.empty()) return false;
  JsonTable = Json2Table(text);
  return !JsonTable.empty();
}

template <class KeyType>
OrderedMap<KeyType, typename pqGenericMod<KeyType>::Entry> pqGenericMod<KeyType>::Json2Table(
    std::string_view jsonString) {
  OrderedMap<KeyType, Entry> table;
  const Json json = ReadJsonObject(jsonString);
  for (const auto& [name, fields] : json.items()) {
    const auto key = KeyOf(name, KeyType());
    if (!key || !fields.is_object() || table.contains(*key)) continue;
    Entry& entry = table[*key];
    for (const auto& [field, text] : fields.items()) {
      // A number or null thus empties the column when it is patched: {"7": {"Name": 5}} clears
      // Name in row 7.
      entry[field] = text.is_string() ? text.template get<std::string>() : "";
    }
  }
  return table;
}

template <class KeyType>
void pqGenericMod<KeyType>::PatchField(const KeyType& id, Master::Row& row,
                                       std::string_view toField, std::string_view fromField) const {
  std::string* to = row.Columns().FindText(row, toField);
  const auto entry = JsonTable.find(id);
  if (!to || entry == JsonTable.end()) return;
  const auto from = entry->second.find(fromField);
  if (from != entry->second.end()) *to = from->second;
}

// The member bodies are only in this source file, so a further key type needs its own line here
// and its own KeyOf.
template class pqGenericMod<int32_t>;
template class pqGenericMod<std::string>;
