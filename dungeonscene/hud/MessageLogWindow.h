#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class ScrollView;
}

// The last hundred lines of what has happened, to be read back.
class MessageLogWindow : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> labelObject;  // 25 lines each
  engine::Ref<engine::ScrollView> scrollView;

  const std::string& MessageText() const { return bufferedText; }
  void SetMessageText(const std::string& text);  // the same text keeps the place
  void OnClose() { Owner().SetActive(false); }

  void OnFrame() override;
  static void Register();

 private:
  void Rebuild();

  std::string bufferedText;
  bool is_need_update = false;
  bool updateLatest = false;
};
