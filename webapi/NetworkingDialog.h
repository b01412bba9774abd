#pragma once

// The small sign over the screen while the game talks to its server. There is one at most, and it
// is gone once it is closed. Whoever waits for something else may show it as well.

#include <optional>

#include "engine/object/Component.h"
#include "services/dialogs/DialogShade.h"

class NetworkingDialog : public engine::Component {
 public:
  static NetworkingDialog& Instance();  // made when there is none
  static bool HasInstance() { return bool(instance_); }

  void Open();
  void Close();
  static void CloseAny();  // also when there is none

  void OnEnable() override;
  void OnDisable() override;

  static void Register();

 private:
  static inline engine::Ref<NetworkingDialog> instance_;
  std::optional<DialogShade::NextAwaited> answer_;
};
