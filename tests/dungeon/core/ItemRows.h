/*
 * Gives tests a bound item table without content on disk: the rows go into a protobuf result,
 * which a test store installs before the tables bind to it. Tests then find a row by its code and
 * change it in place.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/PbFile.h"
#include "tests/contentstore/TestStore.h"

// An item table with one row for each code, numbered from 1. Tests fill the rows in.
class ItemRows {
 public:
  explicit ItemRows(const std::vector<std::string>& codes) {
    PbFileWriter items;
    for (const std::string& code : codes) {
      Master::Item row;
      row.Id = ++count_;
      row.ItemCode = code;
      items.Add(row);
    }
    files_.Add("a-item.pb", items.Result());
    files_.Install();
    tables_.Bind();
  }
  ~ItemRows() { object_->DestroyNow(); }

  ExcelDataManager& Tables() { return tables_; }
  Master::Item& operator[](const std::string& code) {
    for (const auto& row : tables_.excelItems) {
      if (row->ItemCode == code) return *row;
    }
    throw engine::Error("The test has no item " + code);
  }

 private:
  int count_ = 0;
  TestStore files_;
  engine::SceneObject* object_ = engine::SceneObject::Create("Tables");
  // Declared after object_, since members are initialized in the order of their declaration and
  // the table is added to that object.
  ExcelDataManager& tables_ = object_->Add<ExcelDataManager>();
};
