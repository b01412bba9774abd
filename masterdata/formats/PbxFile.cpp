/*
 * Reads and writes files in which an index leads from a key to a deflated record. They hold a
 * magic byte, a header size, the header, the index size, the index and then the records, each
 * behind its own length. PbxFile keeps the index and opens the file again for each record, so
 * callers share no stream. PbxFiles asks its files in turn. PbxFileWriter builds the same layout,
 * so Result and the constructor of PbxFile must change together.
 */
#include "masterdata/formats/PbxFile.h"

#include "contentstore/Cfs.h"
#include "contentstore/Codec.h"
#include "engine/system/Error.h"
#include "masterdata/formats/ByteReader.h"
#include "masterdata/formats/LimitedInputStream.h"

namespace {

constexpr uint8_t kIndexedMagic = 'C';

// A record's length, and the stream that inflates it. Keeps the file's stream below both.
class RecordStream : public Cfs::InputStream {
 public:
  // Opens the file at the record, takes the length from its first four bytes and lets the inflater
  // see only that many.
  RecordStream(const engine::Path& file, uint64_t start)
      : file_(file, start),
        inflated_(Cfs::Inflate(std::make_unique<LimitedInputStream>(
            file_, ByteReader(file_.ReadAll(sizeof(int32_t))).Int()))) {}

  size_t Read(char* buffer, size_t count) override { return inflated_->Read(buffer, count); }

 private:
  // Must stay above inflated_, which reads through a reference to it: this way it is built first
  // and destroyed last.
  Cfs::FileStream file_;
  std::unique_ptr<InputStream> inflated_;
};

std::string AsText(int32_t key) { return std::to_string(key); }
std::string AsText(std::string_view key) { return std::string(key); }

[[noreturn]] void FailTwice(const std::string& key) {
  throw engine::Error("The index has the key " + key + " twice");
}

template <class Index, class Entries>
void FillIndex(Index& index, const Entries& entries) {
  index.reserve(entries.size());
  for (const auto& entry : entries) {
    if (!index.emplace(entry->Key, entry->Value).second) {
      FailTwice(AsText(entry->Key));
    }
  }
}

template <class Index, class Key>
int32_t PositionOf(const Index& index, const Key& key) {
  const auto found = index.find(key);
  if (found == index.end()) throw engine::Error("The index lacks the key");
  return found->second;
}

}  // namespace

PbxFile::PbxFile(engine::Path filename) : filename_(std::move(filename)) {
  Cfs::FileStream file(filename_);
  const std::string start = file.ReadAll(2);
  ByteReader header(start);
  if (header.Byte() != kIndexedMagic) throw engine::Error("Invalid stream header");
  const size_t headerSize = header.Byte();
  const std::string rest = file.ReadAll(headerSize + sizeof(int32_t));
  ByteReader reader(rest);
  reader.Bytes(headerSize);
  const int32_t indexSize = reader.Int();
  const std::string index = LimitedInputStream(file, indexSize).ReadAll();
  // The index comes out short when the file ends early, and empty for a negative size. The result
  // is dropped; the call only checks that the full size is there.
  ByteReader(index).Bytes(static_cast<size_t>(indexSize));
  const auto entries = Master::PbxHeader::ParseFrom(index);
  FillIndex(intIndex_, entries->IntIndexList);
  FillIndex(stringIndex_, entries->StringIndexList);
  // Positions in the index count from here. With an empty header and an index of 100 bytes this is
  // 2 + 4 + 100 = 106, so position 0 is byte 106 of the file.
  dataOrigin_ = static_cast<int64_t>(start.size() + rest.size() + index.size());
}

std::unique_ptr<Cfs::InputStream> PbxFile::GetStream(int32_t key) const {
  return getStreamByPosition(PositionOf(intIndex_, key));
}

std::unique_ptr<Cfs::InputStream> PbxFile::GetStream(std::string_view key) const {
  return getStreamByPosition(PositionOf(stringIndex_, key));
}

std::unique_ptr<Cfs::InputStream> PbxFile::getStreamByPosition(int32_t position) const {
  // A negative position would lead back into the index or the header.
  if (position < 0) throw engine::Error("The index points before the data");
  return std::make_unique<RecordStream>(filename_, static_cast<uint64_t>(dataOrigin_ + position));
}

PbxFiles::PbxFiles(const std::function<bool(std::string_view filename)>& belongs) {
  for (const auto& [name, info] : _G::Cfs->bucket().Files) {
    if (!belongs(name)) continue;
    // Records are found by their place in the file as it is stored.
    const Cfs::FileInfo& local = _G::Cfs->LocalInfo(name);
    if (local.Attr != Cfs::ContentAttr::None) {
      throw engine::Error(
          local.Filename + ": an indexed file must be stored without the " +
          (Has(local.Attr, Cfs::ContentAttr::Compressed) ? "compression" : "encryption") + " bit");
    }
    try {
      files_.push_back({local.Filename, PbxFile(_G::Cfs->localPathFromHash(local.Hash))});
    } catch (const engine::Error& error) {
      throw engine::Error(local.Filename + ": " + error.what());
    }
  }
}

template <class Key>
bool PbxFiles::Find(Key key, const RecordFunction& onRecord) const {
  for (const NamedFile& named : files_) {
    // The first file with the key decides; when its record fails, later files are not tried.
    if (!named.file.Exists(key)) continue;
    try {
      // The inflated text is a temporary, so the view is good only until onRecord returns.
      onRecord(named.file.GetStream(key)->ReadAll());
      return true;
    } catch (const engine::Error& error) {
      _G::Cfs->Forget(named.name);
      throw engine::Error(named.name + ", record " + AsText(key) + ": " + error.what());
    }
  }
  return false;
}

// The template's body is in this source, so both key types that the header uses are instantiated
// here.
template bool PbxFiles::Find(int32_t key, const RecordFunction& onRecord) const;
template bool PbxFiles::Find(std::string_view key, const RecordFunction& onRecord) const;

void PbxFileWriter::Add(int32_t key, std::string_view record) {
  if (!intIndex_.emplace(key, AddRecord(record)).second) FailTwice(AsText(key));
}

void PbxFileWriter::Add(std::string_view key, std::string_view record) {
  if (!stringIndex_.emplace(std::string(key), AddRecord(record)).second) FailTwice(AsText(key));
}

int32_t PbxFileWriter::AddRecord(std::string_view record) {
  // Taken before the record is appended: if the first one deflates to 50 bytes, it has position 0
  // and the second has 54.
  const auto position = static_cast<int32_t>(records_.size());
  const std::string deflated = Cfs::Deflate(record);
  ByteWriter length;
  length.Int(static_cast<int32_t>(deflated.size()));
  records_ += length.Result() + deflated;
  return position;
}

std::string PbxFileWriter::Result() const {
  Master::PbxHeader header;
  const auto add = [](auto& entries, const auto& index) {
    for (const auto& [key, position] : index) {
      auto& entry = entries.emplace_back(
          std::make_shared<typename std::decay_t<decltype(entries[0])>::element_type>());
      entry->Key = key;
      entry->Value = position;
    }
  };
  add(header.IntIndexList, intIndex_);
  add(header.StringIndexList, stringIndex_);
  std::string index;
  header.WriteTo(index);
  ByteWriter file;
  file.Byte(kIndexedMagic);
  // A header size of zero, so the reader finds the index size right after it.
  file.Byte(0);
  file.Int(static_cast<int32_t>(index.size()));
  file.Bytes(index);
  file.Bytes(records_);
  return file.Result();
}
