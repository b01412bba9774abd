#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "masterdata/formats/PbFile.h"
#include "masterdata/tables/core/ColumnList.h"

// Rows for tests, by the names of their columns and the texts of their values.
using Columns = std::vector<std::pair<const char*, std::string>>;

template <class T>
std::shared_ptr<T> MakeRow(const Columns& columns) {
  auto row = std::make_shared<T>();
  for (const auto& [name, text] : columns) row->Columns().Find(name)->SetText(*row, text);
  return row;
}

template <class T>
std::string ListOf(const std::vector<Columns>& rows) {
  PbFileWriter writer;
  for (const Columns& columns : rows) writer.Add(*MakeRow<T>(columns));
  return writer.Result();
}

inline std::string Packed(const Master::Row& row) {
  std::string record;
  row.WriteTo(record);
  return record;
}
