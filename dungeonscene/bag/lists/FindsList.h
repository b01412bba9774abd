#pragma once

#include "engine/object/Component.h"

// A dialog with a small picture for each thing of one kind that was found in this run. It is filled
// whenever it is shown.
class FindsList : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> dialog;      // the whole of it
  engine::Ref<engine::SceneObject> baseObject;  // of a cell
  engine::Ref<engine::SceneObject> emptyNotice;

  void OpenDialog();
  void CloseDialog();

  void OnEnable() override;
  void OnDisable() override;
  static void Register();

 protected:
  virtual void Fill() {}
  // Without a `baseObject` it copies the sibling of that name.
  engine::SceneObject& AddCell(int index, const char* sibling);
};
