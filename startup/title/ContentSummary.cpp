/*
 * Fills the labels once, when the component starts, with the sizes of tables in memory and, for
 * the monsters, a count taken from files. The tables and _G::Cfs must be there by then, and
 * content that arrives later is not counted.
 */
#include "startup/title/ContentSummary.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/PbxFile.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace {

// Monsters are read when they are first met; their files tell how many there are.
size_t MonsterCount() {
  size_t count = 0;
  for (const auto& [name, info] : _G::Cfs->bucket().Files) {
    if (!name.ends_with("-enemy.pbx")) continue;
    // Each file is opened and counts with the size of its index: files with 30 and 12 entries add
    // up to 42. An id that stands in two files counts twice.
    count += PbxFile(_G::Cfs->LocalPathFromFile(name)).IntIndex().size();
  }
  return count;
}

}  // namespace

void ContentSummary::OnStart() {
  const StageDataManager& stages = *StageDataManager::Instance();
  areas->SetText(std::to_string(stages.areaDataDict.Size()));
  dungeons->SetText(std::to_string(stages.dungeonDataDict.Size()));
  monsters->SetText(std::to_string(MonsterCount()));
  vorns->SetText(std::to_string(Master::VornTemplate::Dict.Size()));
  items->SetText(std::to_string(ExcelDataManager::Instance()->excelItems.size()));
}

void ContentSummary::Register() {
  engine::Registry::Class<ContentSummary, engine::Component>("ContentSummary")
      .Field("areas", &ContentSummary::areas)
      .Field("dungeons", &ContentSummary::dungeons)
      .Field("monsters", &ContentSummary::monsters)
      .Field("vorns", &ContentSummary::vorns)
      .Field("items", &ContentSummary::items);
}
