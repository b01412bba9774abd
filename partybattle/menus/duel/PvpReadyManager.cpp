/*
 * Puts a chosen record, if there is one, behind the shared duel start screen and brings the player
 * from there into the battle scene. OnFrameStart has to run first, as it sets option, from which
 * Record() answers the base class. StartPvpScene then locks the screen, starts an effect and
 * changes the scene on a timer that is held by home and not by this frame.
 */
#include "partybattle/menus/duel/PvpReadyManager.h"

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/scene/SceneNames.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/scene/records/PvpHistory.h"
#include "services/offers/FiveRocks.h"
#include "services/sound/SoundManager.h"
#include "startup/flow/SceneChanger.h"

engine::Stream<engine::Unit> PvpReadyManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  Begin(*opt, "play");
  // Param may be empty or hold another type, so the type is tested before the cast. In both cases
  // option becomes null, which also drops the record of an earlier start, and Record() then
  // returns null.
  const engine::Reference* param = opt->Param.AsReference();
  const bool isOption = param && param->As(engine::ClassOf<Option>());
  option = isOption ? opt->Param.To<std::shared_ptr<Option>>() : nullptr;
  startButtonLabel->SetText(
      StringManager::T(IsDuel() ? "System:PVP_MAIN_START_DUEL" : "System:PVP_MAIN_START_REPLAY"));
  // A link leads here past the duel top, and never into the tower.
  view::Home().IsSoloDuelReady = false;
  return engine::Done();
}

engine::Stream<engine::Unit> PvpReadyManager::OnFrameActivate() {
  UserData::Instance().ValidateVornCount(true);
  return DuelStartFrame::OnFrameActivate();
}

void PvpReadyManager::TurnParty(int step) {
  SoundManager::PlaySE("button_on");
  DuelStartFrame::TurnParty(step);
}

void PvpReadyManager::Track(std::string_view category, std::string_view name, int value) {
  FiveRocks::TrackEvent(category, name, "", "", value);
}

// The lock ends with the scene, so nothing here may end with the frame, which a link can close.
void PvpReadyManager::StartPvpScene() {
  constexpr double kEffectSeconds = 3;
  const engine::Ref<HomeManager> home = HomeManager::Instance();
  const HomeManager::Object centre = home->anchorUICenter;
  WindowManager::LockScreen();
  ResourceCache::Create<engine::SceneObject>("Effect169_StartDuel")
      .Subscribe([centre](const HomeManager::Object& effect) {
        effect->SetParent(centre.Get(), engine::Keep::LocalValues);
        effect->SetLocalScale({1, 1, 1});
        effect->SetLocalPosition({});
      })
      .EndWith(home);
  SoundManager::StopBGM();
  SoundManager::PlaySE("battle_start");
  // The three seconds count from this call and not from the moment the effect has loaded, so a
  // slow load shortens what is seen of the effect but does not hold up the battle.
  engine::Done()
      .Delay(kEffectSeconds)
      .Subscribe([] { SceneChanger::Instance()->ChangeScene(scenes::kBattle).Subscribe(); })
      .EndWith(home);
}

void PvpReadyManager::Register() {
  engine::Registry::Class<Option>("PvpReadyManager+Option")
      .ForScripts()
      .Constructor<>()
      .Fields<&Option::History>();
  engine::Registry::Class<PvpReadyManager, DuelStartFrame>("PvpReadyManager").ForScripts();
}
