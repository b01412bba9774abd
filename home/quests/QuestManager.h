#pragma once

#include <string>

#include "account/Records.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/json/JsonFwd.h"
#include "home/quests/Quest.h"
#include "services/screens/FrameWindowBase.h"
#include "services/widgets/lists/PooledRows.h"

// The frame "Quest": the open quests, or those that are done, under a ribbon for each kind.
class QuestManager : public FrameWindowBase {
 public:
  using Quests = Records<Master::Quest>;

  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::SceneObject> scrollPanel, itemNotFound;
  engine::Ref<engine::Label> viewModeLabel;
  engine::Ref<PoolBehavior> itemPool, ribbonPool;

  void OnItemClick();
  void OnViewModeClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameDeactivate() override;

  static void Register();

 private:
  void Fetch();
  void TakeList(const Json& answer);
  void ReplaceItems(Quests list);
  void UpdateSummary();
  void ReloadItems();
  void Redraw();
  void CreateRibbon(const std::string& name);
  static bool QuestExists(const Master::Quest& quest) { return quest.Template() != nullptr; }
  static std::string GetQuestOrder(const Master::Quest& quest);

  Quests allItems, items;  // as the server has sent them, and those that are shown
  PooledRows rows_;
  bool isDebugMode = false, showGiven = false, loaded = false;
  bool isFetching_ = false;
};
