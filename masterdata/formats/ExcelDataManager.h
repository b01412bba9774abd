#pragma once

// What enemies, items and traps are, by id, by code and by kind, with their names in the player's
// language. The title screen binds it; the dungeon and the screens read it.
//
// It also knows, for the run that is played, which kinds of items are not identified yet. A run
// begins with all of them identified.

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/tables/core/RowDict.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/ItemName.h"
#include "masterdata/tables/dungeon/Trap.h"
#include "masterdata/tables/meta/SoloDuel.h"

namespace Master {

// Whether a kind of item is identified in this run, and the number of the name it shows until then.
struct JudgeData {
  int32_t id = 0;
  bool isJudge = false;
};

}  // namespace Master

class ExcelDataManager : public SoleComponent<ExcelDataManager> {
 public:
  using Judges = OrderedMap<std::string, Master::JudgeData>;

  Master::Rows<Master::Item> excelItems;
  Master::Rows<Master::Trap> excelTraps;
  OrderedMap<int32_t, std::shared_ptr<Master::Enemy>> excelEnemys;  // those read so far

  // By item code. Kinds that are not in here are identified.
  Judges nameDictCache;

  // Names for unidentified items, by fitting type. Nothing fills it.
  OrderedMap<std::string, Master::Rows<Master::ItemName>> excelItemName;

  // May run on a worker, while nobody reads. Throws when a file is damaged or two rows share an id.
  void Bind();
  void IndexRows();  // after items or traps have been added

  // Rows are shared. None for an id, a code or a kind without a row.
  std::shared_ptr<Master::Enemy> GetEnemyData(int32_t id);  // reads the enemy at its first use
  std::shared_ptr<Master::Item> GetItemData(int32_t id) const;
  std::shared_ptr<Master::Item> GetItemFromItemCode(std::string_view itemCode) const;  // any case
  std::shared_ptr<Master::Item> GetItemDataforGold() const;
  std::shared_ptr<Master::Item> GetItemDataforArrow() const;
  std::shared_ptr<Master::Trap> GetTrapData(int32_t id) const;
  std::shared_ptr<Master::Trap> getTrapDataFromTrapCode(std::string_view trapCode) const;

  // Names. That of an enemy is empty until somebody has asked for its row. With a second enemy,
  // which the first one mimics, it is the other's.
  std::string GetEnemyName(int32_t id) const;
  std::string GetEnemyName(int32_t id, int32_t mimeticId) const;
  std::optional<std::string> GetItemName(int32_t id) const;
  std::optional<std::string> GetTrapName(int32_t id) const;

  // The opponents on a stage of the tower, in their order.
  Master::Rows<Master::SoloDuel> GetSoloDuelTeam(int32_t stageId) const;

  // The table of unidentified kinds: emptied for a new run, and set again when a run is loaded,
  // which also writes its numbers into the rows.
  void ShuffleSetDummyItemNo() { nameDictCache.clear(); }
  const Judges& DummyItemNoDict() const { return nameDictCache; }
  void SetDummyItemNoDict(Judges value);
  void ClearDummyItemNo();

  std::string GetName(int32_t dummyItemNo) const;  // of an unidentified kind; empty for none
  std::optional<Master::Rows<Master::ItemName>> ShuffleList(std::string_view fittingType) const;

  static void Register();

 private:
  PbxFiles excelEnemyPbx;
  Master::RowDict<int32_t, Master::Item> itemsIndex;
  Master::RowDict<int32_t, Master::Trap> trapsIndex;
};
