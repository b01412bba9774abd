#pragma once

// List files: the rows of a table, one after the other. Every file of the content index whose name
// ends in "-", the table's name and ".pb" belongs to the table.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "contentstore/InputStream.h"
#include "masterdata/tables/core/Row.h"

// The records of a list, read off a stream one by one as they are asked for. The stream stays the
// caller's.
class PbRecords {
 public:
  explicit PbRecords(Cfs::InputStream& s) : stream_(s) {}

  // None at the end. The bytes last until the next call. Throws when they are no list.
  std::optional<std::string_view> Next();

 private:
  std::string_view Take(size_t count);
  void ReadHeader();

  Cfs::InputStream& stream_;
  std::string bytes_;  // a window on the stream, which grows only as far as there are bytes
  size_t used_ = 0;
  bool hasBegun_ = false;
  bool isOver_ = false;
};

// The same as rows of a class. Rows that `keep` refuses are passed over.
template <class T>
class PbList {
 public:
  using Keep = std::function<bool(const T&)>;

  explicit PbList(Cfs::InputStream& s, Keep keep = {}) : records_(s), keep_(std::move(keep)) {}

  std::shared_ptr<T> Next() {  // none at the end
    while (const auto record = records_.Next()) {
      auto row = T::ParseFrom(*record);
      if (!keep_ || keep_(*row)) return row;
    }
    return nullptr;
  }
  void AddTo(Master::Rows<T>& rows) {
    while (auto row = Next()) rows.push_back(std::move(row));
  }

 private:
  PbRecords records_;
  Keep keep_;
};

class PbFile {
 public:
  template <class T>
  static PbList<T> ReadPbList(Cfs::InputStream& s, typename PbList<T>::Keep keep = {}) {
    return PbList<T>(s, std::move(keep));
  }
  // By a file's exact name.
  template <class T>
  static Master::Rows<T> ReadPbList(const std::string& filename) {
    Master::Rows<T> rows;
    Read(filename, [&](Cfs::InputStream& s) { ReadPbList<T>(s).AddTo(rows); });
    return rows;
  }
  // All rows of a table, by its name: "item". The rows of the file that the index has first come
  // first. A table without a file is empty; the log says so.
  template <class T>
  static Master::Rows<T> ReadPbListFiles(std::string_view table,
                                         const typename PbList<T>::Keep& keep = {}) {
    Master::Rows<T> rows;
    ReadTable(table, [&](Cfs::InputStream& s) { ReadPbList<T>(s, keep).AddTo(rows); });
    return rows;
  }

 private:
  using Reader = std::function<void(Cfs::InputStream& s)>;

  // Errors get the file's name.
  static void Read(const std::string& filename, const Reader& read);
  static void ReadTable(std::string_view table, const Reader& read);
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
