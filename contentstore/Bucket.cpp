/*
 * Turns the text of the content index into a map from file name to file data, and back. Each line
 * is one file, its columns parted by tabs in the order of Field. Parsing is strict: the first
 * malformed line throws and no partial index is returned.
 */
#include "contentstore/Bucket.h"

#include <algorithm>
#include <vector>

#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace Cfs {
namespace {

// kFieldCount is 7, the fewest columns a line may have; further ones are ignored.
enum Field { kHash, kFilename, kSize, kUnused, kOrigHash, kOrigSize, kAttr, kFieldCount };

[[noreturn]] void Fail(std::string_view line) {
  throw engine::Error("Malformed line in the content index: " + std::string(line));
}

// Sizes and attributes may be 0 but not negative: "-5" ends in Fail.
int32_t Number(std::string_view field, std::string_view line) {
  const auto number = ToInt32(field);
  if (!number || *number < 0) Fail(line);
  return *number;
}

}  // namespace

// Digits and letters a to f leave no room for '/' or '.', so a hash cannot lead out of its folder.
bool IsHash(std::string_view text) {
  return text.size() == 32 &&
         text.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

Bucket Bucket::Parse(std::string_view text, const std::function<bool(std::string_view)>& filter) {
  Bucket bucket;
  for (std::string_view line : Split(text, "\n")) {
    if (line.empty()) continue;
    const std::vector<std::string_view> fields = Split(line, "\t");
    if (fields.size() < kFieldCount) Fail(line);
    // Comes before the other checks, so a refused file may have a bad hash or size. Too few
    // columns throw even then.
    if (filter && !filter(fields[kFilename])) continue;
    if (!IsHash(fields[kHash])) Fail(line);
    FileInfo info;
    info.Filename = fields[kFilename];
    info.Size = Number(fields[kSize], line);
    info.Hash = fields[kHash];
    info.OrigSize = Number(fields[kOrigSize], line);
    info.OrigHash = fields[kOrigHash];
    info.Attr = static_cast<ContentAttr>(Number(fields[kAttr], line));
    // A name that comes twice keeps the data of its last line. The move happens in the assignment,
    // after the name has served as key.
    bucket.Files[info.Filename] = std::move(info);
  }
  return bucket;
}

// Writes what Parse reads, with 0 in the unused column.
std::string Bucket::ToText() const {
  std::string text;
  for (const auto& [name, info] : Files) {
    text += info.Hash + '\t' + name + '\t' + std::to_string(info.Size) + "\t0\t" + info.OrigHash +
            '\t' + std::to_string(info.OrigSize) + '\t' +
            std::to_string(static_cast<int32_t>(info.Attr)) + '\n';
  }
  return text;
}

void Bucket::Register() {
  engine::Registry::Enumeration<ContentAttr>("Cfs.ContentAttr")
      .ForScripts()
      .Entry("None", ContentAttr::None)
      .Entry("Compressed", ContentAttr::Compressed)
      .Entry("Crypted", ContentAttr::Crypted)
      .Entry("All", ContentAttr::All);
  engine::Registry::Class<FileInfo>("Cfs.FileInfo")
      .ForScripts()
      .Fields<&FileInfo::Filename, &FileInfo::Size, &FileInfo::Hash, &FileInfo::OrigSize,
              &FileInfo::OrigHash, &FileInfo::Attr>();
  engine::Registry::Class<Bucket>("Cfs.Bucket").ForScripts().Fields<&Bucket::Files>();
}

}  // namespace Cfs
