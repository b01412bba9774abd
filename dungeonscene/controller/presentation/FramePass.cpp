/*
 * Runs one frame of the scene: a chain of gates that can end the pass early, then a step of the
 * engine if nothing is left to show, then a walk through the queued commands. What lasts between
 * frames is kept in GameManager: viewCommandList, which StepEngine fills and Walk empties, and the
 * start times and flags that the gates test.
 */
#include "dungeonscene/controller/presentation/FramePass.h"

#include <algorithm>

#include "dungeon/core/commands/CommandQueueManager.h"
#include "dungeon/enemy/EnemyClass.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "foundation/ports/ScriptHooks.h"
#include "services/widgets/Parts.h"

void FramePass::Run() {
  gm_.isDemo = true;
  gm_.checkMessageWindow();
  // The first gate that holds also keeps the later ones from running, and with them their side
  // effects, such as NextMessage in Waits.
  if (IsSuspended() || Scrolls() || Waits() || HeroMoves()) return;
  if (PlaysDeferred() || EnemyDies() || IsInterrupted()) return;

  Tell("START");
  if (gm_.viewCommandList.empty()) StepEngine();
  if (!gm_.is_message_wait && !gm_.viewCommandList.empty()) Walk();
  EndPass();
}

void FramePass::Hook(std::string_view name) { Port<ScriptHooks>::Get().ExecuteSafe(name); }

bool FramePass::IsPast(float start, float seconds) {
  return engine::Clock::Time() > start + seconds;
}

bool FramePass::Tell(const char* state) {
  parts::SetText(gm_.statusLabel, state);
  return true;
}

bool FramePass::IsComing(RogueLib::Message message) const {
  return std::ranges::count(gm_.viewCommandList, message, &RogueLib::COMMAND::DATA::message) > 0;
}

bool FramePass::Scrolls() {
  const MapChipManager* chips = MapChipManager::Instance();
  if (gm_.isMove || (chips && chips->Moveing())) {
    if (!IsPast(gm_.moveDemoStartTime, gm_.moveDemoDurationTime)) {
      gm_.stoppedTime = 0;
      gm_.moveFlag = true;
      return Tell("MOVE");
    }
    gm_.EndMapMove();
  }
  // stoppedTime counts the seconds since the last scroll. Past 0.5 it triggers OnStandstill once,
  // and -1 then parks it until the next scroll sets it to 0.
  if (std::exchange(gm_.moveFlag, false)) {
    gm_.stoppedTime = 0;
  } else if (gm_.stoppedTime > 0.5f) {
    OnStandstill();
    gm_.stoppedTime = -1;
  } else if (gm_.stoppedTime > -1) {
    gm_.stoppedTime += engine::Clock::DeltaTime();
  }
  return false;
}

bool FramePass::Waits() {
  if (!gm_.is_message_wait) return false;
  // The pass that ends the wait is still held; the walk goes on in the next one.
  if (IsPast(gm_.messageWaitStartTime, gm_.messageWaitDurationTime)) gm_.NextMessage();
  return Tell("MSGWAIT");
}

bool FramePass::PlaysDeferred() {
  if (gm_.reserveEffect <= 0) return false;
  PlayDeferredEffect();
  return Tell("REFCT");
}

// ShowDeath sets demoEnemy. The kill is counted once the figure has finished dying, or at once if
// there is no figure.
bool FramePass::EnemyDies() {
  if (gm_.demoEnemy <= 0) return false;
  const EnemyManager* figure = gm_.EnemyFigure(gm_.demoEnemy);
  if (figure && figure->IsDemoDead()) return Tell("DEMOE");
  gm_.demoEnemy = 0;
  ++gm_.destroyEnemy;
  // Once set, the flag stays set here; an empty list also counts as all dead.
  gm_.isAllDestroy |= std::ranges::all_of(Enemies(), &RogueLib::EnemyClass::IsDead);
  gm_.updateItemTrap();
  return Tell("DEMOE");
}

void FramePass::StepEngine() {
  Hook("Hooks.RogueEngineBeforeRun");
  UpdateEngine();
  Hook("Hooks.RogueEngineAfterRun");

  gm_.viewCommandList = RogueLib::CommandQueueManager::Instance().TakeAll();
  if (gm_.viewCommandList.empty()) {
    gm_.isDemo = false;
    return OnIdle();
  }
  gm_.logBuffer.addNewLine();
  // Raised before the walk, so ShowTrap leaves the floor alone until ExplodeMine lowers the flag.
  if (IsComing(RogueLib::Message::LandmineExploded)) gm_.isLandmine = true;
  OnQueued();
}

// A command leaves the list before it is shown: whatever it calls may change the list.
void FramePass::Walk() {
  bool refreshesFloor = false;
  for (auto walk = Catalogue::kGoOn; walk == Catalogue::kGoOn && !gm_.viewCommandList.empty();) {
    const RogueLib::COMMAND::DATA command = std::move(gm_.viewCommandList.front());
    gm_.viewCommandList.pop_front();
    Catalogue::Showing showing{gm_, command};
    Present(showing);
    refreshesFloor |= showing.refreshesFloor;
    walk = showing.walk;
  }
  // The engine is already at the end of its step, so the figures may match it only when everything
  // has been shown.
  if (gm_.viewCommandList.empty()) CatchUpWithEngine();
  if (refreshesFloor) gm_.updateItemTrap();
}
