#pragma once

// The developers' menu of the start-up: other servers, a fresh start, a new language.

class DebugPanel;
class InitializeManager;

class DevelopMenu {
 public:
  // The start-up waits until it is closed.
  static void Open(InitializeManager& startUp);

 private:
  static void OpenConnections(DebugPanel& menu);
  static void LeaveDeveloperMode(DebugPanel& menu);
};
