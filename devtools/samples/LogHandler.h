#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/screen/Gui.h"
#include "engine/system/Log.h"

namespace Pelquin {

// The last lines of the log on the screen, behind a switch.
class LogHandler : public engine::GuiWindow {
 public:
  int logSize = 10;
  bool show = false;
  std::vector<std::string> logList;  // the oldest first

  void HandleLog(std::string_view logString, std::string_view stackTrace, engine::LogKind type);

  void OnEnable() override;
  void OnDisable() override;
  void OnGui() override;

  static void Register();

 private:
  int listener_ = 0;
};

}  // namespace Pelquin
