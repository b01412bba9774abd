#pragma once

#include <memory>
#include <string>

#include "foundation/json/JsonFwd.h"
#include "partybattle/menus/parties/PartySums.h"
#include "services/screens/FrameWindowBase.h"

namespace engine {
class Button;
}
class PvpHistory;
enum class PVPManagerParamRecordMode;

// What the two frames that lead into a duel have in common. In the mode "play" they show the
// player's party and ask the server for an opponent; in any other they replay a record, and are
// empty without one.
class DuelStartFrame : public FrameWindowBase, public PartySums {
 public:
  Label startButtonLabel, confirmLabel;
  engine::Ref<engine::Button> leftButton, rightButton, autoEquipButton;
  Label opponentLabel;  // its parent is shown before a replay, with the other side's vorns
  std::vector<engine::Ref<VornButtonManager>> opponentButtons;

  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  void OnLeftClick() { TurnParty(-1); }
  void OnRightClick() { TurnParty(1); }
  void OnAutoEquipClick();
  void OnBattleClick();
  void StartPvp(PVPManagerParamRecordMode recordMode);
  void StartPvpReplay(PVPManagerParamRecordMode recordMode);
  virtual void StartPvpScene() = 0;
  void ConfirmRestoreDp();

  static void Register();

 protected:
  void Begin(FrameOption& opt, const std::string& usualMode);
  bool IsDuel() const { return mode == "play"; }
  virtual void TurnParty(int step);
  virtual std::shared_ptr<PvpHistory> Record() const = 0;
  // What the player has spent on duel points, for the statistics.
  virtual void Track(std::string_view /*category*/, std::string_view /*name*/, int /*value*/) {}

 private:
  void Redraw();
  void SaveIfChanged();
  void AskForOpponent(PVPManagerParamRecordMode recordMode);
  void RestoreByPotion();
  void RestoreByEmerald();
  void TakeRestoredDp(const Json& answer);

  std::string mode;
  bool changed = false;      // the number of the current party, and is not saved yet
  bool requestSent = false;  // a start is under way
};
