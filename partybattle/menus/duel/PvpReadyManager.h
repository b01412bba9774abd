#pragma once

#include "partybattle/menus/duel/DuelStartFrame.h"

// The frame "PvpReady": the last screen before a duel, or with "?mode=replay" before the replay of
// the record that it is given.
class PvpReadyManager : public DuelStartFrame {
 public:
  struct Option {
    std::shared_ptr<PvpHistory> History;
  };

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  void StartPvpScene() override;  // after its effect

  static void Register();

 private:
  void TurnParty(int step) override;
  std::shared_ptr<PvpHistory> Record() const override { return option ? option->History : nullptr; }
  void Track(std::string_view category, std::string_view name, int value) override;

  std::shared_ptr<Option> option;
};
