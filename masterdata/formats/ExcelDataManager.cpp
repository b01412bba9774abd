/*
 * Holds the rows of items, traps and enemies and finds them by id, code or kind. `Bind` loads
 * items and traps at once and must run before the lookups, while an enemy is parsed when
 * `GetEnemyData` first asks for it and then kept. Lookups by id go through indexes; those by code
 * or kind walk the lists and take the first match. Judged item names come in through
 * `SetDummyItemNoDict`, which writes their numbers onto the item rows.
 */
#include "masterdata/formats/ExcelDataManager.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/collections/Collections.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/pqMasterDataPatch.h"

using MarloxLib::Qs::JsonUtil;

namespace {

// Walks the rows in their order, so the earliest of several matches wins. Null when none fits.
template <class T, class Predicate>
std::shared_ptr<T> FindFirst(const Master::Rows<T>& rows, Predicate fits) {
  const auto row = std::find_if(rows.begin(), rows.end(), fits);
  return row == rows.end() ? nullptr : *row;
}

// For ids that ought to exist: a miss is logged under the caller's name and gives null, which
// callers still have to handle.
template <class T>
std::shared_ptr<T> FindOrLog(const Master::RowDict<int32_t, T>& rows, int32_t id,
                             const char* operation) {
  auto row = rows.Find(id);
  if (!row) Configure::LogError("Dev", operation + (" not found " + std::to_string(id)));
  return row;
}

void ReadParam(Master::Item& item) {
  // Only parameters that look like a JSON object are parsed; others, empty ones included, stay
  // plain text.
  if (!item.Param.starts_with('{')) return;
  try {
    item.SetParamJson(JsonUtil::Deserialize(item.Param));
  } catch (const engine::Error& error) {
    // The parser's message does not know the row, so the id is added to make the bad item
    // findable.
    throw engine::Error("The parameters of item " + std::to_string(item.Id) + ": " + error.what());
  }
}

}  // namespace

// Can run again for new data: the enemies parsed so far and the judged names are dropped first, as
// they belong to the former rows.
void ExcelDataManager::Bind() {
  excelEnemys.clear();
  excelEnemyPbx = PbxFiles([](std::string_view name) { return name.ends_with("-enemy.pbx"); });
  excelItems = PbFile::ReadPbListFiles<Master::Item>("item");
  excelTraps = PbFile::ReadPbListFiles<Master::Trap>("trap");
  nameDictCache.clear();
  for (const auto& item : excelItems) ReadParam(*item);
  // Has to follow the reading of both lists, from which the indexes are built.
  IndexRows();
  pqMasterDataPatch::pqPatchExcel(excelItems);
}

void ExcelDataManager::IndexRows() {
  itemsIndex = Master::RowDict<int32_t, Master::Item>(excelItems);
  trapsIndex = Master::RowDict<int32_t, Master::Trap>(excelTraps);
}

// Only found enemies are remembered, so an unknown id searches the files again at each call and
// gives null.
std::shared_ptr<Master::Enemy> ExcelDataManager::GetEnemyData(int32_t id) {
  const auto known = excelEnemys.find(id);
  if (known != excelEnemys.end()) return known->second;
  std::shared_ptr<Master::Enemy> enemy;
  excelEnemyPbx.Read(id,
                     [&](std::string_view record) { enemy = Master::Enemy::ParseFrom(record); });
  if (enemy) excelEnemys.emplace(id, enemy);
  return enemy;
}

// Looks only among the enemies already parsed. `GetEnemyData` must have been called for the id
// before, otherwise the name is empty.
std::string ExcelDataManager::GetEnemyName(int32_t id) const {
  const auto enemy = excelEnemys.find(id);
  return enemy == excelEnemys.end() ? "" : pqMasterDataPatch::pqNameOrBase(*enemy->second);
}

// A `mimeticId` other than 0 takes the place of the enemy's own id, so the name shown is that of
// the other enemy.
std::string ExcelDataManager::GetEnemyName(int32_t id, int32_t mimeticId) const {
  return GetEnemyName(mimeticId != 0 ? mimeticId : id);
}

std::shared_ptr<Master::Item> ExcelDataManager::GetItemData(int32_t id) const {
  return FindOrLog(itemsIndex, id, "GetItemData");
}

