/*
 * Reads and writes lists of records, each behind its length, after a short header. PbRecords pulls
 * bytes from the stream into a window and hands out views of it, so that a table is parsed row by
 * row. PbFile finds the files of a table in the content index and puts the file's name before
 * errors.
 */
#include "masterdata/formats/PbFile.h"

#include "contentstore/Cfs.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "masterdata/formats/ByteReader.h"

namespace {

constexpr uint8_t kMagic = 'C';
constexpr size_t kChunk = 8192;

}  // namespace

// Up to `count` bytes; fewer where the stream ends.
std::string_view PbRecords::Take(size_t count) {
  // Erasing moves the bytes that are left, so views handed out earlier are no longer valid.
  if (bytes_.size() - used_ < count) {
    bytes_.erase(0, used_);
    used_ = 0;
    for (size_t size = bytes_.size(); size < count; size = bytes_.size()) {
      // Grows by a chunk at first and then doubles: 8192, 16384, 32768. It grows again only after
      // bytes have come, so a false length cannot claim its full size at once.
      bytes_.resize(size + std::max(size, kChunk));
      const size_t read = stream_.Read(bytes_.data() + size, bytes_.size() - size);
      bytes_.resize(size + read);
      if (read == 0) break;
    }
  }
  const std::string_view taken = std::string_view(bytes_).substr(used_, count);
  used_ += taken.size();
  return taken;
}

void PbRecords::ReadHeader() {
  hasBegun_ = true;
  if (ByteReader(Take(1)).Byte() != kMagic) throw engine::Error("Invalid stream header");
  const std::string_view size = Take(1);
  // The cast keeps a size above 127 from turning negative where char is signed.
  if (!size.empty()) Take(static_cast<uint8_t>(size[0]));
}

std::optional<std::string_view> PbRecords::Next() {
  if (!hasBegun_) ReadHeader();
  if (isOver_) return std::nullopt;
  const std::string_view length = Take(sizeof(int32_t));
  // A stream that stops short of a full length counts as ended, as does a length of zero or less.
  const int32_t size = length.size() < sizeof(int32_t) ? 0 : ByteReader(length).Int();
  isOver_ = size < 1;
  if (isOver_) return std::nullopt;
  return Take(static_cast<size_t>(size));
}

void PbFile::Read(const std::string& filename, const Reader& read) {
  try {
    read(*_G::Cfs->GetStream(filename));
  } catch (const engine::Error& error) {
    throw engine::Error(filename + ": " + error.what());
  }
}

void PbFile::ReadTable(std::string_view table, const Reader& read) {
  // The hyphen keeps item from matching pack_item.
  const std::string ending = "-" + std::string(table) + ".pb";
  bool isFound = false;
  for (const auto& [filename, info] : _G::Cfs->bucket().Files) {
    if (!filename.ends_with(ending)) continue;
    isFound = true;
    Read(filename, read);
  }
  if (!isFound) engine::Log::Error("Master file not found. filename = " + std::string(table));
}

void PbFileWriter::Add(const Master::Row& row) {
  std::string record;
  row.WriteTo(record);
  if (record.empty()) throw engine::Error("A row has no column set");
  ByteWriter length;
  length.Int(static_cast<int32_t>(record.size()));
  bytes_ += length.Result() + record;
}
