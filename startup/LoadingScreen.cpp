#include "startup/LoadingScreen.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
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
  managers.SurviveSceneLoads();
  const std::function<void()> steps[] = {
      OpenStore,
      [&] { managers.Add<StringManager>().Bind(); },
      [&] { managers.Add<MasterDataManager>().Bind(); },
      [&] { managers.Add<StageDataManager>().Bind(); },
      [&] { managers.Add<ExcelDataManager>().Bind(); },
  };
  float done = 0;
  for (const auto& step : steps) {
    bar->SetValue(done++ / static_cast<float>(std::size(steps)));
    co_await engine::NextFrame();  // shows the bar before the next step takes its time
    step();
  }
  bar->SetValue(1);
  text->SetText(Summary());
}

void LoadingScreen::Register() {
  engine::Registry::Class<LoadingScreen, engine::Component>("LoadingScreen")
      .Field("bar", &LoadingScreen::bar)
      .Field("text", &LoadingScreen::text);
}
