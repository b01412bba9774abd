#pragma once

#include <memory>
#include <string>

#include "foundation/json/JsonFwd.h"
#include "partybattle/menus/parties/PartyChoice.h"
#include "services/screens/FrameWindowBase.h"

class PvpHistory;
enum class PVPManagerParamRecordMode;

// What the two frames that lead into a duel have in common. In the mode "play" they show the
// player's party and ask the server for an opponent; in any other they replay a record, and are
// empty without one.
class DuelStartFrame : public FrameWindowBase, public PartyChoice {
 public:
  Label startButtonLabel, confirmLabel;
  Label opponentLabel;  // its parent is shown before a replay, with the other side's vorns
  std::vector<engine::Ref<VornButtonManager>> opponentButtons;

  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  void OnBattleClick();
  void StartPvp(PVPManagerParamRecordMode recordMode);
  void StartPvpReplay(PVPManagerParamRecordMode recordMode);
  virtual void StartPvpScene() = 0;
  void ConfirmRestoreDp();

  static void Register();

 protected:
  void Begin(FrameOption& opt, const std::string& usualMode);
  bool IsDuel() const { return mode == "play"; }
  virtual std::shared_ptr<PvpHistory> Record() const = 0;
  // What the player has spent on duel points, for the statistics.
  virtual void Track(std::string_view /*category*/, std::string_view /*name*/, int /*value*/) {}

 private:
  int32_t& PartyNo() const override;
  void Redraw() override;
  void AskForOpponent(PVPManagerParamRecordMode recordMode);
  void RestoreByPotion();
  void RestoreByEmerald();
  void TakeRestoredDp(const Json& answer);

  std::string mode;
  bool requestSent = false;  // a start is under way
};
