#pragma once

// The fairy gives one tip, drawn by chance from the texts "Tips:TIPS0000" and so on. Such a text is
// "title:message".
//
//   if (TipsDialog* tips = TipsDialog::Instance()) tips->OpenRandom({});

#include <functional>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"
#include "scripting/fairy/stage/FairyDialogResourceData.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

class TipsDialog : public engine::Component {
 public:
  using Closed = std::function<void(int)>;

  engine::Ref<engine::Label> TitleLabel, MessageLabel, OkLabel;
  engine::Ref<engine::Button> CloseButton;
  engine::Ref<engine::SceneObject> avatorContainerObject;

  // Made at first use, and again after each Close; null when its template is missing.
  static TipsDialog* Instance();
  static TipsDialog* GetTipsDialogInstance() { return instance.Get(); }  // makes none

  // Without any tip nothing opens, and the callback is not called. The numbers of the general tips
  // may have gaps; those of a group begin at 0001 and end at the first gap.
  void OpenRandom(Closed callback);
  void OpenRandombyGroup(const std::string& prefix, Closed callback);
  void Open(const std::string& title, const std::string& message, Closed callback,
            const std::string& okLabel);
  void Close();
  void OnClosePushed() { Close(); }
  void Deactive();

  void SetAvator(const std::string& key);
  void ActiveAvator(const std::string& key, const std::string& param);  // the number of a pose
  void SetAvatorDepth(const std::string& key, int depth);               // adds to the depths

  void OnFrame() override;

  static void Register();

 private:
  void OpenOneOf(const std::vector<std::string>& tips, Closed callback);
  engine::SceneObject* Portrait(const std::string& key) const;

  static inline engine::Ref<TipsDialog> instance;

  FairyDialogResourceData fairyDialogResource;
  bool isRunning = false;
  bool hasPortrait_ = false;
  Closed Callback;
};
