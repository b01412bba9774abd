#pragma once

// The screens around duels, all frames of home: this one, from which the others open; the start of
// a duel or a replay; the history; and the five parties, which the tower uses too.

#include <string>
#include <string_view>
#include <vector>

#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine
class VornButtonManager;

// The frame "Panel(31_PvP)": the player's grade and party, and the way to all else.
class PvpMainManager : public FrameWindowBase {
 public:
  std::vector<engine::Ref<VornButtonManager>> vornButtons;
  engine::Ref<engine::Label> playerNameLabel, rankPointLabel, pvpRankLabel;
  engine::Ref<engine::Sprite> plateSprite, iconExchange, iconDuelTicket;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;

  void OnEquipClick();
  void OnHistoryClick();
  void OnBattleClick();
  void OnRankingClick();
  void OnRewardClick();
  void OnDetailClick();
  void OnExchangeClick();
  void OnDuelGachaClick();

  static void Register();

 private:
  void Redraw();
};
