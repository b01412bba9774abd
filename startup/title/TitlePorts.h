#pragma once

// What the title asks of the rooms that come after it. Each is silent until its room puts its own
// here at program start.

#include <functional>

#include "foundation/json/JsonFwd.h"

struct TitlePorts {
  // Loads the figure that all enemies on the screen are copies of.
  std::function<void()> loadEnemyTemplate = [] {};
  // The next party battle goes on with this run of the tower, a "solo_duel" of the server.
  std::function<void(const Json& towerRun)> resumeTower = [](const Json&) {};

  static TitlePorts& Get() {
    static TitlePorts ports;
    return ports;
  }
};
