/*
 * Runs the pause between two stages of the tower. On start it sets the title, resets both medal
 * rows, heals the party unless the screen is a repeat, and then loads the backdrop. The score and
 * stage come from the run kept in PVPManagerParam and are read again each time OnFrame runs. It
 * works both ways with the item box: healing puts its message in the box's balloon, and a used
 * item comes back through UpdateStatus. Going on clears the scene's intermission flag, while
 * giving up asks the player first.
 */
#include "partybattle/scene/tower/SoloDuelIntermissionManager.h"

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/scene/Util.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "partybattle/scene/tower/SoloDuelItemBoxManager.h"
#include "partybattle/scene/tower/TowerRules.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"

namespace {

// The result is dereferenced unchecked, so run.DungeonId must be present in the master data.
const Master::DungeonData& DungeonOf(const SoloDuelHistory& run) {
  return *StageDataManager::Instance()->GetDungeonData(run.DungeonId);
}

int StageNumber(const SoloDuelHistory& run) {
  return TowerRules::StageNumber(DungeonOf(run), run.StageId);
}

}  // namespace

void SoloDuelIntermissionManager::OnStart() {
  if (!PVPManager::GetPVPInstance()) return SetEnabled(false);
  PVPManagerParam& param = PVPManagerParam::Instance();
  if (const auto stage = StageDataManager::Instance()->GetStageData(param.Tower().StageId)) {
    labelTitle->SetText(pqMasterDataPatch::pqStageTitle(*stage));
  }
  party_medals->ResetVorn();
  support_medals->ResetVorn();
  // isRepeated is read at this point, so setting it after OnStart no longer prevents the healing.
  if (!isRepeated) {
    param.ResetUsedItem();
    RecoveryHitpoint();
  }
  // Comes after the healing so that the medals show the new hit points; false leaves the gauge
  // alone.
  UpdateStatus("hp", false);
  MakeBackdrop();
  OnFrame();  // its first step comes after the first picture
}

void SoloDuelIntermissionManager::MakeBackdrop() {
  // Runs once the resource has arrived and needs Owner() then, which is why the subscription is
  // tied to this component.
  const auto place = [this](engine::Ref<engine::SceneObject> backdrop) {
    backdrop->SetParent(Util::FindByName(Owner(), "Sprite (WindowBack)_pvp"));
    Util::clearTransform(*backdrop);
    backdrop->SetActive(true);
  };
  ResourceCache::Create("BGWidget0001").Subscribe(place).EndWith(this);
}

void SoloDuelIntermissionManager::OnFrame() {
  const SoloDuelHistory& run = PVPManagerParam::Instance().Tower();
  labelScore->SetText(std::to_string(run.OverkillScore));
  labelStage->SetText(Composed("{0}/{1}", StageNumber(run), DungeonOf(run).MaxStage));
}

void SoloDuelIntermissionManager::RecoveryHitpoint() {
  const bool isHealed = party_medals->StartRecoveryHitpoint();
  // The doubled hit points of the start have gone: a word on healing alone would puzzle.
  const bool isBackToNormal = StageNumber(PVPManagerParam::Instance().Tower()) == 2 &&
                              Configure::GetBool("SoloDuel.StartHPAdjust", true);
  // Stage 2 with the adjustment on gives the plain-HP message, even if healing took place too.
  // Stage 3 gives the recovery message if somebody was healed, and no balloon otherwise.
  if (isHealed || isBackToNormal) {
    itemBox->DispItemUseBalloon(StringManager::T(isBackToNormal ? "System:SOLO_DUEL_PLAIN_HP"
                                                                : "System:SOLO_DUEL_AUTO_RECOVER"));
  }
}

// Only "assist" goes to the support row; any other kind goes to the party. The gauge is the
// party's whatever the kind.
void SoloDuelIntermissionManager::UpdateStatus(const std::string& kind, bool is_gauge) {
  (kind == "assist" ? support_medals : party_medals)->UpdateStatusDisp(kind);
  if (is_gauge) party_medals->UpdateHPGauge();
}

void SoloDuelIntermissionManager::OnButtonNext() {
  SoundManager::PlaySE("button_on");
  if (PVPManager* scene = PVPManager::GetPVPInstance()) scene->IsInterMission = false;
  // Has to stay last, since the component goes with its owner.
  Owner().DestroyNow();
}

void SoloDuelIntermissionManager::OnRetire() {
  SoundManager::PlaySE("button_on");
  MessageBox::Ask({"System:SOLE_DUEL_RETIRE_CONFIR", {}, "System:CONFIRM"}, [] {
    // The scene is looked up when the answer comes, not when the question is put, and nothing of
    // this component is captured, so either may be gone by then.
    if (PVPManager* scene = PVPManager::GetPVPInstance()) scene->RetireSoloDuel();
  });
}

void SoloDuelIntermissionManager::Register() {
  using C = SoloDuelIntermissionManager;
  engine::Registry::Class<C, engine::Component>("SoloDuelIntermissionManager")
      .Fields<&C::party_medals, &C::support_medals, &C::labelScore, &C::labelStage, &C::labelTitle,
              &C::itemBox>()
      .Operations<&C::RecoveryHitpoint, &C::UpdateStatus, &C::OnButtonNext, &C::OnRetire>();
}
