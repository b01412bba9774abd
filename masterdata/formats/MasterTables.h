#pragma once

// All tables of the content, by the names of their files. The content packer writes them, and the
// title screen binds those that are read whole.

#include <memory>
#include <span>
#include <string_view>

#include "masterdata/tables/core/Row.h"

struct MasterTable {
  enum class Form {
    List,     // "…-NAME.pb": all rows, one after the other
    Indexed,  // "…-NAME.pbx": each row under its id, read when it is needed
    OneList   // "NAME.pb": a list in this one file
  };

  std::string_view name;
  Form form;
  std::shared_ptr<Master::Row> (*create)();
  // Reads the table into the container of its row class; null for tables that a manager holds.
  void (*bind)(std::string_view name);

  static std::span<const MasterTable> All();  // in the order of binding
  static const MasterTable* Find(std::string_view name);
};
