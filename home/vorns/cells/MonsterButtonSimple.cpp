/*
 * Counts a long press frame by frame and, once it is complete, opens the held vorn's details as
 * one of the player's own.
 */
#include "home/vorns/cells/MonsterButtonSimple.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"

void MonsterButtonSimple::OnFrame() {
  // Without a vorn the press is not even stepped.
  if (Vorn && press_.Step(Owner()))
    view::Box()._detailManager->Open(Vorn, MonsterDetailManager::kOwn);
}

void MonsterButtonSimple::Register() {
  engine::Registry::Class<MonsterButtonSimple, engine::Component>("MonsterButtonSimple")
      .Operations<&MonsterButtonSimple::OnClick>();
}
