#pragma once

#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

class PresentDialogManager;

// The list of the present box, and all its requests. Rows and the dialog name a present by its
// place in the account's list.
class PresentListManager : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<PresentDialogManager> presentDialogManager;
  Object ButtonAllRead, ButtonAllDelete;
  engine::Ref<engine::Label> messageAllRead, messageAllDelete;  // of the questions that they ask
  Object presentButtonBase;
  engine::Ref<engine::Label> labelPresentOver;
  Object unreadButton;  // the switch of the filter

  void SetPresentButtons();
  void OpenPresent(int index);
  void OpenAllPresent();
  void DeletePresent(int index);
  void DeleteAllPresent();
  void OnChangeUnreadFilter();

  static void Register();

 private:
  void makePresentButton(int index);
  void ShowBulkButtons();
  void TakeAll(const Json& answer);

  std::vector<Object> presentButtons;
  bool unread_only = false;
};

// One row of that list.
class PresentButton : public engine::Component {
 public:
  engine::Ref<engine::Sprite> spriteIcon;
  engine::Ref<engine::Label> labelMessage, labelDate, labelRecieve;
  int Index = 0;

  void SetOpenIcon(bool opened);
  void SetMessage(const std::string& message) { labelMessage->SetText(message); }
  void SetDate(const std::string& str_date) { labelDate->SetText(str_date); }
  void OnClickButton();
};
