#pragma once

#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

class PresentListManager;

// The whole message of one present.
class PresentDialogManager : public engine::Component {
 public:
  engine::Ref<engine::Label> labelMessage;
  engine::Ref<engine::SceneObject> labelStatus;  // says that it was received earlier
  engine::Ref<engine::SceneObject> buttonGacha;
  engine::Ref<engine::Button> buttonDelete;
  engine::Ref<engine::SceneObject> listManager;  // the panel of the box

  // `id` is a place in the account's list; nothing opens for one that it does not have.
  void OpenDialog(int id, engine::Ref<PresentListManager> mgr, bool is_read, bool is_gacha);
  void OnDelete();
  void OnClose();
  void OnGacha();

  static void Register();

 private:
  int Index() const;  // where the present stands by now; -1 when it is gone

  int32_t presentId_ = 0;
  engine::Ref<PresentListManager> plm;
};
