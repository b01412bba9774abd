/*
 * Starts a duel or a replay from address parameters alone: OnFrameStart looks the record up by its
 * id, and Record() hands it to the base class.
 */
#include "partybattle/menus/duel/PvpReplayManager.h"

#include "engine/object/Registry.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/text/Text.h"
#include "partybattle/scene/records/PvpHistory.h"
#include "services/sound/SoundManager.h"
#include "startup/flow/SceneChanger.h"

engine::Stream<engine::Unit> PvpReplayManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  Begin(*opt, "replay");
  // A missing id and one that is no number both end as 0, so the cache is then asked for record 0.
  const std::string id = opt->urlParam->contains("id") ? opt->urlParam->at("id") : "0";
  history = PvpHistory::Cache.Get(ToInt64(id).value_or(0));
  return engine::Done();
}

void PvpReplayManager::StartPvpScene() {
  SoundManager::PlaySE("battle_start");
  engine::Ref(SceneChanger::Instance())->ChangeScene(scenes::kBattle).Subscribe();
}

void PvpReplayManager::Register() {
  engine::Registry::Class<PvpReplayManager, DuelStartFrame>("PvpReplayManager").ForScripts();
}
