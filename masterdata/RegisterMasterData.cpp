/*
 * Runs the registrations of the master data in a fixed order: the row types first, then the four
 * managers, and finally the texts that `Cfs` serves.
 */
#include "masterdata/RegisterMasterData.h"

#include "contentstore/Cfs.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/RegisterRows.h"

void RegisterMasterData() {
  Master::RegisterRows();
  ExcelDataManager::Register();
  MasterDataManager::Register();
  StageDataManager::Register();
  StringManager::Register();
  Cfs::Cfs::ServeTexts();
}
