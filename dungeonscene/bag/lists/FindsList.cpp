/*
 * Opens and closes a dialog whose cells are made anew at each showing: OnEnable clears the old
 * ones, lets the derived class add its own through Fill and AddCell, and shows a notice if none
 * came.
 */
#include "dungeonscene/bag/lists/FindsList.h"

#include "dungeon/player/PlayerManager.h"
#include "engine/object/Registry.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void FindsList::OpenDialog() {
  SoundManager::PlaySE("button_on");
  dialog->SetActive(true);
}

void FindsList::CloseDialog() {
  SoundManager::PlaySE("button_on");
  dialog->SetActive(false);
}

void FindsList::OnEnable() {
  // The key calls CloseDialog by its registered name; OnDisable takes the entry off again.
  AndroidBackKeyManager::Push(Owner(), "CloseDialog");
  parts::DestroyChildren(Owner());
  // Fill reads the player of the run, so without a run the dialog shows only the notice.
  if (RogueLib::PlayerManager::HasInstance()) Fill();
  emptyNotice->SetActive(Owner().Children().empty());
}

void FindsList::OnDisable() { AndroidBackKeyManager::Pop(Owner()); }

engine::SceneObject& FindsList::AddCell(int index, const char* sibling) {
  if (!baseObject) baseObject = &parts::Child(*engine::Ref(Owner().Parent()), sibling);
  // Four cells to a row: index 5 is the second cell of the second row.
  return parts::Place(*baseObject, Owner(), parts::GridPlace(index, 4, {100, 100}));
}

void FindsList::Register() {
  using C = FindsList;
  engine::Registry::Class<C, engine::Component>("FindsList")
      .Fields<&C::dialog, &C::baseObject, &C::emptyNotice>()
      .Operations<&C::OpenDialog, &C::CloseDialog>();
}
