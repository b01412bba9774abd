#pragma once

// List files: the rows of a table, one after the other. Every file of the content index whose name
// ends in "-", the table's name and ".pb" belongs to the table.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "contentstore/InputStream.h"
#include "masterdata/tables/core/Row.h"

class PbFile {
 public:
  using RowFunction = std::function<void(std::string_view record)>;

  // Both hand over one record after the other; they throw when the bytes are no list. The second
  // one puts the file's name into the message.
  static void ReadRecords(Cfs::InputStream& s, const RowFunction& onRecord);
  static void ReadRecords(const std::string& filename, const RowFunction& onRecord);

  template <class T>
  static Master::Rows<T> ReadPbList(Cfs::InputStream& s);
  // By a file's exact name.
  template <class T>
  static Master::Rows<T> ReadPbList(const std::string& filename);
  // All rows of a table, by its name: "item". The rows of the file that the index has first come
  // first. A table without a file is empty; the log says so.
  template <class T>
  static Master::Rows<T> ReadPbListFiles(std::string_view table);

 private:
  static void ReadTable(std::string_view table, const RowFunction& onRecord);
  template <class T>
  static RowFunction AddTo(Master::Rows<T>& rows) {
    return [&rows](std::string_view record) { rows.push_back(T::ParseFrom(record)); };
  }
};

// Packs a list file.
class PbFileWriter {
 public:
  // Throws for a row with nothing in it: to a reader it would be the end of the list.
  void Add(const Master::Row& row);
  const std::string& Result() const { return bytes_; }

 private:
  std::string bytes_ = std::string("C\0", 2);
};

template <class T>
Master::Rows<T> PbFile::ReadPbList(Cfs::InputStream& s) {
  Master::Rows<T> rows;
  ReadRecords(s, AddTo(rows));
  return rows;
}

template <class T>
Master::Rows<T> PbFile::ReadPbList(const std::string& filename) {
  Master::Rows<T> rows;
  ReadRecords(filename, AddTo(rows));
  return rows;
}

template <class T>
Master::Rows<T> PbFile::ReadPbListFiles(std::string_view table) {
  Master::Rows<T> rows;
  ReadTable(table, AddTo(rows));
  return rows;
}
