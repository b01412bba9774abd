/*
 * Keeps the newest log lines in memory and draws them over the scene. While enabled it listens to
 * the log, and each message passes through HandleLog into logList, which OnGui joins into one text
 * when the switch is on.
 */
#include "devtools/samples/LogHandler.h"

#include "engine/draw/Screen.h"
#include "engine/object/Registry.h"
#include "foundation/store/SystemPrefs.h"
#include "foundation/text/Text.h"

namespace Pelquin {

void LogHandler::OnEnable() {
  GuiWindow::OnEnable();
  // The callback holds a bare `this`, so it must be removed in OnDisable before the object goes.
  listener_ = engine::Log::AddListener(std::bind_front(&LogHandler::HandleLog, this));
}

void LogHandler::OnDisable() {
  engine::Log::RemoveListener(listener_);
  GuiWindow::OnDisable();
}

void LogHandler::HandleLog(std::string_view logString, std::string_view, engine::LogKind) {
  std::string& line = logList.emplace_back(logString);
  // It opens the account, and a script may have logged it.
  if (const std::string id = MarloxLib::Qs::SystemPrefs::DeviceId(); !id.empty()) {
    ReplaceAll(line, id, "***");
  }
  // With logSize 10 the eleventh line pushes out the oldest. `line` points into the list, so the
  // masking has to come before this erase.
  if (std::ssize(logList) > logSize) logList.erase(logList.begin());
}

void LogHandler::OnGui() {
  constexpr float kHeaderShare = 0.08f;  // of the screen's height; its back button stays free
  engine::Gui::Box({0, kHeaderShare * static_cast<float>(engine::Screen::Height()), 0, 0}, "");
  engine::Gui::Toggle(show, "Log");
  if (!show) return;
  std::string lines;
  for (const std::string& line : logList) lines += (lines.empty() ? "" : "\n") + line;
  engine::Gui::Tail(lines);
}

void LogHandler::Register() {
  engine::Registry::Class<LogHandler, engine::Component>("Pelquin.LogHandler")
      .ForScripts()
      .Fields<&LogHandler::logSize, &LogHandler::show, &LogHandler::logList>();
}

}  // namespace Pelquin
