#pragma once

#include "account/Records.h"
#include "foundation/json/JsonFwd.h"
#include "services/screens/FrameWindowBase.h"
#include "services/widgets/lists/PooledRows.h"

namespace engine {
class ScrollView;
}
class PvpHistory;
class PvpHistoryItemManager;

// The frame "PvpHistory": the player's past duels, each with its replay. For developers, "?debug"
// lists those of everybody, and "&query" asks for the id of one.
class PvpHistoryManager : public FrameWindowBase {
 public:
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::SceneObject> scrollPanel, itemNotFound;
  engine::Ref<PvpHistoryItemManager> itemBase;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;

  void OnReplayClick();
  void OnItemClick() {}

  static void Register();

 private:
  engine::Stream<engine::Unit> Load(std::string_view call, const Json& body);
  void AskForId();
  void RebuildRows();

  Records<PvpHistory> items;
  PooledRows rows_;
  bool isDebugMode = false;
};
