#pragma once

#include "engine/object/Component.h"

// The other stack items that a run has brought, five to a row.
class ResultExItemListManager : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> baseObject;  // a hidden cell; the others join it

  void AddItemList(int item_id, int item_num, int count);  // `count` is its place, from 0

  static void Register();
};
