/*
 * Shows an enemy with its name, picked by the script function GetEyeCatchVorn. The routine asks
 * for a candidate, fills in figure and label, and leaves the container untouched if there is none.
 */
#include "startup/flow/EyeCatchVorn.h"

#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "scripting/host/ScriptMachine.h"

namespace {

constexpr int kTries = 101;

bool HasPictures(int enemyNo) {
  const std::string atlas = EnemyFigureManager::AtlasName(enemyNo);
  return _G::Cfs && _G::Cfs->Exists(ResourceCache::BundleFile(atlas));
}

std::shared_ptr<Master::VornTemplate> ChooseVorn() {
  // The limit keeps a script that goes on naming enemies without pictures from holding up the
  // game.
  for (int i = 0; i < kTries && ScriptMachine::Instance(); ++i) {
    const auto vorn = ScriptMachine::Instance()
                          ->Execute("GetEyeCatchVorn")
                          .To<std::shared_ptr<Master::VornTemplate>>();
    // Nothing returned by the script is an answer too and ends the search at once.
    if (!vorn || HasPictures(vorn->EnemyNo)) return vorn;
  }
  return nullptr;
}

}  // namespace

engine::Routine EyeCatchVorn::OnStartRoutine() {
  co_await engine::NextFrame();
  const auto vorn = ChooseVorn();
  if (!vorn) co_return;
  enemyNo = vorn->EnemyNo;
  enemyFigure->SetEnemyNo(enemyNo);
  nameLabel->SetText(pqMasterDataPatch::pqName(*vorn));
  // Switched on last, when figure and name are already set.
  Container->SetActive(true);
}

void EyeCatchVorn::Register() {
  engine::Registry::Class<EyeCatchVorn, engine::Component>("EyeCatchVorn")
      .Fields<&EyeCatchVorn::enemyFigure, &EyeCatchVorn::nameLabel, &EyeCatchVorn::Container>();
}
