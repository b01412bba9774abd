#pragma once

#include <memory>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "partybattle/menus/parties/PartyChoice.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/screens/FrameWindowBase.h"

// The frame "SoloDuelReady": the party for the tower beside the vorns of the chosen friend, and the
// start of the run. Without a friend, as when a link opens it, it is empty and starts nothing.
class SoloDuelReadyManager : public FrameWindowBase, public PartyChoice {
 public:
  // The friend list, which knows nothing of this class, hands over the friend alone.
  struct Option {
    std::shared_ptr<Master::FriendInfo> Friend;
  };

  std::vector<engine::Ref<VornButtonManager>> AssistvornButtons;
  Label startButtonLabel, confirmLabel, dungeonLabel, friendLabel, keysLabel;
  engine::Ref<engine::Button> RecordButton, RecordNoMicButton;  // these three may be absent
  Label LabelCantRec;

  void Redraw() override;
  void OnBattleClick();
  engine::Routine StartPvp(PVPManagerParamRecordMode recordMode);
  void StartPvpScene();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;

  static void Register();

 private:
  bool IsPlay() const { return mode == "play"; }
  int32_t& PartyNo() const override;
  void TurnParty(int step) override;

  std::string mode = "play";
  std::shared_ptr<Option> option;
  Records<MonsterVorn> assist_vorns;
  int32_t friend_user_id = 0;
  bool requestSent = false;
};
