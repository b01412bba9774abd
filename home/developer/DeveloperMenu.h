#pragma once

// The developers' menus of the home scene: ways into test stages, stories, screens and sounds, and
// switches. They open only with the setting "Dev".

#include <functional>
#include <string>

#include "foundation/ports/Port.h"

class DebugPanel;
class MonsterDetailManager;

// For walks through many vorns: the status plate stands open, without its motion.
void ShowPlateAtOnce(const MonsterDetailManager& window);

// What later libraries add to the main menu.
class DeveloperEntries {
 public:
  virtual ~DeveloperEntries() = default;
  virtual void AddDebugMenu(DebugPanel& /*menu*/) {}
  virtual void OpenLocationTest() {}
};

// A panel whose entries close it before they act.
class DeveloperMenu {
 public:
  DeveloperMenu(const std::string& title, int history);
  explicit DeveloperMenu(DebugPanel& panel) : panel_(panel) {}  // adds to one that is there

  DeveloperMenu& Add(const std::string& label, std::function<void()> action);
  DeveloperMenu& AddStaying(const std::string& label, std::function<void()> action);
  DebugPanel& Panel() const { return panel_; }

  static void OpenMain();
  static void OpenOfferWallTest();  // scripts call it; no menu leads there

 private:
  DebugPanel& panel_;
};
