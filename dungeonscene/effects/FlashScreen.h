#pragma once

#include <string_view>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

// Tints the whole screen for a few 30ths of a second, which skills call frames.
class FlashScreen : public engine::Component {
 public:
  static FlashScreen* Instance() { return instance.Get(); }

  engine::Ref<engine::SceneObject> spriteObject;

  // "RRGGBB" or "RRGGBBAA", also after a '#'; any other text is ignored.
  void Flash(std::string_view rgba, int frame);
  void Close();

  void OnStart() override;

  static void Register();

 private:
  engine::Routine CloseAfter(int frames);

  static inline engine::Ref<FlashScreen> instance;
};
