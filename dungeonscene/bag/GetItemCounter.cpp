/*
 * Keeps, for each item code, how many were obtained in total and in the present play, with marks
 * for what is new, and stores this in an encrypted file. Load fills the dictionary from the newest
 * readable file and then adds the items of the table, which has to happen before AddItem, since
 * that ignores unknown codes. Record and Read are each other's mirror: a change to one needs the
 * same in the other. Saving goes to the next slot, so the present one stays as a fallback.
 */
#include "dungeonscene/bag/GetItemCounter.h"

#include <algorithm>
#include <bit>
#include <exception>

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/FileEncryptDecrypt.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/Secrets.h"
#include "masterdata/formats/ByteReader.h"
#include "masterdata/tables/dungeon/Item.h"

namespace GETITEMINFORMATION {
namespace {

using MarloxLib::Qs::DataPrefs;

constexpr const char* kTableKey = "item";
constexpr const char* kLegacyName = "ItemList0.bytes";  // from before there were slots
// The largest number that fits the 16-bit fields of the record.
constexpr int32_t kLargestStored = 65535;
constexpr size_t kSmallestFile = 256;

const std::string& rgbKeyItemList() { return Secrets::Get("GetItemCounter.rgbKeyItemList"); }

std::string PathOfSlot(int no) {
  return FileManager::FileIOManager::PersistentDataPath() + kTableKey + std::to_string(no) + ".dat";
}

std::string LegacyPath() { return engine::Files::PersistentFolder() / kLegacyName; }

std::string Remark(const std::string& action, const std::string& file) {
  return "<color=red><b>[" + action + "] " + file + "</b></color>";
}

void LogFileName(const std::string& action, const std::string& path) {
  Configure::Log("SaveLoad.DebugLog.FileName", Remark(action, path));
}

// Tries the current slot, then the one before it, then the file from before the slots. The path is
// set as each is tried, so the log names the one that was read.
std::optional<std::string> NewestFile() {
  std::string path;
  const auto readSlot = [&]() -> std::optional<std::string> {
    const auto entry = DataPrefs::GetNow(kTableKey);
    if (!entry) return std::nullopt;
    return DataPrefs::LoadFile(path = PathOfSlot(entry->no), *entry);
  };
  auto bytes = readSlot();
  if (!bytes && DataPrefs::MovePrev(kTableKey)) bytes = readSlot();
  if (!bytes) bytes = DataPrefs::LoadFile(path = LegacyPath());
  if (bytes) LogFileName("load", path);
  return bytes;
}

void DeleteLegacyFile() {
  try {
    if (engine::Files::Delete(LegacyPath())) engine::Log::Write(Remark("delete", kLegacyName));
  } catch (const std::exception&) {
    // It is not read while there is a slot.
  }
}

}  // namespace

void GetItemCounter::Load(const std::vector<std::shared_ptr<Master::Item>>& excelItems) {
  itemDict.clear();
  try {
    if (const auto bytes = NewestFile()) {
      Read(MarloxLib::FileEncryptDecrypt().Decrypt(*bytes, rgbKeyItemList()));
    }
  } catch (const std::exception& damage) {
    // Damage does not stop the game: entries read before it stay, and the loop below supplies the
    // rest.
    engine::Log::Warning(std::string("The file of obtained items is damaged: ") + damage.what());
  }
  // Adds items not in the file with fresh counters; try_emplace leaves loaded ones untouched.
  for (const auto& item : excelItems) itemDict.try_emplace(item->ItemCode);
}

void GetItemCounter::Read(std::string_view record) {
  ByteReader reader(record);
  // A record of another version is ignored, so the counters start afresh.
  if (reader.Byte() != VERSION) return;
  for (int left = reader.UShort(); left > 0; --left) {
    const std::string code(reader.Text());
    ItemInfo info;
    info.totalCount = reader.UShort();
    info.nowPlayCount = reader.UShort();
    const uint8_t marks = reader.Byte();
    info.newGetFlag = marks & 1;
    info.newPlayGetFlag = marks & 2;
    // A code that comes twice ends the reading; its first entry stays.
    if (!itemDict.try_emplace(code, info).second) return;
  }
}

std::string GetItemCounter::Record() const {
  ByteWriter writer;
  writer.Byte(VERSION);
  writer.UShort(uint16_t(std::min<size_t>(itemDict.size(), kLargestStored)));
  for (const auto& [code, info] : itemDict) {
    writer.Text(code);
    writer.UShort(uint16_t(std::min(info.totalCount, kLargestStored)));
    writer.UShort(uint16_t(std::min(info.nowPlayCount, kLargestStored)));
    // One bit for each mark: 3 means that both are set.
    writer.Byte((info.newGetFlag ? 1 : 0) | (info.newPlayGetFlag ? 2 : 0));
  }
  std::string record = writer.Result();
  // Filled up with zeros to a power of two, at least 256: 40 bytes become 256, and 300 become 512.
  // Read goes by the stored count and never gets to the filling.
  record.resize(std::bit_ceil(std::max(record.size(), kSmallestFile)));
  return record;
}

bool GetItemCounter::Save() const {
  try {
    const std::string path = PathOfSlot(DataPrefs::GetNextNo(kTableKey));
    int length = 0;
    std::string md5;
    MarloxLib::FileEncryptDecrypt().EncryptSave(path, rgbKeyItemList(), Record(), length, md5);
    // The slot is made current only after its file is written, so a write that throws leaves the
    // earlier save in use.
    DataPrefs::SetNext(kTableKey, length, md5);
    LogFileName("save", path);
  } catch (const std::exception&) {
    return false;
  }
  // Only once a slot is in place, and a failure here does not make the save fail.
  DeleteLegacyFile();
  return true;
}

GetItemCounter::ItemInfo* GetItemCounter::Find(const std::string& itemCode) {
  auto found = itemDict.find(itemCode);
  return found == itemDict.end() ? nullptr : &found.value();
}

void GetItemCounter::AddItem(const std::string& itemCode, int32_t count) {
  ItemInfo* info = Find(itemCode);
  if (!info) return;
  // The marks are set from the old counts, so this comes before the sums. An item with a total of
  // 5 but none in this play gets only newPlayGetFlag.
  if (info->totalCount == 0) info->newGetFlag = true;
  if (info->totalCount == 0 || info->nowPlayCount == 0) info->newPlayGetFlag = true;
  // Added in 64 bits and held between 0 and MAXVALUE, so neither a large nor a negative count can
  // overflow.
  for (int32_t* sum : {&info->totalCount, &info->nowPlayCount}) {
    *sum = int32_t(std::clamp<int64_t>(int64_t{*sum} + count, 0, MAXVALUE));
  }
}

bool GetItemCounter::IsTotalNewGetItem(const std::string& itemCode) const {
  return itemDict.contains(itemCode) && itemDict.at(itemCode).newGetFlag;
}

bool GetItemCounter::IsPlayingNewGetItem(const std::string& itemCode) const {
  return itemDict.contains(itemCode) && itemDict.at(itemCode).newPlayGetFlag;
}

void GetItemCounter::ResetTotalNewGetItem(const std::string& itemCode) {
  if (ItemInfo* info = Find(itemCode)) info->newGetFlag = false;
}

void GetItemCounter::ResetPlayingNewGetItem(const std::string& itemCode) {
  if (ItemInfo* info = Find(itemCode)) info->newPlayGetFlag = false;
}

// Items never obtained are included, with 0.
OrderedMap<std::string, int32_t> GetItemCounter::GetAllTotalItemList() const {
  OrderedMap<std::string, int32_t> totals;
  for (const auto& [code, info] : itemDict) totals.emplace(code, info.totalCount);
  return totals;
}

void GetItemCounter::Reset() {
  for (auto entry = itemDict.begin(); entry != itemDict.end(); ++entry) {
    // Only the total survives; the count of this play and both marks return to their defaults.
    entry.value() = {.totalCount = entry->second.totalCount};
  }
}

}  // namespace GETITEMINFORMATION
