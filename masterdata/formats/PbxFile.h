#pragma once

// Indexed files: many records, each deflated on its own and read when it is first needed. Only the
// index stays in memory. Reading is safe from any thread.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "contentstore/InputStream.h"
#include "engine/system/Files.h"
#include "foundation/collections/OrderedMap.h"
#include "masterdata/formats/PbxHeader.h"

class PbxFile {
 public:
  explicit PbxFile(engine::Path filename);  // reads the index; throws when it is damaged
  const engine::Path& Filename() const { return filename_; }

  bool Exists(int32_t key) const { return intIndex_.contains(key); }
  bool Exists(std::string_view key) const { return stringIndex_.contains(key); }
  // The inflated record. Throws when there is no such key.
  std::unique_ptr<Cfs::InputStream> GetStream(int32_t key) const;
  std::unique_ptr<Cfs::InputStream> GetStream(std::string_view key) const;

  const auto& IntIndex() const { return intIndex_; }
  const auto& StringIndex() const { return stringIndex_; }

 private:
  std::unique_ptr<Cfs::InputStream> getStreamByPosition(int32_t position) const;

  engine::Path filename_;
  OrderedMap<int32_t, int32_t> intIndex_;
  OrderedMap<std::string, int32_t> stringIndex_;
  int64_t dataOrigin_;
};

// All indexed files of one kind, in the order of the content index, each in the variant of the
// current locale. The first file that has a key supplies its record.
class PbxFiles {
 public:
  PbxFiles() = default;
  explicit PbxFiles(const std::function<bool(std::string_view filename)>& belongs);

  // Hands over the inflated record of a key; false when no file has it. Errors, those of `onRecord`
  // as well, name the file and the key.
  using RecordFunction = std::function<void(std::string_view record)>;
  bool Read(int32_t key, const RecordFunction& onRecord) const { return Find(key, onRecord); }
  bool Read(std::string_view key, const RecordFunction& onRecord) const {
    return Find(key, onRecord);
  }

 private:
  template <class Key>
  bool Find(Key key, const RecordFunction& onRecord) const;

  struct NamedFile {
    std::string name;
    PbxFile file;
  };
  std::vector<NamedFile> files_;
};

// Packs an indexed file.
class PbxFileWriter {
 public:
  // Throws when the key is there already.
  void Add(int32_t key, std::string_view record);
  void Add(std::string_view key, std::string_view record);
  std::string Result() const;

 private:
  int32_t AddRecord(std::string_view record);

  OrderedMap<int32_t, int32_t> intIndex_;
  OrderedMap<std::string, int32_t> stringIndex_;
  std::string records_;
};
