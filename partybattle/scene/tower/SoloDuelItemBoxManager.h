#pragma once

#include <memory>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "engine/object/SceneObject.h"

namespace engine {
class ScrollView;
}
class ItemBoxItemManager;
class SoloDuelIntermissionManager;

// The items of the intermission: every one that helps in the tower, owned or not. They work at
// once; the server hears of them when the player goes on.
class SoloDuelItemBoxManager : public engine::Component {
 public:
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::SceneObject> scrollPanel;  // its grid places the cells
  engine::Ref<ItemBoxItemManager> itemBase;
  engine::Ref<engine::SceneObject> itemNotFound;
  engine::Ref<SoloDuelIntermissionManager> sdiManager;
  engine::Ref<engine::SceneObject> ItemUseBaloon;  // may be absent

  void ReloadItems();
  void Redraw();
  void DispItemUseBalloon(const std::string& message);
  void OnUseClick();
  void OnItemClick() {}

  void OnStart() override;
  void OnEnable() override;

  static void Register();

 private:
  using Item = std::shared_ptr<UserRecords::StackItem>;

  ItemBoxItemManager& Cell(size_t index);
  void Use(UserRecords::StackItem& item);

  std::vector<Item> items;  // the account's own records
  std::vector<engine::Ref<ItemBoxItemManager>> itemManagers;
};
