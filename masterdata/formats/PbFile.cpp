#include "masterdata/formats/PbFile.h"

#include "contentstore/Cfs.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "masterdata/formats/ByteReader.h"

namespace {

constexpr uint8_t kMagic = 'C';
constexpr size_t kChunk = 8192;

// Shows a stream through a window that grows only as far as there are bytes.
class Window {
 public:
  explicit Window(Cfs::InputStream& stream) : stream_(stream) {}

  // Up to `count` bytes; fewer where the stream ends. They last until the next call.
  std::string_view Take(size_t count) {
    if (bytes_.size() - used_ < count) Fill(count);
    const std::string_view taken = std::string_view(bytes_).substr(used_, count);
    used_ += taken.size();
    return taken;
  }

 private:
  void Fill(size_t count) {
    bytes_.erase(0, used_);
    used_ = 0;
    for (size_t size = bytes_.size(); size < count; size = bytes_.size()) {
      bytes_.resize(size + std::max(size, kChunk));
      const size_t read = stream_.Read(bytes_.data() + size, bytes_.size() - size);
      bytes_.resize(size + read);
      if (read == 0) return;
    }
  }

  Cfs::InputStream& stream_;
  std::string bytes_;
  size_t used_ = 0;
};

}  // namespace

void PbFile::ReadRecords(Cfs::InputStream& s, const RowFunction& onRecord) {
  Window window(s);
  if (ByteReader(window.Take(1)).Byte() != kMagic) throw engine::Error("Invalid stream header");
  const std::string_view headerSize = window.Take(1);
  if (headerSize.empty()) return;
  window.Take(static_cast<uint8_t>(headerSize[0]));
  for (;;) {
    const std::string_view length = window.Take(sizeof(int32_t));
    if (length.size() < sizeof(int32_t)) return;
    const int32_t size = ByteReader(length).Int();
    if (size < 1) return;
    onRecord(window.Take(static_cast<size_t>(size)));
  }
}

void PbFile::ReadRecords(const std::string& filename, const RowFunction& onRecord) {
  try {
    ReadRecords(*_G::Cfs->GetStream(filename), onRecord);
  } catch (const engine::Error& error) {
    throw engine::Error(filename + ": " + error.what());
  }
}

void PbFile::ReadTable(std::string_view table, const RowFunction& onRecord) {
  const std::string ending = "-" + std::string(table) + ".pb";
  bool isFound = false;
  for (const auto& [filename, info] : _G::Cfs->bucket().Files) {
    if (!filename.ends_with(ending)) continue;
    isFound = true;
    ReadRecords(filename, onRecord);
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
