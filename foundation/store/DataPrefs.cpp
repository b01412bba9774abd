/*
 * Keeps a table in memory that lists, for each key, the number, size and MD5 of the files written
 * under it, newest first. The first use reads the table from disk, and MovePrev, SetNext and
 * Remove write it back through Flush when they have changed it. Flush turns the table into one
 * text, encrypts it and stores it twice. The slot files themselves are written by the callers, who
 * take the number from GetNextNo and report the finished file to SetNext. LoadFile holds a file
 * against its entry before it gives the bytes out.
 */
#include "foundation/store/DataPrefs.h"

#include <vector>

#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/PlainCopy.h"
#include "foundation/store/StoreCipher.h"
#include "foundation/text/Text.h"

namespace MarloxLib::Qs {

namespace {

using FileManager::FileIOManager;

using SlotTable = OrderedMap<std::string, std::vector<DataFAT>>;  // newest entry first

// A damaged text gives an entry that matches no file.
DataFAT ReadEntry(std::string_view text) {
  // "2:90:ab" becomes number 2, size 90 and md5 "ab". A number that cannot be read counts as 0.
  const auto parts = Split(text, ":");
  if (parts.size() != 3) return {};
  return {ToInt32(parts[0]).value_or(0), ToInt32(parts[1]).value_or(0), std::string(parts[2])};
}

// Appends in the order of the text, so "user=2:90:ab,user=1:80:cd" puts slot 2 in front as the
// newest. Entries for a key that is already in the table go behind those it has.
void AddSlots(SlotTable& table, std::string_view text) {
  for (std::string_view record : Split(text, ",")) {
    if (record.empty()) continue;
    const auto parts = Split(record, "=");
    table[std::string(parts[0])].push_back(ReadEntry(parts.size() > 1 ? parts[1] : ""));
  }
}

// The slots are worth nothing without the table, so there are two of it. The copy is written first:
// one of them is whole at any moment.
std::string TablePath() { return FileIOManager::PersistentDataPath() + "data.dat"; }
std::string CopyPath() { return FileIOManager::PersistentDataPath() + "data.copy"; }

const StoreCipher& TableCipher() {
  static const StoreCipher cipher("DataPrefs");
  return cipher;
}

// The first of the two files that can be read and decrypted wins; a refused one is logged and the
// next is tried. When neither gives a table, the result is empty and numbering starts at 1 again.
SlotTable LoadTable() {
  const StoreCipher& cipher =
      TableCipher();  // outside: without its secrets nothing may be overwritten
  for (const std::string& path : {TablePath(), CopyPath()}) {
    try {
      if (const auto bytes = engine::Files::Read(path)) {
        SlotTable table;
        AddSlots(table, cipher.Decrypt(*bytes));
        return table;
      }
    } catch (const engine::Error& error) {
      engine::Log::Warning("The table of data files was refused: " + path + ": " + error.what());
    }
  }
  return {};
}

// Empty until the first use and after Reset. When LoadTable throws it stays empty, so the next
// call tries again.
std::optional<SlotTable> loadedTable;

SlotTable& Entries() {
  if (!loadedTable) loadedTable = LoadTable();
  return *loadedTable;
}

// Alternates between the slots: after 1 comes (1 & 1) + 1 = 2, after 2 comes (2 & 1) + 1 = 1.
int NextNo(const std::vector<DataFAT>& entries) {
  return entries.empty() ? 1 : (entries.front().no & 1) + 1;
}

}  // namespace

std::string DataFAT::ToString() const {
  return std::to_string(no) + ":" + std::to_string(size) + ":" + md5;
}

std::optional<DataFAT> DataPrefs::GetNow(std::string_view key) {
  const auto found = Entries().find(key);
  // A key can be there without entries: SetNext creates it, and puts the empty list back when its
  // first Flush fails.
  if (found == Entries().end() || found->second.empty()) return std::nullopt;
  return found->second.front();
}

int DataPrefs::GetNextNo(std::string_view key) {
  const auto found = Entries().find(key);
  return found == Entries().end() ? 1 : NextNo(found->second);
}

bool DataPrefs::MovePrev(std::string_view key) {
  auto found = Entries().find(key);
  if (found == Entries().end() || found->second.size() < 2) return false;
  // Dropped in memory before the disk is written. If Flush throws, the older entry is already the
  // front one, and callers may go on with it.
  found.value().erase(found.value().begin());
  Flush();
  return true;
}

void DataPrefs::SetNext(std::string_view key, int size, std::string_view md5) {
  std::vector<DataFAT>& entries = Entries()[std::string(key)];
  const std::vector<DataFAT> before = entries;
  const int no = NextNo(entries);
  // The file of this slot has been overwritten, so its old entry describes nothing any more. With
  // slots 2 and 1 listed, the new entry is 1 and the list becomes 1, 2.
  std::erase_if(entries, [&](const DataFAT& entry) { return entry.no == no; });
  entries.insert(entries.begin(), {no, size, std::string(md5)});
  try {
    Flush();
  } catch (...) {
    // The next version must go to this slot again: the other one is all that the disk knows of.
    entries = before;
    throw;
  }
}

// Only the entries go; the slot files stay on the disk.
void DataPrefs::Remove(std::string_view key) {
  if (Entries().erase(key)) Flush();
}

std::optional<std::string> DataPrefs::LoadFile(const std::string& path, const DataFAT& dataFat) {
  auto bytes = LoadFile(path);
  // The size is compared first, so that the MD5 is worked out only for a file of the right length.
  const bool recorded = bytes && bytes->size() == size_t(dataFat.size) &&
                        FileManager::FileHash::CalcMD5(*bytes) == dataFat.md5;
  return recorded ? std::move(bytes) : std::nullopt;
}

std::optional<std::string> DataPrefs::LoadFile(const std::string& path) {
  try {
    return engine::Files::Read(path);
  } catch (const engine::Error& error) {
    // An unreadable file looks to the caller like a missing one; only the log tells them apart.
    engine::Log::Warning(error.what());
    return std::nullopt;
  }
}

void DataPrefs::Flush() {
  const std::string plain = Serialize();
  WritePlainCopy("data.txt", plain);
  const std::string data = TableCipher().Encrypt(plain);
  engine::Files::Write(CopyPath(), data);
  WriteFile(TablePath(), data);
}

// Gives "user=2:90:ab,user=1:80:cd". Each key's entries must stay newest first, since AddSlots
// takes the order as it finds it. Keys are written unescaped and so must not contain ',' or '='.
std::string DataPrefs::Serialize() {
  std::string text;
  for (const auto& [key, entries] : Entries()) {
    for (const DataFAT& entry : entries) {
      if (!text.empty()) text += ',';
      text += key + "=" + entry.ToString();
    }
  }
  return text;
}

void DataPrefs::Deserialize(std::string_view text) { AddSlots(Entries(), text); }

void DataPrefs::WriteFile(const std::string& fileName, std::string_view bytes) {
  engine::Files::Replace(fileName, bytes);
}

void DataPrefs::Reset() { loadedTable.reset(); }

namespace {

// Scripts read the game's data files and nothing else.
const std::string& OwnFile(const std::string& path) {
  const std::string folder = FileIOManager::PersistentDataPath();
  // Behind the folder neither '/' nor a zero character may follow, which rules out subfolders and
  // "..". The explicit length 2 keeps the zero in the set; as a plain literal it would end there.
  if (path.starts_with(folder) && path.ends_with(".dat") &&
      path.find_first_of(std::string_view("/\0", 2), folder.size()) == path.npos)
    return path;
  throw engine::Error("no data file of the game: " + path);
}

std::optional<std::string> LoadOwnFile(const std::string& path) {
  return DataPrefs::LoadFile(OwnFile(path));
}

std::optional<std::string> LoadOwnRecordedFile(const std::string& path, const DataFAT& dataFat) {
  return DataPrefs::LoadFile(OwnFile(path), dataFat);
}

}  // namespace

// Both forms of LoadFile are registered through the wrappers above, so that a script's path passes
// OwnFile first.
void DataPrefs::Register() {
  engine::Registry::Class<DataPrefs>("MarloxLib.Qs.DataPrefs")
      .ForScripts()
      .Operations<&DataPrefs::GetNow, &DataPrefs::GetNextNo, &DataPrefs::MovePrev,
                  &DataPrefs::SetNext, &DataPrefs::Remove>()
      .Operation<&LoadOwnFile>("LoadFile")
      .Operation<&LoadOwnRecordedFile>("LoadFile")
      .Operations<&DataPrefs::Flush>();
}

}  // namespace MarloxLib::Qs