// The argument may be in any letter case, but it is compared in upper case, so only rows with
// upper-case codes can match. Trap codes below are compared exactly as given.
std::shared_ptr<Master::Item> ExcelDataManager::GetItemFromItemCode(
    std::string_view itemCode) const {
  const std::string code = AsciiUpper(itemCode);
  return FindFirst(excelItems, [&](const auto& item) { return item->ItemCode == code; });
}

std::shared_ptr<Master::Item> ExcelDataManager::GetItemDataforGold() const {
  return FindFirst(excelItems, [](const auto& item) {
    return item->Type == "ITEM" && item->FittingType == "money";
  });
}

std::shared_ptr<Master::Item> ExcelDataManager::GetItemDataforArrow() const {
  return FindFirst(excelItems, [](const auto& item) {
    return item->Type == "SLING" && item->FittingType == "arrow";
  });
}

// `nullopt` means that there is no such item, which is logged; an existing item with an empty name
// gives an empty text.
std::optional<std::string> ExcelDataManager::GetItemName(int32_t id) const {
  const auto item = FindOrLog(itemsIndex, id, "GetItemName");
  return item ? std::optional(pqMasterDataPatch::pqNameOrBase(*item)) : std::nullopt;
}

std::shared_ptr<Master::Trap> ExcelDataManager::GetTrapData(int32_t id) const {
  return FindOrLog(trapsIndex, id, "GetTrapData");
}

std::shared_ptr<Master::Trap> ExcelDataManager::getTrapDataFromTrapCode(
    std::string_view trapCode) const {
  return FindFirst(excelTraps, [&](const auto& trap) { return trap->TrapCode == trapCode; });
}

std::optional<std::string> ExcelDataManager::GetTrapName(int32_t id) const {
  const auto trap = FindOrLog(trapsIndex, id, "GetTrapName");
  return trap ? std::optional(pqMasterDataPatch::pqNameOrBase(*trap)) : std::nullopt;
}

Master::Rows<Master::SoloDuel> ExcelDataManager::GetSoloDuelTeam(int32_t stageId) const {
  Master::Rows<Master::SoloDuel> team;
  for (const auto& opponent : Master::SoloDuel::List) {
    if (opponent->StageId == stageId) team.push_back(opponent);
  }
  // Opponents with the same `EnemyNo` keep the order of the table, so the line-up is the same at
  // each call.
  std::stable_sort(team.begin(), team.end(),
                   [](const auto& a, const auto& b) { return a->EnemyNo < b->EnemyNo; });
  return team;
}

void ExcelDataManager::ClearDummyItemNo() {
  for (const auto& item : excelItems) item->SetDummyItemNameNo(0);
}

void ExcelDataManager::SetDummyItemNoDict(Judges value) {
  nameDictCache = std::move(value);
  // Items missing from the new judgements would otherwise keep the number of an earlier set.
  ClearDummyItemNo();
  for (const auto& [code, judge] : nameDictCache) {
    const auto item =
        FindFirst(excelItems, [&code = code](const auto& row) { return row->ItemCode == code; });
    // A judged code without an item is passed over silently.
    if (item) item->SetDummyItemNameNo(judge.id);
  }
}

// The number alone is given, so the names of all fitting types are searched, and the first hit
// counts.
std::string ExcelDataManager::GetName(int32_t dummyItemNo) const {
  for (const auto& [fittingType, names] : excelItemName) {
    const auto name = FindFirst(names, [&](const auto& row) { return row->Id == dummyItemNo; });
    if (name) return pqMasterDataPatch::pqNameOrBase(*name);
  }
  return {};
}

// `nullopt` tells an unknown fitting type from one whose list is empty. The caller gets its own
// shuffled list, and the stored order stays as it is.
std::optional<Master::Rows<Master::ItemName>> ExcelDataManager::ShuffleList(
    std::string_view fittingType) const {
  const auto names = excelItemName.find(fittingType);
  if (names == excelItemName.end()) return std::nullopt;
  return ArrayExtensions::Shuffle(names->second);
}

void ExcelDataManager::Register() {
  engine::Registry::Class<ExcelDataManager, engine::Component>("ExcelDataManager");
}
