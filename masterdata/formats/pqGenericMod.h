#pragma once

// New texts for single rows, from a file: a JSON object from a row's id to an object from a field's
// name to its text. Unlike a copied column, an empty text in such a file does empty the column.

#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"
#include "masterdata/tables/core/RowDict.h"

template <class KeyType>
class pqGenericMod {
 public:
  using Entry = OrderedMap<std::string, std::string>;  // what is no text counts as empty
  OrderedMap<KeyType, Entry> JsonTable;

  // Of a file that is found through pqHelper::LoadPatchData. Without one it patches nothing.
  static pqGenericMod FromFile(std::string_view patchFilename);
  bool Bind(std::string_view patchFilename);  // false when there is nothing to patch

  // The first entry of an id wins; what is no entry is passed over.
  static OrderedMap<KeyType, Entry> Json2Table(std::string_view jsonString);

  template <class T>
  void PatchFields(const Master::RowDict<KeyType, T>& list,
                   const std::vector<std::string>& toFields,
                   const std::vector<std::string>& fromFields) const {
    for (size_t i = 0; i < toFields.size(); ++i) PatchField(list, toFields[i], fromFields.at(i));
  }
  template <class T>
  void PatchField(const Master::RowDict<KeyType, T>& list, std::string_view toField,
                  std::string_view fromField) const {
    for (const auto& [id, entry] : JsonTable) {
      if (const auto row = list.Find(id)) PatchField(id, *row, toField, fromField);
    }
  }
  void PatchField(const KeyType& id, Master::Row& row, std::string_view toField,
                  std::string_view fromField) const;
};
