// The frame "ItemBoxManager" of the home scene: the tickets, potions and tokens that the player
// owns, and below them the premium login bonuses that are running.
#pragma once

#include <vector>

#include "dungeonscene/bag/box/ItemBoxItemManager.h"
#include "services/screens/FrameWindowBase.h"

class ItemBoxManager : public FrameWindowBase {
 public:
  engine::Ref<engine::SceneObject> scrollPanel;  // the rows of a list
  engine::Ref<ItemBoxItemManager> itemBase;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameDeactivate() override;

  void ReloadItems();
  void Redraw();
  void OnUseClick();  // on an entry's button
  void OnItemClick() { OnUseClick(); }

  void OnDestroy() override { userChangeEvent.Dispose(); }
  static void Register();

 private:
  ItemBoxItemManager& AddEntry();
  void AddSheet(const std::string& sheetId);

  std::vector<ItemBoxItemManager::StackItem> items;
  bool isDebugMode = false;  // lists every kind that there is
  bool firstActivate = true;
  engine::Subscription userChangeEvent;
};
