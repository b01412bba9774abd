#pragma once

#include <memory>
#include <vector>

#include "account/FriendInfo.h"
#include "partybattle/scene/tower/Treasure.h"
#include "services/screens/FrameWindowBase.h"

namespace engine {
class Label;
class ProgressBar;
}  // namespace engine
class PoolBehavior;

// The modal frame "SoloDuelTreasure". It counts the points of a run up, sends a light to a box for
// each hundred, and opens the boxes. It only shows: the account has their contents already.
class SoloDuelTreasureManager : public FrameWindowBase {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  struct Param {
    std::shared_ptr<Master::FriendInfo> Friend;
    int32_t SoloDuelId = 0;
    std::vector<TreasureBonus> Bonuses;
    std::vector<TreasureBox> Boxes;
    int32_t TreasurePoint = 0;
    int32_t PlusTreasurePoint = 0;
    int32_t FeverPoint = 0;
  };
  struct BoxInfo {
    int Index = 0;
    TreasureBox Info;
    Object Obj;
  };
  enum class Status { WaitingForOpenBox, WaitingForClose };

  engine::Ref<PoolBehavior> bonusBase, feverPointBase;
  engine::Ref<engine::ProgressBar> treasurePointGuage;
  engine::Ref<engine::Label> treasurePointLabel;
  Object treasurePanel;
  engine::Ref<PoolBehavior> treasureBoxBase;
  engine::Ref<PoolBehavior> ownBoxContaner, friendBoxContaner;  // they stand where the first does
  engine::Ref<PoolBehavior> lightContainer;
  engine::Ref<engine::Label> lebelNext;
  engine::Ref<engine::Panel> scrollView;
  engine::Ref<engine::Widget> scrollPanel;

  void SetTreasurePoint(int n);
  void Redraw();
  BoxInfo CreateTreasureBox(int idx, const TreasureBox& info);
  engine::SceneObject& CreateFeverPoint();
  engine::SceneObject& CreateBonus(const TreasureBonus& bonus);
  engine::Routine StartBonusAnimation();
  engine::Routine StartOpenAll();
  void OnNextClick();

  void OnAwake() override;
  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  void OnDisable() override;

  static void Register();

 private:
  engine::SceneObject* MakeContainer(int idx);  // none for a box that has no place
  engine::SceneObject& MakeLine(PoolBehavior& pool);
  engine::Routine CountUp();
  engine::Routine SendLight(Object box);
  engine::Routine ShowLines();

  std::shared_ptr<Param> param = std::make_shared<Param>();
  Status status = Status::WaitingForOpenBox;
  std::vector<BoxInfo> boxes;
};
