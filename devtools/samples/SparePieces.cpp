/*
 * Wires spare scene pieces to the running dungeon and fires effects on request. OnAwake hands over
 * the references once, OnFrame copies the hero's cell to the info piece, and the button operations
 * create an effect or fill the item card. All of it leans on a live GameManager or run, so it
 * can't stand in a scene without one.
 */
#include "devtools/samples/SparePieces.h"

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/parts/Projectiles.h"
#include "dungeonscene/effects/parts/TimedEffects.h"
#include "dungeonscene/input/UIController.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "services/widgets/Parts.h"

namespace {

GameManager& RunningDungeon() {
  // Throws with a plain message instead of letting callers follow a null instance.
  if (!GameManager::Instance()) throw engine::Error("The spare pieces need a running dungeon");
  return *GameManager::Instance();
}

template <class Effect>
Effect& EffectAtHero(std::string_view path) {
  // The effect hangs under the dungeon's effect root, not under this object.
  return parts::Part<Effect>(*engine::Resources::Create(path, RunningDungeon()._effectRoot.Get()));
}

}  // namespace

void SparePieces::OnAwake() {
  camera->_mapRoot = RunningDungeon()._mapRoot;
  controlsMark->_uiController = &RunningDungeon()._uiController->Owner();
}

void SparePieces::OnFrame() {
  // Copied each frame because the hero moves; UpdateInfo comes after both coordinates are set.
  cellInfo->x = run::Player().position.x;
  cellInfo->y = run::Player().position.y;
  cellInfo->UpdateInfo();
}

void SparePieces::OnFireBall() {
  EffectAtHero<EffectFireBallManager>("Effects/FireBall").Fire(run::Player().direction, 0, 0, 0, 0);
}

void SparePieces::OnMagicBall() {
  EffectAtHero<EffectMagicBallManager>("Effects/MagicBall").Shot(run::Player().direction);
}

void SparePieces::OnFireBreath() {
  EffectAtHero<EffectFireBreathManager>("Effects/FireBreath").Breath(run::Player().direction);
}

void SparePieces::OnTimePlus() {
  EffectAtHero<EffectTimePlusManager>("Effects/TimePlus").SetFrom(200, -300);
}

void SparePieces::OnItemCard() {
  // Whatever item stands first in the table serves as the sample.
  const Master::Item& item = *ExcelDataManager::Instance()->excelItems.at(0);
  itemCard->SetItemDialog(pqMasterDataPatch::pqNameOrBase(item), item.Id, false);
}

void SparePieces::Register() {
  using Self = SparePieces;
  engine::Registry::Class<Self, engine::Component>("SparePieces")
      .Fields<&Self::camera, &Self::controlsMark, &Self::cellInfo, &Self::itemCard>()
      .Operations<&Self::OnFireBall, &Self::OnMagicBall, &Self::OnFireBreath, &Self::OnTimePlus,
                  &Self::OnItemCard, &Self::OnClose>();
}
