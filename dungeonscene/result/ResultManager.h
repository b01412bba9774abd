// The scene after a cleared run. It plays ResultData as a sequence: gold and experience count up,
// the home's gauge fills, the cards open, rewards are announced. A touch jumps to the end of the
// counting. The server has booked all of it already; only a sale asks it again.
#pragma once

#include <string>

#include "engine/frame/Routine.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/scene/Singletons.h"

namespace engine {
class Label;
}
class VornGetResultManager;

class ResultManager : public SingletonScenelet<ResultManager> {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;

  static ResultManager* GetInstance() { return Instance(); }

  ObjectRef levelUpObject;  // a template
  ObjectRef windowAddItem;  // what the bag's items were worth
  engine::Ref<engine::Label> labelItemGold, labelItemScale;
  ObjectRef DialogGacha10Result;  // has the cards
  ObjectRef objRecording;

  // --- the sequence (ResultManager.cpp) ---
  void SkipTouch();
  void NextScene();
  void NextUpload();

  // --- what is announced (ResultPanels.cpp); each closes by itself ---
  void makeEffectLevelUp(int before_lv, int after_lv, int stamina, int cost);
  void makeEmeraldReward();
  ObjectRef makeStackItemReward();
  ObjectRef makeMissionReward();  // none for a mission that the tables lack
  ObjectRef makeOtherStackItem();

  // --- selling all cards that are not protected (ResultSale.cpp) ---
  void OnSellAllButton();  // warns first when something good is among them
  void SellItemWithConfirm();

  void OnAwake() override;
  engine::Routine OnStartRoutine() override;
  void OnFrame() override;
  static void Register();

 private:
  // A number that counts up from 0.
  struct Count {
    ObjectRef sprite, label;
    int after = 0;
    bool isFinished = false;
  };

  void FindElements();
  void TakeRecord();
  void Begin();
  engine::Routine CountUp(Count& count);
  void FinishCount(Count& count);
  engine::Routine RaiseLevels();
  engine::Routine FillGauge(float from, float to);
  void ShowLevel(int level, float share);
  void FinishGauge();
  engine::Routine OpenCards();
  void DealCards();
  engine::Routine AwaitSight();
  engine::Routine Announce();
  engine::Routine ShowNextButton();
  void FinishUINextButton();
  VornGetResultManager& Cards() const;

  engine::SceneObject& MakePanel(const std::string& path);
  engine::Routine Sell();
  int TakeSale(const Json& answer);
  void ShowSellButton();

  ObjectRef resultUIHeader, resultUIMessage, resultUIGold, resultUIExp, resultUIExpGauge,
      resultUIVorn, resultUINextButton, resultUISellButton, resultUIUploadButton, resultSpriteVorn,
      resultSpriteBG, resultLabelMessage, resultLabelLevel;
  ObjectRef effectLevelUp;
  Count gold_, exp_;
  float beforeExpGauge = 1, afterExpGauge = 1;  // shares of a level
  int beforeLevel = 0, afterLevel = 0;
  engine::RoutineHandle raising_, filling_, selling_;
  bool finishExpGauge = false, finishVorn = false, finishNextButton = false;
  bool alreadySkip = false;  // or the cards have begun: touches only hurry them
  bool isLeaving_ = false;
};
