#pragma once

// Changes a text column in all rows of a table, by the column's property name. A name that the
// table lacks changes nothing.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/tables/core/Row.h"

class pqCollectionMod {
 public:
  using Names = std::vector<std::string>;

  virtual ~pqCollectionMod() = default;

  // Puts another column's text in place of the text; an empty one leaves it. `table` is a RowDict
  // or a list of rows.
  template <class Table>
  static void CopyField(const Table& table, std::string_view toField, std::string_view fromField) {
    for (const auto& entry : table) Copy(RowOf(entry), toField, fromField);
  }
  template <class Table>
  static void CopyFields(const Table& table, const Names& toFields, const Names& fromFields) {
    for (size_t i = 0; i < toFields.size(); ++i) CopyField(table, toFields[i], fromFields.at(i));
  }

  // Replaces each text by what LookupString finds for it; without a result it stays.
  template <class Table>
  void Translate(const Table& table, std::string_view field) const {
    for (const auto& entry : table) Replace(RowOf(entry), field);
  }
  virtual std::optional<std::string> LookupString(const std::string& /*key*/) const {
    return std::nullopt;
  }

 private:
  template <class T>
  static Master::Row& RowOf(const std::shared_ptr<T>& row) {
    return *row;
  }
  template <class Key, class T>
  static Master::Row& RowOf(const std::pair<Key, std::shared_ptr<T>>& entry) {
    return *entry.second;
  }
  static void Copy(Master::Row& row, std::string_view toField, std::string_view fromField);
  void Replace(Master::Row& row, std::string_view field) const;
};
