/*
 * Brings up the managers, opens the content store beside the program, loads the master data and
 * shows a summary. The order matters: the managers and the store exist before the loaders run, and
 * the counts are read after the last of them. The bar follows the number of loaders done.
 */
#include "startup/LoadingScreen.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/Files.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/MasterLoader.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace {

void OpenStore() {
  const engine::Path folder = engine::Files::ProgramFolder() / "store";
  _G::Cfs = std::make_shared<Cfs::Cfs>(folder, "", "");
  _G::Cfs->LoadIndex(Packing::PackedIndex(folder));
}

// Enemies are read when they are first met; their files tell how many there are.
size_t EnemyCount() {
  size_t count = 0;
  // Only the index of each enemy file is asked for its size; two files with 3 and 5 entries count
  // as 8.
  for (const auto& [name, info] : _G::Cfs->bucket().Files) {
    if (!name.ends_with("-enemy.pbx")) continue;
    count += PbxFile(_G::Cfs->LocalPathFromFile(name)).IntIndex().size();
  }
  return count;
}

std::string Summary() {
  return StringManager::T(
      "System:CONTENT_SUMMARY",
      {StageDataManager::Instance()->areaDataDict.Size(), EnemyCount(),
       ExcelDataManager::Instance()->excelItems.size(), Master::VornTemplate::Dict.Size()});
}

}  // namespace

engine::Routine LoadingScreen::OnStartRoutine() {
  engine::SceneObject& managers = *engine::SceneObject::Create("Managers");
  // The managers hold the loaded data, so they must outlive this screen's scene.
  managers.SurviveSceneLoads();
  managers.Add<StringManager>();
  managers.Add<MasterDataManager>();
  managers.Add<StageDataManager>();
  managers.Add<ExcelDataManager>();
  bar->SetValue(0);
  co_await engine::NextFrame();  // shows the bar before the first step takes its time
  OpenStore();
  // Holds its own reference to the bar and checks it each time, as the screen may go while loading
  // runs. The count is handed on unchanged.
  const auto showProgress = [bar = bar](int done) {
    if (bar) bar->SetValue(static_cast<float>(done) / MasterLoader::kLoaders);
    return done;
  };
  co_await engine::EndOf(MasterLoader::Load([] {}).Map(showProgress));
  // Must stay behind the wait above, since the summary reads the sizes of the loaded tables.
  text->SetText(Summary());
}

void LoadingScreen::Register() {
  engine::Registry::Class<LoadingScreen, engine::Component>("LoadingScreen")
      .Field("bar", &LoadingScreen::bar)
      .Field("text", &LoadingScreen::text);
}
