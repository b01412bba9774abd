#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
}
class VornButtonManager;

// The frame "SoloDuelReady": the party for the tower beside the vorns of the chosen friend, and the
// start of the run. Without a friend, as when a link opens it, it is empty and starts nothing.
class SoloDuelReadyManager : public FrameWindowBase {
 public:
  // The friend list, which knows nothing of this class, hands over the friend alone.
  struct Option {
    std::shared_ptr<Master::FriendInfo> Friend;
  };

  std::vector<engine::Ref<VornButtonManager>> vornButtons, AssistvornButtons;
  engine::Ref<engine::Label> partyNoLabel, hpLabel, attackLabel, defenseLabel, braveLabel,
      costLabel, startButtonLabel;
  engine::Ref<engine::Button> leftButton, rightButton, autoEquipButton;
  engine::Ref<engine::Label> confirmLabel;
  engine::Ref<engine::Button> RecordButton, RecordNoMicButton;  // may be absent: nothing records
  engine::Ref<engine::Label> LabelCantRec;
  engine::Ref<engine::Label> dungeonLabel, friendLabel, keysLabel;

  void Redraw();
  void OnLeftClick() { TurnParty(-1); }
  void OnRightClick() { TurnParty(1); }
  void OnAutoEquipClick();
  void OnBattleClick();
  engine::Routine StartPvp(PVPManagerParamRecordMode recordMode);
  void StartPvpScene();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  static void Register();

 private:
  bool IsPlay() const { return mode == "play"; }
  void TurnParty(int by);
  void SaveChangedParty();

  std::string mode = "play";
  std::shared_ptr<Option> option;
  bool changed = false;  // the number of the party, which the server does not know yet
  std::array<std::shared_ptr<MonsterVorn>, 3> assist_vorns;
  int32_t friend_user_id = 0;
  bool requestSent = false;
};
