#pragma once

#include "partybattle/menus/duel/DuelStartFrame.h"

// The frame "PvpReplay?id=17", for those who can hand over no more than an address: it replays the
// record with that id in PvpHistory::Cache, or with "mode=play" starts a duel.
class PvpReplayManager : public DuelStartFrame {
 public:
  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  void StartPvpScene() override;  // at once

  static void Register();

 private:
  std::shared_ptr<PvpHistory> Record() const override { return history; }

  std::shared_ptr<PvpHistory> history;
};
